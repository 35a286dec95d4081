namespace Gantry;

public readonly record struct Ray(Vec3 Origin, Vec3 Direction)
{
    public Vec3 At(float distance) => Origin + Direction * distance;
}

/// <summary>An eye in the world. Conversions work while it is off too.</summary>
public sealed class SceneCamera : Component
{
    private static readonly List<SceneCamera> Shown = [];
    private int order;
    private float aspect;

    /// <summary>All live ones, lowest order first.</summary>
    public static IReadOnlyList<SceneCamera> Live => Shown;

    /// <summary>The first live one that shows depth.</summary>
    internal static SceneCamera? OfField => Shown.Find(static camera => !camera.Orthographic);

    /// <summary>The one that the latest scene marks as its main camera; found while it is off too, since loading switches it off.</summary>
    public static SceneCamera? MainOfScene => Engine.FindAll<SceneCamera>(true).FindLast(static camera => camera.Main);

    /// <summary>Lower is drawn first.</summary>
    [Authored]
    public int Order
    {
        get => order;
        set
        {
            order = value;
            if (Shown.Remove(this))
                Enter();
        }
    }

    /// <summary>Bit n = layer n.</summary>
    [Authored]
    public int Layers { get; set; } = -1;

    /// <summary>null = the window.</summary>
    [Authored]
    public Texture? Target { get; set; }

    /// <summary>The camera that the scene file marks as its main one.</summary>
    [Authored]
    public bool Main { get; set; }

    [Authored]
    public bool Orthographic { get; set; }

    /// <summary>Half the height of the picture in units, when orthographic.</summary>
    [Authored]
    public float Size { get; set; } = 5;

    /// <summary>Upright opening angle in degrees.</summary>
    [Authored]
    public float FieldOfView { get; set; } = 60;

    [Authored]
    public float Near { get; set; } = 0.3f;

    [Authored]
    public float Far { get; set; } = 1000;

    /// <summary>false = only the depth is cleared, so it draws over what is there.</summary>
    [Authored]
    public bool ClearsColor { get; set; } = true;

    [Authored]
    public Color ClearColor { get; set; } = Color.Clear;

    /// <summary>Width ÷ height; that of the target unless set. 0 goes back to that.</summary>
    public float Aspect
    {
        get => aspect > 0 ? aspect : PixelSize.X / PixelSize.Y;
        set => aspect = value;
    }

    /// <summary>What the interface toolkit wants drawn by this camera.</summary>
    public QuadSheet? Quads { get; set; }

    /// <summary>World to camera. Mirrors z: the world is left-handed, and OpenGL looks along −z.</summary>
    public Mat4 View
    {
        get
        {
            Mat4 turned = Mat4.CreateFromQuaternion(Quat.Conjugate(Transform.Rotation));
            return Mat4.CreateTranslation(-Transform.Position) * turned * Mat4.CreateScale(1, 1, -1);
        }
    }

    /// <summary>Clip z from −1 to 1.</summary>
    public Mat4 Projection
    {
        get
        {
            Vec2 half = HalfSize;
            Mat4 projection = default;
            projection.M11 = 1 / half.X;
            projection.M22 = 1 / half.Y;
            if (Orthographic)
            {
                projection.M33 = 2 / (Near - Far);
                projection.M43 = (Far + Near) / (Near - Far);
                projection.M44 = 1;
            }
            else
            {
                projection.M33 = (Far + Near) / (Near - Far);
                projection.M34 = -1;
                projection.M43 = 2 * Far * Near / (Near - Far);
            }
            return projection;
        }
    }

    private Vec2 PixelSize => Target is { } target ? new(target.Width, target.Height) : new(Display.Width, Display.Height);

    /// <summary>Half the picture in units: anywhere when orthographic, else one unit ahead.</summary>
    private Vec2 HalfSize
    {
        get
        {
            float height = Orthographic ? Size : MathF.Tan(FieldOfView * MathF.PI / 360);
            return new(height * Aspect, height);
        }
    }

    /// <summary>0 to 1 from the bottom left; z = distance ahead, 0 or less behind.</summary>
    public Vec3 ToViewport(Vec3 point)
    {
        Vec3 seen = Vec3.Transform(point - Transform.Position, Quat.Conjugate(Transform.Rotation));
        // In the plane of the eye there is no place on the picture; far outside is the honest answer.
        float depth =
            Orthographic ? 1
            : seen.Z == 0 ? 1e-6f
            : seen.Z;
        Vec2 half = HalfSize * depth;
        return new((seen.X / half.X + 1) / 2, (seen.Y / half.Y + 1) / 2, seen.Z);
    }

    public Vec3 FromViewport(Vec3 point)
    {
        Vec2 half = HalfSize * (Orthographic ? 1 : point.Z);
        Vec3 seen = new((point.X * 2 - 1) * half.X, (point.Y * 2 - 1) * half.Y, point.Z);
        return Transform.Position + Vec3.Transform(seen, Transform.Rotation);
    }

    /// <summary>The same in pixels.</summary>
    public Vec3 ToScreen(Vec3 point) => ToViewport(point) * new Vec3(PixelSize, 1);

    public Vec3 FromScreen(Vec3 point) => FromViewport(point / new Vec3(PixelSize, 1));

    /// <summary>From the eye through a point of the screen.</summary>
    public Ray RayAt(Vec2 screenPoint)
    {
        Vec3 start = FromScreen(new(screenPoint, 0));
        return new(start, Vec3.Normalize(FromScreen(new(screenPoint, 1)) - start));
    }

    private protected override void Switched(bool on)
    {
        if (on)
            Enter();
        else
            Shown.Remove(this);
    }

    private void Enter()
    {
        int place = Shown.FindIndex(other => other.order > order);
        Shown.Insert(place < 0 ? Shown.Count : place, this);
    }
}
