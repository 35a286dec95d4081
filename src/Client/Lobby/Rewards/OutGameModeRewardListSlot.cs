using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A reward that waits. A touch explains it; a box hops open when it is taken.</summary>
public sealed class OutGameModeRewardListSlot : Component
{
    private const string Open = "open";

    public UISprite? Spr_Goods;
    public UILabel? Label_Amount, Label_Name;

    /// <summary>Has the clip "open".</summary>
    public ClipPlayer? Ani_Box;

    private REWARD_TYPE type;
    private int id;

    public void SetInfo(REWARD_TYPE type, int rewardId, int amount)
    {
        (this.type, id) = (type, rewardId);
        Pictures.ShowReward(Spr_Goods, null, type, rewardId, amount);
        CommonReward.Info info = CommonReward.GetInfo(type, rewardId, amount);
        // of goods the name is how many
        Pictures.Write(Label_Name, type == REWARD_TYPE.ITEM ? $"{info.name} {info.type}" : info.name == "" ? info.type : info.name);
        Pictures.Write(Label_Amount, info.amount);
        Ani_Box.OrNone()?.Rewind(Open);
        Ani_Box.OrNone()?.Sample();
        Ani_Box.OrNone()?.Stop();
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (type != REWARD_TYPE.NONE)
            PopupRewardTooltip.Open(Transform, type, id);
    }

    /// <returns>Seconds that it takes.</returns>
    public float OnPlayRewardBox()
    {
        if (!Ani_Box.IsAlive() || !Ani_Box.Play(Open))
            return 0;
        AudioManager.PlayRewardBox(type == REWARD_TYPE.RANDOM_BOX ? DB_OutGame.Instance.FindRandomBoxInfoProperty(id) : null);
        return Ani_Box.Length(Open);
    }
}
