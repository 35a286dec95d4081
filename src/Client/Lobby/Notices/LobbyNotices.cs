using K.HTTP;

namespace RuneClash.Lobby;

// What only asks the server or the lobby, and is over when that is done.

/// <summary>The Herald greets.</summary>
public sealed class Notice_LobbyMotion : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Lobby_Motion;

    public override void Begin()
    {
        MainUI.Shown?.LobbyChacterMotion();
        SetComplete(true);
    }
}

/// <summary>A new day began while the game ran.</summary>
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
            _ => SetComplete(true),
            true,
            true
        );
}

/// <summary>The season pass, or a week of its quests, begins anew.</summary>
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

/// <summary>Somebody began a battle while the player was elsewhere.</summary>
public sealed class Notice_LumenTV : NoticeBase
{
    private LumenTVShortCutData? told;

    public override enumNoticePriority GetPriority() => enumNoticePriority.LumenTV;

    /// <summary>The latest one counts.</summary>
    public void InsertData(string name, long timeStamp)
    {
        if (told == null || timeStamp > told.timeStamp)
            told = new() { name = name, timeStamp = timeStamp };
    }

    public override void Begin()
    {
        if (told != null)
            MainUI.Shown?.Announce(told);
        SetComplete(true);
    }
}

/// <summary>Invitations to friendly matches, one after the other. A message takes their place only as long as it is read.</summary>
public sealed class Notice_FriendlyMatch : NoticeBase
{
    private bool isCut;

    /// <summary>Somebody sits there and waits, and it may be better than whom the player looks for.</summary>
    public override bool CanWait => false;

    public override enumNoticePriority GetPriority() => enumNoticePriority.Toast_FriendlyMatch;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Toast_FriendlyMatch;

    /// <summary>If there is one to tell of.</summary>
    public static void AddIfLeft()
    {
        if (FriendlyMatchManager.Instance.GetIsLeftMatchToast())
            NoticeManager.Instance.Add<Notice_FriendlyMatch>();
    }

    public override void Begin()
    {
        isCut = false;
        FriendlyMatchManager.Instance.ShowMatchInfo(GoOn);
    }

    public override void Update()
    {
        if (isCut && MainSystem.Instance?.toast is not { IsRead: true })
            Begin();
    }

    private void GoOn()
    {
        isCut = FriendlyMatchManager.Instance.GetIsLeftMatchToast();
        if (!isCut)
            SetComplete(true);
    }
}
