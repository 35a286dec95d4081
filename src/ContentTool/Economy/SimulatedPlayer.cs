using K.HTTP;
using K.Shop;
using Random = System.Random;

namespace RuneClash.ContentTool.Economy;

/// <summary>How often a simulated player plays, and how well.</summary>
/// <param name="Evenings">The days of the week on which he plays, from 0 to 6.</param>
/// <param name="Battles">The number of battles on each of these days.</param>
public sealed record PlayStyle(string Name, int[] Evenings, int Battles, double WinRate);

/// <summary>Simulates a player who fights, opens the boxes that he wins, and spends gold and gems.</summary>
public sealed class SimulatedPlayer
{
    private const int SecondsADay = 86400;
    private const int QuestsADay = 2;
    private const int FirstQuestOfWeek = 101;
    private const int CardsABattle = 14;
    private const int ColoredCardsABattle = 5;
    private const int SpareGold = 4000;

    /// <summary>The ATTENDANCE_TYPE of the usual gift calendar, with gifts for four weeks.</summary>
    private const int MonthCalendar = 101;

    /// <summary>The ATTENDANCE_TYPE of the gift calendar for new players.</summary>
    private const int WelcomeCalendar = 201;

    private const int MinutesADay = 1440;

    private readonly RewardTables tables;
    private readonly Random random;
    private readonly PrizeDraw draw;
    private readonly PlayStyle style;
    private readonly Dictionary<int, (int Level, int Count)> cards = [];
    private readonly Dictionary<int, int> items = new()
    {
        [Prize.Gold] = Prize.FirstGold,
        [Prize.Gems] = Prize.FirstGems,
        [Prize.PassPoints] = 0,
    };
    private readonly HashSet<(REWARD_TYPE, int)> looks = [];
    private enumCardColor heraldColors;

    // opened counts the boxes for wins. After the last of them, a reset coin sets wins and opened to 0, but not allWins.
    private int wins;
    private int allWins;
    private int opened;
    private int visits;
    private int roadStep;
    private int passStep;
    private int lumenStep;
    private int bonusStep;
    private double resetCoins;
    private int lastDay;

    public SimulatedPlayer(RewardTables tables, PlayStyle style, int seed)
    {
        this.tables = tables;
        this.style = style;
        random = new Random(seed);
        draw = new PrizeDraw(tables, random);
        resetCoins = tables.ChargedItems[KnownItems.ResetCoin].CHARGE_MAX;
        foreach (DeckDefaultProperty deck in DB.Instance.deckDefaultTable.Values.Take(Prize.FirstDecks))
        {
            heraldColors |= (enumCardColor)deck.MAP_COLOR;
            foreach (int card in deck.CARD_ID_LIST)
                cards.TryAdd(card, (1, 0));
        }
    }

    /// <summary>The points that decide the player's rank.</summary>
    public int Points { get; private set; }

    public int TopRank { get; private set; } = 1;

    public int Battles { get; private set; }

    public int Boxes { get; private set; }

    /// <summary>How many times the player has upgraded a card.</summary>
    public int Raised { get; private set; }

    public int GoldEarned { get; private set; }

    public int GemsEarned { get; private set; }

    public bool HasPass { get; private set; }

    /// <summary>The number of costumes bought in the shop, for gold or gems.</summary>
    public int CostumesBought { get; private set; }

    public int BoxesBought { get; private set; }

    public int Gold => items[Prize.Gold];

    public int Gems => items[Prize.Gems];

    public int Cards => cards.Count;

    /// <summary>The number of costumes, emoticons and other prizes that are neither cards nor items.</summary>
    public int Looks => looks.Count;

    public int PassStep => passStep;

    /// <summary>
    /// What was new on the last day on which he played: the text keys of the cards and Heralds that he became able to play, and the names
    /// of the features that a new rank unlocked.
    /// </summary>
    public List<string> News { get; } = [];

    /// <summary>Goods lost because the account can't hold more of them.</summary>
    public int Lost { get; private set; }

    /// <summary>The average level of the seven best cards.</summary>
    public double DeckLevel => cards.Values.Select(static card => card.Level).OrderDescending().Take(7).Average();

