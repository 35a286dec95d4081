namespace Gantry;

/// <summary>
/// Blurred pictures of the screen that are shown behind windows. Each shows everything that is drawn before the widget which uses it, and
/// is taken only when <see cref="Take"/> was called.
/// </summary>
public static class Behind
{
    /// <summary>Size of the pictures in pixels. Blurred pictures don't need more.</summary>
    private const int Width = 480;
    private const int Height = 270;

    /// <summary>One picture for a window, and one for another window that opens over it.</summary>
    public static IReadOnlyList<Texture> Pictures { get; } = [Texture.NewPicture(Width, Height), Texture.NewPicture(Width, Height)];

    /// <summary>Pictures that the next frame takes before it draws the screen.</summary>
    internal static HashSet<Texture> Wanted { get; } = [];

    internal static bool Shows(Texture? picture) => picture == Pictures[0] || picture == Pictures[1];

    public static void Take(Texture picture) => Wanted.Add(picture);
}
