using System.Security.Cryptography;

namespace RuneClash.HomeServer;

/// <summary>
/// Codes with which a player opens his account on another installation. Each code works for one installation and for <see cref="Minutes"/>
/// minutes. Codes are kept in memory only, so they are void after a restart of the server.
/// </summary>
public sealed class HouseCodes
{
    public const int Minutes = 10;

    private const int Seconds = Minutes * 60;
    private const int Length = 10;

    /// <summary>Characters of the codes. I, O, 0 and 1 are left out, because they are easily confused.</summary>
    private const string Signs = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

    private readonly Dictionary<string, Offer> codes = new(StringComparer.Ordinal);

    /// <param name="Device">
    /// Key of the installation that has used the code; empty = none yet. That installation may use the code again, because the reply may
    /// have been lost.
    /// </param>
    private readonly record struct Offer(long Uid, long End, string Device);

    /// <summary>Creates a code. The player's former code becomes void.</summary>
    public string Make(long uid, long now)
    {
        foreach ((string old, Offer offer) in codes.ToArray())
            if (offer.Uid == uid || offer.End <= now)
                codes.Remove(old);
        string code = RandomNumberGenerator.GetString(Signs, Length);
        codes.Add(code, new(uid, now + Seconds, ""));
        return code;
    }

    /// <param name="device">Key of the installation that uses the code; empty = it only asks whose account it is.</param>
    /// <returns>User id of the account; 0 when the code is not valid.</returns>
    public long Find(string code, string device, long now)
    {
        string name = Clean(code);
        if (!codes.TryGetValue(name, out Offer offer) || offer.End <= now || offer.Device.Length > 0 && offer.Device != device)
            return 0;
        codes[name] = offer with { Device = device };
        return offer.Uid;
    }

    /// <summary>
    /// Returns only the letters A to Z and the digits of a code, the letters as capitals. Full-width characters, as from a Japanese
    /// keyboard, count as plain ones.
    /// </summary>
    internal static string Clean(string code) => string.Concat(Spelling.Plain(code).Where(char.IsAsciiLetterOrDigit)).ToUpperInvariant();
}
