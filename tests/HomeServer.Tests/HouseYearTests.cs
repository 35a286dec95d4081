/*
 * Checks the calendar of the game and the goods it hands out, without waiting for time to pass. A
 * test sets `Passed`, the time since the start date, to move the server's clock, and `Give` to
 * edit an account directly. It then sends requests as a client through `Ask`, and reads the
 * outcome from the reply or through `Own` and `Count`. A few tests change tables that the server
 * itself reads, and put them back in a `finally` block.
 */
using System.Globalization;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.HomeServer.Scripted;
using Card = K.HTTP.Card;

namespace RuneClash.HomeServer.Tests;

/// <summary>
/// Seasons, events, arenas and rankings through the year, and the goods that players get. The tests begin on 10 March 2031, in the second
/// week of the third season.
/// </summary>
public sealed class HouseYearTests : ServerTest
{
    /// <summary>
    /// A key is the year followed by the number of the season. 3 January 2027 is a Sunday, so it
    /// still belongs to season 13 of 2026, and 202701 begins on the next day. The season from 3
    /// December 2029 has 35 days, because 28 days later it is 31 December, and the first Monday of
    /// 2030 is 7 January.
    /// </summary>
    [Theory]
    [InlineData("2027-01-03", 202613, "2026-12-07", 28)]
    [InlineData("2027-01-04", 202701, "2027-01-04", 28)]
    [InlineData("2029-12-31", 202913, "2029-12-03", 35)]
    [InlineData("2030-01-07", 203001, "2030-01-07", 28)]
    public void Seasons_last_four_weeks_from_the_first_Monday_of_the_year(string date, int key, string begin, int days)
    {
        // Adds half a day, 43200 seconds, so that the moment lies well inside the date and not on
        // the border of two seasons.
        long noon = Days.StartOf(Days.Of(DateOnly.Parse(date, CultureInfo.InvariantCulture))) + 43200;
        Season season = Season.At(noon);
        Assert.Equal(
            (key, DateOnly.Parse(begin, CultureInfo.InvariantCulture), days),
            (season.Key, Days.DateOf(Days.Of(season.Start)), (int)((season.End - season.Start) / Days.Seconds))
        );
        // Neighbouring seasons must meet without a gap or an overlap, so the end of one is the
        // first second of the next.
        Assert.Equal((season.Start, season.End), (season.Before.End, season.Next.Start));
    }

    [Fact]
    public void The_sign_in_lists_the_seasons_of_a_year_and_an_older_one_with_open_rewards()
    {
        using ScriptedClient player = SignIn("faithful");
        // The lists must reach a year ahead, so that a client can look up a coming season or week.
        long inAYear = Server.Api.Now + (365 * Days.Seconds);
        // For the weeks of the team missions, the list may end up to two weeks before the year is
        // over.
        Assert.Contains(
            player.Login!.teamMissionSchedule!,
            week =>
                week.startTimestamp <= inAYear - (2 * Days.InWeek * Days.Seconds)
                && week.endTimestamp > inAYear - (2 * Days.InWeek * Days.Seconds)
        );
        Assert.Contains(player.Login.lumenPassSeasonSchedule!, season => season.startTimestamp <= inAYear && season.endTimestamp > inAYear);
        // The player last took part in season 12 of 2030 and may still have rewards to collect
        // there.
        Give(player, static account => account.pass.prevJoinSeasonId = 203012);
        player.SignIn();
        // The old season comes first, then the last one and the present one. Seasons 203013 and
        // 203101 lie between them but are not listed.
        Assert.Equal([203012, 203102, 203103], player.Login!.lumenPassSeasonSchedule!.Take(3).Select(static season => season.id));
    }

    [Fact]
    public void Each_season_has_its_own_pass_and_the_week_a_third_quest()
    {
        using ScriptedClient player = SignIn("seasoned");
        // Index 0 is the season before, so the present one is at index 1.
        LumenPassSchedule now = player.Login!.lumenPassSeasonSchedule![1];
        Assert.Equal((203103, 3, 203103), (now.id, now.rewardGroupId, player.Login.lumenPass!.joinSeasonId));
        Quest week = player.Login.quests!.Single(quest => quest.slotNo == 3);
        // The quests of the week have ids above 100. 10 March lies in the second week of the
        // season that began on 3 March.
        Assert.Equal((true, 2), (week.id > 100, week.week));
        Assert.All(
            player.Login.quests!,
            quest => Assert.False(DB.Instance.FindQuestProperty(quest.id) is { GOAL: QUEST_GOAL.HeraldBattles, GOAL_VALUE: > 2 })
        );

        // The quest in slot 3 can be exchanged once, and a second request straight afterwards is
        // refused.
        Assert.Equal(0, player.Ask<QuestResetResponse>(new QuestResetRequest(3))._error);
        Assert.Equal((int)Result.RESET_HIT_MAX, player.Ask<QuestResetResponse>(new QuestResetRequest(3))._error);
        // a completed quest stays, and the next one comes when the player takes its reward
        Give(player, account => account.quests.Find(quest => quest.slotNo == 3)!.count = 1000);
        // The clock now stands in the third week. A quest that still names week 2 is therefore the
        // one that was kept, and one that names week 3 is its successor.
        Passed = TimeSpan.FromDays(7);
        Assert.Equal(2, player.Ask<QuestRefreshResponse>(new QuestRefreshRequest()).quests!.Single(quest => quest.slotNo == 3).week);
        int before = Count(player, Prize.PassPoints);
        Assert.Equal(0, player.Ask<QuestRewardGetResponse>(new QuestRewardGetRequest(3))._error);
        Assert.Equal(before + 160, Count(player, Prize.PassPoints));
        Assert.Equal(3, player.Ask<QuestRefreshResponse>(new QuestRefreshRequest()).quests!.Single(quest => quest.slotNo == 3).week);
    }

