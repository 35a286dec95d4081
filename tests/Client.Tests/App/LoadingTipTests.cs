using Gantry;
using LoadingTip;

namespace RuneClash.Tests.App;

/// <summary>Heralds introduce themselves while content is fetched.</summary>
public sealed class LoadingTipTests : ScreenTest
{
    private readonly LoadingTip.LoadingTip tip;
    private readonly HrListMenu[] heralds;

    public LoadingTipTests()
    {
        LoadingTipDemos.DownloadTips();
        Steps(5);
        tip = Engine.Find<LoadingTip.LoadingTip>()!;
        heralds = [.. tip.Obj.All<HrListMenu>()];
    }

    private HrInfoPage Page => tip.hrInfo!;

    [Fact]
    public void Who_turns_back_while_one_Herald_makes_room_for_the_next_sees_whom_he_chooses_then()
    {
        heralds[0].OnCharClick();
        Steps(5);
        Page.Refresh(1);
        Steps(3);

        Assert.True(tip.Back());
        heralds[1].OnCharClick();
        Steps(30);

        Assert.Equal((1, Vec3.Zero), (Page.changeTweenAlpha!.value, Page.changeTweenPosition!.value));
    }
}
