using Gantry;

namespace RuneClash.App;

/// <summary>From here the player goes into the game.</summary>
public sealed class SceneTitle : SceneBase
{
    [TrellisEventHandler]
    public void Play() => MainSystem.ChangeScene(SceneEnum.GamePvp, LoadingUI.LoadingVersus_Pvp);
}
