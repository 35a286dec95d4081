using K.ChatPackets;
using K.HTTP;
using K.Network;
using CmdNo = K.ChatPackets.CmdNo;
using Command = K.ChatPackets.Command;
using Friend = K.ChatPackets.Friend;
using MemberDelete = K.ChatPackets.MemberDelete;

namespace RuneClash.Net;

/// <summary>
/// The player's session with the chat server. It reconnects when the connection is lost, and takes in the online states of friends and the
/// messages of the team. Main thread only. It does nothing if <c>content.chat</c> in the manifest is false.
/// </summary>
public sealed class NetworkClientForChat
{
    private const float ConnectTimeout = 5;

    /// <summary>Seconds between two checks of the connection.</summary>
    private const double CheckConnectionTime = 10;

    private readonly List<Action> connectedActions = [];
    private readonly UnheardLines unheard = new(static (cmd, msg, place) => Send(chat => chat.Send_ChatMsgToTeam(cmd, msg, place)));

    /// <summary>The chat server has sent a packet since the client last connected to it.</summary>
    private bool isWelcome;

    private bool wasConnected;

    /// <summary>The client has connected again, and the server has not sent the <see cref="StatusList"/> yet.</summary>
    private bool isReturning;

    /// <summary>Value of <see cref="Clock.Real"/> at which the connection is checked next. null while no connection is wanted.</summary>
    private double? nextCheck;

    public static bool IsConnected =>
        Chat is { } chat && chat.IsConnectedSocket() && chat.IsConnectState(TcpNetClientAsync.ConnectState.Connected);

    private static TcpNetClientChat? Chat => TcpClients.WasCreated && MainSystem.Manifest_.content.chat ? TcpClients.Instance.chat : null;

    public void Init() => Chat?.on_RecvPacket = OnRecvPacket;

    public void Connect()
    {
        Chat?.SetPingTimeOut(MainSystem.Manifest_.chat_pingtimeout_ms);
        Chat?.ConnectAsync(ConnectTimeout, OnConnected);
    }

    /// <summary>Connects, and from now on reconnects whenever the connection is lost.</summary>
    public void StartAutoConnection()
    {
        nextCheck = Clock.Real;
        Tick();
    }

    public void Stop()
    {
        nextCheck = null;
        Chat?.Disconnect();
    }

    public void Tick()
    {
        if (nextCheck is not { } time || Clock.Real < time)
            return;
        nextCheck = Clock.Real + CheckConnectionTime;
        if (Chat is { } chat && chat.HasHostAddress() && !chat.IsConnectedSocket())
            Connect();
    }

    /// <summary>Runs the action once, right after the next login at the chat server.</summary>
    public void AddConnectedAct(Action act)
    {
        if (!connectedActions.Contains(act))
            connectedActions.Add(act);
    }

    public void ClearConnectedAct() => connectedActions.Clear();

    /// <summary>Sends a message if there is a connection. Otherwise the message is lost.</summary>
    public static void Send(Action<TcpNetClientChat> what)
    {
        if (IsConnected)
            what(TcpClients.Instance.chat);
    }

    /// <summary>Sends a message to the team, and again after each reconnect until the server has passed it on.</summary>
    /// <param name="place">Only for an invitation to a friendly match: the match server at which the player waits for an opponent.</param>
    public void Send_ChatMsgToTeamSurely(CmdNo cmd, string msg, TcpServer? place = null)
    {
        if (Chat != null)
            unheard.Say(cmd, msg, place, IsConnected);
    }

    public static void Send_ChatMsgAll(CmdNo cmd, string msg) =>
        Send(chat =>
        {
            foreach (long friend in MainSystem.userData.GetFriendUids())
                chat.Send_ChatMsgToFriend(friend, msg);
            chat.Send_ChatMsgToTeam(cmd, msg);
        });

    /// <summary>
    /// Posts the notice that a player has joined the team. Without a connection, posts it after the next login at the chat server.
    /// </summary>
    public void Send_TeamJoin(long uid, long teamId, string joinText)
    {
        if (IsConnected)
            TcpClients.Instance.chat.Send_TeamJoin(uid, teamId, joinText);
        else if (Chat is { } chat)
            AddConnectedAct(() => chat.Send_TeamJoin(uid, teamId, joinText));
    }

    /// <summary>Asks the server for the online state of all friends for whom it is unknown.</summary>
    public static void Friend_SyncWebAndTcp() =>
        Send(static chat =>
        {
            foreach (
                long friend in MainSystem
                    .userData.GetFriendUids()
                    .Where(static uid => TcpUserInfoManager.Instance.FindUserInfo(uid) == null)
            )
                chat.Send_AddFriend(friend);
        });

