namespace RuneClash.Ui;

/// <summary>
/// Shows the window manager with popups in front of popups and of full-screen windows, to try out all ways to close them.
/// </summary>
internal static class WindowDemo
{
    public static GUIMgr Manager { get; private set; } = null!;

    /// <summary>Creates a window manager in front of the usual background of demos.</summary>
    public static GUIMgr NewManager()
    {
        Speak();
        DemoStage stage = new();
        stage.Transform.Obj.Add<BackKey>();
        return Manager = GUIMgr.New(stage.Transform);
    }

    /// <summary>Sends Escape to the window manager, as `MainSystem` does in the game.</summary>
    private sealed class BackKey : Component
    {
        protected override void HookFrame()
        {
            if (Keys.WentUp(Key.Escape) && !Manager.OnBack(true))
                Manager.OnBack(false);
        }
    }

    /// <summary>Loads the texts of the game if they aren't loaded yet, in English if no language is stored.</summary>
    public static void Speak()
    {
        if (StringTable.Language_ == StringTable.enumLanguage.none)
            StringTable.Language_ = StringTable.enumLanguage.en;
        if (StringTable.StringTable_ == null)
            StringTable.Initialize();
    }

    [Demo]
    public static void Question()
    {
        NewManager();
        Manager.ShowPopupOkCancel("It counts as a defeat: 24 rank points are lost.", null, null, "Leave the battle?");
    }

    [Demo]
    public static void Explanation()
    {
        NewManager();
        Manager.ShowUI<GUIWindow_PopupOnlyText>(static window =>
            window
                .GetUI<PopupOnlyText>()
                ?.Show(
                    "Draft",
                    "Both players take turns choosing cards from the same eight pairs.",
                    "What one takes, the other can't have.",
                    "Rewards",
                    "Each win adds a chest.",
                    "The third defeat ends the run.",
                    "The entry ticket is used up with the first battle."
                )
        );
    }

    [Demo]
    public static void Windows()
    {
        NewManager();
        Manager.ShowUI<GUIWindow_DemoPage>();
    }
}

/// <summary>A page that opens popups.</summary>
public sealed class GUIWindow_DemoPage : GUIWindow
{
    protected override void onCreate()
    {
        m_PrefabPath = "demo/page";
        base.onCreate();
    }
}

public sealed class DemoPage : GUIWindowBase
{
    public UILabel? count;

    private int opened;

    private static GUIMgr Manager => WindowDemo.Manager;

    public override void onEnable()
    {
        count.Write($"Shown {++opened} times");
    }

    [TrellisEventHandler]
    public void Ask()
    {
        Manager.ShowPopupOkCancel("You see this once the message above is closed.", null, null, "A question");
        Tell();
    }

    [TrellisEventHandler]
    public void Tell() => Manager.ShowPopupOk("This one closes by its button, by a click beside it, and with Escape.", null, "A message");
}

/// <summary>A window of 150 widgets. The benchmarks measure how long it takes to open.</summary>
public sealed class GUIWindow_Crowded() : PopupShell("demo/crowded");

public sealed class Crowded : GUIWindowBase;
