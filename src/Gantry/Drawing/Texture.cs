namespace Gantry;

/// <summary>A picture. Its size is known without a graphics chip.</summary>
public sealed class Texture : Asset
{
    public int Width { get; init; }
    public int Height { get; init; }

    /// <summary>A picture that a camera draws into.</summary>
    public static Texture NewTarget(int width, int height, bool depth) => new() { Width = width, Height = height };
}
