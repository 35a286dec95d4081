using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>The data of one player. Fields that are missing in the database begin with the initial values given here.</summary>
public sealed class Account
{
    /// <summary>The id with which clients sign in. Most other code uses `user.uid`.</summary>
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

    /// <summary>
    /// The last arena run (a series of battles in a special mode) whose prizes were sent by mail. Kept so that it can be continued if it
    /// ended only because the server's clock was wrong.
    /// </summary>
    public EndedRun? endedRun;

    /// <summary>Random cards from which the player builds his deck for a sealed arena.</summary>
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

    /// <summary>A second gift calendar beside <see cref="attendance"/>, for newcomers, returning players or an event.</summary>
    public EventAttendance welcome = new();

    /// <summary>Earlier calendars of <see cref="welcome"/>, with the number of gifts taken from each.</summary>
    public List<EventAttendance> calendars = [];

    public List<Messages> mail = [];
    public long lastLetter;

    /// <summary>Letters that <see cref="Letters"/> has sent. Each entry combines the letter's id with a day or 0.</summary>
    public List<long> letters = [];

    /// <summary>Day on which the player last got a letter because his account had reached a certain age.</summary>
    public long lastAnniversary;

    /// <summary>Ids of the coupons that the player has used.</summary>
    public List<int> coupons = [];

    /// <summary>
    /// Number of the deck that the player last chose for a match; -1 = none yet. In a friendly match it can differ from the current deck.
    /// </summary>
    public int matchDeck = -1;

    public int lostInARow;

    /// <summary>
    /// Percentage by which the Herald's mastery reduced the rank points lost in the last battle. Friendly matches don't change it.
    /// </summary>
    public int lossSoftened;

    /// <summary>The player's place in the ranking before his last battle; 0 = he was not in it. Friendly matches don't change it.</summary>
    public int placeBefore;

    public int arenasCleared;
    public List<Order> orders = [];

    /// <summary>Day of the last daily renewal, see <see cref="TimeGoesBy"/>.</summary>
    public long day;

    /// <summary>Number of days in a row on which the player was active.</summary>
    public int streak;

    public long created;

    /// <summary>When the player last came back after a long absence.</summary>
    public long returned;

    /// <summary>
    /// Previous value of <see cref="returned"/>. The server uses it while <see cref="returned"/> lies in the future. That happens when the
    /// clock was ahead and is then put right.
    /// </summary>
    public long returnedBefore;

    /// <summary>
    /// When the account was created; 0 = not stored yet. While the clock shows an earlier time, <see cref="created"/> is lowered, so that
    /// it never lies in the future. Later it gets this value again.
    /// </summary>
    public long born;

    /// <summary>Time of the last <see cref="TimeGoesBy.Update"/> of this account.</summary>
    public long seen;

    /// <summary>
    /// Latest time of any <see cref="TimeGoesBy.Update"/> of this account. It is later than <see cref="seen"/> when the clock was set back.
    /// </summary>
    public long latest;

    /// <summary>Days on which the player was active. The oldest are removed, as in the three lists below.</summary>
    public List<long> days = [];

    /// <summary>Days whose gift from <see cref="attendance"/> counts as taken.</summary>
    public List<long> gifts = [];

    /// <summary>Days whose gift from <see cref="welcome"/> counts as taken.</summary>
    public List<long> welcomes = [];

    /// <summary>Days whose free product of the daily shop counts as taken.</summary>
    public List<long> freebies = [];

    /// <summary>Daily shops of other days. They are used again when the clock returns to such a day.</summary>
    public List<ShopOfDay> shops = [];

    /// <summary>Purchases of products that can be bought only a limited number of times in a period.</summary>
    public List<Purchase> purchases = [];

    /// <summary>Unfinished weekly quest of an earlier week. It is restored when the clock turns out to have been ahead.</summary>
    public Quest? lastWeeksQuest;

    /// <summary>false in old accounts, whose seasons were calendar months. <see cref="OldMonths"/> then converts them.</summary>
    public bool isInSeasons;

    /// <summary>
    /// The player's state in other seasons. A season continues from it when the clock was wrong and returns to that season.
    /// </summary>
    public List<PastSeason> seasons = [];

    /// <summary>Rank points at the beginning of the current season; -1 = unknown, in older accounts.</summary>
    public int seasonStart = -1;

    /// <summary>Keys of the seasons whose ranking reward was given.</summary>
    public List<int> paidSeasons = [];

    public List<MailedPrize> mailedPrizes = [];

