using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>One player's place in a battle. He may leave it and come back.</summary>
public sealed class Seat(PlayerList.Player player, string gameKey)
{
    private const int SilentFor = 15_000;

    public PlayerList.Player Player => player;

    /// <summary>Without it nobody sits down here. Each opens the seat once: whoever comes back learns the next one when he signs in.</summary>
    public string GameKey { get; set; } = gameKey;

    /// <summary>The server plays here itself.</summary>
    public bool IsComputer => GameKey.Length == 0;

    public Line? Line { get; set; }

    /// <summary>Heralds whom a player gets at the table come in the clothes that he has for them.</summary>
    public Func<int, int> CostumeOf { get; init; } = static herald => herald;

    public bool HasJoined { get; set; }

    /// <summary>His battle is on the screen. Before that he understands only few kinds of records.</summary>
    public bool IsLoaded { get; set; }

    public bool IsReady { get; set; }

    /// <summary>Nothing more is to be waited for here.</summary>
    public bool IsAway => Line == null;

    /// <summary>Also who is out of reach, and said no goodbye: a game answers many times a second, even while it loads.</summary>
    public bool IsMissing => Line == null || IsSilent(Line);

    /// <summary>Where he was told of the battle.</summary>
    public Line? Told { get; set; }

    /// <summary>The way to the table takes less time: he is out of reach, or turned to something else in the moment in which he was told.</summary>
    public bool StaysAway => !HasJoined && Told != null && IsSilent(Told);

    /// <summary>He plays another battle since, and this one is his no more.</summary>
    public bool HasLeft { get; set; }

    /// <summary>He left before he saw the end: whoever wins here, he has lost.</summary>
    public bool HasGivenUp { get; set; }

    /// <summary>What his team is to read when a friendly match ends.</summary>
    public string LastWords { get; set; } = "";

    /// <summary>How many came from here.</summary>
    public int Commands { get; set; }

    public Speech Speech { get; } = new();

    /// <summary>What he says of the end.</summary>
    public GameOver? Report { get; set; }

    private static bool IsSilent(Line line) => Environment.TickCount64 - line.LastHeard > SilentFor;
}
