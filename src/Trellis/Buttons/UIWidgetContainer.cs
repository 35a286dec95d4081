using Gantry;

namespace Trellis;

/// <summary>Base class of components that control widgets but are none themselves, such as buttons, text fields, bars and grids.</summary>
public abstract class UIWidgetContainer : Component;
