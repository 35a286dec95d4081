/*
 * Turns a list of meshes and a view into pictures in targets that the caller owns; apart from its
 * shaders it keeps nothing between calls. SceneryPicture calls PaintShadows when objects or light
 * have changed, and Paint then reads that shadow map with the same matrix. A fine picture goes
 * through Paint, Soften and Shrink. While the camera moves, Paint makes a plain picture, and
 * Recall fills in its blurred part from the last softened one. The last three are passes over the
 * whole target, drawn with the single triangle of ScreenPainter.Cover.
 */
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Draws the ground and the objects that rarely move, with soft shadows. That is slow, so <see cref="SceneryPicture"/> keeps the result.
/// </summary>
internal sealed class SceneryPainter
{
    /// <summary>Candle light on the ground: X, Y and Z = its middle, W = how far it reaches, in nodes (squares of the board).</summary>
    private static readonly Vec4 Lamp = new(0, 0, 0, 34);

    private readonly IGraphicsDevice device;
    private readonly ScreenPainter screen;
    private readonly ShaderProgram depth;
    private readonly ShaderProgram thing;
    private readonly ShaderProgram ground;
    private readonly ShaderProgram soften;
    private readonly ShaderProgram shrink;
    private readonly ShaderProgram recall;

    public SceneryPainter(IGraphicsDevice device, ScreenPainter screen)
    {
        this.device = device;
        this.screen = screen;
        depth = new ShaderProgram(device, "depth.vert", "nothing.frag");
        thing = new ShaderProgram(device, "body.vert", "still.frag");
        ground = new ShaderProgram(device, "ground.vert", "ground.frag");
        soften = new ShaderProgram(device, "screen.vert", "soften.frag");
        shrink = new ShaderProgram(device, "screen.vert", "shrink.frag");
        recall = new ShaderProgram(device, "screen.vert", "recall.frag");
    }

    /// <summary>
    /// The matrix must also be given to Paint for as long as this map is used, or the shadows would
    /// be looked up in the wrong places. Flat meshes are left out, so the ground receives shadows
    /// but casts none.
    /// </summary>
    public void PaintShadows(List<MeshView> things, in TargetHandle shadows, in Mat4 toShadows)
    {
        device.UseTarget(shadows);
        device.Clear(Color.Clear);
        device.Use(Blend.None, Cull.None, DepthUse.TestAndWrite);
        depth.Use();
        device.Set(depth["toPicture"], toShadows);
        foreach (MeshView view in things)
        {
            if (!view.CastsShadow || view.Mesh!.Flat != null || view.Mesh.On(device, Mesh.Detail.Full) is not { } body)
                continue;
            device.Set(depth["parts"], view.Rows());
            // The shell's indexes follow those of the visible body in the same mesh. With a Count
            // of 300 and a ShellCount of 60, this draws indexes 300 to 359, while Paint draws 0 to
            // 299.
            device.Draw(body.Handle, body.Count, body.ShellCount);
        }
    }

    public void Paint(List<MeshView> things, in View view, in TargetHandle to, in TargetHandle shadows, in Mat4 toShadows, Color background)
    {
        device.UseTarget(to);
        device.Clear(background);
        // Blending stays off because alpha holds a value for the shadows of figures here, not
        // opacity.
        device.Use(Blend.None, Cull.None, DepthUse.TestAndWrite);
        Begin(ground, view, shadows, toShadows);
        device.Set(ground["lamp"], Lamp);
        foreach (MeshView flat in things)
        {
            // A flat mesh without a surface is drawn by neither loop, because the second one skips
            // all flat meshes.
            if (flat.Mesh is not { Flat: { } form, Surface: { } surface } mesh)
                continue;
            device.Set(ground["parts"], flat.Rows());
            // Unit 0 already holds the shadow map, which Begin has set.
            device.Set(ground["surface"], 1, surface.On(device));
            device.Set(ground["shine"], form.Shine);
            // Six indexes are two triangles, one quad.
            device.Draw(mesh.On(device, Mesh.Detail.Full)!.Handle, 0, 6);
        }

        Begin(thing, view, shadows, toShadows);
        foreach (MeshView solid in things)
        {
            if (solid.Mesh!.Flat != null || solid.Mesh.On(device, Mesh.Detail.Full) is not { } body)
                continue;
            device.Set(thing["parts"], solid.Rows());
            // Mirroring reverses the winding of the triangles, so the faces to leave out are then
            // the ones that count as front.
            device.Use(Blend.None, solid.IsMirrored ? Cull.Front : Cull.Back, DepthUse.TestAndWrite);
            device.Draw(body.Handle, 0, body.Count);
        }
    }

