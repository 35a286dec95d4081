using System;
using Gantry;

namespace Trellis;

/// <summary>Widgets that are drawn together, in front of or behind other panels; may clip them.</summary>
public class Panel : UiRect
{
    [Authored] public int depth { get; set; }

    [Authored] public override float alpha { get; set; } = 1;

    /// <summary>Shows only what lies within the clip region.</summary>
    [Authored] public bool clips { get; set; }

    /// <summary>Centre x, y, width, height.</summary>
    [Authored] public Vec4 clipRegion { get; set; } = new(0, 0, 300, 200);

    /// <summary>Units over which the edges fade.</summary>
    [Authored] public Vec2 clipSoftness { get; set; }

    /// <summary>Moves the window over the content: whoever moves the panel by d and this by −d scrolls.</summary>
    public Vec2 clipOffset { get; set; }

    /// <summary>After every move of the clip region, also when the value stayed the same.</summary>
    public event Action<Panel>? onClipMove;

    /// <summary>The depth as authored; written when the panel first joins a window.</summary>
    public int OriginDepth { get; set; }

    protected override float? SafeAreaOffset => 0;

    public float width => throw new NotImplementedException();

    public float height => throw new NotImplementedException();

    /// <summary>Size of the clip region, or of the screen.</summary>
    public Vec2 viewSize => new(width, height);

    /// <summary>Centre x, y, half width, half height of what is drawn: what clipped effects read.</summary>
    public Vec4 drawRange => throw new NotImplementedException();

    public override Vec3[] localCorners => throw new NotImplementedException();

    /// <summary>The move that brings a rectangle of this panel's space inside the clip region, soft edges left out.</summary>
    public Vec2 OffsetIntoClip(Vec2 min, Vec2 max) => throw new NotImplementedException();

    /// <summary>Panels are always up to date; kept for callers that ask.</summary>
    public void MarkForRebuild() { }

    /// <inheritdoc cref="MarkForRebuild"/>
    public void Refresh() { }

    protected internal override void SetRect(float left, float bottom, float width, float height) => throw new NotImplementedException();

    private void TellClipMove() => onClipMove?.Invoke(this);
}
