using K.HTTP;
using K.NetworkPackets;
using Card = K.HTTP.Card;

namespace RuneClash.HomeServer;

/// <summary>
/// The arenas, which are special battle modes. A player's run in an arena lasts until he has won or lost a certain number of battles, or
/// the arena closes. Its reward depends on the victories.
/// </summary>
[Commands]
public static class ModeCommands
{
    private const int CardsInDeck = 7;

    /// <summary>Number of Heralds in the pool of random cards from which a player builds his deck for a sealed arena.</summary>
    private const int Heralds = 3;

    /// <summary>Number of other cards of each rarity in that pool.</summary>
    private static readonly (enumCardRarity Rarity, int Count)[] PoolCards =
    [
        (enumCardRarity.COMMON, 9),
        (enumCardRarity.RARE, 5),
        (enumCardRarity.MYTHIC, 2),
    ];

    public static Response List(Call call, ModeListRequest request) => new ModeListResponse { modeList = [.. ModeSeasons.List(call.Now)] };

    /// <summary>Starts a run. The first one while an arena is open may be free.</summary>
    public static Response Join(Call call, ModeJoinRequest request)
    {
        Account account = call.Account;
        if (
            ModeSeasons.Find(call.Now, request.seasonId) is not { } season
            || call.Now < season.open
            || call.Now >= season.close
            || DB.Instance.FindModeConfigProperty(season.eventId) is not { } rules
        )
            throw new Refusal(Result.NO_SEASON);
        Modes? old = account.modes.Find(run => run.id == rules.MODE_ID);
        bool isSecond = old != null && old.lastJoinTimestamp > season.open && old.lastJoinTimestamp < season.close;
        if ((isSecond && rules.RETRY_AVALID == 0) || IsInside(account, call.Now))
            throw new Refusal(Result.FAIL_CONTENT_LOCK);
        Settle(account, call.Now, true);
        Bag bag = new(call);
        if ((isSecond || rules.FREE_ADMISSION == 0) && rules.SHOP_ID > 0)
            bag.Pay(ServerTables.Product(rules.SHOP_ID));

        Modes run = new()
        {
            id = rules.MODE_ID,
            joinCnt = (old?.joinCnt ?? 0) + 1,
            winRewardMax = old?.winRewardMax ?? 0,
            lastJoinTimestamp = call.Now,
        };
        account.modes.RemoveAll(held => held.id == run.id);
        account.modes.Add(run);
        account.user.modeSeasonId = season.seasonId;
        if ((GAME_TYPE)rules.MODE_ID is GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_sealed_trial)
        {
            account.modePool = [.. DealPool(rules)];
            account.modeDecks.RemoveAll(deck => deck.modeId == rules.MODE_ID);
            account.modeDecks.Add(
                new ModeDeck { modeId = rules.MODE_ID, slots = [.. Enumerable.Range(0, CardsInDeck).Select(static _ => new DeckSlot())] }
            );
        }
        return new ModeJoinResponse
        {
            user = account.user,
            modes = [run],
            items = bag.Items,
            modeDeckPool = [.. account.modePool],
            modeDecks = [.. account.modeDecks],
        };
    }

    /// <summary>
    /// Gives the next bonus for victories. A player gets each bonus only once. When he has got all of them, later runs bring the
    /// `ADDITION_REPEAT_REWARD` instead.
    /// </summary>
    public static Response TakeWinReward(Call call, ModeWinRewardRequest request)
    {
        (Modes run, ModeRewardProperty[] rows) = OwnRun(call);
        (REWARD_TYPE type, int id, int count) = NextPrize(run, rows) ?? throw new Refusal(Result.ALREADY_RECEIVE);
        Bag bag = new(call);
        Goods goods = bag.Add(type, id, count);
        return bag.Tell(new ModeWinRewardResponse { modes = [run] }, goods);
    }

    /// <summary>Gives the main reward of a run that is over or whose arena has closed.</summary>
    public static Response TakeReward(Call call, ModeReward request)
    {
        (Modes run, ModeRewardProperty[] rows) = OwnRun(call);
        ModeInfo season = ModeSeasons.Find(call.Now, call.Account.user.modeSeasonId)!;
        if (
            run.rewardTimestamp != 0
            || (call.Now < season.close && !ModeSeasons.IsFinished(run, DB.Instance.FindModeConfigProperty(season.eventId)!))
        )
            throw new Refusal(Result.ALREADY_RECEIVE);
        run.rewardTimestamp = call.Now;
        Bag bag = new(call);
        ModeRewardProperty? row = Array.Find(rows, row => row.WIN_COUNT == run.win);
        return bag.Tell(
            new ModeRewardResponse { modes = [run] },
            row == null ? null : bag.Add(row.BASE_REWARD_TYPE, row.BASE_REWARD_VALUE, row.BASE_REWARD_COUNT)
        );
    }

