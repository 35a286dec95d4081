namespace Gantry;

/// <summary>A soft picture of what lies behind a window. It is taken once, of all that is drawn before the widget that shows it.</summary>
public static class Behind
{
    /// <summary>Softened it needs no more.</summary>
    private const int Width = 480, Height = 270;

    public static Texture Picture { get; } = Texture.NewPicture(Width, Height);

    /// <summary>The next frame begins with taking it anew.</summary>
    internal static bool IsWanted { get; set; }

    public static void Take() => IsWanted = true;
}
