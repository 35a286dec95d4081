using System.Collections;

namespace RuneClash.Ui;

/// <summary>The scroll position of a list after it was filled again.</summary>
public enum GUIScrollViewScrollType
{
    /// <summary>Scrolls to the beginning. A <see cref="GUIMultipleScrollView"/> scrolls to its end instead.</summary>
    Top,

    /// <summary>Keeps the scroll position, unless the list is now too short for it.</summary>
    Stay,
}

/// <summary>
/// A list or grid of any length. A "row" is the object that shows one entry, also in a grid. There are rows only for the visible entries
/// and for one more line. Rows that scroll out of view on one side get the entries that come into view on the other side, and the owner
/// fills them again. Other code must not move the object or change its parent later, because all distances are measured from its first
/// position.
/// </summary>
public partial class UIReuseScrollView : ScrollView
{
    public enum EArrangement
    {
        /// <summary>Lines from left to right, the next one below.</summary>
        Vertical,

        /// <summary>Columns from the top down, the next one to the right.</summary>
        Horizontal,
    }

    public enum SelectFrom
    {
        Init,
        Click,
    }

    /// <summary>Fills a row with an entry.</summary>
    public delegate void ChangeIndexDelegate(UIListItem item, int index);

    /// <summary>
    /// Called when the list is at or near one of its ends. While it scrolls, a vertical list calls it when it moves towards this end, a
    /// horizontal one when it moves away from it.
    /// </summary>
    public delegate void EndBoundDelegate(bool isLast);

    public EArrangement Arrangement;
    public float CellWidth;
    public float CellHeight;
    public Vec3 CellLocalScale = Vec3.One;

    /// <summary>Number of cells in a line: side by side, or one below the other if the list is horizontal. Below 1 counts as 1.</summary>
    public int LineCount;

    /// <summary>A horizontal list gets longer at both ends by this many layout units, a vertical one shorter.</summary>
    public float borderpadding;

    /// <summary>Template of a row. Most have a <see cref="cUIScrollListBase"/> on their root.</summary>
    public SceneObject? TemplatePrefab;

    /// <summary>
    /// Moves rows aside, depending on their position in the view: 0 = at the top, 1 = at the bottom. If <see
    /// cref="ScrollView.contentPivot"/> is at the bottom, it is the other way round. The result is a share of <see cref="maxCurveOffset"/>.
    /// </summary>
    public KeyCurve? curveShape;

    public float maxCurveOffset;

    /// <summary>Whether the list can also be dragged at the gaps between rows.</summary>
    public bool UseDragAllRect = true;

    /// <summary>Whether the list calls <see cref="cUIScrollListBase.OnChangedShowState"/>.</summary>
    public bool updateShowState;

    /// <summary>All rows, sorted by the index of their entries.</summary>
    public readonly List<UIListItem> mList = [];

    private readonly List<int> oldIdxs = [];
    private readonly List<int> newIdxs = [];
    private ChangeIndexDelegate? fill;
    private EndBoundDelegate? atEnd;
    private int itemCount;

    /// <summary>Position of the object before any scrolling.</summary>
    private Vec3 firstPosition;
    private bool hasPosition;

    /// <summary><see cref="Scrolled"/> after the last movement. Shows the direction of the next one.</summary>
    private float lastScrolled;

    /// <summary>Receives drags at the gaps between rows.</summary>
    private BoxArea? catcher;

    /// <summary>Bounds of a row.</summary>
    private Box? cell;

    /// <summary>The clip region for which the number of rows was calculated.</summary>
    private Vec4 laidOutFor;

    public int ItemCount
    {
        get => itemCount;
        set => SetTemplate(value);
    }

    public UIListItem? Head => mList.Count > 0 ? mList[0] : null;

    public UIListItem? Tail => mList.Count > 0 ? mList[^1] : null;

    public int HeadIndex => Head?.Index ?? 0;

    public float ScaledCellWidth => CellWidth * CellLocalScale.X;

    public float ScaledCellHeight => CellHeight * CellLocalScale.Y;

    /// <summary>
    /// Number of cells by which a horizontal list has scrolled, rounded up. Correct only if its object was at x = 0 at first.
    /// </summary>
    public int CurPageIndex
    {
        get
        {
            // This adds the two positions, `Scrolled` subtracts them. That is the same only in a horizontal list that began at x = 0.
            Vec3 place = firstPosition + Transform.LocalPosition;
            float cells = IsHorizontal ? -place.X / ScaledCellWidth : -place.Y / ScaledCellHeight;
            return Math.Clamp((int)MathF.Ceiling(cells), 0, Math.Max(0, itemCount - 1));
        }
    }

