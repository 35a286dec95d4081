using Gantry;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>What the windows about a card tell.</summary>
public sealed class CardInfoTests : ScreenTest
{
    private const int Arrival = 60;

    /// <summary>They are those of the card's own level; the next touch puts them away.</summary>
    [Fact]
    public void Whom_a_unit_turns_into_has_figures_of_his_own()
    {
        CardDemos.Brought();
        Steps(Arrival);
        CardInfoPage page = MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>()!.GetUI<CardInfo_Detail>()!.page!;
        string[] figures = [.. page.popupGrid!.Obj.All<StatusSlot>().Where(static slot => slot.Obj.Active).Select(static slot => slot.valueLabel!.text)];
        Assert.Equal((true, "Oak Squire"), (page.popupRoot!.Active, page.popupTitle!.text));
        Assert.Contains(figures, static figure => figure.Contains("510", StringComparison.Ordinal));
        Assert.DoesNotContain("", figures);

        Finger.Tap(page.nameLabel!.Obj);
        Steps(3);
        Assert.False(page.popupRoot.Active);
        Finger.Tap(page.grid!.Obj.All<StatusSlot>().Single(static slot => slot.popupBtn!.Active).popupBtn!);
        Steps(3);
        Assert.True(page.popupRoot.Active);
        Assert.Empty(Complaints);
    }

    /// <summary>At the rank that he has lost it was as high as it could get.</summary>
    [Fact]
    public void Whoever_has_lost_ranks_reads_from_which_one_on_his_card_rises()
    {
        CardDemos.Limited();
        Steps(Arrival);
        Assert.Equal((3, "Higher from rank 7"), (MainSystem.userData.rankID, MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>()!.GetUI<CardInfo_Detail>()!.Label_Title_UpgradeNo!.text));
        Assert.Empty(Complaints);
    }

    [Fact]
    public void The_best_of_the_season_stays_marked_beyond_the_last_rank()
    {
        SeasonDemos.RoadEnd();
        Steps(Arrival * 3);
        Assert.Equal("best 6,700", Assert.Single(Engine.FindAll<RankPointReward_Slot>(), static step => step.bestThumb!.Active).bestBarTextLbl!.text);
    }
}
