namespace RuneClash.Ui;

/// <summary>
/// Lets the player use the front window by keyboard. Tab selects the next button or text field, and Shift+Tab the previous one. Enter
/// presses the selected button. If none is selected, it presses the main button of the window or its only one, if
/// <see cref="UIButton.takesEnter"/> allows it.
/// </summary>
internal sealed class KeyboardWalk
{
    /// <summary>Sprites of the main button of a window.</summary>
    private static readonly string[] MainSprites = ["btn_battle_nor", "btn_primary_nor"];

    /// <summary>Height of the rows into which buttons are sorted by their y positions.</summary>
    private const float RowHeight = 20;

    /// <summary>Layout units by which the frame is larger than the selected button, on each side.</summary>
    private const int Gap = 6;

    private readonly List<UIWidgetContainer> controls = [];
    private UIWidgetContainer? selected;
    private bool wasTyping;

    /// <summary>Whether a key is held that makes the next key a shortcut of the desktop, as in Alt+Enter.</summary>
    private static bool IsChord =>
        Keys.IsDown(Key.LeftAlt)
        || Keys.IsDown(Key.RightAlt)
        || Keys.IsDown(Key.LeftControl)
        || Keys.IsDown(Key.RightControl)
        || Keys.IsDown(Key.LeftSuper)
        || Keys.IsDown(Key.RightSuper);

    /// <summary>
    /// Whether the player has just pressed Enter, for screens that handle this key themselves. False directly after something has changed
    /// on the screen, because the player probably didn't mean the new content.
    /// </summary>
    public static bool LeadsOn => !IsChord && !UICamera.IsHasty && WentEnter;

    private static bool WentEnter => Keys.WentDown(Key.Return) || Keys.WentDown(Key.PadEnter);

    public void Advance(GUIWindow? window)
    {
        // If Enter has ended the typing in a text field, it must not press a button as well.
        bool isTyping = InputField.selection != null;
        bool isFree = !isTyping && !wasTyping;
        bool isEnter = WentEnter;
        wasTyping = isTyping;
        if (isEnter && !isFree)
            UICamera.ExpectDoubleClick();
        if (selected != null && (Pointer.Moved != Vec2.Zero || !selected.IsAlive() || !selected.Obj.Active))
            Choose(null);
        if (window == null || IsChord)
            return;
        if (Keys.WentDown(Key.Tab))
        {
            UICamera.TakeEachClick();
            Step(window, Keys.IsDown(Key.LeftShift) || Keys.IsDown(Key.RightShift) ? -1 : 1);
        }
        else if (isEnter && isFree)
        {
            Press(ToPress(window));
        }
    }

    /// <summary>Shows a frame around the selected button, because many buttons don't change when the pointer is on them.</summary>
    public void ShowPlace(UISprite? mark)
    {
        bool isSeen = selected.IsAlive() && UICamera.IsWithinReach(selected.Obj);
        mark?.Obj.SetActive(isSeen);
        if (!isSeen || mark == null)
            return;
        Box area = selected!.Obj.Get<BoxArea>()!.bounds;
        Transform room = mark.Transform.Parent!;
        Vec3 from = room.ToLocal(selected.Transform.ToWorld(area.Min));
        Vec3 to = room.ToLocal(selected.Transform.ToWorld(area.Max));
        mark.Transform.LocalPosition = (from + to) / 2;
        mark.Resize((int)MathF.Abs(to.X - from.X) + 2 * Gap, (int)MathF.Abs(to.Y - from.Y) + 2 * Gap);
    }

    private void Step(GUIWindow window, int step)
    {
        UIWidgetContainer? from = selected ?? InputField.selection;
        InputField.selection?.DropFocus();
        Find(window);
        if (controls.Count == 0)
            return;
        int now = from == null ? -1 : controls.IndexOf(from);
        int next =
            now >= 0 ? (now + step + controls.Count) % controls.Count
            : step > 0 ? 0
            : controls.Count - 1;
        Choose(controls[next]);
        if (selected is InputField field)
            field.isSelected = true;
    }

    private UIWidgetContainer? ToPress(GUIWindow window)
    {
        Find(window);
        // Don't press a selected button that was scrolled out of view. A selected text field is ignored: once its typing has ended, Enter
        // presses the main button.
        if (selected is not (null or InputField) && selected.Transform.IsBelow(window.Transform))
            return controls.Contains(selected) ? selected : null;
        UIWidgetContainer? main = OnlyOrMainButton();
        return main is UIButton { takesEnter: false } ? null : main;
    }

    private UIWidgetContainer? OnlyOrMainButton()
    {
        if (controls.Count == 1)
            return controls[0];
        foreach (string sprite in MainSprites)
        {
            List<UIWidgetContainer> alike = controls.FindAll(control => control is UIButton button && button.normalSprite == sprite);
            if (alike.Count == 1)
                return alike[0];
        }
        return null;
    }

    private static void Press(UIWidgetContainer? control)
    {
        if (control is InputField field)
            field.isSelected = true;
        else if (control != null)
            UICamera.ClickAt(control.Obj);
    }

    private void Choose(UIWidgetContainer? control)
    {
        if (selected.IsAlive())
            UICamera.PointAt(selected.Obj, false);
        selected = control;
        UICamera.PointAt(control?.Obj, true);
    }

    /// <summary>Finds the buttons, toggles, fold-out lists and text fields that a pointer could press, row by row.</summary>
    private void Find(GUIWindow window)
    {
        window.Obj.All(controls);
        controls.RemoveAll(static control =>
            control is not (IOnClick or InputField) or UIButton { isEnabled: false } || !UICamera.IsWithinReach(control.Obj)
        );
        controls.Sort(
            static (a, b) =>
            {
                Vec3 one = a.Transform.Position;
                Vec3 other = b.Transform.Position;
                int rows = MathF.Round(other.Y / RowHeight).CompareTo(MathF.Round(one.Y / RowHeight));
                return rows != 0 ? rows : one.X.CompareTo(other.X);
            }
        );
    }
}
