/*
 * Plays one simulated player's days on a running server and collects the figures that Year prints.
 * Live is the way in and runs once a day, with days counted up from 0: sign-in and rewards,
 * battles, quests and letters, spending, and last a snapshot in Days. Commands go out through
 * client, and their effect is read back from the account through Own. Battles are not commands:
 * Fight makes up random deeds and applies them directly to the accounts. The players of a team
 * share one server, and the founder has to live first if the others are to join on the day he
 * founds the team.
 */
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using K.Shop;
using RuneClash.HomeServer;
using RuneClash.HomeServer.Scripted;
using Card = K.HTTP.Card;

namespace RuneClash.Benchmarks.Server;

/// <summary>
/// A simulated player. He takes free goods and rewards, and raises the levels of the cards in his favourite deck first. He spends gems on
/// the pass first, and then on offers, skins and boxes.
/// </summary>
internal sealed class YearPlayer(HomeServer.HomeServer server, PlayStyle style, int seed)
{
    private const int CardsABattle = 14;
    /// <summary>
    /// The first 5 of the 14 cards in a battle are drawn from those that advance an open quest, the
    /// other 9 from the favourite deck.
    /// </summary>
    private const int CardsForQuests = 5;
    private const int SideTowers = 2;

    /// <summary>Number of times that he plays his Herald in each battle.</summary>
    private const int HeraldCalls = 2;

    /// <summary>Gold that he keeps when he buys copies for cards outside his favourite deck.</summary>
    private const int Reserve = 6000;

    /// <summary>Gold above which he buys skins, icons, emoticons or gems.</summary>
    private const int JewellerFrom = 25_000;
    private const int TrainingDay = 3;

    /// <summary>Number of days in a season after which he saves gems for the next pass.</summary>
    private const int SavingFrom = 20;

    private readonly ScriptedClient client = new(ServerDoor.To(server), $"year-{seed}");
    /// <summary>
    /// Seeded, so the order of the draws is part of the result: one more draw anywhere shifts all
    /// later battles of this player. Year passes team * 3 + number, so player 2 of team 4 gets seed
    /// 14 and no two players of a style share one.
    /// </summary>
    private readonly System.Random chance = new(seed);
    /// <summary>
    /// The day of each raise, in ascending order and with repeats when several cards are raised on
    /// one day. LongestWait takes the gaps between neighbours, so raises on days 3, 3 and 8 give 5.
    /// </summary>
    private readonly List<int> raises = [];
    private int raised;
    private int boxes;
    private int today;
    /// <summary>
    /// Received with the shop list on day 0 and sent with all later purchases and offer requests.
    /// </summary>
    private long hash;

    /// <summary>Total number of levels by which all cards except Heralds can be raised.</summary>
    public static int AllSteps =>
        DB.Instance.CardTable.Values.Count(static card =>
            card is { USE_ABLE: true, UNLOCK_RANK: > 0 } && card.CARD_TYPE is not (enumCardType.HERALD or enumCardType.GUARDIAN)
        ) * 9;

    /// <summary>
    /// The index is the day, because Live adds one entry at its end. DayOf, DullWeeks and Year's
    /// tables rely on this, so a skipped or doubled day would shift them all.
    /// </summary>
    public List<DayEnd> Days { get; } = [];

    public List<string> Refused { get; } = [];

    public int Commands { get; private set; }

    /// <summary>Gems by the command that brought them.</summary>
    public Dictionary<string, int> Gains { get; } = [];

    /// <summary>
    /// Sum of the increases that Note sees around a command. Spending doesn't reduce it.
    /// </summary>
    public double GoldWon { get; private set; }

    public double GemsWon { get; private set; }

    /// <summary>
    /// A skin whose id equals its card's base id is left out, so only skins beyond the card's own
    /// look count.
    /// </summary>
    public int Costumes => Own.skins.Count(static skin => skin.skinId != skin.canEquipCardBaseId);

    public int Looks => Own.skins.Count + Own.icons.Count + Own.emoticons.Count;

    /// <summary>Longest time between two raised cards, in days.</summary>
    public int LongestWait => raises.Zip(raises.Skip(1)).Select(static pair => pair.Second - pair.First).DefaultIfEmpty().Max();