    /// <summary>While the pass is locked, the client doesn't show its points.</summary>
    [Fact]
    public void Battles_bring_pass_points_only_after_the_pass_is_unlocked()
    {
        using ScriptedClient player = SignIn("newcomer");
        // The win that reaches the configured number still brings no points. The one after it is
        // the first that counts.
        Win(ServerTables.Rewards.Config.pass_get_win_count);
        Assert.Equal(0, Count(player, Prize.PassPoints));
        Win(1);
        Assert.Equal(ServerTables.Rewards.Battles[1].WIN_PASS_POINT, Count(player, Prize.PassPoints));

        // Applies won battles directly to the account, so no battle has to be played.
        void Win(int times) =>
            Server.Api.Do(() =>
            {
                for (int i = 0; i < times; i++)
                    BattleResults.Apply(
                        Server.Api.Accounts,
                        new PlayerList.Player { uid = player.Uid },
                        GAME_TYPE.pvp,
                        outcome: 1,
                        new Deeds(),
                        Server.Api.Now
                    );
            });
    }

    /// <summary>The client shows the price of the product that is set for the season, so the server must charge that price.</summary>
    [Fact]
    public void A_pass_costs_what_its_season_says()
    {
        using ScriptedClient player = SignIn("thrifty");
        // These are the terms of the season that the player has joined, and the server charges by
        // the same object.
        LumenPassSchedule season = PassCommands.TermsOf(player.Login!.lumenPass!.joinSeasonId);
        // The other product is cheaper than the usual one, so the number of gems that is left
        // shows which price was charged.
        ShopPackageList other = ServerTables.Rewards.Shop.First(product =>
            product.priceItemTableItemCode == Prize.Gems
            && product.priceValue > 0
            && product.priceValue < ServerTables.Product(season.upgradeShopId).priceValue
        );
        (int usual, int gems) = (season.upgradeShopId, Count(player, Prize.Gems));
        try
        {
            season.upgradeShopId = other.id;
            Assert.Equal(0, player.Ask<LumenPassBuyPassResponse>(new LumenPassBuyPassRequest())._error);
            Assert.Equal(gems - other.priceValue, Count(player, Prize.Gems));
        }
        finally
        {
            // The terms are shared, so without this step later purchases in the same process would
            // be charged the wrong price.
            season.upgradeShopId = usual;
        }
    }

    /// <summary>After a lost connection, the client may repeat the request much later.</summary>
    [Fact]
    public void A_pass_that_was_offered_in_the_last_season_is_not_sold_for_the_new_one()
    {
        using ScriptedClient player = SignIn("late");
        (int season, int gems) = (player.Login!.lumenPass!.joinSeasonId, Count(player, Prize.Gems));
        // 28 days lead to 7 April, in the season that began on 31 March.
        Passed = TimeSpan.FromDays(28);
        // The request names the season for which the pass was offered. That season is over, so the
        // server refuses it and takes no gems.
        Assert.Equal((int)Result.NO_SEASON, player.Ask<LumenPassBuyPassResponse>(new LumenPassBuyPassRequest(0, 0, season))._error);
        Assert.Equal(gems, Count(player, Prize.Gems));
        player.SignIn();
        // The new sign-in brings the number of the present season, and with it the same request
        // succeeds.
        season = player.Login.lumenPass!.joinSeasonId;
        Assert.Equal(0, player.Ask<LumenPassBuyPassResponse>(new LumenPassBuyPassRequest(0, 0, season))._error);
    }

    /// <summary>The quest table may have so few rows that the player already has all of them.</summary>
    [Fact]
    public void A_player_who_has_every_quest_still_gets_a_new_one()
    {
        using ScriptedClient player = SignIn("content");
        // The slots begin above 10, so the added quests don't take the place of the one in slot 3,
        // which is exchanged below.
        Give(
            player,
            static account =>
                account.quests.AddRange(DB.Instance.questTable.Keys.Select(static id => new Quest { id = id, slotNo = id + 10 }))
        );
        // No quest is left that the player lacks, so the dealer must accept one that he already
        // has instead of failing.
        Assert.Equal(0, player.Ask<QuestResetResponse>(new QuestResetRequest(3))._error);
    }

