namespace RuneClash.Battle;

/// <summary>Leads the player through a battle that trains him. The scene tells him how far it is.</summary>
public interface ITrainer
{
    /// <summary>With the battle, before it begins.</summary>
    void PreLoad();

    void Begin();

    /// <summary>In each frame.</summary>
    void Tick();

    /// <summary>The rules have decided, and all has fallen that had to.</summary>
    void OnShown();

    /// <summary>Home, whether the player is done or not.</summary>
    void Leave();
}
