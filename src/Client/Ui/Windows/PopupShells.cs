namespace RuneClash.Ui;

/// <summary>Base class for popups. The windows behind them stay visible.</summary>
public abstract class PopupShell : GUIWindow
{
    /// <summary>
    /// Custom depth that puts a popup in front of normal windows, loading screens and the loading indicator, which blocks touches.
    /// </summary>
    protected const int Topmost = 100000;

    protected PopupShell(string layout, int customDepth = 0)
    {
        m_PrefabPath = layout;
        m_CustomDepth = customDepth;
        m_AllHide = false;
    }

    /// <summary>
    /// For <see cref="GUIWindow.onBack"/>: closes the window without a sound. Returns false, which means that the back key is handled.
    /// </summary>
    protected bool CloseSilently()
    {
        CloseWindow();
        return false;
    }
}

/// <summary>Base class for tooltips and the overlay of tutorials.</summary>
public abstract class NoteShell : PopupShell
{
    protected NoteShell(string layout)
        : base(layout)
    {
        m_IsUseBlur = false;
        m_IsAutoBoxCollider = false;
    }
}

public sealed class GUIWindow_PopupOk() : PopupShell("ui/popup/popup_ok", Topmost)
{
    public override bool Stackable_ => true;
}

public sealed class GUIWindow_PopupOkCancel() : PopupShell("ui/popup/popup_okcancel", Topmost)
{
    public override bool Stackable_ => true;
}

/// <summary>Asks whether to quit the game. It is in front of all other windows, and the back key closes it.</summary>
public sealed class GUIWindow_PopupQuit : PopupShell
{
    public GUIWindow_PopupQuit()
        : base("ui/popup/popup_okcancel", 2 * Topmost) => m_IsBackHighPriority = true;
}

public sealed class GUIWindow_PopupOnlyText() : PopupShell("ui/popup/popup_DraftInfo")
{
    public override bool onBack() => CloseSilently();
}

public class GUIWindow_PopupTutorial() : NoteShell("ui/popup/PopupTutorial")
{
    public static string GetPrefabPath() => "ui/popup/PopupTutorial";
}
