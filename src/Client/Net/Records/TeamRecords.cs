/*
 * Covers teams: members, missions, joining, card exchange, the card shop and the ranking of teams.
 * A team is named in two ways, by the number `id` for joining and by the text `tag` for managing
 * it, so a caller needs the right one of the two. A card exchange goes through
 * `CardExchangeState`: one player asks, another accepts with the first one's `fuid`, and the first
 * completes or cancels it. Many answers bring a whole `Team`, which replaces the one the client
 * has. None of these classes checks rights or values.
 */
namespace K.HTTP;

public partial class Team
{
    public string tag = "";
    public string country = "";
    public int rankLimit;
    /// <summary>
    /// Starts as an empty list, so a loop over a new `Team` runs zero times. The arrays in the
    /// answers start as null instead.
    /// </summary>
    public List<TeamMember> members = [];
    public string name = "";
    public long id;
    public int sticker;
    public bool isPublic;
    public string notice = "";
    public long createdTimestamp;
    /// <summary>
    /// A field of its own, not derived from `members`. Code that adds a member to the list has to
    /// change this number too if it is read afterwards.
    /// </summary>
    public int memberCount;
    public int seasonKey;
    public int seasonTeamPoint;
    /// <summary>
    /// The key and the points below belong together, as do the two fields above. When the season
    /// changes, move both or neither.
    /// </summary>
    public int prevSeasonKey;
    public int prevSeasonTeamPoint;
    public bool isDummy;
    public long renameTimestamp;
}

public partial class TeamMember
{
    public string nick = "";
    public string nickTag = "";
    public int lastLoginTimestamp;
    /// <summary>
    /// The value to use where a request asks for a `fuid`, for example to kick or promote this
    /// member.
    /// </summary>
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
    public int contributionPoint;
    /// <summary>
    /// Tells to which season `prevContributionPoint` belongs. Compare it before showing the points,
    /// because they mean nothing without the season.
    /// </summary>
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
    /// The earlier season has one sum. The split by colour and guardian exists just for the season
    /// in `seasonId`.
    /// </summary>
    public int prevTotalCount;
}

public partial class TeamMissionSchedule
{
    public int id;
    /// <summary>
    /// An int, like the end below. A time in seconds since 1970 fits until 2147483647, but one in
    /// milliseconds is already too large.
    /// </summary>
    public int startTimestamp;
    public int endTimestamp;
    public int teamMissionId;
    public int missionType;
    public int teamMissionTierTableGroupId;
}

public partial class TeamLumenPass
{
    public int buyPassRewardSeasonId;
    /// <summary>
    /// Can be null as well as empty. Test for null before searching it for a player.
    /// </summary>
    public long[]? buyPassRewardFuids;
}

public partial class TeamJoin
{
    public int t;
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
    /// A long, while `tag` in `Team` and `TeamJoin` is a string. Don't compare them without a
    /// conversion.
    /// </summary>
    public long tag;
    public int lastHrId;
    public int lastHrSkinId;
    public int lastHrMasteryPoint;
}

public partial class CardExchange
{
    public long uid;
    /// <summary>
    /// The request for an exchange calls its field `receiveCardBaseId`. The names differ, so copy
    /// between them by hand.
    /// </summary>
    public int receiveCardId;
    public int expireTimestamp;
    public int startTimestamp;
    /// <summary>
    /// `None` until set, because an enum field starts at 0. A new `CardExchange` therefore doesn't
    /// look like a running one.
    /// </summary>
    public CardExchangeState state;
    public int ticketId;
}

public partial class TeamCardShopCard
{
    public int count;
    public int id;
    /// <summary>
    /// `TeamCardShopTradeRequest` asks for this number and for the card, so keep the two together
    /// when the list is sorted or filtered.
    /// </summary>
    public int slotNo;
}

public partial class TeamCardShopGroup
{
    public long teamId;
    /// <summary>
    /// One time for the whole group. The cards have no times of their own.
    /// </summary>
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

public partial class TeamListRequest : Request
{
    public TeamListRequest() : base(enumCmd.teamList)
    {
    }
}

public partial class TeamListResponse : Response
{
    public Team? team;
    public ChargedItems[]? chargedItems;
    public TeamMission? teamMission;
}

public partial class TeamCreateRequest : Request
{
    public string name = "";
    public bool isPublic;
    public string country = "";
    public int rankLimit;
    public int sticker;
    public int lang;
    public bool useGem;

