using K.ChatPackets;
using K.HTTP;

namespace K.Network;

/// <summary>The connection to the chat server, which also tells which friends and members of the team are online.</summary>
public sealed class TcpNetClientChat : TcpNetClientAsync
{
    public override NetworkServerType serverType => NetworkServerType.Chat;

    public override int logFilter => (int)LogFilter.TCP_CHAT;

    public void Login() => Send(new(new Login(MainSystem.userId, MainSystem.sId)));

    public void Send_PingAck() => Send(new(new PingAck()));

    public void Send_AddFriend(long fuid) => Send(new(new ChatPackets.FriendAdd(fuid)));

    public void Send_DeleteFriend(long fuid) => Send(new(new ChatPackets.FriendDelete(fuid)));

    public void Send_ChatMsgToFriend(long uid, string chatMsg) => Send(new(new FriendChat(uid, chatMsg)));

    /// <param name="matchingServer">
    /// The match server at which the player waits for an opponent from his team. Null for other messages.
    /// </param>
    public void Send_ChatMsgToTeam(CmdNo cmd, string chatMsg, TcpServer? matchingServer = null)
    {
        TeamChat chat = new(cmd, MainSystem.userData.nick, chatMsg);
        if (matchingServer is { } server)
            chat.SetMatchingServerInfo(server.port, server.host, server.name, server.region, server.serverId);
        Send(new(chat));
    }

    /// <summary>Sends the player's name, icon, rank and team and the Herald of his current deck to his friends and his team.</summary>
    public void Send_FriendInfoUpdate()
    {
        UserData user = MainSystem.userData;
        if (!IsConnectedSocket() || user.GetSimpleDeckByDeckNo(user.CurrentDeckIndex) is not { } deck)
            return;
        Send(
            new(
                new Broadcast(
                    ChatMsgCommander.MsgFriendlyUpdate(
                        user.userId,
                        user.nick,
                        user.rankID,
                        deck.hrId,
                        deck.hrSkinId,
                        user.matchPoint,
                        user.PlayerIconId,
                        user.PlayerTeamTag,
                        user.PlayerTeamName
                    )
                )
            )
        );
    }

    public void Send_TeamJoin(long uid, long teamId, string joinText) => Send(new(new ChatPackets.TeamJoin(uid, teamId, joinText)));

    public void Send_TeamQuit(long uid, long teamId) => Send(new(new ChatPackets.TeamQuit(uid, teamId)));

    public void Send_ReadChatRoom(CmdNo cmd) => Send(new(new TeamChatRead(cmd)));

    public void Send_TeamChatReport(long uid, long timeStamp) => Send(new(new TeamChatReport(uid, timeStamp)));
}
