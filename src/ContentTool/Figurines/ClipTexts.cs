using System.Text.Json;
using Gantry;

namespace RuneClash.ContentTool.Figurines;

/// <summary>The clips of all figures. Each one moves parts away from their resting pose.</summary>
internal sealed class ClipTexts
{
    /// <summary>How a value changes on the way to a key.</summary>
    internal enum Ease
    {
        Smooth,
        In,
        Out,
        Line,
        Hold,
        Back,
    }

    internal readonly record struct Key(float Frame, Vec3 Value, Ease Ease);

    public sealed class Clip
    {
        public int Frames;
        public bool Loops;
        internal readonly Dictionary<string, (Key[]? Move, Key[]? Turn, Key[]? Size)> Parts = [];
    }

    private readonly Dictionary<string, Clip> clips = [];

    public ClipTexts(string file)
    {
        foreach (JsonProperty entry in JsonText.Read(file).Need("clips").EnumerateObject())
            clips[entry.Name] = JsonText.Guard(file, () => Read(entry.Value), $"clip '{entry.Name}'");
    }

    /// <summary>
    /// The clips without a dot in their names. The others are variants, such as "run.hop" of "run", or are used only by figures whose
    /// recipes in `models/recipes` name them.
    /// </summary>
    public IEnumerable<string> Actions => clips.Keys.Where(n => !n.Contains('.'));

    /// <summary>The variant of the clip for this way of moving, or the clip itself if there is none.</summary>
    public Clip Find(string name, string move)
    {
        if (clips.TryGetValue($"{name}.{move}", out Clip? own) || clips.TryGetValue(name, out own))
            return own;
        throw new FormatException($"no clip '{name}'{Nearest.Hint(name, clips.Keys)}");
    }

    /// <summary>The offset, the rotation in degrees and the size of a part. Each is null if the clip doesn't change it.</summary>
    public static (Vec3? Move, Vec3? Turn, Vec3? Size) Sample(Clip clip, string part, float frame)
    {
        if (!clip.Parts.TryGetValue(part, out (Key[]? Move, Key[]? Turn, Key[]? Size) keys))
            return default;
        return (At(keys.Move, frame), At(keys.Turn, frame), At(keys.Size, frame));
    }

    private static Clip Read(JsonElement text)
    {
        Clip clip = new() { Frames = text.Whole("frames", 30), Loops = text.Flag("loop") };
        foreach (JsonProperty track in text.Need("tracks").EnumerateObject())
        {
            int dot = track.Name.LastIndexOf('.');
            string part = track.Name[..Math.Max(dot, 0)];
            string what = track.Name[(dot + 1)..];
            Key[] keys = [.. track.Value.EnumerateArray().Select(ReadKey)];
            if (keys.Length == 0 || keys[0].Frame < 0 || keys[^1].Frame > clip.Frames || keys.Zip(keys.Skip(1)).Any(IsOutOfOrder))
                throw new FormatException($"'{track.Name}' needs keys with rising frames from 0 to {clip.Frames}");
            (Key[]? Move, Key[]? Turn, Key[]? Size) all = clip.Parts.GetValueOrDefault(part);
            clip.Parts[part] = what switch
            {
                "move" => all with { Move = keys },
                "turn" => all with { Turn = keys },
                "size" => all with { Size = keys },
                _ => throw new FormatException($"'{track.Name}' must end in .move, .turn or .size"),
            };
        }
        return clip;
    }

    private static bool IsOutOfOrder((Key Before, Key After) pair) => pair.After.Frame <= pair.Before.Frame;

    /// <param name="text">[frame, x, y, z], and the kind of movement towards this key if it isn't smooth.</param>
    private static Key ReadKey(JsonElement text) =>
        new(
            text[0].GetSingle(),
            new Vec3(text[1].GetSingle(), text[2].GetSingle(), text[3].GetSingle()),
            text.GetArrayLength() > 4 ? ReadEase(text[4].GetString()!) : Ease.Smooth
        );

    private static Ease ReadEase(string name) =>
        Enum.TryParse<Ease>(name, ignoreCase: true, out Ease ease) && name.All(char.IsAsciiLetterLower)
            ? ease
            : throw new FormatException($"no ease '{name}'; one of in, out, line, hold, back");

    private static Vec3? At(Key[]? keys, float frame)
    {
        if (keys == null)
            return null;
        if (frame <= keys[0].Frame)
            return keys[0].Value;
        for (int i = 1; i < keys.Length; i++)
            if (frame < keys[i].Frame)
                return Vec3.Lerp(
                    keys[i - 1].Value,
                    keys[i].Value,
                    Share(keys[i].Ease, (frame - keys[i - 1].Frame) / (keys[i].Frame - keys[i - 1].Frame))
                );
        return keys[^1].Value;
    }

    private static float Share(Ease ease, float t) =>
        ease switch
        {
            Ease.In => t * t,
            Ease.Out => 1 - (1 - t) * (1 - t),
            Ease.Line => t,
            Ease.Hold => 0,
            // goes about 10 % beyond the end and comes back
            Ease.Back => 1 + 2.7f * MathF.Pow(t - 1, 3) + 1.7f * (t - 1) * (t - 1),
            _ => t * t * (3 - 2 * t),
        };
}
