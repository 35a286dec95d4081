using Gantry;
using RuneClash.Lobby;
using Xunit;

namespace RuneClash.Tests.Lobby;

public sealed class ArenaTests : ScreenTest
{
    /// <summary>The second box of a run is the first one again; the fifth is larger than the fourth.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_the_next_victory_brings_is_shown_when_it_brings_more(bool isLarger)
    {
        if (isLarger)
            ModeDemos.NextBox();
        else
            ModeDemos.JoinedSealed();
        Steps(30);
        Assert.Equal(isLarger, Engine.FindAll<DraftNextRewardInfo>().Exists(static shown => shown.Obj.Active));
    }
}
