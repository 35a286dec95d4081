/*
 * Checks through scripted clients what the home server does with a player's account: decks, shop,
 * mail, purchases, quests, seasons and gifts. A test signs in under a name, sends typed requests
 * with Ask and compares the replies, where an _error of 0 means success. Give changes the stored
 * account directly to set up a situation, Count and Own read it back, and Passed shifts the
 * server's clock. Login holds the reply to the latest sign-in, so a test signs in again when it
 * has to see a later state there. Battle results are not played out in most cases but handed to
 * BattleResults.Apply inside Server.Api.Do.
 */
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using K.Shop;
using RuneClash.HomeServer.Scripted;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.HomeServer.Tests;

/// <summary>What a player owns and does from day to day.</summary>
public sealed class PlayerLifeTests : ServerTest
{
    /// <summary>Letters that are posted at this time don't expire in these tests.</summary>
    private static readonly long FarFuture = DateTimeOffset.MaxValue.ToUnixTimeSeconds() / 2;

    [Fact]
    public void A_new_player_has_two_Heralds_with_their_cards_and_gems_for_a_pass_and_a_team_name()
    {
        LoginResponse login = SignIn("new").Login!;

        // Several decks may share a Herald, so the Heralds are counted without repeats.
        Assert.Equal(2, login.decks!.Select(deck => deck.hrId).Distinct().Count());
        // The Herald is appended to the cards of the slots, because a player has to own the Herald
        // of a deck as well as its cards.
        Assert.All(
            login.decks!,
            deck =>
                Assert.All(
                    deck.slots!.Select(slot => slot.cardBaseId).Append(deck.hrId),
                    id => Assert.Contains(login.cards!, card => card.cardBaseId == id)
                )
        );
        Assert.Equal([1, 2, 3, 4, 5], login.emoticonSlot!.Select(emoticon => emoticon.index));
        // Only the presence of an entry is checked, not its count, so an item that the player has
        // none of must still be listed.
        Assert.All(ServerTables.Rewards.Items.Keys, id => Assert.Contains(login.items!, item => item.itemId == id));
        // The prices come from the server's tables, so the test still holds when they are changed.
        // The gems have to exceed the sum of both prices, not just the higher one.
        int Price(CONTENT_PRODUCT_TYPE type) => ServerTables.PriceOf(type)!.priceValue;
        Assert.True(
            login.items!.First(item => item.itemId == Prize.Gems).count
                > Price(CONTENT_PRODUCT_TYPE.LUMENPASS_UPGRADE) + Price(CONTENT_PRODUCT_TYPE.TEAM_NAME_CHANGE)
        );
    }

    [Fact]
    public void Each_title_brings_a_picture_of_its_own()
    {
        using ScriptedClient player = SignIn("titled");
        // The gold is noted first, to show below that the titles bring pictures and no gold.
        int gold = Count(player, Prize.Gold);
        // The points must be enough for the highest title, since the reply is expected to hold the
        // picture of every title in the table.
        Give(player, static own => own.pvp.topPoint = 9999);
        TitleRewardGetResponse titles = player.Ask<TitleRewardGetResponse>(new TitleRewardGetRequest());
        int[] pictures = [.. ServerTables.Rewards.Titles.Select(static title => title.REWARD_VALUE)];
        // This compares the order as well: the pictures come in the order of the titles in the
        // table.
        Assert.Equal(pictures, titles.icons!.Select(static icon => icon.id));
        Assert.Equal(gold, Count(player, Prize.Gold));
        // accounts of older versions lack these pictures, and get them at the next sign-in
        Give(player, own => own.icons.RemoveAll(icon => pictures.Contains(icon.id)));
        // Login still holds the reply from before the pictures were removed, so only a new sign-in
        // can show that they are back.
        player.SignIn();
        // Intersect keeps the order of the icons in the reply and drops those that don't belong to
        // a title, so the player's other pictures don't matter here.
        Assert.Equal(pictures, player.Login!.icons!.Select(static icon => icon.id).Intersect(pictures));
    }

