/*
 * Forwards what the rules report about a unit to the view that shows it. `LoadActor` borrows a
 * view from the pool, ties it to the unit and hands it to the unit's animation controller;
 * `Preload` warms up the same model and the assets of its signals before a unit needs them. Most
 * other methods reach the view through `Actor`, its materials through `Look` and its bars through
 * `Hud`. Each of these can be null, and then the call has no effect or gives a default.
 */
namespace RuneClash.Battle;

/// <summary>
/// Connects a unit of the rules with its view, the <see cref="UnitActor"/> that shows it. While the unit has no view, only
/// <see cref="LoadActor"/> and <see cref="Preload"/> do something.
/// </summary>
public sealed class UnitActorForGantry : IUnitActor
{
    /// <summary>
    /// Set by `LoadActor` and `Preload`, and not cleared in this class. Read it through `Actor`,
    /// which treats a view that is no longer alive as missing.
    /// </summary>
    private UnitActor? actor;

    public UnitActor? Actor => actor.OrNone();

    private MaterialController? Look => Actor?.MaterialCtrl;

    /// <summary>
    /// Checks twice, because a living view can be without its HUD, for example after `DestroyHud`.
    /// </summary>
    private UnitHud? Hud => Actor?.Hud.OrNone();

    /// <summary>
    /// The result is null while there is no view, although the type doesn't show it, so call this
    /// after a view has been loaded.
    /// </summary>
    public Unit GetUnit() => Actor?.Unit_!;

    public void LoadActor(Unit unit, bool isPreview)
    {
        // Without a row for the unit there is no model path. `CardProp` is checked just to name
        // the card in the message, since it can be missing as well.
        if (unit.UnitProp == null)
        {
            Debug.LogError(
                unit.CardProp == null ? "[E] UnitProp & CardProp is null" : $"[E] UnitProp is null \n CardID({unit.CardProp.CARD_ID})"
            );
            return;
        }
        string path = unit.UnitProp.GetModelPath();
        if (GameObjectPool.Borrow(PoolType.Unit, path, isPreview) is not { } borrowed)
        {
            Debug.LogErrorFormat("[E] GameObjectPool.Borrow is null({0}, {1}, {2})", PoolType.Unit, path, isPreview);
            return;
        }
        // Both the animation controller and the view must have the expected types before anything
        // is stored. Otherwise `actor` keeps its former value and the unit isn't connected to the
        // borrowed object.
        if (unit.AniCtrl is not UnitAnimationControllerForGantry animation || borrowed.Get<UnitActor>() is not { } view)
            return;
        // Stored before the calls below, so anything they do through this adapter already reaches
        // the new view. `SetGantryAnimation` then collects the clips of the view and shows its
        // first pose, and the last call puts the view where the rules have the unit.
        actor = view;
        view.Init(unit, isPreview);
        animation.SetGantryAnimation(view);
        view.SetTransformToGantryActorFromLogicActor();
    }

    /// <summary>
    /// Loads the unit's model, and the effects and sounds of its signals. Returns false when the model was loaded before or can't be
    /// loaded.
    /// </summary>
    public bool Preload(string idleAni, UnitProperty unitProp)
    {
        string path = unitProp.GetModelPath();
        // The pool is asked first, so a model that it already knows is not borrowed again. In that
        // case the signals aren't preloaded again either.
        if (GameObjectPool.Exist(path) || GameObjectPool.Borrow(PoolType.Unit, path, true) is not { } borrowed)
            return false;
        // Needed for the signals further down: `SignalLineRenderer.PreLoad` does nothing for an
        // owner without a view. The field still refers to this view after the object has gone back
        // to the pool.
        actor = borrowed.Get<UnitActor>();
        actor?.LoadModel();
        actor?.LoadSkillGuide(null, actor, unitProp);
        // makes sure that the states of all clips exist already when the unit appears
        _ = borrowed.Below<ClipPlayer>(true)?[idleAni];
        GameObjectPool.Return(borrowed);
        (LogicMain.SignalTrackMgr as UnitAnimationTrackManagerForGantry)?.PreLoad(this, unitProp.UNIT_ID, unitProp.MODEL);
        return true;
    }

