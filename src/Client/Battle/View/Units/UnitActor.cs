namespace RuneClash.Battle;

/// <summary>
/// The view of a unit. It never changes the battle itself. Views are pooled: each serves many units one after another, and keeps its model,
/// skill guide and controllers for the next one.
/// </summary>
public sealed partial class UnitActor : Component
{
    private const string TopNode = "top_node";

    /// <summary>Seconds until <see cref="Veil"/> makes the unit translucent.</summary>
    private const float VeilDelay = 0.15f;

    private static Blueprint? standIn;

    // The public fields can be set in the unit's template, which the content tool creates (`ViewTemplates`).
    public SceneObject? modelPrefab;
    public Transform? modelRoot;
    public string muzzleName = "";
    public SceneObject? skillGuidePrefab;
    public string footLeftName = "";
    public string footRightName = "";
    public SceneObject? unitLineRendererTemplate;

    /// <summary>Radius with which <see cref="ElbowRoom"/> keeps figures apart. If it is 0, this figure is left out.</summary>
    public float standRadius;

    /// <summary>How much a hit squashes the figure. Small for towers and buildings.</summary>
    public float softness = 1;

    /// <summary>Replaces the model when the unit has lost half of its hit points.</summary>
    public SceneObject? wornPrefab;

    /// <summary>Stays on the board when the unit is dead.</summary>
    public SceneObject? ruinPrefab;

    /// <summary>A soft spot of light on the ground in the colour of the unit's side.</summary>
    public Particles? sideMark;

    /// <summary>Shows after-images while the unit is in the state `Rush`. null for units without such a skill.</summary>
    public AfterImage? rushImages;

    private readonly Dictionary<string, Transform?> cachedNode = [];
    private readonly List<MeshView> meshes = [];
    private FigureStance? stance;
    private ElbowRoom? room;
    private Transform? muzzleTransform;
    private Quat originMuzzleTransformRotation = Quat.Identity;
    private Quat teamMuzzleTransformRotation = Quat.Identity;
    private bool bInit;
    private float veilTick;

    /// <summary>Replaces a missing template of a unit. It looks like a pink post.</summary>
    public static SceneObject StandIn
    {
        get
        {
            if (!standIn.IsAlive())
            {
                standIn = new Blueprint("stand-in");
                standIn.Root.Add<UnitActor>();
            }
            return standIn.Root;
        }
    }

    public Unit? Unit_ { get; private set; }

    /// <summary>The same as <see cref="Unit_"/>.</summary>
    public Unit? Unit => Unit_;

    /// <summary>null for the figure of a dragged card, for units without a bar, and after the unit was removed.</summary>
    public UnitHud? Hud { get; private set; }

    public EffectController EffectCtrl { get; private set; } = null!;

    public SoundController SoundCtrl { get; private set; } = null!;

    public MaterialController MaterialCtrl { get; private set; } = null!;

    public SkillGuide? SkillGuide_ { get; private set; }

    public Transform CachedTM => Transform;

    public Transform ModelRootTM => modelRoot.OrNone() ?? Transform;

    public SceneObject? Model { get; private set; }

    public enumTerrainType LastTerrainType { get; private set; } = enumTerrainType.Normal;

    public Vec3 PositionChest => Unit_?.PositionChest.ToVector3_Gantry() ?? Transform.Position;

    public bool IsAlly => Unit_ != null && Unit_.Team == Unit_.GameMain_.UserManager_.MyTeam;

    public void Init(Unit unit, bool isPreview)
    {
        Unit_ = unit;
        veilTick = 0;
        InitScale();
        if (isWorn)
            ShowWear(false);
        LoadModel();
        if (unit.UnitProp.IsRotateMuzzle() && muzzleTransform.OrNone() is { } muzzle)
        {
            originMuzzleTransformRotation = muzzle.Rotation;
            teamMuzzleTransformRotation = unit.Team.GetBaseRotate().ToQuaternion_Gantry() * originMuzzleTransformRotation;
        }
        SetVisibleUnitModel(true);
        room ??= new ElbowRoom(this);
        if (isPreview)
            room.Leave();
        else
            room.Enter();
        EffectCtrl = Obj.Get<EffectController>() ?? Obj.Add<EffectController>();
        SoundCtrl = Obj.Get<SoundController>() ?? Obj.Add<SoundController>();
        MaterialCtrl = Obj.Get<MaterialController>() ?? Obj.Add<MaterialController>();
        LoadSkillGuide(unit, this, unit.UnitProp);
        EffectCtrl.InitEffectCtrl(this);
        MaterialCtrl.Init(this);
        ShowSide(unit);
        if (!isPreview)
        {
            Hud = UnitHud.CreateHud(unit);
            Hud?.Init(unit);
        }
        DestroyUnitLineRenderer();
        InitFollowing();
        bInit = true;
    }

    /// <summary>Creates the model, unless the view has one already.</summary>
    public void LoadModel()
    {
        if (Model.IsAlive())
            return;
        SceneObject template = (isWorn ? wornPrefab : modelPrefab).OrNone() ?? Assets.LoadOrStandIn<Blueprint>("models/" + Obj.Name)!.Root;
        Model = Engine.Copy(template, ModelRootTM);
        stance = ModelRootTM.Obj.Get<FigureStance>();
        stance?.Bind(Model);
        Obj.All(meshes, inactiveToo: true);
        if (muzzleName != "")
            muzzleTransform = GetNode(muzzleName);
    }

