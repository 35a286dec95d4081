using System;
using System.Collections.Generic;
using Gantry;

namespace Trellis;

/// <summary>
/// A rectangle with size, depth and colour. Subclasses write their quads in <see cref="OnFill"/>, which runs again only after
/// <see cref="Redraw"/> or a change of size or colour. Without a picture it still gives size and depth to touch areas and anchors.
/// </summary>
public class UIWidget : UiRect
{
    public enum Pivot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

    public enum AspectSource { Free, BasedOnWidth, BasedOnHeight }

    [Authored] public int width { get; set; } = 100;

    [Authored] public int height { get; set; } = 100;

    [Authored] public int depth { get; set; }

    [Authored] public Pivot pivot { get; set; } = Pivot.Center;

    [Authored] public Color color { get; set; } = Color.White;

    [Authored] public AspectSource aspectSource { get; set; }

    /// <summary>Stays inside the safe area when anchored.</summary>
    public bool mApplySafeArea_;

    /// <summary>Pixels added to the safe area's bottom edge.</summary>
    public float mBottomSafeAreaOffset;

    /// <summary>Left out when bounds are measured.</summary>
    public bool mExceptBound;

    /// <summary>A touch area on the same object keeps this widget's size.</summary>
    public bool resizesArea;

    public override float alpha
    {
        get => color.A;
        set => color = color with { A = value };
    }

    protected override float? SafeAreaOffset => mApplySafeArea_ ? mBottomSafeAreaOffset : null;

    public virtual int minWidth => 1;

    public virtual int minHeight => 1;

    /// <summary>The size changed.</summary>
    public Action? onChange { get; set; }

    /// <summary>After each fill: count of vertices and the three lists.</summary>
    public Action<int, List<Vec3>, List<Vec2>, List<Color>>? onPostFill { get; set; }

    /// <summary>Each time the widget's draw call is drawn, with its material.</summary>
    public Action<Material>? onRender { get; set; }

    /// <summary>The call that drew this widget last.</summary>
    public DrawCall? drawCall { get; internal set; }

    /// <summary>In place of the material that the picture brings; none goes back to that.</summary>
    public virtual Material? material { get; set; }

    public virtual Texture? mainTexture { get => null; set { } }

    /// <summary>Left, bottom, right, top in this object's space: where the picture is drawn.</summary>
    public virtual Vec4 drawingDimensions => throw new NotImplementedException();

    public override Vec3[] localCorners => throw new NotImplementedException();

    /// <summary>Share of the width left of the origin, and of the height below it.</summary>
    public static Vec2 OffsetOf(Pivot pivot) => new((int)pivot % 3 * 0.5f, 1 - (int)pivot / 3 * 0.5f);

    public void Resize(int width, int height) => throw new NotImplementedException();

    /// <summary>Takes the size of the picture.</summary>
    public virtual void MakePixelPerfect() { }

    public void Redraw() => throw new NotImplementedException();

    /// <summary>After re-parenting by hand; also for all below.</summary>
    public void Reparented() { }

    /// <summary>Writes four corners for each quad: bottom left, top left, top right, bottom right.</summary>
    protected virtual void OnFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors) { }

    protected internal override void SetRect(float left, float bottom, float width, float height) => throw new NotImplementedException();
}
