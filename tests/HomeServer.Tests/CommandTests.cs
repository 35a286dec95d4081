/*
 * Plays game commands against a server through scripted clients and checks the replies together
 * with what the account holds afterwards. A test usually signs in a player, brings the account
 * into the needed state with `Give`, sends requests with `Ask` and compares item counts or error
 * codes, where 0 means success. `Passed` moves the server's time on, so the order of its changes
 * and the requests matters. A few tests go around the client: they hand frames to
 * `Server.Api.Answer`, or call the match maker and the battle results directly.
 */
using System.Text;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

public sealed class CommandTests : ServerTest
{
    [Fact]
    public void A_repeated_purchase_request_is_paid_once()
    {
        using ScriptedClient player = SignIn("buyer");
        ShopPackageListResponse shop = player.Ask<ShopPackageListResponse>(new ShopPackageListRequest());
        // The product must cost gems and yield gold, so that price and reward show up in two
        // separate counts. With a price of 0, one payment could not be told from two.
        ShopPackageList product = shop.shopPackageList!.First(product =>
            product.priceValue > 0 && product.priceItemTableItemCode == Prize.Gems && product.rewardValue == Prize.Gold
        );
        ShopPackageBuyRequest buy = new() { shopId = product.id, shopPackageHash = shop.shopPackageHash };

        // Both counts are taken before the purchase. With 300 gems and a price of 50, the test
        // expects 250 at the end; a second payment would leave 200.
        int before = Count(player, Prize.Gems);
        int gold = Count(player, Prize.Gold);
        ShopPackageBuyResponse first = player.Ask<ShopPackageBuyResponse>(buy);
        ShopPackageBuyResponse again = player.AskAgain<ShopPackageBuyResponse>(buy);

        Assert.Equal(0, first._error);
        // Compares the replies as JSON text, so the repeated request must get the whole first
        // answer again and not just the same error code.
        Assert.Equal(JsonFields.ToJson(first), JsonFields.ToJson(again));
        Assert.Equal(before - product.priceValue, Count(player, Prize.Gems));
        Assert.Equal(gold + product.rewardCount, Count(player, Prize.Gold));
    }

    /// <summary>
    /// These gifts return at the hour of their `startTimestamp` in the table shop_package, which must be midnight in the server's calendar.
    /// </summary>
    [Fact]
    public void Daily_gifts_of_the_shop_return_together_with_the_daily_products()
    {
        using ScriptedClient player = SignIn("early");
        ShopPackageListResponse shop = player.Ask<ShopPackageListResponse>(new ShopPackageListRequest());
        // Selects free products with a period of 1440, the minutes of a day.
        ShopPackageList[] gifts = [.. shop.shopPackageList!.Where(static product => product is { priceValue: 0, specificPeriod: 24 * 60 })];
        // Without any gifts, the loop in `Take` would run zero times and the test would pass
        // without checking anything.
        Assert.NotEmpty(gifts);
        Take(true);
        Take(false);
        // Stops one second before the shop's refresh. If that is 3600 seconds away, the time moves
        // by 3599 and the gifts must still be refused; the next second reaches the refresh
        // exactly, and they must be back.
        Passed += TimeSpan.FromSeconds(player.Login!.user!.nextShopDailyRefreshTimestamp - Server.Api.Now - 1);
        Take(false);
        Passed += TimeSpan.FromSeconds(1);
        Take(true);

        // Requests each gift and expects the same outcome for all of them. A successful call also
        // uses the gifts up, which is why the call right after it expects a refusal.
        void Take(bool isThere)
        {
            foreach (ShopPackageList gift in gifts)
            {
                ShopPackageBuyRequest buy = new() { shopId = gift.id, shopPackageHash = shop.shopPackageHash };
                Assert.Equal(isThere, player.Ask<ShopPackageBuyResponse>(buy)._error == 0);
            }
        }
    }

