/*
 * Defines the messages exchanged with the chat server as plain data, whose public field names are
 * the JSON keys. A message class derives from Command, and its constructor stores a CmdNo value in
 * the inherited _cmdno, which tells the kinds of message apart. Constructors that fill in fields
 * mostly chain to the one without parameters, which sets the number; TeamChat and TeamChatRead can
 * also take the number from the caller. UserIngameStatus, Friend and HistoryEntry have no command
 * number, because they travel inside other messages.
 */
using System.Globalization;

namespace K.ChatPackets;

/// <summary>Base class of the messages between the client and the chat server.</summary>
public class Command : K.NetworkPackets.Command
{
    /// <summary>
    /// Leaves _cmdno at 0, which equals CmdNo.error, until something else sets it.
    /// </summary>
    public Command() { }

    /// <summary>
    /// Subclasses pass their number here, so a Login has _cmdno 104 as soon as it is constructed.
    /// </summary>
    protected Command(CmdNo number) => _cmdno = (int)number;
}

/// <summary>
/// These numbers are sent in _cmdno, so both ends must agree on them, and renumbering a member
/// breaks the exchange. K.NetworkPackets has a separate enum of the same name, in which ping is 1
/// and not 102. Inside this namespace the plain name CmdNo means this one.
/// </summary>
public enum CmdNo
{
    error = 0,
    ERROR = 100,
    CHANGE_SERVER = 101,
    PING = 102,
    PING_ACK = 103,
    LOGIN = 104,
    STATUS_LIST = 105,
    STATUS_UPDATE = 106,
    FRIEND_ADD = 107,
    FRIEND_ADD_NOTIFY = 108,
    FRIEND_DELETE = 109,
    FRIEND_DELETE_NOTIFY = 110,
    FRIEND_CHAT = 111,
    TEAM_CHAT = 112,
    TEAM_CHAT_HISTORY = 113,
    MEMBER_ADD = 114,
    MEMBER_DELETE = 115,
    TEAM_JOIN = 116,
    TEAM_QUIT = 117,
    BROADCAST = 118,
    TEAM_CHAT_READ = 119,
    TEAM_CHAT_REPORT = 122,
    CHATMSG_TEAM_CHAT_REPLAY = 123,
    CHATMSG_TEAM_CHAT_READ_REPLAY = 124,
    CHATMSG_TEAM_CHAT_FRIENDLYMATCH = 125,
    CHATMSG_TEAM_CHAT_READ_FRIENDLYMATCH = 126,
    CHATMSG_TEAM_CHAT_CARDEXCHANGE = 127,
    CHATMSG_TEAM_CHAT_READ_CARDEXCHANGE = 128,
    NEED_TEAM_MEMBER_UPDATE = 129,
}

// Keep the constructors without parameters. The JSON reader needs them to give the fields their initial values.

/// <summary>Tells whether a friend or team member plays a battle, and which one.</summary>
public class UserIngameStatus
{
    public string cmd = "";
    public long uid;
    public long fuid;
    public long gameId;
    public int modeId;
    public int serverId;
    public int friendly;
    public long timestamp;
}

/// <summary>
/// Holds the same four fields as Presence, but as an element of the lists in StatusList and not as
/// a message. A field added to one of the two is not added to the other.
/// </summary>
public class Friend
{
    public long uid;
    public bool online;
    public int signout;
    /// <summary>
    /// Stays null if the message brings no battle, so check it before reading the gameId.
    /// </summary>
    public UserIngameStatus? ingame;
}

/// <summary>Tells whether a user is online, and which battle he plays.</summary>
public abstract class Presence : Command
{
    public long uid;
    public bool online;
    public int signout;
    public UserIngameStatus? ingame;

    protected Presence(CmdNo number)
        : base(number) { }
}

/// <summary>
/// Has neither a command number nor a nick, unlike TeamChat. The kind of an entry follows from the
/// list in TeamChatHistory that holds it.
/// </summary>
public class HistoryEntry
{
    public long uid;
    public string content = "";
    public long timestamp;
    public string matchingServerId = "";
}

public class ChangeServer : Command
{
    public int serverId;

    public ChangeServer()
        : base(CmdNo.CHANGE_SERVER) { }
}

public class Ping : Command
{
    public Ping()
        : base(CmdNo.PING) { }
}

public class PingAck : Command
{
    public PingAck()
        : base(CmdNo.PING_ACK) { }

    /// <summary>The message has no content. The parameters are not used.</summary>
    public PingAck(long uid, string sid)
        : this() { }
}

public class Login : Command
{
    public long uid;
    public string sid = "";

    public Login()
        : base(CmdNo.LOGIN) { }

    /// <summary>
    /// The call to this() sets the command number. Without it, _cmdno would stay 0.
    /// </summary>
    public Login(long uid, string sid)
        : this()
    {
        this.uid = uid;
        this.sid = sid;
    }
}

public class StatusList : Command
{
    /// <summary>
    /// Both lists start empty and not null, so they can be looped over even if the JSON leaves them
    /// out.
    /// </summary>
    public Friend[] friends = [];
    public Friend[] members = [];

    public StatusList()
        : base(CmdNo.STATUS_LIST) { }
}

public class StatusUpdate : Presence
{
    public StatusUpdate()
        : base(CmdNo.STATUS_UPDATE) { }
}

public class FriendAdd : Command
{
    public long uid;

    public FriendAdd()
        : base(CmdNo.FRIEND_ADD) { }

