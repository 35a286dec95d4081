/*
 * Checks the way of a sound from file to mixed output: decoding by Samples, encoding by QoaWriter
 * and MusicWriter, playing through SoundClip and SoundSource, and mixing by SoundMixer. Apart from
 * the two tests of the writers, the tests first call Write, which puts a stereo file into the
 * assets folder, and then decode its bytes or load it as a clip by name. The output is judged by
 * calling SoundMixer.Mix directly. The mixer is static, so a test that opens it closes it in a
 * finally block and stops its looped sounds, which would otherwise play on in the next test.
 */
using System.IO;
using Raylib_cs;

namespace Gantry.Tests;

public sealed unsafe class SoundTests : EngineTest
{
    /// <summary>Writes a sound file with a falling tone on the left and silence on the right.</summary>
    private string Write(string name, float seconds, int rate = 22050)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        // Left and right values alternate, so 0.5 seconds at 22050 give 11025 pairs, which are
        // 22050 values.
        short[] tone = new short[(int)(seconds * rate) * 2];
        // The step of 2 leaves the odd places, the right side, at zero. The phase grows by 0.1
        // radians per pair at first and by 0.04 at the end, which at 22050 pairs a second is a
        // fall from about 351 to 140 Hz.
        for (int i = 0; i < tone.Length; i += 2)
            tone[i] = (short)(12000 * MathF.Sin(i * 0.05f * (1 - 0.3f * i / tone.Length)));
        string file = Path.Combine(Folders.Assets, name);
        // The garbage collector must not move the array while the library reads it through the
        // pointer.
        fixed (short* data = tone)
        {
            Wave wave = new()
            {
                Channels = 2,
                SampleRate = (uint)rate,
                SampleSize = 16,
                SampleCount = (uint)tone.Length / 2,
                Data = data,
            };
            // The library chooses the format by the file extension, so the same tone becomes a WAV
            // or a QOA file.
            Assert.True(Raylib.ExportWave(wave, file));
        }
        return file;
    }

    [Theory]
    [InlineData("tone.wav")]
    [InlineData("tone.qoa")]
    public void All_samples_are_the_same_as_those_of_another_decoder(string name)
    {
        string file = Write(name, 0.7f);
        Samples samples = Samples.From(File.ReadAllBytes(file));
        Wave wave = Raylib.LoadWave(file);
        Assert.Equal(((int)wave.SampleCount, 2, 22050), (samples.Count, samples.Sides, samples.Rate));
        short[] block = new short[Samples.Block * 2];
        for (int from = 0, number = 0; from < samples.Count; from += Samples.Block, number++)
        {
            samples.Read(number, block);
            // The last block may be only partly filled, and what lies behind the end of the sound
            // is not compared.
            int length = Math.Min(Samples.Block, samples.Count - from) * 2;
            Assert.True(
                new ReadOnlySpan<short>((short*)wave.Data + from * 2, length).SequenceEqual(block.AsSpan(0, length)),
                $"block {number}"
            );
        }
        Raylib.UnloadWave(wave);

        byte[] whole = File.ReadAllBytes(file);
        Assert.Throws<InvalidDataException>(() => Samples.From(whole[..20]));
        Assert.Throws<InvalidDataException>(() => Samples.From("no sound at all"u8.ToArray()));
        // The chunk claims 2147483647 bytes, but only 8 follow. Adding that length to the position
        // 20 would overflow an int, and the reader must still answer with InvalidDataException.
        byte[] endlessPart = [.. "RIFF____WAVEjunk"u8, .. BitConverter.GetBytes(int.MaxValue), .. new byte[8]];
        Assert.Throws<InvalidDataException>(() => Samples.From(endlessPart));
    }

    /// <summary>Noise at full volume tests the limits of the format, and a soft tone its precision.</summary>
    [Theory]
    [InlineData(1, 5120 * 2 + 47)]
    [InlineData(2, 5120 * 3)]
    public void A_written_sound_file_can_be_read_again(int sides, int count)
    {
        // The fixed seed gives the same noise in each run. A QOA frame holds at most 5120 samples
        // per side, so one case ends with a frame of only 47 samples and the other with a full
        // one.
        Random noise = new(1);
        float[][] written = new float[sides][];
        for (int side = 0; side < sides; side++)
        {
            written[side] = new float[count];
            for (int i = 0; i < count; i++)
                written[side][i] = i < count / 2 ? (float)noise.NextDouble() * 2 - 1 : 0.2f * MathF.Sin(i * 0.05f * (side + 1));
        }
        string file = Path.Combine(Folders.Assets, "written.qoa");
        using (FileStream to = File.Create(file))
            QoaWriter.Write(to, written, 44100);

        Samples samples = Samples.From(File.ReadAllBytes(file));
        Assert.Equal((count, sides, 44100), (samples.Count, samples.Sides, samples.Rate));
        Wave other = Raylib.LoadWave(file);
        short[] block = new short[Samples.Block * 2];
        double sound = 0;
        double error = 0;
        for (int i = 0; i < count; i++)
        {
            if (i % Samples.Block == 0)
                samples.Read(i / Samples.Block, block);
            for (int side = 0; side < sides; side++)
            {
                // With two sides, the right value of the fourth sample in a block is at 3 * 2 + 1
                // = 7.
                short read = block[i % Samples.Block * sides + side];
                Assert.Equal(((short*)other.Data)[i * sides + side], read);
                // Precision is measured on the soft tone only. The 1000 samples after the noise
                // are left out, too, because the predictor of the format adapts to what came
                // before. Of 10287 samples, those from 6143 on count.
                if (i < count / 2 + 1000)
                    continue;
                sound += written[side][i] * written[side][i];
                error += Math.Pow(written[side][i] - read / 32767.0, 2);
            }
        }
        Raylib.UnloadWave(other);
        // 40 decibels mean that the error has at most a ten-thousandth of the energy of the tone.
        // The upper limit also rejects an error of exactly zero, which would give infinity.
        Assert.InRange(10 * Math.Log10(sound / error), 40, 120);
    }

    /// <summary>
    /// Music loses some precision in the file. But it sounds the same wherever reading begins, and its end leads into its beginning.
    /// </summary>
    [Fact]
    public void Looped_music_has_no_gap()
    {
        // 220 and 330 whole waves fit into these samples, so the tones themselves have no step
        // where the end meets the beginning.
        const int count = 44100;
        float[][] written = [new float[count], new float[count]];
        for (int i = 0; i < count; i++)
            (written[0][i], written[1][i]) = (0.3f * MathF.Sin(i * MathF.Tau * 220 / count), 0.2f * MathF.Cos(i * MathF.Tau * 330 / count));
        using MemoryStream file = new();
        MusicWriter.Write(file, written, 44100, loops: true);
        // As plain 16-bit stereo the second would take 176400 bytes, so the music must shrink to
        // less than an eighth.
        Assert.InRange(file.Length, 2000, 20000);

        Samples samples = Samples.From(file.ToArray());
        Assert.Equal((count, 2, 44100), (samples.Count, samples.Sides, samples.Rate));
        // Subtracting 1 first keeps the number valid even if the count is a multiple of the block
        // size.
        int last = (count - 1) / Samples.Block;
        short[] block = new short[Samples.Block * 2];
        // The order goes on, jumps to the end, back to the start and over a gap, so a decoder that
        // relied on the block read before would fail.
        foreach (int number in (int[])[0, 1, last, 0, 3])
        {
            samples.Read(number, block);
            for (int i = number * Samples.Block; i < Math.Min(count, (number + 1) * Samples.Block); i++)
            for (int side = 0; side < 2; side++)
                Assert.Equal(written[side][i], block[i % Samples.Block * 2 + side] / 32768f, 0.02f);
        }
        Assert.Throws<InvalidDataException>(() => Samples.From(file.ToArray()[..3000]));
    }

    [Fact]
    public void Whether_a_sound_is_playing_depends_only_on_the_clock()
    {
        // Both files become variants of one clip, whose length is that of the longer one. Its name
        // is found although the case differs.
        Write("blow~1.wav", 0.2f);
        Write("blow~2.wav", 0.5f);
        SoundClip clip = Assets.Load<SoundClip>("Blow")!;
        Assert.Equal(0.5f, clip.Length, 0.001f);
        HashSet<Samples> variants = [];
        Samples last = clip.Next();
        for (int i = 0; i < 20; i++)
        {
            Samples next = clip.Next();
            Assert.NotSame(last, next);
            variants.Add(last = next);
        }
        Assert.Equal(2, variants.Count);

        SoundSource source = Engine.New("horn").Add<SoundSource>();
        source.Clip = clip;
        source.Play();
        // Game time stands still, yet the sound must end. The state is noted before each step, at
        // 0 to 0.5 seconds, so the sixth answer is the first one after the end.
        Clock.Scale = 0;
        List<bool> told = [];
        for (int i = 0; i < 6; i++, Engine.Step(0.1))
            told.Add(source.IsPlaying);
        Assert.Equal([true, true, true, true, true, false], told);

        source.Loop = true;
        source.Play();
        Steps(20, 0.1);
        Assert.True(source.IsPlaying);
        // Stop must end both the loop and the sound played on top of it.
        source.PlayOnce(clip);
        source.Stop();
        Assert.False(source.IsPlaying);
        source.PlayOnce(clip);
        Assert.True(source.IsPlaying);
        source.Obj.SetActive(false);
        Assert.False(source.IsPlaying);
        source.Play();
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void The_mixer_loops_without_a_gap_fades_out_and_limits_the_number_of_battlefield_sounds()
    {
        // With the rate of the mixer no resampling is needed, so two rounds of the loop can be
        // equal value by value.
        Samples samples = Samples.From(File.ReadAllBytes(Write("tone.wav", 0.05f, SoundMixer.Rate)));
        SoundMixer.IsOpen = true;
        try
        {
            int play = SoundMixer.Play(samples, true, 1, new(0.5f), null);
            // Two rounds of the loop with two values per sample.
            float[] heard = new float[samples.Count * 4];
            SoundMixer.Mix(heard);
            Assert.Equal(heard[..(samples.Count * 2)], heard[(samples.Count * 2)..]);
            // The tone peaks at 12000 / 32768 = 0.37, which half the volume turns into 0.18.
            Assert.True(heard.Max() > 0.15f);

            SoundMixer.Stop(play);
            SoundMixer.Mix(heard);
            // Only left values are compared with their neighbours, since the right side is silent
            // and would add a false step at each pair.
            float largest = heard
                .Where((_, index) => index % 2 == 0)
                .Zip(heard.Where((_, index) => index % 2 == 0).Skip(1), (a, b) => MathF.Abs(a - b))
                .Max();
            // The tone itself moves by at most about 0.1 * 0.18 = 0.018 per sample, while a sudden
            // cut could jump by 0.18.
            Assert.True(largest < 0.03f, $"a step of {largest} clicks");
            Assert.Equal(0, heard[^2]);

            // a sound that is stopped before the next mix must not be heard, or it would make the sound that replaces it louder
            SoundMixer.Stop(SoundMixer.Play(samples, false, 1, Vec2.One, null));
            SoundMixer.Mix(heard);
            Assert.Equal(0, heard.Max());

            // At most 24 battlefield sounds are played. A more important one (3 instead of 8) ends one of them. Of four faint sounds only
            // three are played.
            int[] blows = [.. Enumerable.Range(0, 24).Select(_ => SoundMixer.Play(samples, true, 1, Vec2.One, 8))];
            // Play returns 0 for a sound it refuses, and otherwise the number that Stop takes.
            Assert.DoesNotContain(0, blows);
            Assert.Equal(0, SoundMixer.Play(samples, true, 1, Vec2.One, 8));
            int fall = SoundMixer.Play(samples, true, 1, Vec2.One, 3);
            Assert.NotEqual(0, fall);
            // One of these has already given its place to the more important sound, so Stop also
            // gets the number of a sound that has ended.
            foreach (int blow in blows)
                SoundMixer.Stop(blow);
            int[] steps = [.. Enumerable.Range(0, 4).Select(_ => SoundMixer.Play(samples, true, 1, Vec2.One, SoundMixer.FaintFrom))];
            Assert.Equal([true, true, true, false], steps.Select(step => step != 0));

            // the mixer is static, so these would be heard in the next test
            foreach (int left in (int[])[fall, .. steps])
                SoundMixer.Stop(left);
        }
        finally
        {
            SoundMixer.IsOpen = false;
        }
    }

    /// <summary>The system's sound server may be restarted while the game runs. Until then nobody asks for the sounds.</summary>
    [Fact]
    public void Sounds_also_end_when_the_sound_card_has_stopped()
    {
        Samples samples = Samples.From(File.ReadAllBytes(Write("tone.wav", 0.5f, SoundMixer.Rate)));
        float[] heard = new float[SoundMixer.Rate / 5];
        SoundMixer.IsOpen = true;
        try
        {
            SoundMixer.Play(samples, false, 1, Vec2.One, null);
            int music = SoundMixer.Play(samples, true, 1, new(0.1f), null);
            // Two seconds pass without a mix, four times the length of the first sound.
            for (int i = 0; i < 20; i++)
                SoundOutput.Keep(0.1);
            SoundMixer.Mix(heard);
            // The music alone peaks at about 0.037. The first sound at full volume would reach
            // 0.37.
            Assert.InRange(heard.Max(), 0.01f, 0.05f);
            SoundMixer.Stop(music);
            // The stopped music fades out in this mix, so nothing of it is left for the next test.
            SoundMixer.Mix(heard);
        }
        finally
        {
            SoundMixer.IsOpen = false;
        }
    }

    /// <summary>The sound card has slept, too, so the sound goes on where it was.</summary>
    [Fact]
    public void A_sound_can_be_paused_after_the_computer_has_slept()
    {
        Write("speech.wav", 20);
        SoundSource source = Engine.New("film").Add<SoundSource>();
        source.Clip = Assets.Load<SoundClip>("speech");
        float[] heard = new float[SoundMixer.Rate / 5];
        SoundMixer.IsOpen = true;
        try
        {
            source.Play();
            // The gap is much longer than the 20 seconds of the clip. If it counted as time
            // played, the sound would be over.
            FrameLoop.GoOn(300);
            Assert.True(Loudness() > 0.1f);
            source.Pause();
            // This mix still holds the fade after the pause, so only the one after it must be
            // silent.
            Loudness();
            Assert.Equal(0, Loudness());
            source.Resume();
            Steps(1);
            Assert.True(Loudness() > 0.1f);
            source.Stop();
            Loudness();
        }
        finally
        {
            SoundMixer.IsOpen = false;
        }

        // Each call moves the sound on by a tenth of a second, as the buffer holds Rate / 5 values
        // for two sides.
        float Loudness()
        {
            SoundMixer.Mix(heard);
            return heard.Max();
        }
    }

    /// <summary>
    /// At four times the speed, four times as many sounds are heard. At full volume they would be about twice as loud together, so each is
    /// played at half its volume.
    /// </summary>
    [Fact]
    public void Battlefield_sounds_are_half_as_loud_at_four_times_the_speed()
    {
        Write("blow.wav", 0.05f);
        SoundSource source = Engine.New("field").Add<SoundSource>();
        (source.Clip, source.Placed) = (Assets.Load<SoundClip>("blow"), true);
        float[] heard = new float[SoundMixer.Rate / 5];
        SoundMixer.IsOpen = true;
        try
        {
            // Unrelated sounds add up by their energy, so four are √4 = 2 times as loud as one.
            Assert.Equal(LoudAt(1), 2 * LoudAt(4), 0.001f);
        }
        finally
        {
            SoundMixer.IsOpen = false;
        }

        // The buffer lasts 0.1 seconds and the sound only 0.05, so nothing of the first call is
        // left to be heard in the second.
        float LoudAt(float pace)
        {
            Clock.Scale = pace;
            source.Play();
            SoundMixer.Mix(heard);
            return heard.Max();
        }
    }
}
