using System.Collections.Generic;

namespace K.Logic;

// Transformations. Each form of a unit is a Unit of its own. SwitchUnit puts one of them in the place of the other.
public partial class UnitManager
{
    /// <summary>A unit that another unit has transformed for a limited time.</summary>
    public sealed class TransformByOtherUnitInfo
    {
        public required Unit originUnit;
        public required Unit transformedUnit;

        /// <summary>Lasting buffs of <see cref="originUnit"/>. They have no effect while it is transformed.</summary>
        public required List<BuffState> lastingBuffs;
        public float remainDuration;
    }

    private readonly List<Unit> transformByOtherUnitListPreload = [];
    private readonly List<TransformByOtherUnitInfo> transformedByOtherUnitInfoList = [];

    /// <summary>Puts the new unit in the place of the old one, in the unit list and on the field.</summary>
    public void SwitchUnit(
        Unit? _newUnit,
        Unit? _oldUnit,
        bool bIsTransferBuff,
        bool bOldUnitResetCoolTime,
        UnitSkill.CoolTimeResetType _coolTimeResetType
    )
    {
        if (_newUnit == null || _oldUnit == null)
            return;

        _oldUnit.BreakOffFlight();
        _oldUnit.ClearCanNotMoveUnitTakingPathNode();
        _oldUnit.ClearPathNodeByMassWhenSkillUsing();
        _oldUnit.CancelSearchPath();

        if (bIsTransferBuff)
            SwitchBuffCtrl(_newUnit, _oldUnit);
        else
        {
            // Some callers then give the new unit the maximum hit points of the old one. Temporary increases don't count, so they are
            // removed first.
            _oldUnit.BuffCtrl.RemoveBuffWithCompareFunc(static buff => buff is { AbilityType: enumAbility.HP_INCREASE, RemainTime: > 0f });
            _oldUnit.Status.Update_MaxHP();
            _oldUnit.BuffCtrl.ClearAllBuff();
        }
        if (bOldUnitResetCoolTime)
            _oldUnit.SkillCtrl.ResetCoolTime(_coolTimeResetType);

        _newUnit.Status.TakeOverDamage(_oldUnit.Status);
        _newUnit.IsLifeKnown |= _oldUnit.IsLifeKnown;
        _oldUnit.StandIn = _newUnit;
        _newUnit.StandIn = null;
        LoseTargets(_newUnit, _oldUnit);
        SwitchView(_newUnit, _oldUnit);

        _newUnit.LocalRotation = _newUnit.UnitProp.IsRotateMuzzle() ? UtilExtension.GetBaseRotate(_oldUnit.Team) : _oldUnit.LocalRotation;
        _oldUnit.SetEnableRVO(false);
        _newUnit.SetEnableRVO(true);
        _newUnit.RequestSetPosition(PlaceFor(_newUnit, _oldUnit.Position), false);
        _newUnit.UpdateTransformToActor();

        if ((_newUnit.IsHerald || _oldUnit.IsHerald) && _oldUnit.OwnerUserId != -1)
        {
            SwitchHerald(_newUnit, _oldUnit);
            OnEvent_UnitTransform(_oldUnit, _newUnit);
        }

        int slot = unitList.IndexOf(_oldUnit);
        if (slot >= 0)
            unitList[slot] = _newUnit;
    }

    public void SwitchBuffCtrl(Unit _newUnit, Unit _oldUnit)
    {
        _oldUnit.BuffCtrl.ClearAllBuffEffects();
        _newUnit.SwitchBuff(_oldUnit.BuffCtrl);
    }

