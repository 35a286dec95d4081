using Gantry;

namespace Trellis;

/// <summary>Shows a picture of an atlas. Draws nothing without an atlas, or if the atlas doesn't have the picture.</summary>
public class UISprite : UIWidget
{
    public enum Kind
    {
        Simple,

        /// <summary>The corners keep their size, while the edges and the middle are stretched.</summary>
        Sliced,

        /// <summary>Repeated in its own size from the bottom left, and cut off at the top and right.</summary>
        Tiled,

        /// <summary>
        /// Only the part given by <see cref="fillAmount"/> is drawn. A sprite with borders is stretched like a sliced one before it is cut,
        /// except with <see cref="FillDirection.Radial"/>.
        /// </summary>
        Filled,
    }

    public enum FillDirection
    {
        LeftToRight,
        RightToLeft,
        BottomToTop,
        TopToBottom,

        /// <summary>A sector that starts at the top. It grows counter-clockwise, or clockwise when <see cref="inverted"/>.</summary>
        Radial,
    }

    /// <summary>Missing pictures. Each of them is logged only once.</summary>
    private static readonly HashSet<(string, string)> Missed = [];

    private Atlas? ownAtlas;
    private string ownName = "";
    private Kind ownKind;
    private FillDirection ownDirection;
    private float amount = 1;
    private bool isInverted;
    private bool hasGradient;
    private Color top = Color.White;
    private Color bottom = Color.White;
    private AtlasSprite? found;
    private int seenAtlases = -1;

    [Authored]
    public Atlas? atlas
    {
        get => ownAtlas.OrNone();
        set
        {
            ownAtlas = value;
            Seek();
        }
    }

    [Authored]
    public string spriteName
    {
        get => ownName;
        set
        {
            if (ownName == value)
                return;
            ownName = value;
            Seek();
        }
    }

    [Authored]
    public Kind kind
    {
        get => ownKind;
        set => Set(ref ownKind, value);
    }

    [Authored]
    public FillDirection fillDirection
    {
        get => ownDirection;
        set => Set(ref ownDirection, value);
    }

    /// <summary>From 0 to 1. Other values are limited to this range.</summary>
    [Authored]
    public float fillAmount
    {
        get => amount;
        set => Set(ref amount, value > 0 ? MathF.Min(value, 1) : 0);
    }

    /// <summary>Whether to fill from the other end, or clockwise with <see cref="FillDirection.Radial"/>.</summary>
    [Authored]
    public bool inverted
    {
        get => isInverted;
        set => Set(ref isInverted, value);
    }

    [Authored]
    public bool gradient
    {
        get => hasGradient;
        set => Set(ref hasGradient, value);
    }

    [Authored]
    public Color topColor
    {
        get => top;
        set => Set(ref top, value);
    }

    [Authored]
    public Color bottomColor
    {
        get => bottom;
        set => Set(ref bottom, value);
    }

    /// <summary>A sliced sprite can't be resized to less than its borders.</summary>
    public override int minWidth =>
        ownKind == Kind.Sliced && Sprite is { } sprite ? Math.Max(1, (int)MathF.Ceiling(sprite.border.X + sprite.border.Z)) : 1;

    public override int minHeight =>
        ownKind == Kind.Sliced && Sprite is { } sprite ? Math.Max(1, (int)MathF.Ceiling(sprite.border.Y + sprite.border.W)) : 1;

    protected override Vec2 PictureSize => Sprite is { } sprite ? new Vec2(sprite.rect.Z, sprite.rect.W) / atlas!.Shown.density : default;

    protected override Material? PictureMaterial => atlas?.spriteMaterial;

    private AtlasSprite? Sprite
    {
        get
        {
            if (seenAtlases != Atlas.Version)
                Seek();
            return found;
        }
    }

    protected override void HookCreated() => atlas?.Obj.Get<IAtlasChanger>()?.Change(false);

    internal override bool IsOutdated() => seenAtlases != Atlas.Version;

