using System.Collections;

namespace RuneClash.Ui;

/// <summary>
/// A list with rows of different kinds and heights, such as a chat. Only rows near the view have an object. Of the others the list stores
/// only the height, and the owner fills them again when they come near the view. The list scrolls to new rows at the end, unless the player
/// has scrolled back. Then a notice is visible, and a click on it scrolls to the end. If <see cref="BeginScrollView"/> gets an estimated
/// height of the rows, a long list measures only those near the view, so it opens at once.
/// </summary>
public class GUIMultipleScrollView : Component
{
    /// <summary>
    /// Fills the row with this index: gets an object from <see cref="AllocSlot{T}"/> and passes it to <see cref="AddSlot{T}"/>, together
    /// with the other two arguments.
    /// </summary>
    public delegate void UpdateItems(int index, bool isImmediately, bool checkScreen);

    private sealed class Row(Type? kind)
    {
        /// <summary>The component class of the row. null while the height is only an estimate.</summary>
        public Type? Kind = kind;

        public SceneObject? Slot;

        /// <summary>Includes the gap below the row.</summary>
        public int Height;

        /// <summary>Distance of the row's upper edge from the origin of the list. For the first row it is <see cref="firstTop"/>.</summary>
        public int Top;
    }

    /// <summary>Gap between two rows in layout units.</summary>
    private const int Gap = 10;

    /// <summary>If the view is at most this far from the end, the list scrolls to the end when rows are added or removed.</summary>
    private const int Near = 200;

    /// <summary>Rows have an object if their distance from the scroll position is at most this many times the height of the view.</summary>
    private const float Reach = 1.5f;

    /// <summary>Lists with up to this many rows are always measured completely, which keeps the scroll position exact.</summary>
    private const int FewRows = 200;

    /// <summary>
    /// Maximum number of attempts to fill the rows near the view. If estimated heights were wrong, the rows move, and others may be near
    /// the view.
    /// </summary>
    private const int MostLooks = 4;

    /// <summary>null = the scroll view on this object, which is created if necessary.</summary>
    public SizedScrollView? m_ScrollView;

    /// <summary>Visible while the player has scrolled away from the end, where new rows appear.</summary>
    public SceneObject? Obj_NewDataNotice;

    private readonly Dictionary<Type, SceneObject> templates = [];
    private readonly Dictionary<Type, Stack<SceneObject>> spares = [];
    private readonly List<Row> rows = [];

    /// <summary>
    /// Rows that were filled since the last frame. They are measured once more in the next frame, because some anchors are applied only
    /// when a frame is drawn.
    /// </summary>
    private readonly List<Row> fresh = [];

    private Transform? content;
    private Transform? store;
    private UpdateItems? update;
    private GUIScrollViewScrollType scrollType;

    /// <summary>Top of the first row.</summary>
    private int firstTop;

    /// <summary>Bottom of the last row.</summary>
    private int lastHeight;

    /// <summary>Set until the first row is added, and again when <see cref="RemoveAt"/> has emptied the list.</summary>
    private bool isFirst = true;

    /// <summary>Set while <see cref="MeasureAll"/> fills all rows.</summary>
    private bool isFilling;

    /// <summary>Set while <see cref="ShowNear"/> fills the rows near the view.</summary>
    private bool isRemaking;

    /// <summary>Set when the stored height of a row was wrong.</summary>
    private bool wasGuessWrong;

    public int GetSlotsCount => rows.Count;

    public Panel? Panel => m_ScrollView.OrNone()?.panel;

    private float ViewHeight => Panel?.height ?? 0;

    /// <summary>
    /// The scroll position, which is the middle of the view if the y of the clip region is 0. It increases towards the end of the list.
    /// </summary>
    private float Place => -(Panel?.clipOffset.Y ?? 0);

    private bool FitsIntoView => ViewHeight > lastHeight - firstTop;

