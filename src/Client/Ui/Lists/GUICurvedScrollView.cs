using System.Collections;

namespace RuneClash.Ui;

/// <summary>
/// A list of any length whose cards lie on an arc like a hand of cards, or flat in lines. A few slots go round: whichever line
/// leaves the view is filled anew at the other side. It stands on the object of its scroll view.
/// </summary>
public partial class GUICurvedScrollView : Component
{
    /// <summary>Fills a slot with an entry.</summary>
    public delegate void UpdateItems(SceneObject obj, int index);

    private sealed class Line
    {
        public int Index = -1;
        public readonly List<GUIScrollViewChildBase> Slots = [];
    }

    /// <summary>Spring of a move that follows the first one, and of the first.</summary>
    private const float Gentle = 5;
    private const float Firm = 35;

    /// <summary>Seconds without a movement after which the nearest card goes to the middle.</summary>
    private const float Rest = 0.15f;

    public SizedScrollView? m_ScrollView;

    /// <summary>The slot, with a <see cref="GUIScrollViewChildBase"/> on its root.</summary>
    public SceneObject? SlotPrefab;

    public ProgressBar? m_ScrollBar;
    public bool UseCurvedScrollView;

    /// <summary>Larger = a flatter arc.</summary>
    public float posValue = 20;

    /// <summary>Larger = less tilted.</summary>
    public float rotValue = 2.2f;

    /// <summary>Distance of curved cards in percent of their size.</summary>
    public float slotOffsetX = 35;
    public float slotOffsetY = 35;

    public float slotHeightMultiply = 5.05f;

    /// <summary>How far below a card the point lies about which it tilts, in distances of cards.</summary>
    public int m_OffsetCorrection = 15;

    /// <summary>Slots side by side by the panel's size, else as many as the two numbers say.</summary>
    public bool useCalcRowCount = true;

    public int manualHorizontalRow = 1;
    public int manualVerticalRow = 1;

    /// <summary>Flat lists too rest with a line in the middle.</summary>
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

    /// <summary>Slots that fit side by side, and below each other.</summary>
    public int MaxHorizontalRow { get; private set; }

    /// <inheritdoc cref="MaxHorizontalRow"/>
    public int MaxVerticalRow { get; private set; }

    public int GetScreenSlotCount => MaxHorizontalRow * MaxVerticalRow;

    /// <summary>The entry up to which the list has gone.</summary>
    public int CurPageIndex { get; private set; }

    private bool IsHorizontal => ScrollView?.movement == ScrollMovement.Horizontal;

    private Panel? Panel => ScrollView?.panel;

    /// <summary>Which line stands in the middle, with fractions.</summary>
    private float Middle
    {
        get
        {
            Vec4 region = Panel!.clipRegion;
            Vec2 passed = Panel.clipOffset;
            return (IsHorizontal ? region.X + passed.X : -region.Y - passed.Y) / itemSize;
        }
    }

    /// <summary>Where the layout has put the object: the clip region moves against it.</summary>
    private Vec3 Home => Transform.LocalPosition + new Vec3(Panel!.clipOffset, 0);

    private float ViewLength => IsHorizontal ? Panel!.width : Panel!.height;

    private int SlotLength => IsHorizontal ? SlotWidth : SlotHeight;

    /// <param name="ShowIndex">Is in view at first.</param>
    /// <param name="pivot">The centre: a flat row that fits stands in the middle.</param>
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
        (update, itemCount, isFirst) = (updateAct, count, true);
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
            // A fan that begins with its first card in the middle would be half empty.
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

    /// <summary>Springs to a line, or is there at once.</summary>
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

    /// <summary>Comes to rest with the nearest line in the middle.</summary>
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

    /// <summary>The slots of the next list grow out of nothing.</summary>
    public void SetShowScaleEvent() => showsScale = true;

    /// <summary>Where the object stands when that line is in view: in the middle when lines rest there, else at the beginning.</summary>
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
            along =
                fits && ScrollView!.contentPivot == UIWidget.Pivot.Center
                    ? (lineCount - 1) * itemSize / 2f
                    : free + (fits ? 0 : MathF.Min(along, length - ViewLength));
        }
        return Home + (IsHorizontal ? new Vec3(panel.clipRegion.X - along, 0, 0) : new(0, panel.clipRegion.Y + along, 0));
    }

    /// <summary>Where an entry stands in the world, or would stand.</summary>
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
        // The wheel leaves it anywhere.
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
        Vec2 ahead = view.momentum * 0.2f;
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
