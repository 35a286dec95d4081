/*
 * Animates one shader property on the first material of each listed mesh. HookFrame samples the
 * curve, hands the value to the subclass's Apply, then moves the timeline by speed; past 1 it
 * takes a new position from Restart or deactivates the object. Both subclasses rely on the
 * property id that the base HookFirstRun looks up.
 */
namespace RuneClash.Battle;

/// <summary>Changes a value in the materials of some meshes along a curve, once or in a loop.</summary>
public abstract class KfxShaderController : Component
{
    public List<Drawable?> renderers_ = [];
    public string shaderPropertyName = "";

    /// <summary>Value at each time from 0 to 1.</summary>
    public KeyCurve? curve;

    public float speed = 1;
    public bool loop = true;

    /// <summary>Position on the curve. It is kept while the object is hidden.</summary>
    protected float timeline;

    protected int ShaderPropertyId { get; private set; }

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        ShaderPropertyId = Material.PropertyId(shaderPropertyName);
        return null;
    }

    protected override void HookFrame()
    {
        if (renderers_.Count == 0)
        {
            Obj.SetActive(false);
            return;
        }
        // The value is applied before the timeline moves. With speed 1 and frames of 0.4 s, a run
        // samples 0, 0.4 and 0.8, and 1.2 then ends it. Without a curve the value is 0.
        Apply(curve?.At(timeline) ?? 0);
        timeline += Clock.Delta * speed;
        if (timeline <= 1)
            return;
        if (loop)
            timeline = Restart(timeline);
        else
            Obj.SetActive(false);
    }

    protected abstract void Apply(float value);

    protected abstract float Restart(float time);

    protected static Material? MaterialOf(Drawable? renderer) =>
        renderer.IsAlive() && renderer.Materials.Count > 0 ? renderer.Materials[0] : null;
}

/// <summary>Changes the meshes from their original colours to another one.</summary>
public sealed class KfxShaderController_Color : KfxShaderController
{
    public Color destColor;

    private readonly List<Color> originColor = [];

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        // Has and GetColor below need the id that the base method sets, so this call comes first.
        _ = base.HookFirstRun();
        originColor.Clear();
        foreach (Drawable? renderer in renderers_)
            if (MaterialOf(renderer) is { } material && material.Has(ShaderPropertyId))
                originColor.Add(material.GetColor(ShaderPropertyId));
        return null;
    }

    protected override void Apply(float value)
    {
        // Counts only meshes that pass the test, as HookFirstRun did. If the second of three lacks
        // the property, the third uses originColor[1], so both tests must accept the same meshes.
        int index = 0;
        foreach (Drawable? renderer in renderers_)
            if (MaterialOf(renderer) is { } material && material.Has(ShaderPropertyId) && index < originColor.Count)
                material.SetColor(ShaderPropertyId, Color.Mix(originColor[index++], destColor, value));
    }

    protected override float Restart(float time) => 0;
}

public sealed class KfxShaderController_Float : KfxShaderController
{
    public float curveMultiple;

    protected override void Apply(float value)
    {
        foreach (Drawable? renderer in renderers_)
            MaterialOf(renderer)?.SetFloat(ShaderPropertyId, value * curveMultiple);
    }

    /// <summary>
    /// Keeps the overshoot, so 1.2 goes on at 0.2 and the loop doesn't lose time.
    /// </summary>
    protected override float Restart(float time) => time - 1;
}