    public int maxRow => GetMaxRow();

    public int maxCol => GetMaxCol();

    private bool IsHorizontal => Arrangement == EArrangement.Horizontal;

    private int Lines => Math.Max(LineCount, 1);

    /// <summary>Size of a cell in the direction of scrolling.</summary>
    private float CellLength => IsHorizontal ? ScaledCellWidth : ScaledCellHeight;

    /// <summary>Distance that the list has scrolled towards its end.</summary>
    private float Scrolled
    {
        get
        {
            Vec3 way = firstPosition - Transform.LocalPosition;
            return IsHorizontal ? way.X : -way.Y;
        }
    }

    /// <summary>Number of whole cells by which the list has scrolled.</summary>
    private int Passed => CellLength > 0 ? (int)(Scrolled / CellLength) : 0;

    /// <summary>Number of lines that fit into the panel, rounded up.</summary>
    private int Seen => IsHorizontal ? GetMaxCol() : GetMaxRow();

    /// <summary>Area of all entries, even of those that have no row at the moment. The template gives the size of a row.</summary>
    public override Box bounds
    {
        get
        {
            if (!TemplatePrefab.IsAlive() || panel == null)
                return default;
            cell ??= UiBounds.Of(TemplatePrefab.Transform, TemplatePrefab.Transform, true).Scaled(CellLocalScale);
            Vec3 first = PlaceOf(0);
            Vec3 last = PlaceOf(Math.Max(0, itemCount - 1) / Lines * Lines + Lines - 1);
            Vec3 margin = IsHorizontal ? new(borderpadding, 0, 0) : new(0, borderpadding, 0);
            (first, last) = (first - margin, last + margin);
            return new(Vec3.Min(first + cell.Value.Min, last + cell.Value.Min), Vec3.Max(first + cell.Value.Max, last + cell.Value.Max));
        }
    }

    /// <param name="callback">Fills a row. Called again when the row gets another entry.</param>
    public void Init(
        int count,
        ChangeIndexDelegate callback,
        EndBoundDelegate? callback2 = null,
        GUIScrollViewScrollType scrollType = GUIScrollViewScrollType.Top
    )
    {
        panel?.UpdateAnchors();
        (fill, atEnd) = (callback, callback2);
        SetTemplate(count);
        UICamera.Refill(
            Transform,
            () =>
            {
                UpdateListCount();
                for (int i = 0; i < mList.Count; i++)
                    Give(mList[i], i);
                NotePosition();
                UpdatePosition();
                if (scrollType == GUIScrollViewScrollType.Top)
                {
                    ResetPosition();
                    return;
                }
                Resize();
                UpdateScrollBars(true);
            }
        );
    }

    public void RemoveAll()
    {
        foreach (UIListItem item in mList)
            Engine.DestroyNow(item.Target);
        mList.Clear();
    }

    /// <summary>Fills all rows again.</summary>
    [TrellisEventHandler]
    public void Refresh() =>
        UICamera.Refill(
            Transform,
            () =>
            {
                for (int i = 0; i < mList.Count; i++)
                    fill?.Invoke(mList[i], mList[i].Index);
            }
        );

    /// <summary>The row that shows this entry, or null.</summary>
    public UIListItem? GetItem(int idx)
    {
        foreach (UIListItem item in mList)
            if (item.Index == idx)
                return item;
        return null;
    }

    /// <summary>Adapts the number of rows to the view, and gives them the entries for the current scroll position.</summary>
    public void Resize()
    {
        UpdateListCount();
        if (mList.Count > 0)
            Reassign(Math.Max(0, Math.Min(Lines * Passed, itemCount - mList.Count)), 1);
        Settle();
    }

    public void CalcUpdate()
    {
        if (Obj.Get<SpringPanel>() is { IsLive: true })
            Resize();
    }

    public int GetMaxRow() => IsHorizontal ? Lines : (int)MathF.Ceiling((panel?.clipRegion.W ?? 0) / ScaledCellHeight);

    public int GetMaxCol() => IsHorizontal ? (int)MathF.Ceiling((panel?.clipRegion.Z ?? 0) / ScaledCellWidth) : Lines;

    /// <summary>Number of cells in the view, plus one line.</summary>
    public int GetShowCount() => Lines * (Seen + 1);

    public int GetMakeCount() => Math.Min(itemCount, GetShowCount());