    /// <summary>
    /// A text that says how many wins are missing to the next box, and how many points to the next prize. "fresh shelf" means that he has
    /// opened all boxes and waits for a reset coin.
    /// </summary>
    public string Next
    {
        get
        {
            string box = tables.MatchRewards.FirstOrDefault(own => own.point > wins) is { } shelf
                ? $"box: wins {shelf.point - wins}"
                : "fresh shelf";
            return roadStep < tables.Road.Length ? $"{box}, prize: points {tables.Road[roadStep].RANK_POINT - Points}" : box;
        }
    }

    /// <summary>The cards that he can play with one of his Heralds, and the Heralds that he has won.</summary>
    private IEnumerable<int> Playable => cards.Keys.Where(CanPlay);

    public void PlayDay(int day)
    {
        if (!style.Evenings.Contains(day % 7))
            return;
        ChargedItemProperty reset = tables.ChargedItems[KnownItems.ResetCoin];
        resetCoins = Math.Min(reset.CHARGE_MAX, resetCoins + (day - lastDay) * (double)SecondsADay / reset.CHARGE_PER_SEC);
        lastDay = day;
        News.Clear();
        HashSet<int> known = [.. Playable];
        int rank = TopRank;
        Visit();
        int raisedBefore = Raised;
        int won = 0;
        int passPoints = 0;
        for (int i = 0; i < style.Battles; i++)
        {
            bool isWon = random.NextDouble() < style.WinRate;
            won += isWon ? 1 : 0;
            BattleRewardProperty brings = tables.Battles[Math.Min(TopRank, tables.Battles.Count)];
            if (allWins >= tables.Config.pass_get_win_count)
                passPoints += isWon ? brings.WIN_PASS_POINT : brings.LOSE_PASS_POINT;
            Fight(isWon, brings);
        }
        Add(new Prize(REWARD_TYPE.ITEM, Prize.PassPoints, Math.Min(passPoints, tables.Config.pass_get_daily_point_limit)));
        RaiseCards();
        DoQuests(won, Raised - raisedBefore);
        TakePassRewards();
        Shop();
        RaiseCards();
        News.AddRange(Playable.Except(known).Select(static card => DB.Instance.FindCardProperty(card)!.CARD_NAME_ID));
        News.AddRange(tables.Ways.Where(way => way.RANK > rank && way.RANK <= TopRank).Select(static way => way.TYPE.ToString()));
    }

    private void Visit()
    {
        visits++;
        foreach (
            IGrouping<int, AttendanceProperty> calendar in tables.Attendance.Where(static calendar =>
                calendar.Key is MonthCalendar or WelcomeCalendar
            )
        )
        {
            if (calendar.FirstOrDefault(own => own.DAY == visits) is { } gift)
                Win(gift.REWARD_TYPE, gift.REWARD_VALUE, gift.REWARD_COUNT);
        }
        foreach (
            ShopPackageList free in tables.Shop.Where(static product =>
                product.priceValue == 0 && product.rewardCount > 0 && product.specificPeriod == MinutesADay
            )
        )
            Win(free.rewardType, free.rewardValue, free.rewardCount);
    }

    private void Fight(bool isWon, BattleRewardProperty brings)
    {
        Battles++;
        Points = Math.Max(0, Points + (isWon ? brings.WIN_POINT : brings.LOSE_POINT));
        TopRank = Math.Max(TopRank, DB.Instance.FindTierRankProperty_Point(Points)?.ID ?? 1);
        wins += isWon ? 1 : 0;
        allWins += isWon ? 1 : 0;
        for (; opened < tables.MatchRewards.Length && tables.MatchRewards[opened].point <= wins; opened++)
            Win(REWARD_TYPE.RANDOM_BOX, tables.MatchRewards[opened].boxGroupId, 1);
        if (opened == tables.MatchRewards.Length && resetCoins >= 1)
        {
            resetCoins--;
            wins = opened = 0;
        }
        for (; roadStep < tables.Road.Length && tables.Road[roadStep].RANK_POINT <= Points; roadStep++)
        {
            RankPointRewardProperty step = tables.Road[roadStep];
            Win((REWARD_TYPE)step.REWARD_TYPE, step.REWARD_VALUE, step.REWARD_COUNT);
        }
    }

