using System.Collections;

namespace RuneClash.App;

/// <summary>The first picture. While it is looked at, the tables of the battle are read.</summary>
public sealed class SceneLogo : SceneBase
{
    public override bool EnableTouchPoint => false;

    protected override IEnumerator HookFirstRun()
    {
        yield return base.HookFirstRun();
        if (!BundleManager.IsEnabled)
            yield return MainSystem.Load_LogicMainAsync();
        MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.FadeInOut);
    }
}
