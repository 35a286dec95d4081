/*
 * Holds the settings of a charged skill and converts two raw columns into the form that is used
 * later. PostProcessLoad must run after the fields are filled: until then ChargeTime is 0 and
 * IsCancelAbility returns false.
 */
using System.Collections.Generic;

namespace K.Logic;

/// <summary>A skill that is charged while its unit walks.</summary>
public class SkillChargeProperty : IProperty<int>
{
    public int CHARGE_ID;

    /// <summary>Milliseconds.</summary>
    public int CHARGE_TIME;

    public int SKILL_ID;
    public string CHARGE_MOTION_ID = "";
    public string READY_MOTION_ID = "";
    public string CANCEL_ABILITY_GROUP = "";

    public List<int>? CancelAbilityGroupList;

    /// <summary>Seconds.</summary>
    public float ChargeTime { get; set; }

    public int GetKey() => CHARGE_ID;

    /// <summary>
    /// The list stays null if the column is empty, and then no ability group counts as cancelling.
    /// </summary>
    public bool IsCancelAbility(int abililtyGroupId) => CancelAbilityGroupList?.Contains(abililtyGroupId) ?? false;

    public void PostProcessLoad()
    {
        if (!string.IsNullOrEmpty(CANCEL_ABILITY_GROUP))
            CancelAbilityGroupList = IdList.Parse(CANCEL_ABILITY_GROUP, '-');
        // 1500 in the table becomes 1.5.
        ChargeTime = (float)CHARGE_TIME * 0.001f;
    }
}
