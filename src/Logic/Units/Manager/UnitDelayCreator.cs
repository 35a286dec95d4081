/*
 * Holds the parameters of a unit together with its countdown: UnitManager.DelayedCreateUnits
 * subtracts the time of each frame, creates the unit once 0 or less is left, and then removes the
 * entry.
 */
namespace K.Logic;

/// <summary>A unit that will be created after a delay.</summary>
public sealed class UnitDelayCreator
{
    public UnitCreateParam createParam = null!;

    /// <summary>Seconds left.</summary>
    public float DelayTimeSec { get; set; }

    public static UnitDelayCreator CreateAndAdd(UnitManager unitManager, UnitCreateParam param, float delayTimeSec)
    {
        UnitDelayCreator creator = new() { DelayTimeSec = delayTimeSec };
        creator.SetUnitCreateParam(param);
        unitManager.AddUnitDelayCreate(creator);
        return creator;
    }

    public void SetUnitCreateParam(UnitCreateParam param) => createParam = param;
}
