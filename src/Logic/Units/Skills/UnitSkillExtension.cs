namespace K.Logic;

public static class UnitSkillExtension
{
    /// <summary>The skills a unit uses in its ordinary attack cycle.</summary>
    public static bool IsNormalSkill(this UnitSkill.Category category) =>
        category is UnitSkill.Category.Default or UnitSkill.Category.Combo;
}