    public void ChangeUpScaleRatio(float ratio) => Actor?.ChangeUpScaleRatio(ratio);

    public void ChangeDownScaleRatio(float ratio) => Actor?.ChangeDownScaleRatio(ratio);

    public void AttachLineRenderer(
        string startNode,
        Unit targetUnit,
        string endNode,
        float width,
        out Action? returnCallback,
        K.Vector3 ownerOffset,
        K.Vector3 targetOffset,
        bool isReverse,
        bool checkHaveToUse
    )
    {
        // An `out` parameter needs a value even when there is no view and the call below is
        // skipped. Null then tells the caller that there is nothing to take back.
        returnCallback = null;
        Actor?.AttachLineRenderer(
            startNode,
            targetUnit,
            endNode,
            width,
            out returnCallback,
            ownerOffset.ToVector3_Gantry(),
            targetOffset.ToVector3_Gantry(),
            isReverse,
            checkHaveToUse
        );
    }

    public void OnSignal_Create_LineRenderer(SignalBase signal) => Actor?.OnSignal_Create_LineRenderer(signal);

    public void OnSignal_Clear_LineRenderer() => Actor?.OnSignal_Clear_LineRenderer();

    public void ReturnEffect(string aniName) => Actor?.ReturnEffect(aniName);

    public void DestoryUnit() => Actor?.DestoryUnit();

    public void OnHitDamge() => Actor?.OnHitDamge();

    public void OnHealDamge() => Actor?.OnHealDamge();

    public void OnUpdateHUD(bool immediatly) => Actor?.OnUpdateHUD(immediatly);

    public void OnApplyCardHUD(UnitCardData cardData) => Actor?.OnApplyCardHUD(cardData);

    public void SetVisibleUnit(bool visible) => Actor?.SetVisibleUnitModel(visible);

    public void SetVisibleUnitShadow(bool visible) => Look?.SetShadowVisible(visible);

    public void SyncAttachedFx() => Actor?.Attach_HrBottmFx();

    public void ShowSkillRange(bool visible) => Actor?.ShowSkillRange(visible);

    public void ShowAbilityRange(SkillProperty skillProp) => Actor?.ShowAbilityRange(skillProp);

    public void HideAbilityRange(SkillProperty skillProp, float delay) => Actor?.HideAbilityRange(skillProp, delay);

    public void UpdateTransformToActor() => Actor?.SetTransformToGantryActorFromLogicActor();

    public void UpdateTransformToGantryActorFromLogicActor(float deltaTime) => Actor?.UpdateTransformToGantryActorFromLogicActor(deltaTime);

    public void OnStateReady() => Actor?.OnStateReady();

    public void OnStateDie(bool willRevive) => Actor?.OnStateDie(willRevive);

    public void OnStateRevived() => Actor?.OnStateRevived();

    /// <summary>For dead units that stay on the board as corpses. The tables contain no such unit.</summary>
    public void OnStateCorpse()
    {
        // Stops the effects on the materials and removes the HUD, but doesn't hide or release the
        // view, so the figure remains visible.
        Look?.StopAll();
        Actor?.DestroyHud();
    }

    /// <summary>
    /// Attaches the same effect as `SyncAttachedFx`, here at the end of the ready state.
    /// </summary>
    public void OnEnded_ReadyAndOnCreateSkill() => Actor?.Attach_HrBottmFx();

    public void SetAbility_Hide(bool isHide)
    {
        // Showing the unit again asks the view for its alpha instead of assuming 1, so a unit that
        // should be partly transparent at that moment doesn't become opaque.
        if (isHide)
            Actor?.Veil();
        else if (Actor is { } view)
            view.MaterialCtrl.SetAlpha(view.GetAlpha());
    }

    public void ShowActor(bool isVisible) => Actor?.ShowActor(isVisible);

