using K.Utils;
using Orvick;

namespace RuneClash.Accounts;

/// <summary>Schedules notifications for the time when the player is away. The home platform never shows them.</summary>
public sealed class LocalPush
{
    public enum PushIds
    {
        Min = 100,
        RankingSeasonStart = 101,
        RankingRewardCharged = 102,
        ShopDailyItemRefreshed = 103,
        RejoinToApp = 104,
        LumenpassSeasonExpireAlert_hour1 = 105,
        Tutorial_Clear1 = 106,
        Tutorial_Clear2 = 107,
        QuestDailyCharged = 108,
        LumenpassSeasonExpireAlert_hour2 = 109,
        LumenpassSeasonExpireAlert_hour3 = 110,
        CdnDownloadComplete = 111,
        Max = 112,
    }

    public enum Event
    {
        FirstTutorialCleard = 1,
    }

    private const int LeastAhead = 30;
    private const int PastMargin = 5;

    /// <summary>Hours before the end of the pass season, each with its notification.</summary>
    private static readonly (int Hours, PushIds Id)[] PassAlerts =
    [
        (6, PushIds.LumenpassSeasonExpireAlert_hour1),
        (12, PushIds.LumenpassSeasonExpireAlert_hour2),
        (24, PushIds.LumenpassSeasonExpireAlert_hour3),
    ];

    /// <summary>False if the reminder to come back was due before this start of the game. It is not scheduled again then.</summary>
    public bool enable_ReJoinToApp = true;

    public static long ReJoinFirstRegistTimeStamp
    {
        get => Prefs.GetLong("rejoinfirstregistts", -1);
        set => Prefs.SetLong("rejoinfirstregistts", value);
    }

    private static long DeviceTime => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    /// <summary>Call this when the player has signed in at the platform.</summary>
    public static void Initialize()
    {
        VelmoraSDK.Instance.InitLocalPush([.. Enumerable.Range((int)PushIds.Min + 1, PushIds.Max - PushIds.Min - 1)]);
        VelmoraSDK.Instance.GetAllowPush(null);
    }

    public void OnApplicationStarted()
    {
        long time = ReJoinFirstRegistTimeStamp;
        if (time > 0 && time < DeviceTime)
            enable_ReJoinToApp = false;
    }

    public void OnApplicationPaused(bool isPaused)
    {
        if (isPaused)
        {
            Set((int)PushIds.RejoinToApp);
            RegistPush();
        }
        else
        {
            UnRegistPush();
        }
    }

    /// <summary>Schedules a notification after the time that its table row gives.</summary>
    public void Set(int id)
    {
        if (Find(id) is not { NOTIFY_SCHEDULE: >= 1 } row)
            return;
        if (id == (int)PushIds.RejoinToApp)
        {
            if (!enable_ReJoinToApp)
                return;
            ReJoinFirstRegistTimeStamp = DeviceTime + row.NOTIFY_SCHEDULE;
        }
        SetWithLeftTimeSec(id, row.NOTIFY_SCHEDULE);
    }

    public static void SetWithLeftTimeSec(int id, long leftTimeSec)
    {
        if (leftTimeSec > 0 && Find(id) is { } row)
            VelmoraSDK.Instance.SetLocalPush(id, (int)long.Min(leftTimeSec, int.MaxValue), StringTable.Get(row.PUSH_MSG_ID));
    }

    public static void SetWithServerTime(int id, long pushServerTime) => SetWithLeftTimeSec(id, KServerTime.GetLeftTimeSec(pushServerTime));

    public static void RegistPush()
    {
        UserData player = MainSystem.userData;
        if (!player.IsLogined)
            return;
        if (player.CurrentLumenPass.is_lumen)
        {
            foreach ((int hours, PushIds id) in PassAlerts)
                SetWithServerTime((int)id, player.CurrentLumenPass.end_time - hours * 3600);
        }
        if (player.rankSeasonSchedule is { } season)
            SetWithServerTime((int)PushIds.RankingSeasonStart, season.nextSeasonKey);
        SetWithLeftTimeSec((int)PushIds.RankingRewardCharged, player.GetChargedItemRemainTime(UserData.ResetCoinId));
        if (player.GetChargedItemCount(UserData.DailyQuestId, 0) == 0)
            SetWithLeftTimeSec((int)PushIds.QuestDailyCharged, player.GetChargedItemRemainTime(UserData.DailyQuestId));
    }

    public static void UnRegistPush()
    {
        if (MainSystem.userData.IsLogined)
            VelmoraSDK.Instance.CancelLocalPushAll(static push => CanCancelPush(push.notificationId));
    }

    public static bool CanCancelPush(int id) => (PushIds)id is not (PushIds.Tutorial_Clear1 or PushIds.Tutorial_Clear2);

    public static void Cancel(int id) => VelmoraSDK.Instance.CancelLocalPush(id);

    public void OnPushEvent(Event e)
    {
        if (e != Event.FirstTutorialCleard)
            return;
        Set((int)PushIds.Tutorial_Clear1);
        Set((int)PushIds.Tutorial_Clear2);
    }

    /// <returns>
    /// A time that is some hours before <paramref name="serverTimeSec"/>. The numbers of hours in <paramref name="hourSeperate"/> are tried
    /// from the last to the first, until the time is far enough in the future. 0 if it never is.
    /// </returns>
    public static long FindAppropriateTime(long serverTimeSec, int[] hourSeperate)
    {
        for (int i = hourSeperate.Length - 1; i >= 0; i--)
        {
            long time = serverTimeSec - hourSeperate[i] * 3600L;
            if (KServerTime.GetLeftTimeSec(time) > LeastAhead)
                return time;
        }
        return 0;
    }

    public static long GetPastTimeSecond(string key) => DeviceTime - Prefs.GetLong(key, 0) + PastMargin;

    private static LocalPushProperty? Find(int id) => DB_OutGame.Instance.FindLocalPush(id) is { USEABLE: 1 } row ? row : null;
}
