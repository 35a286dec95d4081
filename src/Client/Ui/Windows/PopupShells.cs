namespace RuneClash.Ui;

/// <summary>A popup's shell: what lies below stays visible.</summary>
public abstract class PopupShell : GUIWindow
{
    /// <summary>Lifts a popup above every ordinary window, and above all that covers the screen or blocks touches meanwhile: it can always be answered.</summary>
    protected const int Topmost = 100000;

    protected PopupShell(string layout, int customDepth = 0)
    {
        m_PrefabPath = layout;
        m_CustomDepth = customDepth;
        m_AllHide = false;
    }

    /// <summary>For those that go without the sound of their view's own way back.</summary>
    protected bool CloseSilently()
    {
        CloseWindow();
        return false;
    }
}

/// <summary>Notes beside what they explain: they dim nothing and let touches through.</summary>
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

/// <summary>The question whether to quit stands above all others, and the key that asked takes it back.</summary>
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
