using K.Logic;
using RuneClash.App;
using RuneClash.Battle;
using RuneClash.ContentTool.Arena;

namespace RuneClash.Tests.Battle;

public sealed class WatchedBattleTests : BattleTest
{
    /// <summary>Views, sounds and screens must not change what happens.</summary>
    [Fact]
    public void A_battle_that_is_watched_ends_as_it_does_unseen()
    {
        string? line = null;
        Watch(5, speed: 20).Ended = said => line = said;
        StepUntil(() => line != null);

        (int blue, int red) = AiDuel.HeraldsOf(5);
        using HeadlessMatch unseen = Duel.Start(Contender.FromTraining(blue, enumDifficulty.NORMAL), Contender.FromTraining(red, enumDifficulty.NORMAL), 5);
        unseen.Run();

        Assert.Equal(AiDuel.LineOf(unseen.Main), line);
        Assert.Empty(Complaints);
    }
}
