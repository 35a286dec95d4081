namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>What has to be known before a scene begins.</summary>
/// <param name="Side">The side of the watched card. All positions of the scene are seen from there.</param>
/// <param name="Level">The level of all units.</param>
/// <param name="Herald">The Herald of <paramref name="Side"/>.</param>
/// <param name="EnemyHerald">The Herald of the other side.</param>
internal sealed record SceneSetup(enumTeam Side = enumTeam.Blue, int Level = 1, int Herald = 1101, int EnemyHerald = 1501)
{
    /// <summary>Starts a battle with players of its own. null = the players do nothing.</summary>
    public Func<HeadlessMatch>? Duel { get; init; }
}
