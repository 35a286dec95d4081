using Gantry;

namespace Trellis;

/// <summary>
/// A rectangle with size, depth and colour. Subclasses write their quads in <see cref="OnFill"/>, which runs again only after
/// <see cref="Redraw"/> or a change of size or colour; moving, scaling and fading refill nothing. Without a picture a widget
/// still gives size and depth to touch areas and anchors.
/// </summary>
public class UIWidget : UiRect
{
    public enum Pivot
    {
        TopLeft,
        Top,
        TopRight,
        Left,
        Center,
        Right,
        BottomLeft,
        Bottom,
        BottomRight,
    }

    public enum AspectSource
    {
        Free,
        BasedOnWidth,
        BasedOnHeight,
    }

    private int ownWidth = 100;
    private int ownHeight = 100;
    private int ownDepth;
    private Pivot ownPivot = Pivot.Center;
    private Color ownColor = Color.White;
    private AspectSource ownAspect;
    private Material? ownMaterial;

    [Authored]
    public int width
    {
        get
        {
            Measure();
            return ownWidth;
        }
        set => Resize(value, ownAspect == AspectSource.BasedOnWidth ? Other(value, true) : ownHeight);
    }

    [Authored]
    public int height
    {
        get
        {
            Measure();
            return ownHeight;
        }
        set => Resize(ownAspect == AspectSource.BasedOnHeight ? Other(value, false) : ownWidth, value);
    }

    /// <summary>Among the widgets of the same panel, higher is in front.</summary>
    [Authored]
    public int depth
    {
        get => ownDepth;
        set
        {
            if (ownDepth == value)
                return;
            ownDepth = value;
            if (IsLive && this.panel is { } panel)
                panel.IsUnsorted = true;
        }
    }

    [Authored]
    public Pivot pivot
    {
        get => ownPivot;
        set
        {
            if (ownPivot == value)
                return;
            ownPivot = value;
            Redraw();
        }
    }

    [Authored]
    public Color color
    {
        get => ownColor;
        set
        {
            // The alpha is laid over the finished quads.
            if (ownColor with { A = value.A } != value)
                Recolor();
            ownColor = value;
        }
    }

    /// <summary>Unless free, one length follows the other in the proportions of the picture, whichever is shown.</summary>
    [Authored]
    public AspectSource aspectSource
    {
        get => ownAspect;
        set
        {
            ownAspect = value;
            FollowPicture();
        }
    }

    /// <summary>Stays inside the safe area when anchored.</summary>
    public bool mApplySafeArea_;

    /// <summary>Pixels added to the safe area's bottom edge.</summary>
    public float mBottomSafeAreaOffset;

    /// <summary>Left out when bounds are measured.</summary>
    public bool mExceptBound;

    [Authored]
    public override float alpha
    {
        get => ownColor.A;
        set => ownColor.A = value;
    }

    public virtual int minWidth => 1;

    public virtual int minHeight => 1;

    /// <summary>The size changed.</summary>
    public Action? onChange { get; set; }

    /// <summary>After each fill: count of vertices and the three lists.</summary>
    public Action<int, List<Vec3>, List<Vec2>, List<Color>>? onPostFill { get; set; }

    /// <summary>Each time the widget's draw call is drawn, with its material. Such a widget is never drawn together with others.</summary>
    public Action<Material>? onRender { get; set; }

    /// <summary>The call that drew this widget last.</summary>
    public DrawCall? drawCall { get; internal set; }

    /// <summary>In place of the material that the picture brings; none goes back to that.</summary>
    public Material? material
    {
        get => ownMaterial.OrNone() ?? PictureMaterial;
        set => ownMaterial = value;
    }

    public Texture? mainTexture => ShownTexture;

    protected virtual Texture? ShownTexture => material?.MainTexture;

    /// <summary>Left, bottom, right, top in this object's space: where the picture is drawn.</summary>
    public virtual Vec4 drawingDimensions
    {
        get
        {
            Vec2 origin = OffsetOf(ownPivot);
            int wide = width;
            int high = height;
            return new(-origin.X * wide, -origin.Y * high, (1 - origin.X) * wide, (1 - origin.Y) * high);
        }
    }

    public override Vec3[] localCorners
    {
        get
        {
            Vec2 origin = OffsetOf(ownPivot);
            int wide = width;
            int high = height;
            float left = -origin.X * wide;
            float bottom = -origin.Y * high;
            return [new(left, bottom, 0), new(left, bottom + high, 0), new(left + wide, bottom + high, 0), new(left + wide, bottom, 0)];
        }
    }