    /// <summary>Median of his gold, divided by the gold that he wins in a day. It shows how long gold stays unused.</summary>
    public double IdleDays => Days.Select(static day => (double)day.Gold).Order().ElementAt(Days.Count / 2) / (GoldWon / Days.Count);

    /// <summary>
    /// A week is dull if the news number at its end equals that at the end of the week before. Week
    /// 1 compares day 13 with day 6. The first week has nothing before it and is left out, so 364
    /// days give 51 comparisons.
    /// </summary>
    public int DullWeeks => Enumerable.Range(1, (Days.Count / 7) - 1).Count(week => Days[(week * 7) + 6].News == Days[(week * 7) - 1].News);

    /// <summary>
    /// Looked up again at each use, so that a value read after a command shows what the command
    /// changed. It needs a player who has signed in, which Live does first.
    /// </summary>
    private Account Own => server.Api.Accounts.Find(client.Uid)!;

    private int Gold => Own.ItemOf(Prize.Gold).count;

    private int Gems => Own.ItemOf(Prize.Gems).count;

    /// <summary>
    /// FindIndex gives -1 if no day fits, which becomes 999. That lies beyond the year's 364 days,
    /// so such players sort last in Year's medians, and a median of 999 is printed as "next year".
    /// </summary>
    public int DayOf(Predicate<DayEnd> what) => Days.FindIndex(what) is >= 0 and int day ? day : 999;

    /// <summary>
    /// The order matters: rewards come before battles, copies are bought before the second raise,
    /// and the snapshot is taken when everything else is done.
    /// </summary>
    public void Live(int day, YearPlayer founder)
    {
        today = day;
        client.SignIn();
        if (day == 0)
            hash = client.Ask<ShopPackageListResponse>(new ShopPackageListRequest()).shopPackageHash;
        if (Own.attendance.canReceive)
            Do(new AttendanceRewardGetRequest());
        if (Own.welcome.canReceive)
            Do(new EventAttendanceRewardGetRequest());
        // Only when there is a previous season whose reward has not been taken yet. Without this
        // check the request would go out on all other days too and fill Refused.
        if (Own.pvp is { seasonRewardKey: 0, prevSeasonKey: > 0 })
            Do(new RankerRewardRequest());
        if (Own.pass.prevJoinSeasonId > 0)
            Do(new LumenPassRewardAllRequest(false));
        JoinIn(founder);
        TakeFreeGoods();
        // Arena battles are taken out of the day's battles. With 3 runs a week he enters on days
        // 4, 5 and 6 of the week, with 1 on day 6, and with 0 not at all, as day % 7 is at most 6.
        // If the arena took more than the day's share, left is negative and the loop doesn't run.
        int left = style.Battles;
        // he plays in the arena on the last evenings of the week
        if (day % 7 >= 7 - style.ArenaRuns)
            left -= FightInArena();
        for (; left > 0; left--)
            Fight(GAME_TYPE.pvp);
        if (day == TrainingDay)
            Train();
        RaiseCards();
        TakeQuests();
        // The pass is bought before its rewards are collected, so that the request after it
        // already counts him as an owner.
        if (!HasPass && Gems >= PriceOf(CONTENT_PRODUCT_TYPE.LUMENPASS_UPGRADE))
            Do(new LumenPassBuyPassRequest());
        Do(new LumenPassRewardAllRequest(true));
        Do(new TitleRewardGetRequest());
        ReadLetters();
        SpendGems(day);
        SpendGold();
        // Raises a second time, because the letters and the shop may have brought copies and gold
        // since the first.
        RaiseCards();
        Count();
    }

    /// <summary>
    /// Compares seasons, so a pass bought in an earlier season no longer counts once he has joined
    /// a later one.
    /// </summary>
    private bool HasPass => Own.pass.buyPassSeasonId == Own.pass.joinSeasonId;

    private static int PriceOf(CONTENT_PRODUCT_TYPE type) => ServerTables.PriceOf(type)!.priceValue;

    /// <summary>Sends a command and notes what it has brought.</summary>
    private T Do<T>(Request request)
        where T : Response
    {
        // Gold and gems are read before the request, since Note works out the gain from the
        // difference. A refusal doesn't throw; it is noted in Refused, and the caller goes on.
        // Calls that use client.Ask directly skip all this counting.
        Commands++;
        int gold = Gold;
        int gems = Gems;
        T reply = client.Ask<T>(request);
        Note(request, gold, gems);
        if (reply._error != 0)
            Refused.Add($"{request._command} {reply._error}");
        return reply;
    }

