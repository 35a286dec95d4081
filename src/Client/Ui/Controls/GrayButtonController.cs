using System.Runtime.CompilerServices;
using K.Utils;

namespace RuneClash.Ui;

/// <summary>Greys out the pictures and texts on and below its object, and restores their colours.</summary>
public class GrayButtonController : Component
{
    private static readonly Color Gray = new(0.5f, 0.5f, 0.5f);

    /// <summary>The grey copy of each material. Sprites share the copies, so that they can be drawn together.</summary>
    private static readonly ConditionalWeakTable<Material, Material> Grays = [];

    /// <summary>Leaves the colours as they are, and only enables or disables the touch areas.</summary>
    public bool keepsColors;

    private readonly List<(UISprite Sprite, Material? Own)> sprites = [];
    private readonly List<(UILabel Label, Color Own)> labels = [];
    private readonly List<(UITexture Texture, Material? Own)> textures = [];
    private List<(BoxArea Area, bool Own)>? areas;

    public bool m_IsGray { get; private set; }

    /// <param name="applyCollider">Whether to enable or disable the touch areas too.</param>
    public void SetTrigger(bool isGray, bool applyCollider)
    {
        RememberAreas();
        m_IsGray = isGray;
        if (applyCollider)
            SwitchAreas(!isGray);
        if (keepsColors)
            return;
        foreach ((UISprite sprite, Material? own) in sprites)
            if (sprite.IsAlive() && sprite.atlas is { } atlas)
                sprite.material = isGray ? GrayOf(own ?? atlas.spriteMaterial) : own;
        foreach ((UILabel label, Color own) in labels)
            if (label.IsAlive())
                label.color = isGray ? Gray : own;
        foreach ((UITexture texture, Material? own) in textures)
            if (texture.IsAlive() && (own ?? texture.material) is { } material)
                texture.material = isGray ? GrayOf(material) : own;
    }

    /// <summary>Call it after pictures or texts were added or removed. If the button was grey, it has its own colours afterwards.</summary>
    public void RefreshCache()
    {
        if (m_IsGray)
            SetTrigger(false, false);
        Collect();
    }

    protected override void HookCreated() => RememberAreas();

    private void RememberAreas()
    {
        if (areas is not null)
            return;
        areas = [];
        foreach (BoxArea area in Obj.All<BoxArea>(true))
            areas.Add((area, area.Enabled));
        Collect();
    }

    private void Collect()
    {
        sprites.Clear();
        labels.Clear();
        textures.Clear();
        foreach (UIWidget widget in Obj.All<UIWidget>(true))
        {
            switch (widget)
            {
                case UISprite sprite:
                    sprites.Add((sprite, sprite.material == sprite.atlas?.spriteMaterial ? null : sprite.material));
                    break;
                case UILabel label:
                    labels.Add((label, label.color));
                    break;
                case UITexture texture:
                    textures.Add((texture, texture.shader == null ? null : texture.material));
                    break;
            }
        }
    }

    private static Material? GrayOf(Material? material) =>
        material == null
            ? null
            : Grays.GetValue(material, static own => new Material(own) { Shader = TextureUtil.ui_shader_ExteneduiGray });

    private void SwitchAreas(bool on)
    {
        foreach ((BoxArea area, bool own) in areas!)
            if (area.IsAlive())
                area.Enabled = on && own && area.Obj.Get<UIButton>() is not { isEnabled: false };
    }
}
