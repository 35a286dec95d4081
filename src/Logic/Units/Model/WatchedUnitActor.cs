/*
 * Stands between the battle logic and the view of one unit: it implements the same interface as
 * the object it wraps, so callers use it like the view itself. Apart from `GetUnit`, each call
 * goes through `Watchers.Tell`, which runs the view's method and keeps its exceptions from the
 * caller. Methods without a result pass the view and their arguments to a static lambda. The two
 * methods that return something to the caller use a lambda that writes to a local variable, which
 * they read afterwards. The only state is the reference to the wrapped view, so nothing is cached
 * here and each question is answered by the view.
 */
using System;

namespace K.Logic;

/// <summary>Passes calls on to a unit's view and logs its exceptions, so that they don't disturb the battle.</summary>
internal sealed class WatchedUnitActor(IUnitActor view) : IUnitActor
{
    /// <summary>
    /// Calls the view directly, because the result is a unit for which there is no neutral
    /// substitute. An exception from this call therefore reaches the caller.
    /// </summary>
    public Unit GetUnit() => view.GetUnit();

    /// <summary><paramref name="returnCallback"/> removes the line. It is null if the view has drawn none.</summary>
    public void AttachLineRenderer(
        string startNode,
        Unit targetUnit,
        string endNode,
        float width,
        out Action? returnCallback,
        Vector3 ownerOffset,
        Vector3 targetOffset,
        bool isReverse,
        bool checkHaveToUse
    )
    {
        // A lambda can't capture an out parameter, so the view writes to this local first. The
        // initial null is what the caller gets if the view throws before it sets a callback.
        Action? end = null;
        // This lambda captures the arguments and `end`, so it can't be static like the others, and
        // each call allocates a closure.
        Watchers.Tell(() =>
            view.AttachLineRenderer(startNode, targetUnit, endNode, width, out end, ownerOffset, targetOffset, isReverse, checkHaveToUse)
        );
        // Reading `end` here relies on `Watchers.Tell` having run the lambda before it returned.
        // If the view set the callback and threw afterwards, the callback is still handed out.
        returnCallback = end;
    }

    public bool Hud_IsShowHpBar()
    {
        // The answer if the view throws: the assignment in the lambda is then never reached, so
        // the bar counts as hidden. If the view returns true, the local becomes true and is
        // returned.
        bool isShown = false;
        Watchers.Tell(() => isShown = view.Hud_IsShowHpBar());
        return isShown;
    }

    /// <summary>
    /// A static lambda can't reach `this` or the method's parameters, so `view` and the arguments
    /// are passed to it explicitly. Its parameters only share their names. As nothing is captured,
    /// one delegate serves all calls and no closure is allocated.
    /// </summary>
    public void LoadActor(Unit unit, bool isPreview) =>
        Watchers.Tell(static (actor, unit, isPreview) => actor.LoadActor(unit, isPreview), view, unit, isPreview);

    public void ChangeUpScaleRatio(float ratio) => Watchers.Tell(static (actor, ratio) => actor.ChangeUpScaleRatio(ratio), view, ratio);

    public void ChangeDownScaleRatio(float ratio) => Watchers.Tell(static (actor, ratio) => actor.ChangeDownScaleRatio(ratio), view, ratio);

    public void OnSignal_Clear_LineRenderer() => Watchers.Tell(static actor => actor.OnSignal_Clear_LineRenderer(), view);

    public void ReturnEffect(string aniName) => Watchers.Tell(static (actor, aniName) => actor.ReturnEffect(aniName), view, aniName);

    public void DestoryUnit() => Watchers.Tell(static actor => actor.DestoryUnit(), view);

    public void OnHitDamge() => Watchers.Tell(static actor => actor.OnHitDamge(), view);

    public void OnHealDamge() => Watchers.Tell(static actor => actor.OnHealDamge(), view);

    public void OnUpdateHUD(bool immediatly) =>
        Watchers.Tell(static (actor, immediatly) => actor.OnUpdateHUD(immediatly), view, immediatly);

    public void OnApplyCardHUD(UnitCardData cardData) =>
        Watchers.Tell(static (actor, cardData) => actor.OnApplyCardHUD(cardData), view, cardData);

    public void SetVisibleUnit(bool visible) => Watchers.Tell(static (actor, visible) => actor.SetVisibleUnit(visible), view, visible);

    public void SetVisibleUnitShadow(bool visible) =>
        Watchers.Tell(static (actor, visible) => actor.SetVisibleUnitShadow(visible), view, visible);

    public void SyncAttachedFx() => Watchers.Tell(static actor => actor.SyncAttachedFx(), view);

    public void ShowSkillRange(bool visible) => Watchers.Tell(static (actor, visible) => actor.ShowSkillRange(visible), view, visible);

    public void ShowAbilityRange(SkillProperty skillProp) =>
        Watchers.Tell(static (actor, skillProp) => actor.ShowAbilityRange(skillProp), view, skillProp);

