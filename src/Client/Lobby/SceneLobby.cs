using Gantry;
using K.Logic;

namespace RuneClash.Lobby;

/// <summary>Where the player is between two battles.</summary>
public class SceneLobby : SceneBase
{
    private const int FirstRank = 1, FirstHerald = 1201;

    [TrellisEventHandler]
    public void Play() => MainSystem.trainingAI.PlayTraining(FirstRank, FirstHerald, enumDifficulty.NORMAL);
}
