namespace K.HTTP;

public partial class ChannelAccountInfoRequest(string pid = "") : Request(enumCmd.channelaccountinfo)
{
    public string pid = pid;
}

public partial class ChannelAccountInfoResponse : Response
{
    public string nick = "";
    public int level;
}

public partial class LoginPreRequest(string platform = "") : Request(enumCmd.loginpre)
{
    public string platform = platform;
}

public partial class LoginPreResponse : Response;

public partial class LoginRequest() : Request(enumCmd.login)
{
    public int hour;
    public int minute;
    public string region = "";
    public string platform = "";
    public string bundleVersion = "";
    public string dataVersion = "";

    /// <summary>Version of the battle rules, which are part of the program and not of the content.</summary>
    public string logicVersion = "";
    public string deviceId = "";

    /// <summary>
    /// The device id before it was renewed, or empty. If the account still contains it, the server replaces it by <see cref="deviceId"/>.
    /// </summary>
    public string formerDeviceId = "";

    /// <summary>
    /// A new random id for each login. With it the server can recognise a login that has arrived twice, and reply with the same session.
    /// </summary>
    public string signIn = "";
    public string lang = "";
    public string country = "";
    public string storeType = "";
    public string timeZone = "";
    public string pushNationJoin = "";
    public string profileImgURL = "";
    public string adid = "";
}

public partial class LoginResponse : Response
{
    public string sid = "";
    public bool newcomer;
    public PvpInfo? pvp;
    public Item[]? items;
    public int likeGold;
    public Card[]? cards;
    public SimpleDeck[]? decks;
    public ModeDeck[]? modeDecks;
    public K.NetworkPackets.SimpleDeckSlot[]? modeDeckPool;
    public Skin[]? skins;
    public Config? config;
    public Temp? temp;
    public bool rePayFlag;
    public int userType;
    public int userTypeDayCount;
    public ChargedItems[]? chargedItems;
    public MatchRewardData[]? matchRewardList;
    public Friend[]? followees;
    public Quest[]? quests;
    public Friend[]? friends;
    public Emoticon[]? emoticons;
    public Emoticon[]? emoticonSlot;
    public ReplayLike[]? replayLikes;
    public ReplayHeader[]? replayHeaders;
    public Team? team;
    public bool newSeason;
    public RankSeasonSchedule? seasonSchedule;
    public LumenPass? lumenPass;
    public LumenPassSchedule[]? lumenPassSeasonSchedule;
    public CardTraining[]? cardTraining;
    public LumenPassResets[]? lumenPassResets;
    public Modes[]? modes;
    public int iconId;
    public PlayerIcon[]? icons;
    public ShopDaily[]? shopDailys;
    public ShopPackages[]? shopPackages;
    public SpotGoods[]? spotGoods;
    public long shopPackageHash;
    public long rewardGroupHash;
    public Attendance? attendance;
    public EventAttendance? eventAttendance;
    public AttendanceRewardList[]? attendanceRewardList;
    public AttendanceRewardList[]? eventAttendanceRewardList;
    public Messages[]? messages;
    public AccumulateItems[]? accumulateItems;
    public int chatServerId;
    public long previousLoginTime;
    public int totalPlayCount;
    public ContentProduce[]? progressData;
    public TeamMissionSchedule[]? teamMissionSchedule;
    public bool teamMissionReward;
    public K.Logic.HrSchedulerProperty[]? hrSchedulerTable;
    public Event[]? eventList;

    /// <summary>Number of days in a row on which the player was active.</summary>
    public int fq7;
    public TeamLumenPass? lumenPassTeam;
}

public partial class FirstLoginRequest() : Request(enumCmd.firstLogin)
{
    public string platform = "";
    public string deviceId = "";

    /// <summary>
    /// The device id before it was renewed, or empty. If the account still contains it, the server replaces it by <see cref="deviceId"/>.
    /// </summary>
    public string formerDeviceId = "";

    /// <summary>
    /// A new random id for each login. With it the server can recognise a login that has arrived twice, and reply with the same session.
    /// </summary>
    public string signIn = "";
    public string lang = "";
    public string country = "";
    public string adid = "";
}

public partial class FirstLoginResponse : LoginResponse;

public partial class GetBundleVersionRequest() : Request(enumCmd.getbundleversion);

public partial class GetBundleVersionResponse : Response
{
    public string bundleVersion = "";
}

public partial class RefreshRequest() : Request(enumCmd.refresh);

public partial class RefreshResponse : Response;

public partial class NickChangeRequest() : Request(enumCmd.nickchange)
{
    public string nick = "";
    public string profileImgURL = "";
}

public partial class NickChangeResponse : Response
{
    public string nick = "";
}

public partial class ChangePlayerIconRequest(int id = 0) : Request(enumCmd.ChangeIcon)
{
    public int id = id;
}

public partial class ChangePlayerIconResponse : Response;

public partial class UserInfoRequest(long fuid = 0) : Request(enumCmd.friendProfile)
{
    public long fuid = fuid;
}

public partial class UserInfoResponse : Response
{
    public User? fuser;
    public PvpInfo? fpvp;
    public Team? fteam;
    public SimpleDeckForUserInfo? fdeck;
    public Card[]? fcards;
    public int fbestCardId;
    public int totalHrCount;
    public int totalCardCount;
}

public partial class ContentProduceSaveRequest(ContentProduce[]? progressData = null) : Request(enumCmd.progressSave)
{
    public ContentProduce[]? progressData = progressData;
}

public partial class ContentProduceSaveResponse : Response;

public partial class Temp
{
    public bool pvpResumeGame;
    public int pvpServerId;
    public long gameId;
    public string gameKey = "";
    public bool friendly;
    public int modeId;
    public int playcountperday;
}

public partial class ContentProduce
{
    public int id;
    public int result;
}

public partial class SimpleDeckForUserInfo : K.NetworkPackets.DeckBase
{
    public K.NetworkPackets.SimpleDeckSlot[]? slots;
}
