namespace RuneClash.Ui;

/// <summary>The window manager at work: popups over popups over full-screen windows, to be closed in every way there is.</summary>
internal static class WindowDemo
{
    public static GUIMgr Manager { get; private set; } = null!;

    /// <summary>A manager of its own over the wooden table.</summary>
    public static GUIMgr NewManager()
    {
        Speak();
        DemoStage stage = new();
        stage.Transform.Obj.Add<BackKey>();
        return Manager = GUIMgr.New(stage.Transform);
    }

    /// <summary>Escape goes back, as the hub has it.</summary>
    private sealed class BackKey : Component
    {
        protected override void HookFrame()
        {
            if (Keys.WentUp(Key.Escape) && !Manager.OnBack(true))
                Manager.OnBack(false);
        }
    }

    /// <summary>English, unless the player has chosen a language.</summary>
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

/// <summary>A page that opens further ones, and popups.</summary>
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

/// <summary>A window of 150 widgets.</summary>
public sealed class GUIWindow_Crowded() : PopupShell("demo/crowded");

public sealed class Crowded : GUIWindowBase;
