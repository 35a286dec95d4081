namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>The kinds of small scenes in which <see cref="BehaviourCommand"/> watches cards.</summary>
public enum SceneKind
{
    /// <summary>The card, once and twice, against different groups of enemies.</summary>
    Fights,

    /// <summary>A Herald who uses his skill at different times, against groups of enemies or against another Herald.</summary>
    Heralds,

    /// <summary>A spell or a Herald's skill that hits an enemy or an ally while he arrives, walks, charges or fights.</summary>
    Spells,

    /// <summary>The card among allies and enemies who stand still. Its effects on them must end.</summary>
    Effects,

    /// <summary>A unit that starts behind a building, or behind two with a gap between them.</summary>
    Walls,

    /// <summary>The card alone in the lane of a single tower.</summary>
    Towers,

    /// <summary>Many units in one lane.</summary>
    Crowds,

    /// <summary>The card alone as Blue and as Red. Both must do the same.</summary>
    Mirror,

    /// <summary>Whole battles of two AI players who have the card in their decks.</summary>
    Duels,
}
