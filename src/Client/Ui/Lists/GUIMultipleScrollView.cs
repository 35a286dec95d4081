using System.Collections;

namespace RuneClash.Ui;

/// <summary>
/// Rows of several kinds and any height below each other, such as a chat. Only those near the view have an object; the others are
/// remembered by their height, and their owner fills a row anew when it comes back. New rows at the end are followed, unless the
/// reader has gone back: then a notice leads him to them. Of a list that is begun with a guess only the rows near the view are measured,
/// so it opens at once, however long it is.
/// </summary>
public class GUIMultipleScrollView : Component
{
    /// <summary>Fills the row of that index: takes one with <see cref="AllocSlot{T}"/> and hands it back with <see cref="AddSlot{T}"/>.</summary>
    public delegate void UpdateItems(int index, bool isImmediately, bool checkScreen);

    private sealed class Row(Type? kind)
    {
        /// <summary>None while its height is a guess.</summary>
        public Type? Kind = kind;

        public SceneObject? Slot;

        /// <summary>With the gap below it.</summary>
        public int Height;

        /// <summary>Of all rows above it.</summary>
        public int Top;
    }

    /// <summary>Units between rows.</summary>
    private const int Gap = 10;

    /// <summary>Units above the end within which a reader still counts as being there.</summary>
    private const int Near = 200;

    /// <summary>Heights of the panel, up and down from its place, within which rows have an object.</summary>
    private const float Reach = 1.5f;

    /// <summary>So many rows are measured at once in any case: then the list can stay where it is to the point.</summary>
    private const int FewRows = 200;

    /// <summary>Looks at rows whose heights were guessed before their places are good enough.</summary>
    private const int MostLooks = 4;

    /// <summary>On the same object.</summary>
    public SizedScrollView? m_ScrollView;

    /// <summary>Shown while the reader is away from the end, where new rows come.</summary>
    public SceneObject? Obj_NewDataNotice;

    private readonly Dictionary<Type, SceneObject> templates = [];
    private readonly Dictionary<Type, Stack<SceneObject>> spares = [];
    private readonly List<Row> rows = [];

    /// <summary>Filled since the last frame: letters find their final size only then, and with it the ends of their lines.</summary>
    private readonly List<Row> fresh = [];

    private Transform? content;
    private Transform? store;
    private UpdateItems? update;
    private GUIScrollViewScrollType scrollType;

    /// <summary>Where the first row begins, and where the last one ends.</summary>
    private int firstTop;
    private int lastHeight;

    private bool isFirst = true;
    private bool isFilling;
    private bool isRemaking;
    private bool wasGuessWrong;

    public int GetSlotsCount => rows.Count;

    public Panel? Panel => m_ScrollView.OrNone()?.panel;

    private float ViewHeight => Panel?.height ?? 0;

    /// <summary>How far the list has gone down.</summary>
    private float Place => -(Panel?.clipOffset.Y ?? 0);

    private bool FitsIntoView => ViewHeight > lastHeight - firstTop;

    /// <summary>Once before use.</summary>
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

    /// <summary>A kind keeps its first template.</summary>
    public void RegistSlot<T>(SceneObject originSlot)
        where T : Component => templates.TryAdd(typeof(T), originSlot);

    /// <param name="updateAct">Is called for every row now, and again when one comes back into view.</param>
    /// <param name="guess">How high a row is on average: then it is called only for those near the view.</param>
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

    /// <summary>A row of that kind, to be filled; none when nobody registered it.</summary>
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

    /// <summary>Puts a filled row in its place. At the end it is a new one.</summary>
    /// <param name="isCheckScreen">The list follows it, or its notice appears.</param>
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
            // Its content has changed: those below it move.
            row.Height = height;
            Restack();
            ShowNear();
        }
    }

    /// <summary>Those below it move up, or, when it lay above the view, those above it down: what the reader sees stays.</summary>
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
        firstTop = lastHeight = 0;
        fresh.Clear();
        foreach (Row row in rows)
            PutAway(row);
        rows.Clear();
        Measure();
        if (scrollType == GUIScrollViewScrollType.Top)
            MoveTo(0);
    }

    /// <summary>To the end, or to the beginning when all can be seen.</summary>
    public void RefreshPosition()
    {
        if (FitsIntoView)
            MoveToTop();
        else
            MoveToBottom();
    }

    public void MoveToTop() => MoveTo(GetTopYPos());

    [TrellisEventHandler]
    public void MoveToBottom()
    {
        MoveTo(GetBottomYPos());
        Obj_NewDataNotice.Show(false);
    }

    /// <summary>With the end of that row in the middle, or as near to it as the list reaches.</summary>
    public void MoveToIndex(int index) => MoveTo(Math.Max(GetTopYPos(), Math.Min(GetYPositionByIndex(index), GetBottomYPos())));

    /// <summary>Heights of all rows down to that one, itself included.</summary>
    public int GetYPositionByIndex(int index)
    {
        if (rows.Count == 0 || index < 0)
            return 0;
        Row row = rows[Math.Min(index, rows.Count - 1)];
        return row.Top + row.Height;
    }

    public int GetBottomYPos() => (int)(lastHeight - ViewHeight * 0.5f);

    public int GetTopYPos() => firstTop + (int)(ViewHeight * 0.5f + (Panel?.clipRegion.Y ?? 0));

    /// <summary>Of that kind, those that have an object now.</summary>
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

    /// <summary>Rows near the view get an object, the others give theirs back.</summary>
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
        // First all that are free, so that the others find them.
        foreach (Row row in rows)
            if (row.Top < top || row.Top > bottom)
                PutAway(row);
        for (int i = FirstBelow(top); i < rows.Count && rows[i].Top <= bottom; i++)
            if (!rows[i].Slot.IsAlive())
                fill(i, true, false);
    }

    /// <summary>What the reader sees stays where it is: rows above him move up, those below him down.</summary>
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
        for (int i = isAbove ? 0 : at + 1; i < (isAbove ? at + 1 : rows.Count); i++)
            Put(rows[i], rows[i].Top + (isAbove ? -growth : growth));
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
        // From where the layout has put it, and not sideways.
        SpringPanel.MoveImmediateWithInitialize(m_ScrollView.Obj, m_ScrollView.Transform.LocalPosition + new Vec3(0, place - Place, 0));
    }
}
