using System.Globalization;

namespace RuneClash.Battle;

/// <summary>
/// The bar above a unit, which shows the unit's side and hit points. It is taken from the pool. Every part of its layout may be missing.
/// </summary>
public sealed partial class UnitHud : Component
{
    /// <summary>
    /// Number of drawing layers for a distance of 1 on the board. Each layer also has this many depths, so that a bar in one layer lies
    /// above all parts of a bar in the layer below.
    /// </summary>
    private const int DepthStep = 10;

    /// <summary>Main towers stand near the edge of the screen, so their bars are moved this far towards the middle.</summary>
    private const float MainTowerOffset = 60;

    private const float LevelWidth = 20;

    // set in the layout
    public Table? uiTable;
    public Table? uiTable2;
    public SceneObject? enemyMarker_root;
    public SceneObject? barrier_Icon;
    public SceneObject? barrier_root;
    public UISprite? spr_barriergauge;
    public UISprite? spr_barrierExtraGauge;
    public SceneObject? effect_HpToBarrier;
    public SceneObject? effect_BarrierToHp;
    public List<UISprite> spr_BoxIcon = [];
    public SceneObject? hp_root;
    public UISprite? spr_hpgauge;
    public UISprite? spr_hpExtraGauge;
    public UISprite? spr_hpgauge_split;
    public UILabel? lb_hpgauge;
    public UINumericLabel? label_hp;
    public UINumericLabel? label_barrier;
    public List<UINumericLabel> label_level = [];
    public List<SceneObject> obj_level = [];
    public SceneObject? sacrificeRoot;
    public UILabel? lb_sacrificeCount;
    public PositionTween? tweenPos;
    public RotationTween? tweenRot;
    public SceneObject? applyCardEffect;
    public GameCard? applyCard;
    public UIWidget? widgetRoot;
    public UISprite? spr_skillWaitingGauge;
    public SceneObject? hrSkillReadyRoot;
    public UISprite? hrSkillSpr;

    /// <summary>Seconds in which a change of the hit points is animated.</summary>
    public float guageHpTime = 1;

    /// <summary>Seconds in which a change of the barrier is animated.</summary>
    public float guageBarrierTime = 1;

    private readonly List<UIWidget> uiwidgets = [];
    private readonly List<int> uidepths = [];
    private Unit? unit;

    /// <summary>The layer in which the widgets are now. A bar from the pool still has that of its last unit.</summary>
    private int depthControl;
    private int sacrificeNum = -1;
    private bool isShowSacrificeNum;

    /// <summary>Shows numbers on the gauges, if the layout has labels for them. True for structures.</summary>
    public bool UseHpText { get; set; }

    public bool UseLevelText { get; set; }

    /// <summary>Width of the bar including the space for the level beside it. 0 while no bar is shown.</summary>
    public float BarWidth =>
        spr_hpgauge.IsAlive() && (hp_root is { OwnActive: true } || barrier_root is { OwnActive: true })
            ? spr_hpgauge.width + (obj_level.Count > 0 ? LevelWidth : 0)
            : 0;

    /// <summary>Distance by which the bar is moved up from its usual position.</summary>
    public float Rise
    {
        get => widgetRoot.OrNone()?.Transform.LocalPosition.Y ?? 0;
        set
        {
            if (widgetRoot.IsAlive() && MathF.Abs(value - Rise) > 0.05f)
                widgetRoot.Transform.LocalPosition = widgetRoot.Transform.LocalPosition with { Y = value };
        }
    }

    /// <summary>Returns null for a unit without a bar.</summary>
    public static UnitHud? CreateHud(Unit unit)
    {
        if (unit.Actor == null)
        {
            Debug.LogError("[E] Hud create failed. Actor is null");
            return null;
        }
        if (unit.GetActor() is not { } view)
        {
            Debug.LogError("[E] Hud create failed. UnitActorForGantry is null");
            return null;
        }
        string path = K.Resources.GetUnitHud(unit.UnitProp.HUDUI_SIZE);
        if (path == "" || GameObjectPool.Borrow(PoolType.HUD, path, false) is not { } borrowed)
            return null;
        borrowed.SetLayerDeep(HUDRoot.go?.Layer ?? borrowed.Layer);
        borrowed.Transform.SetParent(HUDRoot.go?.Transform, keepPlace: false);
        borrowed.Transform.LocalScale = Vec3.One;
        if (borrowed.Get<UIFollowTarget>() is { } follow)
        {
            float offset = 0;
            if (unit.UnitProp.IsMainGuardian())
                offset = MainTowerOffset * unit.Team.TeamMovingDirZ() * (SceneGame.Instance?.isReverseMap == true ? -1 : 1);
            follow.Initialize(view.GetNode_Top(), 0);
            follow.SetOffsetPosition(offset);
        }
        if (borrowed.Get<UnitHud>() is not { } hud)
            return null;
        hud.UseHpText = unit.IsStructureType;
        hud.UseLevelText = !unit.GameMain_.IsCharPreview && unit.IsStructureType;
        foreach (UINumericLabel label in hud.label_level)
            label.SetNumber(unit.level);
        hud.sacrificeNum = unit.crateSacrificeNum;
        hud.isShowSacrificeNum = unit.isCreateSacrificeHud;
        hud.unit = null;
        hud.Reset();
        borrowed.SetActive(false);
        return hud;
    }

