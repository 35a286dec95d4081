/*
 * Loads each sound clip at its first request and keeps the result under its path in the dictionary
 * of the single instance.
 */
using K;
using K.Template;

namespace RuneClash.Media;

/// <summary>Finds sound clips by path. A missing clip is logged only once until <see cref="Clear"/>.</summary>
public sealed class AudioClipCache : Singleton<AudioClipCache>
{
    public enum Type
    {
        Bgm,
        Sfx,
        Ui,
        Etc,
    }

    private readonly Dictionary<string, SoundClip?> audioCache_ = [];

    public static SoundClip? GetAudioClip(string? name, Type type)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        Dictionary<string, SoundClip?> cache = Instance.audioCache_;
        if (!cache.TryGetValue(name, out SoundClip? clip))
        {
            clip = ResourceManager.Load<SoundClip>(name);
            // Null is stored too, so a missing clip counts as known and isn't loaded again before
            // Clear.
            cache.Add(name, clip);
        }
        return clip;
    }

    public static void Clear() => Instance.audioCache_.Clear();
}
