using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>
/// The clock goes wrong and is put right again. The player must then have everything that he has bought, won or waited for, and no gift may
/// come twice.
/// </summary>
public sealed class WrongClockTests : ServerTest
{
    /// <summary>The value of <see cref="ServerTest.Passed"/> about half an hour before the season ends, in hours.</summary>
    private const double LastHour = 20.1 * 24;

    /// <summary>The value of <see cref="ServerTest.Passed"/> about half an hour after the season has ended, in hours.</summary>
    private const double FirstHour = LastHour + 1;

    // Times in hours by which the clock is wrong.
    private const int Hour = 1;
    private const int Day = 24;
    private const int Month = 31 * Day;
    private const int Year = 365 * Day;

    public static TheoryData<double, int> Jumps()
    {
        TheoryData<double, int> all = [];
        foreach (double from in (double[])[24, LastHour, FirstHour])
        {
            foreach (int jump in (int[])[Hour, Day, Month, Year])
            {
                all.Add(from, jump);
                all.Add(from, -jump);
            }
        }
        return all;
    }

    [Theory]
    [MemberData(nameof(Jumps))]
    public void Nothing_is_lost_by_a_wrong_clock(double from, int jump)
    {
        using ScriptedClient player = SignIn("owner");
        Passed = TimeSpan.FromHours(from);
        player.Ask<TeamCreateResponse>(new TeamCreateRequest { name = "Clockmakers" });
        player.Ask<EventAttendanceRewardGetResponse>(new EventAttendanceRewardGetRequest());
        player.Ask<AttendanceRewardGetResponse>(new AttendanceRewardGetRequest());
        Assert.Equal(0, player.Ask<LumenPassBuyPassResponse>(new LumenPassBuyPassRequest())._error);
        long hash = player.Ask<ShopPackageListResponse>(new ShopPackageListRequest()).shopPackageHash;
        Assert.Equal(0, player.Ask<ShopPackageBuyResponse>(new ShopPackageBuyRequest { shopId = 2101711, shopPackageHash = hash })._error);
        Give(
            player,
            account =>
            {
                account.ItemOf(Prize.PassPoints).count = 500;
                (account.pvp.seasonPoint, account.pvp.seasonPlayCount) = (1300, 20);
                Ranks.Place(account.pvp);
                Mailbox.Post(account, Server.Api.Now, Mailbox.Ticket, REWARD_TYPE.SELECT_TICKET, id: 1, count: 1);
                account.quests.ForEach(static quest => quest.count = 1);
                account.shopOfTheDay[1].rewardPurchased = 1;
                account.modes.Add(
                    new Modes
                    {
                        id = (int)GAME_TYPE.Arena_standard,
                        win = 2,
                        lastJoinTimestamp = Server.Api.Now,
                    }
                );
            }
        );
        // The player earns 7 points in the team's mission of this week. The colour doesn't matter here.
        Server.Api.Do(() =>
            TeamMissions.Count(
                Server.Api.Accounts,
                Server.Api.Accounts.Teams.Change(Own(player).teamId)!,
                player.Uid,
                (enumTeamMission)TeamMissions.Season(Server.Api.Now).missionType,
                enumCardColor.WHITE,
                times: 7,
                Server.Api.Now
            )
        );
        player.SignIn();
        string before = Look(player);
        long last = player.Login!.messages!.Max(static letter => letter.sn);
        int letters = player.Login.messages!.Length;
        ChargedItems[] counters = [.. player.Login.chargedItems!];

        // the clock is wrong for five days
        for (int day = 0; day < 5; day++)
        {
            Passed = TimeSpan.FromHours(from + jump + (day * Day));
            player.SignIn();
            player.Ask<TeamMissionRewardCheckResponse>(new TeamMissionRewardCheckRequest());
        }
        Passed = TimeSpan.FromHours(from + 0.01);
        player.SignIn();
        player.Ask<TeamMissionRewardCheckResponse>(new TeamMissionRewardCheckRequest());

        Assert.Equal(before, Look(player));
        // the server may have sent further letters meanwhile, and items that refill with time may have refilled
        Assert.Equal(letters, player.Login!.messages!.Count(letter => letter.sn <= last));
        Assert.All(
            counters,
            counter => Assert.True(player.Login.chargedItems!.First(now => now.chargerId == counter.chargerId).count >= counter.count)
        );
    }

