using K.HTTP;

namespace RuneClash.Lobby;

// Notices are what the lobby tells the player, one after the other. Those in this file open no window of their own.

/// <summary>Lets the Herald in the lobby greet the player.</summary>
public sealed class Notice_LobbyMotion : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Lobby_Motion;

    public override void Begin()
    {
        MainUI.Shown?.LobbyChacterMotion();
        SetComplete(true);
    }
}

/// <summary>Gets the attendance calendars of a new day that has begun while the game was running.</summary>
public sealed class Notice_AttendanceRefresh : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.AttendanceRefresh;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Packet_AttendanceRefresh;

    public override void Begin() =>
        MainSystem.HttpClient?.send<AttendanceRefreshResponse>(
            new AttendanceRefreshRequest(),
            _ =>
            {
                MainSystem.userData.RefreshMainUIBadge();
                MainUI.TellAttendance();
                SetComplete(true);
                return true;
            },
            _ => SetComplete(true)
        );
}

/// <summary>Gets the current data of the season pass when its season has ended.</summary>
public sealed class Notice_LumenPassNewSeason : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_LumenPassNewSeason;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_LumenPass;

    public override void Begin() =>
        MainSystem.HttpClient?.send<LumenPassSeasonRefreshResponse>(
            new LumenPassSeasonRefreshRequest(),
            reply =>
            {
                if (reply.IsSeasonChanged())
                    NoticeManager.Instance.RemoveAllByType(enumNoticeType.Toast_Quest);
                SetComplete(true);
                return true;
            },
            _ => SetComplete(true)
        );
}

/// <summary>
/// Announces a battle that a friend or a member of the team has begun while the main window of the lobby was not visible.
/// </summary>
public sealed class Notice_LumenTV : NoticeBase
{
    private LumenTVShortCutData? latest;

    public override enumNoticePriority GetPriority() => enumNoticePriority.LumenTV;

    /// <summary>Only the latest battle is announced.</summary>
    public void InsertData(string name, long timeStamp)
    {
        if (latest == null || timeStamp > latest.timeStamp)
            latest = new() { name = name, timeStamp = timeStamp };
    }

    public override void Begin()
    {
        if (latest != null)
            MainUI.Shown?.Announce(latest);
        SetComplete(true);
    }
}

/// <summary>
/// Shows invitations to friendly matches, one after the other. The next one waits until the message on the screen has disappeared.
/// </summary>
public sealed class Notice_FriendlyMatch : NoticeBase
{
    private bool hasMore;

    /// <summary>
    /// false, because the inviting player is waiting already. The invitation is shown even while this player searches for another opponent.
    /// </summary>
    public override bool CanWait => false;

    public override enumNoticePriority GetPriority() => enumNoticePriority.Toast_FriendlyMatch;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Toast_FriendlyMatch;

    /// <summary>Adds the notice if there are invitations that were not shown yet.</summary>
    public static void AddIfLeft()
    {
        if (FriendlyMatchManager.Instance.GetIsLeftMatchToast())
            NoticeManager.Instance.Add<Notice_FriendlyMatch>();
    }

    public override void Begin()
    {
        hasMore = false;
        FriendlyMatchManager.Instance.ShowMatchInfo(GoOn);
    }

    public override void Update()
    {
        if (hasMore && MainSystem.Instance?.toast is not { IsRead: true })
            Begin();
    }

    private void GoOn()
    {
        hasMore = FriendlyMatchManager.Instance.GetIsLeftMatchToast();
        if (!hasMore)
            SetComplete(true);
    }
}
