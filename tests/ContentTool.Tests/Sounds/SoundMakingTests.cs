using System.Collections.Concurrent;
using System.IO;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Threading.Tasks;
using RuneClash.ContentTool.Sounds;

namespace RuneClash.ContentTool.Tests.Sounds;

public sealed class SoundMakingTests
{
    /// <summary>
    /// Checks every sound of the game except long music, for example its loudness, its ends, and whether small loudspeakers can play it.
    /// </summary>
    [Fact]
    public void Every_sound_has_no_faults_and_the_loudness_in_its_text()
    {
        SoundBook book = new(Path.Combine(Repository.Find("content")!, "sounds"));
        Assert.Empty(book.Findings);
        ConcurrentBag<string> faults = [];
        Parallel.ForEach(
            book.Sounds.Where(sound => sound is not Tune { Length: > 20 }),
            sound =>
            {
                foreach ((string name, int variant) in sound.Files)
                foreach (string fault in SoundVerdict.On(sound, Studio.Record(sound, variant)).Faults)
                    faults.Add($"{name}: {fault}");
            }
        );
        Assert.Empty(faults);
    }

    /// <summary>
    /// By the standard ITU-R BS.1770, a sine wave of 997 Hz with amplitude 1 on one of two channels has −3 dB. Lower tones count less,
    /// higher ones more.
    /// </summary>
    [Theory]
    [InlineData(997, 1, 0, -3.0)]
    [InlineData(997, 0.1, 0.1, -20.0)]
    [InlineData(40, 1, 1, -6.3)]
    [InlineData(10000, 1, 1, 3.3)]
    public void Loudness_is_measured_as_in_the_standard(double hertz, float left, float right, double expected)
    {
        float[] sine =
        [
            .. Enumerable.Range(0, Strip.Rate).Select(i => MathF.Sin((float)(2 * Math.PI * hertz * i / Strip.Rate % (2 * Math.PI)))),
        ];
        float[] one = [.. sine.Select(sample => sample * left)];
        float[] other = [.. sine.Select(sample => sample * right)];
        Assert.Equal(expected, Loudness.OfWhole(one, other), 0.15);
        Assert.Equal(expected, Loudness.OfLoudest(one, other, 0.4), 0.15);
    }

    /// <summary>The bar has two tones. The high one fades four times as fast as the deep one.</summary>
    [Fact]
    public void A_struck_bar_sounds_with_the_tones_of_its_modes()
    {
        Partial deep = new(Ratio: 1, Level: 1, Share: 1);
        Partial high = new(Ratio: 2.756, Level: 1, Share: 0.25);
        Layer layer = new() { Source = new StruckSource([deep, high]), Decay = 1 };
        Strip strip = new();
        Call call = new(Start: 0, Frequency: 440, Pitch: 1, Long: 1, Gain: 0, Hold: null);
        LayerPlayer.Play([layer], call, new SoundChance("bar"), strip);
        ReadOnlySpan<float> sound = strip.Samples;
        double first = Level(sound, 0.01, 440);
        double second = Level(sound, 0.01, 440 * 2.756);
        // The middle of the measured time is 60 ms after the start. By then the high tone has lost 11 dB more than the deep one. Chance
        // changes its level by up to 30 percent.
        Assert.InRange(second / first, 0.2, 0.4);
        Assert.InRange(Level(sound, 0.01, 800) / first, 0, 0.05);
        // Half a second later the deep tone has lost 30 dB, and the high one is gone.
        Assert.Equal(-30, 20 * Math.Log10(Level(sound, 0.51, 440) / first), 1.0);
        Assert.InRange(Level(sound, 0.51, 440 * 2.756) / first, 0, 0.001);
    }

    /// <summary>The level of one frequency in a tenth of a second.</summary>
    private static double Level(ReadOnlySpan<float> sound, double from, double hertz)
    {
        const int length = Strip.Rate / 10;
        double re = 0;
        double im = 0;
        for (int i = 0; i < length; i++)
        {
            double window = 0.5 - 0.5 * Math.Cos(2 * Math.PI * i / length);
            double angle = 2 * Math.PI * hertz * i / Strip.Rate;
            float sample = sound[(int)(from * Strip.Rate) + i];
            re += sample * window * Math.Cos(angle);
            im += sample * window * Math.Sin(angle);
        }
        return Math.Sqrt(re * re + im * im);
    }

    /// <summary>
    /// Makes one sound that uses many features, and compares its hash. If this fails on one computer only, some calculation gives another
    /// result there. If you have changed on purpose how sounds are made, write down the new hash.
    /// </summary>
    [Fact]
    public void The_same_text_is_the_same_sound_on_every_machine()
    {
        string folder = Directory.CreateTempSubdirectory("sounds").FullName;
        try
        {
            File.WriteAllText(
                Path.Combine(folder, "all.json"),
                """
                { "sounds": { "all": { "loud": -16, "layers": [
                  { "modes": [[1, 1, 1], [2.756, 0.8, 0.4]], "freq": "a4", "drive": 2, "bend": [[0, 1.5], [0.1, 1]], "repeat": { "count": 3, "spread": 2, "loose": 0.5 } },
                  { "wave": [1, 0.5, 0.2], "freq": 220, "wobble": [5, 0.3], "env": [0.05, 0.1, 0.3], "high": 100, "low": [[0, 400], [0.3, 2000]], "beat": [9, 0.5] },
                  { "noise": "pink", "band": 900, "q": 2, "gain": -6 }, { "crackle": 300, "env": [0.01, 0.2, 0.2] } ] } } }
                """
            );
            float[] samples = Studio.Record(new SoundBook(folder).Sounds.Single(), 0)[0];
            Assert.Equal(
                "cd05288d4c558394",
                Convert.ToHexStringLower(SHA256.HashData(MemoryMarshal.AsBytes(samples.AsSpan())).AsSpan(0, 8))
            );
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }
}
