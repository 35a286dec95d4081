using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>Draws the figures of a world, with their shadows and outlines.</summary>
internal sealed class FigurePainter : IDisposable
{
    /// <summary>The two colours of the parts that show a figure's side. The index is <see cref="Side"/>: no side, own, enemy.</summary>
    private static readonly (Vec3 Main, Vec3 Light)[] SideColours =
    [
        (new Vec3(0.55f, 0.42f, 0.28f), new Vec3(0.9f, 0.8f, 0.6f)),
        (Rgb(0x1c9fc4), Rgb(0xd9f4f2)),
        (Rgb(0xd8452f), Rgb(0xffd9a8)),
    ];

    /// <summary>Colours of the outlines. The index is <see cref="Side"/>.</summary>
    private static readonly Vec3[] SideLines = [new(0.15f, 0.10f, 0.07f), Rgb(0x0b5a92), Rgb(0x96190f)];

    /// <summary>
    /// Levels of detail below <see cref="Mesh.Detail.Full"/> are used only without a graphics chip, and only if a square of the board at
    /// the figure's distance is at most this wide, in pixels.
    /// </summary>
    private const float FullFrom = 37;

    /// <summary>
    /// <see cref="Mesh.Detail.Fine"/> is used when a square of the board at the figure's distance, multiplied by the figure's scale, is
    /// wider than this, in pixels. Orthographic cameras, as in the interface, always use it, because their <see cref="View.Scale"/> is
    /// infinite.
    /// </summary>
    private const float FineFrom = 150;

    /// <summary>
    /// After this many bodies <see cref="IGraphicsDevice.Hurry"/> lets the driver start with them while the next ones are submitted.
    /// </summary>
    private const int Squad = 16;

    private readonly IGraphicsDevice device;
    private readonly BodyProgram body;
    private readonly BodyProgram rareBody;
    private readonly BodyProgram farBody;
    private readonly BodyProgram nearBody;
    private readonly ShaderProgram line;
    private readonly ShaderProgram shadow;
    private readonly (int Parts, int ToPicture, int Width, int Tint) atLine;
    private readonly (int Parts, int ToLight, int Sheet) atShadow;

    /// <summary>Draws most small figures, faster than one by one. null with a graphics chip.</summary>
    private readonly Throng? throng;

    /// <summary>The figures that are drawn one by one.</summary>
    private readonly List<MeshView> figures = [];

    public FigurePainter(IGraphicsDevice device)
    {
        this.device = device;
        body = new BodyProgram(device);
        rareBody = new BodyProgram(device, "RARE");
        farBody = new BodyProgram(device, "FAR");
        nearBody = new BodyProgram(device, "NEAR");
        line = new ShaderProgram(device, "outline.vert", "plain.frag");
        shadow = new ShaderProgram(device, "sheet.vert", "plain.frag");
        atLine = (line["parts"], line["toPicture"], line["width"], line["tint"]);
        atShadow = (shadow["parts"], shadow["toLight"], shadow["sheet"]);
        throng = device.IsSoftware ? new Throng(device) : null;
    }

    /// <summary>Takes over the figures of this frame, which are sorted with the nearest first.</summary>
    public void Gather(List<MeshView> seen, in Throng.Scene scene)
    {
        figures.Clear();
        throng?.Clear();
        foreach (MeshView figure in seen)
            if (throng == null || !TryAddToThrong(figure, scene))
                figures.Add(figure);
    }

    private bool TryAddToThrong(MeshView figure, in Throng.Scene scene)
    {
        Mesh.Detail detail = DetailOf(figure, scene.View);
        List<Material> materials = figure.Used;
        Material? material = materials.Count > 0 ? materials[0] : null;
        // `Throng` draws only small, opaque figures with a single material that has no ramp and no cutout.
        if (
            detail > Mesh.Detail.Light
            || !IsOpaque(materials)
            || material is { Ramp: not null } or { Cutout: > 0 }
            || materials.FindLastIndex(static one => one != null) > 0
            || figure.Mesh!.RowsOf(detail, SideColours) is not { } rows
        )
            return false;
        ReadOnlySpan<Vec4> parts = figure.Rows();
        Vec3 line = SideLines[(int)figure.Side];
        return throng!.Add(
            rows,
            parts,
            new Throng.Look(
                (int)figure.Side,
                Line: material is { Shader.IsOutlined: false } ? null : SolidCorner.Pack(line.X, line.Y, line.Z, 1),
                Tint: material?.Color ?? Color.White,
                // even the strongest flash leaves some of the figure's own colours
                Flash: (material?.Flash ?? 0) * 0.55f,
                Grey: material?.Grey ?? 0,
                figure.ReceivesShadow,
                figure.CastsShadow,
                figure.IsMirrored
            ),
            scene
        );
    }

