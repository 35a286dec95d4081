/*
 * Sets the server's clock by hand and checks what becomes of coins, pass points, shop goods,
 * arenas, replays and friends' battles as time passes. A test hands replies of the server to
 * `Player`, `ShopManager` or `TcpUserInfoManager`, moves the clock with `MoveTo`, and reads the
 * state back through the getters that the game uses. Times are written as distances from `Now`,
 * which doesn't move along with the clock. So two calls of `MoveTo` in one test count from the
 * same moment and don't add up.
 */
using K.ChatPackets;
using K.HTTP;
using K.Logic;
using K.Shop;

namespace RuneClash.Tests.Player;

/// <summary>Things that begin, end or are refilled after some time.</summary>
public sealed class TimeTests : PlayerTest
{
    // The player gets one reset coin a day, and can have up to 3. If any are due, the game adds only one, and the time left is 0 until the
    // next reply of the server. `ago` is the number of seconds since the last refill. It is negative if the clock was set back.
    [Theory]
    [InlineData(1, 1000, 1, 85_400)]
    [InlineData(1, 86_400, 2, 0)]
    [InlineData(1, 90_000, 2, 0)]
    [InlineData(1, 9_000_000, 2, 0)]
    [InlineData(1, -9_000_000, 1, 9_086_400)]
    [InlineData(3, 30_000, 3, 0)]
    public void Refills_come_one_step_at_a_time_however_the_clock_jumps(int count, long ago, int then, int left)
    {
        // A refill takes 86,400 seconds. After 1,000 seconds, 85,400 are left, and a clock set
        // back by 9,000,000 makes it 9,086,400. Going forward by 9,000,000 seconds would be enough
        // for 104 refills, but the count only rises from 1 to 2. With 3 coins nothing is due, so
        // the time left is 0 although only 30,000 seconds have passed.
        Player.Parse_ResponseChargedItem(
            [
                new ChargedItems
                {
                    chargerId = UserData.ResetCoinId,
                    count = count,
                    chargeTimestamp = Now - ago,
                },
            ],
            Now,
            withReturn: false
        );

        Assert.Equal((then, left), (Player.GetRESETCOIN(), Player.GetChargedItemRemainTime(UserData.ResetCoinId)));
    }

    [Fact]
    public void Points_of_the_pass_count_for_the_day_on_which_they_were_won()
    {
        UserData.LumenPassSeason season = Player.CurrentLumenPass;
        // This test wins no points itself. The 20 of at most 100 are there when it begins.
        Assert.Equal((20, 100), (season.GetDailyPoint(false), season.GetDailyPointLimit(false)));

        // the season began 100,000 seconds ago, so its second day ends in 72,800 seconds
        Assert.Equal(72_800, Player.GetLumenPassQuestResetRemainTime(0));
        // The last second of the day still counts the points. One second later 172,800 seconds of
        // the season have passed, exactly two days, and the third day begins with 0.
        MoveTo(Now + 72_799);
        Assert.Equal(20, season.GetDailyPoint(false));
        MoveTo(Now + 72_800);
        Assert.Equal(0, season.GetDailyPoint(false));
        Assert.True(Player.SetLumenPass(new LumenPass { joinSeasonId = 2 }, 0, 0, Now));
    }

    [Fact]
    public void A_quest_can_be_replaced_once_a_day()
    {
        // The first entry leaves out its week and stands for the day, the second stands for the
        // week. Both replacements are made at `Now`, on the second day of the season.
        Player.Parse_LumenPassResets(
            [
                new() { resetCount = 1, resetTimestamp = Now },
                new()
                {
                    week = 1,
                    resetCount = 1,
                    resetTimestamp = Now,
                },
            ],
            Now
        );
        Assert.Equal((1, 1), Used());
        // Here the third day begins, so the replacement of the day is free again. The season is
        // only 172,800 seconds old, less than a week, so the one of the week stays used.
        MoveTo(Now + 72_800);
        Assert.Equal((0, 1), Used());
        // Now the season begins at this very moment, and both replacements lie before its start.
        // No frame runs before the check, so the new start has to count at once.
        Player.lumenPass.current.start_time = Now + 72_800;
        Assert.Equal((0, 0), Used());

        static (int OfDay, int OfWeek) Used() => (Player.GetLumenPassResets(0).resetCount, Player.GetLumenPassResets(1).resetCount);
    }

