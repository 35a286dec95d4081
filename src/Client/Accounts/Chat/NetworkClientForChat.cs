using K.ChatPackets;
using K.HTTP;
using K.Network;
using CmdNo = K.ChatPackets.CmdNo;
using Command = K.ChatPackets.Command;
using Friend = K.ChatPackets.Friend;
using MemberDelete = K.ChatPackets.MemberDelete;

namespace RuneClash.Net;

/// <summary>
/// The player's session with the chat server: keeps the line up while he plays, and takes in who is online and what the team writes.
/// All of it on the main thread, and nothing at all while the content server has switched the chat off.
/// </summary>
public sealed class NetworkClientForChat
{
    private const float ConnectPatience = 5;

    /// <summary>Seconds between two looks at the line.</summary>
    private const double CheckConnectionTime = 10;

    private readonly List<Action> connectedActions = [];
    private readonly UnheardLines unheard = new(static (cmd, msg, place) => Send(chat => chat.Send_ChatMsgToTeam(cmd, msg, place)));

    /// <summary>The server has said something since the player signed in there.</summary>
    private bool isWelcome;

    /// <summary>When the line is looked at next; none = nobody wants it up.</summary>
    private double? nextCheck;

    public static bool IsConnected =>
        Chat is { } chat && chat.IsConnectedSocket() && chat.IsConnectState(TcpNetClientAsync.ConnectState.Connected);

    private static TcpNetClientChat? Chat => TcpClients.WasCreated && MainSystem.Manifest_.content.chat ? TcpClients.Instance.chat : null;

    public void Init() => Chat?.on_RecvPacket = OnRecvPacket;

    public void Connect()
    {
        Chat?.SetPingTimeOut(MainSystem.Manifest_.chat_pingtimeout_ms);
        Chat?.ConnectAsync(ConnectPatience, OnConnected);
    }

    /// <summary>From now on a lost line comes back by itself.</summary>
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

    /// <summary>Runs once, right after the next sign-in.</summary>
    public void AddConnectedAct(Action act)
    {
        if (!connectedActions.Contains(act))
            connectedActions.Add(act);
    }

    public void ClearConnectedAct() => connectedActions.Clear();

    /// <summary>Sent only while the line is up; what is said into the void is lost.</summary>
    public static void Send(Action<TcpNetClientChat> what)
    {
        if (IsConnected)
            what(TcpClients.Instance.chat);
    }

    /// <summary>Said again until the team has heard it.</summary>
    /// <param name="place">Where the player waits for somebody.</param>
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

    /// <summary>A new member must not miss his own welcome: without a line it waits for one.</summary>
    public void Send_TeamJoin(long uid, long teamId, string joinText)
    {
        if (IsConnected)
            TcpClients.Instance.chat.Send_TeamJoin(uid, teamId, joinText);
        else if (Chat is { } chat)
            AddConnectedAct(() => chat.Send_TeamJoin(uid, teamId, joinText));
    }