    private void DoQuests(int won, int raised)
    {
        QuestProperty[] quests = [.. DB.Instance.questTable.Values.Where(static quest => quest.GetKey() < FirstQuestOfWeek)];
        random.Shuffle(quests);
        foreach (QuestProperty quest in quests.Take(QuestsADay))
        {
            int done = quest.GOAL switch
            {
                QUEST_GOAL.Battles => style.Battles,
                QUEST_GOAL.Wins => won,
                QUEST_GOAL.CardsPlayed => style.Battles * (quest.GOAL_VALUE == 0 ? CardsABattle : ColoredCardsABattle),
                QUEST_GOAL.CardsRaised => raised,
                _ => 0,
            };
            if (done >= quest.CLEAR_COUNT)
                Add(new Prize(REWARD_TYPE.ITEM, Prize.PassPoints, quest.PASS_POINT));
        }
    }

    /// <summary>
    /// Takes all rewards of the pass that he has reached. If he buys the pass late, he also gets its rewards for the steps before.
    /// </summary>
    private void TakePassRewards()
    {
        int group = tables.PassSeasons[0].rewardGroupId * 100;
        int points = items[Prize.PassPoints];
        PassRewardProperty[] track = [.. tables.PassSteps[group + 1]];
        PassRewardProperty[] bonus = [.. tables.PassSteps[group + 2]];
        for (; passStep < track.Length && track[passStep].POINT <= points; passStep++)
            Win(track[passStep].FREE_REWARD_TYPE, track[passStep].FREE_REWARD_VALUE, track[passStep].FREE_REWARD_COUNT);
        for (; HasPass && lumenStep < passStep; lumenStep++)
            Win(track[lumenStep].LUMEN_REWARD_TYPE, track[lumenStep].LUMEN_REWARD_VALUE, track[lumenStep].LUMEN_REWARD_COUNT);
        for (; HasPass && bonusStep < bonus.Length && bonus[bonusStep].POINT <= points; bonusStep++)
            Win(bonus[bonusStep].BONUS_REWARD_TYPE, bonus[bonusStep].BONUS_REWARD_VALUE, bonus[bonusStep].BONUS_REWARD_COUNT);
    }

    /// <summary>
    /// Buys the pass first, then a costume, then a box that is neither the most expensive nor the cheapest one. If enough gold is left, he
    /// buys cards of the daily shop.
    /// </summary>
    private void Shop()
    {
        ShopPackageList pass = Array.Find(tables.Shop, product => product.id == tables.PassSeasons[0].upgradeShopId)!;
        if (!HasPass && Gems >= pass.priceValue)
        {
            items[Prize.Gems] -= pass.priceValue;
            HasPass = true;
            TakePassRewards();
        }
        ShopPackageList? costume = Array.Find(
            tables.Shop,
            product =>
                product.categoryType == CATEGORY_TYPE.SKIN
                && !looks.Contains((REWARD_TYPE.SKIN, product.rewardValue))
                && items[product.priceItemTableItemCode] >= product.priceValue
        );
        if (costume != null)
        {
            Buy(costume, costume.rewardValue);
            CostumesBought++;
        }
        ShopPackageList[] boxes =
        [
            .. tables
                .Shop.Where(static product => product.rewardType == REWARD_TYPE.RANDOM_BOX && product.priceValue > 0)
                .OrderByDescending(static product => product.priceValue),
        ];
        if (boxes.Skip(1).FirstOrDefault(product => product.priceValue <= Gems) is { } box && box.priceValue > boxes[^1].priceValue)
        {
            Buy(box, box.rewardValue);
            BoxesBought++;
        }
        foreach (ShopDailyProperty place in tables.DailyShop.Where(static place => place.CARD_RARITY != enumCardRarity.ALL))
        {
            ShopPackageList product = Array.Find(tables.Shop, product => product.id == place.SHOP_ID)!;
            int[] open = [.. cards.Keys.Where(id => DB.Instance.FindCardProperty(id)?.CARD_RARITY == place.CARD_RARITY)];
            if (open.Length > 0 && Gold - product.priceValue >= SpareGold)
                Buy(product, open[random.Next(open.Length)]);
        }
    }

    private void Buy(ShopPackageList product, int what)
    {
        items[product.priceItemTableItemCode] -= product.priceValue;
        Win(product.rewardType, what, product.rewardCount);
    }