    private RewardResponse Do(Request request)
    {
        RewardResponse reply = Do<RewardResponse>(request);
        // A reply can carry a list, a single item, both or neither. Missing ones count as no
        // boxes.
        boxes += (reply.goodsList ?? []).Append(reply.goods).Sum(BoxesIn);
        return reply;
    }

    private void Note(Request request, int gold, int gems)
    {
        // Only the net change of a command counts. From 100 to 130 gems is a gain of 30, while
        // from 100 to 60 adds 0 and leaves Gains alone.
        GoldWon += Math.Max(0, Gold - gold);
        GemsWon += Math.Max(0, Gems - gems);
        if (Gems > gems)
            Gains[request._command] = Gains.GetValueOrDefault(request._command) + Gems - gems;
    }

    /// <summary>
    /// Counts boxes given directly or lying one level deep in a pack. A pack with gold and 2 boxes
    /// gives 2; missing goods, or goods without a reward, give 0.
    /// </summary>
    private static int BoxesIn(Goods? goods) =>
        goods?.reward is not { } reward ? 0
        : reward.type == REWARD_TYPE.RANDOM_BOX ? reward.amount
        : (goods.pack ?? []).Sum(static part => part.reward is { type: REWARD_TYPE.RANDOM_BOX } inner ? inner.amount : 0);

    private void JoinIn(YearPlayer founder)
    {
        // Only the founder creates a team, as soon as he has 1000 gold. The others join once his
        // account shows a team id, and until then they try again daily.
        if (Own.teamId == 0 && Gold >= 1000 && founder == this)
            Do<Response>(new TeamCreateRequest($"Team {client.Uid}", true));
        else if (Own.teamId == 0 && founder.Own.teamId > 0)
            Do<Response>(new TeamJoinRequest(founder.Own.teamId));
        // The team's reward and card shop are visited only on the first day of each week, and only
        // by members.
        if (Own.teamId == 0 || today % 7 != 0)
            return;
        if (client.Ask<TeamMissionRewardCheckResponse>(new TeamMissionRewardCheckRequest()).teamMissionReward)
            Do(new TeamMissionRewardGetRequest());
        foreach (TeamCardShopCard offer in client.Ask<TeamCardShopListResponse>(new TeamCardShopListRequest()).teamCardShop?.list ?? [])
        {
            CardRarityInfoProperty price = DB.Instance.FindCardRarityInfoProperty(DB.Instance.FindCardProperty(offer.id)!.CARD_RARITY)!;
            // Trades one copy per request and reads the coins again before the next. The copies
            // are counted down even after a refusal, so the loop ends in any case.
            for (int copies = offer.count; copies > 0 && Own.CoinOf(price.COIN_ID).count >= price.COIN_COUNT; copies--)
                Do(new TeamCardShopTradeRequest { slotNo = offer.slotNo, cardId = offer.id });
        }
    }

    /// <summary>Takes free products, and buys packages for gems. Until he has the pass, he keeps enough gems for it.</summary>
    private void TakeFreeGoods()
    {
        foreach (ShopPackageList product in ServerTables.Rewards.Shop.Where(IsFreeOrInChain))
        {
            // Worked out anew for each product. If the pass cost 500 gems and he lacked it, a
            // package for 300 would need 800. Free products are tried whatever he has.
            int reserve = HasPass ? 0 : PriceOf(CONTENT_PRODUCT_TYPE.LUMENPASS_UPGRADE);
            if (product.priceValue == 0 || Gems >= product.priceValue + reserve)
                TryBuy(product);
        }
        // Copied to an array first, because buying changes the places that the query reads.
        ShopDaily[] gifts =
        [
            .. Own.shopOfTheDay.Where(static place =>
                ServerTables.Product(place.dailyShopId).priceValue == 0 && place.rewardPurchased == 0
            ),
        ];
        foreach (ShopDaily gift in gifts)
            Do(new ShopDailyBuyRequest(gift.slotNo, (int)gift.rewardType, gift.rewardId));

        static bool IsFreeOrInChain(ShopPackageList product)
        {
            // Only plain goods that can be bought once pass. Whether he already has them is left
            // to TryBuy.
            if (product is not { productType: CONTENT_PRODUCT_TYPE.GOODS, spotType: 0, purchaseMaxCount: 1 })
                return false;
            if (product.categoryType == CATEGORY_TYPE.HR)
                return false;
            bool costsGems = product.categoryType == CATEGORY_TYPE.PACKAGE && product.priceItemTableItemCode == Prize.Gems;
            return product.priceValue == 0 || costsGems;
        }
    }

