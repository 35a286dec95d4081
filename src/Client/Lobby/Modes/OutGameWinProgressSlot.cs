using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>The reward for a number of victories in an arena mode. It is animated while the player can take it.</summary>
public sealed class OutGameWinProgressSlot : Component
{
    public UISprite? RewardIcon;
    public UILabel? Label_Amount;
    public UILabel? Label_WinCount;
    public SceneObject? Obj_Rewarded;
    public SceneObject? m_RewardTween;

    private Modes? run;
    private bool isFirst;
    private Action? taken;

    public ModeRewardProperty? Row { get; private set; }

    private REWARD_TYPE Type => isFirst ? Row!.ADDITION_REWARD_TYPE : Row!.ADDITION_REPEAT_REWARD_TYPE;

    private int Id => isFirst ? Row!.ADDITION_REWARD_VALUE : Row!.ADDITION_REPEAT_REWARD_VALUE;

    /// <summary>
    /// True until the player has taken each reward of the mode once. After that, he gets the rewards in `ADDITION_REPEAT_REWARD_VALUE`
    /// instead. In modes without these it stays true.
    /// </summary>
    public static bool IsFirstPhase(List<ModeRewardProperty> rows, Modes? run) =>
        (run?.winRewardMax ?? 0) < rows.Max(static row => row.WIN_COUNT)
        || !rows.Exists(static row => row.ADDITION_REPEAT_REWARD_VALUE > 0);

    public static bool HasPrize(ModeRewardProperty row, bool isFirst) =>
        (isFirst ? row.ADDITION_REWARD_VALUE : row.ADDITION_REPEAT_REWARD_VALUE) > 0;

    /// <param name="run">
    /// The player's series of battles in this mode. It tells whether he has taken the reward, or can take it now. If it is null, the reward
    /// is shown as neither.
    /// </param>
    /// <param name="taken">Runs when the player has taken the reward and seen what it is.</param>
    public void SetInfo(ModeRewardProperty row, Modes? run, bool isFirst, string winText, Action? taken = null)
    {
        Row = row;
        this.run = run;
        this.isFirst = isFirst;
        this.taken = taken;
        if (isFirst)
            Pictures.Show(RewardIcon, row.BONUS_IMAGE_ATLAS, row.BONUS_IMAGE);
        else
            Pictures.Show(RewardIcon, row.REPEAT_BONUS_IMAGE_ATLAS, row.REPEAT_BONUS_IMAGE);
        int count = isFirst ? row.ADDITION_REWARD_COUNT : row.ADDITION_REPEAT_REWARD_COUNT;
        Label_Amount.Write(count > 1 ? count.ToCommaString() : "");
        Label_WinCount.Write(winText);
        Obj_Rewarded.Show(run != null && (run.winReward >= row.WIN_COUNT || (isFirst && run.winRewardMax >= row.WIN_COUNT)));
        m_RewardTween.Show(CanReward());
    }

    public bool CanReward() =>
        run != null
        && Row != null
        && run.winReward < Row.WIN_COUNT
        && run.win >= Row.WIN_COUNT
        && !(isFirst && run.winRewardMax >= Row.WIN_COUNT)
        && HasPrize(Row, isFirst);

    [TrellisEventHandler]
    public void OnClick()
    {
        if (CanReward())
            OnClickReward();
        else if (Row != null)
            PopupRewardTooltip.Open(Transform, Type, Id);
    }

    /// <summary>Takes a reward. If there are several, the server gives the one for the fewest victories.</summary>
    public void OnClickReward()
    {
        MainSystem.LogManager.ModeReward.SetModeWinCount(Row!.WIN_COUNT);
        Server.Ask<ModeWinRewardResponse>(
            new ModeWinRewardRequest(),
            reply =>
            {
                AudioManager.PlaySFXEtc(EnumSoundData.point_reward_get);
                Gifts.Show(reply, Type, Id, taken, new("MODE_UI_BONUS_REWARD_GET", "MODE_REWARD_TITLE"));
            },
            Server.Stay
        );
    }
}
