namespace RuneClash.HomeServer.Scripted;

/// <summary>How a changed client plays.</summary>
public enum Trick
{
    None,

    /// <summary>What lies in his deck and not in his hand.</summary>
    CardFromDeck,

    /// <summary>The same, as the card that the rules give beside the hand.</summary>
    ExtraCard,

    /// <summary>Beside the enemy's main tower.</summary>
    EnemyGround,

    /// <summary>The skill of a Herald who is not there.</summary>
    FreeSkill,

    /// <summary>The same card hundreds of times, with as many words.</summary>
    Flood,
}
