using Gantry;

namespace RuneClash.Lobby;

/// <summary>Where the player is between two battles.</summary>
public class SceneLobby : SceneBase
{
    [TrellisEventHandler]
    public void Play() => AiBattle.Next();
}
