namespace RuneClash.Ui;

/// <summary>A row of a <see cref="UIReuseScrollView"/>. When the list scrolls, it uses the row again for other entries.</summary>
public class UIListItem : ListItemBase
{
    private readonly Dictionary<Type, object?> contentObjects_ = [];
    private cUIScrollListBase? prefab_;

    /// <summary>
    /// The index at the last call of <see cref="OnLateChangedIndexToListItems"/>. Before that, the first index of the row. −1 = none yet.
    /// </summary>
    private int reportedIndex = -1;
    private bool? showState;

    /// <summary>Index of the entry that the row shows. −1 = none yet.</summary>
    public int Index { get; private set; } = -1;

    public SceneObject? Target { get; set; }

    /// <summary>Returns the row's component of type <typeparamref name="T"/>. It is looked up only once.</summary>
    public T? GetContent<T>()
        where T : class
    {
        if (!contentObjects_.TryGetValue(typeof(T), out object? content))
            contentObjects_.Add(typeof(T), content = Target.OrNone()?.Get<T>());
        return content as T;
    }

    public void SetIndex(int index)
    {
        if (index == Index)
            return;
        Index = index;
        if (reportedIndex < 0)
            reportedIndex = index;
        showState = null;
        prefab_ = Target.OrNone()?.Get<cUIScrollListBase>();
        if (prefab_ is not null)
            prefab_.ListItem = this;
    }

    public void Select(int index, UIReuseScrollView.SelectFrom from) => prefab_?.Select(index == Index, from);

    /// <summary>
    /// Called when the rows have been placed after scrolling, a change of size or the removal of an entry. Tells the row whether its index
    /// has changed since the last call.
    /// </summary>
    public void OnLateChangedIndexToListItems()
    {
        prefab_?.OnLateChangeIndex(Index != reportedIndex);
        reportedIndex = Index;
    }

    public void OnUpdateShowState(int showen_HeadIndex, int showen_TailIndex)
    {
        bool isShown = Index >= showen_HeadIndex && Index <= showen_TailIndex;
        if (isShown == showState)
            return;
        showState = isShown;
        prefab_?.OnChangedShowState(isShown);
    }
}
