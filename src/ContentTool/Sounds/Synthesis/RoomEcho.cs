using System.Runtime.Intrinsics;

namespace RuneClash.ContentTool.Sounds;

/// <summary>A small wooden room: eight echoes that feed each other and lose their treble.</summary>
internal static class RoomEcho
{
    private const int Lines = 8;

    /// <summary>Samples that the echoes look back; all lie in one ring, the values of one moment side by side.</summary>
    private const int Ring = 2048;

    /// <summary>How much of the treble a wall gives back.</summary>
    private const float Wall = 0.55f;

    private static readonly int[] Delays = [487, 601, 743, 877, 1021, 1187, 1361, 1597];

    /// <summary>Adds the room to one or two sides. A loop passes twice, so that its end rings into its start.</summary>
    public static void Add(float[][] sides, Echo room, bool loops)
    {
        if (room.Share <= 0)
            return;
        float[] fades = [.. Delays.Select(delay => (float)PortableMath.Pow(10, -3 * delay / (Strip.Rate * Math.Max(room.Seconds, 0.01))))];
        double mean = fades.Average(fade => (double)fade);
        // As loud for a long room as for a short one.
        float level = (float)(room.Share * Math.Sqrt((1 - mean * mean) / Lines));
        float[] ring = new float[Ring * Lines];
        Vector256<float> fade = Vector256.Create<float>(fades);
        Vector256<float> dull = default;
        int now = 0;
        for (int pass = loops ? 0 : 1; pass < 2; pass++)
        {
            for (int i = 0; i < sides[0].Length; i++, now = (now + 1) % Ring)
            {
                dull += (Vector256.Create<float>(ring.AsSpan(now * Lines)) - dull) * Wall;
                Vector256<float> echo = dull * fade;
                // Lines one and five, two and six … are heard on the same sides.
                Vector128<float> pairs = echo.GetLower() + echo.GetUpper();
                float a = pairs[0];
                float b = pairs[1];
                float c = pairs[2];
                float d = pairs[3];
                float input = sides.Length > 1 ? (sides[0][i] + sides[1][i]) / 2 : sides[0][i];
                // A mirror: it mixes all lines without making them louder.
                Vector256<float> fed = echo + Vector256.Create(input - (a + b + c + d) / 4);
                for (int line = 0; line < Lines; line++)
                    ring[(now + Delays[line]) % Ring * Lines + line] = fed[line];
                if (pass == 0)
                    continue;
                sides[0][i] += level * (a + b - c - d);
                if (sides.Length > 1)
                    sides[1][i] += level * (a - b - c + d);
            }
        }
    }
}
