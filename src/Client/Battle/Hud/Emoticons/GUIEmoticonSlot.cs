namespace RuneClash.Battle;

/// <summary>A balloon with an emoticon. It slides in from its side of the screen and disappears by itself.</summary>
public sealed class GUIEmoticonSlot : Component
{
    private const float ObserverScale = 0.8f;

    public PositionTween? tw_Pos;
    public AlphaTween? tw_Alpha;
    public SceneObject? Obj_CreatePos;
    public UISprite? Spr_EmoticonIcon;
    public UISprite? Spr_LeftBG;
    public UISprite? Spr_RightBG;

    private readonly ShownEmoticon shown = new();
    private bool isOnLeft;
    private double startTime;
    private int raised;

    public void SetLeftRight(bool isLeft)
    {
        isOnLeft = isLeft;
        Spr_LeftBG.Show(isLeft);
        Spr_RightBG.Show(!isLeft);
    }

    public void Show() => Obj.SetActive(true);

    [TrellisEventHandler]
    public void Hide() => Obj.SetActive(false);

    /// <summary>Despite its name: whether the balloon is in use.</summary>
    public bool IsCanUse() => Obj.OwnActive;

    public float GetStartOverTime() => (float)(Clock.Now - startTime);

    /// <summary>Adds this number to the original depth of all widgets of the balloon, so that balloons that overlap don't mix.</summary>
    public void SetCustomDepth(int depth)
    {
        foreach (UIWidget widget in Obj.All<UIWidget>(true))
            widget.depth += depth - raised;
        raised = depth;
    }

    /// <param name="column">Where the balloons of spectators stand; null for the balloon of a player.</param>
    /// <param name="randomY">Limit of the random distance by which the balloon of a spectator is moved up.</param>
    public void OnPlayEmoticon(EmoticonProperty row, UIWidget? column, int randomY, bool isMute)
    {
        shown.Show(row, Obj_CreatePos, Spr_EmoticonIcon);
        shown.Play(row, isMute);
        SetPos(column, randomY);
    }

    protected override void HookDestroyed() => shown.Clear();

    private void SetPos(UIWidget? column, int randomY)
    {
        UIWidget? ground = isOnLeft ? Spr_LeftBG : Spr_RightBG;
        float wide = (ground?.width ?? 0) * (column.IsAlive() ? ObserverScale : 1);
        float edge = UiRoot.list.Count > 0 ? UiRoot.list[0].activeHeight * Display.Aspect / 2 : 0;
        float inwards = column.IsAlive() ? MathF.Abs(column.Transform.LocalPosition.X) : 0;
        float y = column.IsAlive() ? K.Utils.Random.RandomRange(0, Math.Max(randomY, 1)) : 0;
        float from = -edge - wide + inwards;
        float to = -edge + wide + inwards;
        MoveTween(new Vec3(isOnLeft ? from : -from, y, 0), new Vec3(isOnLeft ? to : -to, y, 0));
    }

    private void MoveTween(Vec3 from, Vec3 to)
    {
        startTime = Clock.Now;
        if (tw_Pos.IsAlive())
        {
            tw_Pos.from = from;
            tw_Pos.to = to;
            tw_Pos.ResetToBeginning();
            tw_Pos.PlayForward();
        }
        if (!tw_Alpha.IsAlive())
            return;
        tw_Alpha.ResetToBeginning();
        tw_Alpha.PlayForward();
    }
}