    public FriendAdd(long uid)
        : this() => this.uid = uid;
}

/// <summary>
/// Carries the user's presence as well as the uid, whereas FriendAdd has the uid alone.
/// </summary>
public class FriendAddNotify : Presence
{
    public FriendAddNotify()
        : base(CmdNo.FRIEND_ADD_NOTIFY) { }
}

public class FriendDelete : Command
{
    public long uid;

    public FriendDelete()
        : base(CmdNo.FRIEND_DELETE) { }

    public FriendDelete(long uid)
        : this() => this.uid = uid;
}

public class FriendDeleteNotify : Command
{
    public long uid;

    public FriendDeleteNotify()
        : base(CmdNo.FRIEND_DELETE_NOTIFY) { }
}

public class FriendChat : Command
{
    public long uid;
    public string content = "";
    public long timestamp;

    public FriendChat()
        : base(CmdNo.FRIEND_CHAT) { }

    /// <summary>
    /// Leaves timestamp at 0.
    /// </summary>
    public FriendChat(long uid, string content)
        : this()
    {
        this.uid = uid;
        this.content = content;
    }
}

/// <summary>A message to the team, for example a line of chat, a shared replay or an invitation to a friendly match.</summary>
public class TeamChat : Command
{
    public long uid;
    public string nick = "";
    public string content = "";
    public long timestamp;
    /// <summary>
    /// Empty until SetMatchingServerInfo replaces it with pairs such as
    /// "port=7000&amp;host=h&amp;name=n&amp;region=r&amp;serverId=3". The order and the key names
    /// are part of the format that a reader has to parse. The invariant culture keeps the numbers
    /// independent of the machine's language settings.
    /// </summary>
    public string matchingServerId = "";

    public TeamChat()
        : base(CmdNo.TEAM_CHAT) { }

    /// <summary>
    /// Goes to the base constructor directly instead of this(), so that one class can serve several
    /// numbers, for example 123 for a shared replay instead of the default 112. The uid and
    /// timestamp stay 0.
    /// </summary>
    public TeamChat(CmdNo cmd, string nick, string content)
        : base(cmd)
    {
        this.nick = nick;
        this.content = content;
    }

    /// <summary>Adds the address of the server on which members of the team can join a friendly match.</summary>
    public void SetMatchingServerInfo(int port, string host, string name, string region, int serverId) =>
        matchingServerId = string.Format(
            CultureInfo.InvariantCulture,
            "port={0}&host={1}&name={2}&region={3}&serverId={4}",
            port,
            host,
            name,
            region,
            serverId
        );
}

public class TeamChatRead : Command
{
    public TeamChatRead()
        : base(CmdNo.TEAM_CHAT_READ) { }

    /// <summary>
    /// Sends the same message without content under another number, for example 124 for replays.
    /// The number alone then tells which kind was read.
    /// </summary>
    public TeamChatRead(CmdNo cmd)
        : base(cmd) { }
}

/// <summary>
/// The last messages in the team's chat rooms. If one of the lists is null, the client keeps the messages that it has of that room.
/// </summary>
public class TeamChatHistory : Command
{
    /// <summary>
    /// The four lists start as null on purpose: null means that the room is left as it is, while an
    /// empty array is a list without messages. Initializing them with [] would remove that
    /// difference.
    /// </summary>
    public HistoryEntry[]? history;
    public HistoryEntry[]? historyReplay;
    public HistoryEntry[]? historyFriendlyMatch;
    public HistoryEntry[]? historyCardExchange;
    /// <summary>
    /// There are three of these values for four lists, since historyFriendlyMatch has none.
    /// </summary>
    public long readuntil;
    public long readuntilReplay;
    public long readuntilCardExchange;

    public TeamChatHistory()
        : base(CmdNo.TEAM_CHAT_HISTORY) { }
}

public class TeamChatReport : Command
{
    public long reportUid;
    public long reportTimestamp;

    public TeamChatReport()
        : base(CmdNo.TEAM_CHAT_REPORT) { }

    /// <summary>
    /// The report holds no text, just the two numbers given here.
    /// </summary>
    public TeamChatReport(long reportUid, long reportTimestamp)
        : this()
    {
        this.reportUid = reportUid;
        this.reportTimestamp = reportTimestamp;
    }
}

public class MemberAdd : Presence
{
    public MemberAdd()
        : base(CmdNo.MEMBER_ADD) { }
}

public class MemberDelete : Command
{
    public long uid;

    public MemberDelete()
        : base(CmdNo.MEMBER_DELETE) { }
}

public class TeamJoin : Command
{
    public long uid;
    public long teamId;
    public string content = "";

    public TeamJoin()
        : base(CmdNo.TEAM_JOIN) { }

    public TeamJoin(long uid, long teamId, string content)
        : this()
    {
        this.uid = uid;
        this.teamId = teamId;
        this.content = content;
    }
}

public class TeamQuit : Command
{
    public long uid;
    public long teamId;

    public TeamQuit()
        : base(CmdNo.TEAM_QUIT) { }

    public TeamQuit(long uid, long teamId)
        : this()
    {
        this.uid = uid;
        this.teamId = teamId;
    }
}

public class Broadcast : Command
{
    public long uid;
    public string content = "";
    public long timestamp;

    public Broadcast()
        : base(CmdNo.BROADCAST) { }

    /// <summary>
    /// Sets the content alone; uid and timestamp keep the value 0.
    /// </summary>
    public Broadcast(string content)
        : this() => this.content = content;
}
