using K.HTTP;
using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

/// <summary>What a step of the pass is to the player.</summary>
public enum LumenPassRewardStateEnum
{
    /// <summary>Only for who has the pass.</summary>
    DISABLE = 0,
    EMPTY = 1,
    NOT_AVAILABLE = 2,

    /// <summary>Reached, but another one comes first.</summary>
    AVAILABLE = 3,
    GET = 4,
    COMPLETE = 5,
    NONE = 6,
}

/// <summary>The steps of one season, and how far along them the player is shown.</summary>
internal sealed class PassTrack(UserData.LumenPassSeason season, bool isPaid, float point)
{
    private const int MainRows = 1;
    private const int BonusRows = 2;

    private static readonly LumenPassRewardEnum[] Tracks = [LumenPassRewardEnum.FREE, LumenPassRewardEnum.LUMEN, LumenPassRewardEnum.BONUS];

    private readonly List<PassRewardProperty> all =
    [
        .. DB_OutGame.Instance.FindPassRewardDataList(season.group_id, MainRows),
        .. DB_OutGame.Instance.FindPassRewardDataList(season.group_id, BonusRows),
    ];

    private readonly int id = season.season_id;

    public UserData.LumenPassSeason Season => season;

    /// <summary>Whatever the server was asked, its answer may have brought the next season: these are the steps of the last one.</summary>
    public bool IsPast => season.season_id != id;

    /// <summary>Has the premium track.</summary>
    public bool IsPaid { get; set; } = isPaid;

    /// <summary>On its way to the player's points.</summary>
    public float Point { get; set; } = point;

    /// <summary>What stands behind the last main step is for who has the pass and got there, one unreached step at a time.</summary>
    public int Count
    {
        get
        {
            int main = all.FindLastIndex(static row => !IsBonus(row)) + 1;
            return !IsPaid || main == 0 || Point < all[main - 1].POINT ? main : Math.Min(all.Count, Reached + 1);
        }
    }

    /// <summary>The step that is being filled.</summary>
    public int Now => Math.Clamp(Reached, 0, Math.Max(0, Count - 1));

    /// <summary>The first step from which the player can take something, else the one that is being filled.</summary>
    public int FirstReady =>
        all.FindIndex(row => Array.Exists(Tracks, track => StateOf(row, track) == LumenPassRewardStateEnum.GET)) is >= 0 and int ready
            ? ready
            : Now;

    private int Reached => all.FindIndex(row => Point < row.POINT) is >= 0 and int next ? next : all.Count;

    public PassRewardProperty this[int index] => all[index];

    public static bool IsBonus(PassRewardProperty row) => row.REWARD_TYPE == BonusRows;

    public static Reward RewardOf(PassRewardProperty row, LumenPassRewardEnum track) =>
        track switch
        {
            LumenPassRewardEnum.FREE => CommonReward.GetData(row.FREE_REWARD_TYPE, row.FREE_REWARD_VALUE, row.FREE_REWARD_COUNT, false),
            LumenPassRewardEnum.LUMEN => CommonReward.GetData(row.LUMEN_REWARD_TYPE, row.LUMEN_REWARD_VALUE, row.LUMEN_REWARD_COUNT, false),
            _ => CommonReward.GetData(row.BONUS_REWARD_TYPE, row.BONUS_REWARD_VALUE, row.BONUS_REWARD_COUNT, false),
        };

    public static bool IsHighlight(PassRewardProperty row, LumenPassRewardEnum track) =>
        (
            track switch
            {
                LumenPassRewardEnum.FREE => row.FREE_REWARD_HIGHLIGHT,
                LumenPassRewardEnum.LUMEN => row.LUMEN_REWARD_HIGHLIGHT,
                _ => 0,
            }
        ) == 1;

    /// <summary>How much of the way from the step before is done.</summary>
    public float ShareOf(int index)
    {
        int from = index == 0 ? 0 : all[index - 1].POINT;
        int to = all[index].POINT;
        return to <= from ? 1 : Math.Clamp((Point - from) / (to - from), 0, 1);
    }

    /// <summary>Rewards of a track are taken in their order, so one at a time can be.</summary>
    public LumenPassRewardStateEnum StateOf(PassRewardProperty row, LumenPassRewardEnum track) =>
        track == LumenPassRewardEnum.LUMEN && !IsPaid ? LumenPassRewardStateEnum.DISABLE
        : !row.IsRewardExist(track) ? LumenPassRewardStateEnum.EMPTY
        : Point < row.POINT ? LumenPassRewardStateEnum.NOT_AVAILABLE
        : season.GetCompletePoint(track) >= row.POINT ? LumenPassRewardStateEnum.COMPLETE
        : all.Find(step => season.GetCompletePoint(track) < step.POINT && step.IsRewardExist(track)) == row ? LumenPassRewardStateEnum.GET
        : LumenPassRewardStateEnum.AVAILABLE;

    /// <summary>What the premium track promises next.</summary>
    public PassRewardProperty? NextHighlight() => all.Find(row => Point < row.POINT && IsHighlight(row, LumenPassRewardEnum.LUMEN));

    /// <summary>What the premium track has brought so far, or would have.</summary>
    public int Worth => all.FindLast(row => !IsBonus(row) && row.POINT <= Point)?.REWARD_WORTH ?? 0;
}
