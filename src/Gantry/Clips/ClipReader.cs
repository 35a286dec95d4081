/*
 * Turns a parsed JSON node into a Clip. The form of tracks and events is checked here, and a
 * misfit throws a DocError. The keys of a track are passed on as nodes, because the type of their
 * values depends on the member the track sets, which MemberDrive looks up on the object.
 */
namespace Gantry;

/// <summary>Reads clips from JSON documents.</summary>
internal static class ClipReader
{
    private static readonly string[] Keys = ["name", "length", "wrap", "tracks", "events"];
    private static readonly string[] TrackKeys = ["at", "set", "keys"];

    public static Clip Read(DocNode node)
    {
        CheckKeys("clip", node, Keys);

        List<MemberTrack> tracks = [];
        float end = 0;
        foreach (DocNode track in node["tracks"]?.Items ?? [])
        {
            CheckKeys("track", track, TrackKeys);
            if (track["set"] is not { IsText: true } set || track["keys"] is not { IsList: true } keys)
                throw new DocError("a track needs \"set\" and \"keys\".");
            foreach (DocNode key in keys.Items)
            {
                if (!key.IsList || key.Items.Count is not (2 or 4))
                    throw new DocError("a key is [time, value] or [time, value, in, out].");
                // The latest key of all tracks becomes the length if none is written: tracks that
                // end at 0.5 and 1.2 give 1.2. Event times don't count.
                end = MathF.Max(end, DocValues.Number(key.Items[0]));
            }
            tracks.Add(new(track["at"]?.Text ?? "", set.Text, keys));
        }

        List<ClipEvent> events = [];
        foreach (DocNode entry in node["events"]?.Items ?? [])
        {
            if (entry.Items.Count is not (2 or 3) || !entry.Items[1].IsText)
                throw new DocError("an event is [time, \"Method\"] or [time, \"Method\", text or number].");
            // Null makes ClipPlayer look for a method with 0 given arguments. Otherwise it
            // converts the text or number to the type of the first parameter.
            object? argument =
                entry.Items.Count < 3 ? null
                : entry.Items[2].IsText ? entry.Items[2].Text
                : DocValues.Number(entry.Items[2]);
            events.Add(new(DocValues.Number(entry.Items[0]), entry.Items[1].Text, argument));
        }

        WrapMode wrap = node["wrap"] is { } given ? (WrapMode)DocValues.Plain(given, typeof(WrapMode)) : WrapMode.Once;
        float length = node["length"] is { } written ? DocValues.Number(written) : end;
        return new Clip(node["name"]?.Text ?? "", length, wrap) { Members = [.. tracks], Events = [.. events] };
    }

    /// <summary>
    /// Without this check, a misspelt optional key would be ignored and its default used.
    /// </summary>
    private static void CheckKeys(string what, DocNode node, string[] keys)
    {
        foreach ((string key, _) in node.Members)
            if (!Array.Exists(keys, known => known == key))
                throw new DocError($"a {what} has no \"{key}\"{Nearest.Hint(key, keys)}");
    }
}
