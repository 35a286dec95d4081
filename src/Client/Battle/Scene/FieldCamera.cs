using System;
using Gantry;

namespace RuneClash.Battle;

/// <summary>A place from which a field is looked at, over its long side.</summary>
/// <param name="Down">Degrees that it looks down.</param>
public readonly record struct FieldCamera(Vec3 Aim, float Down, float Distance)
{
    private const float Opening = 30, WideWindow = 16f / 9, TowardsViewer = 40;

    public static FieldCamera Default => new(new Vec3(2.1f, 0, 0), 46, 55.4f);

    public static FieldCamera Top => new(new Vec3(3.6f, 0, 0), 78, 62);

    /// <summary>From the other long side, where the other half lies on the left.</summary>
    public bool OtherSeat { get; init; }

    public SceneCamera Add()
    {
        Vec3 aim = OtherSeat ? new Vec3(-Aim.X, Aim.Y, -Aim.Z) : Aim;
        float distance = Distance;
        SceneCamera camera = Add(aim, Down, distance, OtherSeat ? 90 : -90, Opening);
        camera.ClearColor = Color.From255(30, 20, 16);
        Fit();
        Display.Resized += Fit;
        return camera;

        void Fit()
        {
            // a narrow window must see the whole width too
            if (camera.IsAlive())
                camera.Transform.Position = aim - camera.Transform.Forward * distance * MathF.Max(1, WideWindow / Display.Aspect);
        }
    }

    /// <param name="heading">0 looks ahead along z, 90 along x.</param>
    public static SceneCamera Add(Vec3 aim, float down, float distance, float heading, float opening)
    {
        SceneCamera camera = Engine.New("camera").Add<SceneCamera>();
        camera.FieldOfView = opening;
        camera.Near = MathF.Max(0.3f, distance / 4);
        camera.Far = distance * 8 + 200;
        camera.Transform.Euler = new Vec3(down, heading, 0);
        camera.Transform.Position = aim - camera.Transform.Forward * distance;
        return camera;
    }

    /// <summary>Units are shown turned a little towards the viewer, so that their faces are seen. Only the picture turns.</summary>
    public float Facing(float heading) => heading + TowardsViewer * MathF.Cos((heading - (OtherSeat ? 180 : 0)) * MathF.PI / 180);
}
