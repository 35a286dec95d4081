namespace RuneClash.Tests.Live;

/// <summary>Names of the options of <see cref="WindowlessGame.Run"/>. Times are in seconds of the battle.</summary>
public static class PlayOption
{
    /// <summary>Watches a battle of other players.</summary>
    public const string Watch = "watch";

    /// <summary>Founds a team and invites the first member who joins to a friendly match.</summary>
    public const string Invite = "invite";

    /// <summary>Joins the team that another game founds with <see cref="Invite"/>, and accepts the invitation.</summary>
    public const string Accept = "accept";

    /// <summary>Speed of the game's clock, as a factor.</summary>
    public const string Speed = "speed";

    /// <summary>Port at which the game reaches the battle server, instead of the one that the login returns.</summary>
    public const string Port = "port";

    /// <summary>After a lost connection the first attempt to return to the battle fails.</summary>
    public const string Miss = "miss";

    /// <summary>The game ends at this time without a word to the server, as in a crash.</summary>
    public const string LeaveAt = "leave at";

    /// <summary>The game freezes at this time.</summary>
    public const string FreezeAt = "freeze at";

    /// <summary>For how long it freezes. Meanwhile the battle goes on at the server.</summary>
    public const string FreezeFor = "freeze for";

    /// <summary>Makes the game's clock too fast or too slow. The value is in percent of <see cref="Speed"/>.</summary>
    public const string Clock = "clock";

    /// <summary>After the result the game starts another battle, and ends when that has begun.</summary>
    public const string Again = "again";

    /// <summary>After the result the player founds a team and shares the battle there.</summary>
    public const string Share = "share";

    /// <summary>Plays cards that the hand doesn't hold.</summary>
    public const string Cheat = "cheat";

    /// <summary>
    /// The server seems to have another version of the game. The battle also differs from the server's: the player's towers never fall, and
    /// the opponent's main tower falls at this time. The player plays no cards, so he loses at the server.
    /// </summary>
    public const string Differ = "differ";
}
