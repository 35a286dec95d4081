/*
 * Ties a battle unit to its visible figure and gives other code one place to reach the figure's
 * model, nodes, HUD, effects, sounds and materials. Init sets the unit, and both Unit_ and Unit
 * then read that same reference. Node lookups and the visibility test go through transforms: the
 * actor's own, or the model root where there is one. Parts with a private setter can be read from
 * outside but replaced only in here.
 */
using System;
using System.Collections.Generic;
using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Shows one unit of the battle. The view is pooled and serves many units in turn; it never changes the battle.</summary>
public sealed class UnitActor : Component
{
    public SceneObject? modelPrefab;
    public Transform? modelRoot;
    public string muzzleName = "";
    public SceneObject? skillGuidePrefab;
    public string footLeftName = "";
    public string footRightName = "";
    public SceneObject? unitLineRendererTemplate;

    /// <summary>
    /// The list is created once per actor and Init doesn't empty it, so its entries outlast a
    /// change of unit.
    /// </summary>
    public List<UnitLineRenderer> unitLineRenderer { get; } = [];

    /// <summary>
    /// Null until the first Init, so callers that can meet a fresh actor have to check it.
    /// </summary>
    public Unit? Unit_ { get; private set; }

    /// <summary>The unit shown.</summary>
    public Unit? Unit => Unit_;

    public UnitHud? Hud { get; private set; }

    /// <summary>
    /// The null! only quiets the compiler: until a controller is assigned, a read gives null in
    /// spite of the type.
    /// </summary>
    public EffectController EffectCtrl { get; private set; } = null!;

    public SoundController SoundCtrl { get; private set; } = null!;

    public MaterialController MaterialCtrl { get; private set; } = null!;

    public SkillGuide? SkillGuide_ { get; private set; }

    public Transform CachedTM => Transform;

    /// <summary>
    /// Falls back to the actor's own transform when there is no model root, so callers need no null
    /// check.
    /// </summary>
    public Transform ModelRootTM => modelRoot.OrNone() ?? Transform;

    public SceneObject? Model { get; private set; }

    public enumTerrainType LastTerrainType { get; private set; } = enumTerrainType.Normal;

    public float FinallyScale { get; private set; } = 1;

    /// <summary>
    /// Call this at each reuse from the pool, otherwise Unit still returns the previous unit.
    /// </summary>
    public void Init(Unit unit, bool isPreview) => Unit_ = unit;

    public void LoadModel()
    {
    }

    public void LoadSkillGuide(Unit? unit, UnitActor actor, UnitProperty unitProp)
    {
    }

    public Transform GetNode(string nodeName) => Transform;

    /// <summary>
    /// Returns the caller's own fallback, which may be null, whereas the overload without a
    /// fallback returns a transform.
    /// </summary>
    public Transform? GetNode(string nodeName, Transform? otherwise) => otherwise;

    public Transform GetNode_FootLeft() => GetNode(footLeftName);

    public Transform GetNode_FootRight() => GetNode(footRightName);

    public void SetTransformToGantryActorFromLogicActor()
    {
    }

    public void UpdateTransformToGantryActorFromLogicActor(float deltaTime)
    {
    }

    public void ChangeUpScaleRatio(float ratio)
    {
    }

    public void ChangeDownScaleRatio(float ratio)
    {
    }

    public void SetVisibleUnitModel(bool isVisible)
    {
    }

    /// <summary>
    /// Tests the object of ModelRootTM. Without a model root, that is the actor's own object.
    /// </summary>
    public bool isVisibleUnit() => ModelRootTM.Obj.OwnActive;

    public void ShowActor(bool isVisible)
    {
    }

    public void OnSignal_Create_LineRenderer(SignalBase signal)
    {
    }

    public void OnSignal_Clear_LineRenderer()
    {
    }

    /// <summary>
    /// The callback comes back as null, so callers must check it before invoking it.
    /// </summary>
    public void AttachLineRenderer(string startNode, Unit? targetUnit, string endNode, float width, out Action? returnCallback, Vec3 ownerOffset, Vec3 targetOffset, bool isReverse, bool checkHaveToUse) => returnCallback = null;

    public void ReturnEffect(string aniName)
    {
    }

    public void ShowSkillRange(bool isVisible)
    {
    }

    public void ShowAbilityRange(SkillProperty skillProp)
    {
    }

    public void HideAbilityRange(SkillProperty skillProp, float delay)
    {
    }

    public void OnUseSkillCard(UnitSkill unitSkill)
    {
    }

    public void SetHighLight()
    {
    }

    public void OnHitDamge()
    {
    }

    public void OnHealDamge()
    {
    }

    public void OnUpdateHUD(bool immediately)
    {
    }

    public void OnApplyCardHUD(UnitCardData cardData)
    {
    }

    public void ReadyToHud()
    {
    }

    public void Hud_UpdateWithUnit()
    {
    }

    public void Hud_PlayHrSkillReadyTimer()
    {
    }

    public void Hud_StopHrSkilReadyTimer()
    {
    }

    public void DestroyHud()
    {
    }

    public void OnStateReady()
    {
    }

    public void OnStateDie(bool willRevive)
    {
    }

    public void OnStateRevived()
    {
    }

    public void DestoryUnit()
    {
    }

    public void Attach_HrBottmFx()
    {
    }

    public void Material_SetLock_SignalMaterial(bool isLocked)
    {
    }

    public float GetAlpha() => 1;

    public void SetTerrainType(enumTerrainType type)
    {
    }

    public void ShowSpeechBubble(string key)
    {
    }

    /// <summary>Clips of skills that go on into another one: these must not loop.</summary>
    public List<ClipState> GetNoLoopAniList(ClipPlayer animation) => [];
}