    private void Win(REWARD_TYPE type, int id, int count)
    {
        if (type == REWARD_TYPE.RANDOM_BOX)
            Boxes += count;
        if (type == REWARD_TYPE.SELECT_TICKET && Choose(tables.TicketChoices[id]) is { } chosen)
            (type, id, count) = (chosen.REWARD_TYPE, chosen.REWARD_VALUE, chosen.REWARD_COUNT * count);
        foreach (Prize prize in draw.Open(new Prize(type, id, count), TopRank, heraldColors))
            Add(prize);
    }

    /// <summary>
    /// Leaves out cards that he already has at the highest level. Chooses a card that he can play and doesn't have yet, or else the first
    /// choice.
    /// </summary>
    private SelectTicketRewardGroupProperty? Choose(IEnumerable<SelectTicketRewardGroupProperty> choices)
    {
        SelectTicketRewardGroupProperty[] open =
        [
            .. choices.Where(choice =>
                choice.REWARD_TYPE != REWARD_TYPE.CARD
                || cards.GetValueOrDefault(choice.REWARD_VALUE).Level < DB.Instance.ConfigData.MAX_LEVEL
            ),
        ];
        return Array.Find(
                open,
                choice => choice.REWARD_TYPE == REWARD_TYPE.CARD && !cards.ContainsKey(choice.REWARD_VALUE) && CanPlay(choice.REWARD_VALUE)
            ) ?? open.FirstOrDefault();
    }

    private bool CanPlay(int card) =>
        DB.Instance.FindCardProperty(card) is { } row
        && (row.CARD_COLOR == enumCardColor.COLORLESS || (row.CARD_COLOR & heraldColors) != 0);

    private void Add(Prize prize)
    {
        switch (prize.Type)
        {
            case REWARD_TYPE.ITEM:
                int sum = items[prize.Id] + prize.Count;
                int most = tables.Items[prize.Id].MAX;
                Lost += Math.Max(0, sum - most);
                items[prize.Id] = Math.Min(sum, most);
                GoldEarned += prize.Id == Prize.Gold ? prize.Count : 0;
                GemsEarned += prize.Id == Prize.Gems ? prize.Count : 0;
                break;
            case REWARD_TYPE.CARD:
                (int Level, int Count) held = cards.GetValueOrDefault(prize.Id, (1, -1));
                cards[prize.Id] = (held.Level, held.Count + prize.Count);
                if (DB.Instance.FindCardProperty(prize.Id) is { CARD_TYPE: enumCardType.HERALD } herald)
                    Follow(herald);
                break;
            default:
                looks.Add((prize.Type, prize.Id));
                break;
        }
    }

    /// <summary>Adds the colours of a new Herald, and the cards of his starting deck.</summary>
    private void Follow(CardProperty herald)
    {
        heraldColors |= herald.CARD_COLOR;
        foreach (
            int card in DB
                .Instance.deckDefaultTable.Values.Where(deck => deck.HR_ID == herald.CARD_ID)
                .SelectMany(static deck => deck.CARD_ID_LIST)
        )
            cards.TryAdd(card, (1, 0));
    }

    /// <summary>Upgrades cards as long as rank, copies and gold allow it, the cheapest upgrade first.</summary>
    private void RaiseCards()
    {
        while (true)
        {
            (int id, CardUpgradeCost? cost) = CheapestUpgrade();
            if (cost == null)
                return;
            items[Prize.Gold] -= cost.REQ_GOLD;
            cards[id] = (cost.LEVEL, cards[id].Count - cost.REQ_COUNT);
            Raised++;
        }
    }

    /// <returns>The cost is null if no card can be upgraded.</returns>
    private (int Id, CardUpgradeCost? Cost) CheapestUpgrade()
    {
        (int Id, CardUpgradeCost? Cost) best = default;
        foreach ((int id, (int level, int count)) in cards)
        {
            if (level >= TopRank + tables.Config.card_levelup_limited)
                continue;
            CardUpgradeCost? cost = DB.Instance.FindCardUpgradeCostWithNextLevel(DB.Instance.FindCardProperty(id)!.CARD_RARITY, level);
            bool canPay = cost != null && count >= cost.REQ_COUNT && Gold >= cost.REQ_GOLD;
            if (canPay && (best.Cost == null || cost!.REQ_GOLD < best.Cost.REQ_GOLD))
                best = (id, cost);
        }
        return best;
    }
}
