using K.ChatPackets;
using K.HTTP;
using static RuneClash.Net.ChatMsgCommander;

namespace RuneClash.Net;

/// <summary>
/// Handles texts from team members: entries of the team's chat rooms, invitations, changes of the team's notice, and online states.
/// </summary>
public static class TalkSystemReceiver
{
    public static void ReceiveChatMsg(TeamChat msg)
    {
        if (MainSystem.userData.PlayerTeam is not { } team)
            return;
        if (Parse(msg.content) is not { } text)
        {
            // ignore plain text from players who are not in the team
            if (MainSystem.userData.GetTeamMember(msg.uid) is { } member)
                TeamChatManager.Instance.RecvChatMsg(new TEAMCHAT(msg.uid, team.tag, member.nick, msg.content, msg.timestamp, 0, false));
            return;
        }
        if (text is FriendlyMatchInfo { cmd: Cmd.friendlyMatch_public or Cmd.friendlyMatch_private or Cmd.friendlyMatch_cancel } invitation)
        {
            if (invitation.CanReceive(MainSystem.userId))
                FriendlyMatchManager.Instance.RecvData(invitation);
        }
        else if (text is ParseDataTeamMessageChange)
        {
            // the sender knows the new notice already
            if (msg.uid != MainSystem.userId)
                TeamChatManager.Instance.SetTeamMessageChange(true);
        }
        else if (EntryOf(text, msg.uid, team.tag, msg.timestamp, msg.matchingServerId, 0) is { } entry)
        {
            TeamChatManager.Instance.RecvChatMsg(entry);
        }
        else if (text.cmd is Cmd.online or Cmd.playing_game or Cmd.offline)
        {
            TcpUserInfoManager.Instance.UpdateTcpInfo(msg.uid, (int)text.cmd);
        }
    }

    /// <param name="sender">
    /// User id of the sender. It comes from the server, because an id in the text could be false. In messages that withdraw an entry, the
    /// text names the player whose entry is withdrawn, because other members may withdraw it, too.
    /// </param>
    /// <returns>null for texts that are no entry of a chat room.</returns>
    internal static TEAMCHAT? EntryOf(ParseData text, long sender, string tag, long time, string matchingServer, long readUntil)
    {
        switch (text)
        {
            case ParseDataTeamChatNotice notice:
                return TEAMCHAT.CreateChatNoticeMsg(sender, tag, "", ParsingChatMsg(notice.msg), time, readUntil);
            case ParseDataTeamChatNormal line:
                TEAMCHAT chat = new(sender, tag, line.name, line.msg, time, readUntil, false)
                {
                    rankId = line.rankId,
                    iconId = line.iconId,
                };
                chat.SetEmoticonId(line.emojiId);
                return chat;
            case FriendlyMatchInfo { cmd: Cmd.friendlyMatch_Team } match:
                return new(TeamChatFilter.FriendlyMatch, sender, tag, time, readUntil)
                {
                    Name = match.name,
                    rankId = match.rankId,
                    hrId = match.hrId,
                    hrSkinId = match.hrSkinId,
                    iconId = match.playerIconId,
                    hrMasteryPoint = match.hrMasteryPoint,
                    matchingServerInfo = matchingServer,
                };
            case FriendlyMatchInfo { cmd: Cmd.friendlyMatch_TeamCancel } withdrawn:
                return new(TeamChatFilter.FriendlyMatch_Cancel, withdrawn.uId, tag, time, readUntil);
            case ParseDataTeamCardExchange request:
                return new(TeamChatFilter.CardExchange, sender, tag, time, readUntil)
                {
                    Name = request.name,
                    iconId = request.playerIconId,
                    cardId = request.cardId,
                    exchangeAmount = request.amount,
                    rankId = request.rank,
                };
            case ParseDataTeamCardExchangeCancel withdrawn:
                return new(TeamChatFilter.CardExchange_Cancel, withdrawn.uid, tag, time, readUntil);
            case ParseDataTeamReplayShare replay:
                return new(TeamChatFilter.Replay, sender, tag, time, readUntil)
                {
                    replaySn = replay.sn,
                    expireTimeStamp = replay.expireTime,
                };
            case ParseDataObserverEnd end:
                return new(sender, tag, "", ParsingChatMsg(end.msg), time, readUntil, false) { isObserverEnd = true };
            default:
                return null;
        }
    }
}
