namespace RuneClash.ContentTool.Tables;

/// <summary>A value of a skill's ability that names a row of a table (or a group of rows).</summary>
/// <param name="Kind">The kind of the ability.</param>
/// <param name="Value">Which of its four values, from 1 to 4.</param>
/// <param name="Grows">Whether the row belongs to the card and grows with the card's level.</param>
public sealed record AbilityReference(enumAbility Kind, int Value, string Table, string Column, bool Grows)
{
    private static readonly AbilityReference[] All =
    [
        new(enumAbility.KNOCKBACK, 3, "json_curve", "ID", false),
        new(enumAbility.REVIVE, 1, "skill", "SKILL_ID", true),
        new(enumAbility.SACRIFICE, 1, "sacrifice", "SACRIFICE_GROUP_ID", true),
        new(enumAbility.TRANSFORM, 1, "unit", "UNIT_ID", true),
        new(enumAbility.SUMMON_TABLE, 1, "summon", "SUMMON_GROUP_ID", true),
        new(enumAbility.TOSUBJECT_MOVE, 2, "unit", "UNIT_ID", false),
        new(enumAbility.DEATH_SUMMON, 1, "unit", "UNIT_ID", true),
        new(enumAbility.DEATH_SUMMON, 2, "formation", "FORMATION_ID", false),
        new(enumAbility.BOTH_DIE, 2, "unit", "UNIT_ID", true),
        new(enumAbility.TARGET_STAT_DAMAGE, 3, "skill", "SKILL_ID", true),
        new(enumAbility.deprecated_TARGET_TRANSFORM, 1, "unit", "UNIT_ID", false),
        new(enumAbility.deprecated_TARGET_TRANSFORM, 2, "unit", "UNIT_ID", false),
        new(enumAbility.RUSH, 4, "skill", "SKILL_ID", true),
        new(enumAbility.CHANGE_CARD, 1, "card", "CARD_ID", false),
    ];

    private static readonly ILookup<enumAbility, AbilityReference> ByKind = All.ToLookup(reference => reference.Kind);

    public static IEnumerable<AbilityReference> Of(enumAbility kind) => ByKind[kind];
}
