using System.Collections;

namespace RuneClash.Ui;

/// <summary>
/// Bars that cover what the screen shows outside of <see cref="UiRoot.designWidth"/> and <see cref="UiRoot.designHeight"/>. They are at the
/// sides of a wide screen, and at the top and bottom of a narrow one. Only a demo uses them.
/// </summary>
public class LetterBoxSystem : Component
{
    public enum Type
    {
        None,

        /// <summary>Bars at the left and right.</summary>
        Horizontal,

        /// <summary>Bars at the top and bottom.</summary>
        Vertical,
    }

    private const float WideAspect = 1.8f;

    public SceneObject? topSpr;
    public SceneObject? bottomSpr;
    public SceneObject? leftSpr;
    public SceneObject? rightSpr;

    private readonly Vec3[] shown = new Vec3[4];
    private float movingOffset;
    private Routine? movingRoutine;

    public Type type { get; private set; }

    /// <summary>Left, right, top and bottom bar.</summary>
    private SceneObject?[] Bars => [leftSpr, rightSpr, topSpr, bottomSpr];

    public void Init(SceneCamera? camera)
    {
        type =
            camera == null ? Type.None
            : GameCameraSetting.IsPadMode(camera) ? Type.Vertical
            : camera.Aspect > WideAspect ? Type.Horizontal
            : Type.None;
        SetVisibleAll(false);
        if (type == Type.None || Obj.Above<UiRoot>() is not { } root)
            return;
        for (int i = 0; i < 4; i++)
            shown[i] = Bars[i].OrNone()?.Transform.LocalPosition ?? default;
        movingOffset =
            type == Type.Vertical
                ? MathF.Abs((root.activeHeight - root.designHeight) / 2) + 1
                : MathF.Abs((root.activeWidth - root.designWidth) / 2) + 1 + UISafeArea.GetMinX();
    }

    /// <param name="duration">Seconds in which the bars move. 0 = immediately.</param>
    public void Show(bool visible, float duration)
    {
        if (type == Type.None)
            return;
        StopMovingCorutine();
        if (duration > 0)
        {
            Obj.SetActive(true);
            movingRoutine = RunRoutine(Slide(visible, duration));
            return;
        }
        if (visible)
            Obj.SetActive(true);
        SetVisible(visible);
    }

    /// <summary>Shows or hides the two bars that this screen needs.</summary>
    public void SetVisible(bool visible)
    {
        int first = type == Type.Horizontal ? 0 : 2;
        for (int i = first; i < first + 2; i++)
            Bars[i].Show(visible);
    }

    public void SetVisibleAll(bool visible)
    {
        foreach (SceneObject? bar in Bars)
            bar.Show(visible);
        Obj.SetActive(visible);
    }

    public void StopMovingCorutine()
    {
        EndRoutine(movingRoutine);
        movingRoutine = null;
    }

    private IEnumerator Slide(bool visible, float duration)
    {
        SetVisible(true);
        for (float time = 0; ; time += Clock.Delta)
        {
            float share = float.Clamp(time / duration, 0, 1);
            Place(visible ? 1 - share : share);
            if (share == 1)
                break;
            yield return null;
        }
        if (!visible)
            SetVisibleAll(false);
    }

    /// <param name="out">0 = the bars are in their places, 1 = they are outside of the screen.</param>
    private void Place(float @out)
    {
        Vec3[] ways = [-Vec3.UnitX, Vec3.UnitX, Vec3.UnitY, -Vec3.UnitY];
        for (int i = 0; i < 4; i++)
            if (Bars[i] is { } bar && bar.IsAlive() && bar.OwnActive)
                bar.Transform.LocalPosition = shown[i] + ways[i] * movingOffset * @out;
    }
}
