/*
 * Holds the player's data as replies carry it, and the base classes from which many other replies
 * are built. Response leads to UserResponse, which adds no fields, then to RewardResponse with the
 * lists that a reward can change, and from there to BaseEndResponse for a finished battle. A reply
 * that derives from RewardResponse can therefore be handled by one piece of code, whatever the
 * request was. Arrays and nested objects start as null, while strings start empty, so a reader has
 * to check the former before using them.
 */
namespace K.HTTP;

public partial class User
{
    public long uid;
    public string nick = "";
    public string nickTag = "";
    public int deckNo;
    public Tutorial[]? tutorials;
    public int modeSeasonId;
    public long lastLoginTimestamp;
    public int hrCount;
    public int cardCount;
    public int iconId;
    public int winByDesTower;
    public int winFromArena;
    public int totalModeWinCount;
    /// <summary>
    /// Starts at 7, so a User whose data leaves this field out has 7 slots and not 0.
    /// </summary>
    public int deckSlots = 7;
    public long lastShopDailyRefreshTimestamp;
    public long nextShopDailyRefreshTimestamp;
    public int shopDailyResetCount;
    public int nextCardRequestTime;
    /// <summary>
    /// Counted apart from gemPaid; code that needs the whole balance has to add the two.
    /// </summary>
    public int gemFree;
    public int gemPaid;
}

public partial class Tutorial
{
    public int id;
    public bool isSkip;
}

public partial class PvpInfo
{
    public int rewardWins;
    public int rewardOpens;
    public int rewardResets;
    public int totalPlayCount;
    public int totalWinCount;
    public int totalLoseCount;
    public int topPoint;
    public int topRank;
    public int topRanking;
    public int seasonKey;
    public int seasonRegion;
    public int seasonPlayCount;
    public int seasonPoint;
    public int seasonRank;
    public int seasonTopPoint;
    public int seasonTopRank;
    public int seasonWinCount;
    public int seasonLoseCount;
    public int seasonTier;
    public int seasonRewardKey;
    /// <summary>
    /// From here to prevSeasonTier the fields repeat values of the season before. The two sets
    /// don't match one to one: prevSeasonHrId has no seasonHrId, and the win and lose counts exist
    /// only for the current season.
    /// </summary>
    public int prevSeasonKey;
    public int prevSeasonRegion;
    public int prevSeasonPlayCount;
    public int prevSeasonPoint;
    public int prevSeasonRank;
    public int prevSeasonTopPoint;
    public int prevSeasonTopRank;
    public int prevSeasonHrId;
    public int prevSeasonTier;
    public int mental;
    public int lastRankPointReward;
    public int judgeScore;
    public int titleReward;
    public int rewardPaidResetCount;
    public long rewardPaidResetTimestamp;
    public int lastUpdateSeasonKey;
}

public partial class Event
{
    public int sn;
    public int mailId;
    public long startTimestamp;
    public long endTimestamp;
    /// <summary>
    /// A plain int, while Messages and Reward use K.Logic.REWARD_TYPE. Comparing the two needs a
    /// cast.
    /// </summary>
    public int rewardType;
    public int rewardValue;
    public int rewardCount;
    public int targetType;
    public int targetCond;
    public int eventType;
    public int eventValue;
}

public partial class LumenPass
{
    public int joinSeasonId;
    public int buyPassSeasonId;
    public int freeReward;
    public int lumenReward;
    public int bonusReward;
    public int prevJoinSeasonId;
    public int prevPassPoint;
    public int prevBuyPass;
    public int prevFreeReward;
    public int prevLumenReward;
    public int prevBonusReward;
    public int dailyPassPoint;
    public int dailyEventPassPoint;
    public long dailyPassPointTimestamp;
}

public partial class Item
{
    public int count;
    public int itemId;
}

public partial class ChargedItems
{
    public int count;
    public int chargerId;
    public long chargeTimestamp;
}

public partial class AccumulateItems
{
    public int count;
    public int id;
}

public partial class Card : K.NetworkPackets.SimpleDeckSlot
{
    public int count;
    public int winCount;
    public int skinId;
    public int rewardWins;
    public int rewardOpens;
    public int masteryPoint;