    /// <summary>The shop must not show yesterday's goods with today's countdown, because the server would refuse to sell them.</summary>
    [Fact]
    public void The_goods_of_the_day_expire_with_any_reply_of_the_next_day()
    {
        // The two replies differ only in the time of the next refresh. They are a day apart:
        // 86,500 - 100 = 86,400 seconds.
        User today = new() { uid = 7, nextShopDailyRefreshTimestamp = Now + 100 };
        User tomorrow = new() { uid = 7, nextShopDailyRefreshTimestamp = Now + 86_500 };
        new ShopDailyRefreshResponse { user = today, shopDailys = [new()] }.process("");
        Assert.Equal(100, ShopManager.GetShopDailyRemainTime());

        MoveTo(Now + 200);
        // This reply brings the new refresh time but no goods. A countdown taken from it would
        // show 86,300 seconds above the old goods, so the time has to be 0 until a
        // `ShopDailyRefreshResponse` brings new ones.
        Player.Parse_ResponseUser(tomorrow);
        Assert.Equal(0, ShopManager.GetShopDailyRemainTime());

        new ShopDailyRefreshResponse { user = tomorrow, shopDailys = [new()] }.process("");
        Assert.Equal(86_300, ShopManager.GetShopDailyRemainTime());
    }

    [Fact]
    public void A_limited_offer_can_be_bought_again_at_the_next_event()
    {
        // The package, the purchase and the time of the event come in three separate replies and
        // are matched by this id.
        const int offer = 2101602;
        ShopManager shop = ShopManager.Instance;
        shop.Parse_ResponseShopPackageList([
            new ShopPackageList
            {
                id = offer,
                categoryType = CATEGORY_TYPE.PACKAGE,
                productType = CONTENT_PRODUCT_TYPE.GOODS,
                spotType = 2,
                purchaseMaxCount = 1,
            },
        ]);
        shop.Parse_ResponseShopPackages([
            new ShopPackages
            {
                id = offer,
                buyCount = 1,
                lastBuyTimestamp = Now - 50,
            },
        ]);

        // The event began 100 seconds ago and the purchase was made 50 seconds ago, so it uses up
        // the only one allowed, and the shop leaves the offer out.
        shop.Parse_ResponseSpotGoods([
            new SpotGoods
            {
                id = offer,
                spotType = 2,
                startTimestamp = Now - 100,
                endTimestamp = Now + 100,
            },
        ]);
        Assert.Empty(shop.GetShopDataList(CATEGORY_TYPE.PACKAGE));
        // The same offer now has an event that began 10 seconds ago. The purchase is older than
        // that and no longer counts, although `buyCount` is still 1.
        shop.Parse_ResponseSpotGoods([
            new SpotGoods
            {
                id = offer,
                spotType = 2,
                startTimestamp = Now - 10,
                endTimestamp = Now + 100,
            },
        ]);
        Assert.Equal(Shop_SaleButtonStatus.SELL, Assert.Single(shop.GetShopDataList(CATEGORY_TYPE.PACKAGE)).GetSaleStatus());
    }

    [Fact]
    public void The_players_own_arena_stays_until_its_reward_was_taken()
    {
        // The season and the entry for event 201 tie the player to `draft` below, which has the
        // same two numbers.
        Player.user!.modeSeasonId = 8;
        Player.SetModes([new Modes { id = 201, win = 1 }]);
        ModeInfo draft = new()
        {
            seasonId = 8,
            eventId = 201,
            reservation = Now - 900,
            open = Now - 800,
            close = Now + 50,
        };
        ModeInfo next = new()
        {
            seasonId = 9,
            eventId = 203,
            reservation = Now + 100,
            open = Now + 200,
            close = Now + 500,
        };

        // The list isn't in the order of time and has an empty entry, which must be skipped.
        // `next` isn't listed yet, because its reservation only begins in 100 seconds. The
        // reservation time is the moment at which `draft` closes, `Now + 50`.
        Player.CacheModeDatas(new ModeListResponse { _now = Now, modeList = [next, null!, draft] });
        Assert.Equal(
            (201, Now + 50, 1),
            (Player.ArenaCurModeData!.m_Table!.EVENT_ID, Player.ArenaReservationTime, Player.ArenaModeDatas.Count)
        );

        // the third defeat ends the run, and the player can take his reward
        Modes run = Player.modes![0];
        (run.win, run.lose) = (2, 2);
        Assert.False(Player.isNewArenaReward);
        run.lose = 3;
        Assert.True(Player.isNewArenaReward);

        // `draft` has been closed for a day, but the player's run in it has a reward waiting, so
        // it stays. The list has to be cached again, because the arenas are chosen at that moment.
        draft.close = Now - 86400;
        Player.CacheModeDatas(new ModeListResponse { _now = Now, modeList = [draft, next] });
        Assert.Equal(8, Assert.Single(Player.ArenaModeDatas).m_Info!.seasonId);

        // Three days after the close the arena goes even though this test has taken no reward, and
        // the player's season is set back to 0.
        draft.close = Now - 3 * 86400;
        Player.CacheModeDatas(new ModeListResponse { _now = Now, modeList = [draft, next] });
        Assert.Empty(Player.ArenaModeDatas);
        Assert.Equal(0, Player.user.modeSeasonId);
    }

