namespace K.Logic;

/// <summary>The states in which <see cref="UnitFSM"/> can put a unit.</summary>
public enum enumUnitState
{
    /// <summary>
    /// As a requested state: the unit stands still, see <see cref="UnitState_Idle"/>. Its current state is then <see cref="Default"/>. As
    /// the current state: the unit has none.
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