    /// <summary>
    /// Tries to buy a product. Doesn't ask the server if he lacks the money or the rank, or has already bought a product that is sold only
    /// once.
    /// </summary>
    private bool TryBuy(ShopPackageList product)
    {
        if (product.priceValue > 0 && Own.ItemOf(product.priceItemTableItemCode).count < product.priceValue)
            return false;
        // The check for an earlier purchase covers only products without a period or spot type.
        // The others can come round again, so a past purchase must not rule them out here.
        if (
            Own.pvp.topRank < product.rankCondition
            || (
                product.specificPeriod == 0
                && product.spotType == 0
                && Own.bought.Exists(bought => bought.id == product.id && bought.buyCount > 0)
            )
        )
            return false;
        // Does the same counting as Do, but a refusal is only returned as false and doesn't appear
        // in Refused.
        Commands++;
        int gold = Gold;
        int gems = Gems;
        ShopPackageBuyRequest request = new(product.id, hash);
        ShopPackageBuyResponse reply = client.Ask<ShopPackageBuyResponse>(request);
        Note(request, gold, gems);
        boxes += BoxesIn(reply.goods);
        return reply._error == 0;
    }

    private bool Fight(GAME_TYPE mode)
    {
        bool isWon = chance.NextDouble() < style.WinRate;
        Account own = Own;
        // Next(3) gives 0 to 2 towers, and a win adds one, so a winner has 1 to 3. About half of
        // the wins also topple the main tower; a defeat never does, and then no number is drawn
        // for it.
        Deeds deeds = new() { Towers = chance.Next(SideTowers + 1) + (isWon ? 1 : 0), HasToppledMain = isWon && chance.Next(2) == 0 };
        // Puts Heralds that advance a quest first, as true sorts before false in descending order.
        // With no such quest it is the first Herald of the account. He must own at least one, or
        // First throws.
        int herald = own
            .cards.Where(static card => IsHerald(card))
            .Select(static card => card.cardBaseId)
            .OrderByDescending(id => Helps(id, QUEST_GOAL.HeraldBattles))
            .First();
        deeds.Cards[herald] = HeraldCalls;
        int[] cards = [.. own.cards.Where(static card => !IsHerald(card)).Select(static card => card.cardBaseId)];
        int[] favourites = Favourites(own);
        int[] useful =
        [
            .. cards.Where(id =>
                Helps(id, QUEST_GOAL.CardsPlayed) || Helps(id, QUEST_GOAL.KindsPlayed) || Helps(id, QUEST_GOAL.CostsPlayed)
            ),
        ];
        for (int i = 0; i < CardsABattle; i++)
        {
            // Falls back on the favourites when no card helps a quest. Draws are independent, so a
            // card can come up several times and its count grows.
            int[] hand = i < CardsForQuests && useful.Length > 0 ? useful : favourites;
            int card = hand[chance.Next(hand.Length)];
            deeds.Cards[card] = deeds.Cards.GetValueOrDefault(card) + 1;
        }
        PlayerList.Player player = new()
        {
            uid = client.Uid,
            deck = new CardDeck
            {
                hr = new K.NetworkPackets.Card(herald, 1),
                cards = [.. favourites.Select(static id => new K.NetworkPackets.Card(id, 1))],
            },
        };
        // Goes past the client, so a battle doesn't count in Commands, and Note doesn't see what
        // it changes.
        server.Api.Do(() => BattleResults.Apply(server.Api.Accounts, player, mode, isWon ? 1 : -1, deeds, server.Api.Now));
        if (mode == GAME_TYPE.pvp)
            TakeBoxes();
        return isWon;
    }

