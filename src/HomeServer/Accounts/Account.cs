using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>All that one player owns, as it is stored. A field that older versions lacked keeps what stands here.</summary>
public sealed class Account
{
    /// <summary>The publisher platform's id of the player: the only thing by which he is known.</summary>
    public string pid = "";

    public User user = new();
    public PvpInfo pvp = new();
    public List<Item> items = [];
    public List<ChargedItems> chargedItems = [];
    public List<AccumulateItems> accumulateItems = [];
    public List<Card> cards = [];
    public List<Skin> skins = [];
    public List<PlayerIcon> icons = [];
    public List<Emoticon> emoticons = [];
    public List<Emoticon> emoticonSlot = [];
    public List<SimpleDeck> decks = [];
    public List<Modes> modes = [];
    public List<ModeDeck> modeDecks = [];

    /// <summary>The last run whose arena was closed for so long that its prize came by mail.</summary>
    public EndedRun? endedRun;

    /// <summary>The cards of a sealed run.</summary>
    public List<Card> modePool = [];
    public List<ContentProduce> progress = [];
    public List<Tutorial> tutorials = [];
    public List<CardTraining> training = [];
    public List<ShopPackages> bought = [];
    public List<ShopDaily> shopOfTheDay = [];
    public List<Quest> quests = [];
    public List<LumenPassResets> questResets = [];
    public LumenPass pass = new();
    public Attendance attendance = new();

    /// <summary>The second calendar of gifts, and how far he came in earlier ones.</summary>
    public EventAttendance welcome = new();
    public List<EventAttendance> calendars = [];
    public List<Messages> mail = [];
    public long lastLetter;

    /// <summary>What the house has written to him, see <see cref="Letters"/>.</summary>
    public List<long> letters = [];

    /// <summary>The day of the last letter for having been here so long.</summary>
    public long lastAnniversary;

    /// <summary>Those whose gift he has had.</summary>
    public List<int> coupons = [];

    /// <summary>With which he looked for his last match: against a friend it may be another than his current one.</summary>
    public int matchDeck = -1;
    public int lostInARow;

    /// <summary>By so many percent his Herald has softened the last defeat.</summary>
    public int lossSoftened;
    public int arenasCleared;
    public List<Order> orders = [];

    /// <summary>The day on which daily things were last dealt, and on how many days in a row the player has come.</summary>
    public long day;
    public int streak;
    public long created;

    /// <summary>When he last came back after a long time, and the time before: the last may have been a wrong clock's.</summary>
    public long returned;
    public long returnedBefore;

    /// <summary>When he first came, by the clock of that time. While it names a later time, <see cref="created"/> is earlier.</summary>
    public long born;

    /// <summary>The last moment at which something was done here, and the latest that the clock has ever shown.</summary>
    public long seen;
    public long latest;

    /// <summary>Days on which he was here, and on which he took the gifts of both calendars and of the shop, the newest last.</summary>
    public List<long> days = [];
    public List<long> gifts = [];
    public List<long> welcomes = [];
    public List<long> freebies = [];

    /// <summary>Goods of other days, for when the clock comes back to them.</summary>
    public List<ShopOfDay> shops = [];

    /// <summary>What was bought of things that are sold so many times in a while.</summary>
    public List<Purchase> purchases = [];

    /// <summary>The week's quest that a new week has replaced unfinished.</summary>
    public Quest? lastWeeksQuest;

    /// <summary>Seasons were months once: then their keys still have to be changed.</summary>
    public bool isInSeasons;

    /// <summary>How he stood when the calendar last left a season: a wrong clock that is right again finds it unchanged.</summary>
    public List<PastSeason> seasons = [];

    /// <summary>Rank points at the beginning of this one; -1 = from before it was noted.</summary>
    public int seasonStart = -1;

    /// <summary>Seasons whose places were rewarded.</summary>
    public List<int> paidSeasons = [];
    public List<MailedPrize> mailedPrizes = [];

