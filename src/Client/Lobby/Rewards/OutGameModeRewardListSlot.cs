using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A reward that the player can take, with an animation that opens it.</summary>
public sealed class OutGameModeRewardListSlot : ModeRewardSlotBase
{
    private const string Open = "open";

    /// <summary>Has the clip "open".</summary>
    public ClipPlayer? Ani_Box;

    public override void SetInfo(REWARD_TYPE type, int rewardId, int amount)
    {
        base.SetInfo(type, rewardId, amount);
        if (type == REWARD_TYPE.ITEM)
        {
            // For this type, `info.name` is the amount and `info.type` is the name. The slot is wide enough for both in one line.
            CommonReward.Info info = CommonReward.GetInfo(type, rewardId, amount);
            Label_Name.WriteOrHide($"{info.name} {info.type}");
            Label_GoodsAmount.WriteOrHide("");
        }
        Ani_Box.OrNone()?.Rewind(Open);
        Ani_Box.OrNone()?.Sample();
        Ani_Box.OrNone()?.Stop();
    }

    /// <returns>Length of the animation in seconds. 0 if the slot has none.</returns>
    public float OnPlayRewardBox()
    {
        if (!Ani_Box.IsAlive() || !Ani_Box.Play(Open))
            return 0;
        AudioManager.PlayRewardBox(type == REWARD_TYPE.RANDOM_BOX ? DB_OutGame.Instance.FindRandomBoxInfoProperty(id) : null);
        return Ani_Box.Length(Open);
    }
}
