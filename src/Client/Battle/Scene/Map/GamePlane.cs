/*
 * Plays the clips of the board and passes card colours on to its decorations. PlayAni starts a
 * clip and stores an action, which HookFrame runs once the player is idle. Decorations are in four
 * lists: two take the first colour as it is, while the left and right lists take one single colour
 * per side. InitColorObjectsContainor and ExtraTimeEvent share Apply for this and differ in the
 * method they have it call on each decoration.
 */
namespace RuneClash.Battle;

/// <summary>The board with its decorations. It changes with the phases of the battle and shows the colours of the Heralds.</summary>
public sealed class GamePlane : Component
{
    /// <summary>
    /// The order is the priority in BaseColor: with WHITE and RED both set, WHITE wins.
    /// </summary>
    private static readonly enumCardColor[] SingleColors =
    [
        enumCardColor.WHITE,
        enumCardColor.BLUE,
        enumCardColor.BLACK,
        enumCardColor.RED,
        enumCardColor.GREEN,
    ];

    public string idleAni = "idle";
    public string summonAni = "summon";
    public string loopAni = "loop";
    public string endAni = "end";
    public List<ColorObjectsContainor?> runeclashColorObjectsContainor = [];
    public List<ColorObjectsContainor?> extraTimeColorObjectsContainor = [];
    public List<ColorObjectsContainor?> left_ExtraTimeColorObjectsContainor = [];
    public List<ColorObjectsContainor?> right_ExtraTimeColorObjectsContainor = [];

    private ClipPlayer? animationComponent;
    private Action? endAction;

    public enum enumPlaneState
    {
        idle = 0,
        runeclashStart = 1,
        runeclashIdle = 2,
        end = 3,
    }

    /// <summary>
    /// Looked up on first use and then kept. While none is found, each access searches again.
    /// </summary>
    private ClipPlayer? Player => animationComponent ??= Obj.Get<ClipPlayer>();

    /// <param name="endAction">
    /// Runs once, in the first frame in which no clip is playing, unless another call has replaced it by then. Never runs when the object
    /// has no <see cref="ClipPlayer"/>.
    /// </param>
    public void PlayAni(enumPlaneState state, Action? endAction)
    {
        // This happens for every state, so an action that is still waiting is lost without having
        // run, even if the new one is null.
        this.endAction = endAction;
        string? clip = state switch
        {
            enumPlaneState.idle => idleAni,
            enumPlaneState.runeclashStart => summonAni,
            enumPlaneState.runeclashIdle => loopAni,
            enumPlaneState.end => endAni,
            _ => null,
        };
        // A state outside the enum starts no clip. The new action then waits for whatever is
        // playing already, or runs in the next frame if nothing is.
        if (clip != null)
            Player?.Play(clip);
    }

    public void ResetColorObjectsContainor()
    {
        List<ColorObjectsContainor?> all =
        [
            .. runeclashColorObjectsContainor,
            .. extraTimeColorObjectsContainor,
            .. left_ExtraTimeColorObjectsContainor,
            .. right_ExtraTimeColorObjectsContainor,
        ];
        foreach (ColorObjectsContainor? decoration in all)
            decoration?.ResetColorContainor();
    }

    public void InitColorObjectsContainor(enumCardColor color, enumCardColor otherColor, bool isReversed)
    {
        foreach (ColorObjectsContainor? decoration in runeclashColorObjectsContainor)
            decoration?.InitColorContainor(color);
        // The decorations of the runeclash list were handled above because Apply doesn't touch
        // them.
        Apply(color, otherColor, isReversed, static (decoration, wanted) => decoration.InitColorContainor(wanted));
    }

    public void RuneclashTimeEvent(enumCardColor color)
    {
        foreach (ColorObjectsContainor? decoration in runeclashColorObjectsContainor)
            decoration?.CheckColorContainor(color);
    }

    public void ExtraTimeEvent(enumCardColor color, enumCardColor otherColor, bool isReversed) =>
        Apply(color, otherColor, isReversed, static (decoration, wanted) => decoration.CheckColorContainor(wanted));

    protected override void HookFrame()
    {
        // The action is tested first, so frames without a waiting action don't search for the
        // player.
        if (endAction == null || Player is not { } player || player.Playing())
            return;
        Action action = endAction;
        // Emptied before the call because the action may itself call PlayAni. Clearing it
        // afterwards would delete the action stored by that call.
        endAction = null;
        action();
    }

    private void Apply(enumCardColor color, enumCardColor otherColor, bool isReversed, Action<ColorObjectsContainor, enumCardColor> act)
    {
        // These get the colour with all its bits, whereas the two sides below get it reduced to
        // one.
        foreach (ColorObjectsContainor? decoration in extraTimeColorObjectsContainor)
            if (decoration != null)
                act(decoration, color);
        // With color RED and otherColor BLUE, left is RED and right is BLUE. If isReversed is
        // true, left is BLUE and right is RED.
        enumCardColor left = BaseColor(isReversed ? otherColor : color);
        enumCardColor right = BaseColor(isReversed ? color : otherColor);
        foreach (ColorObjectsContainor? decoration in left_ExtraTimeColorObjectsContainor)
            if (decoration != null)
                act(decoration, left);
        foreach (ColorObjectsContainor? decoration in right_ExtraTimeColorObjectsContainor)
            if (decoration != null)
                act(decoration, right);
    }

    /// <summary>A Herald with several colours counts as the first of them in <see cref="SingleColors"/>.</summary>
    private static enumCardColor BaseColor(enumCardColor color)
    {
        // Colours are bit flags. BLUE and GREEN together fail the test for WHITE and match at
        // BLUE; a value with none of the five bits ends as COLORLESS.
        foreach (enumCardColor single in SingleColors)
            if ((color & single) != 0)
                return single;
        return enumCardColor.COLORLESS;
    }
}
