namespace RuneClash.Ui;

/// <summary>
/// Buttons that edit a filter of cards, for example by colour. Each button switches one value on or off, and one button switches all
/// values. If all values are on, a click on one of them leaves only this one and `emptyFilter` on. If the player switches off the only
/// button that is still on, all values are switched on again.
/// </summary>
public class FilterCardUI : Component
{
    public List<UIButtonSwitch?> slotList = [];

    private int allFilter = 1;
    private int emptyFilter;
    private Dictionary<int, bool> filterValue = [];
    private Func<int, int>? indexToFilter;
    private Func<int, int>? filterToIndex;
    private Action<Dictionary<int, bool>>? filterAction;

    /// <param name="allFilter">The value of the button that switches all values. <paramref name="filterValue"/> has to contain it.</param>
    /// <param name="emptyFilter">
    /// A value that stays on when a click leaves only one other value on, for example the value for colourless cards. -1 = there is none.
    /// </param>
    /// <param name="filterValue">The filter. The owner reads the same dictionary.</param>
    /// <param name="filterAction">Called after each change.</param>
    public void OnInit(
        List<UIButtonSwitch?> slotList,
        int allFilter,
        int emptyFilter,
        Dictionary<int, bool> filterValue,
        Func<int, int>? indexToFilter,
        Func<int, int>? filterToIndex,
        Action<Dictionary<int, bool>>? filterAction
    )
    {
        this.slotList = slotList;
        this.allFilter = allFilter;
        this.emptyFilter = emptyFilter;
        this.filterValue = filterValue;
        this.indexToFilter = indexToFilter;
        this.filterToIndex = filterToIndex;
        this.filterAction = filterAction;
    }

    public int GetFilterByIndex(int index) => indexToFilter?.Invoke(index) ?? -1;

    public int GetIndexByFilter(int filter) => filterToIndex?.Invoke(filter) ?? -1;

    /// <summary>Shows the filter on the buttons.</summary>
    public void SetFilterSlot()
    {
        for (int i = 0; i < slotList.Count; i++)
            if (slotList[i] is { } slot && slot.IsAlive() && filterValue.TryGetValue(GetFilterByIndex(i), out bool isOn))
                slot.Set(isOn);
    }

    public void OnSelectFilterSlot(SceneObject? filterSlot)
    {
        if (filterSlot.OrNone()?.Get<UIButtonSwitch>() is { } tapped && slotList.IndexOf(tapped) is >= 0 and var index)
            OnSelectFilterIndex(index);
    }

    public void OnSelectFilterIndex(int idx)
    {
        int value = GetFilterByIndex(idx);
        if (value == allFilter)
            SetAll(!filterValue.GetValueOrDefault(value));
        else
        {
            if (!filterValue.TryGetValue(allFilter, out bool isAll) || isAll)
            {
                SetAll(false);
                if (value != emptyFilter)
                    Flip(emptyFilter);
            }
            Flip(value);
            CheckAllnEmptyFilter();
        }
        SetFilterSlot();
        filterAction?.Invoke(filterValue);
    }

    private void CheckAllnEmptyFilter()
    {
        if (filterValue.ContainsKey(allFilter))
            filterValue[allFilter] = !HasOther(false, allFilter);
        int place = GetIndexByFilter(emptyFilter);
        bool hasSwitch = place >= 0 && place < slotList.Count && slotList[place].IsAlive();
        // The player can't switch on a value without a button, so it is switched on here.
        if (!hasSwitch && filterValue.ContainsKey(emptyFilter))
            filterValue[emptyFilter] = true;
        if (!HasOther(true, allFilter, hasSwitch ? allFilter : emptyFilter))
            SetAll(true);
    }

    /// <summary>Whether any value except <paramref name="first"/> and <paramref name="second"/> has this state.</summary>
    private bool HasOther(bool state, int first, int second = int.MinValue)
    {
        foreach ((int value, bool isOn) in filterValue)
            if (isOn == state && value != first && value != second)
                return true;
        return false;
    }

    private void SetAll(bool on)
    {
        foreach (int value in (int[])[.. filterValue.Keys])
            filterValue[value] = on;
    }

    private void Flip(int value)
    {
        if (filterValue.TryGetValue(value, out bool isOn))
            filterValue[value] = !isOn;
    }
}
