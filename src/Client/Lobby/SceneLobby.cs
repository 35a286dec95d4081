using Gantry;

namespace RuneClash.Lobby;

/// <summary>Where the player is between two battles.</summary>
public class SceneLobby : SceneBase
{
    private const int FirstAi = 1;

    [TrellisEventHandler]
    public void Play() => MainSystem.trainingAI.PlayEasyTraining(FirstAi);
}
