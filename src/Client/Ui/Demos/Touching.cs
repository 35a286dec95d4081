/*
 * Logs what happens to a sample button: clicks arrive through its onClick, while changes of state
 * are found by comparing the state with the last logged one in HookLate.
 */
namespace RuneClash.Ui;

/// <summary>A button that writes its states and clicks to the log.</summary>
public sealed class Touching : Component
{
    private UIButton button = null!;
    private UIButton.State loggedState;

    [Demo]
    public static void Button()
    {
        Transform stage = UiRoot.NewStage();
        DemoStage.AddTable(stage);
        SceneObject copy = UiTree.Add(stage, Assets.LoadOrStandIn<Blueprint>("ui/common/button_primary")!);
        Touching watcher = copy.Add<Touching>();
        watcher.button = copy.Get<UIButton>()!;
        watcher.button.onClick.Add(() => Log.Info("the button was clicked"));
    }

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        Log.Info("ready");
        return null;
    }

    protected override void HookLate()
    {
        // loggedState starts with the default value of its type, so a button that begins in that
        // state is logged only after its first change.
        if (loggedState == button.state)
            return;
        loggedState = button.state;
        Log.Info($"the button is {loggedState}");
    }
}