    private void TakeBoxes()
    {
        MatchRewardData[] shelf = ServerTables.Rewards.MatchRewards;
        // A box is due if its point lies above those opened and not above the wins: with 3 opened
        // and 5 wins, a box at 4 is due and one at 6 is not. The account is read again on each
        // pass.
        while (shelf.Any(box => box.point > Own.pvp.rewardOpens && box.point <= Own.pvp.rewardWins))
            Do(new MatchRewardGetRequest());
        // shelf[^1] stands for the end of the shelf, so the table has to be in ascending order of
        // points.
        if (Own.pvp.rewardOpens >= shelf[^1].point && Own.chargedItems.Exists(static coin => coin is { chargerId: 1400001, count: > 0 }))
            Do<Response>(new MatchRewardResetRequest());
        // Takes the next step above the last one rewarded. After the final step the left side is
        // null, and a comparison with null is false, which ends the loop.
        while (
            ServerTables.Rewards.Road.FirstOrDefault(step => step.RANK_POINT > Own.pvp.lastRankPointReward)?.RANK_POINT
            <= Own.pvp.seasonPoint
        )
            Do(new RankPointRewardRequest());
    }

    /// <summary>Whether a battle with this card would advance one of his quests with this goal.</summary>
    private bool Helps(int card, QUEST_GOAL goal)
    {
        CardProperty row = DB.Instance.FindCardProperty(card)!;
        // GOAL_VALUE is a set of bits, so types and costs are turned into single bits: cost 3
        // becomes 8, and a goal of 12 (8 + 4) accepts costs 2 and 3. The colour is used as it is
        // and must already be a bit.
        int value = goal switch
        {
            QUEST_GOAL.KindsPlayed => 1 << (int)row.CARD_TYPE,
            QUEST_GOAL.CostsPlayed => 1 << row.COST,
            _ => (int)row.CARD_COLOR,
        };
        return Own.quests.Exists(quest =>
            DB.Instance.FindQuestProperty(quest.id) is { } wish
            && wish.GOAL == goal
            && (wish.GOAL_VALUE & value) != 0
            && quest.count < wish.CLEAR_COUNT
        );
    }

    /// <summary>
    /// Returns the number of battles fought, which Live takes from the day's share. It is 0 if
    /// nothing is open, his best rank is below 3, or he can't enter.
    /// </summary>
    private int FightInArena()
    {
        ModeInfo[] open =
        [
            .. client
                .Ask<ModeListResponse>(new ModeListRequest())
                .modeList!.Where(mode =>
                    mode.eventId != (int)GAME_TYPE.Arena_sealed_trial && mode.open <= server.Api.Now && server.Api.Now < mode.close
                ),
        ];
        if (Own.pvp.topRank < 3 || open.Length == 0)
            return 0;
        ModeInfo chosen = open[chance.Next(open.Length)];
        ModeConfigProperty rules = DB.Instance.FindModeConfigProperty(chosen.eventId)!;
        // True if he has already joined since this mode opened. Another entry then needs a mode
        // that allows it and enough gold; if either is missing, no join request is sent.
        bool isSecond = Own.modes.Exists(run => run.id == rules.MODE_ID && run.lastJoinTimestamp > chosen.open);
        if (
            isSecond && (rules.RETRY_AVALID == 0 || Gold < ServerTables.Product(rules.SHOP_ID).priceValue)
            || Do<Response>(new ModeJoinRequest(chosen.seasonId))._error != 0
        )
            return 0;
        int battles = 0;
        // The run is looked up again before each battle, as Fight changes its wins and losses. It
        // ends at the mode's limit of either.
        while (Own.modes.Find(run => run.id == rules.MODE_ID) is { } run && run.win < rules.MODE_WIN && run.lose < rules.MODE_LOSE)
        {
            Fight((GAME_TYPE)rules.MODE_ID);
            battles++;
        }
        // Collects until the server answers with an error. That last refusal is expected, and as
        // the loop doesn't use Do, it stays out of Refused.
        while (client.Ask<RewardResponse>(new ModeWinRewardRequest()) is { _error: 0 } reply)
            boxes += BoxesIn(reply.goods);
        Do(new ModeReward());
        return battles;
    }

    private void Train()
    {
        // Reports one won training for each card that has a first training step; other cards are
        // passed over. The ids are copied first, because the commands may change the account's
        // cards.
        foreach (int card in Own.cards.Select(static card => card.cardBaseId).ToArray())
        {
            if (DB.Instance.FindCardTrainingDataAtFirst(card) is { } row)
                Do(new TrainingSaveRequest(card, row.STEP, (int)PLAYERCONDITION.PLAYERCONDITION_WON));
        }
    }

