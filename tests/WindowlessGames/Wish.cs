namespace RuneClash.Tests.Live;

/// <summary>What a <see cref="WindowlessGame"/> is to do; a time is a second of the battle.</summary>
public static class Wish
{
    /// <summary>It looks on while others fight.</summary>
    public const string Watch = "watch";

    /// <summary>It fights a member of its team whom it has invited, or by whom it was.</summary>
    public const string Invite = "invite";
    public const string Accept = "accept";

    /// <summary>The clock runs so many times as fast.</summary>
    public const string Haste = "haste";

    /// <summary>Where the battle server is reached when not where the login says.</summary>
    public const string Port = "port";

    /// <summary>Who comes back to his battle does not get through to it at the first try.</summary>
    public const string Miss = "miss";

    /// <summary>The game is gone, as after a crash.</summary>
    public const string LeaveAt = "leave at";

    /// <summary>The game stands still, for so many seconds.</summary>
    public const string StandAt = "stand at";
    public const string StandFor = "stand for";

    /// <summary>The machine's clock goes wrong: so many hundredths of a second in each.</summary>
    public const string Clock = "clock";

    /// <summary>After the result it asks for another battle, and ends when that begins.</summary>
    public const string Again = "again";

    /// <summary>After the result it founds a team and shows it the battle.</summary>
    public const string Share = "share";

    /// <summary>It plays cards that the hand does not hold.</summary>
    public const string Cheat = "cheat";
}
