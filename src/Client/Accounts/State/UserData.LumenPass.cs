/*
 * Holds the current and the previous season of the pass, and merges each reply about them.
 * SetLumenPass looks up both seasons in lumenPassScheduleList, so SetLumenPassSchedule must run
 * first; a season that isn't found gets zeros for its times and shop ids. Before the old values
 * are overwritten, RememberDailyPoint keeps the points from which result screens count up. The
 * season last opened and the guide step are stored in Prefs under keys that contain the player's
 * id.
 */
using System.Globalization;
using K.HTTP;
using K.Utils;

namespace RuneClash.Accounts;

// The season pass.
public sealed partial class UserData
{
    public LumenPass lumenPass = new();
    public LumenPassSchedule[]? lumenPassScheduleList;

    /// <summary>The day's pass points from battles before the server's last update. The result screens count up from this number.</summary>
    public int cachedLumenPassDailyPoint;

    public LumenPassCurrentSeason CurrentLumenPass => lumenPass.current;
    public LumenPassPrevSeason PrevLumenPass => lumenPass.prev;
    public int lumenPassSeasonId => lumenPass.current.season_id;
    public int lumenPassGroupId => lumenPass.current.group_id;
    public bool isLumenPassAlreadyBuy => lumenPass.current.is_lumen;
    public bool isNewLumenPassSeason => lumenPassSeasonId != lumenPassCurSeasonId;
    public bool isNewLumenPassReward => lumenPass.current.IsAvailableRewardExist();
    public bool isLumenPassQuestNew => GetLumenPassQuestState(eQuestState.New);
    public bool isLumenPassQuestClear => GetLumenPassQuestState(eQuestState.Clear);
    /// <summary>
    /// A negative count means that no earlier amount is stored, so the current points stand in for
    /// it. A stored 0 is a real amount.
    /// </summary>
    public int cachedLumenPassPoint => lumenPassPointItem_Bef.count >= 0 ? lumenPassPointItem_Bef.count : lumenPass.current.GetPoint();

    /// <summary>The season in which the player last opened the pass with its button in the lobby.</summary>
    public static int lumenPassCurSeasonId
    {
        get => Prefs.GetInt(SeasonKey, -1);
        set => Prefs.SetInt(SeasonKey, value);
    }

    public static string lumenPassGuideStep
    {
        get => Prefs.GetString(GuideKey, "");
        set => Prefs.SetString(GuideKey, value);
    }

    private static string SeasonKey => $"SEEN_LUMEN_PASS_SEASON_{PlayerId}";

    private static string GuideKey => string.Format(CultureInfo.InvariantCulture, "{0}/lumenpass/guide_step", PlayerId);

    /// <summary>
    /// A start time of 0 makes the next SetLumenPass take the day's points from the reply itself,
    /// instead of comparing it with the season held before.
    /// </summary>
    public void ClearLumenPass()
    {
        lumenPass.current.start_time = 0;
        cachedLumenPassDailyPoint = 0;
        lumenPassPointItem_Bef.count = VLLOG_MONEY_BEFORE_INITIALIZE;
    }

    public void SetLumenPassSchedule(LumenPassSchedule[]? schedules) => lumenPassScheduleList = schedules;

    /// <returns>Whether the season has changed.</returns>
    public bool SetLumenPass(K.HTTP.LumenPass? data, int battlePointBonusRate, int battleDailyPointLimit, long now)
    {
        if (data == null)
            return false;
        LumenPassSeason current = lumenPass.current;
        GetLumenPassSchedule(data.joinSeasonId, out LumenPassSchedule schedule);
        // Must run before the assignments below, because it compares the old start time, daily
        // points and update time with those of the reply. The same goes for isOther and the old
        // season id.
        RememberDailyPoint(data, schedule);
        bool isOther = current.season_id != data.joinSeasonId;
        SetSchedule(current, schedule);
        current.season_id = data.joinSeasonId;
        // The purchase counts only for the season it was made for. Without the test for 0, a
        // player with neither a joined nor a bought season would own the pass.
        current.is_lumen = data.joinSeasonId == data.buyPassSeasonId && data.joinSeasonId != 0;
        current.free_complete_point = data.freeReward;
        current.lumen_complete_point = data.lumenReward;
        current.bonus_complete_point = data.bonusReward;
        current.daily_point = data.dailyPassPoint;
        current.daily_point_event = data.dailyEventPassPoint;
        current.daily_point_update_time = data.dailyPassPointTimestamp;
        current.bouns_match_reward = schedule.bonusMatchReward;
        current.battle_point_bonus_rate = battlePointBonusRate;
        current.battle_daily_point_limit = battleDailyPointLimit;

        LumenPassPrevSeason prev = lumenPass.prev;
        GetLumenPassSchedule(data.prevJoinSeasonId, out LumenPassSchedule prevSchedule);
        SetSchedule(prev, prevSchedule);
        prev.season_id = data.prevJoinSeasonId;
        prev.is_lumen = data.prevBuyPass == 1;
        prev.free_complete_point = data.prevFreeReward;
        prev.lumen_complete_point = data.prevLumenReward;
        prev.bonus_complete_point = data.prevBonusReward;
        prev.point = data.prevPassPoint;
        return isOther;
    }

