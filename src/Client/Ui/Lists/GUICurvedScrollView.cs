using System.Collections;

namespace RuneClash.Ui;

/// <summary>
/// A list of any length whose cards lie on an arc, or flat in lines. The object of a card is called a slot. There are only a few slots:
/// when a line of them leaves the view, it is used again on the other side, with other entries of the list. Belongs on the object of its
/// scroll view.
/// </summary>
public partial class GUICurvedScrollView : Component
{
    /// <summary>Fills a slot with an entry.</summary>
    public delegate void UpdateItems(SceneObject obj, int index);

    /// <summary>A row of a vertical list, or a column of a horizontal one. Its slots move through the list together.</summary>
    private sealed class Line
    {
        public int Index = -1;
        public readonly List<GUIScrollViewChildBase> Slots = [];
    }

    /// <summary>Strength of the spring with which <see cref="MoveToIndex"/> scrolls.</summary>
    private const float Gentle = 5;

    /// <summary>
    /// Used instead of <see cref="Gentle"/> after each <see cref="BeginScrollView"/>, until a spring of <see cref="MoveToIndex"/> has
    /// reached its target.
    /// </summary>
    private const float Firm = 35;

    /// <summary>Seconds without movement after which the nearest line moves to the middle.</summary>
    private const float Rest = 0.15f;

    /// <summary>Seconds for which the movement is predicted, so that a fast release reaches a line further on.</summary>
    private const float LookAhead = 0.2f;

    public SizedScrollView? m_ScrollView;

    /// <summary>Template of a slot, with a <see cref="GUIScrollViewChildBase"/> on its root.</summary>
    public SceneObject? SlotPrefab;

    public ProgressBar? m_ScrollBar;
    public bool UseCurvedScrollView;

    /// <summary>The larger the value, the flatter the arc.</summary>
    public float posValue = 20;

    /// <summary>The larger the value, the less the cards are tilted.</summary>
    public float rotValue = 2.2f;

    /// <summary>How far an arc scrolls from one card to the next, in percent of the card's width (x) or height (y).</summary>
    public float slotOffsetX = 35;
    public float slotOffsetY = 35;

    /// <summary>The larger the value, the more the arc is bent.</summary>
    public float slotHeightMultiply = 5.05f;

    /// <summary>
    /// The cards of a horizontal arc are tilted around a point above them. This is its distance, as a multiple of how far the arc scrolls
    /// from one card to the next.
    /// </summary>
    public int m_OffsetCorrection = 15;

    /// <summary>
    /// Whether the number of slots in a line of a flat list depends on the size of the panel. Otherwise one of the next two fields gives
    /// it.
    /// </summary>
    public bool useCalcRowCount = true;

    public int manualHorizontalRow = 1;
    public int manualVerticalRow = 1;

    /// <summary>Whether flat lists also come to rest with a line in the middle.</summary>
    public bool m_ForceUseCenterOnChild;

    private readonly List<Line> lines = [];
    private UpdateItems? update;
    private int itemCount;
    private int lineCount;
    private int columns = 1;
    private int itemSize = 1;
    private bool isFirst;
    private bool isCentering;
    private bool showsScale;
    private bool listens;
    private Vec3 lastPlace;
    private float still;

    public SizedScrollView? ScrollView => m_ScrollView.OrNone() ?? (m_ScrollView = Obj.Get<SizedScrollView>());

    public int SlotWidth { get; private set; } = 1;

    public int SlotHeight { get; private set; } = 1;

    public GUIScrollViewScrollType ScrollType { get; private set; }

    /// <summary>Number of slots side by side in the view. Ignores that the cards of an arc overlap.</summary>
    public int MaxHorizontalRow { get; private set; }

    /// <summary>Number of slots below each other in the view. Ignores that the cards of an arc overlap.</summary>
    public int MaxVerticalRow { get; private set; }

    public int GetScreenSlotCount => MaxHorizontalRow * MaxVerticalRow;

    /// <summary>Approximate index of the entry in the middle of the view.</summary>
    public int CurPageIndex { get; private set; }