    /// <summary>
    /// Transforms a unit for <paramref name="duration"/> seconds. If the transformed unit dies before that, the original one doesn't
    /// return.
    /// </summary>
    public void TransformUnitToUnitByOtherUnit(Unit? instigator, Unit? targetUnit, int transformToUnitID, float duration)
    {
        if (instigator == null || targetUnit == null || targetUnit.IsDead)
            return;

        // If the unit is transformed already, it still returns to its first form.
        TransformByOtherUnitInfo? running = transformedByOtherUnitInfoList.Find(info =>
            info.originUnit == targetUnit || info.transformedUnit == targetUnit
        );
        // A unit that is still being created is not in the list yet and can't be replaced.
        if (running == null && !unitList.Contains(targetUnit))
            return;
        Unit? body = CreateTransformUnit(targetUnit, running?.originUnit ?? targetUnit, transformToUnitID);
        if (body == null)
            return;

        if (running != null)
        {
            TransformUnitByOtherUnit(body, running.transformedUnit);
            LeaveForGood(running.transformedUnit);
            running.transformedUnit = body;
            running.remainDuration = duration;
        }
        else
        {
            List<BuffState> lastingBuffs = targetUnit.BuffCtrl.CopyLastingBuffs();
            TransformUnitByOtherUnit(body, targetUnit);
            transformedByOtherUnitInfoList.Add(
                new TransformByOtherUnitInfo
                {
                    originUnit = targetUnit,
                    transformedUnit = body,
                    lastingBuffs = lastingBuffs,
                    remainDuration = duration,
                }
            );
        }
    }

    public void TransformUnitByOtherUnit(Unit transformedUnit, Unit originalUnit)
    {
        transformedUnit.Fsm.ClearState();
        SwitchUnit(transformedUnit, originalUnit, false, false, UnitSkill.CoolTimeResetType.First_CoolTime);
        transformedUnit.Status.SetHP(originalUnit.Status.Hp, originalUnit.Status.MaxHp);
        transformedUnit.SetReadyState(true);
        transformedUnit.OnLifeChanged(true);
    }

    public void RestoreTransformUnitByOtherUnit(Unit originalUnit, Unit transformedUnit)
    {
        originalUnit.Fsm.ClearState();
        SwitchUnit(originalUnit, transformedUnit, false, false, UnitSkill.CoolTimeResetType.First_CoolTime);
        originalUnit.Status.SetHP(transformedUnit.Status.Hp, transformedUnit.Status.MaxHp);
        originalUnit.TakePlaceNodeByCanNotMoveUnit();
        originalUnit.ShowActor(true);
        originalUnit.AniCtrl.PlayAction(enumUnitAni.Idle, null, null, true);
        originalUnit.TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
        originalUnit.View?.Hud_ShowHudRoot(true);
        originalUnit.OnLifeChanged(true);
        LeaveForGood(transformedUnit);
    }

    public void RestoreTransformUnitToUnitByOtherUnit(Unit originTargetUnit)
    {
        int index = transformedByOtherUnitInfoList.FindIndex(info => info.originUnit == originTargetUnit);
        if (index < 0)
            return;

        // Remove the entry first, because the restored unit may be transformed again at once.
        TransformByOtherUnitInfo info = transformedByOtherUnitInfoList[index];
        transformedByOtherUnitInfoList.RemoveAt(index);
        RestoreTransformUnitByOtherUnit(info.originUnit, info.transformedUnit);
        info.originUnit.ResumeBuffs(info.lastingBuffs);
    }

    public void LateUpdateTransformByOtherUnit(float deltaTime)
    {
        for (int i = 0; i < transformedByOtherUnitInfoList.Count; )
        {
            TransformByOtherUnitInfo info = transformedByOtherUnitInfoList[i];
            info.remainDuration -= deltaTime;
            if (info.transformedUnit.IsDead)
            {
                Reset_IsSwitchedHRToNormalUnit(info);
                transformedByOtherUnitInfoList.RemoveAt(i);
                info.originUnit.KillBothDieUnits(info.lastingBuffs.Find(static buff => buff.AbilityType == enumAbility.BOTH_DIE));
                LeaveForGood(info.originUnit);
            }
            else if (info.remainDuration < 0f)
            {
                RestoreTransformUnitToUnitByOtherUnit(info.originUnit);
            }
            else
            {
                i++;
            }
        }
    }

    public void CheckAndRemoveTransformByOtherUnitInfo(Unit removeOriginUnit)
    {
        int index = transformedByOtherUnitInfoList.FindIndex(info => info.originUnit == removeOriginUnit);
        if (index < 0)
            return;

        LogicMain.DebugLog_.LogErrorFormat(
            "[E] Frame {0}: unit {2} of {1} is removed while it is transformed.",
            gameMain_.Simulator_.CurrentFrameCount,
            removeOriginUnit.Team,
            removeOriginUnit.EntityId
        );
        transformedByOtherUnitInfoList.RemoveAt(index);
    }

