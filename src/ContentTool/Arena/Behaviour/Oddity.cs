namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>What can look wrong about a unit.</summary>
internal enum OddityKind
{
    /// <summary>The unit neither attacks nor approaches an enemy in sight.</summary>
    Idle,

    /// <summary>The unit doesn't walk on, although no enemy is in sight.</summary>
    Stuck,

    /// <summary>The unit walks somewhere other than to its target.</summary>
    Astray,

    /// <summary>The unit walks far but gets nowhere.</summary>
    Pacing,

    /// <summary>The unit turns round and round without an attack.</summary>
    Turning,

    /// <summary>The unit changes its target again and again.</summary>
    Undecided,

    /// <summary>The unit keeps a target that it can't attack.</summary>
    WrongTarget,

    /// <summary>The unit stands in a building.</summary>
    InBuilding,

    /// <summary>The unit has left the board.</summary>
    OffBoard,

    /// <summary>The unit has more hit points than its maximum.</summary>
    TooManyHitPoints,

    /// <summary>An effect on the unit doesn't end.</summary>
    LastingEffect,

    /// <summary>The unit never reaches what it should attack.</summary>
    NeverAttacks,

    /// <summary>The unit does something else as Red than as Blue.</summary>
    Unmirrored,
}

/// <summary>Something that looks wrong in a scene.</summary>
/// <param name="Seconds">When it happened, counted from the beginning of the scene.</param>
/// <param name="Amount">How bad it is, to compare oddities of the same kind.</param>
/// <param name="Text">What the unit did, as the rest of a sentence that begins with its name.</param>
internal sealed record Oddity(OddityKind Kind, Unit Unit, float Seconds, float Amount, string Text);
