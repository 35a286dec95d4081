namespace RuneClash.Battle;

// Shows what happens to the unit.
public sealed partial class UnitActor
{
    private const string SpeechBubble = "ui/TutorialBubbleSpeech";

    /// <summary>
    /// True while `GameSimulator.Play` runs the past frames of a battle that is already under way. <see cref="OnHitDamge"/> then only
    /// updates the bar and the model, because these hits are long over.
    /// </summary>
    private bool IsCatchingUp => Unit_ is { GameMain_.Simulator_.DoingSkipAhead: true };

    public void OnHitDamge()
    {
        if (IsCatchingUp)
        {
            Hud?.OnUpdateHUD(Unit_, true);
            CheckWear();
            return;
        }
        hitScaleTick = 0;
        hitScale = Vec3.One;
        stance?.Flinch();
        MaterialCtrl.OnHitDamge();
        Hud?.OnDamage(Unit_, false);
        CheckWear();
    }

    public void OnHealDamge()
    {
        MaterialCtrl.OnHealDamge();
        Hud?.OnHeal(Unit_, false);
    }

    /// <param name="immediately">True only updates the gauges. False also shows a hit on the barrier.</param>
    public void OnUpdateHUD(bool immediately)
    {
        Hud?.OnUpdateHUD(Unit_, immediately);
        if (!immediately && bInit && Unit_ is { } unit)
            StrikeBarrier(unit);
    }

    public void OnApplyCardHUD(UnitCardData cardData) => Hud?.OnOwnerApplyCard(cardData);

    /// <summary>
    /// Shows the bar of a Herald or a tower, except in card previews. The bars of other units stay hidden until they have something to
    /// show, for example lost hit points.
    /// </summary>
    public void ReadyToHud()
    {
        if (Hud == null || Unit_ == null)
            return;
        Hud.ShowRoot(true);
        Hud.ShowHpBar(Hud.bShowHPBarFromTransformOriginUnit || Unit_.IsLifeKnown);
        Hud.SetBarrier(Unit_.Status.Barrier, Unit_.Status.MaxBarrier, true);
        Hud.ShowScrifice(true);
        bool isPreview = Unit_.GameMain_.IsCharPreview;
        if (!isPreview && Unit_.UnitProp.UNIT_TYPE is enumUnitType.HERALD or enumUnitType.TOWER)
            Hud.ShowHpBar(true);
        else if (Hud.isShowHpBar() && Unit_.GameMain_.UserManager_.BottomUser is { } bottom && Unit_.OwnerUserId == bottom.UserId)
            Hud.ShowHpBar(true);
    }

    public void Hud_UpdateWithUnit() => Hud?.UpdateWithUnit(Unit_);

    public void Hud_PlayHrSkillReadyTimer()
    {
        Hud?.PlayHrSkillReadyTimer(GameConfig.Instance.UnitCreateDelayMs);
        Unit_?.AniCtrl.PlayTrackCommonEvent(DB.Instance.ConfigData.HR_SKILL_USE_RESERVE_COMMON_ACTION_NAME);
    }

    public void Hud_StopHrSkilReadyTimer()
    {
        Hud?.StopHrSkilReadyTimer();
        Unit_?.AniCtrl.StopTrackCommonEvent(DB.Instance.ConfigData.HR_SKILL_USE_RESERVE_COMMON_ACTION_NAME);
    }

    public void DestroyHud()
    {
        if (Hud is not { } hud)
            return;
        Hud = null;
        if (!hud.IsAlive())
            return;
        hud.OnOwnerDie();
        GameObjectPool.Return(hud.Obj);
    }

    public void OnStateReady()
    {
        // a unit that was killed while it arrived becomes ready at its death
        if (Unit_ is { IsDead: false })
            ReadyToHud();
    }

    public void OnStateDie(bool willRevive)
    {
        Hud?.ShowHudRoot(false);
        SkillGuide_?.HideAll_withoutLifetime();
        if (Unit_ is not { } unit)
            return;
        SceneGame.Instance?.inGameUI?.RemoveTargetCircle(unit);
        if (!willRevive)
            sideMark.Show(false);
        if (!willRevive && ruinPrefab.IsAlive())
            CallLater(LeaveRuin, RuinDelay);
        if (unit.UnitProp.UNIT_TYPE != enumUnitType.HERALD)
            return;
        if (!willRevive)
            UnitBottomIndicator.Instance?.Detach_HrFx(this, IsAlly);
    }

    public void OnStateRevived()
    {
        Hud?.ShowHudRoot(true);
        MaterialCtrl.SetReviveMaterial();
        MaterialCtrl.SetLock_SignalMaterial(false);
    }

    /// <summary>Called when the unit is removed. Returns this view to the pool.</summary>
    public void DestoryUnit()
    {
        SkillGuide_?.HideAll_withoutLifetime();
        DestroyUnitLineRenderer();
        DestroyHud();
        MaterialCtrl.StopAll();
        EffectCtrl.StopAllEffect();
        RevertToScale();
        SoundCtrl.Stop();
        if (Unit_ is { } unit && unit.UnitProp.IsRotateMuzzle() && muzzleTransform.OrNone() is { } muzzle && muzzle != Transform)
            muzzle.Rotation = originMuzzleTransformRotation;
        bInit = false;
        room?.Leave();
        GameObjectPool.Return(Obj);
    }

