using K.ChatPackets;
using K.Template;
using static RuneClash.Net.ChatMsgCommander;

namespace RuneClash.Accounts;

/// <summary>Online states of friends and team members.</summary>
public sealed class TcpUserInfoManager : Singleton<TcpUserInfoManager>
{
    private readonly Dictionary<long, TcpUserInfo> userTable = [];

    /// <summary>Players who have entered a battle that can't be watched yet. <see cref="Update"/> removes them when it can be.</summary>
    private readonly List<TcpUserInfo> updateUser = [];

    public event Action<TcpUserInfo>? onUpdateTcpUserInfo;

    public IReadOnlyDictionary<long, TcpUserInfo> UserTable => userTable;

    /// <summary>Does nothing. Nothing calls it at present.</summary>
    public void Init() { }

    public TcpUserInfo? FindUserInfo(long uid) => userTable.GetValueOrDefault(uid);

    public int GetLogoutTimestamp(long uid) => FindUserInfo(uid) is { state: not TcpUserInfo.State.Online } info ? info.signout : 0;

    /// <summary>
    /// Takes a report of the chat server. Such reports do not cover practice and replays. A player's game reports these itself, see
    /// <see cref="UpdateTcpInfo(long, int)"/>.
    /// </summary>
    public void UpdateTcpInfo(long uid, bool isOnline, int logoutTimestamp, UserIngameStatus? ingame)
    {
        MainSystem.userData.CheckChangedFriendList(uid);
        bool isChanged = false;
        if (FindUserInfo(uid) is not { } info)
        {
            info = new TcpUserInfo();
            userTable.Add(uid, info);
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

    /// <summary>Takes the state that a player's game has sent to others in the chat. Unknown players are ignored.</summary>
    /// <param name="status">A <see cref="Cmd"/>.</param>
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

    /// <summary>Marks a battle as over for all its players, although the chat server has not reported its end yet.</summary>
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

    /// <summary>Clears everything when another account signs in.</summary>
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

    /// <summary>
    /// Call this in each frame. If others can now watch the battle of a player in <see cref="updateUser"/>, raises
    /// <see cref="onUpdateTcpUserInfo"/> for him. Handles one player per call.
    /// </summary>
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
