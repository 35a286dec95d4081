/*
 * Decides by lookup: a reward exists if its type is known here and its id is found in the table
 * for that type. The methods for the tracks pass their own pair of type and id to IsThere, and
 * IsRewardExist picks among them by track. The tables of DB and DB_OutGame must be loaded before,
 * because a reward whose row is not there yet counts as missing.
 */
namespace RuneClash.Accounts;

/// <summary>Whether a step of the season pass has a valid reward on one of the tracks in <see cref="LumenPassRewardEnum"/>.</summary>
public static class DB_PassRewardPropertyExtensionForGantry
{
    public static bool IsFreeRewardExist(this PassRewardProperty row) => IsThere(row.FREE_REWARD_TYPE, row.FREE_REWARD_VALUE);

    public static bool IsLumenRewardExist(this PassRewardProperty row) => IsThere(row.LUMEN_REWARD_TYPE, row.LUMEN_REWARD_VALUE);

    public static bool IsBonusRewardExist(this PassRewardProperty row) => IsThere(row.BONUS_REWARD_TYPE, row.BONUS_REWARD_VALUE);

    /// <summary>
    /// NONE and undefined values give false, so callers need not check the track first.
    /// </summary>
    public static bool IsRewardExist(this PassRewardProperty row, LumenPassRewardEnum track) =>
        track switch
        {
            LumenPassRewardEnum.FREE => row.IsFreeRewardExist(),
            LumenPassRewardEnum.LUMEN => row.IsLumenRewardExist(),
            LumenPassRewardEnum.BONUS => row.IsBonusRewardExist(),
            _ => false,
        };

    /// <summary>
    /// An ITEM also counts if only the display table has its id, because FindItemProperty falls
    /// back to it. A type without a case here gives false whatever its id, so a new reward type
    /// needs its own case.
    /// </summary>
    private static bool IsThere(REWARD_TYPE type, int id) =>
        type switch
        {
            REWARD_TYPE.ITEM => DB_OutGame.Instance.FindItemProperty(id) != null,
            REWARD_TYPE.CARD => DB.Instance.FindCardProperty(id) != null,
            REWARD_TYPE.CHARGED_ITEM => DB_OutGame.Instance.FindChargedItemProperty(id) != null,
            REWARD_TYPE.TEAM_STIKER => DB_OutGame.Instance.FindStickerProperty(id) != null,
            REWARD_TYPE.EMOTICON => DB.Instance.FindEmoticonProperty(id) != null,
            REWARD_TYPE.PLAYER_ICON => DB_OutGame.Instance.FindPlayerIconProperty(id) != null,
            REWARD_TYPE.SKIN => DB.Instance.GetHRSkinProperty(id) != null,
            REWARD_TYPE.EXCHANGE_TICKET => DB.Instance.FindTeamShopCoinProperty(id) != null,
            REWARD_TYPE.RANDOM_BOX => DB_OutGame.Instance.FindRandomBoxInfoProperty(id) != null,
            REWARD_TYPE.SKIN_GACHA => DB_OutGame.Instance.FindGachaData(id) != null,
            REWARD_TYPE.SELECT_TICKET => DB_OutGame.Instance.FindSelectTicketProperty(id) != null,
            _ => false,
        };
}
