namespace K.Logic;

/// <summary>Events of a Herald that are reported to the players' cards (<see cref="GameCardDataManager"/>).</summary>
public enum enumHrUnitEventType
{
    None = 0,
    CreateDone = 1,
    Damaged = 2,
    UseSkill = 3,
    Die = 4,
    Remove = 5,
    Transform = 6,
}
