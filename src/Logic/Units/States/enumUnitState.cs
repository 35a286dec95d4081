namespace K.Logic;

/// <summary>The states into which <see cref="UnitFSM"/> can put a unit.</summary>
public enum enumUnitState
{
    /// <summary>
    /// A request for this state makes the unit stand still, see <see cref="UnitState_Idle"/>. Its current state is then
    /// <see cref="Default"/>. <see cref="UnitFSM.GetCurrentStateEnum"/> returns None only while the unit has no state at all.
    /// </summary>
    None = 0,
    Ready = 1,
    WaitReadyEndAfterGlobalDelay = 2,
    Default = 3,
    Die = 4,
    UseSkill = 5,
    MoveToTarget = 6,
    Leap = 7,
    KnockBack = 8,
    Stun = 9,
    DieAndRevive = 10,
    Pull = 11,
    WaitSkillCoolTime = 12,
    Teleport = 13,
    TimeOver = 14,
    Rush = 15,
}