    private bool IsHorizontal => ScrollView?.movement == ScrollMovement.Horizontal;

    private Panel? Panel => ScrollView?.panel;

    /// <summary>Index of the line in the middle of the view, with fractions.</summary>
    private float Middle
    {
        get
        {
            Vec4 region = Panel!.clipRegion;
            Vec2 passed = Panel.clipOffset;
            return (IsHorizontal ? region.X + passed.X : -region.Y - passed.Y) / itemSize;
        }
    }

    /// <summary>The position of the object in the layout, before any scrolling.</summary>
    private Vec3 Home => Transform.LocalPosition + new Vec3(Panel!.clipOffset, 0);

    private float ViewLength => IsHorizontal ? Panel!.width : Panel!.height;

    private int SlotLength => IsHorizontal ? SlotWidth : SlotHeight;

    /// <param name="ShowIndex">Index of an entry that is visible at first, unless the list keeps its scroll position.</param>
    /// <param name="pivot">With <see cref="UIWidget.Pivot.Center"/>, a flat row that fits into the view is centred.</param>
    public void BeginScrollView(
        int count,
        UpdateItems updateAct,
        GUIScrollViewScrollType scrollType = GUIScrollViewScrollType.Top,
        int ShowIndex = 0,
        UIWidget.Pivot pivot = UIWidget.Pivot.TopLeft
    )
    {
        Clear();
        if (!SlotPrefab.IsAlive() || Panel is not { } panel)
        {
            Debug.LogWarning("[CurvedScrollView] Slot Prefab is null");
            return;
        }
        bool wasThere = itemCount > 0;
        update = updateAct;
        itemCount = count;
        isFirst = true;
        ScrollType = wasThere ? scrollType : GUIScrollViewScrollType.Top;
        ScrollView!.contentPivot = IsHorizontal && pivot == UIWidget.Pivot.Center ? pivot : UIWidget.Pivot.TopLeft;
        ScrollView.slowDrag = UseCurvedScrollView;
        Measure(panel);
        MakeLines();
        SetActiveCenterOnChild(UseCurvedScrollView || m_ForceUseCenterOnChild);
        if (count == 0)
            return;
        if (ScrollType == GUIScrollViewScrollType.Top)
        {
            // If an arc began with its first card in the middle, half of it would be empty.
            int want = UseCurvedScrollView ? Math.Max(ShowIndex, GetScreenSlotCount / 2 - 1) : ShowIndex;
            Jump(GetScrollViewOffset(want));
        }
        else
        {
            ScrollView.RestrictToView(true);
        }
        Arrange();
        if (showsScale)
            ShowScaleEvent();
    }

    /// <summary>Scrolls to an entry, with a spring or immediately.</summary>
    public void MoveToIndex(int index, bool immediatly = false)
    {
        if (itemCount == 0 || Panel == null)
            return;
        Vec3 target = GetScrollViewOffset(index);
        if (immediatly)
            Jump(target);
        else
            SpringPanel.Begin(Obj, target, isFirst ? Firm : Gentle, () => isFirst = false);
    }

    /// <summary>Fills all slots again.</summary>
    public void Refresh() =>
        UICamera.Refill(
            Transform,
            () =>
            {
                foreach (Line line in lines)
                foreach (GUIScrollViewChildBase slot in line.Slots)
                    if (slot.IsAlive() && slot.Obj.OwnActive)
                        update?.Invoke(slot.Obj, slot.Index);
            }
        );

    public void Clear(bool allDisactive = false)
    {
        StopSpringPanel();
        foreach (Line line in lines)
        {
            line.Index = -1;
            foreach (GUIScrollViewChildBase slot in line.Slots)
                slot.Show(false);
        }
    }

    public void StopSpringPanel()
    {
        if (ScrollView is { } view)
            view.momentum = default;
        if (Obj.Get<SpringPanel>() is { } spring)
            spring.Enabled = false;
    }

