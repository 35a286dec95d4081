namespace RuneClash.Ui;

/// <summary>
/// The sprites of a <see cref="GUIGauge"/>: for an amount that can't grow any more, for a full bar, for one that is not full, and for a
/// special case that replaces the others (see <see cref="GUIGauge.Spr_Foreground_Config"/>). Any of them may be null.
/// </summary>
internal readonly record struct GaugeLooks(UISprite? Max, UISprite? High, UISprite? Low, UISprite? Config)
{
    public static void Show(UISprite? sprite, bool on) => sprite.Show(on);

    public void Hide()
    {
        Show(Max, false);
        Show(High, false);
        Show(Low, false);
        Show(Config, false);
    }
}
