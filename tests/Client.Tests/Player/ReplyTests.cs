/*
 * Runs replies through `process` and checks what they leave in the shared `Player` and in the
 * replies themselves. Gains are not sent as such: they are differences from values remembered
 * earlier, and `StartInGameUserDataRefresh` renews those values when a battle begins. Most replies
 * are filled in by hand and processed with an empty text, so the fields set in the test are the
 * ones that count. Further tests cover error codes, the raw answer of the store, periods of
 * purchases and seasons of team missions.
 */
using K.HTTP;
using K.Logic;
using RuneClash.Net;
using Card = K.HTTP.Card;

namespace RuneClash.Tests.Player;

/// <summary>Data in replies, for example rewards, errors and limits of purchases.</summary>
public sealed class ReplyTests : PlayerTest
{
    [Fact]
    public void The_reply_after_a_battle_lists_points_among_the_rewards()
    {
        // Remembers the state before the battle, 300 gold and 120 points, from which the gains
        // below are counted.
        Player.StartInGameUserDataRefresh();
        PvpEndResponse end = new()
        {
            _now = Now,
            user = new User { uid = 7, nick = "Ottoline" },
            pvp = new PvpInfo
            {
                seasonRank = 2,
                topRank = 2,
                seasonPoint = 150,
            },
            items = [new Item { itemId = UserData.GoldItemId, count = 310 }],
            cards = [new Card { cardBaseId = Herald, masteryPoint = 12 }],
        };
        end.process("");
        // The gains are 310 - 300 = 10 gold and 150 - 120 = 30 points. The points are added to the
        // list although the reply has no item for them.
        Assert.Equal(
            [(UserData.GoldItemId, 10), (UserData.RankPointItemId, 30)],
            end.modifyItems!.Select(static item => (item.itemId, item.count))
        );
        // The sign-in gave the Herald no mastery points, so all 12 are a gain.
        Assert.Equal(12, MainSystem.HrMasteryManager_.GetHrGainMasteryPoint());

        // a reply without `user` must not list the points of the reply before it
        PvpEndResponse stranger = new() { items = end.items };
        stranger.process("");
        // The player already has 310 gold, so the gain is 0. The item stays in the list with this
        // count.
        Assert.Equal([(UserData.GoldItemId, 0)], stranger.modifyItems!.Select(static item => (item.itemId, item.count)));
    }

    /// <summary>The season ends between the end of the battle and the request for its result, so the game loads the new ranking.</summary>
    [Fact]
    public void The_result_of_a_battle_shows_its_gains_even_if_the_ranking_already_contains_them()
    {
        Player.StartInGameUserDataRefresh();
        PvpInfo pvp = new() { seasonPoint = 150, rewardWins = 3 };
        // Brings the 150 points before the result does. The points from before the battle must
        // survive this reply.
        new RankerListResponse { _now = Now, pvp = pvp }.process("");
        new PvpEndResponse { _now = Now, pvp = pvp }.process("");
        // If either reply had moved the remembered value up to 150, the result would show a gain
        // of 0.
        Assert.Equal((120, 150), (Player.matchPoint_pre, Player.matchPoint));
    }

    /// <summary>A friendly match changes neither, so its result must not show what the ranked battle before it has brought.</summary>
    [Fact]
    public void The_gains_of_a_battle_are_forgotten_when_the_next_one_begins()
    {
        // Raises the points from 120 to 150 and the daily points of the pass from 20 to 32, both
        // counted from the sign-in.
        new PvpEndResponse
        {
            _now = Now,
            pvp = new PvpInfo { seasonPoint = 150, rewardWins = 3 },
            lumenPass = new LumenPass
            {
                joinSeasonId = 1,
                dailyPassPoint = 32,
                dailyPassPointTimestamp = Now,
            },
        }.process("");
        Assert.Equal((120, 20), (Player.matchPoint_pre, Player.cachedLumenPassDailyPoint));
        // The next battle begins, so the current values become the remembered ones and the gains
        // drop to zero.
        Player.StartInGameUserDataRefresh();
        Assert.Equal((150, 32), (Player.matchPoint_pre, Player.cachedLumenPassDailyPoint));
        // Only the remembered value has moved. The daily points themselves stay at 32.
        Assert.Equal(32, Player.CurrentLumenPass.GetDailyPoint(true));
    }

    [Fact]
    public void Only_goods_that_the_player_did_not_have_are_new()
    {
        // The test keeps these objects, because `process` writes `isNew` into the rewards inside
        // them.
        Goods2 owned = Pack(REWARD_TYPE.CARD, Owned);
        Goods2 unknown = Pack(REWARD_TYPE.CARD, Open);
        Goods2 icon = Pack(REWARD_TYPE.PLAYER_ICON, 2);
        ShopPackageBuyResponse bought = new()
        {
            goods = new Goods { pack = [owned, unknown, icon] },
            cards =
            [
                new Card
                {
                    // The count rises from 4 to 9, but the player had this card before, so more
                    // copies do not make it new.
                    cardBaseId = Owned,
                    level = 2,
                    count = 9,
                },
                new Card { cardBaseId = Open, level = 1 },
            ],
            icons = [new PlayerIcon { id = 2 }],
        };
        bought.process("");
        Assert.Equal([false, true, true], new[] { owned, unknown, icon }.Select(static goods => goods.reward!.isNew));
    }

    [Fact]
    public void Chat_messages_contain_the_picture_that_was_just_selected()
    {
        // The sign-in had selected picture 1, so a 2 in the message can only come from this reply.
        // The signs around it in the text below make sure that the whole number matches.
        new ChangePlayerIconResponse { user = new User { iconId = 2 } }.process("");
        Assert.Contains("&iconId=2&", ChatMsgCommander.MsgTeamChat("Good evening!"));
    }