    private void OnConnected(TcpResult result)
    {
        if (result != TcpResult.OK)
            return;
        isWelcome = false;
        (isReturning, wasConnected) = (wasConnected, true);
        Chat?.Login();
        unheard.Return();
        Action[] waiting = [.. connectedActions];
        connectedActions.Clear();
        Array.ForEach(waiting, static act => act());
    }

    private void OnRecvPacket(TcpResult result, RecvPacket? p)
    {
        if (result != TcpResult.OK)
        {
            if (result == TcpResult.Fail_DisconnectedFromServer)
            {
                Chat?.Disconnect();
                if (!isWelcome && MainSystem.IsLobby)
                    CheckSession();
            }
            Debug.LogWarningFormat("[NET][chat] result = {0}, packet={1}", result, p?.ToDebugString() ?? "none");
        }
        if (p == null || JsonFields.FromJson<Command>(p.json) is not { } told)
            return;
        isWelcome = true;
        // The account has signed in elsewhere, so the server would refuse each new attempt.
        if (told._retcode == (int)TcpResult.CHATERR_NO_SESSION)
            Stop();
        if (told._retcode != 0)
            return;
        switch ((CmdNo)p.cmdNo)
        {
            case CmdNo.CHANGE_SERVER:
                TalkSystem.ChatServerId = Read<ChangeServer>(p).serverId;
                break;
            case CmdNo.PING:
                Send(static chat => chat.Send_PingAck());
                break;
            case CmdNo.STATUS_LIST:
                StatusList list = Read<StatusList>(p);
                foreach (Friend known in list.friends.Concat(list.members).Where(static known => known != null))
                    TcpUserInfoManager.Instance.UpdateTcpInfo(known.uid, known.online, known.signout, known.ingame);
                LoadWhatHasChanged(list, isReturning);
                isReturning = false;
                break;
            case CmdNo.STATUS_UPDATE or CmdNo.FRIEND_ADD_NOTIFY or CmdNo.MEMBER_ADD:
                StatusUpdate one = Read<StatusUpdate>(p);
                TcpUserInfoManager.Instance.UpdateTcpInfo(one.uid, one.online, one.signout, one.ingame);
                if ((CmdNo)p.cmdNo == CmdNo.FRIEND_ADD_NOTIFY && !MainSystem.userData.isExistFriend(one.uid))
                    LoadFriends();
                else if ((CmdNo)p.cmdNo == CmdNo.MEMBER_ADD && one.uid == MainSystem.userId && MainSystem.userData.PlayerTeam == null)
                    LoadTeam();
                break;
            case CmdNo.FRIEND_DELETE or CmdNo.FRIEND_DELETE_NOTIFY:
                MainSystem.userData.RemoveFriend(Read<FriendDelete>(p).uid);
                break;
            case CmdNo.TEAM_CHAT
            or CmdNo.CHATMSG_TEAM_CHAT_REPLAY
            or CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH
            or CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE:
                TeamChat said = Read<TeamChat>(p);
                unheard.Hear(said);
                TalkSystemReceiver.ReceiveChatMsg(said);
                break;
            case CmdNo.TEAM_CHAT_HISTORY:
                TeamChatHistory history = Read<TeamChatHistory>(p);
                unheard.Hear(history);
                TeamChatManager.Instance.OnRecvHistory(history);
                LoadCardRequests();
                break;
            case CmdNo.MEMBER_DELETE:
                LoseMember(Read<MemberDelete>(p).uid);
                break;
            case CmdNo.BROADCAST when ChatMsgCommander.Parse(Read<Broadcast>(p).content) is ChatMsgCommander.ParseDataFriendUpdate news:
                MainSystem.userData.TakeProfile(
                    new K.HTTP.Friend
                    {
                        uid = news.uid,
                        nick = news.nick,
                        rank = news.rankId,
                        lastHrId = news.lastHrId,
                        lastHrSkinId = news.lastHrSkinId,
                        point = news.seasonPoint,
                        iconId = news.playerIconId,
                        teamTag = news.teamTag,
                        teamName = news.teamName,
                    }
                );
                break;
            case CmdNo.NEED_TEAM_MEMBER_UPDATE when MainSystem.userData.PlayerTeam != null:
                MainSystem.userData.News.TellTeamMembers();
                break;
        }
    }

    /// <summary>
    /// A restarted chat server no longer knows the session, and closes each connection after the login without an answer. The reply to this
    /// request tells whether the session has expired; if so, the game restarts.
    /// </summary>
    private static void CheckSession()
    {
        if (MainSystem.HttpClient is { } client && !client.HasRequestInQueue(enumCmd.refresh))
            client.send<RefreshResponse>(new RefreshRequest(), null, static _ => { });
    }

