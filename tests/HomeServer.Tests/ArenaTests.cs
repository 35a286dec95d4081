using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>
/// A run is a player's series of battles in an arena, one of the game's special modes. No run gives its prize twice. On the first day of
/// these tests a draft arena opens for a week.
/// </summary>
public sealed class ArenaTests : ServerTest
{
    /// <summary>Battles run this many times as fast, so that they take seconds instead of minutes.</summary>
    private const int Haste = 20;

    protected override Func<long> BattleClock => static () => Environment.TickCount64 * Haste;

    [Fact]
    public void A_repeated_request_pays_only_once_for_an_arena_run()
    {
        using ScriptedClient player = SignIn("eager");
        Join(player);
        Passed = TimeSpan.FromHours(1);
        // The prize of the first run counts as taken, so the player can join again. The second run costs gold.
        Give(player, static account => account.modes[0].rewardTimestamp = 1);
        int gold = Count(player, Prize.Gold);
        ModeInfo opening = Opening(player);
        // the same request twice, because the first reply was lost
        Assert.Equal(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest(opening.seasonId))._error);
        Assert.Equal(0, player.AskAgain<ModeJoinResponse>(new ModeJoinRequest(opening.seasonId))._error);
        // a new request, as from another window of the same player
        Assert.NotEqual(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest(opening.seasonId))._error);
        Assert.Equal((gold - 1000, 2), (Count(player, Prize.Gold), Own(player).modes[0].joinCnt));
    }

    /// <summary>
    /// `opens` is the day on which the arena opens, and `daysLate` the number of days after its end on which the player comes back. `takes`
    /// is 1 if he gets the prize by asking for it, 0 if he asks too late, and -1 if he has joined another arena before. In the last two
    /// cases the prize comes by mail.
    /// </summary>
    [Theory]
    [InlineData(GAME_TYPE.Arena_draft, 0, 0, 1)]
    [InlineData(GAME_TYPE.Arena_draft, 0, 4, 0)]
    [InlineData(GAME_TYPE.Arena_draft, 0, 0, -1)]
    [InlineData(GAME_TYPE.Arena_sealed, 7, 0, 1)]
    [InlineData(GAME_TYPE.Arena_sealed, 7, 4, 0)]
    [InlineData(GAME_TYPE.Arena_standard, 11, 0, 1)]
    [InlineData(GAME_TYPE.Arena_standard, 11, 4, 0)]
    [InlineData(GAME_TYPE.Arena_sealed_trial, 4, 0, 1)]
    [InlineData(GAME_TYPE.Arena_sealed_trial, 4, 4, 0)]
    public void An_arena_that_closes_during_a_run_pays_what_was_won(GAME_TYPE mode, int opens, int daysLate, int takes)
    {
        Passed = TimeSpan.FromDays(opens);
        using ScriptedClient player = SignIn("slow");
        ModeInfo opening = Join(player, mode);
        // The arena closed a minute ago. Battles that began 200 seconds ago count, but the last one does not.
        Passed += TimeSpan.FromSeconds(opening.close - Server.Api.Now + 60);
        ModeConfigProperty rules = DB.Instance.FindModeConfigProperty((int)mode)!;
        int wins = Math.Min(4, rules.MODE_WIN - 1);
        Server.Api.Do(() =>
        {
            for (int win = 0; win < wins; win++)
                BattleResults.Apply(
                    Server.Api.Accounts,
                    new PlayerList.Player { uid = player.Uid },
                    mode,
                    outcome: 1,
                    new Deeds(),
                    Server.Api.Now,
                    matched: Server.Api.Now - 200
                );
            BattleResults.Apply(Server.Api.Accounts, new PlayerList.Player { uid = player.Uid }, mode, 1, new Deeds(), Server.Api.Now);
        });
        Assert.Equal(wins, Own(player).modes[0].win);
        List<ModeRewardProperty> rows = DB.Instance.FindModeRewardPropertyByGroupId(rules.MODE_REWARD_TABLE_REWARD_ID);
        int letters = Letters(player);
        int prizes = rows.Count(row => row.WIN_COUNT <= wins && row.ADDITION_REWARD_VALUE > 0);
        int boxes = rows.Count(row => row.WIN_COUNT == wins && row.BASE_REWARD_VALUE > 0);
        Passed += TimeSpan.FromDays(daysLate);
        player.SignIn();
        if (takes < 0)
            player.Ask<ModeJoinResponse>(new ModeJoinRequest(Opening(player, GAME_TYPE.Arena_sealed).seasonId));
        int taken = 0;
        while (player.Ask<ModeWinRewardResponse>(new ModeWinRewardRequest())._error == 0)
            taken++;
        Assert.Equal(takes > 0 ? prizes : 0, taken);
        Assert.Equal(takes > 0, player.Ask<ModeRewardResponse>(new ModeReward())._error == 0);
        Assert.NotEqual(0, player.Ask<ModeRewardResponse>(new ModeReward())._error);
        Passed += TimeSpan.FromDays(8);
        player.SignIn();
        player.SignIn();
        Assert.Equal(takes > 0 ? 0 : boxes + prizes, Letters(player) - letters);
    }

    /// <summary>Clients show an arena season from its announcement until it closes.</summary>
    [Fact]
    public void At_each_hour_of_two_years_an_arena_is_open_and_none_is_shown_twice()
    {
        for (long now = Server.Api.Now; now < Server.Api.Now + (2 * Days.InYear * Days.Seconds); now += 3600)
        {
            ModeInfo[] shown = [.. ModeSeasons.List(now).Where(season => season.reservation <= now && now < season.close)];
            Assert.Contains(shown, season => season.open <= now);
            Assert.True(
                shown.DistinctBy(static season => season.eventId).Count() == shown.Length,
                $"An arena is shown twice on {Days.DateOf(Days.Of(now))}."
            );
        }
    }

    [Fact]
    public void Prizes_of_a_closed_arena_can_be_taken_for_as_many_days_as_the_settings_say()
    {
        Config settings = ServerTables.Rewards.Config;
        int usual = settings.mode_reward_provide_restriction;
        try
        {
            settings.mode_reward_provide_restriction = 20;
            using ScriptedClient player = SignIn("traveller");
            ModeInfo opening = Join(player);
            Passed += TimeSpan.FromSeconds(opening.close - Server.Api.Now) + TimeSpan.FromDays(19.9);
            player.SignIn();
            Assert.Contains(player.Ask<ModeListResponse>(new ModeListRequest()).modeList!, shown => shown.seasonId == opening.seasonId);
            Assert.Equal(0, player.Ask<ModeRewardResponse>(new ModeReward())._error);
        }
        finally
        {
            settings.mode_reward_provide_restriction = usual;
        }
    }

    [Theory]
    [InlineData(GAME_TYPE.Arena_sealed, 7, 1)]
    [InlineData(GAME_TYPE.Arena_sealed_trial, 4, 0)]
    public void A_trial_run_does_not_count_as_a_cleared_arena(GAME_TYPE mode, int opens, int cleared)
    {
        Passed = TimeSpan.FromDays(opens);
        using ScriptedClient player = SignIn("champion");
        Join(player, mode);
        Server.Api.Do(() =>
        {
            for (int win = 0; win < DB.Instance.FindModeConfigProperty((int)mode)!.MODE_WIN; win++)
                BattleResults.Apply(Server.Api.Accounts, new PlayerList.Player { uid = player.Uid }, mode, 1, new Deeds(), Server.Api.Now);
        });
        Assert.Equal(cleared, Own(player).arenasCleared);
    }

    /// <summary>Nobody can lose a trial run, so its gold is given only once.</summary>
    [Fact]
    public void A_trial_brings_gold_once_and_can_be_played_again()
    {
        Passed = TimeSpan.FromDays(4);
        using ScriptedClient player = SignIn("pupil");
        int gold = Count(player, Prize.Gold);
        for (int run = 0; run < 3; run++)
        {
            Join(player, GAME_TYPE.Arena_sealed_trial);
            Server.Api.Do(() =>
            {
                for (int win = 0; win < 3; win++)
                    BattleResults.Apply(
                        Server.Api.Accounts,
                        new PlayerList.Player { uid = player.Uid },
                        GAME_TYPE.Arena_sealed_trial,
                        outcome: 1,
                        new Deeds(),
                        Server.Api.Now
                    );
            });
            Assert.Equal(run == 0, player.Ask<ModeWinRewardResponse>(new ModeWinRewardRequest())._error == 0);
            Assert.Equal(0, player.Ask<ModeRewardResponse>(new ModeReward())._error);
            Passed += TimeSpan.FromMinutes(1);
        }
        Assert.Equal(gold + 300, Count(player, Prize.Gold));
    }

    /// <summary>
    /// In a draft the players choose from several offers of Heralds and cards. Each of the six players leaves at a different offer and
    /// comes back, except for the first one, who never leaves.
    /// </summary>
    [Fact]
    public async Task A_player_who_loses_his_connection_at_any_step_of_a_draft_can_finish_his_run()
    {
        ScriptedClient[] players =
        [
            .. Enumerable
                .Range(0, 6)
                .Select(step => new ScriptedClient(ServerDoor.To(Server), $"drafter-{step}") { LeavesAtOffer = step, IsHasty = true }),
        ];
        foreach (ScriptedClient player in players)
        {
            player.SignIn();
            Join(player);
            Give(player, static account => (account.modes[0].win, account.modes[0].lose) = (6, 2));
        }
        await Task.WhenAll(players.Select(player => player.Fight(mode: GAME_TYPE.Arena_draft)));
        foreach (ScriptedClient player in players)
        {
            Assert.Equal(player.LeavesAtOffer > 0, player.HasReturned);
            // the replay shows each offer once, even if the server has sent it again
            Assert.Equal(
                [1, 1, 4, 4],
                Server
                    .Api.Accounts.Replays.Find(player.GameId)!
                    .draftQueue!.Where(static step => (CmdNo)step._cmdno is CmdNo.draftHrList or CmdNo.draftCardList)
                    .CountBy(static step => (step._cmdno, step.uid))
                    .Select(static offers => offers.Value)
                    .Order()
            );
            await EndRun(player);
            player.Dispose();
        }
    }

    [Fact]
    public async Task Two_players_who_choose_nothing_in_a_draft_get_decks_and_fight()
    {
        using ScriptedClient one = new(ServerDoor.To(Server), "mute-1") { IsSilent = true, IsHasty = true };
        using ScriptedClient other = new(ServerDoor.To(Server), "mute-2") { IsSilent = true, IsHasty = true };
        foreach (ScriptedClient player in (ScriptedClient[])[one, other])
        {
            player.SignIn();
            Join(player);
            Give(player, static account => (account.modes[0].win, account.modes[0].lose) = (6, 2));
        }
        await Task.WhenAll(one.Fight(mode: GAME_TYPE.Arena_draft), other.Fight(mode: GAME_TYPE.Arena_draft));
        Assert.Equal(one.Seen, other.Seen);
        await EndRun(one);
        await EndRun(other);
    }

    /// <summary>The computer sleeps during the draft, and the arena closes meanwhile.</summary>
    [Fact]
    public async Task A_battle_that_began_before_the_arena_closed_counts()
    {
        using ScriptedClient one = new(ServerDoor.To(Server), "late-1") { IsSilent = true, IsHasty = true };
        using ScriptedClient other = new(ServerDoor.To(Server), "late-2") { IsSilent = true, IsHasty = true };
        ModeInfo opening = new();
        foreach (ScriptedClient player in (ScriptedClient[])[one, other])
        {
            player.SignIn();
            opening = Join(player);
        }
        Passed += TimeSpan.FromSeconds(opening.close - Server.Api.Now - 30);
        Task fight = Task.WhenAll(one.Fight(mode: GAME_TYPE.Arena_draft), other.Fight(mode: GAME_TYPE.Arena_draft));
        while (Server.RunningBattles == 0 && !fight.IsCompleted)
            await Task.Delay(10);
        Passed += TimeSpan.FromHours(8);
        await fight;
        Assert.Equal(
            one.Seen == enumGameResult.Draw ? 0 : 2,
            Own(one).modes[0].win + Own(one).modes[0].lose + Own(other).modes[0].win + Own(other).modes[0].lose
        );
    }

    /// <summary>
    /// The first two are opponents, and both leave. So nobody plays, and their battle ends as a draw, which doesn't count. The third one
    /// leaves a draft against an AI player, who plays on and wins.
    /// </summary>
    [Fact]
    public async Task A_player_who_leaves_a_draft_for_good_loses_and_his_run_goes_on()
    {
        ScriptedClient[] players =
        [
            .. new[] { 1, 4, 3 }.Select(step => new ScriptedClient(ServerDoor.To(Server), $"leaver-{step}")
            {
                LeavesAtOffer = step,
                StaysAway = true,
                IsHasty = true,
            }),
        ];
        foreach (ScriptedClient player in players)
        {
            player.SignIn();
            Join(player);
            Give(player, static account => (account.modes[0].win, account.modes[0].lose) = (3, 2));
        }
        await Task.WhenAll(players[..2].Select(static player => player.Fight(mode: GAME_TYPE.Arena_draft)));
        await players[2].Fight(mode: GAME_TYPE.Arena_draft);
        Array.ForEach(players, static player => player.Leave());
        for (int waited = 0; waited < 600 && !Array.TrueForAll(players, player => Own(player).playCount > 0); waited++)
            await Task.Delay(100);
        Assert.Equal([(3, 2), (3, 2), (3, 3)], players.Select(player => (Own(player).modes[0].win, Own(player).modes[0].lose)));
        foreach (ScriptedClient player in players)
        {
            player.SignIn();
            Assert.False(player.Login!.temp!.pvpResumeGame);
            player.Dispose();
        }
    }

    private async Task EndRun(ScriptedClient player)
    {
        Modes run = player.Ask<GameModeEndResponse>(new GameModeEndRequest()).mode!;
        // a draw counts neither as a victory nor as a defeat
        while (run is { win: < 7, lose: < 3 })
        {
            await player.Fight(mode: GAME_TYPE.Arena_draft);
            run = player.Ask<GameModeEndResponse>(new GameModeEndRequest()).mode!;
        }
        Assert.Equal(
            (true, false),
            (player.Ask<ModeRewardResponse>(new ModeReward())._error == 0, player.Ask<ModeRewardResponse>(new ModeReward())._error == 0)
        );
    }

    private int Letters(ScriptedClient player) => Own(player).mail.Count(static letter => letter.mailId == Mailbox.Battle);

    private ModeInfo Opening(ScriptedClient player, GAME_TYPE mode = GAME_TYPE.Arena_draft) =>
        player
            .Ask<ModeListResponse>(new ModeListRequest())
            .modeList!.First(opening => opening.eventId == (int)mode && opening.open <= Server.Api.Now && opening.close > Server.Api.Now);

    private ModeInfo Join(ScriptedClient player, GAME_TYPE mode = GAME_TYPE.Arena_draft)
    {
        ModeInfo opening = Opening(player, mode);
        Assert.Equal(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest(opening.seasonId))._error);
        return opening;
    }
}
