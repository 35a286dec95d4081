using System.Globalization;

namespace RuneClash.Accounts;

/// <summary>The kind of an entry in the team's chat.</summary>
public enum TeamChatFilter
{
    All = 0,
    Chat = 1,
    Replay = 2,
    FriendlyMatch = 3,
    FriendlyMatch_Cancel = 4,
    CardExchange = 5,
    CardExchange_Cancel = 6,

    /// <summary>The date above the first entry of a day.</summary>
    Calendar = 7,
    LumenPassPurchase = 8,
    Observer = 9,
    Observer_Cancel = 10,
    ObserverEnd = 11,
}

/// <summary>The rooms of the team's chat.</summary>
public enum enumChatContainer
{
    Normal = 0,
    Replay = 1,
    CardExchange = 2,
    FriendlyMatch = 3,
}

/// <summary>
/// An entry of the team's chat. Its room in <see cref="TeamChatManager"/> and the windows that show it use the same object.
/// </summary>
public sealed class TEAMCHAT
{
    public string Tag = "";
    public int emoticonId;
    public string Name = "";
    public string Text = "";
    public long uId;
    public int iconId;
    public int rankId;
    public int hrId;
    public int hrSkinId;
    public string matchingServerInfo = "";
    public int hrMasteryPoint;
    public int cardId;

    /// <summary>0 if the entry does not expire. Card requests also have 0 until the page with the requests is opened.</summary>
    public long expireTimeStamp;

    public int exchangeAmount;
    public long replaySn;
    public int teamLumenPassSeasonId;

    /// <summary>The entry counts as read if it is older than this server time.</summary>
    public long readUntil;

    /// <summary>Local time when it was written.</summary>
    public DateTime dateTime;

    public bool isNotice;
    public bool isEmoticon;

    /// <summary>Tells that a friendly match of a member has ended.</summary>
    public bool isObserverEnd;

    public TeamChatFilter FilterType = TeamChatFilter.Chat;

    private long timeStamp;

    public TEAMCHAT() { }

    public TEAMCHAT(TeamChatFilter kind, long uid, string tag, long timeStamp, long readUntil)
    {
        FilterType = kind;
        uId = uid;
        Tag = tag;
        this.readUntil = readUntil;
        TimeStamp = timeStamp;
    }

    public TEAMCHAT(long uid, string tag, string name, string text, long timeStamp, long readUntil, bool isNotice)
        : this(TeamChatFilter.Chat, uid, tag, timeStamp, readUntil)
    {
        Name = name;
        Text = text;
        this.isNotice = isNotice;
    }

    public bool IsRead => timeStamp < readUntil;

    /// <summary>Whether <see cref="TeamChatManager.GetUnreadCount"/> counts the entry.</summary>
    public bool IsNews { get; set; }

    public long TimeStamp
    {
        get => timeStamp;
        set
        {
            timeStamp = value;
            dateTime = DateTimeOffset.FromUnixTimeSeconds(value).LocalDateTime;
        }
    }

    public static TEAMCHAT CreateChatNoticeMsg(long uid, string tag, string nick, string text, long timeStamp, long readUntil) =>
        new(uid, tag, nick, text, timeStamp, readUntil, true);

    /// <summary>Turns the entry into the date above the first entry of a day.</summary>
    public void SetCalendar(string tag, DateTime date) => (FilterType, Tag, dateTime) = (TeamChatFilter.Calendar, tag, date);

    public void SetLumenPassPurchase(long uid, string name, int iconId, int seasonId, long purchaseTime)
    {
        FilterType = TeamChatFilter.LumenPassPurchase;
        uId = uid;
        Name = name;
        this.iconId = iconId;
        teamLumenPassSeasonId = seasonId;
        TimeStamp = purchaseTime;
    }

    public void SetEmoticonId(int id) => (emoticonId, isEmoticon) = (id, id != 0);

    public string GetTimeStampToString(string format) => dateTime.ToString(format, CultureInfo.InvariantCulture);
}
