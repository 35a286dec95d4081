using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>One player's place in a battle. He may leave it and come back.</summary>
public sealed class Seat(PlayerList.Player player, string gameKey)
{
    /// <summary>Milliseconds of silence after which a player can't be reached any more.</summary>
    private const int SilentFor = 15_000;

    public PlayerList.Player Player => player;

    /// <summary>
    /// A player needs this key to join. It changes each time he joins, and a player who wants to come back gets the new one when he signs
    /// in. Empty = an AI player.
    /// </summary>
    public string GameKey { get; set; } = gameKey;

    /// <summary>The server itself plays this seat.</summary>
    public bool IsComputer => GameKey.Length == 0;

    public Line? Line { get; set; }

    /// <summary>Finds the player's skin for a Herald that he gets in a draft.</summary>
    public Func<int, int> CostumeOf { get; init; } = static herald => herald;

    public bool HasJoined { get; set; }

    /// <summary>The client has loaded the battle. Before that it can't handle all kinds of records.</summary>
    public bool IsLoaded { get; set; }

    public bool IsReady { get; set; }

    public bool IsAway => Line == null;

    /// <summary>
    /// Whether the player can't be reached. Also true if his connection is open but silent, because clients answer several times a second,
    /// even while they load.
    /// </summary>
    public bool IsMissing => Line == null || IsSilent(Line);

    /// <summary>The connection on which the player was told of this battle. null for AI players and in the trial.</summary>
    public Line? MatchLine { get; set; }

    /// <summary>
    /// The player has not joined, and the connection on which he was told of the battle has been silent for longer than joining takes. So
    /// he won't come.
    /// </summary>
    public bool StaysAway => !HasJoined && MatchLine != null && IsSilent(MatchLine);

    /// <summary>The player has joined another battle and can't come back to this one.</summary>
    public bool HasLeft { get; set; }

    /// <summary>
    /// The player joined another battle before he saw the end of this one. This one counts as lost for him, whatever its result is.
    /// </summary>
    public bool HasGivenUp { get; set; }

    /// <summary>Message for the player's team at the end of a friendly match.</summary>
    public string LastWords { get; set; } = "";

    /// <summary>Number of commands that the player has sent.</summary>
    public int Commands { get; set; }

    public Speech Speech { get; init; } = new([]);

    /// <summary>
    /// The client's report of the end. A client with another version of the game sends one without a result at the beginning, because its
    /// battle can end later than the server's. It gets the answer as soon as the server has the result.
    /// </summary>
    public GameOver? Report { get; set; }

    public bool HasSeenEnd => Report is { result: not 0 };

    /// <returns>1 for a victory, 0 for a draw, -1 for a defeat.</returns>
    public int OutcomeFor(enumTeam winner)
    {
        if (HasGivenUp)
            return -1;
        if (winner == enumTeam.Neutral)
            return 0;
        return (int)winner == player.team ? 1 : -1;
    }

    private static bool IsSilent(Line line) => Environment.TickCount64 - line.LastHeard > SilentFor;
}
