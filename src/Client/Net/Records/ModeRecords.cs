/*
 * Covers the game modes, the rankings and the rewards for rank and matches. A request sets its
 * command in the parameterless constructor, and the one with values builds on it. The base class
 * of a response shows its kind: a claimed reward comes as a `RewardResponse`, while joining a mode
 * or resetting the match rewards comes as a `UserResponse`. Several answers also carry `PvpInfo`
 * or `RankSeasonSchedule`, which can be null, so the caller replaces its own state only with what
 * is there.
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
    public string nick = "";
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
    /// <summary>
    /// The only name here with an underscore in front. It stands beside the season keys, so an
    /// answer with this schedule also brings a time.
    /// </summary>
    public long _serverTime;
}

public partial class MatchRewardData
{
    public int id;
    public int point;
    public int boxGroupId;
    /// <summary>
    /// The spelling is part of the name, so a search for `passBonus` misses it. That name belongs
    /// to a field of `MatchRewardGetResponse`, which is a `Goods` and not an int.
    /// </summary>
    public int passBouns;
    public int range;
}

public partial class ModeListRequest : Request
{
    public ModeListRequest() : base(enumCmd.modeList)
    {
    }
}

public partial class ModeListResponse : Response
{
    public ModeInfo[]? modeList;
}

public partial class ModeJoinRequest : Request
{
    public int seasonId;
    public int priceId;
    public int priceAmount;

    public ModeJoinRequest() : base(enumCmd.modeJoin)
    {
    }

    /// <summary>
    /// Three ints in a row, so a wrong order still compiles. With (7, 2, 100) the season is 7, the
    /// price has the id 2, and the amount is 100.
    /// </summary>
    public ModeJoinRequest(int seasonId, int priceId, int priceAmount) : this()
    {
        this.seasonId = seasonId;
        this.priceId = priceId;
        this.priceAmount = priceAmount;
    }
}

public partial class ModeJoinResponse : UserResponse
{
    public Modes[]? modes;
    public Item[]? items;
    /// <summary>
    /// An array of `Card`, while `GameStartResponse` and `SaveModeDeckResponse` have
    /// `SimpleDeckSlot` under the same name. Code for one doesn't fit the other.
    /// </summary>
    public Card[]? modeDeckPool;
    public ModeDeck[]? modeDecks;
}

public partial class ModeWinRewardRequest : Request
{
    public ModeWinRewardRequest() : base(enumCmd.modeWinReward)
    {
    }
}

public partial class ModeWinRewardResponse : RewardResponse
{
    public Modes[]? modes;
}

public partial class ModeReward : Request
{
    /// <summary>
    /// A request, although the name doesn't say so. Its answer is `ModeRewardResponse`.
    /// </summary>
    public ModeReward() : base(enumCmd.modeReward)
    {
    }
}

public partial class ModeRewardResponse : RewardResponse
{
    public Modes[]? modes;
}

public partial class RankerListRequest : Request
{
    /// <summary>
    /// An int, not a bool, and so is `isPrev`. C# doesn't convert a bool by itself, so the caller
    /// has to write a number.
    /// </summary>
    public int isZone;
    public int isPrev;

    public RankerListRequest() : base(enumCmd.rankerList)
    {
    }

    /// <summary>
    /// The zone comes before the season choice, as in `RankerHrListRequest` and
    /// `RankerTeamListRequest`. Keep that order, because swapped ints compile.
    /// </summary>
    public RankerListRequest(int isZone, int isPrev) : this()
    {
        this.isZone = isZone;
        this.isPrev = isPrev;
    }
}

public partial class RankerListResponse : Response
{
    public int isZone;
    public int totalRanking;
    public int currentRanking;
    public PvpInfo? pvp;
    public RankInfo[]? rankers;
    public bool newSeason;
    public RankSeasonSchedule? seasonSchedule;
    /// <summary>
    /// An int, unlike `newSeason` above, so it must be compared with a number.
    /// </summary>
    public int isReward;
}

public partial class RankerRankRequest : Request
{
    public int isPrev;

    public RankerRankRequest() : base(enumCmd.rankerRank)
    {
    }

    public RankerRankRequest(int isPrev) : this()
    {
        this.isPrev = isPrev;
    }
}

public partial class RankerRankResponse : Response
{
    /// <summary>
    /// The same three fields as in `RankerListResponse`, but without the list of players. That
    /// suffices where just the player's own place is shown.
    /// </summary>
    public int totalRanking;
    public int currentRanking;
    public PvpInfo? pvp;
}

public partial class RankerRewardRequest : Request
{
    public RankerRewardRequest() : base(enumCmd.rankerReward)
    {
    }
}

public partial class RankerRewardResponse : RewardResponse
{
    public bool newSeason;
    public RankSeasonSchedule? seasonSchedule;
    public PvpInfo? pvp;
}

public partial class RankerHrListRequest : Request
{
    public int isZone;
    public int isPrev;
    public int hrId;

    public RankerHrListRequest() : base(enumCmd.rankerHrList)
    {
    }

    public RankerHrListRequest(int isZone, int isPrev, int hrId) : this()
    {
        this.isZone = isZone;
        this.isPrev = isPrev;
        this.hrId = hrId;
    }
}

public partial class RankerHrListResponse : Response
{
    /// <summary>
    /// Has no totals and no place of the player himself, unlike `RankerListResponse`.
    /// </summary>
    public RankInfo[]? rankers;
}

public partial class RankPointRewardRequest : Request
{
    public RankPointRewardRequest() : base(enumCmd.rankpointrewardget)
    {
    }
}

public partial class RankPointRewardGetResponse : RewardResponse
{
    public PvpInfo? pvp;
}

public partial class MatchRewardGetRequest : Request
{
    public MatchRewardGetRequest() : base(enumCmd.matchRewardGet)
    {
    }
}

public partial class MatchRewardGetResponse : RewardResponse
{
    public Goods? passBonus;
    public PvpInfo? pvp;
}

public partial class MatchRewardResetRequest : Request
{
    /// <summary>
    /// An int that the caller sets itself. Left alone it is 0, and the price fields are sent beside
    /// it in either case.
    /// </summary>
    public int freeReset;
    public int priceId;
    public int priceAmount;

    public MatchRewardResetRequest() : base(enumCmd.matchRewardReset)
    {
    }

    public MatchRewardResetRequest(int freeReset, int priceId, int priceAmount) : this()
    {
        this.freeReset = freeReset;
        this.priceId = priceId;
        this.priceAmount = priceAmount;
    }
}

public partial class MatchRewardResetResponse : UserResponse
{
    public PvpInfo? pvp;
    public Item[]? items;
    public ChargedItems[]? chargedItems;
    /// <summary>
    /// Holds the list after the reset, next to the items. It may be null, so don't clear the old
    /// list before testing it.
    /// </summary>
    public MatchRewardData[]? matchRewardList;
}

public partial class TitleRewardGetRequest : Request
{
    public TitleRewardGetRequest() : base(enumCmd.titleRewardGet)
    {
    }
}

public partial class TitleRewardGetResponse : RewardResponse
{
    public PvpInfo? pvp;
}
