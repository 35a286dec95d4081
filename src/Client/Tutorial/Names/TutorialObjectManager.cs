using K.Template;

namespace RuneClash.Tutorial;

/// <summary>Finds objects by the names that lessons use. Searches all screens that are active, and returns the first match.</summary>
public sealed class TutorialObjectManager : Singleton<TutorialObjectManager>
{
    private readonly List<TutorialObjects> tutorialObjects = [];

    public void AddTutorialObjects(TutorialObjects registry) => tutorialObjects.Add(registry);

    public void RemoveTutorialObjects(TutorialObjects registry) => tutorialObjects.Remove(registry);

    public SceneObject? FindObject(string name)
    {
        if (name != "")
            foreach (TutorialObjects registry in tutorialObjects)
                if (registry.FindObject(name) is { } entry)
                    return entry.obj.OrNone();
        return null;
    }

    /// <summary>
    /// Whether the object has this name on any active screen. Asks all of them, because several open popups can use the same name.
    /// </summary>
    public bool IsNamed(SceneObject part, string name) => tutorialObjects.Exists(registry => registry.FindObject(name)?.obj == part);

    public T? FindObject<T>(string name)
        where T : class
    {
        if (name != "")
            foreach (TutorialObjects registry in tutorialObjects)
                if (registry.FindObject(name)?.GetComponent<T>() is { } found)
                    return found;
        return null;
    }

    /// <summary>Finds an entry of a list. Only active entries are counted.</summary>
    /// <param name="index">Counted from 1. Returns the list itself for 0, or when there are not so many entries.</param>
    /// <param name="inContainerIndex">
    /// Counted from 1, for a grid within the entry. 0 returns the entry. If the grid has fewer entries, the list itself is returned.
    /// </param>
    public SceneObject? FindListSlotObject(string name, int index, int inContainerIndex)
    {
        if (FindObject(name) is not { } list || index < 1)
            return FindObject(name);
        SceneObject? entry = SearchGridObject(index - 1, EntriesOf(list));
        if (entry != null && inContainerIndex >= 1 && entry.Below<Grid>() is { } inner)
            entry = SearchGridObject(inContainerIndex - 1, inner.GetChildList());
        return entry ?? list;
    }

    /// <summary>
    /// Finds several entries, in the order of the names. Leaves out names that no screen uses. Missing entries of <paramref name="slots"/>
    /// and <paramref name="inContainer"/> count as 0.
    /// </summary>
    public List<SceneObject> FindObjects(List<string> names, List<int> slots, List<int> inContainer) =>
        [
            .. names
                .Select((name, i) => FindListSlotObject(name, slots.ElementAtOrDefault(i), inContainer.ElementAtOrDefault(i)))
                .OfType<SceneObject>(),
        ];

    public static SceneObject? SearchGridObject(int n, List<Transform>? children) =>
        children?.Where(static child => child.Obj.Active).ElementAtOrDefault(n)?.Obj;

    private static List<Transform>? EntriesOf(SceneObject list)
    {
        bool scrolls = list.Get<ScrollView>() != null;
        if ((scrolls ? list.Below<Table>() : list.Get<Table>()) is { } table)
            return table.GetChildList();
        if ((scrolls ? list.Below<Grid>() : list.Get<Grid>()) is { } grid)
            return grid.GetChildList();
        return scrolls ? [.. Enumerable.Range(0, list.Transform.Count).Select(i => list.Transform[i])] : null;
    }
}
