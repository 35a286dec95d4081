namespace RuneClash.Battle;

/// <summary>
/// Guides the player through the training of a card or a challenge by a Herald. <see cref="SceneGame"/> calls it at each stage of the
/// battle.
/// </summary>
public interface ITrainer
{
    /// <summary>Whether the battle stands still until the player has read its goals.</summary>
    bool IsWaiting { get; }

    /// <summary>Called while the battle loads.</summary>
    void PreLoad();

    void Begin();

    /// <summary>Called in each frame.</summary>
    void Tick();

    /// <summary>Called when the battle is decided and its end has been shown.</summary>
    void OnShown();

    /// <summary>Leaves the battle. If it is decided but its result hasn't been shown yet, shows that first.</summary>
    void Leave();
}