    /// <summary>
    /// Sends seven forged decks that each break one rule, and then a correct one. The correct deck
    /// uses the same deck number and the same card levels, which shows that the forged ones were
    /// refused for their contents.
    /// </summary>
    [Fact]
    public void A_deck_holds_only_what_its_owner_has()
    {
        using ScriptedClient player = SignIn("builder");
        SimpleDeck own = player.Login!.decks![0];
        SimpleDeck other = player.Login.decks[1];
        // The card has to be usable and no Herald, so that the missing ownership is the only
        // reason to refuse it.
        int foreign = DB
            .Instance.cardTable.Values.First(card =>
                card.USE_ABLE && card.CARD_TYPE != enumCardType.HERALD && !player.Login.cards!.Any(held => held.cardBaseId == card.CARD_ID)
            )
            .CARD_ID;
        int[] cards = [.. own.slots!.Select(slot => slot.cardBaseId)];
        // Every slot claims level 10, although the cards of a new player are at level 1. The last
        // assertion relies on this.
        SaveDeckRequest Deck(int herald, int skin, params int[] slots) =>
            new()
            {
                deckNo = 4,
                hrId = herald,
                hrSkinId = skin,
                slots = [.. slots.Select(id => new SimpleDeckSlot(id, 10))],
            };

        // In this order: a card that the player doesn't have, a Herald among the cards, another card in the Herald's place, an unknown
        // costume, the same card twice, one card too few, and cards that don't match the Herald's colour.
        foreach (
            SaveDeckRequest forged in (SaveDeckRequest[])
                [
                    Deck(own.hrId, 0, [foreign, .. cards[1..]]),
                    Deck(own.hrId, 0, [other.hrId, .. cards[1..]]),
                    Deck(cards[0], 0, cards),
                    Deck(own.hrId, 9999, cards),
                    Deck(own.hrId, 0, [cards[1], .. cards[1..]]),
                    Deck(own.hrId, 0, cards[1..]),
                    Deck(other.hrId, 0, cards),
                ]
        )
            Assert.NotEqual(0, player.Ask<SaveDeckResponse>(forged)._error);
        // The deck of the second Herald is valid as it stands, so it must be accepted under the
        // new number 4.
        SaveDeckResponse saved = player.Ask<SaveDeckResponse>(Deck(other.hrId, 0, [.. other.slots!.Select(slot => slot.cardBaseId)]));

        // Saving a deck also makes it the current one, hence deckNo 4. Without a costume (skin 0),
        // the reply gives the Herald's own id as skinId.
        Assert.Equal((0, 4, other.hrId), (saved._error, saved.user!.deckNo, saved.card!.skinId));
        // The levels come from the player's cards and not from the request, which asked for 10.
        Assert.All(saved.deck!.slots!, slot => Assert.Equal(1, slot.level));
    }

    /// <summary>The player left the game open on another computer and goes on here. The two decks must not be mixed.</summary>
    [Fact]
    public void A_deck_that_is_saved_on_two_computers_is_one_of_the_two_and_no_mixture()
    {
        using ScriptedClient first = SignIn("twofold");
        using ScriptedClient second = SignIn("twofold");
        SimpleDeck own = second.Login!.decks![0];
        int[] cards = [.. own.slots!.Select(static slot => slot.cardBaseId)];
        // The same cards in reverse order make a second valid deck. A mixture of the two would
        // match neither order.
        int[] turned = [.. cards.Reverse()];
        SaveDeckRequest Deck(int[] slots) =>
            new()
            {
                deckNo = own.deckNo,
                hrId = own.hrId,
                slots = [.. slots.Select(static id => new SimpleDeckSlot(id, 1))],
            };

        Assert.Equal(0, second.Ask<SaveDeckResponse>(Deck(turned))._error);
        // The server may accept or refuse the late request of the first client. The test allows
        // both, but the stored deck has to agree with the answer that was given.
        bool isHeard = first.Ask<SaveDeckResponse>(Deck(cards))._error == 0;
        using ScriptedClient back = SignIn("twofold");
        // After a refusal, the deck of the second client must be unchanged. After a success, the
        // deck of the first client must have replaced it completely.
        Assert.Equal(
            isHeard ? cards : turned,
            back.Login!.decks!.First(deck => deck.deckNo == own.deckNo).slots!.Select(static slot => slot.cardBaseId)
        );
    }

