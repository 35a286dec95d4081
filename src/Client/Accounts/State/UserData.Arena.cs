using System.Globalization;
using K.HTTP;
using K.NetworkPackets;
using K.Utils;

namespace RuneClash.Accounts;

// Events of the arena: which ones are visible, which one the player has joined, and when that changes. The player's series of battles in an
// event is called a run.
public sealed partial class UserData
{
    /// <summary>Seconds between the time at which an event appears or ends and the refresh of the marks in the lobby.</summary>
    private const int AlarmDelay = 2;

    private static readonly SeenFlags SeenArena = new(
        GameConfigForGantry.ARENA_MODE_PREFS_KEY,
        GameConfigForGantry.ARENA_MODE_LIST_PREFS_KEY
    );

    public KTimer m_ModeTimer = new();
    public List<ModeInfoData> arenaModeDatas = [];
    public ModeInfoData? curModeData;
    public long arenaReservationTime;
    public Action<long>? m_ModeResponseAction;

    public List<ModeInfoData> ArenaModeDatas => arenaModeDatas;

    public ModeInfoData? ArenaCurModeData => curModeData;

    public long ArenaReservationTime => arenaReservationTime;

    public bool isNewArena => arenaModeDatas.Exists(static data => !GetArenaModeSeen(data.m_Table!.EVENT_ID));

    /// <summary>Whether a run is over and a reward for it still waits: the final reward, or a bonus for a number of wins.</summary>
    public bool isNewArenaReward => arenaModeDatas.Exists(HasReward);

    public void OnRequestArenaModeDatas(Action<long>? response)
    {
        m_ModeResponseAction = response;
        Send<ModeListResponse>(new ModeListRequest(), CacheModeDatas);
    }

    public bool CacheModeDatas(ModeListResponse response)
    {
        long now = response._now;
        ModeInfo[] list = [.. (response.modeList ?? []).Where(static mode => mode != null)];
        curModeData = null;
        IEnumerable<long> changes = list.SelectMany(static mode => new[] { mode.reservation, mode.close }).Where(time => time > now);
        arenaReservationTime = changes.DefaultIfEmpty().Min();
        BeginModeAlarmTimer();
        arenaModeDatas.Clear();
        if (FindClosed(list, now) is { } closed)
        {
            curModeData = ConvertModeInfo(closed, now);
            if (curModeData != null)
                arenaModeDatas.Add(curModeData);
            return OnModeResponseAction(now);
        }
        foreach (ModeInfo mode in list.Where(mode => mode.reservation <= now && now <= mode.close))
        {
            if (
                ConvertModeInfo(mode, now) is { } data
                && (data.m_Table!.RETRY_AVALID != 0 || GetModeStatus(mode.seasonId, mode.eventId) != ModeSystemJoinStatus.Ended)
            )
            {
                arenaModeDatas.Add(data);
            }
        }
        int season = user?.modeSeasonId ?? 0;
        curModeData = ConvertModeInfo(
            arenaModeDatas.Find(data => data.IsJoin(season, now) && GetCurrentModes(data.m_Table!.MODE_ID)?.IsReward() == false)?.m_Info,
            now
        );
        arenaModeDatas.Sort(SortDataByOpenTime);
        return OnModeResponseAction(now);
    }

    /// <summary>
    /// Whether the event in which the player has a run is still open. If he has joined it after the server sent the last list of events,
    /// this may be false until the next list arrives.
    /// </summary>
    public bool IsJoinedArenaOpen =>
        curModeData?.m_Info is { } arena
        && arena.seasonId == user?.modeSeasonId
        && arena.open <= KServerTime.GetTime()
        && KServerTime.GetTime() <= arena.close;

    public static ModeInfoData? ConvertModeInfo(ModeInfo? info, long serverTime) =>
        info == null || DB.Instance.FindModeConfigProperty(info.eventId) is not { } row
            ? null
            : new ModeInfoData
            {
                m_Info = info,
                m_Table = row,
                m_RewardTable = DB.Instance.FindModeRewardPropertyByGroupId(row.MODE_REWARD_TABLE_REWARD_ID),
                serverTime = serverTime,
                recvTime = (long)Clock.UnscaledNow,
            };

    /// <summary>Refreshes the marks in the lobby when the next event appears or ends.</summary>
    public void BeginModeAlarmTimer()
    {
        long left = arenaReservationTime < 1 ? 0 : KServerTime.GetLeftTimeSec(arenaReservationTime);
        if (left > 0)
            m_ModeTimer.Start(left + AlarmDelay, RefreshMainUIBadge);
    }

    public bool OnModeResponseAction(long serverTime)
    {
        Action<long>? response = m_ModeResponseAction;
        m_ModeResponseAction = null;
        response?.Invoke(serverTime);
        return true;
    }

    public void ModeTimerUpdate() => m_ModeTimer.Update();

    public static int SortDataByOpenTime(ModeInfoData a, ModeInfoData b) =>
        a.m_Info == null || b.m_Info == null ? 0 : a.m_Info.open.CompareTo(b.m_Info.open);

    public ModeInfoData? GetArenaModeDatas(int modeId, int eventId) =>
        arenaModeDatas.Find(data => data.m_Table is { } row && row.MODE_ID == modeId && row.EVENT_ID == eventId);

