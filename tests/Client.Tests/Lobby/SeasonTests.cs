using System.Linq;
using Gantry;
using RuneClash.Battle;

namespace RuneClash.Tests.Lobby;

/// <summary>Ranks, and what the change of a season brings, without a server.</summary>
public sealed class SeasonTests : ScreenTest
{
    [Fact]
    public void High_ranks_shine_and_lower_ones_keep_nothing_of_it()
    {
        SeasonDemos.HighRank();
        Steps(40);
        Assert.Equal(["rays_gold", "sparks"], Shining());
        MainSystem.userData.PvpInfo!.seasonRank = 8;
        MainUI.Shown!.Show();
        Steps(2);
        Assert.Equal(["sparks"], Shining());
        MainSystem.userData.PvpInfo!.seasonRank = 7;
        MainUI.Shown.Show();
        Steps(2);
        Assert.Empty(Shining());
        Assert.Empty(Complaints);

        static string[] Shining() => [.. Engine.FindAll<FX>().Where(static fx => fx.IsPlaying).Select(static fx => fx.Obj.Name).Order()];
    }
}