    /// <summary>A season that goes on under another's name while the clock is wrong, and that name; 0 = none.</summary>
    public int lentSeason;
    public int seasonLentTo;

    /// <summary>A season of the rankings has begun since he last looked.</summary>
    public bool isSeasonNew;

    /// <summary>By player id.</summary>
    public List<long> friends = [];
    public List<long> follows = [];

    /// <summary>Words that make whoever brings one a friend, once. The newest last.</summary>
    public List<string> invitations = [];

    /// <summary>0 = none. Then also when and how the last one was left.</summary>
    public long teamId;
    public long leftTeam;
    public enumTeamJoinRejectReason leftTeamReason;
    public long leftTeamTime;

    /// <summary>Whose purchase of the pass has brought this player something.</summary>
    public TeamLumenPass teamPass = new() { buyPassRewardFuids = [] };
    public long passBought;
    public string country = "";
    public int playCount;

    /// <summary>The newest last, by serial number.</summary>
    public List<long> replays = [];
    public List<ReplayLike> likes = [];

    /// <summary>The battle of others that he saw last, by serial number: he may see it again and say that he likes it.</summary>
    public long watched;

    /// <summary>Of the installation that plays here. Accounts from before it was known take the first that comes.</summary>
    public string device = "";

    /// <summary>Others on which the player has opened it with a code.</summary>
    public List<string> otherDevices = [];

    /// <summary>The last sign-ins, each good for one session.</summary>
    public List<string> signIns = [];

    public SimpleDeck CurrentDeck => decks.Find(deck => deck.deckNo == user.deckNo) ?? decks[0];

    public SimpleDeck MatchDeck => decks.Find(deck => deck.deckNo == matchDeck) ?? CurrentDeck;

    /// <summary>What a Herald wears who fights for this player, his own or a lent one.</summary>
    public int CostumeOf(int heraldId) =>
        cards.Find(card => card.cardBaseId == heraldId) is { skinId: > 0 } own
            ? own.skinId
            : skins.Find(skin => skin.canEquipCardBaseId == heraldId)?.skinId ?? heraldId;

    public int MasteryOf(int heraldId) => cards.Find(card => card.cardBaseId == heraldId)?.masteryPoint ?? 0;

    /// <summary>With whom others see the player.</summary>
    public (int Id, int SkinId, int Mastery) CurrentHerald => (CurrentDeck.hrId, CurrentDeck.hrSkinId, MasteryOf(CurrentDeck.hrId));

    /// <summary>What others read who wonder whether he still comes: who never closes his game signs in but once.</summary>
    public long LastHere => Math.Max(user.lastLoginTimestamp, seen);

    /// <summary>A Herald's level follows the player's rank.</summary>
    public int HeraldLevel => DB.Instance.FindTierRankProperty(pvp.seasonRank)?.HR_LEVEL ?? 1;

    public int LevelOf(int card) => cards.Find(own => own.cardBaseId == card)?.level ?? 1;

    /// <summary>Cards can't be higher than this at the player's rank.</summary>
    public int LevelCap => pvp.seasonRank + ServerTables.Rewards.Config.card_levelup_limited;

    public Item ItemOf(int id)
    {
        Item? item = items.Find(item => item.itemId == id);
        if (item == null)
            items.Add(item = new Item { itemId = id });
        return item;
    }

    public AccumulateItems CoinOf(int id)
    {
        AccumulateItems? coin = accumulateItems.Find(coin => coin.id == id);
        if (coin == null)
            accumulateItems.Add(coin = new AccumulateItems { id = id });
        return coin;
    }
}

public sealed class ShopOfDay
{
    public long day;
    public int resets;
    public List<ShopDaily> goods = [];
}

public sealed class EndedRun
{
    /// <summary>The arena's number, see <see cref="User.modeSeasonId"/>.</summary>
    public int opening;

    /// <summary>As it was.</summary>
    public Modes run = new();

    /// <summary>Those with its prize.</summary>
    public List<long> letters = [];
}

public sealed class Purchase
{
    public int id;
    public long time;
}
