using Gantry;
using K.Logic;
using K.Utils;
using Trellis;

namespace RuneClash.Lobby;

/// <summary>A reward that waits: its picture, how many, and its name. A box hops open when it is taken.</summary>
public sealed class OutGameModeRewardListSlot : Component
{
    private const string Open = "open";

    public UISprite? Spr_Goods;
    public UILabel? Label_Amount, Label_Name;

    /// <summary>Has the clip "open".</summary>
    public ClipPlayer? Ani_Box;

    private RandomBoxInfoProperty? box;

    public void SetInfo(REWARD_TYPE type, int rewardId, int amount)
    {
        box = type == REWARD_TYPE.RANDOM_BOX ? DB_OutGame.Instance.FindRandomBoxInfoProperty(rewardId) : null;
        CommonProperty? look = CommonReward.FindCommonProperty(type, rewardId);
        Pictures.Show(Spr_Goods, look?.ATLAS, look?.IMAGE);
        Pictures.Write(Label_Name, StringTable.Get(look?.NAME ?? ""));
        Pictures.Write(Label_Amount, amount > 1 ? StringTable.GetFormat("COMMON_DATATYPE3", amount.ToCommaString()) : "");
        Ani_Box.OrNone()?.Rewind(Open);
        Ani_Box.OrNone()?.Sample();
        Ani_Box.OrNone()?.Stop();
    }

    /// <returns>Seconds that it takes.</returns>
    public float OnPlayRewardBox()
    {
        if (!Ani_Box.IsAlive() || !Ani_Box.Play(Open))
            return 0;
        AudioManager.PlayRewardBox(box);
        return Ani_Box.Length(Open);
    }
}
