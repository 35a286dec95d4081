/*
 * Carries the requests and replies for game modes, ranking lists and the rewards tied to them,
 * plus the row types these replies hold. A request passes its command to Request and copies its
 * constructor arguments into fields; these copies are made before the Request constructor runs.
 * Replies that hand out rewards build on RewardResponse. ModeJoinResponse and
 * MatchRewardResetResponse build on UserResponse, which has no item lists, and so declare their
 * own. ModeReward is a request as well, and ModeRewardResponse belongs to it.
 */
namespace K.HTTP;

public partial class ModeInfo
{
    public int seasonId;
    public int eventId;
    public long reservation;
    public long close;
    public long open;
    public int gameRule;
}

public partial class Modes
{
    public int id;
    public int joinCnt;
    public int winReward;
    public int lose;
    public long rewardTimestamp;
    public long lastJoinTimestamp;
    public int winRewardMax;
    public int win;
    public int elo;
}

public partial class RankInfo
{
    /// <summary>The lowest user id of a real player. Lower ones belong to AI players.</summary>
    public const long FirstPerson = 100001;

    public string nick = "";
    /// <summary>
    /// Compare with FirstPerson to tell people from AI players: 100000 is still an AI player,
    /// 100001 is the first real one.
    /// </summary>
    public long uid;
    public int tier;
    public int hrId;
    public int hrSkinId;
    public int rank;
    public string tag = "";
    public int point;
    public string teamName = "";
    public int seasonTopRank;
    public int seasonTopPoint;
    public int iconId;
    public int hrMasteryPoint;
    public int win;
    public int grade;
}

public partial class RankSeasonSchedule
{
    public int prevSeasonKey;
    public int curSeasonKey;
    public int nextSeasonKey;
    public long _serverTime;
}

public partial class ModeListRequest() : Request(enumCmd.modeList);

public partial class ModeListResponse : Response
{
    public ModeInfo[]? modeList;
}

public partial class ModeJoinRequest(int seasonId = 0, int priceId = 0, int priceAmount = 0) : Request(enumCmd.modeJoin)
{
    public int seasonId = seasonId;
    public int priceId = priceId;
    public int priceAmount = priceAmount;
}

public partial class ModeJoinResponse : UserResponse
{
    public Modes[]? modes;
    public Item[]? items;
    public Card[]? modeDeckPool;
    public ModeDeck[]? modeDecks;
}

public partial class ModeWinRewardRequest() : Request(enumCmd.modeWinReward);

public partial class ModeWinRewardResponse : RewardResponse
{
    public Modes[]? modes;
}

public partial class ModeReward() : Request(enumCmd.modeReward);

public partial class ModeRewardResponse : RewardResponse
{
    public Modes[]? modes;
}

public partial class RankerListRequest(int isZone = 0, int isPrev = 0) : Request(enumCmd.rankerList)
{
    /// <summary>
    /// A number, not a bool, so a caller with a bool has to convert it. Left out, it is sent as 0.
    /// </summary>
    public int isZone = isZone;
    public int isPrev = isPrev;
}

public partial class RankerListResponse : Response
{
    /// <summary>
    /// The reply has a field for isZone but none for isPrev. A caller that asks for both seasons
    /// has to remember which request this reply answers.
    /// </summary>
    public int isZone;
    public int totalRanking;
    public int currentRanking;
    public PvpInfo? pvp;
    public RankInfo[]? rankers;
    public bool newSeason;
    public RankSeasonSchedule? seasonSchedule;
    public int isReward;
}

public partial class RankerRankRequest(int isPrev = 0) : Request(enumCmd.rankerRank)
{
    public int isPrev = isPrev;
}

public partial class RankerRankResponse : Response
{
    public int totalRanking;
    public int currentRanking;
    public PvpInfo? pvp;
}

public partial class RankerRewardRequest() : Request(enumCmd.rankerReward);

public partial class RankerRewardResponse : RewardResponse
{
    public bool newSeason;
    public RankSeasonSchedule? seasonSchedule;
    public PvpInfo? pvp;
}

public partial class RankerHrListRequest(int isZone = 0, int isPrev = 0, int hrId = 0) : Request(enumCmd.rankerHrList)
{
    public int isZone = isZone;
    public int isPrev = isPrev;
    public int hrId = hrId;
}

public partial class RankerHrListResponse : Response
{
    /// <summary>
    /// Only the rows come back, without isZone, isPrev or hrId, so the caller has to keep these
    /// from its request.
    /// </summary>
    public RankInfo[]? rankers;
}

public partial class RankPointRewardRequest() : Request(enumCmd.rankpointrewardget);

public partial class RankPointRewardGetResponse : RewardResponse
{
    public PvpInfo? pvp;
}

public partial class MatchRewardGetRequest() : Request(enumCmd.matchRewardGet);

public partial class MatchRewardGetResponse : RewardResponse
{
    /// <summary>
    /// Separate from the inherited goods and goodsList. Code that shows only those two leaves this
    /// bonus out. Null if there is none.
    /// </summary>
    public Goods? passBonus;
    public PvpInfo? pvp;
}

public partial class MatchRewardResetRequest(int freeReset = 0, int priceId = 0, int priceAmount = 0) : Request(enumCmd.matchRewardReset)
{
    public int freeReset = freeReset;
    public int priceId = priceId;
    public int priceAmount = priceAmount;
}

public partial class MatchRewardResetResponse : UserResponse
{
    public PvpInfo? pvp;
    public Item[]? items;
    public ChargedItems[]? chargedItems;
    public MatchRewardData[]? matchRewardList;
}

public partial class TitleRewardGetRequest() : Request(enumCmd.titleRewardGet);

public partial class TitleRewardGetResponse : RewardResponse
{
    public PvpInfo? pvp;
}