    private void TakeQuests()
    {
        foreach (
            Quest quest in Own
                .quests.Where(static quest => !quest.received && quest.count >= DB.Instance.FindQuestProperty(quest.id)!.CLEAR_COUNT)
                .ToArray()
        )
            Do(new QuestRewardGetRequest(quest.slotNo));
    }

    private void ReadLetters()
    {
        // Asks for all letters at once. Those still in the mailbox afterwards are read one by one,
        // with a choice for tickets and zeros where there is nothing to choose.
        Do(new MessagereadmultipleRequest { sns = [.. Own.mail.Select(static letter => letter.sn)] });
        foreach (Messages letter in Own.mail.ToArray())
        {
            // for a ticket, choose the card with the lowest level, or a skin, icon or emoticon that he lacks
            SelectTicketRewardGroupProperty? choice = ServerTables
                .Rewards.TicketChoices[letter.rewardId]
                .Where(choice => !Has(choice.REWARD_TYPE, choice.REWARD_VALUE))
                .OrderBy(choice => Own.LevelOf(choice.REWARD_VALUE))
                .FirstOrDefault();
            Do(new MessageReadRequest(letter.sn, (int)(choice?.REWARD_TYPE ?? 0), choice?.REWARD_VALUE ?? 0, choice?.REWARD_COUNT ?? 0));
        }
    }

    /// <summary>
    /// A card counts as owned only from level 10, which is the 9 raises per card that AllSteps
    /// assumes. Types not listed are never owned, so they stay open to choice.
    /// </summary>
    private bool Has(REWARD_TYPE type, int id) =>
        type switch
        {
            REWARD_TYPE.SKIN => Own.skins.Exists(skin => skin.skinId == id),
            REWARD_TYPE.PLAYER_ICON => Own.icons.Exists(icon => icon.id == id),
            REWARD_TYPE.EMOTICON => Own.emoticons.Exists(emoticon => emoticon.emoticonId == id),
            REWARD_TYPE.CARD => Own.LevelOf(id) >= 10,
            _ => false,
        };

    private void RaiseCards()
    {
        // Raises one card per pass and then chooses again, because gold, copies and level have
        // changed. Favourites come first, and among equals the one that costs the least gold. A
        // refusal ends the loop too; otherwise the same card would be tried forever.
        while (true)
        {
            Account own = Own;
            int[] favourites = Favourites(own);
            Card? next = own
                .cards.Where(card => !IsHerald(card) && card.level < own.LevelCap && CanPay(card))
                .OrderByDescending(card => favourites.Contains(card.cardBaseId))
                .ThenBy(static card => CostOf(card).REQ_GOLD)
                .FirstOrDefault();
            if (next == null || Do<Response>(new CardUpgradeRequest(next.cardBaseId))._error != 0)
                return;
            raised++;
            raises.Add(today);
        }
    }

    /// <summary>
    /// The pattern also rejects a missing cost row, so a card without a next level can't be paid
    /// for. RaiseCards filters with this before it sorts by cost.
    /// </summary>
    private bool CanPay(Card card) => CostOf(card) is { REQ_COUNT: > 0 } cost && card.count >= cost.REQ_COUNT && Gold >= cost.REQ_GOLD;

    private static CardUpgradeCost CostOf(Card card) =>
        DB.Instance.FindCardUpgradeCostWithNextLevel(DB.Instance.FindCardProperty(card.cardBaseId)!.CARD_RARITY, card.level)!;