    /// <summary>
    /// Normally 0. When the clock goes back to a season of which the account has no state, the current season continues under the key of
    /// that season. Then this field holds the current season's own key. See <see cref="SeasonBook"/>.
    /// </summary>
    public int lentSeason;

    /// <summary>Key under which the season continues while <see cref="lentSeason"/> is set.</summary>
    public int seasonLentTo;

    /// <summary>A new season of the rankings has begun, and the client has not been told yet.</summary>
    public bool isSeasonNew;

    /// <summary>User ids.</summary>
    public List<long> friends = [];
    public List<long> follows = [];

    /// <summary>Tokens of friend invitations, the newest last. Each can be used once.</summary>
    public List<string> invitations = [];

    /// <summary>Id of the current team; 0 = none.</summary>
    public long teamId;

    /// <summary>Id of the player's former team.</summary>
    public long leftTeam;

    public enumTeamJoinRejectReason leftTeamReason;
    public long leftTeamTime;

    /// <summary>Lists the team members whose purchase of the season's pass has already given this player a bonus.</summary>
    public TeamLumenPass teamPass = new() { buyPassRewardFuids = [] };
    public long passBought;
    public string country = "";
    public int playCount;

    /// <summary>Serial numbers of the player's replays, the newest last.</summary>
    public List<long> replays = [];

    public List<ReplayLike> likes = [];

    /// <summary>
    /// Serial number of a replay that the player may watch and like, because he was a spectator when that battle ended; 0 = none.
    /// </summary>
    public long watched;

    /// <summary>Key of the installation to which the account belongs. An account without one takes that of the next sign-in.</summary>
    public string device = "";

    /// <summary>Keys of other installations on which the player has opened the account with a code.</summary>
    public List<string> otherDevices = [];

    /// <summary>
    /// Random ids of the last sign-ins. The server refuses another sign-in with one of them, because somebody may have recorded the
    /// message. Only a sign-in whose session was not used yet can be repeated, because its reply may have been lost.
    /// </summary>
    public List<string> signIns = [];

    public SimpleDeck CurrentDeck => decks.Find(deck => deck.deckNo == user.deckNo) ?? decks[0];

    public SimpleDeck MatchDeck => decks.Find(deck => deck.deckNo == matchDeck) ?? CurrentDeck;

    /// <summary>Skin that a Herald wears in draft and sealed arenas, where players also get Heralds that they don't own.</summary>
    public int CostumeOf(int heraldId) =>
        cards.Find(card => card.cardBaseId == heraldId) is { skinId: > 0 } own
            ? own.skinId
            : skins.Find(skin => skin.canEquipCardBaseId == heraldId)?.skinId ?? heraldId;

    public int MasteryOf(int heraldId) => cards.Find(card => card.cardBaseId == heraldId)?.masteryPoint ?? 0;

    /// <summary>The Herald that other players see with the player's name.</summary>
    public (int Id, int SkinId, int Mastery) CurrentHerald => (CurrentDeck.hrId, CurrentDeck.hrSkinId, MasteryOf(CurrentDeck.hrId));

    /// <summary>
    /// Last activity, as other players see it. The last sign-in alone would be too old for a player who leaves the game running.
    /// </summary>
    public long LastHere => Math.Max(user.lastLoginTimestamp, seen);

    /// <summary>A Herald's level follows the player's rank.</summary>
    public int HeraldLevel => DB.Instance.FindTierRankProperty(pvp.seasonRank)?.HR_LEVEL ?? 1;

    public int LevelOf(int card) => cards.Find(own => own.cardBaseId == card)?.level ?? 1;

    /// <summary>Level up to which the player can raise cards at his rank. Cards with a higher level fight at this one.</summary>
    public int LevelCap => pvp.seasonRank + ServerTables.Rewards.Config.card_levelup_limited;

    public Item ItemOf(int id)
    {
        Item? item = items.Find(item => item.itemId == id);
        if (item == null)
        {
            item = new Item { itemId = id };
            items.Add(item);
        }
        return item;
    }

    public AccumulateItems CoinOf(int id)
    {
        AccumulateItems? coin = accumulateItems.Find(coin => coin.id == id);
        if (coin == null)
        {
            coin = new AccumulateItems { id = id };
            accumulateItems.Add(coin);
        }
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
    /// <summary>Id of the arena season, see <see cref="User.modeSeasonId"/>.</summary>
    public int opening;

    /// <summary>Copy of the run before its prizes were sent.</summary>
    public Modes run = new();

    /// <summary>Serial numbers of the letters with the run's prizes.</summary>
    public List<long> letters = [];
}

public sealed class Purchase
{
    public int id;
    public long time;
}
