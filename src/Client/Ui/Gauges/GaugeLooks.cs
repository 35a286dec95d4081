namespace RuneClash.Ui;

/// <summary>The four sprites of a bar, of which one or two are visible. Any of them may be null.</summary>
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
