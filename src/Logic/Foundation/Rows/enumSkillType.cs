namespace K.Logic;

/// <summary>How a skill finds its target and takes effect.</summary>
public enum enumSkillType
{
    Attack = 1,
    Passive = 2,
    Aura = 3,
    HRAttack_UserInput_Dummy_Target = 4,
    HRAttack_Unit_Find_Target = 5,
    HRAura_UserInput_Dummy_Target = 6,
    HRPassive = 7,
}
