using System;
using Gantry;

namespace RuneClash.Battle.Scene;

/// <summary>The places from which a field is looked at.</summary>
public static class FieldCamera
{
    private const float Opening = 30, WideWindow = 16f / 9;

    /// <summary>The whole field, from the viewer's long side.</summary>
    public static SceneCamera AddDefault() => Add(new Vec3(2.1f, 0, 0), 46, 55.4f, -90);

    /// <param name="down">Degrees that it looks down.</param>
    /// <param name="heading">0 looks ahead along z, −90 shows one's own half on the left.</param>
    public static SceneCamera Add(Vec3 aim, float down, float distance, float heading, float opening = Opening)
    {
        // a narrow window must see the whole width too
        distance *= MathF.Max(1, WideWindow / Display.Aspect);
        var camera = Engine.New("camera").Add<SceneCamera>();
        camera.FieldOfView = opening;
        camera.Near = MathF.Max(0.3f, distance / 4);
        camera.Far = distance * 8 + 200;
        camera.ClearColor = Color.From255(30, 20, 16);
        camera.Transform.Euler = new Vec3(down, heading, 0);
        camera.Transform.Position = aim - camera.Transform.Forward * distance;
        return camera;
    }
}