    public TeamCreateRequest() : base(enumCmd.teamCreate)
    {
    }

    /// <summary>
    /// `rankLimit`, `sticker` and `lang` are neighbouring ints, so a wrong order compiles. Named
    /// arguments avoid that. The order here differs from `TeamSettingRequest`, where the sticker
    /// comes first.
    /// </summary>
    public TeamCreateRequest(string name, bool isPublic, string country, int rankLimit, int sticker, int lang, bool useGem) : this()
    {
        this.name = name;
        this.isPublic = isPublic;
        this.country = country;
        this.rankLimit = rankLimit;
        this.sticker = sticker;
        this.lang = lang;
        this.useGem = useGem;
    }
}

public partial class TeamCreateResponse : UserResponse
{
    public Team? team;
    /// <summary>
    /// The items stand next to the team because `useGem` lets the player choose how to pay. Both
    /// fields may be null.
    /// </summary>
    public Item[]? items;
}

public partial class TeamQuitRequest : Request
{
    public string tag = "";

    public TeamQuitRequest() : base(enumCmd.teamQuit)
    {
    }

    /// <summary>
    /// Leaving names the team by its tag, while `TeamDestroyRequest` has no argument.
    /// </summary>
    public TeamQuitRequest(string tag) : this()
    {
        this.tag = tag;
    }
}

public partial class TeamQuitResponse : Response
{
    /// <summary>
    /// The same four fields as in `TeamDestroyResponse`, so both ways out of a team can be handled
    /// alike. The classes share just the base `Response`, so a common method has to take the fields
    /// and not the answer.
    /// </summary>
    public AccumulateItems[]? accumulateItems;
    public Card[]? cards;
    public ChargedItems[]? chargedItems;
    public Goods? goods;
}

public partial class TeamNoticeRequest : Request
{
    public string tag = "";
    public string notice = "";

    public TeamNoticeRequest() : base(enumCmd.teamNotice)
    {
    }

    public TeamNoticeRequest(string tag, string notice) : this()
    {
        this.tag = tag;
        this.notice = notice;
    }
}

public partial class TeamNoticeResponse : Response
{
    public string tag = "";
    /// <summary>
    /// Repeats the text, so the caller can show the notice from the answer and not the one that was
    /// typed.
    /// </summary>
    public string notice = "";
}

public partial class TeamSearchRequest : Request
{
    public string search = "";
    public int menu;
    public string country = "";
    public int rank;
    public int lang;

    public TeamSearchRequest() : base(enumCmd.teamSearch)
    {
    }

    /// <summary>
    /// Takes two strings and three ints in mixed order. In ("fox", 0, "", 0, 0) the name is
    /// searched without a country.
    /// </summary>
    public TeamSearchRequest(string search, int menu, string country, int rank, int lang) : this()
    {
        this.search = search;
        this.menu = menu;
        this.country = country;
        this.rank = rank;
        this.lang = lang;
    }
}

public partial class TeamSearchResponse : Response
{
    public Team[]? teams;
}

public partial class TeamJoinRequest : Request
{
    public long id;
    /// <summary>
    /// Stays empty if the player has no invitation. `TeamInviteLinkResponse` has a token of the
    /// same type, but it comes with a tag, whereas this request needs the numeric id.
    /// </summary>
    public string token = "";

    public TeamJoinRequest() : base(enumCmd.teamJoin)
    {
    }

    public TeamJoinRequest(long id, string token) : this()
    {
        this.id = id;
        this.token = token;
    }
}

public partial class TeamJoinResponse : Response
{
    public Team? team;
    public int JoinTeamResult;
    /// <summary>
    /// Starts as `Exited`, because that has the value 0. Read it together with the result and the
    /// time, since `Exited` alone can also mean that nothing was set.
    /// </summary>
    public enumTeamJoinRejectReason deportType;
    public long deportTimestamp;
}

public partial class TeamJoinRequestRequest : Request
{
    public long id;

    /// <summary>
    /// The name has `Request` twice on purpose of meaning: the player asks to be let in.
    /// `TeamJoinRequest` is the other command, which carries a token.
    /// </summary>
    public TeamJoinRequestRequest() : base(enumCmd.teamJoinRequest)
    {
    }

    public TeamJoinRequestRequest(long id) : this()
    {
        this.id = id;
    }
}

public partial class TeamJoinRequestResponse : Response
{
    /// <summary>
    /// Just the name of the team. `TeamJoinResponse` has the whole `Team` in its place, so don't
    /// expect members here.
    /// </summary>
    public string teamName = "";
    public int JoinTeamResult;
    public enumTeamJoinRejectReason deportType;
    public long deportTimestamp;
}

public partial class TeamKickRequest : Request
{
    public string tag = "";
    public long fuid;

