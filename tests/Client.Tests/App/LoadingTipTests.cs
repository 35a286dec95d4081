/*
 * Drives the pages about Heralds and checks what happens when the player interrupts a change or a
 * film. The constructor opens the tips anew for each test. The tests then open a Herald with
 * `OnCharClick` and let frames pass with `Steps`.
 */
using Gantry;
using LoadingTip;
using Trellis;

namespace RuneClash.Tests.App;

/// <summary>Heralds are presented while the game downloads its content.</summary>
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
    public void Going_back_during_a_change_of_Heralds_does_not_affect_the_next_one()
    {
        heralds[0].OnCharClick();
        Steps(5);
        Page.Refresh(1);
        // So few frames leave the change unfinished, so `Back` interrupts it.
        Steps(3);

        Assert.True(tip.Back());
        heralds[1].OnCharClick();
        Steps(30);

        // These are the final values of both tweens. A leftover of the interrupted change would
        // differ.
        Assert.Equal((1, Vec3.Zero), (Page.changeTweenAlpha!.value, Page.changeTweenPosition!.value));
    }

    [Fact]
    public void The_list_does_not_tell_of_a_download_that_is_complete()
    {
        heralds[0].OnCharClick();
        tip.Back();
        Assert.NotEmpty(tip.infoLabel!.text);
        heralds[0].OnCharClick();
        // The download completes while a Herald is open, so `Back` must update the text of the
        // list.
        tip.ShowContinue();

        tip.Back();

        Assert.Empty(tip.infoLabel.text);
    }

    [Fact]
    public void A_repeated_film_starts_from_its_beginning()
    {
        heralds[0].OnCharClick();
        int first = StepsOfFilm();
        Page.OnPlayClick();

        // The first count may include the opening of the page, so the repetition may be slightly
        // shorter, but not longer.
        Assert.InRange(StepsOfFilm(), first - 10, first);
    }

    [Fact]
    public void A_touch_on_the_mark_of_the_shown_Herald_starts_his_film_again()
    {
        heralds[0].OnCharClick();
        int whole = StepsOfFilm();
        Page.OnPlayClick();
        // If a film of 100 steps went on instead of restarting, about 50 would remain, far below
        // the 90 required.
        Steps(whole / 2);
        Finger.Tap(Page.gnbParent!.Obj.All<Toggle>()[0].Obj);

        Assert.InRange(StepsOfFilm(), whole - 10, whole + 10);
    }

    [Fact]
    public void A_touch_during_a_change_of_Heralds_does_not_move_the_mark()
    {
        heralds[0].OnCharClick();
        Steps(5);
        Toggle[] marks = [.. Page.gnbParent!.Obj.All<Toggle>()];
        Finger.Tap(marks[2].Obj);
        Steps(9);
        // The change to the third Herald is still running, so this touch must be ignored.
        Finger.Tap(marks[4].Obj);
        Steps(30);

        Assert.Equal(2, Array.FindIndex(marks, static mark => mark.value));
    }

    /// <summary>
    /// The film is over when the play toggle appears. The limit turns an endless film into a
    /// failure.
    /// </summary>
    private int StepsOfFilm()
    {
        for (int steps = 1; steps < 2000; steps++)
        {
            Steps(1);
            if (Page.playToggle!.OwnActive)
                return steps;
        }
        throw new TimeoutException("The film does not end.");
    }
}
