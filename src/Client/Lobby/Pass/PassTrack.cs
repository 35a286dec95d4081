using K.HTTP;
using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

/// <summary>State of a reward of the pass.</summary>
public enum LumenPassRewardStateEnum
{
    /// <summary>The reward needs the pass, which the player has not bought.</summary>
    DISABLE = 0,

    /// <summary>This step of the pass has no reward on this track.</summary>
    EMPTY = 1,

    /// <summary>The player has not enough points for this step of the pass.</summary>
    NOT_AVAILABLE = 2,

    /// <summary>The player has enough points for this step of the pass, but has to take an earlier reward of the track first.</summary>
    AVAILABLE = 3,

    /// <summary>The player can take the reward.</summary>
    GET = 4,

    /// <summary>The player has taken the reward.</summary>
    COMPLETE = 5,

    /// <summary>The state is not known yet.</summary>
    NONE = 6,
}

/// <summary>The steps of one season's pass, and the points that the window shows at the moment.</summary>
internal sealed class PassTrack(UserData.LumenPassSeason season, bool isPaid, float point)
{
    /// <summary>Values of <c>REWARD_TYPE</c> in the table <c>pass_reward</c>, for normal and for bonus steps.</summary>
    internal const int MainRows = 1;
    internal const int BonusRows = 2;

    internal static readonly LumenPassRewardEnum[] Tracks =
    [
        LumenPassRewardEnum.FREE,
        LumenPassRewardEnum.LUMEN,
        LumenPassRewardEnum.BONUS,
    ];

    private readonly List<PassRewardProperty> all =
    [
        .. DB_OutGame.Instance.FindPassRewardDataList(season.group_id, MainRows),
        .. DB_OutGame.Instance.FindPassRewardDataList(season.group_id, BonusRows),
    ];

    private readonly int id = season.season_id;

    public UserData.LumenPassSeason Season => season;

    /// <summary>
    /// true if a reply of the server has replaced the data of <see cref="Season"/> by those of the next season, while the window was open.
    /// The steps here are still the old ones then.
    /// </summary>
    public bool IsPast => season.season_id != id;

    /// <summary>Whether the window shows the pass as bought.</summary>
    public bool IsPaid { get; set; } = isPaid;

    /// <summary>The points shown. While new points are counted up, they are fewer than the player has.</summary>
    public float Point { get; set; } = point;

    /// <summary>
    /// Number of visible steps. Bonus steps come after the last normal one. They stay hidden until the player has bought the pass and
    /// reached the last normal step. From then on, the bonus steps that he has reached are visible, and the next one.
    /// </summary>
    public int Count
    {
        get
        {
            int main = all.FindLastIndex(static row => !IsBonus(row)) + 1;
            return !IsPaid || main == 0 || Point < all[main - 1].POINT ? main : Math.Min(all.Count, Reached + 1);
        }
    }

    /// <summary>
    /// Index of the step towards which the player is collecting points, or of the last visible step if he has reached them all.
    /// </summary>
    public int Now => Math.Clamp(Reached, 0, Math.Max(0, Count - 1));

    /// <summary>Index of the first step with a reward to take. If there is none, the same as <see cref="Now"/>.</summary>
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

    /// <summary>Progress from the previous step to this one, from 0 to 1.</summary>
    public float ShareOf(int index)
    {
        int from = index == 0 ? 0 : all[index - 1].POINT;
        int to = all[index].POINT;
        return to <= from ? 1 : Math.Clamp((Point - from) / (to - from), 0, 1);
    }

    /// <summary>State of a reward. The rewards of a track are taken in their order, so at most one of them has the state GET.</summary>
    public LumenPassRewardStateEnum StateOf(PassRewardProperty row, LumenPassRewardEnum track) =>
        track == LumenPassRewardEnum.LUMEN && !IsPaid ? LumenPassRewardStateEnum.DISABLE
        : !row.IsRewardExist(track) ? LumenPassRewardStateEnum.EMPTY
        : Point < row.POINT ? LumenPassRewardStateEnum.NOT_AVAILABLE
        : season.GetCompletePoint(track) >= row.POINT ? LumenPassRewardStateEnum.COMPLETE
        : all.Find(step => season.GetCompletePoint(track) < step.POINT && step.IsRewardExist(track)) == row ? LumenPassRewardStateEnum.GET
        : LumenPassRewardStateEnum.AVAILABLE;

    /// <summary>The next step with a highlighted reward on the LUMEN track, or null.</summary>
    public PassRewardProperty? NextHighlight() => all.Find(row => Point < row.POINT && IsHighlight(row, LumenPassRewardEnum.LUMEN));

    /// <summary>Value of all LUMEN rewards up to the points shown, also if the player has not bought the pass.</summary>
    public int Worth => all.FindLast(row => !IsBonus(row) && row.POINT <= Point)?.REWARD_WORTH ?? 0;
}