    /// <summary>
    /// The player takes three gifts on day 40, and at least one more after the clock has jumped. When the clock shows these days again,
    /// there must be nothing more to take.
    /// </summary>
    [Theory]
    [InlineData(Day)]
    [InlineData(-Day)]
    [InlineData(Month)]
    [InlineData(-Month)]
    [InlineData(Year)]
    public void No_gift_comes_twice(int jump)
    {
        using ScriptedClient player = SignIn("taker");
        Passed = TimeSpan.FromDays(40);
        player.SignIn();
        Give(player, account => (account.pvp.prevSeasonPlayCount, account.pvp.seasonPlayCount, account.pvp.seasonRewardKey) = (50, 50, 0));
        Assert.Equal(3, Take());
        Passed = TimeSpan.FromDays(40) + TimeSpan.FromHours(jump);
        player.SignIn();
        int there = Take();
        for (int i = 0; i < 3; i++)
        {
            Passed = TimeSpan.FromDays(40) + TimeSpan.FromMinutes(i);
            player.SignIn();
            Assert.Equal(0, Take());
            Passed = TimeSpan.FromDays(40) + TimeSpan.FromHours(jump) + TimeSpan.FromMinutes(i);
            player.SignIn();
            Assert.Equal(0, Take());
        }
        Assert.InRange(there, 1, 3);

        int Take()
        {
            ShopDaily? gift = player.Login!.shopDailys!.FirstOrDefault(static place =>
                ServerTables.Product(place.dailyShopId).priceValue == 0
            );
            // 0 = the player got the gift. If the shop has no free gift, 1 stands for an error.
            int[] errors =
            [
                player.Ask<AttendanceRewardGetResponse>(new AttendanceRewardGetRequest())._error,
                gift == null
                    ? 1
                    : player.Ask<ShopDailyBuyResponse>(new ShopDailyBuyRequest(gift.slotNo, (int)gift.rewardType, gift.rewardId))._error,
                player.Ask<RankerRewardResponse>(new RankerRewardRequest())._error,
            ];
            return errors.Count(static error => error == 0);
        }
    }

    /// <summary>
    /// The clock goes a month ahead. So the player's series of battles in the arena ends, and the prize comes by mail. When the clock is
    /// right again, the series goes on, unless he has opened the letter.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_run_of_the_arena_goes_on_when_the_clock_is_right_again(bool opensPrize)
    {
        using ScriptedClient player = SignIn("gladiator");
        ModeInfo opening = player
            .Ask<ModeListResponse>(new ModeListRequest())
            .modeList!.First(opening => opening.open <= Server.Api.Now && Server.Api.Now < opening.close);
        Assert.Equal(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest(opening.seasonId))._error);
        Give(player, static account => account.modes[0].win = 4);
        int letters = Own(player).mail.Count;

        Passed = TimeSpan.FromHours(Month);
        player.SignIn();
        long[] prize =
        [
            .. player.Login!.messages!.Where(static letter => letter.mailId == Mailbox.Battle).Select(static letter => letter.sn),
        ];
        Assert.NotEmpty(prize);
        if (opensPrize)
            Assert.Equal(0, player.Ask<MessagereadmultipleResponse>(new MessagereadmultipleRequest { sns = prize })._error);
        Passed = TimeSpan.FromHours(1);
        player.SignIn();

