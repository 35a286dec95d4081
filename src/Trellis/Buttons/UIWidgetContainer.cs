using Gantry;

namespace Trellis;

/// <summary>Base of everything that governs widgets without being one: buttons, toggles, bars, grids, tables.</summary>
public abstract class UIWidgetContainer : Component;
