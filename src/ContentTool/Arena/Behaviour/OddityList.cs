namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>
/// Collects the oddities of many scenes. Equal ones of the same unit become one line, with the worst scene as an example.
/// </summary>
internal sealed class OddityList
{
    private readonly Dictionary<(SceneKind, OddityKind, string), Entry> entries = [];

    private sealed record Entry(Oddity Worst, string Scene, int Scenes);

    public int Count => entries.Count;

    /// <summary>Several threads can add scenes at the same time.</summary>
    public void Add(Scene scene, IReadOnlyList<Oddity> oddities)
    {
        lock (entries)
        {
            foreach (IGrouping<(SceneKind, OddityKind, string), Oddity> same in oddities.GroupBy(oddity => KeyOf(scene, oddity)))
            {
                Oddity worst = same.MaxBy(static oddity => oddity.Amount)!;
                Entry? last = entries.GetValueOrDefault(same.Key);
                bool isWorse = last == null || (worst.Amount, last.Scene).CompareTo((last.Worst.Amount, scene.Name)) > 0;
                entries[same.Key] = (isWorse ? new Entry(worst, scene.Name, 0) : last!) with { Scenes = (last?.Scenes ?? 0) + 1 };
            }
        }
    }

    public IEnumerable<string> Lines() =>
        from pair in entries
        orderby pair.Key
        let entry = pair.Value
        select $"{Describe(entry.Worst)} ({entry.Scenes} scenes): --trace {entry.Scene} --unit {entry.Worst.Unit.EntityId}";

    public static string Describe(Oddity oddity) =>
        $"{oddity.Unit.UnitProp.MODEL} ({oddity.Unit.Team}) {oddity.Text}, at {oddity.Seconds:0.0} s";

    private static (SceneKind, OddityKind, string) KeyOf(Scene scene, Oddity oddity) =>
        (scene.Kind, oddity.Kind, oddity.Unit.UnitProp.MODEL);
}
