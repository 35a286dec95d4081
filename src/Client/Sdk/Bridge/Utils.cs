using System.Diagnostics.CodeAnalysis;

namespace VelmoraS.Internal;

/// <summary>Writes JSON, and hides secrets in texts for the log.</summary>
public static class Utils
{
    private const string Mask = "***";

    /// <summary>Keys whose values must not appear in a log.</summary>
    private static readonly HashSet<string> SecretKeys = new(StringComparer.OrdinalIgnoreCase)
    {
        "otp",
        "secretKey",
        "aesInitialVector",
        "purchaseData",
        "signature",
        "receiptData",
        "token",
        "accessToken",
        "gameToken",
        "userKey",
        "vlDeviceKey",
        "applicationKey",
        "strMac",
        "elements",
        "password",
        "resultData",
        // the server finds the player's account by these ids
        "playerId",
        "platformId",
    };

    /// <summary>Returns null for null.</summary>
    [return: NotNullIfNotNull(nameof(obj))]
    public static string? ToJson(object? obj) => obj == null ? null : JsonTree.Write(obj);

    /// <summary>Replaces the secrets in the text of an answer, so that it can be logged.</summary>
    public static string WithoutSecrets(string json) => JsonTree.Parse(json) is { } tree ? JsonTree.Write(Masked(tree)) : Mask;

    private static object? Masked(object? value)
    {
        switch (value)
        {
            case IDictionary<string, object?> members:
                foreach (string key in new List<string>(members.Keys))
                    members[key] = SecretKeys.Contains(key) ? Mask : Masked(members[key]);
                return members;
            case IList<object?> list:
                for (int i = 0; i < list.Count; i++)
                    list[i] = Masked(list[i]);
                return list;
            // a text that contains JSON
            case string text when text.StartsWith('{') || text.StartsWith('['):
                return WithoutSecrets(text);
            default:
                return value;
        }
    }
}
