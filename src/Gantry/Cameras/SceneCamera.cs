namespace Gantry;

public readonly record struct Ray(Vec3 Origin, Vec3 Direction)
{
    public Vec3 At(float distance) => Origin + Direction * distance;
}

/// <summary>A camera in the world. Its conversions between world and screen also work while it is switched off.</summary>
public sealed class SceneCamera : Component
{
    private static readonly List<SceneCamera> Shown = [];
    private int order;
    private float aspect;

    /// <summary>All cameras that are switched on, lowest <see cref="Order"/> first.</summary>
    public static IReadOnlyList<SceneCamera> Live => Shown;

    /// <summary>The first camera with perspective that is switched on, or null. In a battle it shows the board.</summary>
    internal static SceneCamera? OfField => Shown.Find(static camera => !camera.Orthographic);

    /// <summary>The last camera whose <see cref="Main"/> is set, even if it is switched off. null = there is none.</summary>
    public static SceneCamera? MainOfScene => Engine.FindAll<SceneCamera>(true).FindLast(static camera => camera.Main);

    /// <summary>Cameras with a lower number are drawn first.</summary>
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

    /// <summary>The layers that the camera sees: bit n = layer n.</summary>
    [Authored]
    public int Layers { get; set; } = -1;

    /// <summary>The texture that the camera draws into; null = the window.</summary>
    [Authored]
    public Texture? Target { get; set; }

    /// <summary>Whether this is the main camera of its scene.</summary>
    [Authored]
    public bool Main { get; set; }

    [Authored]
    public bool Orthographic { get; set; }

    /// <summary>Half the height of the picture in units of the world, for orthographic cameras.</summary>
    [Authored]
    public float Size { get; set; } = 5;

    /// <summary>Vertical angle of view in degrees.</summary>
    [Authored]
    public float FieldOfView { get; set; } = 60;

    [Authored]
    public float Near { get; set; } = 0.3f;

    [Authored]
    public float Far { get; set; } = 1000;

    /// <summary>
    /// true = the camera first fills its picture with <see cref="ClearColor"/>. false = in the window, it draws over the picture of the
    /// cameras before it.
    /// </summary>
    [Authored]
    public bool ClearsColor { get; set; } = true;

    [Authored]
    public Color ClearColor { get; set; } = Color.Clear;

    /// <summary>
    /// Width divided by height. By default it is that of <see cref="Target"/> or of the window. Set 0 to return to the default.
    /// </summary>
    public float Aspect
    {
        get => aspect > 0 ? aspect : PixelSize.X / PixelSize.Y;
        set => aspect = value;
    }

    /// <summary>The quads of the interface toolkit that this camera draws.</summary>
    public QuadSheet? Quads { get; set; }

    /// <summary>
    /// Converts world space to camera space. z changes its sign, because the world is left-handed and OpenGL looks along −z.
    /// </summary>
    public Mat4 View
    {
        get
        {
            Mat4 turned = Mat4.CreateFromQuaternion(Quat.Conjugate(Transform.Rotation));
            return Mat4.CreateTranslation(-Transform.Position) * turned * Mat4.CreateScale(1, 1, -1);
        }
    }

    /// <summary>Converts camera space to clip space, where z / w goes from −1 to 1.</summary>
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

    /// <summary>Half the size of the picture in the world. With perspective it is measured at a distance of 1 from the camera.</summary>
    private Vec2 HalfSize
    {
        get
        {
            float height = Orthographic ? Size : MathF.Tan(FieldOfView * MathF.PI / 360);
            return new(height * Aspect, height);
        }
    }

    /// <summary>
    /// Converts a position in the world to the picture, where 0, 0 is the bottom left and 1, 1 the top right. z is the distance in front of
    /// the camera; it is negative for points behind it.
    /// </summary>
    public Vec3 ToViewport(Vec3 point)
    {
        Vec3 seen = Vec3.Transform(point - Transform.Position, Quat.Conjugate(Transform.Rotation));
        // A point beside the camera has no place in the picture. Dividing by a tiny number instead of 0 puts it far outside.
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

    /// <summary>Like <see cref="ToViewport"/>, but in pixels.</summary>
    public Vec3 ToScreen(Vec3 point) => ToViewport(point) * new Vec3(PixelSize, 1);

    public Vec3 FromScreen(Vec3 point) => FromViewport(point / new Vec3(PixelSize, 1));

    /// <summary>The ray from the camera through a point of the screen.</summary>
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
