using K.ChatPackets;
using K.Template;
using RuneClash.Net;
using static RuneClash.Net.ChatMsgCommander;

namespace RuneClash.Accounts;

/// <summary>The messages of the player's team in four rooms, and how many of them are unread.</summary>
public sealed partial class TeamChatManager : Singleton<TeamChatManager>
{
    public const int M_MAX_CHAT_DATA_COUNT = 100;

    /// <summary>Seconds that a player has to wait between two reports of chat messages.</summary>
    public const int M_REPORT_TIME_DURATION = 60;

    /// <summary>Seconds by which the message that welcomes a new member may be older than his membership.</summary>
    private const long WelcomeLead = 15;

    private const string JoinNotice = "TEAM_MSG_CHAT_NOTICE_JOIN";

    private readonly List<TEAMCHAT>[] rooms =
    [
        [],
        [],
        [],
        [],
    ];
    private readonly int[] unread = new int[4];

    /// <summary>Rooms that a screen shows. Their messages count as read.</summary>
    private readonly List<enumChatContainer> shown = [];

    private Action<TEAMCHAT>? newEntry;
    private Action? newHistory;
    private Action<TEAMCHAT>? droppedEntry;

    /// <summary>Another member has changed the notice of the team. Set to false when the player sees it.</summary>
    public static bool TeamMessageChange { get; private set; }

    public static long LastReportTimestamp { get; set; }

    /// <summary>The player is leaving the team.</summary>
    public bool IsTeamExitProcess { get; set; }

    public static enumChatContainer GetContainerTypeByChatFilter(TeamChatFilter kind) =>
        kind switch
        {
            TeamChatFilter.Replay => enumChatContainer.Replay,
            TeamChatFilter.FriendlyMatch or TeamChatFilter.FriendlyMatch_Cancel => enumChatContainer.FriendlyMatch,
            TeamChatFilter.CardExchange or TeamChatFilter.CardExchange_Cancel => enumChatContainer.CardExchange,
            _ => enumChatContainer.Normal,
        };

    public int GetUnreadCount(enumChatContainer room) => unread[(int)room];

    public IReadOnlyList<TEAMCHAT> GetContainerByContainerType(enumChatContainer room) => rooms[(int)room];

    /// <returns>A copy for a screen. All entries count as read afterwards.</returns>
    public List<TEAMCHAT> GetAllTeamChatByContainerType(enumChatContainer room)
    {
        long now = KServerTime.GetTime();
        rooms[(int)room]
            .RemoveAll(entry =>
                entry.FilterType != TeamChatFilter.LumenPassPurchase && entry.expireTimeStamp != 0 && entry.expireTimeStamp <= now
            );
        foreach (TEAMCHAT entry in rooms[(int)room].Where(static entry => !entry.IsRead))
            entry.readUntil = now;
        return [.. rooms[(int)room]];
    }

    public void RecvChatMsg(TEAMCHAT entry)
    {
        AddTeamChat(entry, false);
        if (newEntry == null)
            return;
        entry.readUntil = KServerTime.GetTime();
        newEntry(entry);
    }

    /// <summary>Replaces the messages of all rooms that the history contains. Other rooms stay the same.</summary>
    public void OnRecvHistory(TeamChatHistory history)
    {
        (enumChatContainer Room, HistoryEntry[]? List, long ReadUntil)[] parts =
        [
            (enumChatContainer.Normal, history.history, history.readuntil),
            (enumChatContainer.Replay, history.historyReplay, history.readuntilReplay),
            (enumChatContainer.FriendlyMatch, history.historyFriendlyMatch, 0),
            (enumChatContainer.CardExchange, history.historyCardExchange, history.readuntilCardExchange),
        ];
        foreach ((enumChatContainer room, HistoryEntry[]? list, _) in parts)
        {
            if (list == null)
                continue;
            rooms[(int)room].Clear();
            unread[(int)room] = 0;
        }
        if (MainSystem.userData.PlayerTeam is not { } team || MainSystem.userData.GetTeamMember(MainSystem.userId) is not { } self)
            return;
        foreach ((enumChatContainer room, HistoryEntry[]? list, long readUntil) in parts)
        {
            if (list != null)
            {
                // members can also accept invitations that are older than their membership
                long joined = room == enumChatContainer.FriendlyMatch ? 0 : self.joinTimestamp;
                TakeHistory([.. list.Where(static entry => entry != null)], team.tag, joined, Math.Max(readUntil, joined));
            }
        }
        newHistory?.Invoke();
        MainSystem.userData.RefreshMainUIBadge();
    }