    /// <summary>The pass doesn't show such a quest, and it would take the place of one that can be completed.</summary>
    [Fact]
    public void A_quest_without_a_type_is_never_dealt()
    {
        using ScriptedClient player = SignIn("wishful");
        // Quest 101 keeps its type and the ones after it lose theirs, so it is the one possible
        // choice for slot 3.
        QuestProperty[] others = [.. DB.Instance.questTable.Values.Where(static quest => quest.GetKey() > 101)];
        try
        {
            Array.ForEach(others, static quest => quest.QUEST_TYPE = QUEST_TYPE.None);
            // The choice is random, so it is repeated 50 times. A quest without a type would very
            // probably turn up in that many deals.
            Give(
                player,
                account => Assert.All(Enumerable.Range(0, 50), _ => Assert.Equal(101, QuestDealer.Deal(account, 3, Server.Api.Now).id))
            );
        }
        finally
        {
            Array.ForEach(others, static quest => quest.QUEST_TYPE = QUEST_TYPE.Common_Daily);
        }
    }

    /// <summary>The shop also sells cards that none of the player's Heralds can lead. He can't put them into a deck.</summary>
    [Fact]
    public void A_player_is_asked_to_play_cards_of_a_colour_only_when_he_has_a_herald_for_them()
    {
        const int redHerald = 1401;
        const int redCard = 2401;
        // The quest is looked up by its goal, so the test doesn't depend on its id.
        int red = DB
            .Instance.questTable.Values.First(static quest => quest is { GOAL: QUEST_GOAL.CardsPlayed, GOAL_VALUE: (int)enumCardColor.RED })
            .GetKey();
        using ScriptedClient player = SignIn("colourful");
        Give(
            player,
            account =>
            {
                // First the account has a red card without a Herald who can lead it, then the
                // Herald is added. The card alone must not bring the quest.
                account.cards.Add(new Card { cardBaseId = redCard, level = 1 });
                Assert.DoesNotContain(red, Dealt(account));
                account.cards.Add(new Card { cardBaseId = redHerald, level = 1 });
                Assert.Contains(red, Dealt(account));
            }
        );

        // Deals 500 times for slot 1, because the choice is random. With so many deals, a quest
        // that is possible is almost sure to appear, and its absence means that it was left out on
        // purpose.
        static int[] Dealt(Account account) => [.. Enumerable.Range(0, 500).Select(_ => QuestDealer.Deal(account, 1, account.seen).id)];
    }

    /// <summary>The last season of a year has a fifth week in every fifth or sixth year.</summary>
    [Fact]
    public void A_fifth_week_of_a_season_has_a_quest_that_can_be_exchanged_like_any_other()
    {
        // The last season of 2035 begins on 3 December, and the first Monday of 2036 is 7 January.
        // So it has 35 days, and the player starts in its first week.
        Passed = TimeSpan.FromSeconds(Days.StartOf(Days.Of(new DateOnly(2035, 12, 4))) - Server.Api.Now);
        using ScriptedClient player = SignIn("patient");
        Assert.Equal(0, player.Ask<QuestResetResponse>(new QuestResetRequest(3))._error);
        // 28 days later it is 1 January 2036, still in the same season but in its fifth week.
        Passed += TimeSpan.FromDays(28);
        QuestResetResponse reply = player.Ask<QuestResetResponse>(new QuestResetRequest(3));
        // The exchange from the first week is no longer counted, so the count after this one is 1
        // and not 2.
        Assert.Equal((0, 5, 1), (reply._error, reply.quest!.week, reply.lumenPassResets![0].resetCount));
    }

    [Fact]
    public void A_player_from_the_time_of_monthly_seasons_keeps_pass_points_and_open_rewards()
    {
        using ScriptedClient player = SignIn("old");
        // With `isInSeasons` off, the keys are those of the former calendar. 203103 and 203102
        // happen to be the keys of the present and the last four-week season too. The reward key 0
        // leaves the reward of the last season open.
        Give(
            player,
            account =>
            {
                account.isInSeasons = false;
                (
                    account.pvp.seasonKey,
                    account.pvp.prevSeasonKey,
                    account.pvp.seasonRewardKey,
                    account.pvp.seasonPoint,
                    account.pvp.seasonPlayCount
                ) = (203103, 203102, 0, 3000, 20);
                (account.pass.joinSeasonId, account.pass.buyPassSeasonId) = (203103, 203103);
                account.ItemOf(Prize.PassPoints).count = 700;
            }
        );
        Passed = TimeSpan.FromDays(1);
        LumenPassSeasonRefreshResponse pass = player.Ask<LumenPassSeasonRefreshResponse>(new LumenPassSeasonRefreshRequest());
        RankerListResponse ranking = player.Ask<RankerListResponse>(new RankerListRequest(0, 0));
        // Neither the purchased pass nor its 700 points may be lost when the account moves to the
        // new calendar.
        Assert.Equal((203103, 203103, 700), (pass.lumenPass!.joinSeasonId, pass.lumenPass.buyPassSeasonId, pass.items![0].count));
        // `isReward` is 1 because the reward of season 203102 has not been collected yet.
        Assert.Equal((3000, 203102, 1), (ranking.pvp!.seasonPoint, ranking.pvp.prevSeasonKey, ranking.isReward));
    }

