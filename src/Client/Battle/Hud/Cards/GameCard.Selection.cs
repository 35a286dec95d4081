/*
 * Moves and reorders a card to show its selection state. Starting a rise or a shake only sets a
 * countdown; `HookFrame` then calls `AdvanceSelection`, which moves the transforms by curves
 * relative to stored rest positions. Drawing order is switched between two depth lists, which
 * `InitOriginDepth` has to fill before a selection can change it.
 */
namespace RuneClash.Battle;

// Shows that a card is selected, or that it can't be used.
public partial class GameCard
{
    /// <summary>Added to the depth of the card's widgets while the card is selected.</summary>
    private const int InFront = 10000;

    /// <summary>Moves up when the card is selected.</summary>
    public Transform? rootUpTransform;

    /// <summary>
    /// Curves give offsets from the rest position, read from ratio 0 at the start to 1 at the end.
    /// </summary>
    public KeyCurve? selectUpAniY;
    public float selectUpTime = 1;
    public KeyCurve? selectShakeAniX;
    public KeyCurve? selectShakeAniY;
    public KeyCurve? selectShakeAniZ;
    public float selectShakeTime = 1;

    private Vec3 originShakeRootPos;
    private Vec3 originUpRootPos;
    /// <summary>
    /// Seconds left in each movement; 0 means it is not running.
    /// </summary>
    private float selectShakeTick;
    private float selectUpTick;

    /// <summary>Local position of the card in the hand.</summary>
    public Vec3 GetOriginPos() => originPos;

    public virtual void SetOriginPos() => Transform.LocalPosition = originPos;

    public void SetOriginScale() => rootTransform.LocalScale = originScale;

    /// <summary>Draws the card in front of the whole hand.</summary>
    public void SetDragDepth() => SetDepths(dragDepths);

    public void SetOriginDepth() => SetDepths(originDepths);

    public void OnSelectEffect(bool isOn)
    {
        if (isOn)
        {
            OnFrameSelect();
            SetDragDepth();
        }
        else
        {
            OffFrameSelect();
            SetOriginDepth();
        }
    }

    public void OnSelectUp()
    {
        if (!rootUpTransform.IsAlive())
            return;
        // Returns to the rest position first, so a repeated selection starts from the bottom
        // again.
        OnSelectDown();
        selectUpTick = selectUpTime;
    }

    public void OnSelectDown()
    {
        selectUpTick = 0;
        if (rootUpTransform.IsAlive())
            rootUpTransform.LocalPosition = originUpRootPos;
    }

    public void SelectShakeStart()
    {
        SelectShakeStop();
        selectShakeTick = selectShakeTime;
    }

    public void SelectShakeStop()
    {
        // When no shake is running, the position is left alone, since something else may have set
        // it.
        if (selectShakeTick <= 0)
            return;
        selectShakeTick = 0;
        rootTransform.LocalPosition = originShakeRootPos;
    }

    /// <summary>
    /// Shows that something isn't possible. Shakes only the visible part, because the card itself may be returning to its place.
    /// </summary>
    public void ShakeHead() => Motion.Refuse(showRoot.OrNone() ?? rootTransform.Obj);

    protected void AdvanceSelection(float seconds)
    {
        if (selectShakeTick > 0)
            SelectShakeDoing(seconds);
        if (selectUpTick > 0)
            SelectUpDoing(seconds);
    }

    private void SelectShakeDoing(float seconds)
    {
        selectShakeTick = MathF.Max(selectShakeTick - seconds, 0);
        // Without all three curves the countdown still runs out, but nothing moves.
        if (selectShakeAniX == null || selectShakeAniY == null || selectShakeAniZ == null)
            return;
        float ratio = Ratio(selectShakeTick, selectShakeTime);
        rootTransform.LocalPosition =
            originShakeRootPos + new Vec3(selectShakeAniX.AtRatio(ratio), selectShakeAniY.AtRatio(ratio), selectShakeAniZ.AtRatio(ratio));
        if (selectShakeTick <= 0)
            rootTransform.LocalPosition = originShakeRootPos;
    }

    private void SelectUpDoing(float seconds)
    {
        selectUpTick = MathF.Max(selectUpTick - seconds, 0);
        // Unlike the shake, there is no reset at the end: the card stays at the curve's last
        // height until `OnSelectDown`.
        if (rootUpTransform.IsAlive() && selectUpAniY != null)
            rootUpTransform.LocalPosition = originUpRootPos + new Vec3(0, selectUpAniY.AtRatio(Ratio(selectUpTick, selectUpTime)), 0);
    }

    private void InitOriginDepth()
    {
        // Must run while the card has its normal depths. A widget at depth 5 is stored as 5 and
        // 10005; read while selected, 10005 would become its normal depth. Inactive widgets are
        // included so that they are in the right order when shown later.
        Obj.All(uiWidgetList, inactiveToo: true);
        originDepths.Clear();
        dragDepths.Clear();
        foreach (UIWidget widget in uiWidgetList)
        {
            originDepths.Add(widget.depth);
            dragDepths.Add(widget.depth + InFront);
        }
    }

    private void SetDepths(System.Collections.Generic.List<int> depths)
    {
        // Widgets and depths are matched by index, so the lists must keep the same order.
        for (int i = 0; i < uiWidgetList.Count && i < depths.Count; i++)
            if (uiWidgetList[i].IsAlive())
                uiWidgetList[i].depth = depths[i];
    }

    /// <summary>
    /// Turns time left into progress: 0.25 left of 1 gives 0.75. A duration of 0 counts as finished
    /// and avoids dividing by zero.
    /// </summary>
    private static float Ratio(float left, float all) => all > 0 ? (all - left) / all : 1;
}
