/*
 * Hides a unit for a set time and puts it back at a destination that was chosen before the state
 * began. Prepare turns the unit's position into map squares, and Init uses these to work out the
 * destination, the time away and the effect track. Init must run before the state begins, because
 * BeginState sets none of the three. DoingState counts the time and then calls Complete, which
 * places and shows the unit. EndState makes the same call if isAway is still set, so the two share
 * that flag to place the unit once per teleport.
 */
using System.Collections.Generic;

namespace K.Logic;

/// <summary>The unit disappears, can't be attacked for a while, and appears at another position.</summary>
public sealed class UnitState_Teleport : UnitFsmStateBase
{
    private enum Place
    {
        OnMap = 1,
        Sideways = 2,
        Along = 3,
        MainTower = 4,
    }

    private Vector3 desiredPos = Vector3.zero;
    private float durationTime;
    private bool isAway;
    private string showingEffectSignalTrackName = "";

    public override enumUnitState stateEnum => enumUnitState.Teleport;

    /// <summary>
    /// The chain stops at the first null, so the conversion runs only when all three arguments are
    /// present. The two outputs are a square of the map only if the result is true; with a null
    /// argument both stay 0.
    /// </summary>
    public static bool Prepare(Unit? unit, AbilityProperty? abilProp, AbilityParameter? abilParam, out int mapNodeX, out int mapNodeZ)
    {
        mapNodeX = 0;
        mapNodeZ = 0;
        return unit != null
            && abilProp != null
            && abilParam != null
            && unit.GameMain_.NodeContainor_.ConvertToNodeXY(unit.Position, out mapNodeX, out mapNodeZ);
    }

    public void Init(Unit unit, AbilityProperty abilProp, AbilityParameter abilParam, int mapNodeX, int mapNodeZ)
    {
        // The parameter counts in thousandths: 1500 gives 1.5. The divisor is a float, so the
        // fraction is kept.
        durationTime = abilParam.duration / 1000f;
        showingEffectSignalTrackName = abilProp.ABILITY_MOTION_ID;

        NodeContainor nodes = unit.GameMain_.NodeContainor_;
        Vector3 position = unit.Position;
        float x = abilParam.value2;
        float z = abilParam.value3;
        switch ((Place)abilParam.value1)
        {
            case Place.OnMap:
                desiredPos = new Vector3(x, 0f, z);
                break;
            case Place.Sideways:
                // The unit jumps towards the other half of the map. With a width of 20 the middle
                // is 10, so a positive x is subtracted at square 11 and added at square 10.
                desiredPos = new Vector3(nodes.width / 2 < mapNodeX ? position.x - x : position.x + x, position.y, position.z);
                break;
            case Place.Along:
                // The same rule along z, measured against half the depth.
                desiredPos = new Vector3(position.x, position.y, nodes.depth / 2 < mapNodeZ ? position.z - z : position.z + z);
                break;
            case Place.MainTower:
                if (FindMainTower(unit) is { } tower)
                {
                    Vector3 offset = new(x, 0f, z);
                    // The offset is turned around for a tower on the other side. With the offset
                    // (2, 0, 3), a tower at z -10 gives z -7 and x + 2, and a tower at z 10 gives
                    // z 7 and x - 2.
                    desiredPos = tower.Position.z < 0f ? tower.Position + offset : tower.Position - offset;
                }
                break;
        }
    }

    private static Unit? FindMainTower(Unit unit)
    {
        // Other teams get no list, so the loop doesn't run and the result is null.
        List<Unit>? towers = unit.Team is enumTeam.Blue or enumTeam.Red
            ? unit.GameMain_.UnitManager_.GetDefeatWhenDestroyUnit(unit.Team)
            : null;
        for (int i = 0; towers != null && i < towers.Count; i++)
        {
            if (towers[i].UnitProp.IsMainGuardian())
                return towers[i];
        }
        return null;
    }

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        isAway = true;
        unit.ClearCanNotMoveUnitTakingPathNode();
        unit.SetEnableRVO(false);
        unit.ShowActor(false);
        unit.View?.Hud_ShowHudRoot(false);
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        if (stateDoingTime < durationTime)
            return;
        // Complete comes first, so that the unit is back on the map before its next skill or state
        // is chosen.
        Complete(unit);
        unit.TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
        // The unit must not stay in this state, because its buffs would never end there.
        if (unit.Fsm.NewState == null)
            unit.Fsm.TransitionState(enumUnitState.None, false);
    }

    /// <summary>If another state interrupts the teleport, the unit appears at its destination at once, unless it is dead.</summary>
    public override void EndState(Unit unit)
    {
        if (isAway)
            Complete(unit);
    }

    private void Complete(Unit unit)
    {
        // Cleared even for a dead unit, so EndState doesn't call this method again. The dead unit
        // then stays hidden and isn't moved.
        isAway = false;
        if (unit.IsDead)
            return;

        unit.SetEnableRVO(true);
        Vector3 destination = desiredPos;
        // The line of sight is asked for only if the desired place is blocked or invalid. If the
        // view to it is open, the desired place is kept in spite of that; otherwise the last point
        // before the obstacle is used.
        if (
            unit.GameMain_.NodeContainor_.IsRvoObstacle_OR_InvalidPos(desiredPos)
            && !unit.QueryVisibilityFromMyPosition(desiredPos, out Vector3 beforeObstacle)
        )
        {
            destination = beforeObstacle;
        }
        // The edge of the map is no obstacle, so the destination can lie outside. Take the closest square of the map then.
        if (!unit.GameMain_.NodeContainor_.ConvertToNodeXY(destination, out _, out _))
            destination = unit.GameMain_.NodeContainor_.FindClosestNode(destination).position;
        unit.RequestSetPosition(destination, false);
        unit.Land();
        unit.TakePlaceNodeByCanNotMoveUnit();

        unit.ShowActor(true);
        unit.AniCtrl.PlayAction(enumUnitAni.Idle, null, null, true);
        unit.AniCtrl.PlayTrackCommonEvent(showingEffectSignalTrackName);
        unit.View?.Hud_ShowHudRoot(true);
    }
}
