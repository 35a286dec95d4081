/*
 * Defines rows for team missions and their tiers, rank limits, shop coins and card trades. They
 * are plain data with an id as key, except that a mission also derives from its type how it is to
 * be coloured.
 */
namespace K.Logic;

public enum enumTeamMission
{
    CardSummon = 1,
    GuardianAttack = 2,
    BattleWin = 3,
}

public enum enumTeamMissionUIType
{
    MultipleColor = 0,
    CommonColor = 1,
    Max = 2,
}

public class TeamMissionProperty : IProperty<int>
{
    public int TEAM_MISSION_ID;
    public enumTeamMission MISSION_TYPE;
    public int TEAM_MISSION_TIER_TABLE_GROUP_ID;
    public string MISSION_TITLE = "";
    public string MISSION_DESC = "";

    public int GetKey() => TEAM_MISSION_ID;

    /// <summary>
    /// Calculated on each access. A type outside the three known ones, such as 0 in a row without a
    /// value, gives Max, so callers must expect Max as a result.
    /// </summary>
    public enumTeamMissionUIType GetUIType =>
        MISSION_TYPE switch
        {
            enumTeamMission.CardSummon or enumTeamMission.BattleWin => enumTeamMissionUIType.MultipleColor,
            enumTeamMission.GuardianAttack => enumTeamMissionUIType.CommonColor,
            _ => enumTeamMissionUIType.Max,
        };
}

public class TeamMissionTierProperty : IProperty<int>
{
    public int NUM;
    public int GROUP_ID;
    public int MISSION_TIER;
    public int MISSION_POINT;
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;

    /// <summary>
    /// The key is the single row. To find the tiers of a group, compare GROUP_ID.
    /// </summary>
    public int GetKey() => NUM;
}

public class TeamRankLimitProperty : IProperty<int>
{
    public int ID;
    public string NAME = "";
    public int VALUE;
    public string ATLAS = "";
    public string RESOURCE_NAME = "";

    public int GetKey() => ID;
}

/// <summary>
/// Adds no columns, but gives these rows a type of their own, with the inherited ID as key.
/// </summary>
public class TeamShopCoinProperty : CommonProperty { }

public class CardTradeProperty : IProperty<int>
{
    public int ID;
    public enumCardRarity CARD_RARITY;
    public int REQUEST_COUNT;
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;
    public int REQUEST_COOLTIME;

    public int GetKey() => ID;
}