    /// <summary>Call it if the list is used before its first frame. Otherwise the list calls it itself.</summary>
    public void Initialize()
    {
        m_ScrollView ??= Obj.Get<SizedScrollView>() ?? Obj.Add<SizedScrollView>();
        content ??= Engine.New("rows", m_ScrollView.Transform).Transform;
        if (store == null)
        {
            store = Engine.New("ReturnedSlotParent", m_ScrollView.Transform).Transform;
            store.Obj.SetActive(false);
        }
        if (Panel is { } panel)
            panel.onClipMove += OnMove;
        Clear();
        isFirst = true;
        MoveTo(0);
        Obj_NewDataNotice.Show(false);
    }

    /// <summary>Sets the template for rows of a class. Later templates for the same class are ignored.</summary>
    public void RegistSlot<T>(SceneObject originSlot)
        where T : Component => templates.TryAdd(typeof(T), originSlot);

    /// <param name="updateAct">Fills a row. Called again when the row comes near the view again.</param>
    /// <param name="type">Top = scroll to the end of the list; Stay = keep the scroll position.</param>
    /// <param name="guess">
    /// Average height of a row. If it is given, a list with more than <see cref="FewRows"/> rows fills and measures only those near the
    /// view now.
    /// </param>
    public void BeginScrollView(
        int count,
        UpdateItems updateAct,
        bool isImmediately = true,
        GUIScrollViewScrollType type = GUIScrollViewScrollType.Top,
        int guess = 0
    )
    {
        scrollType = type;
        UICamera.Refill(
            content ?? Transform,
            () =>
            {
                Clear();
                update = updateAct;
                if (guess > 0 && count > FewRows)
                    Guess(count, guess + Gap);
                else
                    MeasureAll(count, isImmediately);
                if (type == GUIScrollViewScrollType.Top || Place > GetBottomYPos())
                    RefreshPosition();
                else
                    ShowNear();
            }
        );
        scrollType = GUIScrollViewScrollType.Top;
    }

    private void MeasureAll(int count, bool isImmediately)
    {
        isFilling = true;
        try
        {
            for (int i = 0; i < count; i++)
                update!(i, isImmediately, true);
        }
        finally
        {
            isFilling = false;
        }
    }

    private void Guess(int count, int height)
    {
        isFirst = false;
        for (int i = 0; i < count; i++)
            rows.Add(new(null) { Top = i * height, Height = height });
        lastHeight = count * height;
        Measure();
    }

    /// <summary>
    /// Returns a row of this class that is not used, to be filled. null = the class has no template, or <see cref="Initialize"/> was not
    /// called.
    /// </summary>
    public T? AllocSlot<T>()
        where T : Component
    {
        if (!templates.TryGetValue(typeof(T), out SceneObject? template) || content == null)
            return null;
        if (!spares.TryGetValue(typeof(T), out Stack<SceneObject>? kept) || kept.Count == 0)
        {
            SceneObject made = UiTree.Add(content, template);
            made.SetActive(true);
            return made.Get<T>();
        }
        SceneObject row = kept.Pop();
        row.Transform.SetParent(content, false);
        return row.Get<T>();
    }

    /// <summary>Puts a filled row into the list. An index after the last row adds a new one.</summary>
    /// <param name="immediately">Has no effect.</param>
    /// <param name="isCheckScreen">Whether the list may scroll to a new row.</param>
    public void AddSlot<T>(SceneObject? obj, int index, bool immediately = true, bool isCheckScreen = true)
        where T : Component
    {
        if (!obj.IsAlive())
            return;
        bool isNew = index >= rows.Count;
        if (isNew)
            rows.Add(new(typeof(T)) { Top = lastHeight });
        Row row = rows[isNew ? ^1 : index];
        if (row.Slot != obj)
            PutAway(row);
        row.Slot = obj;
        fresh.Add(row);
        obj.Transform.LocalPosition = new(0, -row.Top, 0);
        int height = HeightOf(obj) + Gap;
        if (row.Kind == null)
        {
            row.Kind = typeof(T);
            Correct(row, height);
        }
        else if (isNew)
        {
            row.Height = height;
            lastHeight += height;
            Measure();
            if (isFirst)
                BeginAtEnd();
            if (isFilling)
                PutAway(row);
            else if (isCheckScreen)
                FollowNew(height);
        }
        else if (height != row.Height && !isRemaking)
        {
            // The content of the row has changed, so the rows below have to move.
            row.Height = height;
            Restack();
            ShowNear();
        }
    }

