namespace RuneClash.Battle;

/// <summary>The Herald's card without its colours, as long as it is away: he is on the field, or has fallen and waits for the next crown.</summary>
public sealed class HeraldAway : Component
{
    private static readonly Shader? Grey = Shader.Find("Extend/UI_RED_Gray");

    public GameHeraldCard? card;
    public UISprite? picture;
    public UISprite? rim;

    /// <summary>A fallen Herald comes back with the double mana, unless a toppled tower calls him before.</summary>
    public SceneObject? back;

    public UILabel? backTime;

    private bool isShown = true;
    private int shownSeconds = -1;

    protected override void HookFrame()
    {
        bool isAway = card is { Obj.OwnActive: false };
        ShowBack(
            isAway && card!.HR_Unit is not { IsDead: false } && MainSystem.GameMain.Rule_ is { isRuneclash: true } rule
                ? InGameUI.SecondsToDoubleMana(rule)
                : 0
        );
        if (isAway == isShown)
            return;
        isShown = isAway;
        Draw(picture, card?.card);
        Draw(rim, card?.cardRimFrame);
    }

    private void ShowBack(int seconds)
    {
        if (seconds == shownSeconds)
            return;
        shownSeconds = seconds;
        back.Show(seconds > 0);
        backTime.Write(Numerals.Minutes(seconds));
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