    public void Reset_IsSwitchedHRToNormalUnit(TransformByOtherUnitInfo info)
    {
        if (info.originUnit.IsHerald && gameMain_.UserManager_.FindUser(info.originUnit.OwnerUserId) is { } owner)
            owner.IsSwitchedHRToNormalUnit = false;
    }

    /// <summary>Creates a unit that is never put on the field, so that its files are loaded before the first transformation.</summary>
    public void AddPreloadTransformByOtherUnitList(Unit instigator, UnitProperty? transformUnitProp)
    {
        if (transformUnitProp == null)
            return;

        if (Unit.isExistAbility(transformUnitProp, enumAbility.TRANSFORM))
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] Frame {0}: other units can't be transformed into unit {1}, because it transforms itself.",
                gameMain_.Simulator_.CurrentFrameCount,
                transformUnitProp.UNIT_ID
            );
            return;
        }

        Unit? body = CreateUnit_Internal(
            new UnitCreateParam
            {
                team = instigator.Team,
                unitProp = transformUnitProp,
                lifeTime = 0,
                summonStyle = enumUnitSummonStyle.Manual_ReadyState | enumUnitSummonStyle.Manual_AddToUnitList,
                level = 1,
                transformUnit = true,
                isSacrificeHud = false,
            }
        );
        if (body is not null)
            transformByOtherUnitListPreload.Add(body);
    }

    /// <summary>
    /// Destroys a unit that is not in the unit list. This releases its place in collision avoidance, its event handlers and its view.
    /// </summary>
    private static void LeaveForGood(Unit unit)
    {
        if (!unit.IsDestroyed)
            unit.DestoryUnit(true);
    }

    private void DestroyBodiesOffTheField()
    {
        for (int i = 0; i < transformedByOtherUnitInfoList.Count; i++)
            LeaveForGood(transformedByOtherUnitInfoList[i].originUnit);
        for (int i = 0; i < transformByOtherUnitListPreload.Count; i++)
            LeaveForGood(transformByOtherUnitListPreload[i]);
        // If a destroyed unit can transform itself, its other form was put on this list.
        for (int i = 0; i < destroyUnitList.Count; i++)
            LeaveForGood(destroyUnitList[i]);
        transformedByOtherUnitInfoList.Clear();
        transformByOtherUnitListPreload.Clear();
    }

    /// <summary>
    /// Finds the position for a unit that replaces another one. The replaced unit may have flown to a place where the new one can't stand.
    /// </summary>
    private Vector3 PlaceFor(Unit unit, Vector3 position)
    {
        NodeContainor grid = gameMain_.NodeContainor_;
        if (!unit.canMoveUnit || !unit.IsGroundMoveType() || grid.FindClosestNode(position).walkable)
            return position;
        return grid.FindClosestNode_withInRadius_n_CloseNode(position, position, grid.nodeSize)?.position ?? position;
    }

    private static void SwitchView(Unit newUnit, Unit oldUnit)
    {
        oldUnit.ShowActor(false);
        if (oldUnit.View is not { } oldActor)
            return;

        if (newUnit.View is { } newActor && oldActor.Hud_IsShowHpBar())
            newActor.Hud_ShowHpBarFromTransformOriginUnit();
        oldActor.Hud_ShowHudRoot(false);
    }

    private void LoseTargets(Unit newUnit, Unit oldUnit)
    {
        newUnit.ClearTarget();
        oldUnit.ClearTarget();
        for (int i = 0; i < unitList.Count; i++)
        {
            if (!unitList[i].IsDead && unitList[i].TargetEntityId == oldUnit.EntityId)
                unitList[i].ClearTarget();
        }
    }

    private void SwitchHerald(Unit newUnit, Unit oldUnit)
    {
        if (gameMain_.UserManager_.FindUser(oldUnit.OwnerUserId) is not { } owner)
            return;

        owner.HrUnit = newUnit.IsValidHRUnit ? newUnit : null;
        owner.IsSwitchedHRToNormalUnit = !newUnit.IsValidHRUnit;
        gameMain_.SpawnArea_?.RefreshArea(newUnit.Team, false);
        gameMain_.SpawnArea_?.RefreshArea(enumTeam.Neutral, true);
    }
}
