/*
 * Follows one tower and points to it while the camera doesn't show it. `Initialize` binds the unit
 * and the cameras, and `OnAlert` shows the bubble and starts its time. `HookLate` then drives
 * everything: it advances both timers, redraws the gauge, moves the bubble along the edge and
 * fades it out once the tower comes into view. When the time is up, `Dispose` hides the bubble and
 * runs the action left by `OnDieOrInside`. The object itself stays and can be shown again.
 */
namespace RuneClash.Battle;

/// <summary>
/// A bubble at the edge of the screen for a tower outside the visible part of the board. It appears when the tower's health changes, and an
/// arrow points to the tower.
/// </summary>
[Order(late: 5)]
public sealed class InGameTargetCircle : Component
{
    public const string Template = "ui/Bubble_Hp";

    public UISprite? Spr_Gauge;
    public UISprite? Spr_Icon;
    public SceneObject? Obj_Visible;
    public SceneObject? Obj_Arrow;
    public SceneObject? Eff_Alert;

    private readonly KTimer timer = new();
    private readonly KTimer effectWaitTimer = new();
    /// <summary>
    /// Entry i belongs to `widgets[i]`; `HookCreated` fills both.
    /// </summary>
    private readonly List<int> widgetsOriginDepths = [];
    private UIWidget[] widgets = [];
    private UIWidget? alphaWidget;
    private AlphaTween? alphaTween;
    private Unit? unit;
    private Box myBound;
    private SceneCamera? gameCam;
    private SceneCamera? uiCam;
    private bool oldInsideCam;
    private bool insideCam;
    /// <summary>
    /// Weight of the bubble's present position against its new one. It falls from 1 to 0 in a
    /// quarter of a second.
    /// </summary>
    private float lerpMoveTime;
    /// <summary>
    /// Strength of the white flash on the gauge after a change of health. It falls from 1 to 0 in a
    /// fifth of a second.
    /// </summary>
    private float hitColorTime;
    private Action? doneAct;

    private static GameConfigData Config => DB.Instance.ConfigData;

    public void Initialize(Unit? followed)
    {
        unit = followed;
        if (unit == null || DB.Instance.FindUnitProperty(unit.UnitId) is not { } row)
            return;
        if (Spr_Icon.IsAlive())
        {
            // Undoes the grey that a death has left on the icon.
            Spr_Icon.color = Color.White;
            if (row.BUBBLE_THUMBNAIL != "")
                Spr_Icon.spriteName = row.BUBBLE_THUMBNAIL;
        }
        // An action left from an earlier unit must not run for this one.
        doneAct = null;
        // the last battle may have ended while the bubble was visible
        OnVisibleOff();
        Transform.LocalScale = Vec3.One;
        if (SceneGame.Instance is { } scene)
        {
            gameCam = scene.mainCamera;
            uiCam = scene.mainUICamera ?? uiCam;
        }
        if (Spr_Gauge.IsAlive())
            Spr_Gauge.color = GetGaugeColor();
    }

    /// <summary>Called when the health of the unit has changed. Shows the bubble, unless the unit is visible.</summary>
    public void OnAlert()
    {
        // these are not updated while the bubble is hidden
        insideCam = oldInsideCam = CheckInsideCamera(GetTargetViewportPoint());
        if (insideCam)
            return;
        // A bubble that is already visible isn't faded in again with each hit.
        if (Obj_Visible is not { OwnActive: true } || alphaWidget is { alpha: 0 })
            OnFadeTween(true, 0.5f);
        OnVisibleOn();
        timer.Start(Config.BUBBLE_ENABLETIME / 1000, Dispose);
        OnAlertEffect();
    }

    /// <summary>
    /// `then` is kept only for a death, and runs in `Dispose`. When the unit has merely come into
    /// view, only the time until the bubble goes is set.
    /// </summary>
    public void OnDieOrInside(bool isDie, Action? then)
    {
        if (isDie)
        {
            doneAct = then;
            SetGrayColor(true);
            if (insideCam)
                return;
        }
        timer.Start(Config.BUBBLE_DELAYTIME / 1000, Dispose);
    }