    private void SpendGems(int day)
    {
        if (!HasPass)
            return;
        // Days 0 to 19 of a season leave all gems free; from day 20 to 27 the price of the next
        // pass is kept. Day 47 is day 19 of its season, day 48 is day 20.
        int reserve = day % 28 < SavingFrom ? 0 : PriceOf(CONTENT_PRODUCT_TYPE.LUMENPASS_UPGRADE);
        ShopPackageList[] shop = ServerTables.Rewards.Shop;
        foreach (SpotGoods offer in client.Ask<ShopPackageListResponse>(new ShopPackageListRequest(hash)).spotGoods!)
        {
            // Only a purchase since the offer began rules it out, so the same offer can be bought
            // again when it returns.
            if (
                !Own.bought.Exists(bought => bought.id == offer.id && bought.lastBuyTimestamp >= offer.startTimestamp)
                && Gems - reserve >= ServerTables.Product(offer.id).priceValue
            )
                TryBuy(ServerTables.Product(offer.id));
        }
        ShopPackageList[] costumes =
        [
            .. shop.Where(product =>
                product is { categoryType: CATEGORY_TYPE.SKIN, priceItemTableItemCode: Prize.Gems }
                && !Has(REWARD_TYPE.SKIN, product.rewardValue)
            ),
        ];
        // At most one costume or box a day. While he still lacks a costume he buys no box, even if
        // he can't afford the costume. For a box he keeps the price of the pass at any time of the
        // season.
        if (costumes.FirstOrDefault(costume => Gems - reserve >= costume.priceValue) is { } wanted)
            TryBuy(wanted);
        else if (
            costumes.Length == 0
            && shop.First(static product => product.id == 2100504) is { } box
            && Gems >= box.priceValue + PriceOf(CONTENT_PRODUCT_TYPE.LUMENPASS_UPGRADE)
        )
            TryBuy(box);
    }

    /// <summary>Buys the copies that a card needs for its next level, then skins, icons and emoticons, then gems.</summary>
    private void SpendGold()
    {
        int[] favourites = Favourites(Own);
        foreach (
            ShopDaily place in Own
                .shopOfTheDay.Where(static place => place is { rewardType: REWARD_TYPE.CARD, rewardPurchased: 0 })
                .ToArray()
        )
        {
            int price = ServerTables.Product(place.dailyShopId).priceValue;
            // Passes over cards that he doesn't own, that have reached his level cap or that have
            // no next level, since copies of them would bring no raise.
            if (
                Own.cards.Find(card => card.cardBaseId == place.rewardId) is not { } card
                || card.level >= Own.LevelCap
                || DB.Instance.FindCardUpgradeCostWithNextLevel(DB.Instance.FindCardProperty(card.cardBaseId)!.CARD_RARITY, card.level)
                    is not { REQ_COUNT: > 0 } cost
            )
                continue;
            // Buys only if copies are missing. For a favourite, enough gold must remain for the
            // raise itself, for others the reserve: at a price of 100 and a raise for 400 he needs
            // 500 or 6100 gold.
            if (card.count < cost.REQ_COUNT && Gold >= price + (favourites.Contains(card.cardBaseId) ? cost.REQ_GOLD : Reserve))
                Do(new ShopDailyBuyRequest(place.slotNo, (int)place.rewardType, place.rewardId, Prize.Gold, price));
        }
        if (Gold <= JewellerFrom)
            return;
        ShopPackageList? look = ServerTables.Rewards.Shop.FirstOrDefault(product =>
            product.priceItemTableItemCode == Prize.Gold
            && product.rewardType is REWARD_TYPE.SKIN or REWARD_TYPE.PLAYER_ICON or REWARD_TYPE.EMOTICON
            && !Has(product.rewardType, product.rewardValue)
        );
        // When no look for gold is left to buy, he takes the fixed product instead. One attempt a
        // day, and TryBuy still checks price and rank.
        TryBuy(look ?? ServerTables.Product(2100202));
    }

    private static bool IsHerald(Card card) => DB.Instance.FindCardProperty(card.cardBaseId)?.CARD_TYPE == enumCardType.HERALD;

    /// <summary>
    /// The first deck, read afresh by each caller. Its slots must be filled in, as null is not
    /// handled.
    /// </summary>
    private static int[] Favourites(Account own) => [.. own.decks[0].slots!.Select(static slot => slot.cardBaseId)];

    private void Count()
    {
        Account own = Own;
        // This number grows with everything new: a season (28 days), a card, a skin, an icon, an emoticon, a rank or a letter.
        int news = (today / 28) + own.cards.Count + Looks + own.pvp.topRank + own.letters.Count(static letter => letter > 0);
        // The deck level is the average of his seven highest cards without Heralds, whether or not
        // they are in the favourite deck. raised and boxes are totals since day 0, not the day's
        // own.
        Days.Add(
            new DayEnd(
                own.pvp.topRank,
                own.cards.Where(static card => !IsHerald(card))
                    .Select(static card => (double)card.level)
                    .OrderDescending()
                    .Take(7)
                    .Average(),
                raised,
                Gold,
                Gems,
                boxes,
                own.ItemOf(Prize.PassPoints).count,
                news
            )
        );
    }
}