    public void ReturnEffect(string aniName)
    {
        ReturnUnitLineRenderer();
        EffectCtrl.Stop(aniName);
    }

    public void Attach_HrBottmFx()
    {
        if (Unit_?.UnitProp.UNIT_TYPE == enumUnitType.HERALD)
            UnitBottomIndicator.Instance?.Attach_HrFx(this, IsAlly);
    }

    public void ShowSkillRange(bool isVisible) => SkillGuide_?.ShowSkillRange(isVisible);

    public void ShowAbilityRange(SkillProperty skillProp)
    {
        if (SkillGuide_ == null || Unit_ == null || DB.Instance.FindAbilityProperty(skillProp.GetGuideAbilityId()) is not { } ability)
            return;
        float hideDelay = skillProp.IsAuraSkillType() ? skillProp.AURA_DURATION * 0.001f : 0;
        SkillGuideManager.Instance?.ShowAbilityRange(
            Unit_,
            skillProp.SKILL_ID,
            ability.APPLY_SHAPE,
            ability.APPLY_RADIUS,
            ability.APPLY_PIVOTZ,
            hideDelay,
            IsAlly ? enumTargetFaction.ALLY : enumTargetFaction.ENEMY
        );
    }

    public void HideAbilityRange(SkillProperty skillProp, float delay)
    {
        if (SkillGuide_ != null && Unit_ != null)
            SkillGuideManager.Instance?.HideAbilityRange(Unit_.EntityId, skillProp.SKILL_ID, delay);
    }

    public void OnUseSkillCard(UnitSkill unitSkill)
    {
        SkillGuide_?.ShowSkillRange(false);
        SkillGuide_?.Disable_GuideHighLight();
    }

    /// <summary>Plays the sounds of a skill that acts at once. Such a skill plays no animation that would trigger them.</summary>
    public void SoundSkill(SkillProperty skill)
    {
        if (Unit_ is not { } unit || IsCatchingUp)
            return;
        UnitAnimationTrack? track = LogicMain.SignalTrackMgr.Find(unit.UnitId, unit.UnitProp.MODEL)?.GetTrack(skill.MOTION_ID);
        foreach (SignalBase signal in track?.signalList ?? [])
            SoundCtrl.OnSignal(signal, true);
    }

    public void SetHighLight() => MaterialCtrl.OnInRangeFromPreviewDragCard();

    public void Material_SetLock_SignalMaterial(bool isLocked) => MaterialCtrl.SetLock_SignalMaterial(isLocked);

    /// <summary>
    /// Makes a unit with the ability `HIDING` translucent after a short delay. Without the delay it would flicker if an attack made it
    /// visible again in the next frame.
    /// </summary>
    public void Veil() => veilTick = VeilDelay;

    private void UpdateVeil(float seconds)
    {
        if (veilTick <= 0)
            return;
        veilTick -= seconds;
        if (veilTick <= 0)
            MaterialCtrl.SetAlpha(GetAlpha());
    }

    public float GetAlpha() => Unit_?.BuffCtrl.IsActiveBuff(enumAbility.HIDING) == true ? MainSystem.ConfigColor.hiddenAlpha : 1;

    public void ShowSpeechBubble(string key)
    {
        if (GameObjectPool.Borrow(PoolType.BubbleSpeech, SpeechBubble, true) is not { } bubble)
            return;
        bubble.Transform.SetParent(HUDRoot.go?.Transform, keepPlace: false);
        // otherwise the bubble is on the layer of the board, which the camera of the UI doesn't draw
        bubble.SetLayerDeep(HUDRoot.go?.Layer ?? bubble.Layer);
        // restart the animation of the bubble
        bubble.SetActive(false);
        bubble.SetActive(true);
        bubble.Get<TutorialBubbleSpeech>()?.SetData(Transform, key, 0);
    }

    /// <summary>
    /// Shows the effects of the unit's conditions again, for example that it burns. They ended when the unit was hidden.
    /// </summary>
    private void ShowConditions() =>
        Unit_?.BuffCtrl.Callback_ActiveBuff(buff =>
        {
            UnitAnimationTrackTable? shared = LogicMain.SignalTrackMgr.Find(SignalAnimaitonTrackManager.CommonTrackTableId, "");
            foreach (SignalBase signal in shared?.GetTrack(buff.AbilityProp.ABILITY_MOTION_ID)?.signalList ?? [])
                if (signal is SignalEffect && !EffectCtrl.Plays(signal.aniName))
                    EffectCtrl.OnSignal(signal, speed: 1, play: true, maxLifeTime: 0);
        });

    /// <summary>
    /// Shows the ranges of the unit's running auras on the ground, if their skills have a `GUIDE_USEGUIDE_ABILITY_ID`. Each range is hidden
    /// when its aura ends.
    /// </summary>
    private void ShowAuras()
    {
        if (Unit_ is not { IsDead: false } unit)
            return;
        foreach (AuraState aura in unit.AuraCtrl.AuraStateList.DistinctBy(static aura => aura.dataSkillProp))
        {
            ShowAbilityRange(aura.dataSkillProp);
            if (SkillGuideManager.Instance?.GetActiveGuide(unit.EntityId, aura.dataSkillProp.SKILL_ID) is { hideDelayTime: > 0 } guide)
                guide.hideDelayTime = aura.deltaDuration;
        }
    }
}
