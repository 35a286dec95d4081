namespace RuneClash.Battle;

/// <summary>The kind of ground under a unit.</summary>
[Flags]
public enum enumTerrainType
{
    Normal = 1,
    Water = 2,
    Lava = 4,
    Grass = 8,
    Poison = 16,
    Max = 32,
}