    /// <summary>
    /// Copies of a card raise its level. New offers of the daily shop leave out cards of which the player has all copies for the highest
    /// level.
    /// </summary>
    [Fact]
    public void The_daily_shop_offers_only_cards_that_the_player_can_still_raise()
    {
        // Serves both as the player's top rank and as the highest level of a card.
        const int Last = 10;
        const int Rising = 2108;
        const int Full = 2101;
        using ScriptedClient player = SignIn("keen");
        // At this rank all cards are open. `Rising` and `Full` have level 1, but the player already has all copies that `Full` needs. All
        // other cards have the highest level.
        Give(
            player,
            static own =>
            {
                own.pvp.topRank = Last;
                // Replaces the whole collection with one entry for each usable card that is its
                // own base card, so cards from the sign-in cannot disturb the result.
                own.cards =
                [
                    .. DB
                        .Instance.CardTable.Values.Where(static card => card.USE_ABLE && card.CARD_ID == card.CARD_BASE_ID)
                        .Select(static card => new Card
                        {
                            cardBaseId = card.CARD_ID,
                            state = 1,
                            level = card.CARD_ID is Rising or Full ? 1 : Last,
                        }),
                ];
                // Has to follow the assignment above, because it looks up the new entry. `Full`
                // stays at level 1, so a shop that looked only at levels would still offer it; the
                // number of copies must rule it out.
                own.cards.Find(static card => card.cardBaseId == Full)!.count = DB.Instance.GeMaxLevelNeedCardCount(Full);
            }
        );

        // Expects exactly one card among the offers. Goods of other types may be there too, since
        // `CardsOf` drops them.
        Assert.Equal([Rising], CardsOf(player.Ask<ShopDailyResetResponse>(new ShopDailyResetRequest(0, 0)).shopDailys!));
        // Now `Rising` has the highest level as well, so no card is left to offer. The reset must
        // still give a reply with a list of goods, just without cards.
        Give(player, static own => own.cards.ForEach(static card => card.level = Last));
        Assert.Empty(CardsOf(player.Ask<ShopDailyResetResponse>(new ShopDailyResetRequest(0, 0)).shopDailys!));
        int gems = Count(player, Prize.Gems);
        // This further reset is refused, and the gems counted just before show that a refusal
        // costs nothing.
        Assert.NotEqual(0, player.Ask<ShopDailyResetResponse>(new ShopDailyResetRequest(0, 0))._error);
        Assert.Equal(gems, Count(player, Prize.Gems));

        static IEnumerable<int> CardsOf(ShopDaily[] goods) =>
            goods.Where(static place => place.rewardType == REWARD_TYPE.CARD).Select(static place => place.rewardId);
    }

    [Fact]
    public void A_players_id_and_his_recorded_requests_are_of_no_use_to_others()
    {
        List<byte[]> recorded = [];
        // The door keeps a copy of each frame on its way to the server, so `recorded` holds the
        // player's requests in the order of sending. The thief has a door of its own, and his
        // frames are not recorded.
        ServerDoor door = new(
            frame =>
            {
                recorded.Add(frame);
                return Server.Api.Answer(frame);
            },
            Server.RealTimePort
        );
        using ScriptedClient player = new(door, "victim") { Device = "his own" };
        using ScriptedClient thief = new(ServerDoor.To(Server), "victim") { Device = "another" };
        // Two sign-ins put an outdated one into the recording as well, so the replay covers both
        // an old and the current session.
        player.SignIn();
        player.SignIn();
        ShopPackageListResponse shop = player.Ask<ShopPackageListResponse>(new ShopPackageListRequest());
        ShopPackageList product = shop.shopPackageList!.First(product =>
            product.priceValue > 0 && product.priceItemTableItemCode == Prize.Gems && product.rewardValue == Prize.Gold
        );
        player.Ask<ShopPackageBuyResponse>(new ShopPackageBuyRequest { shopId = product.id, shopPackageHash = shop.shopPackageHash });
        player.Ask<RefreshResponse>(new RefreshRequest());
        // Counted after the purchase, so that a replayed purchase which is paid again would show
        // as a lower number.
        int gems = Count(player, Prize.Gems);

        // Replays everything in its old order, straight to the server and around the recording
        // door, so `recorded` does not grow meanwhile.
        foreach (byte[] frame in recorded.ToArray())
            Server.Api.Answer(frame);
        // The thief gives the same player id but another device, and this must be enough for a
        // refusal.
        Assert.NotEqual(0, thief.Ask<LoginResponse>(new LoginRequest { deviceId = thief.Device })._error);

        Assert.Equal(gems, Count(player, Prize.Gems));
        // The session must have outlived both the replayed sign-ins and the thief's attempt.
        Assert.Equal(0, player.Ask<RefreshResponse>(new RefreshRequest())._error);
    }