    /// <summary>Returns false if the season is unknown. All values of <paramref name="schedule"/> are 0 then.</summary>
    public bool GetLumenPassSchedule(int seasonId, out LumenPassSchedule schedule) => Find(plan => plan.id == seasonId, out schedule);

    /// <summary>
    /// The end is exclusive, so seasons that touch don't overlap: a plan from 100 to 200 fits 100
    /// and 199, but not 200.
    /// </summary>
    public bool FindLumenPassSchedule(long time, out LumenPassSchedule schedule) =>
        Find(plan => plan.startTimestamp <= time && time < plan.endTimestamp, out schedule);

    /// <summary>
    /// Compares the win count stored in m_PvpInfo_Bef. Missing data counts as 0 on either side, so
    /// without a config this is true.
    /// </summary>
    public bool IsLumenPassWinCountReached() => (m_PvpInfo_Bef?.totalWinCount ?? 0) >= (MainSystem.configByServer?.pass_get_win_count ?? 0);

    public bool GetLumenPassQuestState(eQuestState mask) =>
        GetShownLumenPassQuest()
            .Exists(quest => (mask.HasFlag(eQuestState.New) && quest.isNew) || (mask.HasFlag(eQuestState.Clear) && quest.IsReceive()));

    private static void SetSchedule(LumenPassSeason season, LumenPassSchedule schedule)
    {
        season.group_id = schedule.rewardGroupId;
        season.start_time = schedule.startTimestamp;
        season.end_time = schedule.endTimestamp;
        season.upgrade_shop_id = schedule.upgradeShopId;
        season.point_shop_id = schedule.pointShopId;
        season.buy_point_limit = schedule.buyPointLimit;
    }

    /// <summary>Stores the day's points from battles, so that a result screen can count up from them.</summary>
    private void RememberDailyPoint(K.HTTP.LumenPass data, LumenPassSchedule schedule)
    {
        LumenPassSeason current = lumenPass.current;
        if (current.start_time == 0)
        {
            // There is nothing older to count up from, so start at the reply's own total.
            cachedLumenPassDailyPoint = data.dailyPassPoint + data.dailyEventPassPoint;
        }
        else if (current.start_time == schedule.startTimestamp)
        {
            long day = MainSystem.configByServer?.pass_daily_interval ?? 0;
            // Days are counted from the start of the season, not from midnight. With a start of
            // 1000 and a day of 100, the times 1150 and 1199 both give day 1, but 1200 gives day
            // 2. A length of 0 means one endless day, and testing it first avoids a division by
            // zero.
            bool isSameDay =
                day == 0
                || (current.daily_point_update_time - current.start_time) / day
                    == (data.dailyPassPointTimestamp - current.start_time) / day;
            cachedLumenPassDailyPoint = isSameDay ? current.GetDailyPoint(false) : 0;
        }
        else
        {
            // Points of another season are no base for this one. Resetting the stored amount makes
            // cachedLumenPassPoint fall back to the current points.
            cachedLumenPassDailyPoint = 0;
            lumenPassPointItem_Bef.count = VLLOG_MONEY_BEFORE_INITIALIZE;
        }
    }

    private bool Find(Predicate<LumenPassSchedule> fits, out LumenPassSchedule schedule)
    {
        LumenPassSchedule? found = Array.Find(lumenPassScheduleList ?? [], plan => plan != null && fits(plan));
        // Callers read the fields without a null check, so a failed search still hands out an
        // object. If several plans fit, the first in the list wins.
        schedule = found ?? new();
        return found != null;
    }
}