    public TeamKickRequest() : base(enumCmd.teamKick)
    {
    }

    /// <summary>
    /// The team comes first, then the member. The types differ, so swapped arguments don't compile.
    /// </summary>
    public TeamKickRequest(string tag, long fuid) : this()
    {
        this.tag = tag;
        this.fuid = fuid;
    }
}

public partial class TeamKickResponse : Response
{
    public Team? team;
}

public partial class TeamSettingRequest : Request
{
    public int sticker;
    public bool isPublic;
    public int rankLimit;

    public TeamSettingRequest() : base(enumCmd.teamSetting)
    {
    }

    /// <summary>
    /// Has no name, country or notice. The notice and the name have requests of their own.
    /// </summary>
    public TeamSettingRequest(int sticker, bool isPublic, int rankLimit) : this()
    {
        this.sticker = sticker;
        this.isPublic = isPublic;
        this.rankLimit = rankLimit;
    }
}

public partial class TeamSettingReponse : Response
{
    public Team? team;
}

public partial class TeamPromoteRequest : Request
{
    public string tag = "";
    public long fuid;
    /// <summary>
    /// An int, as in `TeamMember` and `TeamMyClearanceResponse`, so a value from there can be
    /// compared with this one directly.
    /// </summary>
    public int clearance;

    public TeamPromoteRequest() : base(enumCmd.teamPromote)
    {
    }

    public TeamPromoteRequest(string tag, long fuid, int clearance) : this()
    {
        this.tag = tag;
        this.fuid = fuid;
        this.clearance = clearance;
    }
}

public partial class TeamPromoteResponse : Response
{
    public Team? team;
}

public partial class TeamInfoRequest : Request
{
    public string tag = "";

    public TeamInfoRequest() : base(enumCmd.teamInfo)
    {
    }

    public TeamInfoRequest(string tag) : this()
    {
        this.tag = tag;
    }
}

public partial class TeamInfoResponse : Response
{
    public Team? team;
    /// <summary>
    /// Belongs to the player who asks and not to the team, which is why it isn't a field of `Team`.
    /// </summary>
    public bool joinreq;
}

public partial class TeamInviteRequest : Request
{
    public string tag = "";
    public long fuid;

    public TeamInviteRequest() : base(enumCmd.teamInvite)
    {
    }

    /// <summary>
    /// Invites one player by his `fuid`. `TeamInviteMassRequest` has just the tag, and
    /// `TeamInviteLinkRequest` gets a token that can be passed on.
    /// </summary>
    public TeamInviteRequest(string tag, long fuid) : this()
    {
        this.tag = tag;
        this.fuid = fuid;
    }
}

public partial class TeamInviteResponse : Response
{
}

public partial class TeamInviteLinkRequest : Request
{
    public string tag = "";

    public TeamInviteLinkRequest() : base(enumCmd.teamInviteLink)
    {
    }

    public TeamInviteLinkRequest(string tag) : this()
    {
        this.tag = tag;
    }
}

public partial class TeamInviteLinkResponse : Response
{
    public string tag = "";
    public string token = "";
}

public partial class TeamInviteMassRequest : Request
{
    public string tag = "";

    public TeamInviteMassRequest() : base(enumCmd.teamInviteMass)
    {
    }

    public TeamInviteMassRequest(string tag) : this()
    {
        this.tag = tag;
    }
}

public partial class TeamInviteMassResponse : Response
{
}

public partial class TeamJoinRequestListRequest : Request
{
    public TeamJoinRequestListRequest() : base(enumCmd.teamJoinRequestList)
    {
    }
}

public partial class TeamJoinRequestListResponse : Response
{
    /// <summary>
    /// The players who want to join this team. The answer to `TeamJoinMyRequestListRequest` also
    /// has a field `list`, but that one holds teams.
    /// </summary>
    public TeamJoinUser[]? list;
}

public partial class TeamJoinRequestAcceptRequest : Request
{
    public long fuid;
    /// <summary>
    /// False unless set, so the parameterless constructor alone never makes an acceptance.
    /// </summary>
    public bool accept;

    public TeamJoinRequestAcceptRequest() : base(enumCmd.teamJoinRequestAccept)
    {
    }