    /// <summary>Whether there are at least as many entries as visible lines.</summary>
    public bool EnableScroll(int count) => count >= Seen;

    public void SelectItem(int index, SelectFrom from)
    {
        foreach (UIListItem item in mList)
            item.Select(index, from);
    }

    /// <summary>Sets the number of entries. Scrolls back if the list is too short for its position now.</summary>
    public void SetTemplate(int count)
    {
        itemCount = count;
        InvalidateBounds();
        if (panel is not { clips: true } own || !hasPosition)
            return;
        Box content = bounds;
        Vec2 gap = own.OffsetIntoClip(new(content.Min.X, content.Min.Y), new(content.Max.X, content.Max.Y));
        Vec3 move = IsHorizontal ? new(gap.X, 0, 0) : new(0, gap.Y, 0);
        if (move != Vec3.Zero)
            SpringPanel.MoveImmediateWithInitialize(Obj, Transform.LocalPosition + move);
    }

    /// <summary>Sets whether a list with a <see cref="SnapToChild"/> comes to rest with an entry in the middle.</summary>
    public void SetCenterOnChild(bool isActive)
    {
        if (Obj.Get<SnapToChild>() is { } snap)
            snap.Enabled = isActive;
    }

    public override void MoveRelative(Vec3 relative)
    {
        base.MoveRelative(relative);
        UpdateCurrentPosition();
    }

    public override void SetDragAmount(float x, float y, bool updateScrollbars)
    {
        base.SetDragAmount(x, y, updateScrollbars);
        UpdateCurrentPosition();
    }

    /// <summary>Gives rows that have left the view the entries that come into view.</summary>
    public void UpdateCurrentPosition()
    {
        if (!hasPosition || CellLength <= 0)
            return;
        float now = Scrolled;
        int made = mList.Count;
        // When a vertical list scrolls back or a horizontal one forward, assign the entries from the start of the view forward, else from
        // its end backward.
        bool beginsWithFirst = IsHorizontal ? now > lastScrolled : now < lastScrolled;
        if (beginsWithFirst)
        {
            int first = Math.Clamp(Lines * (int)(now / CellLength), 0, Math.Max(0, itemCount - (IsHorizontal ? made : Lines)));
            if (made > 0 && HeadIndex != first && first <= itemCount - made)
            {
                Reassign(first, 1);
                Settle();
            }
            if (first == 0)
                atEnd?.Invoke(false);
        }
        else
        {
            int last = Math.Clamp(Lines * (Seen + (int)MathF.Ceiling(now / CellLength)) - 1, 0, Math.Max(0, itemCount - 1));
            int end = Math.Max(last, made - 1);
            if (made > 0 && Tail!.Index != end)
            {
                Reassign(end, -1);
                Settle();
            }
            if (last == itemCount - 1)
                atEnd?.Invoke(true);
        }
        lastScrolled = now;
    }

    protected override void HookCreated()
    {
        base.HookCreated();
        if (UseDragAllRect)
            MakeCatcher();
    }

    protected override IEnumerator? HookFirstRun()
    {
        base.HookFirstRun();
        NotePosition();
        return null;
    }

    protected override void OnFinishedLateUpate()
    {
        if (this.panel is not { } panel)
            return;
        if (mList.Count > 0 && laidOutFor != panel.clipRegion)
        {
            // The clip region has changed, for example with the size of the window.
            Resize();
            RestrictToView(true);
            UpdateScrollBars(true);
        }
        if (catcher.IsAlive())
        {
            catcher.size = panel.viewSize;
            catcher.offset = new Vec2(panel.clipRegion.X, panel.clipRegion.Y) + panel.clipOffset;
        }
        UpdateShowState();
        UpdateCurvePosition();
    }

    protected override void OnUpdateBySpringPanel() => UpdateCurrentPosition();

    /// <summary>The centre of a cell.</summary>
    private Vec3 PlaceOf(int index)
    {
        (int column, int row) = IsHorizontal ? (index / Lines, index % Lines) : (index % Lines, index / Lines);
        Vec4 region = panel!.clipRegion;
        return new(
            region.X - (region.Z - ScaledCellWidth) / 2 + column * ScaledCellWidth,
            region.Y + (region.W - ScaledCellHeight + panel.clipSoftness.Y) / 2 - row * ScaledCellHeight,
            0
        );
    }

