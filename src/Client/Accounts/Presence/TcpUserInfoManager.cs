using K.ChatPackets;
using K.Template;
using static RuneClash.Net.ChatMsgCommander;

namespace RuneClash.Accounts;

/// <summary>Where friends and members of the team are, as the chat server tells it.</summary>
public sealed class TcpUserInfoManager : Singleton<TcpUserInfoManager>
{
    private readonly Dictionary<long, TcpUserInfo> userTable = [];

    /// <summary>In a battle that may not be watched yet; oldest first.</summary>
    private readonly List<TcpUserInfo> updateUser = [];

    public event Action<TcpUserInfo>? onUpdateTcpUserInfo;

    public IReadOnlyDictionary<long, TcpUserInfo> UserTable => userTable;

    public void Init() { }

    public TcpUserInfo? FindUserInfo(long uid) => userTable.GetValueOrDefault(uid);

    public int GetLogoutTimestamp(long uid) => FindUserInfo(uid) is { state: not TcpUserInfo.State.Online } info ? info.signout : 0;

    /// <summary>A report of the chat server: it only knows who is there, and the battle he is in.</summary>
    public void UpdateTcpInfo(long uid, bool isOnline, int logoutTimestamp, UserIngameStatus? ingame)
    {
        MainSystem.userData.CheckChangedFriendList(uid);
        bool isChanged = false;
        if (FindUserInfo(uid) is not { } info)
        {
            userTable.Add(uid, info = new TcpUserInfo());
            isChanged = true;
        }
        TcpUserInfo.State oldState = info.state;
        UserIngameStatus? old = info.ingame;
        info.SetUserData(uid, isOnline ? TcpUserInfo.State.Online : TcpUserInfo.State.Offline, logoutTimestamp, ingame);
        bool hasEntered = old != null && info.IsPlayingGame && !info.CheckCmd(old.cmd);
        if (hasEntered && info.IsCanObserverGameMode() && !info.IsCanObserverEntrance() && !updateUser.Contains(info))
            updateUser.Add(info);
        if (isChanged || info.state != oldState || ingame != old)
            OnChanged_OnlineState(info);
    }

    /// <summary>Somebody wrote what he does. That makes nobody known who was not.</summary>
    /// <param name="status">The kind of his text.</param>
    public void UpdateTcpInfo(long uid, int status)
    {
        MainSystem.userData.CheckChangedFriendList(uid);
        if (FindUserInfo(uid) is not { } info)
            return;
        TcpUserInfo.State old = info.state;
        info.state = (Cmd)status switch
        {
            Cmd.online => TcpUserInfo.State.Online,
            Cmd.playing_game => TcpUserInfo.State.PlayingGame,
            _ => old,
        };
        if (info.state != old)
            OnChanged_OnlineState(info);
    }

    /// <summary>That battle is over, though its end has not been told yet.</summary>
    public void ForgetBattle(long gameId)
    {
        foreach (TcpUserInfo info in userTable.Values.Where(info => info.IsPlayingGame && info.ingame!.gameId == gameId).ToArray())
            UpdateTcpInfo(
                info.uid,
                info.IsOnline(),
                info.signout,
                new UserIngameStatus { cmd = nameof(TcpUserInfo.IngameState.unsetIngame), uid = info.uid }
            );
    }

    /// <summary>Somebody else plays here now, who has friends of his own.</summary>
    public void Forget()
    {
        userTable.Clear();
        updateUser.Clear();
    }

    public void LeaveUserInfo(long uid)
    {
        MainSystem.userData.CheckChangedFriendList(uid);
        if (FindUserInfo(uid) is not { } info)
            return;
        info.SetUserData(uid, TcpUserInfo.State.Offline, (int)KServerTime.GetTime(), null);
        OnChanged_OnlineState(info);
        userTable.Remove(uid);
        updateUser.Remove(info);
    }

    /// <summary>Each frame: tells of one battle that may be watched from now on.</summary>
    public void Update()
    {
        int open = updateUser.FindIndex(static info => info.IsCanObserverEntrance());
        if (open < 0)
            return;
        TcpUserInfo info = updateUser[open];
        updateUser.RemoveAt(open);
        OnChanged_OnlineState(info);
    }

    public void OnChanged_OnlineState(TcpUserInfo info) => onUpdateTcpUserInfo?.Invoke(info);
}