    [Fact]
    public async Task Other_players_see_the_picture_and_the_deck_of_a_player_but_not_his_gems()
    {
        using ScriptedClient player = SignIn("shown");
        using ScriptedClient other = SignIn("curious");
        PlayerIcon chosen = player.Login!.icons![3];
        Assert.Equal(chosen.id, player.Ask<ChangePlayerIconResponse>(new ChangePlayerIconRequest(chosen.id)).user!.iconId);
        // A refused picture must not replace the chosen one. The comparison after the restart
        // would show it.
        Assert.NotEqual(0, player.Ask<ChangePlayerIconResponse>(new ChangePlayerIconRequest(13))._error);
        SimpleDeck copied = player.Login.decks![1];
        // The deck is saved under number 2, which also makes it the current deck. That is why the
        // profile below shows its Herald.
        player.Ask<SaveDeckResponse>(
            new SaveDeckRequest
            {
                deckNo = 2,
                hrId = copied.hrId,
                slots = copied.slots,
            }
        );
        // After a restart the server knows only what it has stored, so the checks below also prove
        // that the picture and the deck were saved. The clients have to sign in again.
        await Restart();

        using ScriptedClient back = SignIn("shown");
        using ScriptedClient again = SignIn("curious");
        Assert.Equal((chosen.id, 2), (back.Login!.iconId, back.Login.user!.deckNo));
        UserInfoResponse profile = again.Ask<UserInfoResponse>(new UserInfoRequest(player.Uid));
        // A new player does have gems, so the 0 shows that the profile hides them from others.
        Assert.Equal(
            (player.Uid, chosen.id, 0, copied.hrId),
            (profile.fuser!.uid, profile.fuser.iconId, profile.fuser.gemFree, profile.fdeck!.hrId)
        );
        // The profile counts Heralds and other cards separately, while the sign-in reply lists
        // them together, so the two counts have to add up to its length.
        Assert.Equal(back.Login.cards!.Length, profile.fuser.hrCount + profile.fuser.cardCount);
        // The totals count the cards that exist in the game, and a new player owns only some of
        // them.
        Assert.True(profile.totalHrCount + profile.totalCardCount > back.Login.cards.Length);
        Assert.Equal((int)Result.NO_FRIEND_ACCOUNT, again.Ask<UserInfoResponse>(new UserInfoRequest(987654))._error);
    }

    /// <summary>
    /// A match is started with a deck other than the selected one. The match has to use that deck,
    /// but the selection must be the same at the next sign-in.
    /// </summary>
    [Fact]
    public void The_deck_of_a_friendly_match_does_not_replace_the_current_deck()
    {
        using ScriptedClient player = SignIn("guest");
        (SimpleDeck own, SimpleDeck other) = (player.Login!.decks![0], player.Login.decks[1]);
        player.Ask<SelectDeckResponse>(new SelectDeckRequest(own.deckNo));
        player.Ask<GameStartResponse>(new GameStartRequest { modeId = (int)K.NetworkPackets.GAME_TYPE.pvp, deckNo = other.deckNo });
        // A MatchMaker over the server's own accounts shows which deck the player would bring into
        // the battle.
        Assert.Equal(
            other.hrId,
            new MatchMaker(Server.Api.Accounts, () => Server.Api.Now)
                .PlayerOf(player.Uid, K.NetworkPackets.GAME_TYPE.pvp, enumTeam.Blue)!
                .deck!.hr!.cardBaseId
        );

        player.SignIn();
        Assert.Equal(own.deckNo, player.Login.user!.deckNo);
    }

