using Gantry;

namespace Trellis;

/// <summary>
/// A drop-down list: shows the chosen text, and a list of all texts after a click. Choosing a text closes the list. A press outside closes
/// it too. Only objects in front of the list still get that press.
/// </summary>
public class FoldOut : UIWidgetContainer, IOnClick
{
    /// <summary>Maximum number of visible rows. Longer lists can be scrolled.</summary>
    private const int MostRows = 8;

    private const int Margin = 12;

    public List<string> choices = [];

    /// <summary>Shows the chosen text.</summary>
    public UILabel? label;

    /// <summary>The background of the list, active only while the list is open. <see cref="view"/> is below it in the tree.</summary>
    public UIWidget? list;
    public ScrollView? view;
    public WrapList? rows;

    /// <summary>Template of the rows: a button with a label on some object below it.</summary>
    public Blueprint? rowTemplate;

    /// <summary>Sprite of a row.</summary>
    public string rowSprite = "row_paper";

    /// <summary>Sprite of the row with the chosen text.</summary>
    public string chosenSprite = "row_own";

    /// <summary>Whether the list opens above the field instead of below.</summary>
    public bool opensUp;

    public HandlerList onChange = new();

    private static FoldOut? opened;

    private int chosen;

    public bool isOpen => list.IsAlive() && list.Obj.OwnActive;

    /// <summary>Index of the chosen text in <see cref="choices"/>.</summary>
    [Authored]
    public int value
    {
        get => chosen;
        set
        {
            // A layout may set `choices` after this property. HookEnabled limits the index then.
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
        UICamera.onPress.Add(CloseOnPressOutside);
        opened = this;
    }

    /// <summary>
    /// Call it when the back key was pressed, before a window handles the key. Closes the open list and returns true if there is one.
    /// </summary>
    public static bool TakeBackKey()
    {
        if (opened.OrNone() is not { isOpen: true } list)
            return false;
        list.Close();
        return true;
    }

    public void Close()
    {
        UICamera.onPress.Remove(CloseOnPressOutside);
        if (list.IsAlive())
            list.Obj.SetActive(false);
    }

    protected override void HookEnabled() => Set(chosen, false);

    protected override void HookDisabled() => Close();

    /// <summary>Distance from this field to the edge of the screen, on the side where the list opens.</summary>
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
        // The rows of a WrapList have the indices 0, -1, -2 and so on, from top to bottom. If both limits were equal, there would be no
        // limits. So the lower one is -1 even if there is only one choice.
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

    private void CloseOnPressOutside(SceneObject? pressed, bool down)
    {
        if (!down || pressed is not null && pressed.Transform.IsBelow(Transform))
            return;
        Close();
        // The press should only close the list, so keep it from the object under the pointer. But a message can appear in front of the open
        // list. Then the press was meant for the message.
        if (UICamera.activeTouch is { } touch && !(pressed?.Above<Panel>()?.depth > view.OrNone()?.panel?.depth))
            touch.pressed = null;
    }
}
