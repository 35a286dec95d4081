using System.Globalization;
using System.Text;
using K.Logic;

namespace RuneClash.Battle;

public static class UnitExtensionForGantry
{
    /// <summary>The view of a unit; none while it has none.</summary>
    public static UnitActor? GetActor(this Unit? unit) => (unit?.Actor as UnitActorForGantry)?.Actor;
}