    /// <summary>Draws the figures' shadows on the ground as seen from above, white on black.</summary>
    public void PaintShadows(in View view, in TargetHandle sheet)
    {
        device.UseTarget(sheet);
        device.Clear(Color.Clear);
        throng?.PaintShadows();
        if (figures.Count == 0)
            return;
        shadow.Use();
        device.Set(atShadow.ToLight, view.ToLight);
        device.Set(atShadow.Sheet, view.Sheet);
        device.Set(shadow["tint"], Vec4.One);
        foreach (MeshView figure in figures)
        {
            if (!figure.CastsShadow || !TryGetBody(figure, view, out Mesh.Body? mesh))
                continue;
            ReadOnlySpan<Vec4> rows = figure.Rows();
            device.Use(Blend.None, figure.IsMirrored ? Cull.Front : Cull.Back, DepthUse.None);
            device.Set(atShadow.Parts, rows);
            device.Draw(mesh.Handle, mesh.Count, mesh.ShellCount);
        }
    }

    public void PaintBodies(in View view, in TargetHandle shadows, in Mat4 toShadows, bool opaque)
    {
        if (opaque)
            throng?.PaintBodies(view, shadows, toShadows);
        BodyProgram? used = null;
        for (int turn = 0; turn < figures.Count; turn++)
        {
            // The nearest figures come first. Transparent ones are drawn in the opposite order, because what shows through them has to be
            // drawn before them.
            MeshView figure = figures[opaque ? turn : figures.Count - 1 - turn];
            List<Material> materials = figure.Used;
            if (IsOpaque(materials) != opaque || !TryGetBody(figure, view, out Mesh.Body? mesh))
                continue;
            // With several materials the body is drawn once with each, one over the other.
            for (int i = 0; i < Math.Max(1, materials.Count); i++)
            {
                Material? material = i < materials.Count ? materials[i] : null;
                if (i > 0 && material == null)
                    continue;
                Color color = material?.Color ?? Color.White;
                if (color.A <= 0)
                    continue;
                BodyProgram wanted = material is { Ramp: not null } or { Cutout: > 0 } ? rareBody : ProgramFor(DetailOf(figure, view));
                if (wanted != used)
                    (used = wanted).Begin(view, shadows, toShadows);
                used.SetFigure(figure, SideColours[(int)figure.Side].Main, SideColours[(int)figure.Side].Light);
                device.Use(
                    i == 0 && opaque ? Blend.None : Blend.Premultiplied,
                    figure.IsMirrored ? Cull.Front : Cull.Back,
                    DepthUse.TestAndWrite
                );
                used.SetMaterial(material, color);
                device.Draw(mesh.Handle, 0, mesh.Count);
            }
            if (turn % Squad == Squad - 1)
                device.Hurry();
        }
    }

    /// <param name="width">Width of the outlines, as a share of half the picture's width and height.</param>
    public void PaintLines(in View view, Vec2 width)
    {
        throng?.PaintLines();
        if (figures.Count == 0)
            return;
        line.Use();
        device.Set(atLine.ToPicture, view.ToPicture);
        device.Set(atLine.Width, width);
        foreach (MeshView figure in figures)
        {
            List<Material> materials = figure.Used;
            if (
                !IsOpaque(materials)
                || materials.Count > 0 && (materials[0].Shader is { IsOutlined: false } || materials[0].Cutout > 0)
                || !TryGetBody(figure, view, out Mesh.Body? mesh)
            )
                continue;
            device.Use(Blend.None, figure.IsMirrored ? Cull.Back : Cull.Front, DepthUse.TestAndWrite);
            device.Set(atLine.Tint, new Vec4(SideLines[(int)figure.Side], 1));
            device.Set(atLine.Parts, figure.Rows());
            device.Draw(mesh.Handle, mesh.Count, mesh.ShellCount);
        }
    }

    private BodyProgram ProgramFor(Mesh.Detail detail) =>
        detail switch
        {
            Mesh.Detail.Fine => nearBody,
            Mesh.Detail.Full => body,
            _ => farBody,
        };

    private static bool IsOpaque(List<Material> materials) => materials.Count == 0 || materials[0].Color.A >= 1;

    /// <summary>Gets the body at the level of detail that suits its size on the screen. Returns false when the mesh has none.</summary>
    private bool TryGetBody(MeshView figure, in View view, out Mesh.Body body)
    {
        body = figure.Mesh!.On(device, DetailOf(figure, view))!;
        return body != null;
    }

    /// <summary>
    /// The level of detail by the size on the screen. Levels below Full are chosen only without a graphics chip, because each triangle
    /// takes time there.
    /// </summary>
    private Mesh.Detail DetailOf(MeshView figure, in View view)
    {
        float pixelsPerNode = view.Scale / Math.Max(0.1f, Vec3.Distance(figure.Transform.Position, view.Eye));
        return pixelsPerNode * figure.Transform.WorldScale.Y > FineFrom ? Mesh.Detail.Fine
            : pixelsPerNode > FullFrom || !device.IsSoftware ? Mesh.Detail.Full
            : view.IsCrowded ? Mesh.Detail.Crowd
            : Mesh.Detail.Light;
    }

    public void Dispose() => throng?.Dispose();

    private static Vec3 Rgb(int hex) => new Vec3(hex >> 16, hex >> 8 & 255, hex & 255) / 255;
}
