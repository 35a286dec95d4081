namespace RuneClash.ContentTool.Sounds;

/// <summary>The settings for playing the layers of a sound, of a note in a tune, or of a voice (layers that several sounds use).</summary>
/// <param name="Start">In seconds.</param>
/// <param name="Frequency">In Hz, for layers without a frequency of their own.</param>
/// <param name="Pitch">Factor on the frequencies of tones and filters.</param>
/// <param name="Long">Factor on times, except <see cref="Layer.Soft"/> and the envelopes of held notes.</param>
/// <param name="Gain">In dB.</param>
/// <param name="Hold">Seconds for which a note in a tune is held. null for sounds.</param>
internal readonly record struct Call(double Start, double Frequency, double Pitch, double Long, double Gain, double? Hold);

/// <summary>Turns layers into samples.</summary>
internal static class LayerPlayer
{
    public static void Play(ReadOnlySpan<Layer> layers, Call call, SoundChance chance, Strip to)
    {
        foreach (Layer layer in layers)
            Play(layer, call, chance, to);
    }

    private static void Play(Layer layer, Call call, SoundChance chance, Strip to)
    {
        if (layer.Repeat is not { } repeat)
        {
            PlayOnce(layer, layer.At, layer.Pitch, layer.Gain, call, chance, to);
            return;
        }
        double time = layer.At;
        double every = repeat.Every;
        double bent = 1;
        for (int i = 0; i < repeat.Count; i++)
        {
            double step = repeat.Steps is { } steps ? Pitch.Semitones(steps[i]) : bent;
            double spread = Pitch.Semitones(repeat.Spread * chance.Next());
            double stray = i > 0 ? repeat.Loose * every * chance.Next() / 2 : 0;
            PlayOnce(layer, time + stray, layer.Pitch * step * spread, layer.Gain + repeat.Gain * i, call, chance, to);
            bent *= repeat.Pitch;
            time += every;
            every *= repeat.Faster;
        }
    }

    private static void PlayOnce(Layer layer, double at, double pitch, double gain, Call call, SoundChance chance, Strip to)
    {
        Call own = new(
            call.Start + at * call.Long,
            layer.Frequency ?? call.Frequency,
            call.Pitch * pitch,
            call.Long * layer.Long,
            call.Gain + gain,
            call.Hold
        );
        if (layer.Source is VoiceSource { Voice: { } voice })
            Play(voice.Layers, own, chance, to);
        else
            to.Add(Sound(layer, own, chance), own.Start, own.Gain);
    }

    private static float[] Sound(Layer layer, Call call, SoundChance chance)
    {
        EnvelopeShape? shape = layer.Envelope is { } envelope ? new(envelope, call) : null;
        float[] samples;
        if (layer.Source is StruckSource struck)
        {
            samples = StruckTone.Ring(struck.Body, layer, call, shape?.Seconds ?? double.MaxValue, chance);
        }
        else
        {
            shape ??= new(Envelope.Usual, call);
            samples = SteadyTone.Sound(layer, call, shape.Value.Seconds, chance);
        }
        if (layer.High is { } high)
            MovingFilter.Run(samples, FilterKind.High, high, MovingFilter.Even, call);
        if (layer.Low is { } low)
            MovingFilter.Run(samples, FilterKind.Low, low, MovingFilter.Even, call);
        if (layer.Band is { } band)
            MovingFilter.Run(samples, FilterKind.Band, band, layer.BandWidth, call);
        if (layer.Drive > 0)
        {
            double full = PortableMath.Tanh(layer.Drive);
            foreach (ref float sample in samples.AsSpan())
                sample = (float)(PortableMath.Tanh(sample * layer.Drive) / full);
        }
        shape?.Apply(samples);
        if (layer.Beat is { } beat)
            Beat(samples, beat);
        return samples;
    }

    private static void Beat(float[] samples, Swing beat)
    {
        Rotation turn = new(beat.Rate, 1);
        foreach (ref float sample in samples.AsSpan())
        {
            sample *= (float)(1 - beat.Depth * (0.5 - 0.5 * turn.Cos));
            turn.Advance();
        }
    }
}
