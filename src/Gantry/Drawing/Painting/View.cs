namespace Gantry.Drawing;

/// <summary>How one camera sees the world in this frame.</summary>
internal struct View
{
    /// <summary>
    /// Distance in world units. If the camera is nearer than this to the ground in the middle of its picture, figures cast shadows only on
    /// the ground around that point. These shadows are sharper.
    /// </summary>
    private const float Near = 25;

    private static readonly Vec4 WholeField = new(0, 0, 13, 25);

    public Mat4 ToPicture;
    public Mat4 ToWorld;
    public Vec3 Eye;
    public Vec3 ToLight;

    /// <summary>The ground that gets shadows of figures: X and Y = its middle, Z and W = half its size, along x and z.</summary>
    public Vec4 Sheet;

    /// <summary>Size of the picture in pixels.</summary>
    public Vec2 Pixels;

    /// <summary>Size in pixels of one world unit at a distance of one world unit; infinite for orthographic cameras.</summary>
    public float Scale;

    /// <summary>
    /// There are so many figures that small ones are drawn with the lowest level of detail, if there is no graphics chip.
    /// </summary>
    public bool IsCrowded;

    public static View Of(SceneCamera camera, int width, int height)
    {
        View view = new()
        {
            ToPicture = camera.View * camera.Projection,
            Eye = camera.Transform.Position,
            Sheet = WholeField,
            Pixels = new Vec2(width, height),
        };
        Mat4.Invert(view.ToPicture, out view.ToWorld);
        // Orthographic cameras show the interface. Figures there are few and large, so an infinite scale gives them the finest level of
        // detail.
        view.Scale = camera.Orthographic ? float.PositiveInfinity : height / 2f / MathF.Tan(camera.FieldOfView * MathF.PI / 360);

        Vec3 forward = camera.Transform.Forward;
        float toGround = forward.Y < 0 ? -view.Eye.Y / forward.Y : Near;
        if (toGround is > 0 and < Near)
        {
            Vec3 middle = view.Eye + forward * toGround;
            view.Sheet = new Vec4(middle.X, middle.Z, toGround / 2, toGround / 2);
        }

        // The sun always stands behind the viewer's left shoulder. Rounding to whole degrees hides tiny errors that arise while the camera
        // tilts. They would make SceneryPicture draw its shadows again.
        Vec3 ahead = MathF.Abs(forward.Y) > 0.999f ? camera.Transform.Up : forward;
        float heading = MathF.Round(MathF.Atan2(ahead.X, ahead.Z) * 180 / MathF.PI) * MathF.PI / 180;
        (float sin, float cos) = MathF.SinCos(heading);
        view.ToLight = Vec3.Normalize(new Vec3(-0.42f * sin - 0.46f * cos, 0.80f, -0.42f * cos + 0.46f * sin));
        return view;
    }
}