    public void AddTeamChat(TEAMCHAT entry, bool isHistory)
    {
        enumChatContainer room = GetContainerTypeByChatFilter(entry.FilterType);
        List<TEAMCHAT> list = rooms[(int)room];
        if (entry.FilterType is TeamChatFilter.FriendlyMatch_Cancel or TeamChatFilter.CardExchange_Cancel)
        {
            unread[(int)room] -= list.Count(request => IsEnded(request) && request.IsNews);
            list.RemoveAll(IsEnded);
            // The player's card request has ended. If he has cancelled it himself, `UserData.cardExchanges` no longer contains it, and
            // `GrantMyCardExchange` does nothing. Otherwise another member has given the cards.
            if (
                entry.FilterType == TeamChatFilter.CardExchange_Cancel
                && entry.uId == MainSystem.userId
                && !isHistory
                && !IsTeamExitProcess
            )
                MainSystem.userData.GrantMyCardExchange();
        }
        else
        {
            // A member has at most one invitation and one card request at a time. The same one may arrive twice.
            int earlier = room is enumChatContainer.FriendlyMatch or enumChatContainer.CardExchange
                ? list.FindIndex(request => request.uId == entry.uId)
                : -1;
            if (earlier >= 0)
            {
                entry.IsNews = list[earlier].IsNews;
                Drop(list, earlier);
            }
            else if (!entry.IsRead && !shown.Contains(room))
            {
                entry.IsNews = true;
                unread[(int)room]++;
            }
            Store(list, entry);
        }
        if (!isHistory)
            MainSystem.userData.RefreshMainUIBadge();

        bool IsEnded(TEAMCHAT request) => request.uId == entry.uId && request.TimeStamp <= entry.TimeStamp;
    }

    /// <summary>Marks a room as shown. The action runs for each new entry in any room.</summary>
    public void AddRefreshUI(Action<TEAMCHAT> act, enumChatContainer room)
    {
        Open(room);
        newEntry -= act;
        newEntry += act;
    }

    public void RemoveRefreshUI(Action<TEAMCHAT> act, enumChatContainer room)
    {
        shown.Remove(room);
        newEntry -= act;
    }

    public void AddHistoryRefreshUI(Action act, enumChatContainer room)
    {
        Open(room);
        newHistory -= act;
        newHistory += act;
    }

    public void RemoveHistoryRefreshUI(Action act, enumChatContainer room)
    {
        shown.Remove(room);
        newHistory -= act;
    }

    /// <summary>
    /// The action runs for each old entry that a new one replaces: the oldest one of a full room, or an earlier request of the same member.
    /// </summary>
    public void AddChatRemoveRefreshUI(Action<TEAMCHAT> act)
    {
        droppedEntry -= act;
        droppedEntry += act;
    }

    public void RemoveChatRemoveRefreshUI(Action<TEAMCHAT> act) => droppedEntry -= act;

    public bool GetMemberFriendlyMatchRequest(long uid) => rooms[(int)enumChatContainer.FriendlyMatch].Exists(entry => entry.uId == uid);

    public bool GetMemberCardExchangeRequest(long uid) => rooms[(int)enumChatContainer.CardExchange].Exists(entry => entry.uId == uid);

    public void SetTeamMessageChange(bool value)
    {
        TeamMessageChange = value;
        MainSystem.userData.RefreshMainUIBadge();
    }