    [Fact]
    public void The_daily_shop_sells_each_product_once_and_replaces_them_for_gems()
    {
        using ScriptedClient player = SignIn("customer");
        ShopDaily good = player.Login!.shopDailys!.First(place => place.rewardType == REWARD_TYPE.CARD);
        // The price is read from the table, because the client has to name the exact price in its
        // request.
        int price = ServerTables.Product(good.dailyShopId).priceValue;
        int gold = Count(player, Prize.Gold);
        // The amount is the price that the client claims to pay. With 0 the request must fail, or
        // a player could set his own price.
        ShopDailyBuyRequest Buy(int amount) => new(good.slotNo, (int)good.rewardType, good.rewardId, Prize.Gold, amount, false);

        Assert.NotEqual(0, player.Ask<ShopDailyBuyResponse>(Buy(0))._error);
        Assert.Equal(1, player.Ask<ShopDailyBuyResponse>(Buy(price)).shopDaily!.rewardPurchased);
        Assert.NotEqual(0, player.Ask<ShopDailyBuyResponse>(Buy(price))._error);
        // The price is taken once, so neither of the two refused requests has cost anything.
        Assert.Equal(gold - price, Count(player, Prize.Gold));

        int gems = Count(player, Prize.Gems);
        // The table has one reset product for each reset of a day, each with its own price. Their
        // number is therefore the limit, and the sum of their prices is the cost of using them
        // all.
        int resets = ServerTables.Rewards.Shop.Count(product => product.productType == CONTENT_PRODUCT_TYPE.DAILY_SHOP_RESET);
        int[] last = Cards(player.Login.shopDailys!);
        for (int i = 0; i < resets; i++)
        {
            ShopDaily[] shelf = player.Ask<ShopDailyResetResponse>(new ShopDailyResetRequest(Prize.Gems, 0)).shopDailys!;
            Assert.All(shelf, place => Assert.Equal(0, place.rewardPurchased));
            // No card may appear twice on the new shelf or be taken over from the shelf before it.
            // A card from an earlier shelf may return, since only the last one is compared.
            Assert.Distinct(Cards(shelf).Concat(last));
            last = Cards(shelf);
        }
        Assert.Equal((int)Result.RESET_HIT_MAX, player.Ask<ShopDailyResetResponse>(new ShopDailyResetRequest(Prize.Gems, 0))._error);
        // The gems cover exactly the resets in the loop. The one beyond the limit must be free of
        // charge.
        Assert.Equal(
            gems
                - ServerTables
                    .Rewards.Shop.Where(product => product.productType == CONTENT_PRODUCT_TYPE.DAILY_SHOP_RESET)
                    .Sum(product => product.priceValue),
            Count(player, Prize.Gems)
        );

        static int[] Cards(ShopDaily[] shelf) =>
            [.. shelf.Where(static place => place.rewardType == REWARD_TYPE.CARD).Select(static place => place.rewardId)];
    }

    /// <summary>The connection breaks before the reply arrives, and the client repeats the request.</summary>
    [Fact]
    public void A_letter_whose_reply_was_lost_is_paid_once_and_answered_again()
    {
        using ScriptedClient player = SignIn("far away");
        Messages letter = null!;
        // Give runs the action before it returns, so the letter is set when its number is read
        // below.
        Give(player, account => letter = Mailbox.Post(account, FarFuture, Mailbox.Battle, REWARD_TYPE.ITEM, Prize.Gold, 100));
        int gold = Count(player, Prize.Gold);
        MessageReadRequest read = new() { sn = letter.sn };
        MessageReadResponse lost = player.Ask<MessageReadResponse>(read);
        // AskAgain sends the request as a repetition of the last one, which has to bring the
        // earlier answer. A new request for the same letter through Ask would be refused.
        MessageReadResponse told = player.AskAgain<MessageReadResponse>(read);
        // Both replies tell of 100 gold, but the account has grown by 100 and not by 200.
        Assert.Equal((0, 100, gold + 100), (told._error, told.goods!.reward!.amount, Count(player, Prize.Gold)));
        Assert.Equal(lost.sn, told.sn);
    }

    [Fact]
    public void Letters_are_paid_once_and_a_ticket_gives_what_was_chosen()
    {
        using ScriptedClient player = SignIn("reader");
        Messages welcome = Assert.Single(player.Login!.messages!);
        // The player has no letter 77. The unknown number must not keep the welcome letter from
        // being paid.
        Assert.NotEmpty(
            player.Ask<MessagereadmultipleResponse>(new MessagereadmultipleRequest { sns = [welcome.sn, 77] }).goodsList![0].pack!
        );
        // Reading a paid letter among several is no error; the letter is just missing from the
        // reply.
        Assert.Empty(player.Ask<MessagereadmultipleResponse>(new MessagereadmultipleRequest { sns = [welcome.sn] }).sns!);

        Messages ticket = null!;
        Give(player, account => ticket = Mailbox.Post(account, FarFuture, Mailbox.Ticket, REWARD_TYPE.SELECT_TICKET, id: 1, count: 1));
        // The ticket has id 1, which is the key of its choices in the table. The last choice is
        // taken, so that a server that hands out the first one is noticed.
        SelectTicketRewardGroupProperty wish = ServerTables.Rewards.TicketChoices[1].Last();
        MessageReadRequest Read(int count) =>
            new()
            {
                sn = ticket.sn,
                selectionType = (int)wish.REWARD_TYPE,
                selectionId = wish.REWARD_VALUE,
                selectionAmount = count,
            };
        // The amount has to match the choice in the table. The refusal must not use up the ticket,
        // because the next request still needs it.
        Assert.NotEqual(0, player.Ask<MessageReadResponse>(Read(999))._error);
        Assert.Equal(wish.REWARD_VALUE, Assert.Single(player.Ask<MessageReadResponse>(Read(wish.REWARD_COUNT)).cards!).cardBaseId);
        Assert.NotEqual(0, player.Ask<MessageReadResponse>(Read(wish.REWARD_COUNT))._error);
    }

