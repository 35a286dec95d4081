using System.Security.Cryptography;

namespace RuneClash.HomeServer;

/// <summary>Codes with which a player opens his account on another installation. Each opens one, within some minutes; none outlives the server.</summary>
public sealed class HouseCodes
{
    public const int Minutes = 10;

    private const int Seconds = Minutes * 60;
    private const int Length = 10;

    /// <summary>None that look alike on paper.</summary>
    private const string Signs = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

    private readonly Dictionary<string, Offer> codes = new(StringComparer.Ordinal);

    /// <param name="Device">That has used it; it may ask again, for the reply may have been lost.</param>
    private readonly record struct Offer(long Uid, long End, string Device);

    /// <summary>The player's former code is void.</summary>
    public string Make(long uid, long now)
    {
        foreach ((string old, Offer offer) in codes.ToArray())
            if (offer.Uid == uid || offer.End <= now)
                codes.Remove(old);
        string code = RandomNumberGenerator.GetString(Signs, Length);
        codes.Add(code, new(uid, now + Seconds, ""));
        return code;
    }

    /// <param name="device">That uses it; empty = somebody only looks.</param>
    /// <returns>Whose it is; 0 = nobody's.</returns>
    public long Find(string code, string device, long now)
    {
        string name = Clean(code);
        if (!codes.TryGetValue(name, out Offer offer) || offer.End <= now || offer.Device.Length > 0 && offer.Device != device)
            return 0;
        codes[name] = offer with { Device = device };
        return offer.Uid;
    }

    /// <summary>People write small letters, wide ones on a Japanese keyboard, and gaps for the eye.</summary>
    internal static string Clean(string code) => string.Concat(Spelling.Plain(code).Where(char.IsAsciiLetterOrDigit)).ToUpperInvariant();
}
