namespace Gantry;

/// <summary>
/// Mixes all playing sounds, on the thread of the sound card. Volumes change gradually, because a sudden change is heard as a click.
/// Without a sound card <see cref="Mix"/> is never called, and <see cref="Play"/> does nothing.
/// </summary>
internal static class SoundMixer
{
    public const int Rate = 44100;

    /// <summary>Largest number of battlefield sounds at the same time.</summary>
    private const int MostPlaced = 24;

    /// <summary>
    /// Largest number of faint battlefield sounds at the same time, such as steps and wings. <see cref="MostPlaced"/> includes them.
    /// </summary>
    private const int MostFaint = 3;

    /// <summary>Battlefield sounds with this priority or a higher number are faint. The priorities are in <c>game_config.csv</c>.</summary>
    internal const int FaintFrom = 50;

    /// <summary>Seconds that a change from silence to full volume takes, or back.</summary>
    internal const float Glide = 0.015f;

    private static readonly List<Voice> Sounding = [];
    private static readonly Stack<Voice> Spare = new();
    private static int plays;

    /// <summary>Whether there is a sound card that plays the sounds.</summary>
    public static bool IsOpen { get; set; }

    /// <returns>Handle for <see cref="Set"/> and <see cref="Stop"/>; 0 = the sound isn't played.</returns>
    /// <param name="priority">
    /// Importance of a battlefield sound: a lower number is more important. Only a limited number of these sounds can be heard. null = any
    /// other sound, which is always played.
    /// </param>
    public static int Play(Samples samples, bool loop, float pitch, Vec2 level, int? priority)
    {
        if (!IsOpen)
            return 0;
        lock (Sounding)
        {
            if (priority is { } wanted && !MakeRoom(wanted))
                return 0;
            Voice voice = Spare.TryPop(out Voice? used) ? used : new();
            voice.Start(++plays, samples, loop, pitch, level, priority);
            Sounding.Add(voice);
            return plays;
        }
    }

    public static void Set(int play, Vec2 level, float pitch)
    {
        lock (Sounding)
            if (Find(play) is { IsEnding: false } voice)
                voice.Set(level, pitch);
    }

    public static void Stop(int play, float fade = Glide)
    {
        lock (Sounding)
            Find(play)?.End(fade);
    }

    /// <summary>Calculates the next samples, for left and right in turn.</summary>
    public static void Mix(Span<float> into)
    {
        into.Clear();
        lock (Sounding)
        {
            for (int i = Sounding.Count - 1; i >= 0; i--)
            {
                Voice voice = Sounding[i];
                if (voice.AddTo(into))
                    continue;
                Sounding.RemoveAt(i);
                Spare.Push(voice);
            }
        }
        foreach (ref float sample in into)
            sample = Math.Clamp(sample, -1, 1);
    }

    private static Voice? Find(int play)
    {
        if (play != 0)
            foreach (Voice voice in Sounding)
                if (voice.Play == play)
                    return voice;
        return null;
    }

    /// <summary>
    /// Whether a new battlefield sound can be played. If too many are playing, the least important one ends to make room, but only if it is
    /// less important than the new one.
    /// </summary>
    private static bool MakeRoom(int priority)
    {
        int from = priority >= FaintFrom && Count(FaintFrom) >= MostFaint ? FaintFrom : int.MinValue;
        if (from == int.MinValue && Count(int.MinValue) < MostPlaced)
            return true;
        Voice? least = null;
        foreach (Voice voice in Sounding)
            if (voice is { Priority: { } other, IsEnding: false } && other >= from && other > (least?.Priority ?? priority))
                least = voice;
        least?.End(Glide);
        return least is not null;
    }

    private static int Count(int from)
    {
        int count = 0;
        foreach (Voice voice in Sounding)
            if (voice is { Priority: { } priority, IsEnding: false } && priority >= from)
                count++;
        return count;
    }

    private sealed class Voice
    {
        private readonly short[] block = new short[Samples.Block * 2];
        private Samples samples = null!;
        private int blockAt;
        private double place;
        private double step;
        private bool loop;
        private Vec2 level;
        private Vec2 wanted;
        private float glide;

        public int Play { get; private set; }
        public int? Priority { get; private set; }
        public bool IsEnding { get; private set; }

        public void Start(int play, Samples from, bool loops, float pitch, Vec2 loud, int? priority)
        {
            Play = play;
            samples = from;
            loop = loops;
            level = wanted = loud;
            Priority = priority;
            IsEnding = false;
            glide = 1 / (Glide * Rate);
            place = 0;
            blockAt = -1;
            Set(loud, pitch);
        }

        public void Set(Vec2 loud, float pitch)
        {
            wanted = loud;
            step = pitch * samples.Rate / Rate;
        }

        public void End(float fade)
        {
            IsEnding = true;
            glide = 1 / (fade * Rate);
            wanted = default;
            // nothing of the sound was heard yet, so it ends without fading
            if (place == 0)
                level = default;
        }

        /// <summary>Adds the next samples of this sound. Returns false when the sound has ended.</summary>
        public bool AddTo(Span<float> into)
        {
            for (int i = 0; i < into.Length; i += 2)
            {
                if (place >= samples.Count)
                {
                    if (!loop)
                        return false;
                    place -= samples.Count;
                }
                level.X += Math.Clamp(wanted.X - level.X, -glide, glide);
                level.Y += Math.Clamp(wanted.Y - level.Y, -glide, glide);
                int at = (int)place;
                float share = (float)(place - at);
                Vec2 here = At(at);
                // At the end of a block the current sample takes the place of the next one. Only one decoded block is kept, so a slow sound
                // would otherwise decode the two blocks in turns.
                bool isLastOfBlock = at + 1 >= samples.Count || (at + 1) % Samples.Block == 0;
                Vec2 next = isLastOfBlock ? here : At(at + 1);
                Vec2 heard = Vec2.Lerp(here, next, share) * level;
                into[i] += heard.X;
                into[i + 1] += heard.Y;
                place += step;
            }
            return !IsEnding || level != default;
        }

        private Vec2 At(int index)
        {
            int wantedBlock = index / Samples.Block;
            if (wantedBlock != blockAt)
            {
                samples.Read(wantedBlock, block);
                blockAt = wantedBlock;
            }
            int place = index % Samples.Block * samples.Sides;
            return new Vec2(block[place], block[place + samples.Sides - 1]) / 32768;
        }
    }
}
