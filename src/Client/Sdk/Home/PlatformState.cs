namespace RuneClash.Sdk;

/// <summary>What this machine's platform remembers of the player.</summary>
public sealed class PlatformState
{
    public string PlayerId { get; set; } = NewId();

    /// <summary>While somebody else's game is played here: the one to which this installation comes back.</summary>
    public string OwnPlayerId { get; set; } = "";

    public string DeviceKey { get; set; } = NewId();

    /// <summary>Accounts that were last played with it still know this machine by it.</summary>
    public string FormerDeviceKey { get; set; } = "";

    /// <summary>Of the game's account; the platform only keeps it.</summary>
    public string CharacterId { get; set; } = "";

    public int Language { get; set; }

    /// <summary>Account ids by the channel's code.</summary>
    public Dictionary<int, string> Links { get; set; } = [];

    public bool HasAgreed { get; set; }

    /// <summary>A day since the year 1; 0 = the player is new.</summary>
    public int WelcomedOn { get; set; }

    /// <summary>-1 = not chosen yet.</summary>
    public int BuyLimitLevel { get; set; } = -1;

    public int[] Pushes { get; set; } = [1, 1, 1];

    public int LastReminder { get; set; }

    /// <summary>Paid and not yet received, by transaction.</summary>
    public Dictionary<string, Dictionary<string, string>> Purchases { get; set; } = [];

    /// <summary>Stays as it is while this one changes.</summary>
    public PlatformState Copy()
    {
        PlatformState copy = (PlatformState)MemberwiseClone();
        (copy.Links, copy.Purchases) = (new(Links), new(Purchases));
        return copy;
    }

    public static string NewId() => Guid.NewGuid().ToString("N");
}
