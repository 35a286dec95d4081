namespace K.Logic;

public enum QUEST_TYPE
{
    None = 0,
    Common_Daily = 5,
}

/// <summary>
/// What a quest counts. For some goals, <see cref="QuestProperty.GOAL_VALUE"/> restricts it, for example to cards of certain colours. 0
/// counts all.
/// </summary>
public enum QUEST_GOAL
{
    None = 0,
    Battles = 1,
    Wins = 2,

    /// <summary>Cards of the colours in GOAL_VALUE.</summary>
    CardsPlayed = 3,
    CardsRaised = 4,
    Towers = 5,

    /// <summary>Cards of the types in GOAL_VALUE, which has the bit 1 &lt;&lt; <see cref="enumCardType"/> for each of them.</summary>
    KindsPlayed = 6,

    /// <summary>Cards with the costs in GOAL_VALUE, which has the bit 1 &lt;&lt; cost for each of them.</summary>
    CostsPlayed = 7,
    MainTowers = 8,

    /// <summary>Battles with a Herald of one of the colours in GOAL_VALUE.</summary>
    HeraldBattles = 9,
}

public enum enumRANK_REWARD_TYPE
{
    Rank = 1,
    Tier = 2,
}

public class RewardSortProperty : IProperty<int>
{
    public int REWARD_TYPE;

    public int GetKey() => REWARD_TYPE;
}

public class RankPointRewardProperty : IProperty<int>
{
    public int ID;
    public int GROUP_ID;
    public int RANK_POINT;
    public int REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;
    public string REWARD_DESC = "";

    public int GetKey() => ID;
}

public class RankRewardProperty : IProperty<int>
{
    public int NUM;
    public enumRANK_REWARD_TYPE RANK_TYPE;
    public int RANK_VALUE;
    public int RANK_POINT;
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;
    public string TIER_FX_FROUNT = "";
    public string TIER_FX_BACK = "";

    public int GetKey() => NUM;
}

public class QuestProperty : CommonProperty
{
    public QUEST_TYPE QUEST_TYPE;
    public QUEST_GOAL GOAL;
    public int GOAL_VALUE;
    public int CLEAR_COUNT;
    public string REWARD_ATLAS = "";
    public string REWARD_IMAGE = "";
    public int PASS_POINT;

    public bool IsLumenQuestDaily() => QUEST_TYPE == QUEST_TYPE.Common_Daily;

    public QuestProperty Clone() => (QuestProperty)MemberwiseClone();
}

public class AchievementProperty : IProperty<int>
{
    public enum Types
    {
        Rank = 1,
        Ranking_Win,
        Arena_Win,
        Leaderboard_BestRankPoint,
        Leaderboard_Win,
        Leaderboard_PlayCount,
    }

    public int TYPE;
    public int VALUE;
    public string AND_CODE = "";

    public int GetKey() => TYPE;
}

public class HRMasteryProperty : IProperty<int>
{
    public int GRADE;
    public int EXP;
    public string NAME = "";
    public string TOOLTIP = "";
    public string ATLAS = "";
    public string ICON = "";
    public string FRAME = "";
    public string DESC = "";

    /// <summary>Percentage by which the player loses fewer rank points when he is defeated with a Herald of this grade.</summary>
    public int LOSE_CORRECTION;

    public int GetKey() => GRADE;
}
