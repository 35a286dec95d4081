using Gantry;

namespace Trellis;

/// <summary>Shows one of several texts and unfolds a list of all when it is tapped. The list closes with a choice, or with a press beside it, which then presses nothing else.</summary>
public class FoldOut : UIWidgetContainer, IOnClick
{
    /// <summary>Rows that are seen at once; more are scrolled.</summary>
    private const int MostRows = 8;

    private const int Margin = 12;

    public List<string> choices = [];

    /// <summary>Shows the chosen text.</summary>
    public UILabel? label;

    /// <summary>Hidden while closed. Holds the ground and, below it, the view.</summary>
    public UIWidget? list;
    public ScrollView? view;
    public WrapList? rows;

    /// <summary>A button with a label somewhere below it.</summary>
    public Blueprint? rowTemplate;

    /// <summary>Sprites of a row, and of that of the choice.</summary>
    public string rowSprite = "row_paper";
    public string chosenSprite = "row_own";

    /// <summary>Unfolds above.</summary>
    public bool opensUp;

    public HandlerList onChange = new();

    private static FoldOut? opened;

    private int chosen;

    public bool isOpen => list.IsAlive() && list.Obj.OwnActive;

    /// <summary>Place in <see cref="choices"/>.</summary>
    [Authored]
    public int value
    {
        get => chosen;
        set
        {
            // The choices may come after it.
            if (IsCreated)
                Set(value, true);
            else
                chosen = value;
        }
    }

    public void Set(int index, bool notify)
    {
        int next = choices.Count == 0 ? 0 : Math.Clamp(index, 0, choices.Count - 1);
        bool changes = next != chosen;
        chosen = next;
        if (label.IsAlive())
            label.text = chosen < choices.Count ? choices[chosen] : "";
        if (changes && notify)
            onChange.Run(this);
    }

    public void OnClick()
    {
        UICamera.ExpectDoubleClick();
        if (IsLive && !isOpen)
            Open();
        else
            Close();
    }

    public void Open()
    {
        if (!list.IsAlive() || !view.IsAlive() || !rows.IsAlive() || rowTemplate == null || choices.Count == 0)
            return;
        Box own = Obj.Get<UIWidget>() is { } widget ? UiBounds.Own(widget) : default;
        int seen = Math.Clamp((int)(RoomBeside(own) - 2 * Margin) / rows.itemSize, 1, Math.Min(choices.Count, MostRows));
        int height = seen * rows.itemSize;
        list.height = height + 2 * Margin;
        list.Transform.LocalPosition = new(own.Center.X, opensUp ? own.Max.Y + list.height / 2f : own.Min.Y - list.height / 2f, 0);
        view.panel!.clipRegion = view.panel.clipRegion with { Z = list.width - 2 * Margin, W = height };
        list.Obj.SetActive(true);
        UiRect.AnchorAll(list.Transform);
        Fill(view, rows, seen);
        UICamera.onPress.Add(Watch);
        opened = this;
    }

    /// <summary>The back key puts an open list away before anything else.</summary>
    public static bool TakeBackKey()
    {
        if (opened.OrNone() is not { isOpen: true } list)
            return false;
        list.Close();
        return true;
    }

    public void Close()
    {
        UICamera.onPress.Remove(Watch);
        if (list.IsAlive())
            list.Obj.SetActive(false);
    }

    protected override void HookEnabled() => Set(chosen, false);

    protected override void HookDisabled() => Close();

    /// <summary>From there to the edge of the screen.</summary>
    private float RoomBeside(in Box own)
    {
        if (Obj.Above<UiRoot>() is not { } root)
            return float.MaxValue;
        float edge = root.Transform.ToLocal(Transform.ToWorld(new(0, opensUp ? own.Max.Y : own.Min.Y, 0))).Y;
        return root.activeHeight / 2 + (opensUp ? -edge : edge);
    }

    private void Fill(ScrollView shown, WrapList wrap, int seen)
    {
        int needed = Math.Min(choices.Count, seen + 2);
        while (wrap.Transform.Count < needed)
            UiTree.Add(wrap.Transform, rowTemplate!);
        for (int i = 0; i < wrap.Transform.Count; i++)
        {
            wrap.Transform[i].Obj.SetActive(i < needed);
            wrap.Transform[i].Obj.Get<UIWidget>()?.width = (int)shown.panel!.clipRegion.Z;
        }
        wrap.skipInactive = true;
        // One choice alone would lift the limits.
        (wrap.minIndex, wrap.maxIndex) = (Math.Min(1 - choices.Count, -1), 0);
        wrap.onInitializeItem = (row, _, index) => Show(row, -index);
        wrap.SortByPosition();
        float hidden = choices.Count - seen;
        shown.InvalidateBounds();
        shown.SetDragAmount(0, hidden > 0 ? Math.Clamp((chosen - seen / 2) / hidden, 0, 1) : 0, true);
    }

    private void Show(SceneObject row, int index)
    {
        if (index < 0 || index >= choices.Count)
            return;
        if (row.Below<UILabel>(true) is { } text)
            text.text = choices[index];
        if (row.Get<UIButton>() is not { } button)
            return;
        button.normalSprite = index == chosen ? chosenSprite : rowSprite;
        button.onClick.Set(() => Choose(index));
    }

    private void Choose(int index)
    {
        Close();
        value = index;
    }

    private void Watch(SceneObject? pressed, bool down)
    {
        if (!down || pressed is not null && pressed.Transform.IsBelow(Transform))
            return;
        Close();
        if (UICamera.activeTouch is { } touch)
            touch.pressed = null;
    }
}
