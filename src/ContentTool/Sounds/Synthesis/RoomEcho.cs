using System.Runtime.Intrinsics;

namespace RuneClash.ContentTool.Sounds;

/// <summary>The echo of a small wooden room: eight delay lines that feed each other and lose high tones.</summary>
internal static class RoomEcho
{
    private const int Lines = 8;

    /// <summary>The number of samples that are remembered. For each sample, the values of all lines stand side by side.</summary>
    private const int Ring = 2048;

    /// <summary>The factor of the low-pass filter that dulls each echo. The smaller it is, the more high tones are lost.</summary>
    private const float Wall = 0.55f;

    /// <summary>The lengths of the delay lines in samples.</summary>
    private static readonly int[] Delays = [487, 601, 743, 877, 1021, 1187, 1361, 1597];

    /// <summary>
    /// Adds the echo to one or two channels. A loop is processed twice, so that the echo of its end continues at its start.
    /// </summary>
    public static void Add(float[][] sides, Echo room, bool loops)
    {
        if (room.Share <= 0)
            return;
        // For each delay line, the factor by which it weakens the sound. With these factors low tones fade by 60 dB in `room.Seconds`.
        float[] fades = [.. Delays.Select(delay => (float)PortableMath.Pow(10, -3 * delay / (Strip.Rate * Math.Max(room.Seconds, 0.01))))];
        double mean = fades.Average(fade => (double)fade);
        // Makes a long echo as loud as a short one.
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
                // Lines 0 and 4, 1 and 5 … are used in the same way, so they are added up.
                Vector128<float> pairs = echo.GetLower() + echo.GetUpper();
                float a = pairs[0];
                float b = pairs[1];
                float c = pairs[2];
                float d = pairs[3];
                float input = sides.Length > 1 ? (sides[0][i] + sides[1][i]) / 2 : sides[0][i];
                // Mixes all lines by a Householder reflection, which doesn't make them louder.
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
