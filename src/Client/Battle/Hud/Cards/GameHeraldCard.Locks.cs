namespace RuneClash.Battle;

public partial class GameHeraldCard
{
    /// <summary>
    /// For the card that summons the Herald: whether he can't be summoned, because no royalty is left or he is on the board. Always false
    /// for the card of his skill.
    /// </summary>
    public bool SummonLock => CardMode_ == CardMode.Summon && ((user?.Royalty ?? 0) < 1 || HR_Unit != null);

    public bool SkillLock(bool checkHerald)
    {
        if (!IsSkillMode)
            return false;
        if ((user?.SkillPoint ?? 0) < 1 || bSkillReserved || (checkHerald && !IsHRUnitHasSkill))
            return true;
        return HeraldSkill is { IsRemainCoolTime: true } or { IsUsingSkill: true }
            || (skillProp is { SKILL_TYPE: enumSkillType.HRAttack_Unit_Find_Target } && HR_Unit?.QueryCanUseHRTargetSkill() != true);
    }

    public override bool IsSelectLock(bool update)
    {
        if (SummonLock && !ContainCardLock(enumCardLockFlag.NotEnoughRoyalty))
            return true;
        if (CardLock && !ContainCardLock(enumCardLockFlag.NotEnoughCost))
            return true;
        return SkillLock(true) && !ContainCardLock(enumCardLockFlag.NotEnoughSkillPoint);
    }

    public override bool IsDragLock() => IsLocked();

    public override bool IsDragOutLock() => IsLocked();

    public override bool IsPressedLock() => IsLocked();

    /// <summary>A skill can be dropped anywhere, except in tutorials and card trainings.</summary>
    public override bool IsUseSpwanArea() => !IsSkillMode || user?.GameMain_ is { IsTutorial: true } or { IsCardTraining: true };

    private bool IsLocked() => SummonLock || CardLock || SkillLock(true);
}
