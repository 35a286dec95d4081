namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>The cards that are watched in scenes.</summary>
internal static class SceneCards
{
    /// <summary>The Herald of a player whose Herald doesn't matter.</summary>
    public const int AnyHerald = 1101;

    /// <summary>All cards of decks, with the stronger cards into which some of them turn.</summary>
    public static int[] All() =>
        [
            .. DB
                .Instance.CardTable.Values.Where(static card =>
                    card.CARD_TYPE is enumCardType.CREATURE or enumCardType.BUILDING or enumCardType.SPELL or enumCardType.SPELL_SUMMON
                    && (card.USEABLE != 0 || card.CARD_ID != card.CARD_BASE_ID)
                )
                .Select(static card => card.CARD_ID)
                .Order(),
        ];

    /// <summary>Whether the card brings units that walk.</summary>
    public static bool Walks(int card) => UnitOf(card) is { CanMove: true };

    /// <summary>Whether the card brings units that walk on the ground and attack enemies.</summary>
    public static bool AttacksOnGround(int card) =>
        UnitOf(card) is { CanMove: true, IsMoveLand: true } unit
        && DB.Instance.FindSkillProperty(unit.SKILL_ID1) is { TARGET_FACTION: enumTargetFaction.ENEMY };

    /// <summary>The unit of the card at level 1.</summary>
    public static UnitProperty UnitOf(int card)
    {
        CardProperty row = DB.Instance.FindCardProperty(card)!;
        BaseUpGradeProperty? upgrade =
            row.CARD_TYPE == enumCardType.HERALD
                ? DB.Instance.FindUpGradeHRProperty(card, 1)
                : row.FindUpGradeProperty(1, row.FindMinimumCost(1));
        return DB.Instance.FindUnitProperty(upgrade!.UNIT_ID)!;
    }
}
