using System.Globalization;
using Gantry;
using Trellis;

namespace RuneClash.Tests.Moments;

/// <summary>Describes the user interface, line by line, so that two moments can be compared.</summary>
internal static class ScreenPicture
{
    private const string None = "none";
    private const string Moves = "moves";

    private static readonly Dictionary<Type, Member[]> Members = [];

    /// <summary>Texts, sprites and the states of buttons, without their positions.</summary>
    /// <param name="path">Path of a part of the interface.</param>
    public static SortedDictionary<string, string> OfWords(string path)
    {
        SortedDictionary<string, string> lines = Of();
        foreach (string key in lines.Keys.ToArray())
            if (!key.StartsWith(path, StringComparison.Ordinal) || !IsWord(key))
                lines.Remove(key);
        return lines;

        static bool IsWord(string key) =>
            key.EndsWith(".text", StringComparison.Ordinal)
            || key.EndsWith(".spriteName", StringComparison.Ordinal)
            || key.EndsWith(":UIButton", StringComparison.Ordinal);
    }

    /// <summary>Describes everything, and marks what moves by itself. <see cref="Changes"/> ignores the marked values.</summary>
    /// <param name="without">A part to leave out. null if there is none.</param>
    public static SortedDictionary<string, string> OfWhatStands(SceneObject? without)
    {
        SortedDictionary<string, string> lines = Of(without);
        // Look twice more. Something that moves to and fro may be in the same place the first time.
        foreach (float seconds in (float[])[0.2f, 0.13f])
        {
            Engine.Step(seconds);
            SortedDictionary<string, string> later = Of(without);
            foreach (string moving in lines.Keys.Where(key => later.GetValueOrDefault(key) != lines[key]).ToArray())
                lines[moving] = Moves;
        }
        return lines;
    }

    /// <summary>Differences in the form "part: before -> after". If a part is missing, the parts below it are left out.</summary>
    public static IEnumerable<string> Changes(SortedDictionary<string, string> first, SortedDictionary<string, string> second) =>
        from key in first.Keys.Union(second.Keys)
        let before = first.GetValueOrDefault(key, None)
        let after = second.GetValueOrDefault(key, None)
        where before != after && before != Moves && after != Moves && first.ContainsKey(OwnerOf(key)) == second.ContainsKey(OwnerOf(key))
        select $"{key}: {before} -> {after}";

    /// <summary>The object of a component or member, or the parent of an object. Keys are like "root/part:UILabel.text".</summary>
    private static string OwnerOf(string key)
    {
        int end = key.IndexOf(':', StringComparison.Ordinal);
        if (end < 0)
            end = key.LastIndexOf('/');
        return key[..Math.Max(0, end)];
    }

    private static SortedDictionary<string, string> Of(SceneObject? without = null)
    {
        SortedDictionary<string, string> lines = new(StringComparer.Ordinal);
        foreach (UiRoot root in UiRoot.list.Where(static root => root.Obj.Active))
            Add(lines, root.Obj, root.Obj.Name, without);
        return lines;
    }

    private static void Add(SortedDictionary<string, string> lines, SceneObject obj, string path, SceneObject? without)
    {
        Transform t = obj.Transform;
        lines[path] =
            $"at {N(t.LocalPosition.X)} {N(t.LocalPosition.Y)} turned {N(t.LocalEuler.Z)} size {N(t.LocalScale.X)} {N(t.LocalScale.Y)}";
        foreach (Component own in obj.Components)
        {
            // Other components are left out, also those that draw figures and effects.
            if (own is not (UiRect or BoxArea or UIButton))
                continue;
            string name = $"{path}:{own.GetType().Name}";
            lines[name] = own switch
            {
                UIButton button => $"{button.state}",
                { Enabled: true } => "on",
                _ => "off",
            };
            foreach (Member member in MembersOf(own.GetType()))
                lines[$"{name}.{member.Name}"] = Say(member.Get(own));
        }
        Dictionary<string, int> twins = [];
        // Sort by position, because lists reuse their rows in any order.
        foreach (
            SceneObject child in Enumerable
                .Range(0, t.Count)
                .Select(i => t[i].Obj)
                .Where(child => child.OwnActive && child != without)
                .OrderByDescending(static child => MathF.Round(child.Transform.LocalPosition.Y))
                .ThenBy(static child => MathF.Round(child.Transform.LocalPosition.X))
        )
        {
            int n = twins[child.Name] = twins.GetValueOrDefault(child.Name) + 1;
            Add(lines, child, n == 1 ? $"{path}/{child.Name}" : $"{path}/{child.Name}[{n}]", without);
        }
    }

    /// <summary>Members to which a layout could give a plain value or an asset.</summary>
    public static Member[] MembersOf(Type type)
    {
        if (!Members.TryGetValue(type, out Member[]? all))
            Members[type] = all = [.. Member.AllOf(type).Where(static member => member.Shape.Form is Shape.Kind.Plain or Shape.Kind.Asset)];
        return all;
    }

    private static string Say(object? value) =>
        value switch
        {
            null => None,
            Asset asset => asset.Name,
            float number => N(number),
            Vec2 v => $"{N(v.X)} {N(v.Y)}",
            Vec3 v => $"{N(v.X)} {N(v.Y)} {N(v.Z)}",
            Vec4 v => $"{N(v.X)} {N(v.Y)} {N(v.Z)} {N(v.W)}",
            Color c => $"{N(c.R)} {N(c.G)} {N(c.B)} {N(c.A)}",
            _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
        };

    /// <summary>Rounds to a twentieth, so that tiny differences don't count.</summary>
    private static string N(float number) => (MathF.Round(number * 20) / 20).ToString("0.##;-0.##;0", CultureInfo.InvariantCulture);
}