    /// <summary>
    /// The player has three tickets: a usual one, one from an older version in which tickets expired like other letters, and one that he
    /// has won in an arena.
    /// </summary>
    [Fact]
    public void Tickets_do_not_expire_while_a_player_is_away_for_a_year()
    {
        using ScriptedClient player = SignIn("undecided");
        Give(
            player,
            account =>
            {
                // An amount of 2 puts two letters with one ticket each into the mail. Together
                // with the arena's ticket this makes the three that are counted at the end.
                new Bag(account, Server.Api.Now).Add(REWARD_TYPE.SELECT_TICKET, 1, 2);
                // The last letter in the mail is the second of these tickets. It gets a limit of
                // 30 days, which is long over after the 400 days below.
                account.mail[^1].keepTimestamp = Server.Api.Now + (30 * Days.Seconds);
                Mailbox.Post(account, Server.Api.Now, Mailbox.Battle, REWARD_TYPE.SELECT_TICKET, 2, 1);
            }
        );
        Passed = TimeSpan.FromDays(400);
        player.SignIn();
        // Other letters may expire in the meantime, so only the tickets are counted.
        Assert.Equal(3, player.Login!.messages!.Count(static letter => letter.rewardType == REWARD_TYPE.SELECT_TICKET));
    }

    [Fact]
    public void A_store_purchase_is_given_once_and_only_when_this_server_opened_it()
    {
        using ScriptedClient player = SignIn("payer");
        // The product must have no purchase limit, which is a purchaseMaxCount of 0, because it is
        // ordered 60 times below.
        ShopPackageList product = ServerTables.Rewards.Shop.First(product =>
            product.rewardValue == Prize.Gold && product.purchaseMaxCount == 0
        );
        // The tables are shared with the server in this process, so the server knows the product
        // under this store id from now on.
        product.googleId = "gold.box";
        long hash = player.Ask<ShopPackageListResponse>(new ShopPackageListRequest()).shopPackageHash;
        // the first purchase is paid, and all later ones are abandoned
        for (int i = 0; i < 60; i++)
            player.Ask<BillingInitializeResponse>(
                new BillingInitializeRequest
                {
                    shopId = product.id,
                    itemId = product.googleId,
                    shopPackageHash = hash,
                }
            );
        string first = Own(player).orders[0].transactionId;
        // The orders are kept in the order in which they were opened. The 59 abandoned ones must
        // not push out the first, which is the one that was paid.
        Assert.Equal(60, Own(player).orders.Count);
        int gold = Count(player, Prize.Gold);
        // With two dollar signs, single braces are plain text, and only the double ones insert the
        // transaction.
        BillingVerifyPURequest Paid(string transaction) =>
            new() { purchases = $$"""{"transactionId":"{{transaction}}","productId":"gold.box"}""" };

        Assert.Equal((int)Result.BILLING_VERIFY_FAIL, player.Ask<BillingVerifyPUResponse>(Paid("made up"))._error);
        Assert.Equal(0, player.Ask<BillingVerifyPUResponse>(Paid(first))._error);
        // A transaction that has been settled gets the same error as an unknown one.
        Assert.Equal((int)Result.BILLING_VERIFY_FAIL, player.Ask<BillingVerifyPUResponse>(Paid(first))._error);
        Assert.Equal(gold + product.rewardCount, Count(player, Prize.Gold));
    }

