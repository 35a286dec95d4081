namespace RuneClash.Battle;

/// <summary>A round area of the board with its own kind of ground, such as water.</summary>
public sealed class KfxUnitTerrainEffect : Component
{
    public float radius;

    public bool IsIn(Vec3 point) => Vec3.DistanceSquared(Transform.Position, point) <= radius * radius;
}

/// <summary>Areas with the same kind of ground.</summary>
public sealed class KfxUnitTerrainEffectGroup : Component
{
    public enumTerrainType terrainType = enumTerrainType.Normal;
    public List<KfxUnitTerrainEffect?> terrainEffects = [];

    public bool Check(Vec3 point)
    {
        foreach (KfxUnitTerrainEffect? spot in terrainEffects)
            if (spot.IsAlive() && spot.IsIn(point))
                return true;
        return false;
    }
}