        Account own = Own(player);
        Assert.Equal(!opensPrize, ModeSeasons.RunOf(own, (GAME_TYPE)own.modes[0].id, Server.Api.Now)?.Run.win == 4);
        // Letters of other kinds come on certain days, so they may have come meanwhile.
        Assert.Equal(letters, own.mail.Count(static letter => letter.mailId <= Mailbox.Team));
        Assert.Equal(opensPrize ? 0 : 1, player.Login!.modes!.Count(static run => run.rewardTimestamp == 0));
    }

    /// <summary>
    /// While the clock is a year ahead, the player asks his team for a card, and another member leaves the team. Some days after the clock
    /// is right again, the first one can ask for another card, and the second one can join a team.
    /// </summary>
    [Fact]
    public void Nobody_has_to_wait_for_a_time_that_a_wrong_clock_has_shown()
    {
        const int card = 2101;
        using ScriptedClient player = SignIn("hasty");
        using ScriptedClient leaver = SignIn("leaver");
        Team team = Found(player, isPublic: true);
        leaver.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id));
        Passed = TimeSpan.FromHours(Year);
        Assert.Equal(0, player.Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(card))._error);
        Assert.Equal(0, leaver.Ask<TeamQuitResponse>(new TeamQuitRequest())._error);

        Passed = TimeSpan.FromDays(1);
        player.Ask<TeamCardExchangeInfoResponse>(new TeamCardExchangeInfoRequest());
        leaver.SignIn();
        Passed = TimeSpan.FromDays(3);
        Assert.Equal(0, player.Ask<TeamCardExchangeCancelResponse>(new TeamCardExchangeCancelRequest())._error);
        Assert.Equal(0, player.Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(card))._error);
        Assert.Equal(0, leaver.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id))._error);
    }

    /// <summary>Clients show a product as sold out as long as the server reports a purchase that counts.</summary>
    [Fact]
    public void A_free_product_is_offered_again_when_the_clock_is_right()
    {
        const int dailyGems = 2100201;
        using ScriptedClient player = SignIn("early");
        Passed = TimeSpan.FromHours(Year);
        long hash = player.Ask<ShopPackageListResponse>(new ShopPackageListRequest()).shopPackageHash;
        Assert.Equal(0, player.Ask<ShopPackageBuyResponse>(new ShopPackageBuyRequest(dailyGems, hash))._error);
        player.SignIn();
        Assert.Equal(1, Count());
        Passed = TimeSpan.FromDays(1);
        player.SignIn();
        Assert.Equal(0, Count());

        int Count() => Array.Find(player.Login!.shopPackages!, static bought => bought.id == dailyGems)!.buyCount;
    }

    /// <summary>The player has joined an arena while the clock was ahead. He can't go on there, and joins another one.</summary>
    [Fact]
    public void The_prizes_of_an_arena_of_the_future_come_by_mail()
    {
        using ScriptedClient player = SignIn("pioneer");
        Passed = TimeSpan.FromHours(Year);
        Join();
        Give(player, static account => account.modes[0].win = 4);
        Passed = TimeSpan.FromDays(1);
        Join();
        Assert.Contains(Own(player).mail, static letter => letter.mailId == Mailbox.Battle);

        void Join()
        {
            ModeInfo open = player
                .Ask<ModeListResponse>(new ModeListRequest())
                .modeList!.First(opening => opening.open <= Server.Api.Now && Server.Api.Now < opening.close);
            Assert.Equal(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest(open.seasonId))._error);
        }
    }

    [Fact]
    public void The_welcome_letter_does_not_expire_if_the_clock_was_behind_at_the_first_sign_in()
    {
        using ScriptedClient player = SignIn("newcomer");
        Passed = TimeSpan.FromHours(Month);
        player.SignIn();
        Assert.Single(player.Login!.messages!, static letter => letter.mailId == Mailbox.Welcome);
    }

    [Fact]
    public void A_clock_that_is_ten_years_ahead_removes_no_letters_and_does_not_bring_those_of_ten_years()
    {
        using ScriptedClient player = SignIn("owner");
        Passed = TimeSpan.FromDays(1);
        player.SignIn();
        Messages[] before = player.Login!.messages!;
        Passed = TimeSpan.FromHours(10 * Year);
        for (int i = 0; i < 3; i++)
            player.SignIn();
        Passed = TimeSpan.FromDays(1);
        player.SignIn();
        Assert.Empty(before.Select(static letter => letter.sn).Except(player.Login!.messages!.Select(static letter => letter.sn)));
        Assert.Single(
            Own(player).mail,
            static letter =>
                Array.Exists(ServerTables.Rewards.Letters, row => row.ID == letter.mailId && row.OCCASION == LETTER_OCCASION.Days)
        );
    }

    /// <summary>Describes what the player has, without his letters.</summary>
    private string Look(ScriptedClient player)
    {
        LoginResponse login = player.Login!;
        Account own = Own(player);
        TeamMember member = login.team!.members[0];
        return string.Join(
            '\n',
            string.Join(
                ", ",
                new Belongings(login).Where(static one => one.Key != "letters").OrderBy(static one => one.Key, StringComparer.Ordinal)
            ),
            JsonFields.ToJson(login.pvp!),
            JsonFields.ToJson(login.lumenPass!),
            string.Join(", ", login.quests!.OrderBy(static quest => quest.slotNo).Select(static quest => $"{quest.id} at {quest.count}")),
            string.Join(", ", login.modes!.Select(static run => $"{run.id}: {run.win}")),
            $"{login.attendance!.canReceive} {login.attendance.rewardDay} {login.eventAttendance!.canReceive} "
                + $"{login.eventAttendance.rewardDay}",
            $"{member.missionSeasonId}: {member.contributionPoint} after {member.prevContributionPoint}",
            $"since {own.created}"
        );
    }
}
