using System.Collections.Generic;
using System.Globalization;
using System.Text;

namespace K.Logic;

/// <summary>The auras that one unit has created. Each surrounds its <see cref="AuraState.pivotUnit"/>, which can be another unit.</summary>
public sealed class UnitAuraController
{
    private Unit? ownerUnit;
    private readonly List<AuraState> deleteAuraStateList = new();

    [SameEverywhere]
    private readonly List<AuraState> auraStateList = new();

    public List<AuraState> AuraStateList => auraStateList;

    public void Init(Unit owner)
    {
        ownerUnit = owner;
        auraStateList.Clear();
    }

    /// <summary>
    /// Adds an aura for each ability of the skill. If auras of the same skill are active, only their duration starts again.
    /// </summary>
    /// <param name="customDuration">Milliseconds; 0 or less for the duration in the skill's row.</param>
    public void AddAura(Unit _pivotUnit, SkillProperty _dataSkillProp, Vector3 _forceDir, int customDuration)
    {
        int length = customDuration >= 1 ? customDuration : _dataSkillProp.AURA_DURATION;
        bool isRunning = false;
        for (int i = 0; i < auraStateList.Count; i++)
        {
            AuraState aura = auraStateList[i];
            if (aura.dataSkillProp.SKILL_ID == _dataSkillProp.SKILL_ID)
            {
                aura.deltaDuration = AbilityExtention.ConvertTimeSec(length);
                isRunning = true;
            }
        }

        for (int slot = 1; !isRunning && slot <= 4; slot++)
            AddAuraInternal(_pivotUnit, _dataSkillProp, _dataSkillProp.GetAbilityId(slot), _forceDir, length);
    }

    public void AddAuraInternal(Unit pivotUnit, SkillProperty skillProp, int abilityId, Vector3 forceDir, int lengthMs)
    {
        AbilityProperty? row = DB.Instance.FindAbilityProperty(abilityId);
        if (row == null || ownerUnit == null)
            return;
        AuraState aura = new();
        aura.Init(
            ownerUnit,
            pivotUnit,
            skillProp,
            row,
            forceDir,
            AbilityExtention.ConvertTimeSec(lengthMs),
            AbilityExtention.ConvertTimeSec(skillProp.AURA_TICK)
        );
        auraStateList.Add(aura);
    }

    public void RemoveAura(AuraState aura) => auraStateList.Remove(aura);

    public void OnUpdate(float deltaTime)
    {
        deleteAuraStateList.Clear();
        int count = auraStateList.Count;
        for (int i = 0; i < count; i++)
        {
            AuraState aura = auraStateList[i];
            aura.OnUpdate(ownerUnit, deltaTime);
            if (aura.deltaDuration <= 0f)
                deleteAuraStateList.Add(aura);
        }
        for (int i = 0; i < deleteAuraStateList.Count; i++)
            RemoveAura(deleteAuraStateList[i]);
    }

    /// <summary>Debug text of the auras whose time is over. Active auras are not listed.</summary>
    public string GetDebugString()
    {
        StringBuilder text = new();
        foreach (AuraState aura in auraStateList)
        {
            if (aura.deltaDuration <= 0f)
            {
                text.Append(
                    CultureInfo.InvariantCulture,
                    $"{aura.dataSkillProp.GetDebugStringSimple()}, ReaminDurationTime={aura.deltaDuration}, "
                        + $"RemainTickTime={aura.deltaTick}\n"
                );
            }
        }
        return text.ToString();
    }
}
