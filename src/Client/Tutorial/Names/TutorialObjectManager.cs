using K.Template;

namespace RuneClash.Tutorial;

/// <summary>Finds what lessons name, on whatever screens are there now; the first that knows a name answers.</summary>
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

    /// <summary>Messages may lie on each other, each with a button of that name.</summary>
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

    /// <summary>An entry of a list, counted among those that are seen.</summary>
    /// <param name="index">From 1. Below that, or beyond the last one, the list itself is meant.</param>
    /// <param name="inContainerIndex">From 1, for a grid within the entry.</param>
    public SceneObject? FindListSlotObject(string name, int index, int inContainerIndex)
    {
        if (FindObject(name) is not { } list || index < 1)
            return FindObject(name);
        SceneObject? entry = SearchGridObject(index - 1, EntriesOf(list));
        if (entry != null && inContainerIndex >= 1 && entry.Below<Grid>() is { } inner)
            entry = SearchGridObject(inContainerIndex - 1, inner.GetChildList());
        return entry ?? list;
    }

    /// <summary>Those that are there, in the order of their names. Missing places count as 0.</summary>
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