    private static T Read<T>(RecvPacket p)
        where T : new() => JsonFields.FromJson<T>(p.json) ?? new();

    /// <summary>
    /// Loads the friends and the team again if they may have changed while there was no connection. Otherwise only if the server's lists
    /// differ.
    /// </summary>
    private static void LoadWhatHasChanged(StatusList told, bool isReturning)
    {
        UserData user = MainSystem.userData;
        HashSet<long> friends = [.. told.friends.Where(static known => known != null).Select(static known => known.uid)];
        if (isReturning || !friends.SetEquals(user.GetFriendUids()))
            LoadFriends();
        HashSet<long> members = [.. told.members.Where(static known => known != null).Select(static known => known.uid)];
        if (members.Contains(user.userId) != (user.PlayerTeam != null))
            LoadTeam();
        else if (user.PlayerTeam is { } team && (isReturning || !members.SetEquals(team.members.Select(static member => member.uid))))
            user.News.TellTeamMembers();
    }

    /// <summary>Loads the list of friends, because another player has accepted an invitation or ended the friendship.</summary>
    private static void LoadFriends() =>
        MainSystem.HttpClient?.send<FriendListResponse>(new FriendListRequest(), null, static _ => { }, showIndicator: false);

    /// <summary>
    /// Loads the team, because somebody has let the player in or removed him. Does nothing while a request of the player himself changes
    /// his team, because its reply contains the new state.
    /// </summary>
    private static void LoadTeam()
    {
        if (
            MainSystem.HttpClient is not { } client
            || Array.Exists([enumCmd.teamCreate, enumCmd.teamJoin, enumCmd.teamQuit, enumCmd.teamDestroy], client.HasRequestInQueue)
        )
            return;
        Team? former = MainSystem.userData.PlayerTeam;
        client.send<TeamListResponse>(
            new TeamListRequest(),
            reply =>
            {
                Team? team = MainSystem.userData.PlayerTeam;
                if (team == null && former != null)
                    // servers of older versions don't send the time
                    LoseTeam(former, reply.deportTimestamp > 0 ? reply.deportTimestamp : KServerTime.GetTime());
                else if (team != null && former == null && MainSystem.IsLobby)
                    MainSystem.ShowCenterToast(StringTable.GetFormat("TEAM_MSG_JOIN_ACCPET_ERROR", team.name));
                MainSystem.userData.News.TellTeamMembers();
                return true;
            },
            static _ => { },
            showIndicator: false
        );
    }

    /// <summary>
    /// Loads the card requests of the team. The chat history doesn't tell whether somebody has fulfilled the player's own request
    /// meanwhile.
    /// </summary>
    private static void LoadCardRequests()
    {
        if (MainSystem.userData.PlayerTeam == null)
            return;
        MainSystem.HttpClient?.send<TeamCardExchangeInfoResponse>(
            new TeamCardExchangeInfoRequest(),
            static _ =>
            {
                TeamChatManager.Instance.SendMissingCardRequest();
                MainSystem.userData.RefreshMainUIBadge();
                return true;
            },
            static _ => { },
            showIndicator: false
        );
    }

    private static void LoseMember(long uid)
    {
        UserData user = MainSystem.userData;
        // A friend who has left the team is still a friend.
        if (!user.isExistFriend(uid))
            TcpUserInfoManager.Instance.LeaveUserInfo(uid);
        if (uid != user.userId)
            return;
        if (user.PlayerTeam is { } team)
            LoseTeam(team, KServerTime.GetTime());
        TeamChatManager.Instance.Clear(false);
        Send(static chat => chat.Send_FriendInfoUpdate());
        // Any request will do, because each reply contains new mail. What the player still gets from the team comes by mail.
        MainSystem.HttpClient?.send<RefreshResponse>(new RefreshRequest(), null, static _ => { }, showIndicator: false);
    }

    private static void LoseTeam(Team team, long time)
    {
        UserData user = MainSystem.userData;
        user.ClearTeamInfo();
        LostTeam lost = new(user.userId, team.name, time);
        // The message would cover the search for an opponent or the text that the player types, and the battle would close it. The
        // connection to the match server alone doesn't tell that he searches, because it opens after the search has begun, and closes
        // before the battle begins.
        if (
            MainSystem.IsBattleComing
            || MainSystem.IsBattleNear
            || MainSystem.NetClientForMatch_.IsConnected
            || Trellis.InputField.selection != null
        )
            user.NoteLostTeam(lost);
        else
            lost.Tell(null);
    }
}
