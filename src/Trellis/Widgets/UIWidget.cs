using Gantry;

namespace Trellis;

/// <summary>
/// A rectangle with size, depth and colour. Subclasses write their quads in <see cref="OnFill"/>. It is called again only when the quads
/// are outdated, for example after <see cref="Redraw"/>. A widget that only moves or fades keeps its quads. A plain UIWidget draws nothing,
/// but touch areas and anchors can use its size.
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
        set => Resize(value, ownAspect == AspectSource.BasedOnWidth ? OtherSide(value, true) : ownHeight);
    }

    [Authored]
    public int height
    {
        get
        {
            Measure();
            return ownHeight;
        }
        set => Resize(ownAspect == AspectSource.BasedOnHeight ? OtherSide(value, false) : ownWidth, value);
    }

    /// <summary>Among the widgets of a panel, those with a higher depth are in front.</summary>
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
            // The quads don't contain the alpha, so they need no change if only the alpha is different.
            if (ownColor with { A = value.A } != value)
                Recolor();
            ownColor = value;
        }
    }

    /// <summary>
    /// How the size follows the proportions of the picture. With <see cref="AspectSource.BasedOnWidth"/> a new width also changes the
    /// height, with <see cref="AspectSource.BasedOnHeight"/> a new height also changes the width.
    /// </summary>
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

    /// <summary>
    /// Whether the relative positions of the anchors are kept within the safe area, the part of the screen without cut-outs.
    /// </summary>
    public bool mApplySafeArea_;

    /// <summary>Pixels by which the bottom edge of the safe area is higher for this widget.</summary>
    public float mBottomSafeAreaOffset;

    /// <summary>Whether <see cref="UiBounds"/> ignores this widget.</summary>
    public bool mExceptBound;

    [Authored]
    public override float alpha
    {
        get => ownColor.A;
        set => ownColor.A = value;
    }

    public virtual int minWidth => 1;

    public virtual int minHeight => 1;

    /// <summary>Called when the size has changed.</summary>
    public Action? onChange { get; set; }

    /// <summary>
    /// Called after each <see cref="OnFill"/>, with the number of vertices and the lists that <see cref="OnFill"/> has filled.
    /// </summary>
    public Action<int, List<Vec3>, List<Vec2>, List<Color>>? onPostFill { get; set; }

    /// <summary>Called with the material each time the widget is drawn. A widget with this callback has a draw call of its own.</summary>
    public Action<Material>? onRender { get; set; }

    /// <summary>The latest draw call that contained this widget.</summary>
    public DrawCall? drawCall { get; internal set; }

    /// <summary>The material with which the widget is drawn. Set it to null to use the material of the picture.</summary>
    public Material? material
    {
        get => ownMaterial.OrNone() ?? PictureMaterial;
        set => ownMaterial = value;
    }

    public Texture? mainTexture => ShownTexture;

    protected virtual Texture? ShownTexture => material?.MainTexture;

    /// <summary>Left, bottom, right and top of the widget in the space of this object.</summary>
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

    /// <summary>Size of the picture in layout units. 0 = there is no picture.</summary>
    protected virtual Vec2 PictureSize => default;

    /// <summary>The material of the picture. Not used if the widget has its own.</summary>
    protected virtual Material? PictureMaterial => null;

    protected internal virtual Texture? AlphaTexture => null;

    /// <summary>The colour for quads. The alpha is applied later.</summary>
    protected Color Tint => ownColor with { A = 1 };

    /// <summary>Whether the widget is drawn at whole pixels, as letters are while they don't move.</summary>
    internal virtual bool IsSharp => false;

    /// <summary>Whether the widget is drawn pale, because its button is disabled. <see cref="color"/> stays the same.</summary>
    internal bool IsPale { get; set; }

    /// <summary>Layout units by which the widget is drawn lower, because its button is pressed or springs back.</summary>
    internal float Sunk { get; set; }

    internal Filling Filling { get; } = new();

    /// <summary>
    /// Position in the order in which <see cref="Stage"/> visits the tree. Among widgets of the same depth, the last one is in front.
    /// </summary>
    internal int Place { get; set; }

    /// <summary>Position of the pivot, as shares of the width from the left and of the height from the bottom.</summary>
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

    /// <summary>Writes the quads again before the next frame is drawn.</summary>
    public virtual void Redraw() => Filling.IsStale = true;

    /// <summary>
    /// Writes the quads. The corners of a rectangle are bottom left, top left, top right, bottom right. The colours don't contain the
    /// widget's alpha.
    /// </summary>
    protected virtual void OnFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors) { }

    /// <summary>Called before the size is read. Widgets whose size follows their content calculate it here.</summary>
    protected virtual void Measure() { }

    /// <summary>Called before the colour changes, but not if only the alpha does.</summary>
    protected virtual void Recolor() => Redraw();

    protected internal override void SetRect(float left, float bottom, float width, float height)
    {
        Vec3 scale = Transform.LocalScale;
        Vec3 place = Transform.LocalPosition;
        Resize((int)MathF.Round(width / scale.X), (int)MathF.Round(height / scale.Y));
        Vec2 origin = OffsetOf(ownPivot);
        Transform.LocalPosition = new(left + origin.X * width, bottom + origin.Y * height, place.Z);
    }

    /// <summary>The stored size, without a call of <see cref="Measure"/>.</summary>
    protected (int Width, int Height) StoredSize => (ownWidth, ownHeight);

    /// <summary>Writes the quads again. Called before the widget is drawn if the quads are outdated.</summary>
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
            // An error in one widget must not stop the others from being drawn.
            Log.Exception(error, $"{Obj.Path}, {GetType().Name}.OnFill");
        }
        Filling.End();
    }

    /// <summary>
    /// Whether the quads have to be written again although the widget has not changed, for example because its atlas has.
    /// </summary>
    internal virtual bool IsOutdated() => false;

    /// <summary>Adapts the size to the proportions of the picture.</summary>
    protected void FollowPicture()
    {
        if (ownAspect == AspectSource.BasedOnWidth)
            // This looks useless, but the setter calculates the other side again.
            width = ownWidth;
        else if (ownAspect == AspectSource.BasedOnHeight)
            height = ownHeight;
    }

    private int OtherSide(int side, bool isWidth)
    {
        Vec2 size = PictureSize;
        if (size.X <= 0 || size.Y <= 0)
            return isWidth ? ownHeight : ownWidth;
        return (int)MathF.Round(isWidth ? side * size.Y / size.X : side * size.X / size.Y);
    }
}
