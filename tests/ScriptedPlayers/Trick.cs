namespace RuneClash.HomeServer.Scripted;

/// <summary>How a modified client breaks the rules.</summary>
public enum Trick
{
    None,

    /// <summary>Plays a card that is in his deck but not in his hand.</summary>
    CardFromDeck,

    /// <summary>Plays a card from his deck as if it were the extra card. Only abilities give a player an extra card.</summary>
    ExtraCard,

    /// <summary>Plays a card in the middle of the enemy's half.</summary>
    EnemyGround,

    /// <summary>Uses the skill of a Herald who is not on the board.</summary>
    FreeSkill,

    /// <summary>Sends the same card 200 times, with as many emoticons.</summary>
    Flood,
}