    /// <summary>A value of <see cref="CardDataState"/>.</summary>
    public int state;
}

public partial class Skin
{
    public int skinId;
    public int canEquipCardBaseId;

    /// <summary>A value of <see cref="CardDataState"/>.</summary>
    public int state;
}

public partial class PlayerIcon
{
    public int id;

    /// <summary>A value of <see cref="PlayerIconDataState"/>.</summary>
    public int state;
}

public partial class Emoticon
{
    public int emoticonId;
    public int index;

    /// <summary>A value of <see cref="EmoticonDataState"/>.</summary>
    public int state;
    public int SortId;
}

public partial class Quest
{
    public int slotNo;
    public int id;
    public int count;
    public int index;
    public bool received;
    public int week;
    public long timestamp;
}

public partial class Messages
{
    public long sn;
    public long keepTimestamp;
    public K.Logic.REWARD_TYPE rewardType;
    public int rewardId;
    public int rewardQty;
    public int mailId;
}

public partial class Reward
{
    public K.Logic.REWARD_TYPE type;
    public int id;
    public int amount;
    public int receive;
    /// <summary>
    /// A second type, id and amount in the same form as the first three. As an enum it can't be
    /// null, so an unset one reads as the value 0.
    /// </summary>
    public K.Logic.REWARD_TYPE addType;
    public int addId;
    public int addAmount;
    public bool checkAlreadyOwn;
    public bool isNew;
    /// <summary>
    /// Written mailid here but mailId in IGoods and Messages. A serializer that respects case
    /// treats these as different names, so renaming one changes the data.
    /// </summary>
    public int mailid;
}

public partial class TcpServer
{
    public int port;
    public string host = "";
    public string name = "";
    public string region = "";
    public int serverId;
}

public partial class BlockInfo
{
    public int blockExpireTime;
    public int blockMsgNo;
}

public partial class ServerNoticeInfo
{
    public int sn;
    public int id;
    public long startTimestamp;
    public long endTimestamp;
    public long textGuideTimestamp;
    /// <summary>
    /// A number, in spite of its name; it can't hold the text itself.
    /// </summary>
    public long textValue;
}

public partial class UserResponse : Response;

public partial class RewardResponse : UserResponse
{
    public Item[]? items;
    public Card[]? cards;
    public ChargedItems[]? chargedItems;
    public Emoticon[]? emoticons;
    public Skin[]? skins;
    public PlayerIcon[]? icons;
    public AccumulateItems[]? accumulateItems;
    /// <summary>
    /// Can be nested: a Goods holds Goods2, these hold Goods3 and these Goods4, which has no pack.
    /// A reader has to follow p downwards until it is null, so at most three levels below this one.
    /// An empty pack gives an empty list and not null, and so still counts as a package.
    /// </summary>
    public Goods? goods;
    public Goods[]? goodsList;
    public Quest[]? quests;
    public Messages[]? messages;

    /// <summary>Decks that the player got together with a Herald, and those whose Herald wears a new skin.</summary>
    public SimpleDeck[]? decks;
}

public partial class SequenceResponse : UserResponse;

public partial class BaseEndResponse : RewardResponse
{
    public PvpInfo? pvp;
    public ReplayHeader? replayHeader;
    /// <summary>
    /// Null unless it was set, so code that updates its stored pass after a battle has to keep the
    /// old one in that case.
    /// </summary>
    public LumenPass? lumenPass;
    public int prevRanking;
    public int newRanking;
    public int teamMissionType;
    public int teamMissionAddPoint;
    public bool eventChanged;
    public Event[]? eventList;
    public int eventSparkBonusRate;
    public int eventSparkDailyMaxUp;
    public int losePointCorrectionPercent;
}

public partial class BaseEndRequest : Request
{
    public K.NetworkPackets.CardUseCount[]? cardUseCount;
    public int replayListStartTimestamp;

    /// <summary>
    /// Protected, so that only derived requests can be created, each with its own command.
    /// </summary>
    protected BaseEndRequest(enumCmd command)
        : base(command) { }
}
