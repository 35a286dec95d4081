namespace RuneClash.ContentTool.Sounds;

/// <summary>Makes the samples of a sound: one channel, or two for music.</summary>
internal static class Studio
{
    /// <summary>
    /// Length in seconds. The loudest part of this length decides how loud a track is. All tracks are made equally loud before their own
    /// gain is applied.
    /// </summary>
    private const double TrackMoment = 0.4;

    /// <summary>The share of its written length for which a note is held.</summary>
    private const double Held = 0.92;

    public static float[][] Record(Sound sound, int variant) => sound is Tune tune ? Record(tune) : Record((LayeredSound)sound, variant);

    private static float[][] Record(LayeredSound sound, int variant)
    {
        double aside = sound.Variants > 1 ? sound.Vary * (2.0 * variant / (sound.Variants - 1) - 1) : 0;
        Strip strip = new();
        LayerPlayer.Play(
            sound.Layers,
            new Call(Start: 0, Pitch.A4, sound.Pitch * Pitch.Semitones(aside), sound.Long, Gain: 0, Hold: null),
            new SoundChance($"{sound.Name}#{variant}"),
            strip
        );
        float[][] sides =
        [
            sound.IsLoop ? strip.Loop((int)(sound.Loop * Strip.Rate)) : strip.Once(sound.Room.Share > 0 ? sound.Room.Seconds : 0),
        ];
        RoomEcho.Add(sides, sound.Room, sound.IsLoop);
        return Mastering.Finish(sides, sound.Loud, sound.IsLoop, false);
    }

    private static float[][] Record(Tune tune)
    {
        int length = (int)Math.Round(tune.Length * tune.SecondsPerBeat * Strip.Rate);
        // A tune that doesn't loop needs time to fade.
        float[] left = new float[tune.IsLoop ? length : length + (int)((tune.Room.Seconds + 3) * Strip.Rate)];
        float[] right = new float[left.Length];
        Strip strip = new(length + 4 * Strip.Rate);
        foreach (TuneTrack track in tune.Tracks)
        {
            strip.Clear();
            Play(tune, track, strip);
            double level = Pitch.Decibels(track.Gain - 20 - Loudness.OfLoudest(strip.Samples, [], TrackMoment));
            (double sin, double cos) = PortableMath.SinCos((track.Pan + 1) * Math.PI / 4);
            strip.AddTo(left, (float)(level * cos));
            strip.AddTo(right, (float)(level * sin));
        }
        RoomEcho.Add([left, right], tune.Room, tune.IsLoop);
        return Mastering.Finish([left, right], tune.Loud, tune.IsLoop, tune.IsLoop);
    }

    private static void Play(Tune tune, TuneTrack track, Strip to)
    {
        // Even and odd notes of a track get recordings of their own, so that repeated notes sound less alike.
        Dictionary<(int, double, int), float[]> recorded = [];
        SoundChance chance = new(track.Name);
        for (int i = 0; i < track.Notes.Length; i++)
        {
            Note note = track.Notes[i];
            if (!recorded.TryGetValue((note.Key, note.Length, i % 2), out float[]? sound))
            {
                Strip strip = new();
                LayerPlayer.Play(
                    track.Voice.Layers,
                    new Call(Start: 0, Pitch.ToHertz(note.Key), Pitch: 1, Long: 1, Gain: 0, Hold: note.Length * tune.SecondsPerBeat * Held),
                    new SoundChance(FormattableString.Invariant($"{track.Name} {note.Key} {note.Length} {i % 2}")),
                    strip
                );
                recorded[(note.Key, note.Length, i % 2)] = sound = strip.Once(0);
            }
            // in dB: the first beat of a bar is louder, notes between two beats are softer
            double accent = note.Start % 1 == 0 ? 0 : -1.5;
            if (note.Start % tune.BeatsPerBar == 0)
                accent = 1;
            to.Add(sound, note.Start * tune.SecondsPerBeat + track.Loose * chance.Next(), note.Gain + accent + chance.Next());
        }
    }
}
