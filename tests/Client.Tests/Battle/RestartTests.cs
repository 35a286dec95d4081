using System;
using Gantry;
using RuneClash.Battle;

namespace RuneClash.Tests.Battle;

public sealed class RestartTests : BattleTest
{
    private const int AllowedGrowth = 400_000;

    [Fact]
    public void Ten_battles_in_one_place_load_nothing_again_and_leave_the_memory_of_the_second()
    {
        Watch(5, speed: 20);
        (int reads, long memory) = (0, 0);
        for (int battle = 1; battle <= 10; battle++)
        {
            bool isShown = false;
            WatchedBattle.Current!.Ended = _ => isShown = true;
            StepUntil(() => isShown);
            if (battle == 2)
                (reads, memory) = (Assets.Reads, Used());
            WatchedBattle.Again(Scene);
            StepUntil(() => Scene.IsPlayingGame);
        }

        Assert.Equal(reads, Assets.Reads);
        Assert.InRange(Used() - memory, long.MinValue, AllowedGrowth);
    }

    /// <summary>To the byte: asked for a full collection, the runtime is content with a twentieth of what all earlier tests left.</summary>
    private static long Used()
    {
        for (int i = 0; i < 3; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        return GC.GetTotalMemory(false);
    }
}
