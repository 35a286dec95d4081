using System.Collections.Generic;
using Trellis;

namespace RuneClash.Ui;

public enum GUIScrollViewScrollType
{
    /// <summary>Starts at the beginning.</summary>
    Top,

    /// <summary>Stays where it is.</summary>
    Stay,
}

/// <summary>A list or grid of any length made of the few rows that can be seen.</summary>
public partial class UIReuseScrollView : ScrollView
{
    public enum EArrangement { Vertical, Horizontal }

    public enum SelectFrom { Init, Click }

    /// <summary>Fills a row with an entry.</summary>
    public delegate void ChangeIndexDelegate(UIListItem item, int index);

    /// <summary>The list stands at its beginning or at its end.</summary>
    public delegate void EndBoundDelegate(bool isLast);

    public readonly List<UIListItem> mList = [];

    public void Init(int count, ChangeIndexDelegate callback, EndBoundDelegate? callback2 = null, GUIScrollViewScrollType scrollType = GUIScrollViewScrollType.Top) { }

    public void RemoveAll() { }

    public void Refresh() { }

    public UIListItem? GetItem(int idx) => mList.Find(item => item.Index == idx);

    public void MoveToIndex(int index, bool immediately) { }
}
