using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// Part of the arena. Shows how many more cards and how much more gold the player's reward box will contain after his next victory. In the
/// names of the fields, Aura stands for the cards, and Spark for an arrow.
/// </summary>
public sealed class DraftNextRewardInfo : Component
{
    private const string Nothing = "-";

    public GrayButtonController? Gray_Aura;
    public GrayButtonController? Gray_Gold;
    public GrayButtonController? Gray_Spark;
    public UISprite? Spr_Aura;
    public UISprite? Spr_Gold;
    public UISprite? Spr_Spark;
    public UILabel? Label_Aura;
    public UILabel? Label_Gold;

    /// <summary>This clip calls `OnPlayAuraText` and `OnPlayGoldText`, which start the counting.</summary>
    public ClipPlayer? Animation_Effect;

    /// <summary>Seconds in which a number counts up.</summary>
    public float produceDuration = 0.15f;

    private int auraValue;
    private int goldValue;
    private float auraTime = float.MaxValue;
    private float goldTime = float.MaxValue;

    /// <param name="isCounting">true after a victory: the numbers count up from 0.</param>
    /// <returns>false if the next victory doesn't make the box larger. `OutGameModeRewardList` hides this object then.</returns>
    public bool SetInfo(ModeRewardProperty next, ModeRewardProperty now, bool isCounting)
    {
        auraTime = goldTime = float.MaxValue;
        (int Cards, int Gold)? box = ContentOf(next);
        (int Cards, int Gold)? previous = ContentOf(now);
        bool isKnown = box != null && previous != null;
        foreach (UISprite? sprite in (UISprite?[])[Spr_Aura, Spr_Gold, Spr_Spark])
            sprite.Show(isKnown);
        (auraValue, goldValue) = !isKnown ? (0, 0) : (box!.Value.Cards - previous!.Value.Cards, box.Value.Gold - previous.Value.Gold);
        bool isLarger = auraValue > 0 || goldValue > 0;
        SetGray(!isLarger);
        if (isLarger && isCounting)
        {
            SetProduceText();
            OnPlayAnimation();
            return true;
        }
        Label_Aura.Write(isKnown ? Tell(auraValue) : "");
        Label_Gold.Write(isKnown ? Tell(goldValue) : "");
        return isLarger;
    }

    [TrellisEventHandler]
    public void OnPlayAuraText() => auraTime = 0;

    [TrellisEventHandler]
    public void OnPlayGoldText() => goldTime = 0;

    protected override void HookFrame()
    {
        Count(ref auraTime, auraValue, Label_Aura);
        Count(ref goldTime, goldValue, Label_Gold);
    }

    /// <summary>
    /// Returns the least number of cards and the least gold that the reward's boxes can contain. They depend on the highest rank that the
    /// player has reached. null if the reward is no box.
    /// </summary>
    private static (int Cards, int Gold)? ContentOf(ModeRewardProperty row)
    {
        int rank = MainSystem.userData.TopRank;
        if (
            row.BASE_REWARD_TYPE != REWARD_TYPE.RANDOM_BOX
            || DB_OutGame.Instance.FindRandomBoxCompositionProperty(row.BASE_REWARD_VALUE, rank) is not { } box
        )
            return null;
        int cardsInBox = CommonReward.CardsIn(box, rank).Counts.Sum();
        int goldInBox = CommonReward.GoldIn(box, rank).Least;
        return (cardsInBox * row.BASE_REWARD_COUNT, goldInBox * row.BASE_REWARD_COUNT);
    }

    private static string Tell(int value) => value < 1 ? Nothing : $"+{value.ToCommaString()}";

    private void SetProduceText()
    {
        Label_Aura.Write("+0");
        Label_Gold.Write("+0");
    }

    private void SetGray(bool isGray)
    {
        foreach (GrayButtonController? part in (GrayButtonController?[])[Gray_Aura, Gray_Gold, Gray_Spark])
            part.OrNone()?.SetTrigger(isGray, true);
    }

    private void OnPlayAnimation()
    {
        Animation_Effect.RewindAnimation();
        Animation_Effect.OrNone()?.Play();
    }

    private void Count(ref float time, int value, UILabel? label)
    {
        if (time >= produceDuration)
            return;
        time += Clock.Delta;
        label.Write(time >= produceDuration ? Tell(value) : $"+{((int)(value * time / produceDuration)).ToCommaString()}");
    }
}