    /// <summary>A copy of the sign-in request arrives again when the player has already signed in.</summary>
    [Fact]
    public void A_sign_in_that_arrives_twice_does_not_end_the_session()
    {
        List<byte[]> sent = [];
        ServerDoor door = new(
            frame =>
            {
                sent.Add(frame);
                return Server.Api.Answer(frame);
            },
            Server.RealTimePort
        );
        using ScriptedClient player = new(door, "patient");
        player.SignIn();

        // The list is filled in the order of sending, so its first frame is the sign-in. The
        // server's answer is dropped here: the client goes on with the session from the first
        // reply, which the refresh below needs to be still valid.
        Server.Api.Answer(sent[0]);

        Assert.Equal(0, player.Ask<RefreshResponse>(new RefreshRequest())._error);
    }

    [Fact]
    public void A_sign_in_whose_reply_was_lost_announces_the_new_season_again()
    {
        // Creates the account in the earlier season. Without it, the later sign-in would be the
        // player's first and there would be no old season to leave.
        SignIn("unlucky").Dispose();
        Passed = TimeSpan.FromDays(28);
        using ScriptedClient player = new(ServerDoor.To(Server), "unlucky");
        // Both attempts send this one object with the same `signIn` text. If the server cleared
        // the announcement once it had answered, the second reply would say false.
        LoginRequest request = new() { deviceId = player.Device, signIn = "after the holidays" };
        Assert.True(player.AskAgain<LoginResponse>(request).newSeason);
        Assert.True(player.AskAgain<LoginResponse>(request).newSeason);
    }

    [Fact]
    public void A_card_rises_when_copies_and_gold_suffice_and_nothing_changes_when_not()
    {
        using ScriptedClient player = SignIn("raiser");
        int card = player.Login!.decks![0].slots![0].cardBaseId;
        // A new account lacks what the upgrade takes, so the same request that succeeds below must
        // fail here.
        Assert.NotEqual(0, player.Ask<CardUpgradeResponse>(new CardUpgradeRequest(card, false))._error);
        Give(
            player,
            account =>
            {
                account.cards.Find(own => own.cardBaseId == card)!.count = 1000;
                account.ItemOf(Prize.Gold).count = 10_000;
                // Swaps the first quest for one that counts raised cards, so that the upgrade's
                // effect on quests can be seen in the reply.
                account.quests[0].id = DB.Instance.questTable.Values.First(static quest => quest.GOAL == QUEST_GOAL.CardsRaised).GetKey();
            }
        );

        CardUpgradeResponse raised = player.Ask<CardUpgradeResponse>(new CardUpgradeRequest(card, false));

        Assert.Equal(2, Assert.Single(raised.cards!).level);
        // Copies and gold only have to be lower than the amounts given above, so the test does not
        // depend on the prices in the tables.
        Assert.True(raised.cards![0].count < 1000);
        Assert.True(raised.items![0].count < 10_000);
        Assert.Equal(1, raised.quests![0].count);
    }

    [Fact]
    public void A_reward_box_needs_a_victory_and_opens_only_once()
    {
        using ScriptedClient player = SignIn("winner");
        // Without a victory the refusal has the same code as for a box that is already open.
        Assert.Equal((int)Result.ALREADY_RECEIVE, player.Ask<MatchRewardGetResponse>(new MatchRewardGetRequest())._error);
        // One victory allows one box. After it `rewardOpens` is 1 too, the two numbers are equal,
        // and the last request is refused.
        Give(player, account => account.pvp.rewardWins = 1);

        MatchRewardGetResponse box = player.Ask<MatchRewardGetResponse>(new MatchRewardGetRequest());

        Assert.Equal(1, box.pvp!.rewardOpens);
        Assert.Contains(box.goods!.pack!, found => found.reward!.type == REWARD_TYPE.CARD);
        Assert.All(box.cards!, card => Assert.True(card.count > 0));
        Assert.Equal((int)Result.ALREADY_RECEIVE, player.Ask<MatchRewardGetResponse>(new MatchRewardGetRequest())._error);
    }

