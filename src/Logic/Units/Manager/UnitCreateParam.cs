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

    public static UnitCreateParam Create(enumTeam team, Vector3 pos, CardProperty? cardProp, UnitProperty? unitProp, int lifeTime, long ownerUserId, enumUnitSummonStyle summonStyle, int level, float wayX, float wayZ, bool transformUnit, string unitSerialName, int sacrificeNum, bool isSacrificeHud, Unit? transformOriginUnit, Unit? parentSummonerUnit, SummonProperty? summonProp, bool isFromDeathSummonCreate)
    {
        UnitCreateParam param = new();
        param.Set(team, pos, cardProp, unitProp, lifeTime, ownerUserId, summonStyle, level);
        param.SetWayDir(wayX, wayZ);
        param.SetTransform(transformUnit, transformOriginUnit);
        param.SetUnitSerialName(unitSerialName);
        param.SetSacrifice(sacrificeNum, isSacrificeHud);
        param.SetParentUnit(parentSummonerUnit);
        param.SetSummonProperty(summonProp);
        param.SetFromDeathSummon(isFromDeathSummonCreate);
        return param;
    }

    public void Set(enumTeam team, Vector3 pos, CardProperty? cardProp, UnitProperty? unitProp, int lifeTime, long ownerUserId, enumUnitSummonStyle summonStyle, int level)
    {
        this.team = team;
        this.pos = pos;
        this.cardProp = cardProp;
        this.unitProp = unitProp;
        this.lifeTime = lifeTime;
        this.ownerUserId = ownerUserId;
        this.summonStyle = summonStyle;
        this.level = level;
    }

    public void SetWayDir(float wayX, float wayZ)
    {
        this.wayX = wayX;
        this.wayZ = wayZ;
    }

    public void SetTransform(bool transformUnit, Unit? transformOriginUnit)
    {
        this.transformUnit = transformUnit;
        this.transformOriginUnit = transformOriginUnit;
    }

    public void SetSacrifice(int sacrificeNum, bool isSacrificeHud)
    {
        this.sacrificeNum = sacrificeNum;
        this.isSacrificeHud = isSacrificeHud;
    }

    public void SetParentUnit(Unit? parentSummonerUnit) => this.parentSummonerUnit = parentSummonerUnit;

    public void SetSummonProperty(SummonProperty? summonProp) => this.summonProp = summonProp;

    public void SetUnitSerialName(string unitSerialName) => this.unitSerialName = unitSerialName;

    public void SetFromDeathSummon(bool isFromDeathSummonCreate) => this.isFromDeathSummonCreate = isFromDeathSummonCreate;
}