    protected override void OnFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        if (Sprite is not { } sprite || atlas?.Shown is not { texture: { } page } shown)
        {
            if (ownName != "" && atlas is { } lacking && Missed.Add((lacking.Obj.Name, ownName)))
                Log.Warning($"{Obj.Path}: {lacking.Obj.Name} has no picture \"{ownName}\"{Nearest.Hint(ownName, lacking.Names)}");
            return;
        }
        Vec4 area = drawingDimensions;
        Vec4 place = sprite.rect;
        if (ownKind == Kind.Simple && sprite.overhang != default)
            (place, area) = WithOverhang(sprite, area);
        Vec4 picture = place / new Vec4(page.Width, page.Height, page.Width, page.Height);
        QuadList quads = new(vertices, uvs, colors, area, hasGradient ? top * Tint : Tint, hasGradient ? bottom * Tint : Tint);
        Vec4 border = ownKind is Kind.Simple or Kind.Tiled ? default : sprite.border;
        if (ownKind == Kind.Filled && ownDirection == FillDirection.Radial)
            quads.AddRadial(area, picture, amount, isInverted);
        else if (ownKind == Kind.Tiled)
            AddTiles(quads, area, picture, Vec2.Max(PictureSize, Vec2.One));
        else if (border == default)
            quads.Add(area, picture, Cut(area));
        else
            AddSlices(quads, area, picture, border, new Vec2(shown.density / page.Width, shown.density / page.Height));
    }

    // What X, Y, Z and W of a Vec4 are. Of an area: left, bottom, right, top. Of a picture or place: left, top, width, height. Of a border
    // or overhang: left, top, right, bottom.
    private static (Vec4 Place, Vec4 Area) WithOverhang(AtlasSprite sprite, Vec4 area)
    {
        (Vec4 place, Vec4 over) = (sprite.rect, sprite.overhang);
        float x = (area.Z - area.X) / place.Z;
        float y = (area.W - area.Y) / place.W;
        return (
            new(place.X - over.X, place.Y - over.Y, place.Z + over.X + over.Z, place.W + over.Y + over.W),
            new(area.X - over.X * x, area.Y - over.W * y, area.Z + over.Z * x, area.W + over.Y * y)
        );
    }

    private static void AddTiles(in QuadList quads, Vec4 area, Vec4 picture, Vec2 tile)
    {
        for (float y = area.Y; y < area.W; y += tile.Y)
        for (float x = area.X; x < area.Z; x += tile.X)
            quads.Add(new(x, y, x + tile.X, y + tile.Y), picture, area);
    }

    private void AddSlices(in QuadList quads, Vec4 area, Vec4 picture, Vec4 border, Vec2 pixel)
    {
        // The widget can be smaller than the borders of its picture, for example if its size was set before the picture. The borders shrink
        // then.
        float shrinkX = MathF.Min(1, (area.Z - area.X) / MathF.Max(border.X + border.Z, 1e-3f));
        float shrinkY = MathF.Min(1, (area.W - area.Y) / MathF.Max(border.Y + border.W, 1e-3f));
        ReadOnlySpan<float> xs = [area.X, area.X + border.X * shrinkX, area.Z - border.Z * shrinkX, area.Z];
        ReadOnlySpan<float> ys = [area.Y, area.Y + border.W * shrinkY, area.W - border.Y * shrinkY, area.W];
        ReadOnlySpan<float> us =
        [
            picture.X,
            picture.X + border.X * pixel.X,
            picture.X + picture.Z - border.Z * pixel.X,
            picture.X + picture.Z,
        ];
        ReadOnlySpan<float> vs =
        [
            picture.Y + picture.W,
            picture.Y + picture.W - border.W * pixel.Y,
            picture.Y + border.Y * pixel.Y,
            picture.Y,
        ];
        Vec4 shown = Cut(area);
        for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++)
            quads.Add(
                new(xs[column], ys[row], xs[column + 1], ys[row + 1]),
                new(us[column], vs[row + 1], us[column + 1] - us[column], vs[row] - vs[row + 1]),
                shown
            );
    }

    /// <summary>The part of the area that is filled.</summary>
    private Vec4 Cut(Vec4 area)
    {
        if (ownKind != Kind.Filled)
            return area;
        float wide = (area.Z - area.X) * amount;
        float high = (area.W - area.Y) * amount;
        return (ownDirection, isInverted) switch
        {
            (FillDirection.LeftToRight, false) or (FillDirection.RightToLeft, true) => area with { Z = area.X + wide },
            (FillDirection.LeftToRight, true) or (FillDirection.RightToLeft, false) => area with { X = area.Z - wide },
            (FillDirection.BottomToTop, false) or (FillDirection.TopToBottom, true) => area with { W = area.Y + high },
            _ => area with { Y = area.W - high },
        };
    }

    private void Seek()
    {
        seenAtlases = Atlas.Version;
        found = ownName == "" ? null : atlas?.Find(ownName);
        FollowPicture();
        Redraw();
    }

    private void Set<T>(ref T field, T value)
        where T : struct
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Redraw();
    }
}
