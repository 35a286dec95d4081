namespace Gantry;

/// <summary>Soft pictures of what lies behind windows. Each is taken once, of all that is drawn before the widget that shows it.</summary>
public static class Behind
{
    /// <summary>Softened they need no more.</summary>
    private const int Width = 480;
    private const int Height = 270;

    /// <summary>One for a window, and one for another that opens over it.</summary>
    public static IReadOnlyList<Texture> Pictures { get; } = [Texture.NewPicture(Width, Height), Texture.NewPicture(Width, Height)];

    /// <summary>The next frame begins with taking them anew.</summary>
    internal static HashSet<Texture> Wanted { get; } = [];

    internal static bool Shows(Texture? picture) => picture == Pictures[0] || picture == Pictures[1];

    public static void Take(Texture picture) => Wanted.Add(picture);
}