    /// <summary>
    /// All boxes are open, and the player gets new ones for a coin, if he has one, or for gems. The client sends `freeReset` = 1 if it
    /// believes that he has a coin. This can be wrong, because its clock may be ahead of the server's. 0 means that he has agreed to pay.
    /// </summary>
    [Theory]
    [InlineData(0, 1, false, false)]
    [InlineData(1, 1, true, false)]
    [InlineData(1, 0, true, false)]
    [InlineData(0, 0, true, true)]
    public void New_boxes_cost_gems_only_if_the_player_agreed(int coins, int freeReset, bool isFilled, bool isPaid)
    {
        using ScriptedClient player = SignIn("shelf");
        Give(
            player,
            account =>
            {
                // Victories and opened boxes both get the points of the last entry in the reward
                // table, which leaves no box to open.
                account.pvp.rewardWins = account.pvp.rewardOpens = ServerTables.Rewards.MatchRewards[^1].point;
                Charger.Of(account, Charger.ResetCoin, Server.Api.Now).count = coins;
                account.ItemOf(Prize.Gems).count = 1000;
            }
        );
        MatchRewardResetResponse reply = player.Ask<MatchRewardResetResponse>(new MatchRewardResetRequest(freeReset));
        // The error is 0 in all four cases, even if nothing was refilled, so the client has to
        // look at `rewardOpens`, which returns to 0 with new boxes. With no coin and `freeReset` =
        // 1 the boxes stay open and all 1000 gems remain; with no coin and 0 the boxes are new and
        // gems are gone.
        Assert.Equal((0, isFilled, isPaid), (reply._error, reply.pvp!.rewardOpens == 0, Count(player, Prize.Gems) < 1000));
        // No coin is left in any case. A player who had one and agreed to pay loses the coin and
        // keeps his gems.
        Assert.Equal(0, Assert.Single(reply.chargedItems!).count);
    }

    [Fact]
    public void A_day_brings_a_gift_and_quests_whose_points_open_the_pass()
    {
        using ScriptedClient player = SignIn("daily");
        Assert.NotNull(player.Ask<EventAttendanceRewardGetResponse>(new EventAttendanceRewardGetRequest()).goods);
        Assert.Equal(
            (int)Result.ALREADY_RECEIVE,
            player.Ask<EventAttendanceRewardGetResponse>(new EventAttendanceRewardGetRequest())._error
        );

        Quest quest = player.Login!.quests![0];
        // An unfinished quest is refused with the same code as a reward that was already taken.
        Assert.Equal((int)Result.ALREADY_RECEIVE, player.Ask<QuestRewardGetResponse>(new QuestRewardGetRequest(quest.slotNo))._error);
        // Sets the progress to the quest's own goal, which makes it complete without playing.
        Give(player, account => account.quests[0].count = DB.Instance.FindQuestProperty(quest.id)!.CLEAR_COUNT);
        int points = Assert.Single(player.Ask<QuestRewardGetResponse>(new QuestRewardGetRequest(quest.slotNo)).items!).count;
        Assert.True(points > 0);

        // Sets the points directly, because a single quest does not bring enough of them to open
        // several steps of the pass.
        Give(player, account => account.ItemOf(Prize.PassPoints).count = 1000);
        LumenPassRewardAllResponse all = player.Ask<LumenPassRewardAllResponse>(new LumenPassRewardAllRequest(true));
        Assert.True(all.goodsList!.Length > 3);
        Assert.Equal(0, all.lumenPass!.lumenReward);
        // Asking again is no error but gives an empty list, since the first request has taken all
        // the rewards that were open.
        Assert.Empty(player.Ask<LumenPassRewardAllResponse>(new LumenPassRewardAllRequest(true)).goodsList!);
    }

