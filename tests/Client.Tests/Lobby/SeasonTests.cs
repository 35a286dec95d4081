/*
 * Checks how ranks, places and season rewards are displayed, using the scenes of SeasonDemos. The
 * tests change the rank data or call a widget's refresh method with chosen numbers, let a few
 * frames pass, and read the effects or texts. One test needs no scene, because it calls the
 * conversion of the ranking list directly.
 */
using Gantry;
using K.HTTP;
using RuneClash.Battle;

namespace RuneClash.Tests.Lobby;

/// <summary>Ranks and the change of a season, without a server.</summary>
public sealed class SeasonTests : ScreenTest
{
    [Fact]
    public void Only_high_ranks_have_effects()
    {
        SeasonDemos.HighRank();
        Steps(40);
        Assert.Equal(["rays_gold", "sparks"], Shining());
        MainSystem.userData.PvpInfo!.seasonRank = 8;
        // The lobby picks its effects when it is shown, so a changed rank needs another Show. Rank
        // 8 loses the rays, and rank 7 loses the sparks too.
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

    [Fact]
    public void The_best_rank_of_a_season_glitters_beside_its_prize()
    {
        SeasonDemos.Ranking();
        Steps(40);
        // Without an effect the result is (null, false), so the test fails with a readable
        // comparison and not with an exception.
        Assert.Equal(
            ("sparks", true),
            Engine.FindAll<GUIRankInfo>().Single().FxComp_HighGradeFront!.GetFX() is { } fx ? (fx.Obj.Name, fx.IsPlaying) : default
        );
    }

    [Fact]
    public void Equal_points_share_a_place_and_the_next_player_counts_all_before_him()
    {
        List<RankInfo> list = [];
        // The null at the end must be skipped: five entries go in, and four places come out.
        GUIRankInfo_Rank.OnConvertArrayToListByRankerList(
            list,
            [.. new[] { 100, 90, 90, 80 }.Select(static points => new RankInfo { point = points }), null]
        );
        Assert.Equal([1, 2, 2, 4], list.Select(static ranker => ranker.grade));
    }

    /// <summary>
    /// There are 100,000 players. Those with fewer than 10 battles have no place. Fractions of a percent don't count, so 50.9 % still
    /// belongs to the upper half.
    /// </summary>
    [Theory]
    [InlineData(0, 50, "Place –")]
    [InlineData(1000, 50, "Place 1,000")]
    [InlineData(1000, 9, "Place –")]
    [InlineData(2000, 50, "Among the best 2.0 %")]
    [InlineData(50_900, 50, "Among the best 50.9 %")]
    [InlineData(60_000, 50, "Place –")]
    public void Good_players_see_their_place_others_their_share_and_the_lower_half_neither(int place, int battles, string said)
    {
        SeasonDemos.SeasonReward();
        Steps(40);
        // The share is place / players: 1,000 of 100,000 is 1 % and still shows the place, while
        // 2,000 is 2 % and shows the share.
        Find("PopupSeasonReward/result").Get<GUIRankSeasonReward_MyInfo>()!.Refresh(place, 100_000, 3, 9, 2100, battles, 1);
        Assert.Equal(said, TextOf("PopupSeasonReward/result/place"));
    }

    /// <summary>The next reward is outside the view, so the button that scrolls to it moves.</summary>
    [Fact]
    public void A_click_on_a_later_reward_for_rank_points_shows_the_way_to_the_next_one()
    {
        SeasonDemos.Road();
        Steps(60);
        MainSystem.userData.PvpInfo!.lastRankPointReward = 10;
        RankPointReward_UI road = Engine.Find<RankPointReward_UI>()!;
        road.uiRefresh();
        // Index 20 is far beyond the next reward, which follows number 10.
        road.scrollView!.MoveByIndex(20, true);
        Steps(2);
        road.scrollView.GetItem(20)!.GetContent<RankPointReward_Slot>()!.OnClickSlotTooltip();
        Steps(2);
        // A scale above 1 shows that the button is in the middle of its animation.
        Assert.True(road.leftMoveRewardBtn!.Transform.LocalScale.X > 1);
    }
}
