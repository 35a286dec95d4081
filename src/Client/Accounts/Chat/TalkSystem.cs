using K.ChatPackets;
using K.HTTP;
using K.Network;
using K.Template;
using K.Utils;

namespace RuneClash.Net;

/// <summary>How the game talks to friends and team. Everything is quietly dropped while there is no line, unless it says otherwise.</summary>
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
        // what the team said before the player knew that it is his went by unheard; who signs in is told again
        news.TeamEntered += static () => NetworkClientForChat.Send(static chat => chat.Login());
        news.TeamLeft += static () => TeamChatManager.Instance.Clear(true);
    }

    /// <summary>An empty list keeps what is known.</summary>
    public static IReadOnlyList<TcpServer> ChatServers
    {
        get => chatServers;
        set => chatServers = value is { Count: > 0 } ? value : chatServers;
    }

    /// <summary>Setting it moves the player there at once.</summary>
    public static int ChatServerId
    {
        get;
        set
        {
            field = value;
            Instance.TryConnectToChatServerByServerId();
        }
    }

    /// <summary>Up to when a room was read, on this machine.</summary>
    public static void SaveReadUntil(string roomTag, long timestamp) => Prefs.SetLong(roomTag, timestamp);

    public static long GetReadUntil(string roomTag) => Prefs.GetLong(roomTag, 0);

    public void Initialize() => session.Init();

    public void Restart() => session.Stop();

    /// <summary>Somebody else plays here now, who has not said what still waits for a line.</summary>
    public void Forget() => session.ClearConnectedAct();

    public void OnWebSessionExpired() => session.Stop();

    /// <summary>Who puts the game away with a room of the team before his eyes has read what stands there; no screen tells it any more.</summary>
    public void OnApplicationPaused()
    {
        TeamChatManager.Instance.SendReadRooms();
        session.Stop();
    }

    public void StartCheckNetworkConnection() => session.StartAutoConnection();

    public void OnUpdate() => session.Tick();

    public bool IsConnected() => NetworkClientForChat.IsConnected;

    /// <summary>Waits for the next connection when there is none.</summary>
    public void TeamJoin(long uid, long teamId, string joinText) => session.Send_TeamJoin(uid, teamId, joinText);

    public void TeamQuit(long uid, long teamId) => NetworkClientForChat.Send(chat => chat.Send_TeamQuit(uid, teamId));

    public void SendChatMsgToAll(CmdNo cmd, string msg) => NetworkClientForChat.Send_ChatMsgAll(cmd, msg);

    public void SendChatMsgToTeamAll(CmdNo cmd, string msg) => NetworkClientForChat.Send(chat => chat.Send_ChatMsgToTeam(cmd, msg));

    /// <summary>The same, and again after each break of the line until the team has heard it.</summary>
    public void SendChatMsgToTeamAllSurely(CmdNo cmd, string msg) => session.Send_ChatMsgToTeamSurely(cmd, msg);

    /// <summary>Heard as surely, as long as the player waits there.</summary>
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
