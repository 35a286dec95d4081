using Gantry;
using Trellis;

namespace RuneClash.Battle;

/// <summary>The Herald's card without its colours, as long as he is on the field and the card is away.</summary>
public sealed class HeraldAway : Component
{
    private static readonly Shader? Grey = Shader.Find("Extend/UI_RED_Gray");

    public GameHeraldCard? card;
    public UISprite? picture;
    public UISprite? rim;

    private bool isShown = true;

    protected override void HookFrame()
    {
        bool isAway = card is { Obj.OwnActive: false, HR_Unit.IsDead: false };
        if (isAway == isShown)
            return;
        isShown = isAway;
        Draw(picture, card?.card);
        Draw(rim, card?.cardRimFrame);
    }

    private void Draw(UISprite? copy, UISprite? original)
    {
        if (!copy.IsAlive())
            return;
        copy.Obj.SetActive(isShown);
        if (!isShown || !original.IsAlive() || original.atlas is not { } atlas)
            return;
        copy.atlas = atlas;
        copy.spriteName = original.spriteName;
        if (copy.material is not { } now || now.Shader != Grey || now.MainTexture != atlas.spriteMaterial.MainTexture)
            copy.material = new Material(Grey) { Name = "away", MainTexture = atlas.spriteMaterial.MainTexture };
    }
}