    /// <summary>Removes a row. If it was above the view, the rows above it close the gap, otherwise the rows below it.</summary>
    public void RemoveAt(int index)
    {
        if (index < 0 || index >= rows.Count)
            return;
        bool isAtEnd = Place >= GetBottomYPos() - Near;
        PutAway(rows[index]);
        int viewTop = (int)Place - GetTopYPos() + firstTop;
        if (rows[index].Top + rows[index].Height <= viewTop)
            firstTop += rows[index].Height;
        rows.RemoveAt(index);
        isFirst = rows.Count == 0;
        Restack();
        if (isAtEnd || FitsIntoView)
            RefreshPosition();
        ShowNear();
    }

    public void Clear()
    {
        int first = firstTop;
        firstTop = lastHeight = 0;
        fresh.Clear();
        foreach (Row row in rows)
            PutAway(row);
        rows.Clear();
        Measure();
        if (scrollType == GUIScrollViewScrollType.Top)
            MoveTo(0);
        // the next rows begin at 0 again
        else if (first != 0)
            MoveTo(Place - first);
    }

    /// <summary>Scrolls to the end, or to the beginning if all rows fit into the view.</summary>
    public void RefreshPosition()
    {
        if (FitsIntoView)
            MoveToTop();
        else
            MoveToBottom();
    }

    /// <summary>Call it when the view has changed its size. If all rows fit into it, they begin at its top again.</summary>
    public void FollowView()
    {
        if (FitsIntoView)
            MoveToTop();
    }

    public void MoveToTop() => MoveTo(GetTopYPos());

    [TrellisEventHandler]
    public void MoveToBottom()
    {
        // The middle of the view is below 0 while the team's chat shows a button above the list.
        MoveTo(GetBottomYPos() + (Panel?.clipRegion.Y ?? 0));
        Obj_NewDataNotice.Show(false);
    }

    /// <summary>Scrolls until the end of a row is in the middle of the view, as far as the list allows it.</summary>
    public void MoveToIndex(int index) => MoveTo(Math.Max(GetTopYPos(), Math.Min(GetYPositionByIndex(index), GetBottomYPos())));

    /// <summary>Position of a row's lower edge, including the gap below the row.</summary>
    public int GetYPositionByIndex(int index)
    {
        if (rows.Count == 0 || index < 0)
            return 0;
        Row row = rows[Math.Min(index, rows.Count - 1)];
        return row.Top + row.Height;
    }

    /// <summary>Scroll position at the end of the list.</summary>
    public int GetBottomYPos() => (int)(lastHeight - ViewHeight * 0.5f);

    /// <summary>Scroll position at the beginning of the list.</summary>
    public int GetTopYPos() => firstTop + (int)(ViewHeight * 0.5f + (Panel?.clipRegion.Y ?? 0));

    /// <summary>All rows of this class that have an object now.</summary>
    public List<T> GetAllSlotsByType<T>()
        where T : Component
    {
        List<T> found = [];
        foreach (Row row in rows)
            if (row.Kind == typeof(T) && row.Slot?.Get<T>() is { } slot)
                found.Add(slot);
        return found;
    }

    public void StopSpringPanel()
    {
        if (m_ScrollView.OrNone()?.Obj.Get<SpringPanel>() is { } spring)
            spring.Enabled = false;
    }

    protected override IEnumerator? HookFirstRun()
    {
        if (content == null)
            Initialize();
        return null;
    }

    protected override void HookFrame()
    {
        foreach (Row row in fresh)
            if (row.Slot.IsAlive())
                Correct(row, HeightOf(row.Slot) + Gap);
        fresh.Clear();
        Obj_NewDataNotice.Show(!FitsIntoView && Place < GetBottomYPos() - 0.25f * ViewHeight);
    }

    protected override void HookDestroyed()
    {
        if (Panel is { } panel)
            panel.onClipMove -= OnMove;
    }

    private void OnMove(Panel panel) => ShowNear();

