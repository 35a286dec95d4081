namespace RuneClash.Battle;

/// <summary>What a pooled object shows; each kind rests under a root of its own.</summary>
public enum PoolType
{
    None = -1,
    Unit = 0,
    Projectile = 1,
    HUD = 2,
    Fx = 3,
    BubbleSpeech = 4,
    UI = 5,
}