    [Fact]
    public void Copies_of_a_finished_card_become_gold()
    {
        using ScriptedClient player = SignIn("finisher");
        int id = player
            .Login!.cards!.First(card => DB.Instance.FindCardProperty(card.cardBaseId)!.CARD_RARITY == enumCardRarity.COMMON)
            .cardBaseId;
        Give(
            player,
            account =>
            {
                // At level 9 the card is one step below its last level, and 500 copies are more
                // than this step needs.
                Card card = account.cards.Find(card => card.cardBaseId == id)!;
                (card.level, card.count, account.pvp.seasonRank, account.ItemOf(Prize.Gold).count) = (9, 500, 10, 100_000);
            }
        );
        CardUpgradeCost cost = DB.Instance.FindCardUpgradeCostWithNextLevel(enumCardRarity.COMMON, 9)!;
        CardUpgradeResponse raised = player.Ask<CardUpgradeResponse>(new CardUpgradeRequest { cardBaseId = id });
        // The step costs gold and copies, and each copy that is left over brings 5 gold. If it
        // needed 400 copies, for example, the other 100 would bring 500 gold.
        int gold = 100_000 - cost.REQ_GOLD + ((500 - cost.REQ_COUNT) * 5);
        Assert.Equal((10, 0, gold), (raised.cards![0].level, raised.cards[0].count, Count(player, Prize.Gold)));
        // Three copies of a card that is already finished bring 3 × 5 = 15 gold, and the number of
        // copies stays 0.
        Give(player, account => new Bag(account, 0).Add(REWARD_TYPE.CARD, id, 3));
        Assert.Equal((0, gold + 15), (Own(player).cards.Find(card => card.cardBaseId == id)!.count, Count(player, Prize.Gold)));
    }

    /// <summary>The limit may have been higher when the player got the gold.</summary>
    [Fact]
    public void A_player_with_more_gold_than_the_limit_keeps_it()
    {
        using ScriptedClient player = SignIn("hoarder");
        Give(
            player,
            static account =>
            {
                // The amount is set directly, past the limit. Adding 10 must then neither raise it
                // nor cut it down to the limit.
                account.ItemOf(Prize.Gold).count = 10_000_500;
                new Bag(account, 0).Add(REWARD_TYPE.ITEM, Prize.Gold, 10);
            }
        );
        Assert.Equal(10_000_500, Count(player, Prize.Gold));
    }

    [Fact]
    public void A_bought_Herald_brings_his_cards_and_a_deck()
    {
        using ScriptedClient player = SignIn("collector");
        // The player begins with two decks, so the deck of the new Herald gets number 3.
        Assert.Equal([1101, 1201], player.Login!.decks!.Select(deck => deck.hrId));
        // A purchase must carry the hash of the product list that the client has seen.
        long hash = player.Ask<ShopPackageListResponse>(new ShopPackageListRequest()).shopPackageHash;
        ShopPackageBuyResponse bought = player.Ask<ShopPackageBuyResponse>(
            new ShopPackageBuyRequest { shopId = 2100404, shopPackageHash = hash }
        );
        SimpleDeck deck = Assert.Single(bought.decks!);
        Assert.Equal((1401, 3), (deck.hrId, deck.deckNo));
        // A deck that contained a card the player doesn't own could not be played, so each slot is
        // compared with his cards.
        Assert.All(deck.slots!, slot => Assert.Contains(Own(player).cards, card => card.cardBaseId == slot.cardBaseId));
        Assert.Equal(0, player.Ask<SelectDeckResponse>(new SelectDeckRequest { deckNo = deck.deckNo })._error);
    }

    [Fact]
    public void A_Herald_wears_his_first_costume_at_once_and_keeps_it_when_the_next_one_comes()
    {
        using ScriptedClient player = SignIn("tailor");
        // The first round shows that a costume is put on at once, the second that 1103 doesn't
        // replace 1102. The costume is stored for the Herald and in his deck, and the two must
        // agree.
        foreach (int costume in (int[])[1102, 1103])
        {
            Give(player, account => new Bag(account, 0).Add(REWARD_TYPE.SKIN, costume, 1));
            Assert.Equal((1102, 1102), (Own(player).CostumeOf(1101), Own(player).decks.Find(static deck => deck.hrId == 1101)!.hrSkinId));
        }
    }

    [Fact]
    public void A_player_who_bought_a_Herald_gets_the_price_back_when_he_would_win_him()
    {
        using ScriptedClient player = SignIn("impatient");
        long hash = player.Ask<ShopPackageListResponse>(new ShopPackageListRequest()).shopPackageHash;
        int before = Count(player, Prize.Gems);
        // This is the product with Herald 1401, the same one that the rank reward would bring.
        player.Ask<ShopPackageBuyResponse>(new ShopPackageBuyRequest { shopId = 2100404, shopPackageHash = hash });
        Assert.True(Count(player, Prize.Gems) < before);
        // Ten points are enough to open the rank reward that contains the Herald.
        Give(player, static account => account.pvp.seasonPoint = 10);
        Reward met = player.Ask<RankPointRewardGetResponse>(new RankPointRewardRequest()).goods!.reward!;
        // The reward still names the Herald, but `receive` is 0 and `addId` names gems, so the
        // client can show what he got instead.
        Assert.Equal((1401, 0, Prize.Gems), (met.id, met.receive, met.addId));
        // The number of gems is the same as before the purchase, so the full price came back.
        Assert.Equal(before, Count(player, Prize.Gems));
    }

