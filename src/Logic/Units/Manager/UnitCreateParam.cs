namespace K.Logic;

public sealed class UnitCreateParam
{
    public enumTeam team;
    public Vector3 pos;
    public CardProperty? cardProp;
    public UnitProperty? unitProp;

    /// <summary>Milliseconds until the unit dies, whatever hit points it has; 0 or less if there is no such limit.</summary>
    public int lifeTime = -1;

    /// <summary>User id of the owner. -1 means that there is none, and 0 that the player of the unit's team counts as the owner.</summary>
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
