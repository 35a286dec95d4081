/*
 * Checks which object a second click may reach after a first click that does nothing, opens, hides
 * or refills something, or that a listener takes. Two areas lie at the same place, and the hit one
 * answers through its Witness, which writes to the static list Witness.Heard. Each test runs Click
 * for the first click, lets frames pass, and then calls Touch, which clicks again and returns the
 * name of whichever area heard it. The listener list UICamera.onClick is static too, so it is
 * emptied after use.
 */
using Gantry;

namespace Trellis.Tests;

/// <summary>
/// The second click of a double-click must not touch anything that the first one has caused to appear, unless
/// <see cref="UICamera.TakeEachClick"/> was called.
/// </summary>
public sealed class DoubleClickTests : EngineTest, IDisposable
{
    public enum First
    {
        DoesNothing,
        OpensSomething,
        UncoversAnother,
        AllowsEachClick,
        IsTakenByListener,
        ChangesItsContent,
    }

    /// <summary>Number of frames to wait before the second click.</summary>
    private const int Between = 3;

    private readonly SceneObject first;
    private readonly SceneObject place;

    public DoubleClickTests()
    {
        Witness.Heard.Clear();
        Transform stage = UiRoot.NewStage();
        // Both areas share this parent, which is also what ChangesItsContent refills. "later" is
        // added before "first", so "first" covers it and "later" can only be hit once "first" is
        // hidden.
        place = Engine.New("place", stage);
        Area("later");
        first = Area("first");
    }

    /// <summary>
    /// Naming IDisposable again on the class makes the test runner call this version. The inner
    /// Dispose() is the inherited method, so nothing recurses.
    /// </summary>
    void IDisposable.Dispose()
    {
        UICamera.onClick.Clear();
        Dispose();
    }

    [Theory]
    [InlineData(First.DoesNothing, "first")]
    [InlineData(First.OpensSomething, null)]
    [InlineData(First.UncoversAnother, null)]
    [InlineData(First.AllowsEachClick, "later")]
    [InlineData(First.IsTakenByListener, null)]
    [InlineData(First.ChangesItsContent, null)]
    public void The_second_click_reaches_only_what_the_player_saw(First does, string? touched)
    {
        Click(does);
        Steps(Between);
        Assert.Equal(touched, Touch());
    }

    /// <summary>
    /// Each row gives the pointer's shift, one optional slow frame, the time to pass and the frame
    /// length. A shift of 6 still counts as the same place, 40 does not. The row with a slow frame
    /// of 1 second still expects null after 0.1 more seconds, so one long frame must not use up the
    /// waiting time.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0.25f, null)]
    [InlineData(6, 0, 0.25f, null)]
    [InlineData(40, 0, 0.25f, "first")]
    [InlineData(0, 0, 0.35f, "first")]
    [InlineData(0, 1, 0.1f, null)]
    [InlineData(0, 0, 0.5f, "first", 0.125f)]
    public void A_second_click_comes_soon_and_at_the_same_place_however_long_a_frame_takes(
        float aside,
        float slowFrame,
        float seconds,
        string? touched,
        float frame = 0.02f
    )
    {
        Click(First.OpensSomething);
        if (slowFrame > 0)
            Engine.Step(slowFrame);
        // At 0.125 a frame, 0.5 seconds make exactly four frames.
        for (float passed = 0; passed < seconds; passed += frame)
            Engine.Step(frame);
        Assert.Equal(touched, Touch(aside));
    }

    private void Click(First does)
    {
        first.Get<Witness>()!.Then = what =>
        {
            if (what != "click")
                return;
            switch (does)
            {
                case First.OpensSomething:
                    UICamera.ExpectDoubleClick();
                    break;
                case First.AllowsEachClick:
                    UICamera.TakeEachClick();
                    first.SetActive(false);
                    break;
                case First.UncoversAnother:
                    first.SetActive(false);
                    break;
                case First.ChangesItsContent:
                    UICamera.Refill(place.Transform, () => first.Get<UILabel>()!.text = "the next one");
                    break;
            }
        };
        // A listener that closes a menu clears the pressed object like this.
        if (does == First.IsTakenByListener)
            UICamera.onClick.Add(static _ => UICamera.activeTouch!.pressed = null);
        Finger.Tap(first);
        Steps(2);
        // Removed before the second click, which would otherwise lose its pressed object as well.
        UICamera.onClick.Clear();
    }

    /// <returns>The name of the object that got the press or the click, or null.</returns>
    private string? Touch(float aside = 0)
    {
        Witness.Heard.Clear();
        // The pointer still rests where the first tap left it, so the shift is measured from
        // there.
        Feed.Move(Pointer.Position + new Vec2(aside, 0));
        Feed.Press();
        Feed.Release();
        Steps(2);
        return Witness
            .Heard.Find(static heard =>
                heard.Contains("press", StringComparison.Ordinal) || heard.EndsWith(".click", StringComparison.Ordinal)
            )
            ?.Split('.')[0];
    }

    private SceneObject Area(string name)
    {
        SceneObject area = Engine.New(name, place.Transform);
        area.Add<UILabel>().Resize(100, 100);
        area.Add<BoxArea>();
        area.Add<Witness>();
        return area;
    }
}
