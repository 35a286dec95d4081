using System.Runtime.CompilerServices;
using Gantry;
using RuneClash.Battle;

namespace RuneClash.Tests.Battle;

public sealed class RestartTests : BattleTest
{
    /// <summary>Bytes. Leaves room for other tests, which may run at the same time.</summary>
    private const int AllowedGrowth = 4_000_000;

    [Fact]
    public void Ten_battles_in_one_scene_load_no_file_twice_and_need_no_more_memory()
    {
        Watch(5, speed: 20);
        (int reads, long memory) = (0, 0);
        List<WeakReference> towers = [];
        for (int battle = 1; battle <= 10; battle++)
        {
            bool isShown = false;
            WatchedBattle.Current!.Ended = _ => isShown = true;
            StepUntil(() => isShown);
            towers.Add(ATower());
            if (battle == 2)
                (reads, memory) = (Assets.Reads, Used());
            WatchedBattle.Again(Scene);
            StepUntil(() => Scene.IsPlayingGame);
        }

        Assert.Equal(reads, Assets.Reads);
        Assert.InRange(Used() - memory, long.MinValue, AllowedGrowth);
        // one tower may still be referenced until that of a later battle replaces it
        Assert.InRange(towers.Count(static tower => tower.IsAlive), 0, 1);
    }

    /// <summary>The cards of the player at the top are loaded only for spectators and viewers of replays.</summary>
    [Fact]
    public void A_replay_in_the_scene_of_a_battle_shows_both_hands()
    {
        Watch(5);
        K.HTTP.ReplayDownload recorded = PlaybackDemos.Record();
        WatchedBattle.Forget();
        Scene.OnClear(false);
        new K.HTTP.ReplayDownloadResponse { replay = recorded }.process("");
        Scene.OnReStart(true);

        StepUntil(static () => Scene.IsPlayingGame);

        Assert.True(Scene.topCardMgr!.Obj.Active && Scene.inGameUI!.topCostGauge!.Obj.Active);
    }

    [Fact]
    public void The_loading_screen_covers_the_board_in_the_frame_in_which_another_battle_begins()
    {
        Watch(5);
        Assert.False(MainSystem.IsLoadingActive());

        WatchedBattle.Again(Scene);

        Assert.True(MainSystem.IsLoadingActive());
    }

    /// <summary>Must be a method of its own, so that no local variable of the test keeps the unit in memory.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference ATower() => new(MainSystem.GameMain.UnitManager_.UnitList[0]);

    /// <summary>
    /// Memory in use, in bytes. Collects garbage several times, because <c>GC.GetTotalMemory(true)</c> stops when the result changes by
    /// less than 5%, which is too inexact here.
    /// </summary>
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
