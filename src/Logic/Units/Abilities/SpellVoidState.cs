using System.Collections.Generic;

namespace K.Logic;

/// <summary>Protects the unit against a limited number of spells. The buff ends when that number is reached, and never by time.</summary>
public sealed class SpellVoidState : BuffState
{
    public readonly struct SpellUsingInfoKey(int unitEntityID, int skillID)
    {
        public readonly int unitEntityID = unitEntityID;
        public readonly int skillID = skillID;

        public sealed class EqualityComparer : IEqualityComparer<SpellUsingInfoKey>
        {
            public bool Equals(SpellUsingInfoKey a, SpellUsingInfoKey b) => a.unitEntityID == b.unitEntityID && a.skillID == b.skillID;

            public int GetHashCode(SpellUsingInfoKey key) => key.unitEntityID ^ key.skillID;
        }
    }

    private readonly Dictionary<SpellUsingInfoKey, List<int>> spellSkillVoidCheckedDic = new(new SpellUsingInfoKey.EqualityComparer());

    public bool IsAvailableCount() => spellSkillVoidCheckedDic.Count < Param2;

    /// <summary>
    /// Returns true if the buff blocks this ability of a spell. All abilities of one skill count as one spell. A spell that is cast again
    /// counts again, because each cast creates a new unit.
    /// </summary>
    public bool CheckAndCountSkillVoid(int unitEntityID, int skillID, int abilityEnum)
    {
        SpellUsingInfoKey key = new(unitEntityID, skillID);
        if (!spellSkillVoidCheckedDic.TryGetValue(key, out List<int>? abilities))
        {
            if (!IsAvailableCount())
                return false;
            abilities = new List<int>();
            spellSkillVoidCheckedDic.Add(key, abilities);
        }
        abilities.Add(abilityEnum);
        return true;
    }

    public override bool OnUpdate(Unit unit, float deltaTime)
    {
        base.OnUpdate(unit, deltaTime);
        return !IsAvailableCount();
    }

    public override void SetInActive()
    {
        base.SetInActive();
        spellSkillVoidCheckedDic.Clear();
    }
}