    [Fact]
    public async Task An_invitation_makes_friends_once_also_after_the_server_has_been_down()
    {
        FriendInviteResponse invitation;
        // The sender's client is closed before the restart, so afterwards only the tag and the
        // token of the invitation are carried over, and the server must still recognize them.
        using (ScriptedClient sender = SignIn("host"))
            invitation = sender.Ask<FriendInviteResponse>(new FriendInviteRequest());
        await Restart();
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        using ScriptedClient late = SignIn("late");
        // Nobody can accept his own invitation. This refusal and the next one must leave the token
        // usable, because the guest succeeds with it afterwards.
        Assert.NotEqual(0, host.Ask<FriendAddResponse>(new FriendAddRequest(invitation.tag, invitation.token))._error);
        // the name in this request ends with the user id of another player than the one who has sent the invitation
        Assert.NotEqual(0, guest.Ask<FriendAddResponse>(new FriendAddRequest($"Wren#{late.Uid}", invitation.token))._error);
        Assert.Equal(host.Uid, guest.Ask<FriendAddResponse>(new FriendAddRequest(invitation.tag, invitation.token)).friend!.uid);
        // The guest has used the token up, so a third player comes too late.
        Assert.NotEqual(0, late.Ask<FriendAddResponse>(new FriendAddRequest(invitation.tag, invitation.token))._error);
        Assert.Equal(guest.Uid, Assert.Single(host.Ask<FriendListResponse>(new FriendListRequest()).friends!).uid);
    }

    [Fact]
    public async Task An_account_is_kept_when_the_server_restarts_and_a_guessed_session_is_refused()
    {
        using ScriptedClient player = SignIn("keeper");
        // Spaces around a name are removed, and the reply carries the name as it was stored.
        Assert.Equal("Wren", player.Ask<NickChangeResponse>(new NickChangeRequest { nick = " Wren " }).nick);
        // Signs that have a meaning in chat messages or labels, and characters that are invisible or reverse the text.
        Assert.All(
            ["a&b", "[ff0000]Boss", "\u202Eknab", "\u3164", "Shi\uFE0Ft", "\U000E0041"],
            name => Assert.NotEqual(0, player.Ask<NickChangeResponse>(new NickChangeRequest { nick = name })._error)
        );
        await Restart();

        // The request carries the player's real user id with an invented session, so only the
        // session can be the reason for the refusal.
        Assert.Equal(
            (int)Result.SESSION_EXPIRED,
            JsonFields.FromJson<Response>(Server.Api.Carry($$"""{"_command":"refresh","_uid":{{player.Uid}},"_sid":"guessed"}"""))!._error
        );
        using ScriptedClient back = SignIn("keeper");
        // The name must still be the one accepted before the restart, which also shows that none
        // of the refused names replaced it.
        Assert.Equal(("Wren", player.Uid), (back.Login!.user!.nick, back.Uid));
    }

    [Fact]
    public void The_server_knows_every_command_that_a_client_sends()
    {
        // no client sends these
        string[] unused =
        [
            "getbundleversion",
            "gamepvpstart",
            "messageList",
            "cardCraft",
            "emblemupgrade",
            "ChangeAura",
            "HrMasteryRewardGet",
            "questrewardmultiget",
            "matchhrwinsrewardget",
            "walkView",
            "walkViewNew",
            "walkReadMessage",
            "walkRead",
        ];
        // What remains are commands that the server does not know and that are not listed above. A
        // new member of `enumCmd` therefore fails here until it is handled or listed. The
        // comparison heeds upper and lower case, so the list must use the spelling of the enum.
        Assert.Empty(Enum.GetNames<enumCmd>().Except(GameApi.Known).Except(unused));
    }

    [Fact]
    public void Damaged_requests_get_an_encrypted_answer()
    {
        using ScriptedClient player = SignIn("noise");
        byte[] honest = K.AESCipher.Pack(player.Uid, "refresh", Encoding.UTF8.GetBytes("""{"_command":"refresh"}"""), null, true)!;
        // The fixed seed gives the same sequence of damage on each run, so a failure can be
        // repeated.
        System.Random chance = new(7);
        for (int i = 0; i < 3000; i++)
        {
            // Keeps a random part of the frame, from nothing up to all of it, and adds 0, 16 or 32
            // zero bytes. A 100-byte frame may thus become 37 + 16 = 53 bytes long.
            byte[] frame = [.. honest.Take(chance.Next(honest.Length + 1)), .. new byte[chance.Next(3) * 16]];
            // Flips up to three single bits. An empty frame has no byte to hit, so the loop skips
            // it, but it is still sent.
            for (int hit = chance.Next(4); hit > 0 && frame.Length > 0; hit--)
                frame[chance.Next(frame.Length)] ^= (byte)(1 << chance.Next(8));
            // The answer must hold more than a bare header, whatever has arrived.
            Assert.True(Server.Api.Answer(frame).Length > K.AESCipher.HeaderSize);
        }
        Assert.Equal(0, player.Ask<RefreshResponse>(new RefreshRequest())._error);
    }

