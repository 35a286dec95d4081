using System.Globalization;
using K.ChatPackets;
using K.HTTP;
using RuneClash.Net;
using static RuneClash.Net.ChatMsgCommander;

namespace RuneClash.Accounts;

// Sends messages of the player to his team.
public sealed partial class TeamChatManager
{
    /// <summary>Begins anew with each message. When its time is over, <see cref="sendCount"/> is set to 0.</summary>
    private readonly KTimer sendWindow = new();

    /// <summary>Number of messages that the player has sent in a short time.</summary>
    private int sendCount;

    private static GameConfigData Limits => DB.Instance.ConfigData;

    /// <summary>False if the player has to wait, because he has sent too many messages in a short time.</summary>
    public bool CanSendChat => Limits.TEAM_CHAT_USE_LIMIT == 0 || sendCount < Limits.TEAM_CHAT_USE_LIMIT;

    public void OnUpdate() => sendWindow.Update();

    /// <summary>Clears everything when another account signs in.</summary>
    public void Forget()
    {
        Clear(true);
        sendWindow.Stop();
        sendCount = 0;
        LastReportTimestamp = 0;
        TeamHelper.UpdateTeamMissionData(null);
    }

    /// <returns>False if the message was not sent. The player was told why.</returns>
    public bool SendMsg(string text)
    {
        if (!IsOnline("TEAM_MSG_SERVER_CHAT_TRANSFER_FAIL") || !CheckSendLimit())
            return false;
        // A typed text that begins like an emoticon gets a space in front, so that it is shown as text.
        TalkSystem.Instance.SendChatMsgToTeamAllSurely(
            CmdNo.TEAM_CHAT,
            MsgTeamChat(text.StartsWith(EmoticonKey, StringComparison.Ordinal) ? " " + text : text)
        );
        CountMessage();
        return true;
    }

    /// <summary>An emoticon counts as a message for the limit in <see cref="CanSendChat"/>.</summary>
    public void SendEmoticon(int id)
    {
        if (!IsOnline("TEAM_MSG_SERVER_CHAT_TRANSFER_FAIL") || !CheckSendLimit())
            return;
        TalkSystem.Instance.SendChatMsgToTeamAllSurely(
            CmdNo.TEAM_CHAT,
            MsgTeamChat(string.Create(CultureInfo.InvariantCulture, $"{EmoticonKey}{id}"))
        );
        CountMessage();
    }

    private bool CheckSendLimit()
    {
        if (!CanSendChat)
            MainSystem.ShowCenterToast(StringTable.GetFormat("TXT_TEAMCHAT_RESTRICT", (int)sendWindow.GetRemainTime()));
        return CanSendChat;
    }

    private void CountMessage()
    {
        sendCount++;
        // After the last allowed message, the player has to wait for the longer `TEAM_CHAT_BAN_TIME`.
        sendWindow.Start(
            sendCount < Limits.TEAM_CHAT_USE_LIMIT ? Limits.TEAM_CHAT_USE_CHECK_TIME : Limits.TEAM_CHAT_BAN_TIME,
            () =>
            {
                sendCount = 0;
                sendWindow.Stop();
            }
        );
    }

    /// <summary>
    /// Sends an invitation to a friendly match. Without a connection it is sent later, if the player still waits for an opponent then.
    /// </summary>
    /// <param name="server">The match server at which the player waits.</param>
    public void SendFriendyMatch_Team(TcpServer server)
    {
        if (MsgFriendlyMatch_Team(FriendlyMatchManager.SelectedDeckNo) is { Length: > 0 } invitation)
            TalkSystem.Instance.SendChatMsgToTeamFriendlyMatch(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, invitation, server);
    }

    public void SendFriendlyMatch_TeamCancel(long uid)
    {
        if (IsOnline("TEAM_MSG_SERVER_FRIENDLY_MATCH_REQUEST_FAIL"))
            TalkSystem.Instance.SendChatMsgToTeamAll(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, MsgFriendlyMatch_TeamCancel(uid));
    }

