namespace RuneClash.Battle;

/// <summary>Places single figures and effects, a camera and a floor, without a match. Mainly for demos.</summary>
public static class Stage
{
    /// <param name="down">Degrees by which the camera looks down.</param>
    /// <param name="heading">Direction of view in degrees: 0 along z, 90 along x.</param>
    /// <param name="opening">Vertical field of view in degrees.</param>
    public static SceneCamera AddCamera(Vec3 aim, float down, float distance, float heading, float opening)
    {
        SceneCamera camera = Engine.New("camera").Add<SceneCamera>();
        camera.FieldOfView = opening;
        camera.Near = MathF.Max(0.3f, distance / 4);
        camera.Far = distance * 8 + 200;
        camera.Transform.Euler = new Vec3(down, heading, 0);
        camera.Transform.Position = aim - camera.Transform.Forward * distance;
        return camera;
    }

    public static void AddFloor(Color color)
    {
        MeshView floor = Engine.New("floor").Add<MeshView>();
        floor.Mesh = Mesh.NewFloor("floor", 200, color);
        floor.Still = true;
    }

    public static SceneObject? Place(string model, Vec3 position, float turn, float size, Side side)
    {
        if (Assets.LoadOrStandIn<Blueprint>(model) is not { } template)
            return null;
        SceneObject figure = Engine.Copy(template, position, Quat.CreateFromYawPitchRoll(turn * float.Pi / 180, 0, 0));
        figure.Transform.LocalScale = new Vec3(size);
        foreach (MeshView view in figure.All<MeshView>())
            view.Side = side;
        return figure;
    }

    /// <param name="chest">Height above <paramref name="position"/> at which many effects begin.</param>
    public static Particles? ShowEffect(string effect, Vec3 position, float chest)
    {
        if (Assets.Load<Effect>(effect) is not { } loaded)
            return null;
        Particles particles = Engine.New(effect).Add<Particles>();
        particles.Transform.Position = position;
        particles.Effect = loaded;
        particles.Chest = chest;
        return particles;
    }
}