    /// <summary>Gives an object to each row near the view, and takes it from the others.</summary>
    private void ShowNear()
    {
        if (isFilling || isRemaking || update == null)
            return;
        isRemaking = true;
        try
        {
            int looks = 0;
            do
            {
                wasGuessWrong = false;
                ShowRowsNear(update);
            } while (wasGuessWrong && ++looks < MostLooks);
        }
        finally
        {
            isRemaking = false;
        }
    }

    private void ShowRowsNear(UpdateItems fill)
    {
        float top = Place - Reach * ViewHeight;
        float bottom = Place + Reach * ViewHeight;
        // Begin with the rows that are no longer near, because the others use their objects.
        foreach (Row row in rows)
            if (row.Top < top || row.Top > bottom)
                PutAway(row);
        for (int i = FirstBelow(top); i < rows.Count && rows[i].Top <= bottom; i++)
            if (!rows[i].Slot.IsAlive())
                fill(i, true, false);
    }

    /// <summary>
    /// Sets the real height of a row. If the middle of the row is above the lower edge of the view, the rows above move. Otherwise the rows
    /// below move. So the rows at the lower edge of the view stay where they are.
    /// </summary>
    private void Correct(Row row, int height)
    {
        int growth = height - row.Height;
        row.Height = height;
        if (growth == 0)
            return;
        wasGuessWrong = true;
        bool isAbove = row.Top + height / 2 < Place + ViewHeight / 2;
        int at = rows.IndexOf(row);
        if (at < 0)
            return;
        int first = isAbove ? 0 : at + 1;
        int end = isAbove ? at + 1 : rows.Count;
        int shift = isAbove ? -growth : growth;
        for (int i = first; i < end; i++)
            Put(rows[i], rows[i].Top + shift);
        firstTop = rows[0].Top;
        lastHeight = rows[^1].Top + rows[^1].Height;
        Measure();
    }

    private static void Put(Row row, int top)
    {
        row.Top = top;
        if (row.Slot.IsAlive())
            row.Slot.Transform.LocalPosition = new(0, -top, 0);
    }

    private static int HeightOf(SceneObject obj)
    {
        if (obj.Get<GUIScrollViewChildBase>() is not { } row)
            return (int)UiBounds.Of(obj.Transform, obj.Transform, true).Size.Y;
        row.UpdateBounds();
        return (int)row.Height;
    }

    /// <summary>Index of the first row that begins at this height or below it.</summary>
    private int FirstBelow(float place)
    {
        int low = 0;
        int high = rows.Count;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (rows[middle].Top < place)
                low = middle + 1;
            else
                high = middle;
        }
        return low;
    }

    private void PutAway(Row row)
    {
        if (row.Slot is not { } slot)
            return;
        row.Slot = null;
        if (!slot.IsAlive())
            return;
        if (!spares.TryGetValue(row.Kind!, out Stack<SceneObject>? kept))
            spares.Add(row.Kind!, kept = []);
        kept.Push(slot);
        slot.Transform.SetParent(store, false);
    }

    private void Restack()
    {
        lastHeight = firstTop;
        foreach (Row row in rows)
        {
            Put(row, lastHeight);
            lastHeight += row.Height;
        }
        Measure();
    }

    private void Measure()
    {
        if (m_ScrollView.IsAlive() && Panel is { } panel)
            m_ScrollView.Content = new(
                new(panel.clipRegion.X - panel.width / 2, -lastHeight, 0),
                new(panel.clipRegion.X + panel.width / 2, -firstTop, 0)
            );
    }

    private void BeginAtEnd()
    {
        isFirst = false;
        if (FitsIntoView)
            MoveToTop();
    }

    private void FollowNew(int newHeight)
    {
        if (
            ViewHeight < lastHeight - firstTop
            && (int)Place >= GetBottomYPos() - newHeight - Near
            && scrollType == GUIScrollViewScrollType.Top
        )
            MoveToBottom();
    }

    private void MoveTo(float place)
    {
        if (!m_ScrollView.IsAlive())
            return;
        m_ScrollView.momentum = default;
        // Add the difference to y instead of setting it, because the list's position in the layout may not be 0.
        SpringPanel.MoveImmediateWithInitialize(m_ScrollView.Obj, m_ScrollView.Transform.LocalPosition + new Vec3(0, place - Place, 0));
    }
}