    public void Init(Unit unit)
    {
        this.unit = unit;
        if (uiwidgets.Count == 0)
        {
            Obj.All(uiwidgets, inactiveToo: true);
            foreach (UIWidget widget in uiwidgets)
                uidepths.Add(widget.depth);
        }
        SetFill(hrSkillSpr, 0);
        InitColors(unit);
        UpdateWithUnit(unit);
        ShowEnemyMarker(false);
        InitSkillWaitGauge(unit);
    }

    /// <summary>Hides the gauges and resets what was set for the last unit.</summary>
    public void Reset()
    {
        TweenReset();
        Rise = 0;
        SwitchHudPhase(enumHudPhase.HIDE, false);
        hitColorTime = 0;
        ShowHudRoot(true);
        ShowEnemyMarker(false);
        ShowHpBar(false);
        ShowScrifice(false);
        SetActive(spr_skillWaitingGauge.OrNone()?.Transform.Parent?.Obj, false);
        RePosition();
        SetActive(lb_hpgauge?.Obj, false);
        SetActive(label_hp?.Obj, UseHpText);
        SetActive(label_barrier?.Obj, UseHpText);
        foreach (UINumericLabel label in label_level)
            SetActive(label.Obj, UseLevelText);
        foreach (SceneObject decoration in obj_level)
            SetActive(decoration, UseLevelText);
        lb_sacrificeCount.Write(sacrificeNum < 0 || !isShowSacrificeNum ? "-" : "x" + sacrificeNum.ToString(CultureInfo.InvariantCulture));
        skillToShowWaitGauge = null;
        displayDataType = HUD_DisplayDataType.Unit;
        bShowHPBarFromTransformOriginUnit = false;
        ResetTutorial();
    }

    /// <summary>
    /// Draws bars nearer to the viewer above the others. The camera looks along the x axis. A player of the Red team sees the board from
    /// the other side.
    /// </summary>
    public void UpdatePos(Vec3 position)
    {
        if (unit == null)
            return;
        GameMain match = unit.GameMain_;
        int layer = (int)(position.X * DepthStep);
        if (match.UserManager_.BottomTeam == enumTeam.Red && !match.IsCharPreview)
            layer = -layer;
        if (layer == depthControl)
            return;
        depthControl = layer;
        for (int i = 0; i < uiwidgets.Count; i++)
            if (uiwidgets[i].IsAlive())
                uiwidgets[i].depth = uidepths[i] + DepthStep * layer;
    }

    public void OnOwnerDie() => TweenReset();

    /// <summary>Shows a card that the unit has given to its player. The card flies in, turns and disappears.</summary>
    public void OnOwnerApplyCard(UnitCardData cardData)
    {
        TweenReset();
        if (applyCard.IsAlive())
        {
            applyCard.Obj.SetActive(true);
            applyCard.SetData(cardData);
            applyCard.Show(true);
            applyCard.ColliderActive(false);
        }
        Start(
            tweenPos,
            () =>
            {
                Start(tweenRot, TweenReset);
                SetActive(applyCardEffect, true);
            }
        );
    }

    protected override void HookFrame()
    {
        FadeHitColor();
        if (DisplayDataType == HUD_DisplayDataType.Tutorial)
            Update_TutorialType();
        else
            Update_Default();
        UpdateSkillWaitingGauge();
    }

    protected override void HookDisabled()
    {
        hitColorTime = 0;
        ShowColors();
    }

    private static void SetActive(SceneObject? part, bool isActive)
    {
        if (part.IsAlive() && part.OwnActive != isActive)
            part.SetActive(isActive);
    }

    private static void SetFill(UISprite? gauge, float amount)
    {
        if (gauge.IsAlive())
            gauge.fillAmount = amount;
    }

    private static void Start(Tweener? tween, Action whenDone)
    {
        if (!tween.IsAlive())
            return;
        tween.onFinished = new HandlerList();
        tween.onFinished.Add(whenDone);
        tween.PlayForward();
        tween.ResetToBeginning();
    }

    private void TweenReset()
    {
        Rest(tweenPos);
        Rest(tweenRot);
        SetActive(applyCardEffect, false);
        SetActive(applyCard.OrNone()?.Obj, false);

        static void Rest(Tweener? tween)
        {
            if (!tween.IsAlive())
                return;
            tween.onFinished = new HandlerList();
            tween.PlayForward();
            tween.ResetToBeginning();
            tween.Enabled = false;
        }
    }
}
