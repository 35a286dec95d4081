using K.Template;

namespace RuneClash.Net;

/// <summary>
/// Invitations to friendly matches that appear as toasts, one after the other. The game can receive them, but doesn't send any: players ask
/// for a friendly match in the chat of their team instead.
/// </summary>
public sealed class FriendlyMatchManager : Singleton<FriendlyMatchManager>, IInvitations
{
    private const long LongestWait = 5 * 60;

    private readonly List<FriendlyMatchInfo> matchs = [];

    public FriendlyMatchManager() => TcpUserInfoManager.Instance.onUpdateTcpUserInfo += info => PresenceChanged?.Invoke(info.uid);

    public event Action<long>? PresenceChanged;

    /// <summary>
    /// Raised before an invitation is accepted. The deck editor then saves the player's changes, because the battle uses them.
    /// </summary>
    public event Action? Accepting;

    /// <summary>
    /// Raised when an invitation is accepted, with the user id of the player who sent it. The lobby then enters the match.
    /// </summary>
    public event Action<long>? Accepted;

    /// <summary>Number of the deck with which the player fights friendly matches.</summary>
    public static int SelectedDeckNo { get; set; }

    /// <summary>The player has asked his team for a friendly match that has not begun yet. False for the member who accepts.</summary>
    public static bool IsMaster { get; set; }

    /// <summary>
    /// The player waits for an opponent from his team, or has accepted a request in the team's chat. <see cref="TcpServerSelector"/> then
    /// ignores new server lists, because both players must stay at the same match server.
    /// </summary>
    public static bool IsProcess { get; set; }

    public IReadOnlyList<FriendlyMatchInfo> GetAllMatchInfo() => matchs;

    private static ToastFriendlyMatch? Shown => MainSystem.Instance?.toast?.friendlyMatchToast is { IsShowing: true } toast ? toast : null;

    /// <summary>Hides the invitation when the player leaves the lobby, because it can't be answered elsewhere.</summary>
    public static void PostProcess_GoToGameScene() => Shown?.SetHideTween();

    /// <summary>
    /// Takes an invitation or a cancellation. The server also repeats older ones after a login; they are ignored after five minutes.
    /// </summary>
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

    /// <summary>Some invitations were not shown yet.</summary>
    public bool GetIsLeftMatchToast() => matchs.Exists(static info => !info.m_ShowToast);

    public void RemoveMatch(long uid) => matchs.RemoveAll(info => info.uId == uid);

    /// <summary>Clears the invitations of the former account when another one signs in.</summary>
    public void Forget()
    {
        matchs.Clear();
        (SelectedDeckNo, IsMaster, IsProcess) = (0, false, false);
    }

    public void SetMarkToast(long uid) => GetMatchInfo(uid)?.m_ShowToast = true;

    public void ShowMatchInfo(Action? close)
    {
        // outside of the lobby, invitations wait until the player is back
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