    /// <summary>Sets whether the list comes to rest with the nearest line in the middle.</summary>
    public void SetActiveCenterOnChild(bool isActive)
    {
        isCentering = isActive;
        if (ScrollView is not { } view)
            return;
        view.onDragDone.Remove(Recenter);
        if (isActive)
            view.onDragDone.Add(Recenter);
    }

    public void SetForceUseCenterOnChild(bool on)
    {
        m_ForceUseCenterOnChild = on;
        SetActiveCenterOnChild(on || UseCurvedScrollView);
    }

    /// <summary>Makes the slots grow when they appear after the next <see cref="BeginScrollView"/>.</summary>
    public void SetShowScaleEvent() => showsScale = true;

    /// <summary>
    /// The position that this object must have to show an entry. The entry is then in the middle of the view if lines come to rest there.
    /// Otherwise it is at the beginning of the view, or as near to it as the list can scroll.
    /// </summary>
    public Vec3 GetScrollViewOffset(int index)
    {
        if (Panel is not { } panel)
            return default;
        float line = Math.Clamp(index / (float)columns, 0, Math.Max(0, lineCount - 1));
        float along = MathF.Floor(line) * itemSize;
        if (!isCentering)
        {
            float length = (lineCount - 1) * itemSize + SlotLength;
            float free = (ViewLength - SlotLength) / 2;
            bool fits = length <= ViewLength;
            if (!fits)
                along = free + MathF.Min(along, length - ViewLength);
            else if (ScrollView!.contentPivot == UIWidget.Pivot.Center)
                along = (lineCount - 1) * itemSize / 2f;
            else
                along = free;
        }
        return Home + (IsHorizontal ? new Vec3(panel.clipRegion.X - along, 0, 0) : new(0, panel.clipRegion.Y + along, 0));
    }

    /// <summary>Position of an entry in world space, even if no slot shows it.</summary>
    public Vec3 GetObjectOffset(int index) => Transform.ToWorld(PlaceOf(index / columns, index % columns).Place);

    public List<GUIScrollViewChildBase> GetAllSlot() => Obj.All<GUIScrollViewChildBase>(true);

    public Vec3 GetScrollView_LossyScale() => Transform.WorldScale;

    protected override IEnumerator? HookFirstRun()
    {
        Listen();
        return null;
    }

    protected override void HookFrame()
    {
        if (!isCentering || itemCount == 0)
            return;
        still = lastPlace == Transform.LocalPosition && !Pointer.IsDown ? still + Clock.UnscaledDelta : 0;
        lastPlace = Transform.LocalPosition;
        // The wheel can stop the list between two lines.
        if (still > Rest && MathF.Abs(Middle - MathF.Round(Middle)) * itemSize > 1)
            Recenter();
    }

    protected override void HookDestroyed()
    {
        if (listens && Panel is { } panel)
            panel.onClipMove -= OnMove;
        foreach (Line line in lines)
        foreach (GUIScrollViewChildBase slot in line.Slots)
            if (slot.IsAlive())
                slot.OnDispose();
    }

    private void Listen()
    {
        if (listens || Panel is not { } panel)
            return;
        listens = true;
        panel.onClipMove += OnMove;
    }

    private void OnMove(Panel panel) => Arrange();

    private void Recenter()
    {
        if (itemCount == 0 || ScrollView is not { } view)
            return;
        Vec2 ahead = view.momentum * LookAhead;
        int nearest = (int)MathF.Round(Middle + (IsHorizontal ? -ahead.X : ahead.Y) / itemSize);
        view.momentum = default;
        SpringPanel.Begin(Obj, GetScrollViewOffset(Math.Clamp(nearest, 0, lineCount - 1) * columns), 8);
    }

    private void Jump(Vec3 place)
    {
        SpringPanel.MoveImmediateWithInitialize(Obj, place);
        Arrange();
    }

    private void ShowScaleEvent()
    {
        showsScale = false;
        foreach (Line line in lines)
        {
            foreach (GUIScrollViewChildBase slot in line.Slots)
            {
                slot.Transform.LocalScale = new(0, 1, 1);
                ScaleTween.Begin(slot.Obj, 0.2f, Vec3.One);
            }
        }
    }
}