    [Fact]
    public void A_new_rank_brings_an_offer_until_it_is_bought()
    {
        using ScriptedClient player = SignIn("climber");
        ShopPackageListResponse Ask() => player.Ask<ShopPackageListResponse>(new ShopPackageListRequest());
        Assert.Empty(Ask().spotGoods!);
        // The offer depends on the highest rank reached, so it is enough to set that, without any
        // battles.
        Give(player, static account => account.pvp.topRank = 3);
        Assert.Equal(2100903, Assert.Single(Ask().spotGoods!).id);
        // The list is requested again for its hash, because the purchase must match the list that
        // now contains the offer.
        Assert.Equal(
            0,
            player
                .Ask<ShopPackageBuyResponse>(new ShopPackageBuyRequest { shopId = 2100903, shopPackageHash = Ask().shopPackageHash })
                ._error
        );
        Assert.Empty(Ask().spotGoods!);
    }

    [Fact]
    public void Boxes_contain_only_cards_that_the_player_can_play_and_a_single_amount_of_gold()
    {
        using ScriptedClient player = SignIn("winner");
        Give(
            player,
            account =>
            {
                // The contents are random, so one box would prove little.
                for (int i = 0; i < 50; i++)
                {
                    // Adding a box to the bag opens it, and `pack` lists what was inside. The
                    // contents are grouped by type to check items and cards apart.
                    ILookup<REWARD_TYPE, Reward> found = new Bag(account, 0)
                        .Add(REWARD_TYPE.RANDOM_BOX, 2000003, 1)
                        .pack!.Select(static found => found.reward!)
                        .ToLookup(static reward => reward.type);
                    // Two entries for gold would show the player two separate amounts from one
                    // box.
                    Assert.Single(found[REWARD_TYPE.ITEM]);
                    // Colours are bit flags. The result is not zero if the card has white or blue,
                    // or both, which are the colours that this player's Heralds can lead.
                    Assert.All(
                        found[REWARD_TYPE.CARD],
                        static card =>
                            Assert.NotEqual(0, (int)(DB.Instance.FindCardProperty(card.id)!.CARD_COLOR & enumCardColor.WHITE_BLUE))
                    );
                }
            }
        );
    }

    [Fact]
    public void Chains_of_products_are_bought_in_order_and_event_offers_only_during_the_event()
    {
        using ScriptedClient player = SignIn("shopper");
        // The hash is read once and is still accepted after the clock has moved by more than a
        // year.
        long hash = player.Ask<ShopPackageListResponse>(new ShopPackageListRequest()).shopPackageHash;
        int Buy(int id) => player.Ask<ShopPackageBuyResponse>(new ShopPackageBuyRequest { shopId = id, shopPackageHash = hash })._error;
        // The second product of the chain is refused while the first has not been bought.
        Assert.NotEqual(0, Buy(2101712));
        // A tuple is evaluated from left to right, so 2101711 is bought before 2101712 is tried.
        Assert.Equal((0, 0), (Buy(2101711), Buy(2101712)));
        Passed = TimeSpan.FromDays(7);
        // A product of the chain that was bought once stays sold, even a week later.
        Assert.NotEqual(0, Buy(2101712));

        // the event Great Tide lasts from 20 to 26 March and recurs each year
        const int offer = 2101602;
        // The clock stands at 17 March, three days before the event begins.
        Assert.NotEqual(0, Buy(offer));
        // The days lead to 22 March 2031 and to 22 March 2032. It takes 366 days because 29
        // February 2032 lies between them.
        foreach (int days in (int[])[12, 12 + 366])
        {
            Passed = TimeSpan.FromDays(days);
            Assert.Equal(offer, Assert.Single(player.Ask<ShopPackageListResponse>(new ShopPackageListRequest()).spotGoods!).id);
            Assert.Equal(0, Buy(offer));
            // The offer can be bought once during an event, and the next year's event makes it
            // available again.
            Assert.NotEqual(0, Buy(offer));
        }
    }

