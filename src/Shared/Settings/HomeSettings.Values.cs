using System.Net;

namespace RuneClash.Shared;

// Checks the values in the settings file.
public sealed partial class HomeSettings
{
    private const int KeyDigits = 32;

    private bool HasKeys => envelopeKey.Length == KeyDigits && bundlePassword.Length == KeyDigits;

    /// <exception cref="WrongSetting">A value can't be used or has the wrong type, or a name is misspelt.</exception>
    private void Check(string text, string file)
    {
        OrderedDictionary<string, object?> written = JsonTree.ParseObject(text)!;
        OrderedDictionary<string, object?> taken = JsonTree.ParseObject(JsonFields.ToJson(this))!;
        // An unknown name is an error only if it is similar to that of a missing setting. Others may be settings of a newer version.
        string[] missing = [.. taken.Keys.Except(written.Keys)];
        if (written.Keys.Except(taken.Keys).FirstOrDefault(name => Nearest.Hint(name, missing).Length > 0) is { } slip)
            throw new WrongSetting($"\"{slip}\"", file);
        foreach ((string name, object? own) in taken)
        {
            object? value = written.GetValueOrDefault(name) ?? own;
            if (IsSame(value, own) && IsUsable(name))
                continue;
            bool isSecret = name is nameof(envelopeKey) or nameof(bundlePassword);
            throw new WrongSetting(isSecret ? $"\"{name}\"" : $"\"{name}\": {JsonTree.Write(value)}", file);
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
            // becomes part of URLs
            nameof(buildTarget) => buildTarget.Length > 0
                && buildTarget.All(static sign => char.IsAsciiLetterOrDigit(sign) || sign is '-' or '_'),
            nameof(opponentWait) => float.IsFinite(opponentWait) && opponentWait >= 0,
            // in JSON, "C:\new" contains a line break
            nameof(accounts) => !accounts.Any(char.IsControl),
            _ => true,
        };

    /// <summary>
    /// Returns false for names such as 192.168.1.300, because they are IP addresses with a typing error. With a host name, the server would
    /// listen on all addresses.
    /// </summary>
    private static bool IsHost(string host) =>
        IPAddress.TryParse(host, out _)
        || (Uri.CheckHostName(host) == UriHostNameType.Dns && !host[(host.LastIndexOf('.') + 1)..].All(char.IsAsciiDigit));

    private static bool IsPort(int port) => port is > IPEndPoint.MinPort and <= IPEndPoint.MaxPort;

    /// <summary>An empty key is valid, because a new one is then created.</summary>
    private static bool IsKey(string key) => key.Length == 0 || (key.Length == KeyDigits && key.All(char.IsAsciiHexDigit));

    /// <summary>Compares numbers as float, because <see cref="opponentWait"/> has no higher precision.</summary>
    private static bool IsSame(object? one, object? other) =>
        one is long or double && other is long or double ? Convert.ToSingle(one) == Convert.ToSingle(other) : Equals(one, other);
}
