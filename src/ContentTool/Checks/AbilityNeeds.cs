using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Which values each kind of ability uses. <c>D</c> is its DURATION column, <c>1</c> to <c>4</c> are its VALUE columns. <c>D</c> is only
/// listed where it must not be 0.
/// </summary>
internal static class AbilityNeeds
{
    /// <summary>
    /// <c>Needed</c>: values that must not be 0, because most of these abilities would do nothing then, never end, or repeat without a
    /// pause. <c>Further</c>: other values that may be set.
    /// </summary>
    private static readonly Dictionary<enumAbility, (string Needed, string Further)> Values = new()
    {
        [enumAbility.ATTACK_DAMAGE] = ("12", ""),
        [enumAbility.STUN] = ("D", ""),
        [enumAbility.KNOCKBACK] = ("12", "3"),
        [enumAbility.FREEZE] = ("D", ""),
        [enumAbility.CONFUSE] = ("D1", ""),
        [enumAbility.IMMORTAL] = ("D", ""),
        [enumAbility.HIDING] = ("D", "1"),
        [enumAbility.SELF_BOMB] = ("", "1"),
        [enumAbility.LOOK_NEXT_CARD] = ("", "1234"),
        [enumAbility.TAUNT] = ("1", ""),
        [enumAbility.DRAIN] = ("12", ""),
        [enumAbility.FRENZY] = ("1", ""),
        [enumAbility.LAND_POWER] = ("12", ""),
        [enumAbility.CONTROL] = ("D", ""),
        [enumAbility.FIXED_DAMAGE] = ("1", ""),
        [enumAbility.DOT_DAMAGE] = ("D12", "3"),
        [enumAbility.DOT_HEAL] = ("12", ""),
        [enumAbility.HEAL] = ("1", ""),
        [enumAbility.BARRIER] = ("1", "2"),
        [enumAbility.REVIVE] = ("2", "13"),
        [enumAbility.ATTACK_SPEED_CHANGE] = ("1", ""),
        [enumAbility.MOVE_SPEED_CHANGE] = ("1", "2"),
        [enumAbility.PULL] = ("12", "3"),
        [enumAbility.SACRIFICE] = ("1", ""),
        [enumAbility.SPELL_VOID] = ("1", "23"),
        [enumAbility.DAMAGE_REDUCE] = ("123", ""),
        [enumAbility.HP_INCREASE] = ("12", ""),
        [enumAbility.HEAL_RATIO] = ("1", ""),
        [enumAbility.SCALE_MODEL] = ("1", ""),
        [enumAbility.TRANSFORM] = ("1", "23"),
        [enumAbility.DOT_MANA_GAIN] = ("12", ""),
        [enumAbility.ADD_DRAGABLE_AREA] = ("", "12"),
        [enumAbility.SUMMON_TABLE] = ("1", "2"),
        [enumAbility.BARRIER_BUFFTYPE] = ("", "12"),
        [enumAbility.TOSUBJECT_MOVE] = ("", "123"),
        [enumAbility.CHANGE_MANAGAIN] = ("D1", ""),
        [enumAbility.CHANGE_HANDGAIN] = ("", "12"),
        [enumAbility.CHANGE_COST] = ("1", "23"),
        [enumAbility.REFLECT_DAMAGE] = ("", "12"),
        [enumAbility.DEATH_SUMMON] = ("D1", "23"),
        [enumAbility.FORBID_SUMMON_AREA] = ("", "12"),
        [enumAbility.STATE_IDLE] = ("D", ""),
        [enumAbility.TOSUMMONER_MOVE] = ("", "1"),
        [enumAbility.PERCENT_DAMAGE] = ("12", "3"),
        [enumAbility.TELEPORT] = ("12", "3"),
        [enumAbility.BOTH_DIE] = ("12", ""),
        [enumAbility.MAX_BARRIER] = ("", "1"),
        [enumAbility.DOT_BARRIER] = ("1234", ""),
        [enumAbility.TARGET_STAT_DAMAGE] = ("123", ""),
        [enumAbility.GIVE_DOT_REFLECT_DAMAGE] = ("D12", ""),
        [enumAbility.DOT_REFLECT_DAMAGE] = ("", "13"),
        [enumAbility.deprecated_TARGET_TRANSFORM] = ("D1", "2"),
        [enumAbility.BLOCK_PATH_NODE] = ("1", "234"),
        [enumAbility.MAX_MANA_REDUCE] = ("", "1"),
        [enumAbility.RUSH] = ("", "1234"),
        [enumAbility.LOOK_CARD] = ("", "1234"),
        [enumAbility.COPY_CARD] = ("", "12"),
        [enumAbility.CHANGE_CARD] = ("1", ""),
        [enumAbility.deprecated_SUMMON] = ("", ""),
        [enumAbility.DISPEL_DEBUFF] = ("", ""),
        [enumAbility.DISPEL_BUFF] = ("", ""),
        [enumAbility.TARGET_RESET] = ("", ""),
        [enumAbility.DASH] = ("", ""),
        [enumAbility.MANA_DRAIN] = ("", ""),
        [enumAbility.TAUNT_NEW] = ("", ""),
        [enumAbility.MOVE_TO_THIS_UNIT_POS] = ("", ""),
    };

    public static bool Knows(enumAbility kind) => Values.ContainsKey(kind);

    /// <summary>VALUE columns of the slot that are not 0 although this kind of ability ignores them.</summary>
    public static IEnumerable<string> Idle(Sheet.Row skill, int slot, enumAbility kind) =>
        "1234".Except(Of(kind).Needed + Of(kind).Further).Select(value => $"VALUE{slot}{value}").Where(column => skill.Int(column) != 0);

    /// <summary>Columns of the slot that are 0 although this kind of ability needs them.</summary>
    public static IEnumerable<string> Lacking(Sheet.Row skill, int slot, enumAbility kind) =>
        Of(kind).Needed.Select(need => need == 'D' ? $"DURATION{slot}" : $"VALUE{slot}{need}").Where(column => skill.Int(column) == 0);

    private static (string Needed, string Further) Of(enumAbility kind) => Values.GetValueOrDefault(kind, ("", ""));
}
