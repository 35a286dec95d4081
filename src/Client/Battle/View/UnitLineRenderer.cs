using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>A line between a unit and its target.</summary>
public sealed class UnitLineRenderer : Component
{
    /// <summary>Made ahead of use: reset and hidden.</summary>
    public void Preload() => Obj.SetActive(false);

    public void Return() => Obj.SetActive(false);
}
