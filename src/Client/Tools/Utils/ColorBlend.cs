namespace K.Utils;

public static class ColorBlend
{
    /// <summary>Blends three colours. Ratio 0 is the first one, 0.5 the second, and 1 the third.</summary>
    public static Color GetBlendedColor(Color maxColor, Color midColor, Color minColor, float ratio)
    {
        float max = MathF.Max(0.5f - ratio, 0);
        float min = MathF.Max(ratio - 0.5f, 0);
        float mid = 0.5f - MathF.Abs(0.5f - ratio);
        float Mix(float a, float b, float c) => 2 * (a * max + b * mid + c * min);
        return new(
            Mix(maxColor.R, midColor.R, minColor.R),
            Mix(maxColor.G, midColor.G, minColor.G),
            Mix(maxColor.B, midColor.B, minColor.B)
        );
    }

    /// <summary>Parses three or four numbers from 0 to 255. An invalid one counts as 0.</summary>
    /// <returns>False if there are fewer than three. The colour is white then.</returns>
    public static bool ConvertToColor(string? text, char splitToken, out Color color)
    {
        color = Color.White;
        if (string.IsNullOrEmpty(text) || text.Split(splitToken) is not { Length: >= 3 } parts)
            return false;
        float Part(int index) => byte.TryParse(parts[index], out byte value) ? value / 255f : 0;
        color = new(Part(0), Part(1), Part(2), parts.Length > 3 ? Part(3) : 1);
        return true;
    }
}
