/*
 * Carries the teams: creating, finding, joining and leading one, its missions, its card shop and
 * exchange, and its ranking. Changes to a team mostly answer with a fresh Team that replaces the
 * one the client holds. A player can join directly with TeamJoinRequest, or ask with
 * TeamJoinRequestRequest, which a member then answers with TeamJoinRequestAcceptRequest. A card
 * exchange goes through its own requests, and CardExchange.state tells how far it has come. Some
 * requests name the team by its text tag and others by its numeric id, so a client needs both.
 */
namespace K.HTTP;

public partial class Team
{
    public string tag = "";
    public string country = "";
    public int rankLimit;
    /// <summary>
    /// Starts as an empty list, so members can be added to a new Team at once.
    /// </summary>
    public List<TeamMember> members = [];
    public string name = "";
    public long id;
    public int sticker;
    public bool isPublic;
    public string notice = "";
    public long createdTimestamp;
    /// <summary>
    /// Kept apart from members; nothing here ties the two. Code that adds or removes a member has
    /// to set this number as well.
    /// </summary>
    public int memberCount;
    public int seasonKey;
    /// <summary>
    /// Belongs to seasonKey, as prevSeasonTeamPoint belongs to prevSeasonKey. When the season
    /// changes, key and points have to move together, or the points count for the wrong season.
    /// </summary>
    public int seasonTeamPoint;
    public int prevSeasonKey;
    public int prevSeasonTeamPoint;
    public bool isDummy;
    public long renameTimestamp;
}

public partial class TeamMember
{
    public string nick = "";
    public string nickTag = "";
    /// <summary>
    /// An int, while User.lastLoginTimestamp is a long, so copying it from there needs a cast.
    /// </summary>
    public int lastLoginTimestamp;
    public long uid;
    public int level;
    public int joinTimestamp;
    public int clearance;
    public int seasonRank;
    public int iconId;
    public int lastHrId;
    public int lastHrSkinId;
    public int lastHrMasteryPoint;
    public int point;
    public int missionSeasonId;
    /// <summary>
    /// Counts only for the season in missionSeasonId. Compare that with the current season before
    /// showing or adding to it.
    /// </summary>
    public int contributionPoint;
    public int prevMissionSeasonId;
    public int prevContributionPoint;
    public int missionRewardTimestamp;
    public int buyPassSeasonId;
    public int buyPassTimestamp;
}

public partial class TeamMission
{
    public long id;
    public int seasonId;
    public int white;
    public int blue;
    public int black;
    public int red;
    public int green;
    public int guardian;
    public int prevSeasonId;
    /// <summary>
    /// One number for the whole season before; the counts by colour and guardian exist only for
    /// seasonId.
    /// </summary>
    public int prevTotalCount;
}

public partial class TeamMissionSchedule
{
    public int id;
    public int startTimestamp;
    public int endTimestamp;
    /// <summary>
    /// Not the same as id, which numbers the entry of the schedule. Both are ints and easy to
    /// confuse.
    /// </summary>
    public int teamMissionId;
    public int missionType;
    public int teamMissionTierTableGroupId;
}

public partial class TeamLumenPass
{
    public int buyPassRewardSeasonId;
    /// <summary>
    /// User ids in the same form as TeamBuyPassRewardRequest.fuid. Null unless set, so check it
    /// before searching for a member.
    /// </summary>
    public long[]? buyPassRewardFuids;
}

public partial class TeamJoin
{
    public int t;
    /// <summary>
    /// The same kind of value is called memcnt here and memberCount in Team, so the two classes
    /// can't share field names when serialized.
    /// </summary>
    public int memcnt;
    public string name = "";
    public int sticker;
    public string tag = "";
    public string country = "";
    public long id;
    public bool isPublic;
    public int rankLimit;
}

public partial class TeamJoinUser
{
    public string nick = "";
    public int iconId;
    public long uid;
    public int seasonPoint;
    public int seasonRank;
    public int t;
    /// <summary>
    /// A number, unlike the text tag in Team and TeamJoin, and so not usable where a request asks
    /// for a team's tag.
    /// </summary>
    public long tag;
    public int lastHrId;
    public int lastHrSkinId;
    public int lastHrMasteryPoint;
}