    /// <param name="includeClearActs">True also removes the callbacks that screens have added.</param>
    public void Clear(bool includeClearActs)
    {
        Array.ForEach(rooms, static room => room.Clear());
        Array.Clear(unread);
        if (includeClearActs)
        {
            (newEntry, newHistory, droppedEntry) = (null, null, null);
            shown.Clear();
        }
        IsTeamExitProcess = TeamMessageChange = false;
    }

    private void Open(enumChatContainer room)
    {
        if (!shown.Contains(room))
            shown.Add(room);
        if (unread[(int)room] == 0)
            return;
        unread[(int)room] = 0;
        rooms[(int)room].ForEach(static entry => entry.IsNews = false);
        MainSystem.userData.RefreshMainUIBadge();
    }

    private void Store(List<TEAMCHAT> room, TEAMCHAT entry)
    {
        int oldest =
            room.Count < M_MAX_CHAT_DATA_COUNT ? -1 : room.FindIndex(static own => own.FilterType != TeamChatFilter.LumenPassPurchase);
        if (oldest >= 0)
            Drop(room, oldest);
        room.Add(entry);
    }

    private void Drop(List<TEAMCHAT> room, int index)
    {
        TEAMCHAT dropped = room[index];
        room.RemoveAt(index);
        droppedEntry?.Invoke(dropped);
    }

    private void TakeHistory(HistoryEntry[] list, string tag, long joined, long readUntil)
    {
        (HistoryEntry Entry, ParseData? Text)[] texts = Array.ConvertAll(list, static entry => (entry, Parse(entry.content)));
        for (int i = 0; i < texts.Length; i++)
        {
            (HistoryEntry entry, ParseData? text) = texts[i];
            if (
                text == null
                || (entry.timestamp < joined && !IsOwnWelcome(entry, text, joined))
                || IsWithdrawn(text, entry.uid, texts.AsSpan(i + 1))
            )
                continue;
            switch (text)
            {
                case ParseDataTeamMessageChange:
                    if (entry.timestamp > readUntil && entry.uid != MainSystem.userId)
                        SetTeamMessageChange(true);
                    break;
                case FriendlyMatchInfo { cmd: Cmd.friendlyMatch_public or Cmd.friendlyMatch_private or Cmd.friendlyMatch_cancel } invitation
                    when invitation.CanReceive(MainSystem.userId):
                    invitation.timeStamp = entry.timestamp;
                    FriendlyMatchManager.Instance.RecvData(invitation);
                    break;
                case ParseDataTeamReplayShare replay when replay.expireTime <= KServerTime.GetTime():
                    break;
                default:
                    if (
                        TalkSystemReceiver.EntryOf(text, entry.uid, tag, entry.timestamp, entry.matchingServerId, readUntil) is
                        { FilterType: not (TeamChatFilter.FriendlyMatch_Cancel or TeamChatFilter.CardExchange_Cancel) } chat
                    )
                        AddTeamChat(chat, true);
                    break;
            }
        }
    }

    /// <summary>
    /// Whether this is the message that welcomes the player to the team. He sees it, although it can be older than his membership.
    /// </summary>
    private static bool IsOwnWelcome(HistoryEntry entry, ParseData text, long joined) =>
        entry.timestamp > joined - WelcomeLead
        && text is ParseDataTeamChatNotice notice
        && notice.msg.Contains(JoinNotice)
        && notice.msg.Contains(MainSystem.userData.nick);

    private static bool IsWithdrawn(ParseData text, long sender, ReadOnlySpan<(HistoryEntry Entry, ParseData? Text)> later)
    {
        foreach ((_, ParseData? other) in later)
        {
            bool isWithdrawn = text.cmd switch
            {
                Cmd.friendlyMatch_Team => other is FriendlyMatchInfo { cmd: Cmd.friendlyMatch_TeamCancel } match && match.uId == sender,
                Cmd.cardExchange => other is ParseDataTeamCardExchangeCancel card && card.uid == sender,
                _ => false,
            };
            if (isWithdrawn)
                return true;
        }
        return false;
    }
}
