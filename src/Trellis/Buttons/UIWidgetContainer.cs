using Gantry;

namespace Trellis;

/// <summary>Base class of components that control widgets but are none themselves: buttons, toggles, bars, grids and tables.</summary>
public abstract class UIWidgetContainer : Component;