public partial class CardExchange
{
    public long uid;
    public int receiveCardId;
    public int expireTimestamp;
    public int startTimestamp;
    /// <summary>
    /// Starts as None, because that is the value 0 of the enum.
    /// </summary>
    public CardExchangeState state;
    public int ticketId;
}

public partial class TeamCardShopCard
{
    public int count;
    public int id;
    public int slotNo;
}

public partial class TeamCardShopGroup
{
    public long teamId;
    public int nextRefreshTimestamp;
    public TeamCardShopCard[]? list;
}

public partial class RankerTeam
{
    public int memberCount;
    public string name = "";
    public int sticker;
    public long id;
    public string tag = "";
    public int point;
    public int grade;
}

public partial class TeamListRequest() : Request(enumCmd.teamList);

public partial class TeamListResponse : Response
{
    /// <summary>
    /// Null for a player without a team, so check it before reading members.
    /// </summary>
    public Team? team;
    public ChargedItems[]? chargedItems;
    public TeamMission? teamMission;

    /// <summary>When the player left his last team or was removed from it. 0 = never.</summary>
    public long deportTimestamp;
}

public partial class TeamCreateRequest(
    string name = "",
    bool isPublic = false,
    string country = "",
    int rankLimit = 0,
    int sticker = 0,
    int lang = 0,
    bool useGem = false
) : Request(enumCmd.teamCreate)
{
    public string name = name;
    public bool isPublic = isPublic;
    public string country = country;
    /// <summary>
    /// rankLimit, sticker and lang are ints in a row, so swapped arguments compile without a
    /// warning. Named arguments avoid that.
    /// </summary>
    public int rankLimit = rankLimit;
    public int sticker = sticker;
    public int lang = lang;
    public bool useGem = useGem;
}

public partial class TeamCreateResponse : UserResponse
{
    public Team? team;
    public Item[]? items;
}

public partial class TeamQuitRequest(string tag = "") : Request(enumCmd.teamQuit)
{
    public string tag = tag;
}

public partial class TeamQuitResponse : Response
{
    /// <summary>
    /// This reply derives from Response and not from RewardResponse, so its goods and cards need
    /// handling of their own. TeamDestroyResponse has the same four fields.
    /// </summary>
    public AccumulateItems[]? accumulateItems;
    public Card[]? cards;
    public ChargedItems[]? chargedItems;
    public Goods? goods;
}

public partial class TeamNoticeRequest(string tag = "", string notice = "") : Request(enumCmd.teamNotice)
{
    public string tag = tag;
    public string notice = notice;
}

public partial class TeamNoticeResponse : Response
{
    public string tag = "";
    public string notice = "";
}

public partial class TeamSearchRequest(string search = "", int menu = 0, string country = "", int rank = 0, int lang = 0)
    : Request(enumCmd.teamSearch)
{
    public string search = search;
    public int menu = menu;
    public string country = country;
    public int rank = rank;
    public int lang = lang;
}

public partial class TeamSearchResponse : Response
{
    public Team[]? teams;
}

public partial class TeamJoinRequest(long id = 0, string token = "") : Request(enumCmd.teamJoin)
{
    /// <summary>
    /// This request joins at once and sends the command teamJoin. TeamJoinRequestRequest, with
    /// teamJoinRequest, only asks to be let in.
    /// </summary>
    public long id = id;
    /// <summary>
    /// The token of an invitation, as TeamInviteLinkResponse returns it. Empty when the player
    /// joins without one.
    /// </summary>
    public string token = token;
}

public partial class TeamJoinResponse : Response
{
    public Team? team;
    public int JoinTeamResult;
    /// <summary>
    /// Reads as Exited when nobody set it, because that is the value 0. Look at deportTimestamp
    /// too: with 0 there, the player has never left a team, and this field says nothing.
    /// </summary>
    public enumTeamJoinRejectReason deportType;
    public long deportTimestamp;
}

public partial class TeamJoinRequestRequest(long id = 0) : Request(enumCmd.teamJoinRequest)
{
    public long id = id;
}

public partial class TeamJoinRequestResponse : Response
{
    /// <summary>
    /// Only the name and no Team, since the player isn't a member until somebody accepts him.
    /// </summary>
    public string teamName = "";
    public int JoinTeamResult;
    public enumTeamJoinRejectReason deportType;
    public long deportTimestamp;
}

public partial class TeamKickRequest(string tag = "", long fuid = 0) : Request(enumCmd.teamKick)
{
    public string tag = tag;
    public long fuid = fuid;
}