    public static Response SaveDeck(Call call, SaveModeDeckRequest request)
    {
        Account account = call.Account;
        if (
            ModeSeasons.Find(call.Now, account.user.modeSeasonId) is not { } season
            || DB.Instance.FindModeConfigProperty(season.eventId) is not { } rules
            || account.modeDecks.Find(deck => deck.modeId == rules.MODE_ID) is not { } deck
        )
            throw new Refusal(Result.NO_SEASON);
        DeckSlot[] slots =
        [
            .. (request.slots ?? []).Select(slot => new DeckSlot
            {
                cardBaseId = slot.cardBaseId,
                level = LevelInPool(account, slot.cardBaseId),
            }),
        ];
        // an incomplete deck can be saved, but not played
        IEnumerable<IGrouping<int, DeckSlot>> cards = slots
            .Append(new DeckSlot { cardBaseId = request.hrId })
            .Where(static slot => slot.cardBaseId > 0)
            .GroupBy(static slot => slot.cardBaseId);
        if (slots.Length != CardsInDeck || cards.Any(same => same.Count() > 1 || LevelInPool(account, same.Key) == 0))
            return new SaveModeDeckResponse
            {
                _error = (int)Result.CHANGE_MODE_DECK_POOL,
                modeDecks = [.. account.modeDecks],
                modeDeckPool = [.. account.modePool],
            };
        deck.hrId = request.hrId;
        deck.hrSkinId = request.hrId;
        deck.hrLevel = LevelInPool(account, request.hrId);
        deck.slots = slots;
        deck.mapColor = BoardOf(request);
        return new SaveModeDeckResponse { modeDeck = deck };
    }

    /// <summary>Sends the prizes of a run by mail if its arena has closed and the player can't take them himself any more.</summary>
    /// <param name="isLeaving">The player starts a new run. The prizes of an arena that isn't open are then sent at once.</param>
    internal static void Settle(Account account, long now, bool isLeaving = false)
    {
        int opening = account.user.modeSeasonId;
        if (opening == 0)
            return;
        // an arena that the timetable doesn't contain yet was joined while the clock was ahead
        bool isOpen = now < ModeSeasons.Find(now, opening)?.close;
        if (ModeSeasons.IsForgotten(now, opening) || (isLeaving && !isOpen))
            SendPrizes(account, now);
    }

    /// <summary>Ends the player's run. The prizes that he has not taken are sent by mail.</summary>
    internal static void SendPrizes(Account account, long now)
    {
        int opening = account.user.modeSeasonId;
        account.user.modeSeasonId = 0;
        if (
            ModeSeasons.ConfigOf(opening) is not { } rules
            || account.modes.Find(run => run.id == rules.MODE_ID) is not { rewardTimestamp: 0 } run
        )
            return;
        long before = account.lastLetter;
        account.endedRun = new EndedRun { opening = opening, run = JsonFields.FromJson<Modes>(JsonFields.ToJson(run))! };
        run.rewardTimestamp = now;
        ModeRewardProperty[] rows = [.. DB.Instance.FindModeRewardPropertyByGroupId(rules.MODE_REWARD_TABLE_REWARD_ID)];
        if (Array.Find(rows, row => row.WIN_COUNT == run.win) is { BASE_REWARD_TYPE: not REWARD_TYPE.NONE } row)
            Mailbox.Post(account, now, Mailbox.Battle, row.BASE_REWARD_TYPE, row.BASE_REWARD_VALUE, row.BASE_REWARD_COUNT);
        while (NextPrize(run, rows) is { } prize)
            Mailbox.Post(account, now, Mailbox.Battle, prize.Type, prize.Id, prize.Count);
        while (before < account.lastLetter)
            account.endedRun.letters.Add(++before);
    }

    /// <summary>
    /// Called when the server's clock was set back. Continues a run that had ended only because the clock was ahead, and removes the
    /// letters with its prizes. If the player has already opened one of them, the run stays ended.
    /// </summary>
    internal static void GoOn(Account account, long now)
    {
        if (
            account.endedRun is not { } ended
            || account.user.modeSeasonId != 0
            || ModeSeasons.IsForgotten(now, ended.opening)
            || !ended.letters.TrueForAll(sn => account.mail.Exists(letter => letter.sn == sn))
        )
            return;
        account.mail.RemoveAll(letter => ended.letters.Contains(letter.sn));
        account.modes[account.modes.FindIndex(run => run.id == ended.run.id)] = ended.run;
        account.user.modeSeasonId = ended.opening;
        account.endedRun = null;
    }

