namespace RuneClash.Battle;

/// <summary>
/// Scrolls the texture of a line between units, or behind a projectile. The line calls <see cref="UpdateUV"/> in each frame.
/// </summary>
public sealed class UVAnimation : Component
{
    private static readonly int MainTex = Material.PropertyId("_MainTex");

    public List<Drawable> uvRenderer = [];

    /// <summary>With 1, the texture moves by its whole width (u) or height (v) in a second.</summary>
    public float scrollSpeed = 0.5f;

    public bool bReverse;
    public bool u;
    public bool v;
    private float time;

    public void UpdateUV(float deltaTime)
    {
        time += deltaTime;
        if (!u && !v)
            return;
        float offset = time * scrollSpeed % 1;
        if (bReverse)
            offset = -offset;
        foreach (Drawable drawn in uvRenderer)
            if (drawn.IsAlive())
                foreach (Material material in drawn.Materials)
                    material.SetTextureOffset(MainTex, new Vec2(u ? offset : 0, v ? offset : 0));
    }
}