    [Fact]
    public void The_arena_opens_by_its_timetable()
    {
        using ScriptedClient player = SignIn("fighter");
        // Monday of the second week: a draft arena is open all week, and the trial mode of the sealed arena opens on Friday
        ModeInfo[] list = player.Ask<ModeListResponse>(new ModeListRequest()).modeList!;
        long now = Server.Api.Now;
        // `Single` also proves that no second mode is open at this moment.
        ModeInfo draft = Assert.Single(list, mode => mode.open <= now && now < mode.close);
        ModeInfo trial = Assert.Single(list, mode => mode.eventId == (int)GAME_TYPE.Arena_sealed_trial);
        // The trial opens four days after the draft, which leads from Monday to Friday.
        Assert.Equal((201, 4 * Days.Seconds), (draft.eventId, (int)(trial.open - draft.open)));
        // A client joins a mode by its season id alone, so two modes with the same id could not be
        // told apart.
        Assert.Equal(list.Length, list.Select(mode => mode.seasonId).Distinct().Count());
        // The trial is listed before it opens, but nobody can join it yet.
        Assert.Equal((int)Result.NO_SEASON, player.Ask<ModeJoinResponse>(new ModeJoinRequest { seasonId = trial.seasonId })._error);
        int gold = Count(player, Prize.Gold);
        Assert.Equal(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest { seasonId = draft.seasonId })._error);
        // joining the draft arena is free the first time, and costs gold the second time
        Assert.Equal(gold, Count(player, Prize.Gold));
        Passed = TimeSpan.FromHours(1);
        // Marks the first run as finished and its reward as taken, so that the player can join the
        // same arena again.
        Give(player, account => account.modes[0].rewardTimestamp = Server.Api.Now);
        Assert.Equal(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest { seasonId = draft.seasonId })._error);
        Assert.Equal(gold - 1000, Count(player, Prize.Gold));
    }

    [Fact]
    public void Newcomers_returning_players_and_events_have_their_own_gift_calendars()
    {
        using ScriptedClient player = SignIn("guest");
        // Claims the gift and returns the stored calendar. The reply is not checked, because the
        // state of the account shows whether the gift was given.
        EventAttendance Take()
        {
            player.Ask<EventAttendanceRewardGetResponse>(new EventAttendanceRewardGetRequest());
            return Own(player).welcome;
        }
        // calendar 201 is for newcomers
        for (int day = 0; day < 7; day++)
        {
            Passed = TimeSpan.FromDays(day);
            // `Take` runs first, so the reward day is read after the gift of that day. Day 0
            // brings reward 1, and day 6 brings reward 7.
            Assert.Equal((201, day + 1), (Take().attendanceId, Own(player).welcome.rewardDay));
        }
        // the event Great Tide has calendar 4012, of type 401
        Passed = TimeSpan.FromDays(11);
        // 11 days lead to 21 March, inside the event, so its calendar replaces the finished one of
        // the newcomers and starts at reward 1.
        Assert.Equal((4012, 401, 1), (Take().attendanceId, Own(player).welcome.attendanceType, Own(player).welcome.rewardDay));
        // a player who returns after a long absence gets calendar 301 and letter 43
        Passed = TimeSpan.FromDays(40);
        // 40 days lead to 19 April. The last visit was on day 11, so the player was away for 29
        // days.
        Assert.Equal((301, 301, 1), (Take().attendanceId, Own(player).welcome.attendanceType, Own(player).welcome.rewardDay));
        Assert.Contains(Own(player).mail, letter => letter.mailId == 43);

        // a clock that was set back and forward again brings no gift twice
        Passed = TimeSpan.FromDays(11);
        // This visit at the earlier date must not make the following one look like a return after
        // a long absence.
        player.Ask<AttendanceRefreshResponse>(new AttendanceRefreshRequest());
        Passed = TimeSpan.FromDays(40);
        AttendanceRefreshResponse again = player.Ask<AttendanceRefreshResponse>(new AttendanceRefreshRequest());
        Assert.False(again.eventAttendance!.canReceive);
        // The letter for returning players came once on day 40, and the repeated return must not
        // add another.
        Assert.Single(Own(player).mail, letter => letter.mailId == 43);
    }

    [Fact]
    public void The_server_sends_one_letter_for_each_occasion()
    {
        using ScriptedClient player = SignIn("addressee");
        // 50 battles also pass the mark of 10, and rank 3 also passes rank 2, so four letters are
        // due at once.
        Give(player, account => (account.playCount, account.pvp.topRank) = (50, 3));
        player.Ask<RefreshResponse>(new RefreshRequest());
        // The second request must not send the same letters again.
        player.Ask<RefreshResponse>(new RefreshRequest());
        // letters 19 and 20 are for 10 and 50 battles, letters 32 and 33 for the ranks 2 and 3
        Assert.Equal([19, 20, 32, 33], Own(player).mail.Select(letter => letter.mailId).Where(id => id > 10).Order());
        Give(
            player,
            account =>
            {
                // The number of defeats runs from 1 to 4. The letter must come at 3 and must not
                // be repeated at 4.
                for (account.lostInARow = 1; account.lostInARow < 5; account.lostInARow++)
                    Letters.Comfort(account, Server.Api.Now);
            }
        );
        // letter 41 comes after three defeats in a row
        Assert.Single(Own(player).mail, letter => letter.mailId == 41);
        // letter 47 comes once for each event Great Tide, this year and next year
        foreach (int days in (int[])[11, 12, 11 + 366])
        {
            Passed = TimeSpan.FromDays(days);
            player.Ask<RefreshResponse>(new RefreshRequest());
        }
        // The days 11 and 12 lie in the same event and bring one letter together. The third date
        // is 21 March 2032, in the next event.
        Assert.Equal(2, Own(player).mail.Count(letter => letter.mailId == 47));
    }

    /// <summary>Guests are AI players of the server. They play at fixed hours.</summary>
    [Fact]
    public void Guests_climb_during_the_season_and_play_against_players_without_an_opponent()
    {
        using ScriptedClient player = SignIn("lonely");
        RankerListResponse early = player.Ask<RankerListResponse>(new RankerListRequest(0, 0));
        // 19.5 days lead to 29 March, shortly before the season ends on the 31st, when the guests
        // have gained most of their points.
        Passed = TimeSpan.FromDays(19.5);
        RankerListResponse late = player.Ask<RankerListResponse>(new RankerListRequest(0, 0));
        RankInfo best = late.rankers![0];
        Assert.Equal(("Old Bramble", 5600), (best.nick, best.point));
        // The same guest is looked up by his id in the earlier ranking, where he must have had
        // clearly fewer points.
        Assert.InRange(early.rankers!.First(guest => guest.uid == best.uid).point, 2500, 4500);
        Assert.Equal(late.rankers.Select(guest => guest.point).OrderDescending(), late.rankers.Select(guest => guest.point));
        UserInfoResponse profile = player.Ask<UserInfoResponse>(new UserInfoRequest(best.uid));
        // a player can copy a guest's deck only if the decks of both have the same number of cards
        Assert.Equal(
            (best.nick, 1501, 7, Own(player).user.deckSlots),
            (profile.fuser!.nick, profile.fdeck!.hrId, profile.fdeck.slots!.Length, profile.fuser.deckSlots)
        );
        Assert.Equal((profile.totalCardCount, true), (profile.fuser.cardCount, profile.fuser.winByDesTower > 0));

        // a new player meets mostly guests of his own rank, and none far above it, at any hour
        Account own = Own(player);
        // The hour is given in local time, because guests keep to the hours of the day at the
        // server's place.
        long evening = new DateTimeOffset(new DateTime(2031, 3, 29, 18, 0, 0, DateTimeKind.Local)).ToUnixTimeSeconds();
        // Ten rounds through the 24 hours after six in the evening, so that each hour is tried
        // several times.
        Account[] first = [.. Enumerable.Range(0, 24 * 10).Select(hour => Guests.OpponentOf(own, evening + (hour % 24 * 3600)))];
        Assert.All(first, static guest => Assert.InRange(guest.pvp.seasonRank, 1, 2));
        // More than half of the opponents must have the player's own rank, 1. The others may be
        // one rank above him.
        Assert.True(first.Count(static guest => guest.pvp.seasonRank == 1) > first.Length / 2);
        // compare ids, because each hour has account records of its own
        Assert.True(first.DistinctBy(static guest => guest.user.uid).Count() > 4);

        // many guests play at six in the evening
        Give(player, static account => account.pvp.seasonPoint = 200);
        // The account is read again, so that the search uses the new points.
        own = Own(player);
        Account[] met = [.. Enumerable.Range(0, 50).Select(_ => Guests.OpponentOf(own, evening))];
        // A guest with the player's own icon would be hard to tell from him, and one with 500
        // points or more would be too strong.
        Assert.All(met, guest => Assert.True(guest.user.iconId != own.user.iconId && guest.pvp.seasonPoint < 500));
        // If fewer than four suitable guests play at this hour, others are added. Here it is one at most.
        Assert.InRange(met.Distinct().Count(guest => !Guests.IsAtHome(guest.user.uid, evening)), 0, 1);
        Assert.True(met.Distinct().Count() > 1);
        // In battle a guest has the player's rank, so that the towers of both have the same level. But `rankReal`, which players see, is
        // the rank for the guest's own points.
        MatchMaker maker = new(Server.Api.Accounts, () => evening);
        Assert.All(
            Enumerable.Range(0, 20).Select(_ => maker.GuestOf(player.Uid, K.NetworkPackets.GAME_TYPE.pvp).Player),
            static guest => Assert.Equal(Ranks.Of(guest.point)!.ID, guest.rankReal)
        );
        // late at night none of the possible opponents plays, but one of them is chosen nevertheless
        Assert.False(Guests.IsAtHome(Guests.OpponentOf(own, evening + (10 * 3600)).user.uid, evening + (10 * 3600)));
        // in the morning few guests play, but the opponent is still not the same each time
        Assert.True(Enumerable.Range(0, 50).Select(_ => Guests.OpponentOf(own, evening + (15 * 3600))).Distinct().Count() > 1);
        // the last opponent is not chosen again
        Server.Api.Do(() =>
            Server.Api.Accounts.ReplayTitles.Add(
                id: 10,
                new ReplayTitle
                {
                    header = new ReplayHeader { sn = 10, players = [new() { uid = player.Uid }, new() { uid = met[0].user.uid }] },
                }
            )
        );
        // The match maker finds the last opponent through the account's list of replays and the
        // title stored under the same id, so both entries are needed.
        Give(player, static account => account.replays.Add(10));
        // This guest was already drawn for the same player and hour, so he could well be drawn
        // again in 50 attempts if he were not left out.
        Assert.DoesNotContain(
            met[0].user.uid,
            Enumerable.Range(0, 50).Select(_ => maker.GuestOf(player.Uid, K.NetworkPackets.GAME_TYPE.pvp).Player.uid)
        );
    }

    [Fact]
    public void The_home_ranking_contains_all_players_and_no_guests()
    {
        using ScriptedClient own = SignIn("own");
        using ScriptedClient foreigner = SignIn("foreigner");
        // The two players have different countries, and both must still appear in the home
        // ranking. The foreigner has more points and therefore comes first.
        foreach ((ScriptedClient player, string country, int points) in new[] { (own, "DE", 400), (foreigner, "FR", 5900) })
            Give(player, account => (account.country, account.pvp.seasonPoint, account.pvp.seasonPlayCount) = (country, points, 20));
        Found(foreigner, isPublic: true);
        RankerListResponse world = own.Ask<RankerListResponse>(new RankerListRequest(0, 0));
        RankerListResponse home = own.Ask<RankerListResponse>(new RankerListRequest(1, 0));
        Assert.Equal([foreigner.Uid, own.Uid], home.rankers!.Select(static ranker => ranker.uid));
        // In the world ranking, guests stand between the two players, so the own place is beyond
        // 2. In the home ranking it is exactly 2.
        Assert.Equal((true, 2), (world.currentRanking > 2, home.currentRanking));
        Assert.Single(own.Ask<RankerTeamListResponse>(new RankerTeamListRequest(1)).rankerTeams!);
    }

    [Fact]
    public void Teams_with_equal_points_share_a_place_and_a_player_without_a_team_has_none()
    {
        using ScriptedClient first = SignIn("first");
        using ScriptedClient second = SignIn("second");
        using ScriptedClient third = SignIn("third");
        using ScriptedClient alone = SignIn("alone");
        foreach (
            (ScriptedClient master, string name, int points) in new[]
            {
                (first, "Lanterns", 2500),
                (second, "Night Kilns", 2500),
                (third, "Inkwell", 2400),
            }
        )
        {
            master.Ask<TeamCreateResponse>(
                new TeamCreateRequest
                {
                    name = name,
                    isPublic = true,
                    country = "GB",
                }
            );
            // The points are set after the team was founded, so its sum has to follow the points
            // of its one member.
            Give(master, account => account.pvp.seasonPoint = points);
        }
        // Two teams with 2500 points share place 1, and the next one gets place 3, since place 2
        // is skipped. 0 stands for a player without a team.
        Assert.Equal(
            [1, 1, 3, 0],
            new[] { first, second, third, alone }.Select(static player =>
                player.Ask<RankerTeamListResponse>(new RankerTeamListRequest()).currentRanking
            )
        );
    }

    [Fact]
    public void The_rankings_of_the_last_season_show_how_it_ended()
    {
        using ScriptedClient best = SignIn("best");
        using ScriptedClient late = SignIn("late");
        Team team = Found(best, isPublic: true);
        Give(best, static account => (account.pvp.seasonPoint, account.pvp.seasonRank, account.pvp.seasonPlayCount) = (5900, 10, 50));
        Give(late, static account => (account.pvp.seasonPoint, account.pvp.seasonRank) = (300, 3));
        // 31 days lead to 10 April, in the season after the one in which the points were set.
        Passed = TimeSpan.FromDays(31);
        // He joins after the old season has ended, so his points must not count for the team's
        // result in it.
        Team joined = late.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, "")).team!;
        // a player who has not come back yet is shown with the points with which he will begin the new season
        PvpInfo seen = late.Ask<UserInfoResponse>(new UserInfoRequest(best.Uid)).fpvp!;
        int followed = late.Ask<FollowAddResponse>(new FollowAddRequest(best.Uid)).followee!.point;
        // 5900 points become 2500 at the start of a new season. Profile, list of followed players
        // and team must agree on this, although the player has not signed in since.
        Assert.Equal(
            (2500, 5900, 2500, 2500),
            (seen.seasonPoint, seen.prevSeasonPoint, followed, joined.members.Find(member => member.uid == best.Uid)!.point)
        );

        // The second argument 1 asks for the last season, where he still has his 5900 points and
        // rank 10.
        RankInfo first = best.Ask<RankerListResponse>(new RankerListRequest(0, 1)).rankers![0];
        Assert.Equal((best.Uid, 5900, 10), (first.uid, first.point, first.rank));
        // In the last season the team had one member with 5900 points. Now it has two, and 2500 +
        // 300 = 2800.
        Assert.Equal(
            [5900, 2800],
            new[] { 1, 0 }.Select(isPrev =>
                Assert.Single(best.Ask<RankerTeamListResponse>(new RankerTeamListRequest(0, isPrev)).rankerTeams!).point
            )
        );
    }

    [Fact]
    public void A_member_who_was_away_for_a_whole_season_counts_for_it_with_the_points_that_were_shown_then()
    {
        using ScriptedClient away = SignIn("away");
        using ScriptedClient other = SignIn("other");
        Found(away, isPublic: true);
        Give(away, static account => (account.pvp.seasonPoint, account.pvp.seasonRank, account.pvp.seasonPlayCount) = (5900, 10, 50));
        // 31 days lead to 10 April, the next season, for which the absent member is shown with
        // 2500 points.
        Passed = TimeSpan.FromDays(31);
        Assert.Equal(2500, PointsOfTeam(isPrev: 0));
        // 59 days lead to 8 May. The season from 31 March to 27 April has passed without him, and
        // it is now the last one.
        Passed = TimeSpan.FromDays(59);
        // His points for the missed season are neither the 5900 from before it nor a value lowered
        // a second time.
        Assert.Equal(2500, PointsOfTeam(isPrev: 1));
        // The sign-in takes the account across two season changes at once. The result of the
        // season between them must not change through this.
        SignIn("away").Dispose();
        Assert.Equal(2500, PointsOfTeam(isPrev: 1));

        int PointsOfTeam(int isPrev) =>
            Assert.Single(other.Ask<RankerTeamListResponse>(new RankerTeamListRequest(0, isPrev)).rankerTeams!).point;
    }
}
