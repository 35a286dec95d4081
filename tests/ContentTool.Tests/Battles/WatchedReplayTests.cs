using K.Logic;
using K.NetworkPackets;

namespace RuneClash.ContentTool.Tests.Battles;

/// <summary>Players who watch a replay can speed it up, slow it down and stop it.</summary>
public sealed class WatchedReplayTests
{
    /// <summary>Number of battles. The environment variable RUNECLASH_REPLAYS can change it.</summary>
    private static readonly int Battles = int.TryParse(Environment.GetEnvironmentVariable("RUNECLASH_REPLAYS"), out int wanted)
        ? wanted
        : 4;

    private static readonly float[] Paces = [4, 0.25f, 4, 0, 2, 4, 0.5f, 1];

    [Fact]
    public void Replays_end_like_their_battles_at_the_highest_speed_and_at_changing_speeds()
    {
        _ = RealContent.Host;
        HeadlessAi ai = new(enumDifficulty.NORMAL);
        for (int seed = 1; seed <= Battles; seed++)
        {
            (int blue, int red) = AiDuel.HeraldsOf(seed);
            HeadlessMatchSetup setup = new()
            {
                Players = [Player(blue, enumTeam.Blue), Player(red, enumTeam.Red)],
                Seed = seed,
                BlueAi = ai,
                RedAi = ai,
            };
            using HeadlessMatch live = new(setup);
            Func<string> end = EndOf(live);
            live.Run();
            HeadlessMatchSetup again = new()
            {
                Players = setup.Players,
                Seed = seed,
                Commands = live.Commands,
                PlayMode = enumPlayMode.Replay,
            };
            Assert.Equal((seed, end()), (seed, Watch(again, [4])));
            if (seed % 4 == 0)
                Assert.Equal((seed, end()), (seed, Watch(again, Paces)));
        }
    }

    /// <summary>Plays a replay like a game that draws an uneven number of frames per second.</summary>
    /// <param name="paces">The speeds, which change every 200 frames.</param>
    private static string Watch(HeadlessMatchSetup setup, float[] paces)
    {
        using HeadlessMatch watched = new(setup);
        Func<string> end = EndOf(watched);
        System.Random pictures = new(setup.Seed);
        long now = 0;
        watched.Main.ClockMs = () => now;
        for (int i = 0; !watched.IsOver; i++)
        {
            Assert.True(i < 1_000_000, "It stands still");
            if (i % 200 == 0)
                watched.Main.Simulator_.GameSpeed = paces[i / 200 % paces.Length];
            now += pictures.Next(4, 40);
            watched.Main.OnUpdate();
        }
        return end();
    }

    /// <summary>
    /// Stores the state of the battle at the moment of its end, because a replay can count a few more frames after that. The returned
    /// function reads it.
    /// </summary>
    private static Func<string> EndOf(HeadlessMatch match)
    {
        string end = "";
        match.Main.Rule_.onGameOver = (result, _, _, _) =>
        {
            List<MatchValue> values = [];
            MatchState.Read(match.Main, values);
            end = $"{result} in frame {match.Frame}, state {MatchState.Hash(values)}";
        };
        return () => end;
    }

    private static PlayerList.Player Player(int herald, enumTeam team) =>
        AiDuel.ToPlayer(AiDuel.DeckOf(AiDuel.RowOf(herald, enumDifficulty.NORMAL)!), team);
}