    public void OnAddDepth(int offset)
    {
        // Counts from the original depths, so repeated calls don't add up: 5 and then 3 gives the
        // original depth plus 3.
        for (int i = 0; i < widgets.Length; i++)
            widgets[i].depth = widgetsOriginDepths[i] + offset;
    }

    public void OnResetDepth() => OnAddDepth(0);

    public void OnAllStopTimer()
    {
        timer.Stop();
        effectWaitTimer.Stop();
    }

    public void Dispose()
    {
        OnAllStopTimer();
        OnFadeTween(false, 0.2f);
        Eff_Alert.Show(false);
        Action? then = doneAct;
        // Cleared before the call, so that the action runs once even if it leads to `Dispose`
        // again.
        doneAct = null;
        then?.Invoke();
    }

    public void OnFadeTween(bool isActive, float duration)
    {
        if (!alphaTween.IsAlive() || !alphaWidget.IsAlive())
            return;
        alphaTween = AlphaTween.Begin(Obj, duration, isActive ? 1 : 0);
        // Otherwise the handler of an earlier fade-out would hide the bubble at the end of a
        // fade-in.
        alphaTween.onFinished.Clear();
        if (!isActive)
            alphaTween.onFinished.Add(OnVisibleOff);
    }

    public void OnVisibleOn() => Obj_Visible.Show(true);

    public void OnVisibleOff() => Obj_Visible.Show(false);

    public Color GetGaugeColor() =>
        unit == null ? new(0, 1, 0)
        : unit.Team == unit.GameMain_.UserManager_.MyTeam ? MainSystem.ConfigColor.hpColorAlly
        : MainSystem.ConfigColor.hpColorEnemy;

    public Vec3 GetTargetViewportPoint() =>
        unit.GetActor() is { } view && gameCam.IsAlive()
            ? gameCam.ToViewport((view.GetNode("top_node", view.Transform) ?? view.Transform).Position)
            : Vec3.Zero;

    /// <summary>
    /// The limits are exclusive. `Vec3.Zero`, which `GetTargetViewportPoint` gives without an actor
    /// or a camera, therefore counts as outside.
    /// </summary>
    public static bool CheckInsideCamera(Vec3 point) => point.X is > 0 and < 1 && point.Y is > 0 and < 1;

    public void OnAlertEffect()
    {
        if (!Eff_Alert.IsAlive() || insideCam)
            return;
        // Hits during the cooldown start no second effect. When it ends, `CheckAlertEffect` comes
        // back here, so the effect repeats until the tower is in view or `Dispose` stops the
        // timer.
        if (effectWaitTimer.IsRunning())
            return;
        ShowAlertEffect();
        effectWaitTimer.Start(Config.ALERT_COOLDOWN / 1000, CheckAlertEffect);
    }

    public void ShowAlertEffect()
    {
        Eff_Alert.Show(false);
        Eff_Alert.Show(true);
    }

    public void CheckAlertEffect()
    {
        effectWaitTimer.Stop();
        OnAlertEffect();
    }

    /// <param name="isGrayActive">Not used.</param>
    public void SetGrayColor(bool isGrayActive)
    {
        if (Spr_Icon.IsAlive())
            Spr_Icon.color = new(0.5f, 0.5f, 0.5f);
    }