    [Fact]
    public void After_a_month_the_rewards_of_the_old_pass_and_the_season_can_be_taken_once()
    {
        using ScriptedClient player = SignIn("seasoned");
        Give(
            player,
            account =>
            {
                // These points are the basis of the numbers below: 500 pass points are worth ten
                // rewards, and 400 season points decide the place in the ranking.
                account.ItemOf(Prize.PassPoints).count = 500;
                (account.pvp.seasonPoint, account.pvp.seasonPlayCount) = (400, 50);
                (account.pvp.seasonRank, account.pvp.seasonTopRank) = (4, 4);
            }
        );
        // No month is longer than 31 days, so a new month has begun whatever the date of the test
        // is.
        Passed = TimeSpan.FromDays(31);

        LumenPassRewardAllResponse old = player.Ask<LumenPassRewardAllResponse>(new LumenPassRewardAllRequest(false));
        Assert.Equal(10, old.goodsList!.Length);
        // Collecting the old rewards leaves the new pass at 0 points, so the old points can't be
        // used twice.
        Assert.Equal(0, Count(player, Prize.PassPoints));
        Assert.Empty(player.Ask<LumenPassRewardAllResponse>(new LumenPassRewardAllRequest(false)).goodsList!);

        RankerListResponse last = player.Ask<RankerListResponse>(new RankerListRequest(0, 1));
        // he is ranked among the guests, who are AI players
        int place = last.rankers!.ToList().FindIndex(ranker => ranker.uid == player.Uid) + 1;
        // The place counts from 1. If the player were missing from the list, it would be 0, and
        // the index of -1 would make the test fail.
        Assert.Equal((true, place, 400, 400), (last.newSeason, last.currentRanking, last.rankers![place - 1].point, last.pvp!.seasonPoint));
        Assert.InRange(place, 40, 59);
        Assert.Equal(0, player.Ask<RankerRewardResponse>(new RankerRewardRequest())._error);
        // The best place appears in the profile once the season's reward has been taken.
        Assert.Equal(place, player.Ask<UserInfoResponse>(new UserInfoRequest(player.Uid)).fpvp!.topRanking);
        Assert.Equal((int)Result.ALREADY_RECEIVE, player.Ask<RankerRewardResponse>(new RankerRewardRequest())._error);
    }

    [Fact]
    public void Replacing_the_daily_products_brings_no_second_gift()
    {
        using ScriptedClient player = SignIn("thrifty");
        // A gift is a daily product with a price of 0.
        ShopDaily gift = player.Login!.shopDailys!.First(static place => ServerTables.Product(place.dailyShopId).priceValue == 0);
        ShopDailyBuyRequest take = new(gift.slotNo, (int)gift.rewardType, gift.rewardId, Prize.Gold, 0, false);
        Assert.Equal(0, player.Ask<ShopDailyBuyResponse>(take)._error);
        player.Ask<ShopDailyResetResponse>(new ShopDailyResetRequest(Prize.Gems, 0));
        // A reset puts the other places on sale again, but a gift that was taken stays taken.
        // Otherwise each reset would yield another one.
        Assert.NotEqual(0, player.Ask<ShopDailyBuyResponse>(take)._error);
    }

    /// <summary>
    /// A defeat at 200 points costs 5, which leaves 195. With 900 mastery points the loss is
    /// reduced by 20 percent: 5 becomes 4, and 196 points are left.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 195)]
    [InlineData(900, 20, 196)]
    public void A_high_mastery_reduces_the_lost_rank_points(int mastery, int told, int left)
    {
        using ScriptedClient player = SignIn("loser");
        // The mastery belongs to card 1101, the Herald of the deck in the battle below. The
        // mastery of another Herald would not show whether it counts.
        Give(
            player,
            account =>
                (
                    account.pvp.seasonPoint,
                    account.pvp.seasonRank,
                    account.cards.Find(static card => card.cardBaseId == 1101)!.masteryPoint
                ) = (200, 3, mastery)
        );
        Server.Api.Do(() =>
            BattleResults.Apply(
                Server.Api.Accounts,
                new()
                {
                    uid = player.Uid,
                    deck = new() { hr = new(1101, 1) },
                },
                K.NetworkPackets.GAME_TYPE.pvp,
                outcome: -1,
                new Deeds(),
                Server.Api.Now
            )
        );
        PvpEndResponse end = player.Ask<PvpEndResponse>(new PvpEndRequest());
        Assert.Equal((left, told), (end.pvp!.seasonPoint, end.losePointCorrectionPercent));
    }

