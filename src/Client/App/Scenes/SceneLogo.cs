using System.Collections;

namespace RuneClash.App;

/// <summary>The first picture.</summary>
public sealed class SceneLogo : SceneBase
{
    public override bool EnableTouchPoint => false;

    protected override IEnumerator HookFirstRun()
    {
        yield return base.HookFirstRun();
        while (MainSystem.SceneChanging)
            yield return null;
        MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.FadeInOut);
    }
}