    /// <summary>Copies the picture and blurs it where it lies beyond the board.</summary>
    public void Soften(in TargetHandle from, in TargetHandle to, in View view, Vec4 board)
    {
        device.UseTarget(to);
        device.Use(Blend.None, Cull.None, DepthUse.None);
        soften.Use();
        device.Set(soften["scenery"], 0, from.Color);
        device.Set(soften["sceneryDepth"], 1, from.Depth);
        device.Set(soften["toWorld"], view.ToWorld);
        device.Set(soften["board"], board);
        // Without the cast, whole numbers would be divided: 1920 / 1080 would give 1 instead of
        // about 1.78.
        device.Set(soften["aspect"], (float)from.Width / from.Height);
        screen.Cover();
    }

    /// <summary>
    /// Colours and depths come separately because the softened target has no depth; the depth is
    /// still that of the picture before the blur. A width of 1920 is shrunk from 3840, but above
    /// 2048 both sizes are equal.
    /// </summary>
    public void Shrink(int colors, int depths, in TargetHandle to)
    {
        device.UseTarget(to);
        // Depth is written too, since ScreenPainter later reads it from this target. As the test
        // is on, old depths have to be cleared before the pass.
        device.Use(Blend.None, Cull.None, DepthUse.TestAndWrite);
        device.Clear(Color.Clear);
        shrink.Use();
        device.Set(shrink["scenery"], 0, colors);
        device.Set(shrink["sceneryDepth"], 1, depths);
        screen.Cover();
    }

    /// <summary>
    /// Copies <paramref name="plain"/>, a quickly drawn picture of the scenery without blur. Beyond the board it takes the pixels of
    /// <paramref name="fine"/> instead, the last picture that is blurred there. The camera may have moved since then.
    /// </summary>
    public void Recall(in TargetHandle plain, int fine, in Mat4 toFine, in TargetHandle to, in View view, Vec4 board)
    {
        device.UseTarget(to);
        device.Use(Blend.None, Cull.None, DepthUse.TestAndWrite);
        device.Clear(Color.Clear);
        recall.Use();
        device.Set(recall["scenery"], 0, plain.Color);
        device.Set(recall["sceneryDepth"], 1, plain.Depth);
        device.Set(recall["fine"], 2, fine);
        device.Set(recall["toWorld"], view.ToWorld);
        // This is the matrix of the view in which the fine picture was drawn, while toWorld
        // belongs to the present view. Together they lead from a pixel now to its place in the
        // older picture.
        device.Set(recall["toFine"], toFine);
        device.Set(recall["board"], board);
        screen.Cover();
    }

    /// <summary>
    /// Sets what both shaders of Paint share. It has to come before their other values, because a
    /// location is only a number and counts for the program in use.
    /// </summary>
    private void Begin(ShaderProgram program, in View view, in TargetHandle shadows, in Mat4 toShadows)
    {
        program.Use();
        device.Set(program["toPicture"], view.ToPicture);
        device.Set(program["toLight"], view.ToLight);
        device.Set(program["eye"], view.Eye);
        device.Set(program["toShadows"], toShadows);
        device.Set(program["shadows"], 0, shadows.Depth);
    }
}
