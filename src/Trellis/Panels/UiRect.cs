using System;
using Gantry;

namespace Trellis;

/// <summary>
/// Base of panels and widgets: a rectangle with an alpha and four anchors. Panel and root are looked up when asked for,
/// never in the created hook: a layout is often built before it hangs below its window.
/// </summary>
public abstract partial class UiRect : Component
{
    public abstract float alpha { get; set; }

    /// <summary>Own alpha × that of all rectangles above.</summary>
    public float shownAlpha => throw new NotImplementedException();

    /// <summary>The nearest on this object or above.</summary>
    public Panel? panel => throw new NotImplementedException();

    public UiRoot? root => throw new NotImplementedException();

    /// <summary>Bottom left, top left, top right, bottom right, in this object's space.</summary>
    public abstract Vec3[] localCorners { get; }

    public Vec3[] worldCorners => throw new NotImplementedException();

    /// <summary>Moves it and keeps its anchors, which then hold the new place.</summary>
    public void MoveBy(Vec3 difference) => throw new NotImplementedException();

    /// <summary>Puts the rectangle there, in the parent's space.</summary>
    protected internal abstract void SetRect(float left, float bottom, float width, float height);
}
