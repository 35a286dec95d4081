/*
 * Calculates with colours channel by channel, alpha included. Channels are not clamped, so results
 * can leave the range 0 to 1.
 */
namespace Gantry;

/// <summary>Red, green, blue and alpha, each from 0 to 1. The colours are not premultiplied by alpha.</summary>
public record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => new(1, 1, 1);
    public static Color Black => new(0, 0, 0);
    public static Color Clear => new(0, 0, 0, 0);

    /// <summary>
    /// The float divisor prevents integer division: 51 gives 0.2, not 0.
    /// </summary>
    public static Color From255(int r, int g, int b, int a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    public static Color Mix(Color from, Color to, float share)
    {
        float t = float.Clamp(share, 0, 1);
        return new(from.R + (to.R - from.R) * t, from.G + (to.G - from.G) * t, from.B + (to.B - from.B) * t, from.A + (to.A - from.A) * t);
    }

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>
    /// Alpha is scaled too, so a factor of 0.5 also halves the opacity.
    /// </summary>
    public static Color operator *(Color a, float factor) => new(a.R * factor, a.G * factor, a.B * factor, a.A * factor);
}