    [Fact]
    public void The_cards_of_AI_opponents_have_the_levels_of_the_players_cards()
    {
        using ScriptedClient player = SignIn("veteran");
        Give(
            player,
            static account =>
            {
                account.pvp.seasonRank = 6;
                account.cards.ForEach(static card => card.level = 5);
                // One card of the deck stands out with level 8, so the test can tell levels copied
                // slot by slot from a common level for the whole deck.
                account.cards.Find(card => card.cardBaseId == account.MatchDeck.slots![0].cardBaseId)!.level = 8;
            }
        );

        Assert.Equal([5, 5, 5, 5, 5, 5, 8], Levels());
        // a player who keeps losing even to the weakest AI opponents gets opponents with cards of lower levels
        Give(player, static account => account.lostInARow = 4);
        // Each level is two lower than before: 5 becomes 3 and 8 becomes 6, so the distance
        // between the cards stays.
        Assert.Equal([3, 3, 3, 3, 3, 3, 6], Levels());

        // Builds a new match maker for each call, so nothing is kept from the previous opponent,
        // and sorts the levels because the order of the slots does not matter here.
        IEnumerable<int> Levels() =>
            new MatchMaker(Server.Api.Accounts, () => Server.Api.Now)
                .OpponentOf(player.Uid, K.NetworkPackets.GAME_TYPE.pvp)
                .deck!.slots.Select(static slot => slot.level)
                .Order();
    }

    /// <param name="battles">Results of the player's battles in their order: w = won, l = lost, d = drawn.</param>
    [Theory]
    [InlineData("wl", enumDifficulty.BEGINNER)]
    [InlineData("wwl", enumDifficulty.EASY)]
    [InlineData("wwll", enumDifficulty.BEGINNER)]
    [InlineData("wwlld", enumDifficulty.EASY)]
    [InlineData("wwllw", enumDifficulty.EASY)]
    [InlineData("wwl", enumDifficulty.EASY, 2)]
    [InlineData("wwll", enumDifficulty.BEGINNER, 2)]
    [InlineData("wwl", enumDifficulty.HARD, 8)]
    [InlineData("wwlll", enumDifficulty.NORMAL, 8)]
    [InlineData("wwllllllll", enumDifficulty.BEGINNER, 8)]
    public void AI_opponents_are_beginners_until_two_victories_and_get_easier_after_every_two_defeats_in_a_row(
        string battles,
        enumDifficulty expected,
        int rank = 1
    )
    {
        using ScriptedClient player = SignIn(battles + rank);
        foreach (char battle in battles)
        {
            // Any letter other than w and l counts as a draw, so a mistyped row would not fail by
            // itself.
            int outcome = battle switch
            {
                'w' => 1,
                'l' => -1,
                _ => 0,
            };
            // Applies one battle after the other, since the run of defeats depends on their order:
            // in "wwllw" the last victory ends the run, and the opponent is EASY again.
            Server.Api.Do(() =>
                BattleResults.Apply(
                    Server.Api.Accounts,
                    new() { uid = player.Uid },
                    K.NetworkPackets.GAME_TYPE.pvp,
                    outcome,
                    new Deeds(),
                    Server.Api.Now
                )
            );
        }
        // Set after the battles, so that the rank of the test row is in force whatever the results
        // have done to it.
        Give(player, account => account.pvp.seasonRank = rank);

        MatchMaker seats = new(Server.Api.Accounts, () => Server.Api.Now);
        // At rank 8, "wwl" gives HARD. The second defeat in a row lowers it to NORMAL, the third
        // changes nothing, and a long run ends at BEGINNER. Both ways to get an opponent must
        // agree, the second one giving the difficulty as a number.
        Assert.Equal(expected, seats.GuestOf(player.Uid, K.NetworkPackets.GAME_TYPE.pvp).Skill.Difficulty);
        Assert.Equal((int)expected, seats.OpponentOf(player.Uid, K.NetworkPackets.GAME_TYPE.pvp).difficulty);
    }
}
