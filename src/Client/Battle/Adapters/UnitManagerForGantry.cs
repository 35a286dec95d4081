using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// Gives units a view, the <see cref="UnitActor"/>. For played cards with a SUMMON_TIME it shows a timer until their units appear. It also
/// counts how often each card was played.
/// </summary>
public sealed class UnitManagerForGantry : UnitManager
{
    /// <summary>
    /// Units that were created without a view, for example while past frames of the battle ran at once after a reconnect.
    /// </summary>
    private readonly List<Unit> unseen = [];

    public void SetVisible_UnitHudAll(bool isVisible)
    {
        for (int i = 0; i < unitList.Count; i++)
            unitList[i].Actor?.Hud_ShowHudRoot(isVisible);
    }

    public override void LoadAliveActors()
    {
        Unit? fallen = FallenGuardianToShow();
        for (int i = 0; i < unitList.Count; i++)
        {
            Unit unit = unitList[i];
            bool rises = unit.IsDead && unit.Fsm.CurState is UnitState_DieAndRevive;
            bool isShown = !unit.IsDead || rises || IsRuinToShow(unit, fallen);
            if (unit.Actor != null || !isShown)
                continue;
            LoadLate(unit);
            unit.ShowActor(true);
            if (rises)
                unit.Actor?.Hud_ShowHudRoot(false);
            unit.SyncAnimation();
            // As in the battle, the effect of an ability begins before the ability scales the unit. An effect keeps the scale that the unit
            // has when the effect begins.
            unit.BuffCtrl.Callback_ActiveBuff(buff =>
            {
                unit.LoadAbilityEffect(buff);
                if (buff.AbilityType == enumAbility.SCALE_MODEL)
                    unit.Actor?.ChangeUpScaleRatio(AbilityExtention.ConvertFullRatio(buff.Param1));
            });
            unit.SyncAttachedFx();
        }

        // A unit that can transform has a `Unit` for each form, and unitList contains only the current one. The others get their views
        // here.
        foreach (Unit unit in unseen)
        {
            if (unit.Actor != null || unit.IsDestroyed || unitList.Contains(unit))
                continue;
            LoadLate(unit);
            unit.ShowActor(false);
            unit.Actor?.Hud_ShowHudRoot(false);
        }
        unseen.Clear();
        LeaveOldRuins(enumTeam.Blue);
        LeaveOldRuins(enumTeam.Red);
    }

    public override void CreateUnitWithGamePacketAndUser(GamePacket data, GameUser? user)
    {
        base.CreateUnitWithGamePacketAndUser(data, user);
        if (user == null)
            return;
        UnitCardData? card = GetUnitCardData(data, user, true);
        float summonTime = card?.CardProp?.SUMMON_TIME ?? 0;
        if (summonTime > 0)
            UnitSummonTimerManager.Instance?.ShowTimer(user.isBottomUser(), summonTime, data.float1, data.float2, 1);

        K.Vector3 place = new(data.float1, GameConfig.Instance.GroundY, data.float2);
        if (SceneGame.Instance is not { } scene)
            return;
        scene.GetGameCardMgr(user.Team)?.Obj.Get<GamePreviewManager>()?.OnCreatedPreviewUnit(user, data);
        if (!gameMain_.IsGameOver && !gameMain_.Simulator_.DoingSkipAhead)
            SummonNotificationManager.Instance?.OnSummon(card, place, user.isBottomUser());
        if (card == null || (gameMain_.IsObserve && !GameConfig.Instance.LoadActors))
            return;
        if (user.UserId == gameMain_.GetBottomUser())
            gameMain_.AddMyCardUseCount(card.OriginCardId, 1, data.cachedActuallyCost);
        else
            gameMain_.AddEnemyCardUseCount(card.OriginCardId, 1, data.cachedActuallyCost);
    }

    protected override void LoadAnimationController(Unit unit) => unit.InitControllers(new UnitAnimationControllerForGantry(), false);

    protected override void LoadUnitActor(Unit unit)
    {
        unit.LoadActor<UnitActorForGantry>(false);
        if (unit.Actor == null)
            unseen.Add(unit);
        // the unit fades in while it gets ready
        if (unit.Status.ReadyCoolTime > 0)
            unit.Actor?.Material_SetAlpha(MainSystem.ConfigColor.previewAlpha);
        // Units that come after a SUMMON_TIME fight at once instead of playing this action, but its sound and effect announce them, too.
        else if (unit.Actor != null && unit.CardProp is { SUMMON_TIME: > 0 })
            unit.AniCtrl.PlayTrackAdditiveEvent(enumUnitAni.Summon.ToAniString());
    }

    /// <summary>Gives a unit its view in the middle of the battle.</summary>
    private static void LoadLate(Unit unit)
    {
        unit.LoadActor<UnitActorForGantry>(false);
        unit.UpdateVisibleUnitState();
        if (unit.BuffCtrl.IsActiveBuff(enumAbility.HIDING))
            unit.Actor?.SetAbility_Hide(true);
        if (unit.HasRisen)
            unit.Actor?.OnStateRevived();
        unit.GetActor()?.ShowOldWear();
        // The skill was charged before the unit had a view, so the effect was not visible. Playing it now doesn't change the battle,
        // because the action of a charged skill contains only effects and sounds.
        if (unit.SkillCtrl.Charge is { IsCharged: true } charge)
            charge.PlayEffect(SkillCharge.State.Charged);
    }

    /// <summary>Shows the ruins of towers that fell before the battle was shown.</summary>
    private void LeaveOldRuins(enumTeam team)
    {
        foreach (Unit tower in GetUserHPUnit(team) ?? [])
        {
            if (tower is not { IsDead: true, Actor: null })
                continue;
            tower.LoadActor<UnitActorForGantry>(false);
            tower.GetActor()?.LeaveRuin();
            if (tower.IsDestroyed)
            {
                tower.Actor?.DestoryUnit();
                continue;
            }
            // In the battle the tower is still dying. Hide its view until the tower is removed, because the ruin is already shown.
            tower.ShowActor(false);
            tower.Actor?.Hud_ShowHudRoot(false);
        }
    }

    /// <summary>Returns the tower whose fall has decided the battle in extra time. Otherwise null.</summary>
    private Unit? FallenGuardianToShow()
    {
        if (!gameMain_.IsGameOver || !gameMain_.Rule_.isTimeEvent(enumGameTimeEvent.ExtraTime))
            return null;
        return gameMain_.Rule_.GameResult switch
        {
            enumGameResult.BlueWin => GetLastDestroyedGuardian(enumTeam.Red),
            enumGameResult.RedWin => GetLastDestroyedGuardian(enumTeam.Blue),
            _ => null,
        };
    }

    /// <summary>Whether a dead unit needs a view, because it is a tower whose fall <see cref="DisplayDefeat"/> will show.</summary>
    private static bool IsRuinToShow(Unit unit, Unit? fallen) =>
        unit.UnitProp.UNIT_TYPE == enumUnitType.TOWER
        && (unit.UnitProp.IsMainGuardian() || (unit.UnitProp.IsSubGuardian() && unit == fallen));
}