    public void LoadSkillGuide(Unit? unit, UnitActor actor, UnitProperty unitProp)
    {
        if (!skillGuidePrefab.IsAlive())
            return;
        SkillGuide_ ??= Engine.Copy(skillGuidePrefab, ModelRootTM).Get<SkillGuide>();
        SkillGuide_?.Init(unit, actor, unitProp);
    }

    public Transform GetNode(string nodeName) => GetNode(nodeName, Transform)!;

    /// <summary>
    /// Finds a node of the figure by its exact name, or returns `otherwise`. The first result is kept, even if the node was missing.
    /// </summary>
    public Transform? GetNode(string nodeName, Transform? otherwise)
    {
        if (!cachedNode.TryGetValue(nodeName, out Transform? node))
        {
            node = Obj.Named(nodeName)?.Transform ?? otherwise;
            cachedNode.Add(nodeName, node);
        }
        return node;
    }

    public Transform GetNode_FootLeft() => GetNode(footLeftName);

    public Transform GetNode_FootRight() => GetNode(footRightName);

    /// <summary>Node above the unit's head.</summary>
    public Transform GetNode_Top() => GetNode(TopNode);

    public void SetVisibleUnitModel(bool isVisible)
    {
        SceneObject shown = ModelRootTM.Obj;
        if (shown.OwnActive != isVisible)
            shown.SetActive(isVisible);
    }

    public bool isVisibleUnit() => ModelRootTM.Obj.OwnActive;

    public void ShowActor(bool isVisible)
    {
        if (Obj.OwnActive != isVisible)
        {
            if (!isVisible)
            {
                EffectCtrl.StopAllEffect();
                SkillGuide_?.HideAll_withoutLifetime();
            }
            Obj.SetActive(isVisible);
            // The ground effect was removed when the Herald was hidden.
            if (isVisible && Unit_ is { IsReady: true, IsDead: false })
                Attach_HrBottmFx();
            if (isVisible)
            {
                ShowAuras();
                ShowConditions();
            }
            // The arrival animation starts in the next frame. Show its first pose until then, because a unit that returns after a
            // transformation still has its old pose.
            if (isVisible && Unit_ is { IsReady: false, AniCtrl: UnitAnimationControllerForGantry animation })
            {
                animation.ShowFirstPose();
                MaterialCtrl.SetAlpha(MainSystem.ConfigColor.previewAlpha);
            }
        }
        if (Hud == null || Unit_ == null)
            return;
        Hud.SetEnemyMarker(Unit_.Team);
        if (isVisible && Unit_.IsReady)
            ReadyToHud();
    }

    public void SetTerrainType(enumTerrainType type)
    {
        if (LastTerrainType == type)
            return;
        LastTerrainType = type;
        EffectCtrl.OnChangedTerrainType(type);
    }

    /// <summary>Returns the clips of skills that are followed by a combo. These clips must not loop.</summary>
    public List<ClipState> GetNoLoopAniList(ClipPlayer animation)
    {
        List<ClipState> found = [];
        foreach (UnitSkill skill in Unit_?.SkillCtrl.ListSkill ?? [])
            if (
                skill.skillProp is { MOTION_ID: { Length: > 0 } motion, COMBO_SKILL_ID: > 0 and int combo }
                && DB.Instance.FindSkillProperty(combo) != null
                && animation[motion] is { } state
            )
                found.Add(state);
        return found;
    }

    protected override void HookLate()
    {
        if (!bInit || Unit_ is not { } unit)
            return;
        if (unit.IsMovingState)
            KfxUnitTerrainEffectManager.Instance?.CheckUnitTerrain(this);
        if (unit.UnitProp.IsRotateMuzzle())
        {
            if (muzzleTransform.OrNone() is { } muzzle && muzzle != Transform)
                muzzle.Rotation = unit.MuzzleLocalRotation.ToQuaternion_Gantry() * teamMuzzleTransformRotation;
            else
                Transform.LocalRotation = unit.MuzzleRotation.ToQuaternion_Gantry();
        }
        stance?.Face(Transform.LocalRotation, mirror < 0);
        StandAside(unit);
        // each after-image takes as much time to draw as another figure
        if (rushImages.IsAlive())
            rushImages.Enabled =
                unit.Fsm.IsState(enumUnitState.Rush) && !Display.IsDrawnByProcessor && UserData.IsAllowVisible((int)enumQuality.Middle);
        Hud?.UpdatePos(Transform.Position);
        UpdateHitScale(Clock.Delta);
        UpdateVeil(Clock.Delta);
        UpdateUnitLineRenderer(Clock.Delta);
        unit.AniCtrl.OnLateUpdate();
    }

    /// <summary>Units on the viewer's own side are always shown in blue.</summary>
    private static Side SideOf(Unit unit) =>
        unit.Team == enumTeam.Neutral ? Side.None
        : unit.Team == unit.GameMain_.UserManager_.BottomTeam ? Side.Own
        : Side.Enemy;

    private void ShowSide(Unit unit)
    {
        Side side = SideOf(unit);
        foreach (MeshView mesh in meshes)
            mesh.Side = side;
        if (!sideMark.IsAlive())
            return;
        sideMark.Obj.SetActive(side != Side.None);
        sideMark.Effect = Assets.Load<Effect>(side == Side.Own ? "effects/side-blue" : "effects/side-red");
    }
}
