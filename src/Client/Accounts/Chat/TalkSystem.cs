using K.ChatPackets;
using K.HTTP;
using K.Network;
using K.Template;
using K.Utils;

namespace RuneClash.Net;

/// <summary>
/// Keeps the connection to the chat server, and sends messages to friends and the team. Without a connection messages are lost, unless the
/// comment of a method says otherwise.
/// </summary>
public sealed class TalkSystem : Singleton<TalkSystem>
{
    private static IReadOnlyList<TcpServer> chatServers = [];

    private readonly NetworkClientForChat session = new();

    public TalkSystem()
    {
        PlayerNews news = MainSystem.userData.News;
        news.Login += static login => ChatServerId = login.chatServerId;
        news.FriendListReplaced += Callback_SetFriends;
        news.FriendAdded += Callback_AddFriend;
        news.FriendRemoved += Callback_RemoveFriend;
        // Messages of the team that came before the game knew this team were ignored. After a new login the server sends them again.
        news.TeamEntered += static () => NetworkClientForChat.Send(static chat => chat.Login());
        news.TeamLeft += static () => TeamChatManager.Instance.Clear(true);
    }

    /// <summary>Setting an empty list or null keeps the known servers.</summary>
    public static IReadOnlyList<TcpServer> ChatServers
    {
        get => chatServers;
        set => chatServers = value is { Count: > 0 } ? value : chatServers;
    }

    /// <summary>Id of the player's chat server. Setting it connects him to that server, if <see cref="ChatServers"/> contains it.</summary>
    public static int ChatServerId
    {
        get;
        set
        {
            field = value;
            Instance.TryConnectToChatServerByServerId();
        }
    }

    /// <summary>Stores on this computer up to which time the player has read a chat room.</summary>
    public static void SaveReadUntil(string roomTag, long timestamp) => Prefs.SetLong(roomTag, timestamp);

    public static long GetReadUntil(string roomTag) => Prefs.GetLong(roomTag, 0);

    public void Initialize() => session.Init();

    public void Restart() => session.Stop();

    /// <summary>Drops actions that wait for a connection, because they belong to the former account.</summary>
    public void Forget() => session.ClearConnectedAct();

    public void OnWebSessionExpired() => session.Stop();

    /// <summary>Tells the server that the player has read the chat rooms on the screen, then disconnects.</summary>
    public void OnApplicationPaused()
    {
        TeamChatManager.Instance.SendReadRooms();
        session.Stop();
    }

    public void StartCheckNetworkConnection() => session.StartAutoConnection();

    public void OnUpdate() => session.Tick();

    public bool IsConnected() => NetworkClientForChat.IsConnected;

    /// <summary>
    /// Posts the notice that a player has joined the team. Without a connection, posts it after the next login at the chat server.
    /// </summary>
    public void TeamJoin(long uid, long teamId, string joinText) => session.Send_TeamJoin(uid, teamId, joinText);

    public void TeamQuit(long uid, long teamId) => NetworkClientForChat.Send(chat => chat.Send_TeamQuit(uid, teamId));

    public void SendChatMsgToAll(CmdNo cmd, string msg) => NetworkClientForChat.Send_ChatMsgAll(cmd, msg);

    public void SendChatMsgToTeamAll(CmdNo cmd, string msg) => NetworkClientForChat.Send(chat => chat.Send_ChatMsgToTeam(cmd, msg));

    /// <summary>Sends a message to the team, and again after each reconnect until the server has passed it on.</summary>
    public void SendChatMsgToTeamAllSurely(CmdNo cmd, string msg) => session.Send_ChatMsgToTeamSurely(cmd, msg);

    /// <summary>
    /// Invites the team to a friendly match. If the server has not passed the invitation on, it is sent again after a reconnect, unless the
    /// player no longer waits for an opponent.
    /// </summary>
    /// <param name="matchingServer">The match server at which the player waits for an opponent.</param>
    public void SendChatMsgToTeamFriendlyMatch(CmdNo cmd, string msg, TcpServer matchingServer) =>
        session.Send_ChatMsgToTeamSurely(cmd, msg, matchingServer);

    public void SendChatMsgToFriend(long fuid, string msg) => NetworkClientForChat.Send(chat => chat.Send_ChatMsgToFriend(fuid, msg));

    public void SendReadChatRoom(CmdNo cmd) => NetworkClientForChat.Send(chat => chat.Send_ReadChatRoom(cmd));

    public void Callback_SetFriends() => NetworkClientForChat.Friend_SyncWebAndTcp();

    public void Callback_AddFriend(long fuid) => NetworkClientForChat.Send(chat => chat.Send_AddFriend(fuid));

    public void Callback_RemoveFriend(long fuid) => NetworkClientForChat.Send(chat => chat.Send_DeleteFriend(fuid));

    private void TryConnectToChatServerByServerId()
    {
        if (ChatServers.Count == 0 || ChatServerId == 0 || !TcpClients.WasCreated)
            return;
        foreach (TcpServer server in ChatServers)
        {
            if (server.serverId != ChatServerId)
                continue;
            TcpClients.Instance.chat.Disconnect();
            TcpClients.Instance.chat.SetServer(server.host, server.port, server.name);
            StartCheckNetworkConnection();
            return;
        }
        Debug.LogErrorFormat("[TALKSYSTEM] cannot find connect to targetServer Id, chatServerId = {0}", ChatServerId);
    }
}