    public TeamJoinRequestAcceptRequest(long fuid, bool accept) : this()
    {
        this.fuid = fuid;
        this.accept = accept;
    }
}

public partial class TeamJoinRequestAcceptResponse : Response
{
    /// <summary>
    /// The list and the team come together, because an accepted player moves from one to the other.
    /// Update both from the same answer, or he is shown twice or not at all.
    /// </summary>
    public TeamJoinUser[]? list;
    public Team? team;
    public int ApproveTeamResult;
}

public partial class TeamJoinMyRequestListRequest : Request
{
    public TeamJoinMyRequestListRequest() : base(enumCmd.teamJoinMyRequestList)
    {
    }
}

public partial class TeamJoinMyRequestListResponse : Response
{
    /// <summary>
    /// The teams that the player has asked, as `TeamJoin` and not as `Team`. They have `memcnt` but
    /// no list of members.
    /// </summary>
    public TeamJoin[]? list;
}

public partial class TeamDestroyRequest : Request
{
    public TeamDestroyRequest() : base(enumCmd.teamDestroy)
    {
    }
}

public partial class TeamDestroyResponse : Response
{
    public AccumulateItems[]? accumulateItems;
    public Card[]? cards;
    public ChargedItems[]? chargedItems;
    public Goods? goods;
}

public partial class TeamJoinRequestCancelRequest : Request
{
    public long id;

    public TeamJoinRequestCancelRequest() : base(enumCmd.teamJoinRequestCancel)
    {
    }

    /// <summary>
    /// Expects the numeric id, as `TeamJoinRequestRequest` does, and not the tag.
    /// </summary>
    public TeamJoinRequestCancelRequest(long id) : this()
    {
        this.id = id;
    }
}

public partial class TeamJoinRequestCancelResponse : Response
{
    /// <summary>
    /// Replaces the list from `TeamJoinMyRequestListResponse`, whose field has the same type.
    /// </summary>
    public TeamJoin[]? list;
}

public partial class TeamCardExchangeRequest : Request
{
    public int receiveCardBaseId;

    /// <summary>
    /// The commands of the exchange don't begin with `team`, although the classes do. Search for
    /// `cardExchange` to find them.
    /// </summary>
    public TeamCardExchangeRequest() : base(enumCmd.cardExchangeRequest)
    {
    }

    public TeamCardExchangeRequest(int receiveCardBaseId) : this()
    {
        this.receiveCardBaseId = receiveCardBaseId;
    }
}

public partial class TeamCardExchangeResponse : Response
{
    public CardExchange? cardExchange;
    public AccumulateItems[]? accumulateItems;
}

public partial class TeamCardExchangeCancelRequest : Request
{
    /// <summary>
    /// Needs no argument, so there is no way to say which exchange is meant. Completing works
    /// likewise, and just accepting names another player.
    /// </summary>
    public TeamCardExchangeCancelRequest() : base(enumCmd.cardExchangeCancel)
    {
    }
}

public partial class TeamCardExchangeCancelResponse : RewardResponse
{
    public CardExchange? cardExchange;
}

public partial class TeamCardExchangeAcceptRequest : Request
{
    public long fuid;

    public TeamCardExchangeAcceptRequest() : base(enumCmd.cardExchangeAccept)
    {
    }

    /// <summary>
    /// Takes the player who asked for the card, which is `uid` in his `CardExchange`.
    /// </summary>
    public TeamCardExchangeAcceptRequest(long fuid) : this()
    {
        this.fuid = fuid;
    }
}

public partial class TeamCardExchangeAcceptReseponse : RewardResponse
{
    /// <summary>
    /// The card that was given away, next to the exchange with its new state. The reward itself
    /// belongs to the base class.
    /// </summary>
    public Card? giveCard;
    public CardExchange? cardExchange;
}

public partial class TeamCardExchangeCompleteRequest : Request
{
    public TeamCardExchangeCompleteRequest() : base(enumCmd.cardExchangeComplete)
    {
    }
}

public partial class TeamCardExchangeCompleteResponse : RewardResponse
{
    public Card? card;
    public CardExchange? cardExchange;
}

public partial class RankerTeamListRequest : Request
{
    public int isZone;
    public int isPrev;

    public RankerTeamListRequest() : base(enumCmd.rankerteamlist)
    {
    }

