namespace RuneClash.Battle;

/// <summary>
/// Shows a grey copy of the Herald's card while the card itself is hidden: he is on the board, or no royalty is left to summon him.
/// </summary>
public sealed class HeraldAway : Component
{
    private static readonly Shader? Grey = Shader.Find("Extend/UI_RED_Gray");

    public GameHeraldCard? card;
    public UISprite? picture;
    public UISprite? rim;

    /// <summary>
    /// Countdown to the double mana time, which brings new royalty. A dead Herald can be summoned again then, or earlier when the player
    /// destroys a tower.
    /// </summary>
    public SceneObject? back;

    public UILabel? backTime;

    private bool isShown = true;
    private int shownSeconds = -1;

    protected override void HookFrame()
    {
        bool isAway = card is { Obj.OwnActive: false };
        bool isDead = isAway && card!.HR_Unit is not { IsDead: false };
        ShowBack(isDead && MainSystem.GameMain.Rule_ is { isRuneclash: true } rule ? InGameUI.SecondsToDoubleMana(rule) : 0);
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
