using System.Diagnostics.CodeAnalysis;

namespace VelmoraS.Internal;

public static class Utils
{
    private const string Mask = "***";

    /// <summary>Their values stay out of every log.</summary>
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
        // the home server knows a player by his id alone
        "playerId",
        "platformId",
    };

    /// <summary>None for none.</summary>
    [return: NotNullIfNotNull(nameof(obj))]
    public static string? ToJson(object? obj) => obj == null ? null : JsonTree.Write(obj);

    /// <summary>The text of an answer as a log may show it.</summary>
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
            // JSON within a text
            case string text when text.StartsWith('{') || text.StartsWith('['):
                return WithoutSecrets(text);
            default:
                return value;
        }
    }
}