    [Fact]
    public void A_victory_tells_the_places_in_the_ranking_before_and_after_it()
    {
        using ScriptedClient rival = SignIn("rival");
        using ScriptedClient player = SignIn("climber");
        // The player is one point behind the rival, so a single victory takes him from the second
        // place to the first.
        foreach ((ScriptedClient ranked, int points) in new[] { (rival, 9001), (player, 9000) })
            Give(ranked, account => (account.pvp.seasonPoint, account.pvp.seasonPlayCount) = (points, 20));
        Server.Api.Do(() =>
            BattleResults.Apply(
                Server.Api.Accounts,
                new() { uid = player.Uid },
                K.NetworkPackets.GAME_TYPE.pvp,
                outcome: 1,
                new Deeds(),
                Server.Api.Now
            )
        );
        PvpEndResponse end = player.Ask<PvpEndResponse>(new PvpEndRequest());
        Assert.Equal((2, 1), (end.prevRanking, end.newRanking));
    }

    /// <summary>
    /// The player wins one battle with each Herald. In each of these battles, every card is played, and the main tower and another tower
    /// fall.
    /// </summary>
    [Fact]
    public void Battles_advance_every_quest_that_asks_for_them()
    {
        using ScriptedClient player = SignIn("eager");
        // Raising cards is not done in battle, so quests with this goal are left out.
        QuestProperty[] wishes = [.. DB.Instance.questTable.Values.Where(static quest => quest.GOAL != QUEST_GOAL.CardsRaised)];
        // The slots from 100 on keep these quests apart from the daily ones in slots 1 to 3.
        Give(
            player,
            account => account.quests.AddRange(wishes.Select(static (quest, i) => new Quest { slotNo = 100 + i, id = quest.GetKey() }))
        );
        Deeds deeds = new() { Towers = 2, HasToppledMain = true };
        foreach (int card in DB.Instance.cardTable.Keys)
            deeds.Cards[card] = 1;
        Server.Api.Do(() =>
        {
            // A quest may depend on the Herald, so there is a victory with each of them.
            foreach (CardProperty herald in DB.Instance.cardTable.Values.Where(static card => card.CARD_TYPE == enumCardType.HERALD))
                BattleResults.Apply(
                    Server.Api.Accounts,
                    new()
                    {
                        uid = player.Uid,
                        deck = new() { hr = new(herald.CARD_ID, 1) },
                    },
                    K.NetworkPackets.GAME_TYPE.pvp,
                    outcome: 1,
                    deeds,
                    Server.Api.Now
                );
        });

        // The goals of the quests without progress are selected, so that a failure names what was
        // not counted.
        Assert.Empty(
            Own(player)
                .quests.Where(static quest => quest is { slotNo: >= 100, count: 0 })
                .Select(static quest => DB.Instance.FindQuestProperty(quest.id)!.GOAL)
        );
    }

    /// <summary>
    /// In the table a card that takes any amount of mana costs 0, so the server has to count the mana that the player has paid.
    /// </summary>
    /// <param name="counted">Ids of the daily quests that count the card.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(2, 19)]
    [InlineData(5, 18)]
    public void A_card_that_takes_any_amount_of_mana_counts_for_quests_with_the_amount_paid(int mana, params int[] counted)
    {
        const int Sprouts = 2501;
        using ScriptedClient player = SignIn("gardener");
        Give(
            player,
            account =>
                account.quests.AddRange(
                    DB.Instance.questTable.Values.Where(static row => row.GOAL == QUEST_GOAL.CostsPlayed)
                        .Select(static (row, i) => new Quest { slotNo = 100 + i, id = row.GetKey() })
                )
        );
        // Both decks hold nothing but seven copies of the card, so whatever is drawn first is the
        // card under test.
        K.NetworkPackets.PlayerList.Player[] players =
        [
            .. new[] { enumTeam.Blue, enumTeam.Red }.Select(static team =>
                AiDuel.ToPlayer(
                    AiDuel.NewDeck(1501, [.. Enumerable.Repeat(Sprouts, 7).Select(static card => new K.NetworkPackets.Card(card, 1))]),
                    team
                )
            ),
        ];
        // The blue player comes first and takes the uid of the account, under which the hand, the
        // deeds and the quests are found.
        players[0].uid = player.Uid;
        // The view and the referee start from the same players and seed, so they deal the same
        // cards. An id read from the hand in the view is therefore valid for the referee.
        HeadlessMatchSetup setup = new() { Players = players, Seed = 1 };
        using HeadlessMatch view = new(setup);
        using Referee referee = new(setup, players.Length);
        // The hand is empty at first, so the view runs until a card has been dealt.
        while (view.Main.GetGameCardDataMgr(player.Uid)!.handCardArray[0] == null)
            view.Step();
        K.NetworkPackets.GamePacket play = GameUserAction.CreateUnit(
            x: 0,
            z: -8,
            view.Main.GetGameCardDataMgr(player.Uid)!.handCardArray[0]!.slotUniqueId,
            player.Uid,
            mana,
            level: 1,
            enumTeam.Blue,
            kickered: false
        );
        play.eventTimeMs = 5000;
        // The referee has to hear the command, which is set for 5 seconds, before it advances past
        // that time to 6 seconds.
        referee.Hear(play);
        referee.Advance(6000);
        Server.Api.Do(() =>
            BattleResults.Apply(
                Server.Api.Accounts,
                players[0],
                K.NetworkPackets.GAME_TYPE.pvp,
                outcome: 1,
                referee.DeedsOf(player.Uid),
                Server.Api.Now
            )
        );

        // Daily quests have ids below 100. A payment of 2 mana advances quest 19, one of 5 mana
        // advances quest 18, and 0 mana advances none.
        Assert.Equal(
            counted,
            Own(player).quests.Where(static held => held is { slotNo: >= 100, count: 1, id: < 100 }).Select(static held => held.id)
        );
        // Played for no mana, the card would have no effect, but the player would draw the next one. This is against the rules.
        Assert.Equal(mana > 0 ? 0 : 1, referee.DeedsOf(player.Uid).Fouls);
    }