    /// <summary>
    /// Tells the team of the player's card request, which the server has already accepted. Without a connection, the message is sent later.
    /// </summary>
    public void SendCardExchangeRequest(int cardId, int amount)
    {
        if (MainSystem.Manifest_.content.chat)
            TalkSystem.Instance.SendChatMsgToTeamAllSurely(CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE, MsgCardExchangeRequest(cardId, amount));
        else
            MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_SERVER_AURA_TRADE_REQUEST_FAIL"));
    }

    /// <summary>
    /// Tells the team of the player's open card request if the chat doesn't contain it. The server has accepted the request, but its reply
    /// was lost or the game was closed before it came.
    /// </summary>
    public void SendMissingCardRequest()
    {
        if (
            TalkSystem.Instance.IsConnected()
            && !GetMemberCardExchangeRequest(MainSystem.userId)
            && MainSystem.userData.GetMyExchangeRequestInfo() is { state: CardExchangeState.PROCEED_EXCHANGE } own
            && own.expireTimestamp > KServerTime.GetTime()
            && DB.Instance.FindCardProperty(own.receiveCardId) is { } card
            && DB.Instance.FindCardTradePropertyByCardRarity(card.CARD_RARITY) is { } terms
        )
            SendCardExchangeRequest(own.receiveCardId, terms.REQUEST_COUNT);
    }

    /// <summary>
    /// Tells the team that a card request is no longer open, so that nobody tries to give cards for it. Without a connection, the message
    /// is sent later.
    /// </summary>
    public void SendCardExchangeCancel(long uid) =>
        TalkSystem.Instance.SendChatMsgToTeamAllSurely(CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE, MsgCardExchangeCancel(uid));

    /// <summary>
    /// Tells the team of a replay that the player has shared. Without a connection the message is sent later, because the server limits
    /// how many replays a player can share, and may already have counted this one. See <see cref="ReplaySharing"/>.
    /// </summary>
    public void SendReplayShare(ReplayHeader shared) =>
        TalkSystem.Instance.SendChatMsgToTeamAllSurely(
            CmdNo.CHATMSG_TEAM_CHAT_REPLAY,
            MsgReplayShare(shared.sn, shared.shareExpireTimestamp)
        );

    /// <summary>Creates a notice for the team. Each member reads it in his own language.</summary>
    public static string NoticeOf(string key, params string[] names) => MsgTeamNotice(QueryStringFormat(key, names));

    public void SendNotice(string key, params string[] names) =>
        TalkSystem.Instance.SendChatMsgToTeamAll(CmdNo.TEAM_CHAT, NoticeOf(key, names));

    public void SendTeamMessageChange() => TalkSystem.Instance.SendChatMsgToTeamAll(CmdNo.TEAM_CHAT, MsgTeamMessageChange());

    public void SendTeamMemberUpdate() => TalkSystem.Instance.SendChatMsgToTeamAll(CmdNo.NEED_TEAM_MEMBER_UPDATE, "");

    public void SendReadRooms() => shown.ForEach(Send_ReadChatRoom);

    public void Send_ReadChatRoom(enumChatContainer room) =>
        TalkSystem.Instance.SendReadChatRoom(
            room switch
            {
                enumChatContainer.Replay => CmdNo.CHATMSG_TEAM_CHAT_READ_REPLAY,
                enumChatContainer.CardExchange => CmdNo.CHATMSG_TEAM_CHAT_READ_CARDEXCHANGE,
                enumChatContainer.FriendlyMatch => CmdNo.CHATMSG_TEAM_CHAT_READ_FRIENDLYMATCH,
                _ => CmdNo.TEAM_CHAT_READ,
            }
        );

    /// <returns>False if there is no connection. The player was told so.</returns>
    public static bool IsOnline(string complaint)
    {
        if (TalkSystem.Instance.IsConnected())
            return true;
        MainSystem.ShowCenterToast(StringTable.Get(complaint));
        return false;
    }
}
