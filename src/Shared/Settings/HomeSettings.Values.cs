using System.Net;

namespace RuneClash.Shared;

// Which values can be used.
public sealed partial class HomeSettings
{
    private const int KeyDigits = 32;

    private bool HasKeys => envelopeKey.Length == KeyDigits && bundlePassword.Length == KeyDigits;

    /// <exception cref="WrongSetting">One of them can't be used, or was passed over because it is of another kind or misspelt.</exception>
    private void Check(string text, string file)
    {
        OrderedDictionary<string, object?> written = JsonTree.ParseObject(text)!;
        OrderedDictionary<string, object?> taken = JsonTree.ParseObject(JsonFields.ToJson(this))!;
        // others may be those of a newer game
        string[] missing = [.. taken.Keys.Except(written.Keys)];
        if (written.Keys.Except(taken.Keys).FirstOrDefault(name => Nearest.Hint(name, missing).Length > 0) is { } slip)
            throw new WrongSetting($"\"{slip}\"", file);
        foreach ((string name, object? own) in taken)
        {
            object? value = written.GetValueOrDefault(name) ?? own;
            if (!IsSame(value, own) || !IsUsable(name))
                throw new WrongSetting(
                    name is nameof(envelopeKey) or nameof(bundlePassword) ? $"\"{name}\"" : $"\"{name}\": {JsonTree.Write(value)}",
                    file
                );
        }
    }

    private bool IsUsable(string name) =>
        name switch
        {
            nameof(host) => IsHost(host),
            nameof(httpPort) => IsPort(httpPort),
            nameof(tcpPort) => IsPort(tcpPort) && tcpPort != httpPort,
            nameof(envelopeKey) => IsKey(envelopeKey),
            nameof(bundlePassword) => IsKey(bundlePassword),
            // a part of addresses
            nameof(buildTarget) => buildTarget.Length > 0
                && buildTarget.All(static sign => char.IsAsciiLetterOrDigit(sign) || sign is '-' or '_'),
            nameof(opponentWait) => float.IsFinite(opponentWait) && opponentWait >= 0,
            // "C:\new" has a line's end in it
            nameof(accounts) => !accounts.Any(char.IsControl),
            _ => true,
        };

    /// <summary>An address with a slip would pass for a name, and the server listen everywhere.</summary>
    private static bool IsHost(string host) =>
        IPAddress.TryParse(host, out _)
        || (Uri.CheckHostName(host) == UriHostNameType.Dns && !host[(host.LastIndexOf('.') + 1)..].All(char.IsAsciiDigit));

    private static bool IsPort(int port) => port is > IPEndPoint.MinPort and <= IPEndPoint.MaxPort;

    /// <summary>Where none is, one is made.</summary>
    private static bool IsKey(string key) => key.Length == 0 || (key.Length == KeyDigits && key.All(char.IsAsciiHexDigit));

    /// <summary>Numbers are the same when a setting can't tell them apart.</summary>
    private static bool IsSame(object? one, object? other) =>
        one is long or double && other is long or double ? Convert.ToSingle(one) == Convert.ToSingle(other) : Equals(one, other);
}
