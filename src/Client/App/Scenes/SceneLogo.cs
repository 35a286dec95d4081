namespace RuneClash.App;

/// <summary>The first picture.</summary>
public sealed class SceneLogo : SceneBase
{
    public override bool EnableTouchPoint => false;

    public override void OnLoadCompleted() => MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.FadeInOut);
}
