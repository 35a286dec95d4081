using Gantry;
using RuneClash.Battle;

namespace RuneClash.Tests.Battle;

public sealed class RestartTests : BattleTest
{
    [Fact]
    public void A_battle_restarted_in_place_loads_nothing_again()
    {
        Watch(5, speed: 20);
        int before = 0;
        for (int i = 0; i < 3; i++)
        {
            bool isShown = false;
            WatchedBattle.Current!.Ended = _ => isShown = true;
            StepUntil(() => isShown);
            if (i > 0)
                Assert.Equal(before, Assets.Reads);
            before = Assets.Reads;
            WatchedBattle.Again(Scene);
            StepUntil(() => Scene.IsPlayingGame);
        }
    }
}
