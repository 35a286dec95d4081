using K.HTTP;
using RuneClash.Media;

namespace RuneClash.Lobby;

/// <summary>How the player gets a Herald or a skin that he doesn't own.</summary>
internal sealed record GainPath(GainPath.Kind Way, string Icon, string Text, Action? Go)
{
    public enum Kind
    {
        None,
        LumenPass,
        Shop,
        Rank,
        Road,
    }

    private static readonly GainPath Unknown = new(Kind.None, "icon_lock", "", null);

    private static UserData User => MainSystem.userData;

    public static GainPath OfHerald(int herald)
    {
        HrSchedulerProperty? schedule = DB_OutGame.Instance.FindHrSchedulerProp(herald);
        if (schedule is { USE_ABLE: true, LUMENPASS_GROUP_ID: > 0 } && schedule.LUMENPASS_GROUP_ID == User.lumenPassGroupId)
            return Pass;
        return InShop(REWARD_TYPE.CARD, herald) ?? OnRoad(herald) ?? Unknown;
    }

    /// <summary>Tells how many rank points the player needs to get the Herald as a reward. null if there is no such reward.</summary>
    /// <param name="words">Key of a text with a placeholder for the rank points that the player needs.</param>
    public static GainPath? OnRoad(int herald, string words = "GAIN_ROAD") =>
        DB_OutGame.Instance.FindRankPointRewardPropListByRankType((int)REWARD_TYPE.CARD)?.Find(row => row.REWARD_VALUE == herald)
            is { } prize
            ? new(Kind.Road, "icon_ranking", StringTable.GetFormat(words, StringTable.GetNumber("N0", prize.RANK_POINT)), null)
            : null;

    public static GainPath OfSkin(HRSkinProperty skin) =>
        skin.TAKE_TYPE switch
        {
            enumSkinTakeType.LUMEN_PASS => skin.TAKEABLE_SEASON == User.lumenPassGroupId
                ? Pass
                : new(Kind.None, "icon_lock", StringTable.GetFormat("HRSKIN_TAKE_PREV_SEASON_BTN", skin.TAKEABLE_SEASON), null),
            _ => InShop(REWARD_TYPE.SKIN, skin.SKIN_ID) ?? Unknown,
        };

    private static GainPath Pass =>
        new(
            Kind.LumenPass,
            "icon_season_pass",
            StringTable.Get("GAIN_PASS"),
            static () => Enter(eContentLockType.LumenPass, static () => SceneLobby.ShowLumenPassUI())
        );

    /// <summary>Opens the shop or the Lumen Pass. If it is still locked, the player is told how to unlock it.</summary>
    private static void Enter(eContentLockType feature, Action open)
    {
        if (K.Utils.ContentLock.IsOpen(feature))
            open();
        else
            SceneLobby.TellLocked(feature);
    }

    private static GainPath? InShop(REWARD_TYPE type, int id)
    {
        if (ShopManager.Instance.Packages.FirstOrDefault(Contains) is not { } offer)
            return null;
        if (offer.rankCondition > User.TopRank)
            return new(Kind.Rank, "icon_lock", StringTable.GetFormat("TXT_SHOP_LOCK_RANK", offer.rankCondition), null);
        return new(Kind.Shop, "icon_shop", StringTable.Get("GAIN_SHOP"), OpenShop);

        bool Contains(ShopPackageList product) =>
            (product.rewardType == type && product.rewardValue == id)
            || Array.Exists(product.pack ?? [], part => part.rewardType == type && part.rewardValue == id);

        void OpenShop() => Enter(eContentLockType.Shop, () => SceneLobby.ShowShopUI_Goods(offer.id));
    }
}