    private void UpdatePosition()
    {
        foreach (UIListItem item in mList)
        {
            Vec3 place = PlaceOf(item.Index);
            if (item.Target is { } row && row.IsAlive() && row.Transform.LocalPosition != place)
                row.Transform.LocalPosition = place;
        }
        UpdateCurvePosition();
    }

    private void Settle()
    {
        UpdatePosition();
        foreach (UIListItem item in mList)
            item.OnLateChangedIndexToListItems();
    }

    private void UpdateListCount()
    {
        laidOutFor = panel?.clipRegion ?? default;
        int needed = panel == null ? 0 : GetMakeCount();
        while (mList.Count > needed)
        {
            Engine.DestroyNow(mList[^1].Target);
            mList.RemoveAt(mList.Count - 1);
        }
        while (mList.Count < needed && TemplatePrefab.IsAlive())
            mList.Add(MakeItem(TemplatePrefab));
    }

    private UIListItem MakeItem(SceneObject template)
    {
        SceneObject row = UiTree.Add(Transform, template);
        row.SetActive(true);
        if (CellLocalScale != Vec3.One)
            row.Transform.LocalScale = CellLocalScale;
        if (row.Get<DragScroll>() == null && row.Get<UIDragScrollViewList>() == null)
            row.Add<DragScroll>().scrollView = this;
        return new() { Target = row };
    }

    private void Give(UIListItem item, int index)
    {
        item.SetIndex(index);
        UICamera.Refill(Transform, () => fill?.Invoke(item, index));
    }

    /// <summary>
    /// Gives the rows consecutive entries, which begin with <paramref name="start"/> and go up (step 1) or down (step −1). A row that
    /// already shows one of these entries keeps it.
    /// </summary>
    private void Reassign(int start, int step)
    {
        foreach (UIListItem item in mList)
            oldIdxs.Add(item.Index);
        for (int i = 0, index = start; i < mList.Count; i++, index += step)
            if (!oldIdxs.Remove(index))
                newIdxs.Add(index);
        for (int i = 0; i < Math.Min(oldIdxs.Count, newIdxs.Count); i++)
            if (GetItem(oldIdxs[i]) is { } item)
                Give(item, newIdxs[i]);
        oldIdxs.Clear();
        newIdxs.Clear();
        mList.Sort(static (a, b) => a.Index.CompareTo(b.Index));
    }

    private void NotePosition()
    {
        if (hasPosition)
            return;
        hasPosition = true;
        firstPosition = Transform.LocalPosition;
        lastScrolled = Scrolled;
    }

    private void MakeCatcher()
    {
        SceneObject area = Engine.New("MainWidget", Transform);
        area.Transform.Order = 0;
        // Behind the rows, even if their backgrounds have a low depth. So the rows get touches first.
        area.Add<UIWidget>().depth = -100;
        area.Get<UIWidget>()!.mExceptBound = true;
        catcher = area.Add<BoxArea>();
        area.Add<DragScroll>().scrollView = this;
    }

    private void UpdateShowState()
    {
        if (!updateShowState || CellLength <= 0)
            return;
        int head = Math.Clamp(Lines * Passed, 0, Math.Max(0, itemCount - Lines));
        int tail = Math.Clamp(Lines * (Seen + (int)MathF.Ceiling(Scrolled / CellLength)) - 1, 0, Math.Max(0, itemCount - 1));
        foreach (UIListItem item in mList)
            item.OnUpdateShowState(head, tail);
    }

    /// <summary>Moves each row aside as <see cref="curveShape"/> says. In horizontal lists the rows move up or down.</summary>
    private void UpdateCurvePosition()
    {
        if (curveShape is not { Keys.Count: > 0 } || maxCurveOffset == 0 || this.panel is not { } panel)
            return;
        Vec4 range = panel.drawRange;
        float top = range.Y + range.W;
        float bottom = range.Y - range.W;
        if (contentPivot >= UIWidget.Pivot.BottomLeft)
            (top, bottom) = (bottom, top);
        // With a pivot on the right side, the rows move in the opposite direction.
        float most = (int)contentPivot % 3 == 2 ? -maxCurveOffset : maxCurveOffset;
        foreach (UIListItem item in mList)
        {
            if (item.Target is not { } row || !row.IsAlive())
                continue;
            float offset = curveShape.At(float.Clamp((row.Transform.LocalPosition.Y - top) / (bottom - top), 0, 1)) * most;
            row.Transform.LocalPosition = PlaceOf(item.Index) + (IsHorizontal ? new(0, offset, 0) : new(offset, 0, 0));
        }
    }
}