    [Fact]
    public void Some_errors_are_handled_by_the_window_itself()
    {
        // For these errors `IsSuccess` returns true, so that the code that has sent the request gets the reply and handles the error
        // itself.
        (Response Reply, int[] Codes)[] told =
        [
            (new ChannelAccountInfoResponse(), [1200]),
            (new GameStartResponse(), [1324]),
            (new SaveModeDeckResponse(), [1324]),
            (new ShopDailyResetResponse(), [1271]),
            (new ShopPackageBuyResponse(), [1253]),
            (new BillingInitializeResponse(), [1253]),
            (new BillingVerifyPUResponse(), [1266]),
            (new TeamJoinResponse(), [1291]),
            (new TeamJoinRequestResponse(), [1291]),
            (new TeamKickResponse(), [1149, 1151, 1153]),
            (new TeamPromoteResponse(), [1149, 1151, 1153]),
            (new TeamInfoResponse(), [1148]),
            (new TeamJoinRequestAcceptResponse(), [1307]),
            (new TeamCardExchangeCancelResponse(), [1285]),
            (new TeamCardExchangeAcceptReseponse(), [1003, 1281, 1288]),
            (new TeamCardShopTradeResponse(), [1246]),
            (new TeamBuyPassRewardResponse(), [1149, 1191]),
        ];
        // Each reply is tried with the codes of all rows, so a code that belongs to one window
        // must count as a failure for the others. For example, 1291 is a success for joining a
        // team but not for kicking a member.
        int[] all = [.. told.SelectMany(static row => row.Codes).Distinct()];
        // The codes that pass are sorted before they are compared, so each row above must list its
        // codes in ascending order.
        foreach ((Response reply, int[] codes) in told)
            Assert.Equal(codes, all.Where(code => IsTold(reply, code)).Order());

        static bool IsTold(Response reply, int code)
        {
            // Sets the code directly, without `process`, so only the decision of `IsSuccess` is
            // tested.
            reply._error = code;
            return reply.IsSuccess();
        }
    }

    /// <summary>
    /// An object or a text under the key comes back as raw JSON, with the quotation marks of the
    /// text. A missing key, broken JSON and an empty reply all give an empty string and no
    /// exception.
    /// </summary>
    [Theory]
    [InlineData("""{"vlresponse":{"resCode":7,"x":[1]}}""", """{"resCode":7,"x":[1]}""")]
    [InlineData("""{"vlresponse":"text"}""", "\"text\"")]
    [InlineData("""{"_error":0}""", "")]
    [InlineData("no JSON", "")]
    [InlineData("", "")]
    public void The_answer_of_the_store_is_passed_on_unchanged(string reply, string words)
    {
        BillingInitializeResponse response = new();
        response.process(reply);
        Assert.Equal(words, response.vlresponse);
    }

    [Fact]
    public void A_limit_of_purchases_begins_anew_with_each_period()
    {
        // The period is given in minutes and the times in seconds: 2250 is 1250 seconds after the
        // start, which is two full periods of 600, so its period began at 1000 + 1200 = 2200.
        ShopPackageList product = new()
        {
            startTimestamp = 1000,
            specificPeriod = 10,
            purchaseMaxCount = 3,
        };
        // The periods last 10 minutes. They begin at 1000, 1600, 2200 and so on.
        Assert.Equal((2200L, 1000L), (product.GetStartTime_SpecificPeriod(2250), product.GetStartTime_SpecificPeriod(1000)));
        int before = 2;
        int within = 2;
        // The last purchase, at 2199, lies one second before the current period, so the count is
        // reset to 0 through the reference.
        product.BuyCount(ref before, 2199, 2250);
        // A purchase at the very first second of the period belongs to it, so the count of 2
        // stays.
        product.BuyCount(ref within, 2200, 2250);
        Assert.Equal((0, 2), (before, within));
    }

    [Fact]
    public void The_mission_of_a_team_begins_anew_with_its_season()
    {
        // The first season ended 10 seconds before `Now`, at the moment when the second one began,
        // so season 2 is the current one.
        Player.SetTeamMissionSchedule([
            new TeamMissionSchedule
            {
                id = 1,
                startTimestamp = (int)Now - 100,
                endTimestamp = (int)Now - 10,
            },
            new TeamMissionSchedule
            {
                id = 2,
                startTimestamp = (int)Now - 10,
                endTimestamp = (int)Now + 100,
            },
        ]);
        TeamMember own = Player.GetTeamMember(7)!;
        (own.missionSeasonId, own.contributionPoint) = (1, 30);
        // The mission still belongs to season 1. It has to be carried over into season 2 when it
        // is stored.
        TeamHelper.UpdateTeamMissionData(
            new TeamMission
            {
                id = 4,
                seasonId = 1,
                red = 2,
                guardian = 3,
            }
        );

        TeamMission mission = TeamHelper.CurTeamMission!;
        // The old counts, 2 + 3 = 5, move to the total of the previous season, and the new season
        // starts at 0.
        Assert.Equal((2, 1, 5, 0), (mission.seasonId, mission.prevSeasonId, mission.prevTotalCount, mission.GetTotalCount()));
        // The member's 30 points are kept for season 1 but do not count for the current one.
        Assert.Equal((30, 0), (own.GetContributionPointBySeasonId(1), own.GetContributePointByCurrentSeason()));
    }

    /// <summary>
    /// Wraps one reward as an entry of a package. Each call creates a new reward, so the marks of
    /// different goods do not mix.
    /// </summary>
    private static Goods2 Pack(REWARD_TYPE type, int id) =>
        new()
        {
            reward = new Reward
            {
                type = type,
                id = id,
                amount = 1,
            },
        };
}
