using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.Economy;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>Every run of the arena ends with its prize, and with one only. The first day of these tests opens a week of drafts.</summary>
public sealed class ArenaTests : ServerTest
{
    private const int Haste = 20;

    protected override Func<long> BattleClock => static () => Environment.TickCount64 * Haste;

    [Fact]
    public void A_seat_is_paid_once_whoever_asks_again_and_however_often()
    {
        using ScriptedClient player = SignIn("eager");
        Join(player);
        Passed = TimeSpan.FromHours(1);
        Give(player, static account => account.modes[0].rewardTimestamp = 1);
        int gold = Count(player, Prize.Gold);
        ModeInfo opening = Opening(player);
        // the reply got lost
        Assert.Equal(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest(opening.seasonId))._error);
        Assert.Equal(0, player.AskAgain<ModeJoinResponse>(new ModeJoinRequest(opening.seasonId))._error);
        // another window of the same player
        Assert.NotEqual(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest(opening.seasonId))._error);
        Assert.Equal((gold - 1000, 2), (Count(player, Prize.Gold), Own(player).modes[0].joinCnt));
    }

    /// <summary>The first takes it himself after the end, the second forgets it, the third sits down elsewhere before.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(4, 0)]
    [InlineData(0, -1)]
    public void A_mode_that_closes_in_the_middle_of_a_run_pays_what_was_won(int daysLate, int takes)
    {
        using ScriptedClient player = SignIn("slow");
        ModeInfo opening = Join(player);
        // the battle began before the arena closed
        Passed = TimeSpan.FromSeconds(opening.close - Server.Api.Now + 60);
        Server.Api.Do(() =>
        {
            for (int win = 0; win < 4; win++)
                BattleResults.Apply(Server.Api.Accounts, new PlayerList.Player { uid = player.Uid }, GAME_TYPE.Arena_draft, 1, new Deeds(), Server.Api.Now, length: 200);
            BattleResults.Apply(Server.Api.Accounts, new PlayerList.Player { uid = player.Uid }, GAME_TYPE.Arena_draft, 1, new Deeds(), Server.Api.Now);
        });
        Assert.Equal(4, Own(player).modes[0].win);
        int letters = Letters(player);
        Passed += TimeSpan.FromDays(daysLate);
        player.SignIn();
        if (takes < 0)
            player.Ask<ModeJoinResponse>(new ModeJoinRequest(Opening(player, GAME_TYPE.Arena_sealed).seasonId));
        Assert.Equal(takes > 0, player.Ask<ModeWinRewardResponse>(new ModeWinRewardRequest())._error == 0 && player.Ask<ModeWinRewardResponse>(new ModeWinRewardRequest())._error == 0);
        Assert.Equal(takes > 0, player.Ask<ModeRewardResponse>(new ModeReward())._error == 0);
        Assert.NotEqual(0, player.Ask<ModeRewardResponse>(new ModeReward())._error);
        Passed += TimeSpan.FromDays(8);
        player.SignIn();
        // the box and the prizes for two and for four victories
        Assert.Equal(takes > 0 ? 0 : 3, Letters(player) - letters);
    }

    /// <summary>Six players, each of whom falls out at another offer, or never.</summary>
    [Fact]
    public async Task A_draft_that_is_left_at_any_of_its_steps_is_taken_up_again_and_the_run_ends_with_its_box()
    {
        ScriptedClient[] players = [.. Enumerable.Range(0, 6).Select(step => new ScriptedClient(ServerDoor.To(Server), $"drafter-{step}") { LeavesAtOffer = step, IsHasty = true })];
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
            await EndRun(player);
            player.Dispose();
        }
    }

    [Fact]
    public async Task Two_who_say_nothing_at_the_table_get_decks_and_fight()
    {
        using ScriptedClient one = new(ServerDoor.To(Server), "mute-1") { IsSilent = true, IsHasty = true }, other = new(ServerDoor.To(Server), "mute-2") { IsSilent = true, IsHasty = true };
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

    private async Task EndRun(ScriptedClient player)
    {
        Modes run = player.Ask<GameModeEndResponse>(new GameModeEndRequest()).mode!;
        // a draw decides nothing
        while (run is { win: < 7, lose: < 3 })
        {
            await player.Fight(mode: GAME_TYPE.Arena_draft);
            run = player.Ask<GameModeEndResponse>(new GameModeEndRequest()).mode!;
        }
        Assert.Equal((true, false), (player.Ask<ModeRewardResponse>(new ModeReward())._error == 0, player.Ask<ModeRewardResponse>(new ModeReward())._error == 0));
    }

    private int Letters(ScriptedClient player) => Own(player).mail.Count(static letter => letter.mailId == Mailbox.Battle);

    private ModeInfo Opening(ScriptedClient player, GAME_TYPE mode = GAME_TYPE.Arena_draft) =>
        player.Ask<ModeListResponse>(new ModeListRequest()).modeList!.First(opening => opening.eventId == (int)mode && opening.open <= Server.Api.Now && opening.close > Server.Api.Now);

    private ModeInfo Join(ScriptedClient player)
    {
        ModeInfo opening = Opening(player);
        Assert.Equal(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest(opening.seasonId))._error);
        return opening;
    }
}
