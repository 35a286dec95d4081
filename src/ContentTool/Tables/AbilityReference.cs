using System.Collections.Generic;
using System.Linq;

namespace RuneClash.ContentTool.Tables;

/// <summary>A value of a skill's ability that names a row of a table (or a group of rows).</summary>
/// <param name="Kind">The ability's kind.</param>
/// <param name="Value">Which of its four values.</param>
/// <param name="Grows">What it names belongs to the card and rises with the card's level.</param>
public sealed record AbilityReference(int Kind, int Value, string Table, string Column, bool Grows)
{
    private static readonly AbilityReference[] All =
    [
        new(1024, 1, "skill", "SKILL_ID", true),
        new(1030, 1, "sacrifice", "SACRIFICE_GROUP_ID", true),
        new(1037, 1, "unit", "UNIT_ID", true),
        new(1041, 1, "summon", "SUMMON_GROUP_ID", true),
        new(1043, 2, "unit", "UNIT_ID", false),
        new(1049, 1, "unit", "UNIT_ID", true),
        new(1049, 2, "formation", "FORMATION_ID", false),
        new(1055, 2, "unit", "UNIT_ID", true),
        new(1059, 3, "skill", "SKILL_ID", true),
        new(1062, 1, "unit", "UNIT_ID", false),
        new(1062, 2, "unit", "UNIT_ID", false),
        new(1066, 4, "skill", "SKILL_ID", true),
        new(5005, 1, "card", "CARD_ID", false),
    ];

    private static readonly ILookup<int, AbilityReference> ByKind = All.ToLookup(reference => reference.Kind);

    public static IEnumerable<AbilityReference> Of(int kind) => ByKind[kind];
}
