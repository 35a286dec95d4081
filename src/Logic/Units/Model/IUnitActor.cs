/*
 * Lets a unit's logic drive its display without knowing how it is drawn. Unit calls these methods
 * through a nullable View, so a battle without a view skips them and goes on. Calls for damage,
 * death and revival come after the logic has chosen the outcome, and the view only has to show it.
 */
using System;

namespace K.Logic;

/// <summary>
/// The view of a unit, which shows it on the screen. The simulation reports changes to it. Battles also run without views, so no rule may
/// depend on a value that a view returns.
/// </summary>
public interface IUnitActor
{
    Unit GetUnit();

    void LoadActor(Unit unit, bool isPreview);

    void ChangeUpScaleRatio(float ratio);

    void ChangeDownScaleRatio(float ratio);

    /// <summary>
    /// The callback can come back null, so check it before calling it.
    /// </summary>
    void AttachLineRenderer(
        string startNode,
        Unit targetUnit,
        string endNode,
        float width,
        out Action? returnCallback,
        Vector3 ownerOffset,
        Vector3 targetOffset,
        bool isReverse,
        bool checkHaveToUse
    );

    void OnSignal_Clear_LineRenderer();

    void ReturnEffect(string aniName);

    void DestoryUnit();

    /// <summary>
    /// Called when the collected damage and healing add up to more than 0, not for each hit: 100
    /// damage and 30 healing give one call.
    /// </summary>
    void OnHitDamge();

    /// <summary>
    /// Called instead of OnHitDamge when that total is below 0.
    /// </summary>
    void OnHealDamge();

    void OnUpdateHUD(bool immediatly);

    void OnApplyCardHUD(UnitCardData cardData);

    void SetVisibleUnit(bool visible);

    void SetVisibleUnitShadow(bool visible);

    void SyncAttachedFx();

    void ShowSkillRange(bool visible);

    void ShowAbilityRange(SkillProperty skillProp);

    void UpdateTransformToActor();

    void UpdateTransformToGantryActorFromLogicActor(float deltaTime);

    void OnStateReady();

    /// <summary>
    /// True if a REVIVE buff is active at death; the unit then skips DefaultOnDieProcess.
    /// </summary>
    void OnStateDie(bool willRevive);

    /// <summary>
    /// Comes as the unit begins to rise; ReviveImmediately restores its hit points separately and
    /// then calls Hud_UpdateWithUnit.
    /// </summary>
    void OnStateRevived();

    void OnStateCorpse();

    void OnEnded_ReadyAndOnCreateSkill();

    void SetAbility_Hide(bool isHide);

    void ShowActor(bool isVisible);

    void ReadyToHud();

    void SetHighLight();

    void OnUseSkillCard(UnitSkill unitSkill);

    void Hud_ShowHudRoot(bool isVisible);

    void Hud_Update_HpGaugeSplit(int maxHp);

    void Hud_UpdateWithUnit();

    void Hud_StopHrSkilReadyTimer();

    void Hud_PlayHrSkillReadyTimer();

    void Hud_ShowHpBar(bool isVisible);

    void Hud_ShowHpBarFromTransformOriginUnit();

    bool Hud_IsShowHpBar();

    void Hud_FadeInOut(float duration, bool isFadeIn);

    void Material_SetLock_SignalMaterial(bool isLock);

    void Material_SetAlpha(float alpha);

    void Material_SetAlpha_WhenSummon(float readyTime, float doingTime);

    void Material_CharacterPreview(float alpha);

    void OnSignalCustom(SignalCustom sig, bool _isEndFrame, enumSignalControllerType _controllerType);
}