    public ModeInfoData? GetModeInfoDataBySeasonId(int seasonId) => arenaModeDatas.Find(data => data.m_Info?.seasonId == seasonId);

    /// <summary>How far the player is in an event. If several states apply, the first check that matches decides.</summary>
    public ModeSystemJoinStatus GetModeStatus(int seasonId, int eventId)
    {
        int joined = user?.modeSeasonId ?? 0;
        if (
            seasonId == 0
            || DB.Instance.FindModeConfigProperty(eventId) is not { } row
            || (row.MODE_ID != (int)GAME_TYPE.Arena_sealed_trial && seasonId != joined)
            || GetCurrentModes(row.MODE_ID) is not { } mode
        )
        {
            return ModeSystemJoinStatus.NotJoined;
        }
        if (mode.IsReward())
            return ModeSystemJoinStatus.Ended;
        long now = KServerTime.GetTime();
        if (mode.win > mode.winReward)
        {
            foreach (ModeInfoData data in arenaModeDatas.Where(data => data.m_Info?.seasonId == joined))
            {
                // Is there a reward for exactly this number of wins? `winRewardMax` is the highest number for which the player has ever
                // taken one. Up to this number, the column for repeated rewards counts.
                if (
                    data.m_RewardTable.Exists(reward =>
                        reward.WIN_COUNT == mode.win
                        && (mode.winRewardMax >= reward.WIN_COUNT ? reward.ADDITION_REPEAT_REWARD_VALUE : reward.ADDITION_REWARD_VALUE) > 0
                    )
                )
                {
                    return ModeSystemJoinStatus.Mid_Reward;
                }
                if (data.m_Info!.close < now)
                    return ModeSystemJoinStatus.Total_Reward;
            }
        }
        if (mode.win == row.MODE_WIN || (row.MODE_LOSE > 0 && mode.lose == row.MODE_LOSE))
            return ModeSystemJoinStatus.Total_Reward;
        if (GetModeInfoDataBySeasonId(joined) is { } own)
        {
            if (own.m_Table!.EVENT_ID != eventId)
                return ModeSystemJoinStatus.NotJoined;
            if (own.m_Info!.close < now)
                return ModeSystemJoinStatus.Total_Reward;
        }
        return joined != 0 ? ModeSystemJoinStatus.Joined : ModeSystemJoinStatus.NotJoined;
    }

    /// <summary>The player has reached the number of wins or losses that ends a run.</summary>
    public static bool IsFinished(Modes run, ModeConfigProperty rules) =>
        run.win >= rules.MODE_WIN || (rules.MODE_LOSE > 0 && run.lose >= rules.MODE_LOSE);

    public static bool GetArenaModeSeen(int eventId) => SeenArena.Has(eventId);

    public static void SetArenaModeSeen(int eventId, bool seen) => SeenArena.Set(eventId, seen);

    public static int GetArenaModeSeenTimestamp(int modeId) => Prefs.GetInt(ArenaTimeKey(modeId), 0);

    public static void SetArenaModeSeenTimestamp(int modeId, int time)
    {
        Prefs.SetInt(ArenaTimeKey(modeId), time);
        GameConfigForGantry.AddIntList(
            string.Format(CultureInfo.InvariantCulture, GameConfigForGantry.ARENA_MODE_LIST_SEEN_PREFS_KEY, PlayerId),
            modeId
        );
    }

    private bool HasReward(ModeInfoData data)
    {
        switch (GetModeStatus(data.m_Info!.seasonId, data.m_Table!.EVENT_ID))
        {
            case ModeSystemJoinStatus.Total_Reward:
                return data.m_RewardTable.Exists(row =>
                    row.WIN_COUNT == GetCurrentModes(data.m_Table.MODE_ID)!.win && row.BASE_REWARD_VALUE > 0
                );
            case ModeSystemJoinStatus.Mid_Reward:
                return data.m_Info.close < KServerTime.GetTime() || IsFinished(GetCurrentModes(data.m_Table.MODE_ID)!, data.m_Table);
            default:
                return false;
        }
    }

    private static string ArenaTimeKey(int modeId) =>
        string.Format(CultureInfo.InvariantCulture, GameConfigForGantry.ARENA_MODE_LIST_SEEN_TIMESTAMP_KEY, PlayerId, modeId);

    /// <summary>The player's event if it is over and its reward can still be taken. After some days the player leaves it.</summary>
    private ModeInfo? FindClosed(ModeInfo[] list, long now)
    {
        if (
            user is not { modeSeasonId: not 0 } own
            || Array.Find(list, mode => mode.seasonId == own.modeSeasonId) is not { } joined
            || joined.close >= now
        )
            return null;
        if (TimeUtil.GetDiffTimeSpan(now, joined.close).Days >= (MainSystem.configByServer?.mode_reward_provide_restriction ?? 0))
        {
            own.modeSeasonId = 0;
            return null;
        }
        return DB.Instance.FindModeConfigProperty(joined.eventId) is { } row && GetCurrentModes(row.MODE_ID)?.IsReward() == false
            ? joined
            : null;
    }
}