    [Fact]
    public void New_quests_and_gifts_come_after_half_a_day()
    {
        using ScriptedClient player = SignIn("visitor");
        Assert.Equal([1, 2, 3], player.Login!.quests!.Select(quest => quest.slotNo));
        // on the first day only the newcomers' calendar has a gift
        Assert.False(player.Login.attendance!.canReceive);
        Assert.NotNull(player.Ask<EventAttendanceRewardGetResponse>(new EventAttendanceRewardGetRequest()).goods);
        // The count is far beyond what a quest asks for, so the reward in slot 1 can be taken.
        Give(player, account => account.quests.ForEach(quest => quest.count = 1000));
        player.Ask<QuestRewardGetResponse>(new QuestRewardGetRequest(1));
        // A refresh within the same half day must not replace a finished quest, or its reward
        // could be earned again.
        Assert.True(player.Ask<QuestRefreshResponse>(new QuestRefreshRequest()).quests!.First(quest => quest.slotNo == 1).received);

        Passed = TimeSpan.FromHours(13);

        Assert.False(player.Ask<QuestRefreshResponse>(new QuestRefreshRequest()).quests!.First(quest => quest.slotNo == 1).received);
        // A quest can be replaced once in this period, and the second attempt has to fail.
        Assert.Equal(1, player.Ask<QuestResetResponse>(new QuestResetRequest(1)).lumenPassResets![0].resetCount);
        Assert.NotEqual(0, player.Ask<QuestResetResponse>(new QuestResetRequest(1))._error);
        AttendanceRefreshResponse today = player.Ask<AttendanceRefreshResponse>(new AttendanceRefreshRequest());
        // Both calendars now have a gift. The newcomers' calendar has moved on to day 1, because
        // its first gift was taken above.
        Assert.True(today.attendance!.canReceive && today.eventAttendance is { canReceive: true, rewardDay: 1 });
    }

    /// <summary>The computer's clock was a year ahead when the player first signed in.</summary>
    [Fact]
    public void After_a_wrong_clock_the_next_day_begins_as_always()
    {
        // The clock is moved before the sign-in, so the account is created and its first gift is
        // taken a year in the future.
        Passed = TimeSpan.FromDays(365);
        using ScriptedClient player = SignIn("traveller");
        Assert.Equal(0, player.Ask<EventAttendanceRewardGetResponse>(new EventAttendanceRewardGetRequest())._error);

        Passed = TimeSpan.Zero;
        // Setting the clock back must not bring a second gift at once.
        Assert.False(player.Ask<AttendanceRefreshResponse>(new AttendanceRefreshRequest()).eventAttendance!.canReceive);
        // Passed counts from the real time and not from its previous value, so this is one day
        // after the corrected clock. The gift must not wait until the wrong date is reached.
        Passed = TimeSpan.FromDays(1);
        Assert.True(player.Ask<AttendanceRefreshResponse>(new AttendanceRefreshRequest()).eventAttendance!.canReceive);
    }
}
