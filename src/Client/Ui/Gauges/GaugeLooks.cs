namespace RuneClash.Ui;

/// <summary>The sprites of a <see cref="GUIGauge"/>, one for each of its states. Any of them may be null.</summary>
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
