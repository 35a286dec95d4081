using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>The shader of figures, with its values.</summary>
/// <param name="variant">
/// Preprocessor symbols for the shader. "FAR" is for figures that are small on the screen, "NEAR" for very large ones. "RARE" adds
/// <see cref="Material.Ramp"/> and <see cref="Material.Cutout"/>. They take time for each pixel even when they are not used, so most
/// figures are drawn without "RARE".
/// </param>
internal sealed class BodyProgram(IGraphicsDevice device, params string[] variant)
{
    private readonly ShaderProgram at = new(device, "body.vert", "body.frag", variant);

    /// <summary>Locations of the uniforms that are set for each figure, looked up once.</summary>
    private (int Parts, int Main, int Light, int Shaded, int Tint, int Mood) perFigure;

    public void Begin(in View view, in TargetHandle shadows, in Mat4 toShadows)
    {
        if (perFigure == default)
            perFigure = (at["parts"], at["teamMain"], at["teamLight"], at["shaded"], at["tint"], at["mood"]);
        at.Use();
        device.Set(at["toPicture"], view.ToPicture);
        device.Set(at["toLight"], view.ToLight);
        device.Set(at["eye"], view.Eye);
        device.Set(at["toShadows"], toShadows);
        device.Set(at["shadows"], 0, shadows.Depth);
    }

    public void SetFigure(MeshView figure, Vec3 main, Vec3 light)
    {
        device.Set(perFigure.Parts, figure.Rows());
        device.Set(perFigure.Main, main);
        device.Set(perFigure.Light, light);
        device.Set(perFigure.Shaded, figure.ReceivesShadow ? 1f : 0);
    }

    public void SetMaterial(Material? material, Color color)
    {
        device.Set(perFigure.Tint, new Vec4(color.R, color.G, color.B, Math.Min(1, color.A)));
        device.Set(
            perFigure.Mood,
            material == null ? default : new Vec4(material.Flash * 0.55f, material.Grey, material.Ramp == null ? 0 : 1, material.Cutout)
        );
        if (material?.Ramp is { } ramp)
            device.Set(at["ramp"], 1, ramp.On(device));
    }
}
