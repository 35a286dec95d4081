namespace RuneClash.Battle;

/// <summary>Scrolls the textures of lines and effects. Their owner calls <see cref="UpdateUV"/>.</summary>
public sealed class UVAnimation : Component
{
    private static readonly int MainTex = Material.PropertyId("_MainTex");

    public List<Drawable> uvRenderer = [];

    /// <summary>Scrolled widths of the texture per second.</summary>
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
