using K.HTTP;
using K.Shop;
using Random = System.Random;

namespace RuneClash.ContentTool.Economy;

/// <summary>How somebody plays.</summary>
/// <param name="Evenings">Days of each week on which he comes.</param>
public sealed record PlayStyle(string Name, int[] Evenings, int Battles, double WinRate);

/// <summary>A player who fights, opens what he wins, and spends it on his cards as most would.</summary>
public sealed class SimulatedPlayer
{
    private const int Seconds = 86400;
    private const int QuestsADay = 2;
    private const int FirstQuestOfWeek = 101;
    private const int CardsABattle = 14;
    private const int ColoredCardsABattle = 5;
    private const int SpareGold = 4000;
    private const int Month = 101;
    private const int Welcome = 201;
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
    private enumCardColor led;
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
            led |= (enumCardColor)deck.MAP_COLOR;
            foreach (int card in deck.CARD_ID_LIST)
                cards.TryAdd(card, (1, 0));
        }
    }

    public int Points { get; private set; }

    public int TopRank { get; private set; } = 1;

    public int Battles { get; private set; }

    public int Boxes { get; private set; }

    public int Raised { get; private set; }

    public int GoldEarned { get; private set; }

    public int GemsEarned { get; private set; }

    public bool HasPass { get; private set; }

    /// <summary>In the shop, for gold or gems.</summary>
    public int CostumesBought { get; private set; }

    public int BoxesBought { get; private set; }

    public int Gold => items[Prize.Gold];

    public int Gems => items[Prize.Gems];

    public int Cards => cards.Count;

    public int Looks => looks.Count;

    public int PassStep => passStep;

    /// <summary>Names of cards and Heralds that came today and can be played, and ways that opened.</summary>
    public List<string> News { get; } = [];

    /// <summary>Goods that went beyond what a pocket holds.</summary>
    public int Lost { get; private set; }

    /// <summary>Of the seven best.</summary>
    public double DeckLevel => cards.Values.Select(static card => card.Level).OrderDescending().Take(7).Average();

    /// <summary>The nearest thing that he can reach.</summary>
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

    /// <summary>Led by one of his Heralds.</summary>
    private IEnumerable<int> Playable => cards.Keys.Where(IsLed);

    public void Live(int day)
    {
        if (!style.Evenings.Contains(day % 7))
            return;
        ChargedItemProperty reset = tables.ChargedItems[KnownItems.ResetCoin];
        resetCoins = Math.Min(reset.CHARGE_MAX, resetCoins + (day - lastDay) * (double)Seconds / reset.CHARGE_PER_SEC);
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
            IGrouping<int, AttendanceProperty> calendar in tables.Attendance.Where(static calendar => calendar.Key is Month or Welcome)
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

    /// <summary>Whoever buys the pass late gets what its lamps would have brought.</summary>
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

    /// <summary>The pass comes first, then a costume, then the dearest box that is more than a silver one; gold that no card needs buys cards of the day.</summary>
    private void Shop()
    {
        ShopPackageList pass = Array.Find(tables.Shop, product => product.id == tables.PassSeasons[0].upgradeShopId)!;
        if (!HasPass && Gems >= pass.priceValue)
        {
            items[Prize.Gems] -= pass.priceValue;
            HasPass = true;
            TakePassRewards();
        }
        if (
            Array.Find(
                tables.Shop,
                product =>
                    product.categoryType == CATEGORY_TYPE.SKIN
                    && !looks.Contains((REWARD_TYPE.SKIN, product.rewardValue))
                    && items[product.priceItemTableItemCode] >= product.priceValue
            ) is
            { } costume
        )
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
        foreach (Prize prize in draw.Open(new Prize(type, id, count), TopRank, led))
            Add(prize);
    }

    /// <summary>What he lacks and can play, else the first that can rise.</summary>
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
                choice => choice.REWARD_TYPE == REWARD_TYPE.CARD && !cards.ContainsKey(choice.REWARD_VALUE) && IsLed(choice.REWARD_VALUE)
            ) ?? open.FirstOrDefault();
    }

    private bool IsLed(int card) =>
        DB.Instance.FindCardProperty(card) is { } row && (row.CARD_COLOR == enumCardColor.COLORLESS || (row.CARD_COLOR & led) != 0);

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

    /// <summary>He brings the cards of his deck.</summary>
    private void Follow(CardProperty herald)
    {
        led |= herald.CARD_COLOR;
        foreach (
            int card in DB
                .Instance.deckDefaultTable.Values.Where(deck => deck.HR_ID == herald.CARD_ID)
                .SelectMany(static deck => deck.CARD_ID_LIST)
        )
            cards.TryAdd(card, (1, 0));
    }

    /// <summary>The cheapest step first, as far as his rank lets cards go.</summary>
    private void RaiseCards()
    {
        while (true)
        {
            (int Id, CardUpgradeCost Cost) best = cards
                .Where(card => card.Value.Level < TopRank + tables.Config.card_levelup_limited)
                .Select(card =>
                    (
                        card.Key,
                        Cost: DB.Instance.FindCardUpgradeCostWithNextLevel(
                            DB.Instance.FindCardProperty(card.Key)!.CARD_RARITY,
                            card.Value.Level
                        )!
                    )
                )
                .Where(step => step.Cost != null && cards[step.Key].Count >= step.Cost.REQ_COUNT && Gold >= step.Cost.REQ_GOLD)
                .OrderBy(static step => step.Cost.REQ_GOLD)
                .FirstOrDefault();
            if (best.Cost == null)
                return;
            items[Prize.Gold] -= best.Cost.REQ_GOLD;
            cards[best.Id] = (best.Cost.LEVEL, cards[best.Id].Count - best.Cost.REQ_COUNT);
            Raised++;
        }
    }
}