public partial class TeamKickResponse : Response
{
    public Team? team;
}

public partial class TeamSettingRequest(int sticker = 0, bool isPublic = false, int rankLimit = 0) : Request(enumCmd.teamSetting)
{
    /// <summary>
    /// The three settings are sent together, and there is no value for "unchanged". An argument
    /// left out goes as 0 or false, so pass the current value of a setting that should stay.
    /// </summary>
    public int sticker = sticker;
    public bool isPublic = isPublic;
    public int rankLimit = rankLimit;
}

public partial class TeamSettingReponse : Response
{
    public Team? team;
}

public partial class TeamPromoteRequest(string tag = "", long fuid = 0, int clearance = 0) : Request(enumCmd.teamPromote)
{
    public string tag = tag;
    public long fuid = fuid;
    /// <summary>
    /// The new level as a number, of the same kind as TeamMember.clearance. Left out, it is 0.
    /// </summary>
    public int clearance = clearance;
}

public partial class TeamPromoteResponse : Response
{
    public Team? team;
}

public partial class TeamInfoRequest(string tag = "") : Request(enumCmd.teamInfo)
{
    public string tag = tag;
}

public partial class TeamInfoResponse : Response
{
    public Team? team;
    public bool joinreq;
}

public partial class TeamInviteRequest(string tag = "", long fuid = 0) : Request(enumCmd.teamInvite)
{
    public string tag = tag;
    public long fuid = fuid;
}

public partial class TeamInviteResponse : Response;

public partial class TeamInviteLinkRequest(string tag = "") : Request(enumCmd.teamInviteLink)
{
    public string tag = tag;
}

public partial class TeamInviteLinkResponse : Response
{
    /// <summary>
    /// The team is named by its tag, while TeamJoinRequest needs the numeric id. TeamInfoRequest
    /// takes a tag and its reply holds the Team with that id.
    /// </summary>
    public string tag = "";
    public string token = "";
}

public partial class TeamInviteMassRequest(string tag = "") : Request(enumCmd.teamInviteMass)
{
    public string tag = tag;
}

public partial class TeamInviteMassResponse : Response;

public partial class TeamJoinRequestListRequest() : Request(enumCmd.teamJoinRequestList);

public partial class TeamJoinRequestListResponse : Response
{
    public TeamJoinUser[]? list;
}

public partial class TeamJoinRequestAcceptRequest(long fuid = 0, bool accept = false) : Request(enumCmd.teamJoinRequestAccept)
{
    public long fuid = fuid;
    /// <summary>
    /// One request serves both answers: true lets the player in, false turns him down. False is
    /// also the default, so leaving it out refuses.
    /// </summary>
    public bool accept = accept;
}

public partial class TeamJoinRequestAcceptResponse : Response
{
    /// <summary>
    /// The join requests as a list, so the client can replace the one it shows instead of removing
    /// a single entry.
    /// </summary>
    public TeamJoinUser[]? list;
    public Team? team;
    public int ApproveTeamResult;
}

public partial class TeamJoinMyRequestListRequest() : Request(enumCmd.teamJoinMyRequestList);

public partial class TeamJoinMyRequestListResponse : Response
{
    public TeamJoin[]? list;
}

public partial class TeamDestroyRequest() : Request(enumCmd.teamDestroy);

public partial class TeamDestroyResponse : Response
{
    public AccumulateItems[]? accumulateItems;
    public Card[]? cards;
    public ChargedItems[]? chargedItems;
    public Goods? goods;
}

public partial class TeamJoinRequestCancelRequest(long id = 0) : Request(enumCmd.teamJoinRequestCancel)
{
    public long id = id;
}

public partial class TeamJoinRequestCancelResponse : Response
{
    public TeamJoin[]? list;
}

public partial class TeamCardExchangeRequest(int receiveCardBaseId = 0) : Request(enumCmd.cardExchangeRequest)
{
    public int receiveCardBaseId = receiveCardBaseId;
}

public partial class TeamCardExchangeResponse : Response
{
    public CardExchange? cardExchange;
    public AccumulateItems[]? accumulateItems;
}

public partial class TeamCardExchangeCancelRequest() : Request(enumCmd.cardExchangeCancel);

public partial class TeamCardExchangeCancelResponse : RewardResponse
{
    public CardExchange? cardExchange;
}

