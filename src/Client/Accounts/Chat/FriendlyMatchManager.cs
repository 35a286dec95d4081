using K.Template;

namespace RuneClash.Net;

/// <summary>Friendly matches to which members of the team have invited the player, shown one after the other.</summary>
public sealed class FriendlyMatchManager : Singleton<FriendlyMatchManager>, IInvitations
{
    private const long LongestWait = 5 * 60;

    private readonly List<FriendlyMatchInfo> matchs = [];

    public FriendlyMatchManager() => TcpUserInfoManager.Instance.onUpdateTcpUserInfo += info => PresenceChanged?.Invoke(info.uid);

    public event Action<long>? PresenceChanged;

    /// <summary>Somebody's invitation is about to be accepted: what the player changes for his next battle is put away first.</summary>
    public event Action? Accepting;

    /// <summary>Somebody's invitation is accepted: the screens lead into that match.</summary>
    public event Action<long>? Accepted;

    /// <summary>With which the player fights friends.</summary>
    public static int SelectedDeckNo { get; set; }

    /// <summary>The invitation that waits is the player's own.</summary>
    public static bool IsMaster { get; set; }

    /// <summary>A match with a friend is under way: its server is not exchanged for a nearer one.</summary>
    public static bool IsProcess { get; set; }

    public IReadOnlyList<FriendlyMatchInfo> GetAllMatchInfo() => matchs;

    private static ToastFriendlyMatch? Shown => MainSystem.Instance?.toast?.friendlyMatchToast is { IsShowing: true } toast ? toast : null;

    /// <summary>A battle begins: nobody answers invitations there.</summary>
    public static void PostProcess_GoToGameScene() => Shown?.SetHideTween();

    /// <summary>Just now, or while the player was away.</summary>
    public void RecvData(FriendlyMatchInfo info)
    {
        bool isOld = info.timeStamp != 0 && KServerTime.GetOverTimeSec(info.timeStamp) > LongestWait;
        if (info.uId == MainSystem.userId || isOld)
            return;
        if (info.cmd == ChatMsgCommander.Cmd.friendlyMatch_cancel)
        {
            RemoveMatch(info.uId);
            if (Shown is { } toast && toast.Uid == info.uId)
                toast.SetHideTween();
        }
        else if (GetMatchInfo(info.uId) == null)
        {
            matchs.Add(info);
            MainSystem.userData.News.TellInvited();
        }
    }

    public FriendlyMatchInfo? GetMatchInfo(long uid) => matchs.Find(info => info.uId == uid);

    /// <summary>Some were not shown yet.</summary>
    public bool GetIsLeftMatchToast() => matchs.Exists(static info => !info.m_ShowToast);

    public void RemoveMatch(long uid) => matchs.RemoveAll(info => info.uId == uid);

    /// <summary>Somebody else plays here now: they were not for him.</summary>
    public void Forget()
    {
        matchs.Clear();
        (SelectedDeckNo, IsMaster, IsProcess) = (0, false, false);
    }

    public void SetMarkToast(long uid) => GetMatchInfo(uid)?.m_ShowToast = true;

    public void ShowMatchInfo(Action? close)
    {
        // the others wait until the player is back
        if (MainSystem.IsLobby && !MainSystem.SceneChanging && matchs.Find(static info => !info.m_ShowToast) is { } next)
            MainSystem.ShowFriendlyMatchToast(enumFriendlyMatchToastType.Response, next.name, 0, next.uId, close);
        else
            close?.Invoke();
    }

    public bool IsOnline(long uid) =>
        TcpUserInfoManager.Instance.FindUserInfo(uid)?.state is TcpUserInfo.State.Online or TcpUserInfo.State.PlayingGame;

    public void Accept(long uid)
    {
        Accepting?.Invoke();
        Accepted?.Invoke(uid);
    }

    public bool CanEnterBattle() => MainSystem.userData.CanEnterBattle();
}