    /// <summary>The board colour that the player has chosen. If there is no map of that colour, the Herald's colour counts.</summary>
    private static enumCardColor BoardOf(SaveModeDeckRequest request)
    {
        if (DB.Instance.UseableMapIds.Any(id => (int?)DB.Instance.FindMapProperty(id)?.MAP_COLOR == request.mapColor))
            return (enumCardColor)request.mapColor;
        return DeckCommands.FirstOf(DB.Instance.FindCardProperty(request.hrId)?.CARD_COLOR ?? enumCardColor.WHITE);
    }

    internal static bool IsPlayable(Account account, ModeDeck? deck) =>
        deck is { hrId: > 0, slots: { Length: CardsInDeck } slots }
        && Array.TrueForAll(slots, slot => LevelInPool(account, slot.cardBaseId) > 0)
        && LevelInPool(account, deck.hrId) > 0;

    /// <summary>
    /// Returns the next bonus that the victories of this run have reached, and marks it as taken. null when there is none.
    /// </summary>
    private static (REWARD_TYPE Type, int Id, int Count)? NextPrize(Modes run, ModeRewardProperty[] rows)
    {
        bool isFirst = run.winRewardMax < rows.Max(static row => row.WIN_COUNT);
        ModeRewardProperty? row = rows.OrderBy(static row => row.WIN_COUNT)
            .FirstOrDefault(row => row.WIN_COUNT > run.winReward && row.WIN_COUNT <= run.win && HasPrize(row));
        if (row == null)
            return null;
        run.winReward = row.WIN_COUNT;
        run.winRewardMax = Math.Max(run.winRewardMax, row.WIN_COUNT);
        return isFirst
            ? (row.ADDITION_REWARD_TYPE, row.ADDITION_REWARD_VALUE, row.ADDITION_REWARD_COUNT)
            : (row.ADDITION_REPEAT_REWARD_TYPE, row.ADDITION_REPEAT_REWARD_VALUE, row.ADDITION_REPEAT_REWARD_COUNT);

        bool HasPrize(ModeRewardProperty row) =>
            isFirst ? row.WIN_COUNT > run.winRewardMax && row.ADDITION_REWARD_VALUE > 0 : row.ADDITION_REPEAT_REWARD_VALUE > 0;
    }

    private static int LevelInPool(Account account, int card) => account.modePool.Find(held => held.cardBaseId == card)?.level ?? 0;

    private static bool IsInside(Account account, long now)
    {
        if (
            ModeSeasons.Find(now, account.user.modeSeasonId) is not { } season
            || now >= season.close
            || DB.Instance.FindModeConfigProperty(season.eventId) is not { } rules
        )
            return false;
        return account.modes.Find(run => run.id == rules.MODE_ID) is { rewardTimestamp: 0 };
    }

    private static (Modes Run, ModeRewardProperty[] Rows) OwnRun(Call call)
    {
        if (
            ModeSeasons.Find(call.Now, call.Account.user.modeSeasonId) is not { } season
            || DB.Instance.FindModeConfigProperty(season.eventId) is not { } rules
            || call.Account.modes.Find(run => run.id == rules.MODE_ID) is not { } run
        )
            throw new Refusal(Result.NO_SEASON);
        return (run, [.. DB.Instance.FindModeRewardPropertyByGroupId(rules.MODE_REWARD_TABLE_REWARD_ID)]);
    }

    private static IEnumerable<Card> DealPool(ModeConfigProperty rules)
    {
        int[] heralds = [.. DB.Instance.FindAllHRBaseCardList().Select(static card => card.CARD_ID)];
        System.Random.Shared.Shuffle(heralds);
        int heraldLevel = DB.Instance.FindTierRankProperty(rules.RANK)?.HR_LEVEL ?? 1;
        IEnumerable<Card> pool = heralds
            .Take(Heralds)
            .Select(id => new Card
            {
                cardBaseId = id,
                level = heraldLevel,
                skinId = id,
                state = (int)CardDataState.Own,
            });
        IEnumerable<Card> others = PoolCards
            .SelectMany(kind => ServerTables.Draw.Pick(kind.Rarity, int.MaxValue, kind.Count))
            .Select(id => new Card
            {
                cardBaseId = id,
                level = rules.RANK,
                state = (int)CardDataState.Own,
            });
        return pool.Concat(others);
    }
}
