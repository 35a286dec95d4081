namespace K.Logic;

// Passes changes on to the unit's view.
public sealed partial class Unit
{
    /// <summary>Creates the unit's view, unless views are switched off.</summary>
    public void LoadActor<T>(bool isPreview)
        where T : IUnitActor, new()
    {
        if (!GameConfig.Instance.LoadActors)
            return;

        T actor = new();
        Actor = actor;
        View!.LoadActor(this, IsPreview);
    }

    /// <summary>
    /// True once the unit's hit points or barrier have changed, or another unit has transformed it. From then on its health bar is shown,
    /// also in views that are created later.
    /// </summary>
    public bool IsLifeKnown { get; internal set; }

    /// <param name="immediately">
    /// If true, the health bar just gets the new values. If false, it shows the change for a moment, and the view plays a hit on the
    /// barrier.
    /// </param>
    internal void OnLifeChanged(bool immediately)
    {
        IsLifeKnown = true;
        View?.OnUpdateHUD(immediately);
    }

    public void ShowActor(bool isVisible) => View?.ShowActor(isVisible);

    public void SyncAttachedFx() => View?.SyncAttachedFx();

    public void SetHighLight() => View?.SetHighLight();

    public override void UpdateTransformToActor() => View?.UpdateTransformToActor();

    public void SetVisibleUnit(bool visible)
    {
        visibleState = visible;
        View?.SetVisibleUnit(visible);
    }

    public void SetVisibleUnitShadow(bool visible)
    {
        shadowVisibleState = visible;
        View?.SetVisibleUnitShadow(visible);
    }

    public void UpdateVisibleUnitState()
    {
        View?.SetVisibleUnit(visibleState);
        View?.SetVisibleUnitShadow(shadowVisibleState);
    }

    /// <summary>Sets the visible animation to the current frame of the unit's action.</summary>
    public void SyncAnimation() => AniCtrl.SyncAnimationBySignalControll();

    /// <summary>Shows the effects of all running buffs again.</summary>
    public void LoadAbilityEffect() => BuffCtrl.Callback_ActiveBuff(LoadAbilityEffect);

    public void LoadAbilityEffect(BuffState buff)
    {
        if (!string.IsNullOrEmpty(buff.AbilityProp.ABILITY_MOTION_ID))
            AniCtrl.PlayTrackCommonEvent(buff.AbilityProp.ABILITY_MOTION_ID);
    }

    public void ForceAnimation(string name)
    {
        if (AniCtrl.SignalController_.HasAction(name))
            AniCtrl.PlayActionWithAniName(name, enumUnitAniCategory.None, onNextFrameWillEnd: null, onEnded: null, blend: true);
        else
            AniCtrl.PlayAction(enumUnitAni.Idle, null, null, true);
    }

    public void OnATCSpeedChanged() => AniCtrl.OnATCSpeedChanged();

    public void OnCurrentActionWillEnd() => Fsm.CurState?.OnCurrentActionWillEnd(this);

    public enumUnitAni GetSummonAni()
    {
        if ((Status.SummonStyle & enumUnitSummonStyle.PlaySummonAni) != 0)
            return enumUnitAni.Summon;
        return UnitProp.UNIT_TYPE is enumUnitType.HERALD or enumUnitType.TOWER or enumUnitType.SPELL
            ? enumUnitAni.Summon
            : enumUnitAni.Idle;
    }

    /// <summary>
    /// Name of the action to play for <paramref name="ani"/>. For an idle unit it can be a numbered variant, if the signal file has any.
    /// </summary>
    public string ChangeAni(enumUnitAni ani)
    {
        if (ani == enumUnitAni.Walk && bForceAni_WalkToDash)
            return enumUnitAni.Dash.ToAniString();

        // Only one player's machine shows a preview, so it must not use up random numbers of the match.
        string name = ani.ToAniString();
        if (ani == enumUnitAni.Idle && !IsPreview && UnitProp is not null && DB.Instance.ConfigData.IsSeriesAction(UnitProp.UNIT_TYPE, ani))
            return AniCtrl.SignalController_.GetSeriesRandomAction(GameMain_, name)?.actionName ?? name;
        return name;
    }
}
