namespace K.Logic;

/// <summary>Everything needed to create one unit.</summary>
public sealed class UnitCreateParam
{
    public enumTeam team;
    public Vector3 pos;
    public CardProperty? cardProp;
    public UnitProperty? unitProp;

    /// <summary>Timed life in ms; 0 or less: none.</summary>
    public int lifeTime = -1;

    /// <summary>The owning player; -1 when the side has none.</summary>
    public long ownerUserId;
    public enumUnitSummonStyle summonStyle;
    public int level;
    public float wayX;
    public float wayZ;
    public bool transformUnit;
    public string unitSerialName = "";
    public int sacrificeNum = -1;
    public bool isSacrificeHud = true;
    public Unit? transformOriginUnit;
    public Unit? parentSummonerUnit;
    public SummonProperty? summonProp;
    public bool isFromDeathSummonCreate;
}
