namespace Gantry.Tests;

public sealed class PlaceTests : EngineTest
{
    private static readonly Vec3[] Scales = [Vec3.One, new(-1, 1, 1), new(-1, 1, -1), new(2, 0.5f, -3)];

    [Theory]
    [InlineData(30, 180, 0, 30, 180, 0)]
    [InlineData(46, 0, 0, 46, 0, 0)]
    [InlineData(-10, 350, 0, 350, 350, 0)]
    [InlineData(120, 0, 0, 60, 180, 180)]
    [InlineData(90, 40, 0, 90, 40, 0)]
    [InlineData(0, -180, 0, 0, 180, 0)]
    [InlineData(0, 0, 200, 0, 0, 200)]
    public void Angles_read_back_as_a_camera_rig_expects(float x, float y, float z, float readX, float readY, float readZ)
    {
        Transform pivot = Engine.New("pivot").Transform;
        pivot.Euler = new(x, y, z);
        Near(new(readX, readY, readZ), pivot.Euler, 0.02f);
    }

    [Fact]
    public void Turning_right_looks_right_and_turning_down_looks_down()
    {
        Near(Vec3.UnitX, Vec3.Transform(Vec3.UnitZ, Turns.FromEuler(new(0, 90, 0))));
        Near(-Vec3.UnitY, Vec3.Transform(Vec3.UnitZ, Turns.FromEuler(new(90, 0, 0))));
        foreach (Vec3 way in (Vec3[])[new(1, 2, 3), Vec3.UnitY, -Vec3.UnitY, -Vec3.UnitZ])
            Near(Vec3.Normalize(way), Vec3.Transform(Vec3.UnitZ, Turns.Look(way)));
        Assert.Equal(Quat.Identity, Turns.Look(Vec3.Zero));
    }

    /// <summary>Some units are shown mirrored, with all their child objects.</summary>
    [Fact]
    public void World_values_hold_below_mirrored_and_turned_parents()
    {
        foreach (Vec3 scale in Scales)
        {
            Transform root = Engine.New("root").Transform;
            root.LocalPosition = new(5, 0, -3);
            root.LocalEuler = new(0, 180, 0);
            Transform middle = Engine.New("middle", root).Transform;
            middle.LocalScale = scale;
            middle.LocalEuler = new(0, 90, 0);
            Transform leaf = Engine.New("leaf", middle).Transform;
            leaf.Position = new(1, 2, 3);
            leaf.Euler = new(20, 70, 0);

            Near(new(1, 2, 3), leaf.Position);
            Near(new(20, 70, 0), leaf.Euler, 0.01f);
            Near(new(4, 5, 6), leaf.ToLocal(leaf.ToWorld(new(4, 5, 6))));
            // The point (0, 0, 1) lies straight ahead of the object, or straight behind it if the z axis is mirrored. The last scale is
            // left out, because it distorts directions.
            Vec3 drawn = Vec3.Normalize(leaf.ToWorld(Vec3.UnitZ) - leaf.Position);
            if (MathF.Abs(scale.X) == 1)
                Near(leaf.Forward * MathF.Sign(leaf.WorldScale.Z), drawn);

            Vec3 place = leaf.Position;
            Vec3 angles = leaf.Euler;
            leaf.SetParent(null, keepPlace: true);
            Near(place, leaf.Position);
            Near(angles, leaf.Euler, 0.01f);
            leaf.SetParent(middle, keepPlace: false);
            Near(place, leaf.LocalPosition);
        }
    }

    [Fact]
    public void A_point_converted_to_the_space_of_an_object_of_scale_0_is_0()
    {
        Transform gone = Engine.New("gone").Transform;
        gone.LocalScale = Vec3.Zero;
        Assert.Equal(Vec3.Zero, gone.ToLocal(new(1, 2, 3)));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(180, false)]
    [InlineData(180, true)]
    public void A_ray_through_the_screen_point_of_a_field_point_hits_it_again(float side, bool flat)
    {
        Transform pivot = Engine.New("pivot").Transform;
        pivot.Euler = new(0, side, 0);
        SceneCamera camera = Engine.New("camera", pivot).Add<SceneCamera>();
        camera.Transform.LocalPosition = new(2, 40, -38);
        camera.Transform.LocalEuler = new(46, 0, 0);
        camera.Orthographic = flat;
        camera.Size = 20;
        camera.Enabled = false;
        SolidBox ground = Engine.New("ground").Add<SolidBox>();
        ground.Size = new(60, 0, 60);
        ground.Obj.Layer = Layers.Find("Terrain");

        foreach (Vec3 point in (Vec3[])[default, new(11, 0, 22), new(-11, 0, -22), new(3.5f, 0, -7)])
        {
            Vec3 seen = camera.ToScreen(point);
            Assert.True(SolidBox.Hit(camera.RayAt(new(seen.X, seen.Y)), ground.Obj.Layer, out Vec3 hit));
            Near(point, hit, 0.01f);
            Near(point, camera.FromViewport(camera.ToViewport(point)), 0.001f);

            // The matrices that drawing uses agree with the conversions.
            Vec4 clip = Vec4.Transform(new Vec4(point, 1), camera.View * camera.Projection);
            Near(camera.ToViewport(point), new((clip.X / clip.W + 1) / 2, (clip.Y / clip.W + 1) / 2, camera.ToViewport(point).Z), 0.001f);
            Assert.InRange(clip.Z / clip.W, -1, 1);
        }
        Assert.False(SolidBox.Hit(camera.RayAt(default), Layers.Find("UI"), out _));
        Assert.True(camera.ToViewport(camera.Transform.Position - camera.Transform.Forward).Z < 0);
        // What lies ahead and to the right appears on the right.
        Assert.True(camera.ToViewport(camera.Transform.Position + camera.Transform.Forward * 10 + camera.Transform.Right).X > 0.5f);
    }

    private static void Near(Vec3 expected, Vec3 actual, float distance = 1e-4f) =>
        Assert.True(Vec3.Distance(expected, actual) <= distance, $"expected {expected}, got {actual}");
}