    public void UpdateTransformToActor() => Watchers.Tell(static actor => actor.UpdateTransformToActor(), view);

    public void UpdateTransformToGantryActorFromLogicActor(float deltaTime) =>
        Watchers.Tell(static (actor, deltaTime) => actor.UpdateTransformToGantryActorFromLogicActor(deltaTime), view, deltaTime);

    public void OnStateReady() => Watchers.Tell(static actor => actor.OnStateReady(), view);

    /// <summary>
    /// An exception ends the view's method at that point. What the view changed before it stays
    /// changed, while the logic that reported the death carries on.
    /// </summary>
    public void OnStateDie(bool willRevive) => Watchers.Tell(static (actor, willRevive) => actor.OnStateDie(willRevive), view, willRevive);

    public void OnStateRevived() => Watchers.Tell(static actor => actor.OnStateRevived(), view);

    public void OnStateCorpse() => Watchers.Tell(static actor => actor.OnStateCorpse(), view);

    public void OnEnded_ReadyAndOnCreateSkill() => Watchers.Tell(static actor => actor.OnEnded_ReadyAndOnCreateSkill(), view);

    public void SetAbility_Hide(bool isHide) => Watchers.Tell(static (actor, isHide) => actor.SetAbility_Hide(isHide), view, isHide);

    public void ShowActor(bool isVisible) => Watchers.Tell(static (actor, isVisible) => actor.ShowActor(isVisible), view, isVisible);

    public void ReadyToHud() => Watchers.Tell(static actor => actor.ReadyToHud(), view);

    public void SetHighLight() => Watchers.Tell(static actor => actor.SetHighLight(), view);

    public void OnUseSkillCard(UnitSkill unitSkill) =>
        Watchers.Tell(static (actor, unitSkill) => actor.OnUseSkillCard(unitSkill), view, unitSkill);

    public void Hud_ShowHudRoot(bool isVisible) =>
        Watchers.Tell(static (actor, isVisible) => actor.Hud_ShowHudRoot(isVisible), view, isVisible);

    public void Hud_Update_HpGaugeSplit(int maxHp) =>
        Watchers.Tell(static (actor, maxHp) => actor.Hud_Update_HpGaugeSplit(maxHp), view, maxHp);

    public void Hud_UpdateWithUnit() => Watchers.Tell(static actor => actor.Hud_UpdateWithUnit(), view);

    public void Hud_StopHrSkilReadyTimer() => Watchers.Tell(static actor => actor.Hud_StopHrSkilReadyTimer(), view);

    public void Hud_PlayHrSkillReadyTimer() => Watchers.Tell(static actor => actor.Hud_PlayHrSkillReadyTimer(), view);

    /// <summary>
    /// Doesn't remember the value. `Hud_IsShowHpBar` asks the view again, so the two agree only as
    /// far as the view applies this call.
    /// </summary>
    public void Hud_ShowHpBar(bool isVisible) =>
        Watchers.Tell(static (actor, isVisible) => actor.Hud_ShowHpBar(isVisible), view, isVisible);

    public void Hud_ShowHpBarFromTransformOriginUnit() => Watchers.Tell(static actor => actor.Hud_ShowHpBarFromTransformOriginUnit(), view);

    public void Hud_FadeInOut(float duration, bool isFadeIn) =>
        Watchers.Tell(static (actor, duration, isFadeIn) => actor.Hud_FadeInOut(duration, isFadeIn), view, duration, isFadeIn);

    public void Material_SetLock_SignalMaterial(bool isLock) =>
        Watchers.Tell(static (actor, isLock) => actor.Material_SetLock_SignalMaterial(isLock), view, isLock);

    public void Material_SetAlpha(float alpha) => Watchers.Tell(static (actor, alpha) => actor.Material_SetAlpha(alpha), view, alpha);

    /// <summary>
    /// Both times are floats, so the compiler wouldn't notice if they were swapped. Keep the same
    /// order in the lambda's parameters, in its call and in the arguments after `view`.
    /// </summary>
    public void Material_SetAlpha_WhenSummon(float readyTime, float doingTime) =>
        Watchers.Tell(
            static (actor, readyTime, doingTime) => actor.Material_SetAlpha_WhenSummon(readyTime, doingTime),
            view,
            readyTime,
            doingTime
        );

    public void Material_CharacterPreview(float alpha) =>
        Watchers.Tell(static (actor, alpha) => actor.Material_CharacterPreview(alpha), view, alpha);

    /// <summary>
    /// The arguments after `view` are matched to the lambda's parameters by position, so a new
    /// argument must be added at the same place in both lists.
    /// </summary>
    public void OnSignalCustom(SignalCustom sig, bool _isEndFrame, enumSignalControllerType _controllerType) =>
        Watchers.Tell(
            static (actor, sig, _isEndFrame, _controllerType) => actor.OnSignalCustom(sig, _isEndFrame, _controllerType),
            view,
            sig,
            _isEndFrame,
            _controllerType
        );
}
