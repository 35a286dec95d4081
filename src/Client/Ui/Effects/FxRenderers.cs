namespace RuneClash.Ui;

/// <summary>
/// Sets the drawing order of an effect in the interface, its alpha, and the panel that clips it. To do so, it changes the materials of the
/// effect.
/// </summary>
internal sealed class FxRenderers
{
    private static readonly int TintColor = Material.PropertyId("_TintColor");
    private static readonly int ClipRange = Material.PropertyId("_ClipRange");
    private static readonly int ClipArgs = Material.PropertyId("_ClipArgs");

    private readonly List<(Material Material, float Alpha)> all = [];

    /// <summary>The materials that a panel can clip.</summary>
    private readonly List<Material> clipped = [];

    /// <param name="isClipped">Uses shaders that can clip. Materials without such a shader are never clipped.</param>
    public FxRenderers(SceneObject effect, bool isClipped)
    {
        foreach (Drawable drawable in effect.All<Drawable>(true))
        {
            if (drawable is Particles particles)
                particles.HasGround = false;
            foreach (Material material in drawable.Materials)
            {
                all.Add((material, material.GetColor(TintColor).A));
                if (isClipped && MakeClippable(material))
                    clipped.Add(material);
            }
        }
    }

    /// <returns>false if there is no shader that can clip.</returns>
    public static bool MakeClippable(Material material)
    {
        const string ending = "_Clip";
        if (material.Shader is not { } shader)
            return false;
        if (shader.Name.EndsWith(ending, System.StringComparison.Ordinal))
            return true;
        if (Shader.Find(shader.Name + ending) is not { } twin)
            return false;
        material.Shader = twin;
        return true;
    }

    /// <summary>Clips a material to a panel. null = the material is not clipped.</summary>
    public static void Clip(Material material, Panel? panel)
    {
        // The shader draws a point p only if |(p + range.xy) * range.zw| is below 1 in both x and y. `args` says how steeply the effect
        // fades out before that limit; 1000 = a hard edge.
        Vec4 range = default;
        Vec4 args = new(1000, 1000, 0, 0);
        if (panel is { clips: true } && panel.IsAlive())
        {
            Vec4 area = panel.drawRange;
            Vec2 soft = panel.clipSoftness;
            Vec3 place = panel.Transform.Position;
            Vec3 scale = panel.Transform.WorldScale;
            range = new(-(place.X + area.X * scale.X), -(place.Y + area.Y * scale.Y), 1 / (area.Z * scale.X), 1 / (area.W * scale.Y));
            args = new(soft.X > 0 ? area.Z / soft.X : 1000, soft.Y > 0 ? area.W / soft.Y : 1000, 0, 0);
        }
        material.SetVector(ClipRange, range);
        material.SetVector(ClipArgs, args);
    }

    public void SetRenderQ(int queue)
    {
        foreach ((Material material, _) in all)
            material.RenderQueue = queue;
    }

    /// <param name="alpha">Share of the original alpha.</param>
    public void Fade(float alpha)
    {
        foreach ((Material material, float own) in all)
            if (material.Has(TintColor))
                material.SetColor(TintColor, material.GetColor(TintColor) with { A = own * alpha });
    }

    public void Clip(Panel? panel)
    {
        foreach (Material material in clipped)
            Clip(material, panel);
    }
}
