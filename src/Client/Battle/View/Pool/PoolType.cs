namespace RuneClash.Battle;

/// <summary>The kind of a pooled object. Free objects of the same kind have a common parent.</summary>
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
