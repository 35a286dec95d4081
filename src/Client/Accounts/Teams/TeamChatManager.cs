using K.ChatPackets;
using K.Template;
using RuneClash.Net;
using static RuneClash.Net.ChatMsgCommander;

namespace RuneClash.Accounts;

/// <summary>All that the player's team has written, in four rooms, and what of it he has not read.</summary>
public sealed partial class TeamChatManager : Singleton<TeamChatManager>
{
    public const int M_MAX_CHAT_DATA_COUNT = 100;

    /// <summary>Seconds between two complaints about what others write.</summary>
    public const int M_REPORT_TIME_DURATION = 60;

    /// <summary>Seconds by which the welcome of a new member may come before him.</summary>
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

    /// <summary>Rooms that are on the screen: nothing in them stays unread.</summary>
    private readonly List<enumChatContainer> shown = [];

    private Action<TEAMCHAT>? newEntry;
    private Action? newHistory;
    private Action<TEAMCHAT>? droppedEntry;

    /// <summary>The words at the team's door were changed since the player looked.</summary>
    public static bool TeamMessageChange { get; private set; }

    public static long LastReportTimestamp { get; set; }

    /// <summary>The player is on his way out of the team.</summary>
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

    /// <returns>A copy for a screen, which thereby has read it.</returns>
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

    /// <summary>Something that came just now.</summary>
    public void RecvChatMsg(TEAMCHAT entry)
    {
        AddTeamChat(entry, false);
        if (newEntry == null)
            return;
        entry.readUntil = KServerTime.GetTime();
        newEntry(entry);
    }

    /// <summary>What was written while the player was away. Rooms that it does not name stay as they are.</summary>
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
                // who waits for an opponent still waits when somebody new comes in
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
            list.RemoveAll(request => request.uId == entry.uId && request.TimeStamp <= entry.TimeStamp);
            unread[(int)room] = Math.Max(0, unread[(int)room] - 1);
            // who takes his own wish back has told the server before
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
            // each member has one offer and one wish at a time, and may have said it twice
            bool isAgain =
                room is enumChatContainer.FriendlyMatch or enumChatContainer.CardExchange
                && list.RemoveAll(request => request.uId == entry.uId) > 0;
            if (!isAgain && !entry.IsRead && !shown.Contains(room))
                unread[(int)room]++;
            Store(list, entry);
        }
        if (!isHistory)
            MainSystem.userData.RefreshMainUIBadge();
    }

    /// <summary>A screen shows that room and hears of each new entry, in whatever room it stands.</summary>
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

    /// <summary>Told of each entry that had to make room for a new one, in whatever room it stood.</summary>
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

    /// <param name="includeClearActs">Screens that listened do so no more.</param>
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
        MainSystem.userData.RefreshMainUIBadge();
    }

    private void Store(List<TEAMCHAT> room, TEAMCHAT entry)
    {
        int oldest =
            room.Count < M_MAX_CHAT_DATA_COUNT ? -1 : room.FindIndex(static own => own.FilterType != TeamChatFilter.LumenPassPurchase);
        if (oldest >= 0)
        {
            TEAMCHAT dropped = room[oldest];
            room.RemoveAt(oldest);
            droppedEntry?.Invoke(dropped);
        }
        room.Add(entry);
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

    /// <summary>A new member sees nothing that was written before him but the words that greet him.</summary>
    private static bool IsOwnWelcome(HistoryEntry entry, ParseData text, long joined) =>
        entry.timestamp > joined - WelcomeLead
        && text is ParseDataTeamChatNotice notice
        && notice.msg.Contains(JoinNotice)
        && notice.msg.Contains(MainSystem.userData.nick);

    private static bool IsWithdrawn(ParseData text, long sender, ReadOnlySpan<(HistoryEntry Entry, ParseData? Text)> later)
    {
        foreach ((_, ParseData? other) in later)
        {
            if (
                (
                    text.cmd == Cmd.friendlyMatch_Team
                    && other is FriendlyMatchInfo { cmd: Cmd.friendlyMatch_TeamCancel } match
                    && match.uId == sender
                ) || (text.cmd == Cmd.cardExchange && other is ParseDataTeamCardExchangeCancel card && card.uid == sender)
            )
                return true;
        }
        return false;
    }
}