public partial class TeamCardExchangeAcceptRequest(long fuid = 0) : Request(enumCmd.cardExchangeAccept)
{
    public long fuid = fuid;
}

public partial class TeamCardExchangeAcceptReseponse : RewardResponse
{
    /// <summary>
    /// A single card next to the inherited cards list; code that reads only the list doesn't see
    /// it.
    /// </summary>
    public Card? giveCard;
    public CardExchange? cardExchange;
}

public partial class TeamCardExchangeCompleteRequest() : Request(enumCmd.cardExchangeComplete);

public partial class TeamCardExchangeCompleteResponse : RewardResponse
{
    public Card? card;
    public CardExchange? cardExchange;
}

public partial class RankerTeamListRequest(int isZone = 0, int isPrev = 0) : Request(enumCmd.rankerteamlist)
{
    public int isZone = isZone;
    public int isPrev = isPrev;
}

public partial class RankerTeamListResponse : Response
{
    /// <summary>
    /// Neither isZone nor isPrev comes back, so a caller that shows several lists has to match this
    /// reply to its request itself.
    /// </summary>
    public int currentRanking;
    public int totalRanking;
    public RankerTeam[]? rankerTeams;
    public RankSeasonSchedule? seasonSchedule;
    public Team? team;
}

public partial class TeamMyClearanceRequest() : Request(enumCmd.teamMyClearance);

public partial class TeamMyClearanceResponse : Response
{
    public int clearance;
}

public partial class TeamNameChangeRequest(string name = "", int priceId = 0, int priceAmount = 0) : Request(enumCmd.teamNameChange)
{
    public string name = name;
    public int priceId = priceId;
    public int priceAmount = priceAmount;
}

public partial class TeamNameChangeResponse : UserResponse
{
    /// <summary>
    /// Declared here because UserResponse has no item list; it lets the client update what it holds
    /// after paying.
    /// </summary>
    public Item[]? items;
    public Team? team;
}

public partial class TeamMissionRewardCheckRequest() : Request(enumCmd.teamMissionRewardCheck);

public partial class TeamMissionRewardCheckResponse : Response
{
    public TeamMission? teamMission;
    public Team? team;
    /// <summary>
    /// This request only tells whether there is a reward; fetching it takes
    /// TeamMissionRewardGetRequest.
    /// </summary>
    public bool teamMissionReward;
}

public partial class TeamMissionRewardGetRequest() : Request(enumCmd.teamMissionRewardGet);

public partial class TeamMissionRewardGetResponse : RewardResponse;

public partial class TeamCardShopListRequest() : Request(enumCmd.teamCardShopList);

public partial class TeamCardShopListResponse : Response
{
    public TeamCardShopGroup? teamCardShop;
}

public partial class TeamCardShopTradeRequest(int slotNo = 0, int cardId = 0) : Request(enumCmd.teamCardShopTrade)
{
    /// <summary>
    /// Slot and card are sent together, with the values of slotNo and id from the same
    /// TeamCardShopCard.
    /// </summary>
    public int slotNo = slotNo;
    public int cardId = cardId;
}

public partial class TeamCardShopTradeResponse : RewardResponse;

public partial class TeamCardExchangeInfoRequest() : Request(enumCmd.cardExchangeInfo);

public partial class TeamCardExchangeInfoResponse : Response
{
    public CardExchange[]? cardExchanges;
}

public partial class TeamBuyPassRewardRequest(long fuid = 0) : Request(enumCmd.teamBuyPassReward)
{
    public long fuid = fuid;
}

public partial class TeamBuyPassRewardResponse : RewardResponse
{
    public TeamLumenPass? lumenPassTeam;
}

/// <summary>
/// The stages of a card exchange in rising order. The numbers are written out because they can be
/// stored or sent as such: new names may be added, but a changed number gives existing data another
/// meaning.
/// </summary>
public enum CardExchangeState
{
    None = 0,
    PROCEED_EXCHANGE = 1,
    DONATED_EXCHANGE = 2,
    COMPLETE_EXCHANGE = 3,
}

/// <summary>How a player has left his last team. It decides how long he has to wait before he can join another one.</summary>
public enum enumTeamJoinRejectReason
{
    /// <summary>
    /// Also the value of a field that was never set, so on its own it doesn't prove that a player
    /// left a team.
    /// </summary>
    Exited = 0,
    Kicked = 1,
}
