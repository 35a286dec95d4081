namespace RuneClash.Ui;

/// <summary>Tab leads from button to button of the window in front, back with Shift, and Enter presses: the one that was chosen so, else the window's main one.</summary>
internal sealed class KeyboardWalk
{
    /// <summary>How the one button looks for which a window was opened.</summary>
    private static readonly string[] MainLooks = ["btn_battle_nor", "btn_primary_nor"];

    /// <summary>Buttons whose heights differ by less stand in one row.</summary>
    private const float RowHeight = 20;

    private readonly List<UIButton> buttons = [];
    private UIButton? chosen;
    private bool wasTyping;

    public void Advance(GUIWindow? window)
    {
        // the key that ended an input was meant for it
        bool isTyping = InputField.selection != null, isFree = !isTyping && !wasTyping, isEnter = Keys.WentDown(Key.Return) || Keys.WentDown(Key.PadEnter);
        wasTyping = isTyping;
        if (isEnter && !isFree)
            UICamera.ExpectDoubleClick();
        if (chosen != null && (Pointer.Moved != Vec2.Zero || !chosen.IsAlive() || !chosen.Obj.Active))
            Choose(null);
        if (!isFree || window == null)
            return;
        if (Keys.WentDown(Key.Tab))
        {
            UICamera.TakeEachClick();
            Step(window, Keys.IsDown(Key.LeftShift) || Keys.IsDown(Key.RightShift) ? -1 : 1);
        }
        else if (isEnter && ToPress(window) is { } button)
        {
            UICamera.ClickAt(button.Obj);
        }
    }

    private void Step(GUIWindow window, int step)
    {
        Find(window);
        if (buttons.Count == 0)
            return;
        int now = chosen == null ? -1 : buttons.IndexOf(chosen);
        Choose(buttons[now < 0 ? step > 0 ? 0 : buttons.Count - 1 : (now + step + buttons.Count) % buttons.Count]);
    }

    private UIButton? ToPress(GUIWindow window)
    {
        Find(window);
        if (chosen != null && buttons.Contains(chosen))
            return chosen;
        return Array.Find([.. MainLooks.Select(look => buttons.FindAll(button => button.normalSprite == look))], static alike => alike.Count == 1) is [{ takesEnter: true } main] ? main : null;
    }

    private void Choose(UIButton? button)
    {
        if (chosen.IsAlive())
            UICamera.PointAt(chosen.Obj, false);
        chosen = button;
        UICamera.PointAt(button?.Obj, true);
    }

    /// <summary>Those that a pointer could press, row by row.</summary>
    private void Find(GUIWindow window)
    {
        window.Obj.All(buttons);
        buttons.RemoveAll(static button => !button.isEnabled || !UICamera.IsWithinReach(button.Obj));
        buttons.Sort(static (a, b) =>
        {
            Vec3 one = a.Transform.Position, other = b.Transform.Position;
            int rows = MathF.Round(other.Y / RowHeight).CompareTo(MathF.Round(one.Y / RowHeight));
            return rows != 0 ? rows : one.X.CompareTo(other.X);
        });
    }
}
