namespace RuneClash.Ui;

/// <summary>
/// Lets the player use the front window by keyboard. Tab selects the next button or text field, and Shift+Tab the previous one. Enter
/// presses the selected button. If none is selected, it presses the main button of the window or its only one.
/// </summary>
internal sealed class KeyboardWalk
{
    /// <summary>Sprites of the main button of a window.</summary>
    private static readonly string[] MainLooks = ["btn_battle_nor", "btn_primary_nor"];

    /// <summary>Buttons whose heights differ by less than this are in the same row.</summary>
    private const float RowHeight = 20;

    /// <summary>Distance between the selected button and the frame around it.</summary>
    private const int Gap = 6;

    private readonly List<UIWidgetContainer> things = [];
    private UIWidgetContainer? chosen;
    private bool wasTyping;

    /// <summary>Alt+Enter and similar combinations belong to the desktop.</summary>
    private static bool IsChord =>
        Keys.IsDown(Key.LeftAlt)
        || Keys.IsDown(Key.RightAlt)
        || Keys.IsDown(Key.LeftControl)
        || Keys.IsDown(Key.RightControl)
        || Keys.IsDown(Key.LeftSuper)
        || Keys.IsDown(Key.RightSuper);

    /// <summary>
    /// Whether Enter was pressed on a screen without buttons, to go on. Ignores the second press of a quick double press.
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
        if (chosen != null && (Pointer.Moved != Vec2.Zero || !chosen.IsAlive() || !chosen.Obj.Active))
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
        bool isSeen = chosen.IsAlive() && UICamera.IsWithinReach(chosen.Obj);
        mark?.Obj.SetActive(isSeen);
        if (!isSeen || mark == null)
            return;
        Box area = chosen!.Obj.Get<BoxArea>()!.bounds;
        Transform room = mark.Transform.Parent!;
        Vec3 from = room.ToLocal(chosen.Transform.ToWorld(area.Min));
        Vec3 to = room.ToLocal(chosen.Transform.ToWorld(area.Max));
        mark.Transform.LocalPosition = (from + to) / 2;
        mark.Resize((int)MathF.Abs(to.X - from.X) + 2 * Gap, (int)MathF.Abs(to.Y - from.Y) + 2 * Gap);
    }

    private void Step(GUIWindow window, int step)
    {
        UIWidgetContainer? from = chosen ?? InputField.selection;
        InputField.selection?.DropFocus();
        Find(window);
        if (things.Count == 0)
            return;
        int now = from == null ? -1 : things.IndexOf(from);
        Choose(
            things[
                now < 0
                    ? step > 0
                        ? 0
                        : things.Count - 1
                    : (now + step + things.Count) % things.Count
            ]
        );
        if (chosen is InputField field)
            field.isSelected = true;
    }

    private UIWidgetContainer? ToPress(GUIWindow window)
    {
        Find(window);
        // Don't press a button that was scrolled out of view. After typing, Enter presses the main button.
        if (chosen is not (null or InputField) && chosen.Transform.IsBelow(window.Transform))
            return things.Contains(chosen) ? chosen : null;
        return
            (
                things.Count == 1
                    ? things
                    : Array.Find(
                        [.. MainLooks.Select(look => things.FindAll(thing => thing is UIButton button && button.normalSprite == look))],
                        static alike => alike.Count == 1
                    )
            )
                is [not UIButton { takesEnter: false } and var main]
            ? main
            : null;
    }

    private static void Press(UIWidgetContainer? thing)
    {
        if (thing is InputField field)
            field.isSelected = true;
        else if (thing != null)
            UICamera.ClickAt(thing.Obj);
    }

    private void Choose(UIWidgetContainer? thing)
    {
        if (chosen.IsAlive())
            UICamera.PointAt(chosen.Obj, false);
        chosen = thing;
        UICamera.PointAt(thing?.Obj, true);
    }

    /// <summary>Finds everything that a pointer could press, row by row.</summary>
    private void Find(GUIWindow window)
    {
        window.Obj.All(things);
        things.RemoveAll(static thing =>
            thing is not (IOnClick or InputField) or UIButton { isEnabled: false } || !UICamera.IsWithinReach(thing.Obj)
        );
        things.Sort(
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