    [Fact]
    public void Replays_are_kept_for_three_days_and_trainings_replace_none()
    {
        // Number 1 is the oldest, made 2,000 seconds ago, and number 20 the newest, made 100
        // seconds ago. These 20 fill the list.
        Player.UpdateReplayHeaders([.. Enumerable.Range(1, 20).Select(static sn => Replay(sn, 101, 100 * (21 - sn)))]);
        Player.UpdateReplayHeader(Replay(99, 252, 1));
        Assert.Equal((20, Now - 2000), (Player.ReplayHeaders.Count, Player.ReplayHeaders[0].createTimestamp));

        // A replay of a normal battle does push out the oldest one, so the list now goes from
        // number 2 to number 21.
        Player.UpdateReplayHeader(Replay(21, 101, 50));
        Assert.Equal([2L, 21L], new[] { Player.ReplayHeaders[0].sn, Player.ReplayHeaders[^1].sn });

        // Three days before the new time is `Now - 1500`. Numbers 2 to 5, made 1,900 to 1,600
        // seconds before `Now`, are dropped. Number 6 is exactly three days old and is still kept.
        MoveTo(Now + 3 * 86400 - 1500);
        Assert.Equal(Now - 1500, Player.GetOlderReplayHeaderTimeStamp());
    }

    [Fact]
    public void A_friends_draft_can_be_watched_after_a_delay_and_is_announced_once()
    {
        TcpUserInfoManager people = TcpUserInfoManager.Instance;
        List<string> told = [];
        people.onUpdateTcpUserInfo += Hear;
        // the friend's first battle ends before it can be watched
        for (int battle = 0; battle < 2; battle++)
        {
            people.UpdateTcpInfo(11, true, 0, new UserIngameStatus { cmd = "unsetIngame", modeId = 201 });
            people.UpdateTcpInfo(
                uid: 11,
                isOnline: true,
                logoutTimestamp: 0,
                new UserIngameStatus
                {
                    cmd = "setIngame",
                    modeId = 201,
                    timestamp = Now,
                }
            );
        }
        // No time has passed since the battle began, so this call must not announce anything.
        people.Update();
        Player.ChacheFriendOnlineState();
        Assert.Equal([11L, 12L], Player.friendTable_SortOnlineState.Keys);

        // After 30 seconds the battle can be watched. The second `Update` must not announce it
        // again, and the battle that ended early must not be announced either.
        MoveTo(Now + 30);
        people.Update();
        people.Update();
        people.LeaveUserInfo(11);
        // The manager is a shared instance, so a handler left there would go on hearing the news
        // of later tests.
        people.onUpdateTcpUserInfo -= Hear;

        // Four lines come from the four calls of `UpdateTcpInfo`, one from the end of the delay
        // and one from `LeaveUserInfo`.
        Assert.Equal(["Online False", "Online False", "Online False", "Online False", "Online True", "Offline False"], told);

        void Hear(TcpUserInfo info) => told.Add($"{info.State_} {info.CanObserve()}");
    }

    private static ReplayHeader Replay(long sn, int mode, int ago) =>
        new()
        {
            sn = sn,
            modeId = mode,
            owner = 7,
            players = [],
            createTimestamp = (int)(Now - ago),
        };

    /// <summary>
    /// Takes an absolute time, not a distance. The step after it gives code that runs once a frame
    /// the chance to see the new time.
    /// </summary>
    private static void MoveTo(long time)
    {
        KServerTime.SetServerTime(time);
        Steps(1);
    }
}