    public RankerTeamListRequest(int isZone, int isPrev) : this()
    {
        this.isZone = isZone;
        this.isPrev = isPrev;
    }
}

public partial class RankerTeamListResponse : Response
{
    public int currentRanking;
    public int totalRanking;
    public RankerTeam[]? rankerTeams;
    /// <summary>
    /// The same class as in the rankings of players, so the season can be shown by the same code.
    /// </summary>
    public RankSeasonSchedule? seasonSchedule;
    public Team? team;
}

public partial class TeamMyClearanceRequest : Request
{
    public TeamMyClearanceRequest() : base(enumCmd.teamMyClearance)
    {
    }
}

public partial class TeamMyClearanceResponse : Response
{
    public int clearance;
}

public partial class TeamNameChangeRequest : Request
{
    public string name = "";
    public int priceId;
    public int priceAmount;

    public TeamNameChangeRequest() : base(enumCmd.teamNameChange)
    {
    }

    /// <summary>
    /// The new name comes before the price. Id and amount are both ints, so keep them in this
    /// order.
    /// </summary>
    public TeamNameChangeRequest(string name, int priceId, int priceAmount) : this()
    {
        this.name = name;
        this.priceId = priceId;
        this.priceAmount = priceAmount;
    }
}

public partial class TeamNameChangeResponse : UserResponse
{
    public Item[]? items;
    public Team? team;
}

public partial class TeamMissionRewardCheckRequest : Request
{
    public TeamMissionRewardCheckRequest() : base(enumCmd.teamMissionRewardCheck)
    {
    }
}

public partial class TeamMissionRewardCheckResponse : Response
{
    public TeamMission? teamMission;
    public Team? team;
    /// <summary>
    /// A bool that can be read without claiming anything. The claim is the separate
    /// `TeamMissionRewardGetRequest`, whose answer is a `RewardResponse`.
    /// </summary>
    public bool teamMissionReward;
}

public partial class TeamMissionRewardGetRequest : Request
{
    public TeamMissionRewardGetRequest() : base(enumCmd.teamMissionRewardGet)
    {
    }
}

public partial class TeamMissionRewardGetResponse : RewardResponse
{
}

public partial class TeamCardShopListRequest : Request
{
    public TeamCardShopListRequest() : base(enumCmd.teamCardShopList)
    {
    }
}

public partial class TeamCardShopListResponse : Response
{
    public TeamCardShopGroup? teamCardShop;
}

public partial class TeamCardShopTradeRequest : Request
{
    public int slotNo;
    public int cardId;

    public TeamCardShopTradeRequest() : base(enumCmd.teamCardShopTrade)
    {
    }

    /// <summary>
    /// Slot and card are both ints, and the slot comes first. For card 501 in slot 3 write (3,
    /// 501).
    /// </summary>
    public TeamCardShopTradeRequest(int slotNo, int cardId) : this()
    {
        this.slotNo = slotNo;
        this.cardId = cardId;
    }
}

public partial class TeamCardShopTradeResponse : RewardResponse
{
}

public partial class TeamCardExchangeInfoRequest : Request
{
    public TeamCardExchangeInfoRequest() : base(enumCmd.cardExchangeInfo)
    {
    }
}

public partial class TeamCardExchangeInfoResponse : Response
{
    /// <summary>
    /// An array, where the other answers about an exchange hold one. It can be null, so test it
    /// before searching it for a player's `uid`.
    /// </summary>
    public CardExchange[]? cardExchanges;
}

public partial class TeamBuyPassRewardRequest : Request
{
    public long fuid;

    public TeamBuyPassRewardRequest() : base(enumCmd.teamBuyPassReward)
    {
    }

    public TeamBuyPassRewardRequest(long fuid) : this()
    {
        this.fuid = fuid;
    }
}

public partial class TeamBuyPassRewardResponse : RewardResponse
{
    /// <summary>
    /// The words are in another order than in its class `TeamLumenPass`. Its `buyPassRewardFuids`
    /// can be null even if this is not.
    /// </summary>
    public TeamLumenPass? lumenPassTeam;
}

/// <summary>
/// The numbers are fixed by hand and rise from request to donation to completion. Keep them when
/// adding a state, because a stored or received number would otherwise get another meaning.
/// </summary>
public enum CardExchangeState
{
    None = 0,
    PROCEED_EXCHANGE = 1,
    DONATED_EXCHANGE = 2,
    COMPLETE_EXCHANGE = 3,
}

/// <summary>Why a player no longer belongs to his last team.</summary>
public enum enumTeamJoinRejectReason
{
    Exited = 0,
    Kicked = 1,
}