    protected override void HookCreated()
    {
        alphaWidget = Obj.Get<UIWidget>();
        alphaTween = Obj.Get<AlphaTween>();
        widgets = Obj_Visible.OrNone()?.All<UIWidget>(true).ToArray() ?? [];
        foreach (UIWidget widget in widgets)
            widgetsOriginDepths.Add(widget.depth);
    }

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        // Measured once, before the bubble is hidden below. `Place` needs the size to keep it off
        // the edge.
        if (Obj_Visible.IsAlive())
            myBound = UiBounds.Of(Transform, Obj_Visible.Transform, true);
        OnVisibleOff();
        return null;
    }

    protected override void HookLate()
    {
        // The timers advance before the check for visibility, so that they also run out while the
        // bubble is hidden.
        effectWaitTimer.Update();
        timer.Update();
        if (unit == null || Obj_Visible is not { OwnActive: true })
            return;
        SetHpGauge(unit);
        Vec3 seen = GetTargetViewportPoint();
        insideCam = CheckInsideCamera(seen);
        if (insideCam != oldInsideCam)
        {
            // The offset from the edge changes at this moment. The bubble glides to its new place
            // instead of jumping.
            lerpMoveTime = 1;
            if (insideCam)
            {
                OnFadeTween(false, Config.BUBBLE_DELAYTIME / 1000);
                OnDieOrInside(false, null);
            }
        }
        oldInsideCam = insideCam;
        Obj_Arrow.Show(true);
        Place(seen);
    }

    private void SetHpGauge(Unit unit)
    {
        if (!Spr_Gauge.IsAlive())
            return;
        float life = unit.Status.MaxHp > 0 ? (float)unit.Status.Hp / unit.Status.MaxHp : 0;
        if (life != Spr_Gauge.fillAmount)
            hitColorTime = 1;
        Spr_Gauge.fillAmount = life;
        // Tested before the decrease, so that the last step still runs with 0 and restores the
        // plain colour.
        if (hitColorTime <= 0)
            return;
        hitColorTime = MathF.Max(hitColorTime - (5 * Clock.Delta), 0);
        Spr_Gauge.color = Color.Mix(GetGaugeColor(), Color.White, hitColorTime);
    }

    private void Place(Vec3 viewportPoint)
    {
        if (!uiCam.IsAlive())
            return;
        float x = float.Clamp(viewportPoint.X, 0, 1);
        float y = float.Clamp(viewportPoint.Y, 0, 1);
        // Direction from the edge of the screen inwards: 1 = right or up, -1 = left or down, 0 = the unit is between the edges.
        int inwardX =
            viewportPoint.X < 0 ? 1
            : viewportPoint.X > 1 ? -1
            : 0;
        int inwardY =
            viewportPoint.Y < 0 ? 1
            : viewportPoint.Y > 1 ? -1
            : 0;
        // A tower at (1.3, 0.5) is clamped to x = 1 and has `inwardX` -1, so the bubble moves left
        // by half its width. `raise` is added to the height in each case, and once more, up or
        // down, for a tower below or above the screen.
        Vec3 size = myBound.Max - myBound.Min;
        float halfWidth = size.X * 0.5f;
        float raise = size.Y / 1.5f;
        Vec3 edge = uiCam.FromViewport(new(x, y, 0));
        Vec3 edgeInParent = Transform.Parent?.ToLocal(edge) ?? edge;
        Vec3 target = new(MathF.Floor(edgeInParent.X), MathF.Floor(edgeInParent.Y) + raise, 0);
        if (!insideCam)
            target += new Vec3(inwardX * halfWidth, inwardY * raise, 0);
        if (lerpMoveTime > 0)
        {
            lerpMoveTime = MathF.Max(lerpMoveTime - (4 * Clock.Delta), 0);
            target = Vec3.Lerp(target, Transform.LocalPosition, lerpMoveTime);
        }
        Transform.LocalPosition = target;
        if (!Obj_Arrow.IsAlive())
            return;
        // Uses the point before clamping, so that the arrow aims at the tower itself and not at
        // the edge. The angle is in degrees: 0 = right, 90 = up.
        Vec3 direction = uiCam.FromViewport(new(viewportPoint.X, viewportPoint.Y, 0)) - Transform.Position;
        Obj_Arrow.Transform.Euler = new(0, 0, MathF.Atan2(direction.Y, direction.X) * 180 / MathF.PI);
    }
}