    public void ReadyToHud() => Actor?.ReadyToHud();

    public void SetHighLight() => Actor?.SetHighLight();

    public void OnUseSkillCard(UnitSkill unitSkill) => Actor?.OnUseSkillCard(unitSkill);

    public void DestroyHud() => Actor?.DestroyHud();

    public void Hud_ShowHudRoot(bool isVisible) => Hud?.ShowHudRoot(isVisible);

    public void Hud_Update_HpGaugeSplit(int maxHp) => Hud?.Update_HpGaugeSplit(maxHp);

    public void Hud_UpdateWithUnit() => Actor?.Hud_UpdateWithUnit();

    public void Hud_StopHrSkilReadyTimer() => Actor?.Hud_StopHrSkilReadyTimer();

    public void Hud_PlayHrSkillReadyTimer() => Actor?.Hud_PlayHrSkillReadyTimer();

    public void Hud_ShowHpBar(bool isVisible) => Hud?.ShowHpBar(isVisible);

    public void Hud_ShowHpBarFromTransformOriginUnit() => Hud?.ShowHPBarFromTransformOriginUnit();

    /// <summary>
    /// Without a view or a HUD the answer is false, the same as for a hidden bar.
    /// </summary>
    public bool Hud_IsShowHpBar() => Hud?.isShowHpBar() ?? false;

    public void Hud_FadeInOut(float duration, bool isFadeIn)
    {
        if (isFadeIn)
            Hud?.FadeIn(duration);
        else
            Hud?.FadeOut(duration);
    }

    public void Material_SetLock_SignalMaterial(bool isLock) => Actor?.Material_SetLock_SignalMaterial(isLock);

    public void Material_SetAlpha(float alpha) => Look?.SetAlpha(alpha);

    /// <summary>A summoned unit fades in while it gets ready.</summary>
    public void Material_SetAlpha_WhenSummon(float readyTime, float doingTime)
    {
        float least = MainSystem.ConfigColor.previewAlpha;
        // The share of the ready time that has passed becomes the alpha, but never less than the
        // preview's alpha or more than 1. If `previewAlpha` is 0.4 and `readyTime` is 2, then 0.5
        // seconds give 0.4 instead of 0.25, 1.5 seconds give 0.75, and 3 seconds give 1. A ready
        // time of 0 shows the unit fully at once and avoids the division.
        Material_SetAlpha(readyTime > 0 ? MathF.Min(1, MathF.Max(least, doingTime / readyTime)) : 1);
    }

    public void Material_CharacterPreview(float alpha) => Look?.SetPreview(alpha);

    public void OnSignalCustom(SignalCustom sig, bool _isEndFrame, enumSignalControllerType _controllerType)
    {
        if (Actor is not { } view)
            return;
        switch (sig.customType)
        {
            // The `when` applies to both types, so neither changes a material while `LoadActors`
            // is off. The material controller expects to hear whether the signal begins, hence the
            // negated `_isEndFrame`. Custom types without a case here are ignored.
            case enumSignalCustomType.MaterialColor or enumSignalCustomType.MaterialCutout when GameConfig.Instance.LoadActors:
                view.MaterialCtrl.OnSignal(sig, !_isEndFrame, _controllerType);
                break;
            // The three foot cases differ in the place they pass: the left foot, the right foot or
            // the view's own transform. They don't pass on `_isEndFrame`, so the manager can't
            // tell an end frame from a beginning by its arguments.
            case enumSignalCustomType.TerrainFootEffect_Left:
                KfxUnitTerrainEffectManager.Instance?.OnSignal(view, view.GetNode_FootLeft(), sig);
                break;
            case enumSignalCustomType.TerrainFootEffect_Right:
                KfxUnitTerrainEffectManager.Instance?.OnSignal(view, view.GetNode_FootRight(), sig);
                break;
            case enumSignalCustomType.TerrainFootEffect_Center:
                KfxUnitTerrainEffectManager.Instance?.OnSignal(view, view.CachedTM, sig);
                break;
        }
    }
}
