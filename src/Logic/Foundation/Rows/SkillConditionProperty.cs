using K.Logic.Skill;

namespace K.Logic;

/// <summary>
/// One row of a skill's conditions: up to three conditions that must all be met. If CONDITION_GROUP_ID has several rows, one of them is
/// enough.
/// </summary>
public class SkillConditionProperty : IProperty<int>
{
    public int CONDITION_ID;
    public int CONDITION_GROUP_ID;

    public Conditions CONDITION1;
    public enumTargetUnitType TARGET_UNIT_TYPE1;
    public int UNIT_ID1;
    public enumApplyFaction FACTION1;
    public Operator OPERATOR1;
    public int PARAM11;
    public int PARAM12;
    public int PARAM13;

    public Conditions CONDITION2;
    public enumTargetUnitType TARGET_UNIT_TYPE2;
    public int UNIT_ID2;
    public enumApplyFaction FACTION2;
    public Operator OPERATOR2;
    public int PARAM21;
    public int PARAM22;
    public int PARAM23;

    public Conditions CONDITION3;
    public enumTargetUnitType TARGET_UNIT_TYPE3;
    public int UNIT_ID3;
    public enumApplyFaction FACTION3;
    public Operator OPERATOR3;
    public int PARAM31;
    public int PARAM32;
    public int PARAM33;

    public Frequence CHECK_FREQUENCY;

    public int GetKey() => CONDITION_GROUP_ID;
}
