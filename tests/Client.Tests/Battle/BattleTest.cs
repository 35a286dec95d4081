using Gantry;
using RuneClash.App;
using RuneClash.Battle;

namespace RuneClash.Tests.Battle;

/// <summary>Runs battles in the game's own scene, without a window.</summary>
public abstract class BattleTest : ScreenTest
{
    /// <summary>Maximum number of frames until an awaited state is reached.</summary>
    private const int Patience = 20000;

    protected static SceneGame Scene => SceneGame.Instance!;

    /// <summary>Starts a battle between two AI players and waits for its first frame.</summary>
    /// <param name="from">Seconds of the battle that are skipped.</param>
    protected static WatchedBattle Watch(int seed, float speed = 1, int from = 0)
    {
        WatchedBattle? battle = null;
        MainSystem.Begin = () => battle = WatchedBattle.Start(seed, speed, from);
        MainSystem.LoadMain();
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });
        return battle!;
    }

    protected static void StepUntil(System.Func<bool> isDone)
    {
        for (int i = 0; !isDone(); i++)
        {
            Assert.True(i < Patience, "It never happened: " + string.Join('\n', Complaints));
            Engine.Step(1 / 30.0);
        }
    }
}
