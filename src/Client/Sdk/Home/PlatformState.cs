namespace RuneClash.Sdk;

/// <summary>What <see cref="HomePlatform"/> stores about the player on this computer.</summary>
public sealed class PlatformState
{
    public string PlayerId { get; set; } = NewId();

    /// <summary>This computer's own player id while it uses the account of another computer. Empty otherwise.</summary>
    public string OwnPlayerId { get; set; } = "";

    public string DeviceKey { get; set; } = NewId();

    /// <summary>
    /// The device key before <see cref="HomeUtil"/> replaced it. On the server, accounts that have not been used since still have this key.
    /// </summary>
    public string FormerDeviceKey { get; set; } = "";

    /// <summary>The player's user id in the game.</summary>
    public string CharacterId { get; set; } = "";

    public int Language { get; set; }

    /// <summary>
    /// Ids of the channels that are linked with the player's account, by <c>CHANNEL_CODE</c>. A channel is an account at another service.
    /// <see cref="HomeAccount.Channel"/> is the exception: with it, the player can use one account on several computers. All others are
    /// test accounts.
    /// </summary>
    public Dictionary<int, string> Links { get; set; } = [];

    public bool HasAgreed { get; set; }

    /// <summary>
    /// The last day on which the player went from the title to the lobby, counted in days since the year 1. 0 for a new player.
    /// </summary>
    public int WelcomedOn { get; set; }

    /// <summary>0 if the player has allowed test purchases, otherwise -1.</summary>
    public int BuyLimitLevel { get; set; } = -1;

    /// <summary>
    /// The player's settings for notices, reminders, and messages at night. The numbers are values of
    /// <see cref="VelmoraS.AllowPushNotification"/>.
    /// </summary>
    public int[] Pushes { get; set; } = [1, 1, 1];

    public int LastReminder { get; set; }

    /// <summary>Purchases that were paid, but that the game has not finished yet, by transaction id.</summary>
    public Dictionary<string, Dictionary<string, string>> Purchases { get; set; } = [];

    /// <summary>
    /// Returns a copy that another thread can save while this object changes. <see cref="Pushes"/> and the single purchases need no copy,
    /// because they are only replaced as a whole.
    /// </summary>
    public PlatformState Copy()
    {
        PlatformState copy = (PlatformState)MemberwiseClone();
        copy.Links = new(Links);
        copy.Purchases = new(Purchases);
        return copy;
    }

    public static string NewId() => Guid.NewGuid().ToString("N");
}