    protected override float? SafeAreaOffset => mApplySafeArea_ ? mBottomSafeAreaOffset : null;

    /// <summary>Size of the picture in units, 0 = it has none.</summary>
    protected virtual Vec2 PictureSize => default;

    /// <summary>What the picture is drawn with, unless the widget has a material of its own.</summary>
    protected virtual Material? PictureMaterial => null;

    protected internal virtual Texture? AlphaTexture => null;

    /// <summary>The colour as quads take it: the alpha comes later.</summary>
    protected Color Tint => ownColor with { A = 1 };

    /// <summary>Stands on whole pixels while it rests: letters.</summary>
    internal virtual bool IsSharp => false;

    /// <summary>Stands on a disabled button. Its own colour is left alone.</summary>
    internal bool IsPale { get; set; }

    /// <summary>Units that it is drawn lower: it stands on a pressed button.</summary>
    internal float Sunk { get; set; }

    internal Filling Filling { get; } = new();

    /// <summary>Place among all that was listed, counted down the tree.</summary>
    internal int Place { get; set; }

    /// <summary>Share of the width left of the origin, and of the height below it.</summary>
    public static Vec2 OffsetOf(Pivot pivot) => new((int)pivot % 3 * 0.5f, 1 - (int)pivot / 3 * 0.5f);

    public void Resize(int width, int height)
    {
        width = Math.Max(width, minWidth);
        height = Math.Max(height, minHeight);
        if (width == ownWidth && height == ownHeight)
            return;
        ownWidth = width;
        ownHeight = height;
        Redraw();
        onChange?.Invoke();
    }

    /// <summary>Takes the size of the picture.</summary>
    public virtual void MakePixelPerfect()
    {
        Vec2 size = PictureSize;
        if (size != Vec2.Zero)
            Resize((int)MathF.Round(size.X), (int)MathF.Round(size.Y));
    }

    /// <summary>The quads are written anew before the next picture.</summary>
    public virtual void Redraw() => Filling.IsStale = true;

    /// <summary>Writes four corners for each quad: bottom left, top left, top right, bottom right. Colours without the widget's alpha.</summary>
    protected virtual void OnFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors) { }

    /// <summary>Before the size is read: whoever follows its content works it out here.</summary>
    protected virtual void Measure() { }

    /// <summary>The colour changed, but not the alpha.</summary>
    protected virtual void Recolor() => Redraw();

    protected internal override void SetRect(float left, float bottom, float width, float height)
    {
        Vec3 scale = Transform.LocalScale;
        Vec3 place = Transform.LocalPosition;
        Resize((int)MathF.Round(width / scale.X), (int)MathF.Round(height / scale.Y));
        Vec2 origin = OffsetOf(ownPivot);
        Transform.LocalPosition = new(left + origin.X * width, bottom + origin.Y * height, place.Z);
    }

    /// <summary>The size as it stands, without asking whoever follows its content.</summary>
    protected (int Width, int Height) SetSize => (ownWidth, ownHeight);

    /// <summary>Called when the quads are needed and stale, or when <see cref="IsOutdated"/>.</summary>
    internal void Fill()
    {
        Filling.Begin();
        try
        {
            OnFill(Filling.Vertices, Filling.Uvs, Filling.Colors);
            onPostFill?.Invoke(Filling.Vertices.Count, Filling.Vertices, Filling.Uvs, Filling.Colors);
        }
        catch (Exception error)
        {
            // One widget that fails must not take the whole picture with it.
            Log.Exception(error, $"{Obj.Path}, {GetType().Name}.OnFill");
        }
        Filling.End();
    }

    /// <summary>The quads no longer suit the screen, although nothing about the widget changed.</summary>
    internal virtual bool IsOutdated() => false;

    /// <summary>Another picture may have other proportions.</summary>
    protected void FollowPicture()
    {
        if (ownAspect == AspectSource.BasedOnWidth)
            width = ownWidth;
        else if (ownAspect == AspectSource.BasedOnHeight)
            height = ownHeight;
    }

    private int Other(int side, bool isWidth)
    {
        Vec2 size = PictureSize;
        if (size.X <= 0 || size.Y <= 0)
            return isWidth ? ownHeight : ownWidth;
        return (int)MathF.Round(isWidth ? side * size.Y / size.X : side * size.X / size.Y);
    }
}