    /// <summary>Asks where those friends are of whom nothing is known.</summary>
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
                    AskForSession();
            }
            Debug.LogWarningFormat("[NET][chat] result = {0}, packet={1}", result, p?.ToDebugString() ?? "none");
        }
        if (p == null || JsonFields.FromJson<Command>(p.json) is not { } told)
            return;
        isWelcome = true;
        // the account plays in another window: the server would refuse each new attempt, too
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
                FindWhatHasChanged(list);
                break;
            case CmdNo.STATUS_UPDATE or CmdNo.FRIEND_ADD_NOTIFY or CmdNo.MEMBER_ADD:
                StatusUpdate one = Read<StatusUpdate>(p);
                TcpUserInfoManager.Instance.UpdateTcpInfo(one.uid, one.online, one.signout, one.ingame);
                if ((CmdNo)p.cmdNo == CmdNo.FRIEND_ADD_NOTIFY && !MainSystem.userData.isExistFriend(one.uid))
                    FindFriends();
                else if ((CmdNo)p.cmdNo == CmdNo.MEMBER_ADD && one.uid == MainSystem.userId && MainSystem.userData.PlayerTeam == null)
                    FindTeam();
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
                FindWishes();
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

    /// <summary>A server that was started anew hangs up on who signed in before, each time. He would sit there without a word of his team.</summary>
    private static void AskForSession()
    {
        if (MainSystem.HttpClient is { } client && !client.HasRequestInQueue(enumCmd.refresh))
            client.send<RefreshResponse>(new RefreshRequest(), null, static _ => { });
    }

    private static T Read<T>(RecvPacket p)
        where T : new() => JsonFields.FromJson<T>(p.json) ?? new();

    /// <summary>Friends and teams also come and go while there is no line on which to tell it.</summary>
    private static void FindWhatHasChanged(StatusList told)
    {
        UserData user = MainSystem.userData;
        if (
            !told.friends.Where(static known => known != null).Select(static known => known.uid).ToHashSet().SetEquals(user.GetFriendUids())
        )
            FindFriends();
        if (Array.Exists(told.members, known => known?.uid == user.userId) != (user.PlayerTeam != null))
            FindTeam();
    }

    /// <summary>Somebody has accepted the player's invitation, maybe in a battle of his, or has ended the friendship.</summary>
    private static void FindFriends() =>
        MainSystem.HttpClient?.send<FriendListResponse>(new FriendListRequest(), null, static _ => { }, true, false);

    /// <summary>Somebody has let the player in or shown him the door, unless he came or went himself and the reply is still on its way.</summary>
    private static void FindTeam()
    {
        if (
            MainSystem.HttpClient is not { } client
            || Array.Exists([enumCmd.teamCreate, enumCmd.teamJoin, enumCmd.teamQuit, enumCmd.teamDestroy], client.HasRequestInQueue)
        )
            return;
        Team? former = MainSystem.userData.PlayerTeam;
        client.send<TeamListResponse>(
            new TeamListRequest(),
            _ =>
            {
                Team? team = MainSystem.userData.PlayerTeam;
                if (team == null && former != null)
                    LoseTeam(former);
                else if (team != null && former == null && MainSystem.IsLobby)
                    MainSystem.ShowCenterToast(StringTable.GetFormat("TEAM_MSG_JOIN_ACCPET_ERROR", team.name));
                MainSystem.userData.News.TellTeamMembers();
                return true;
            },
            static _ => { },
            showIndicator: false
        );
    }

    /// <summary>Nothing that was written tells whether somebody has granted the player's own one meanwhile.</summary>
    private static void FindWishes()
    {
        if (MainSystem.userData.PlayerTeam == null)
            return;
        MainSystem.HttpClient?.send<TeamCardExchangeInfoResponse>(
            new TeamCardExchangeInfoRequest(),
            static _ =>
            {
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
        // a friend is one without the team, too
        if (!user.isExistFriend(uid))
            TcpUserInfoManager.Instance.LeaveUserInfo(uid);
        if (uid != user.userId)
            return;
        if (user.PlayerTeam is { } team)
            LoseTeam(team);
        TeamChatManager.Instance.Clear(false);
        Send(static chat => chat.Send_FriendInfoUpdate());
        // what was his there comes by mail, with whatever answer
        MainSystem.HttpClient?.send<RefreshResponse>(new RefreshRequest(), null, static _ => { }, showIndicator: false);
    }

    private static void LoseTeam(Team team)
    {
        UserData user = MainSystem.userData;
        user.ClearTeamInfo();
        LostTeam lost = new(user.userId, team.name, KServerTime.GetTime());
        if (MainSystem.IsGame || MainSystem.SceneChanging || MainSystem.NetClientForMatch_.IsConnected)
            user.NoteLostTeam(lost);
        else
            lost.Tell(null);
    }
}
