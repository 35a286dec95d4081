using System;
using System.Collections.Generic;
using Gantry;

namespace Trellis;

/// <summary>Top of an interface: one in the hub, one in each scene. A world unit is a layout unit, the origin is the middle of the screen.</summary>
public class UiRoot : Component
{
    private static readonly List<UiRoot> All = [];

    /// <summary>In order of creation.</summary>
    public static IReadOnlyList<UiRoot> list => All;

    public int designWidth = 1600;
    public int designHeight = 900;

    public float activeWidth => throw new NotImplementedException();

    public float activeHeight => throw new NotImplementedException();

    /// <summary>Layout units for a pixel.</summary>
    public float pixelSizeFactor => throw new NotImplementedException();

    /// <summary>Enlarges the design so that all of it fits into the safe area.</summary>
    public void ApplySafeArea() { }
}
