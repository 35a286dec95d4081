using System.IO;
using System.Security.Cryptography;
using System.Text;

namespace RuneClash.Net;

/// <summary>Names the data by which battles run: with others, a recorded battle would be another one. Pictures and sounds don't count.</summary>
public static class ContentVersion
{
    private const string Data = "logics";

    /// <summary>Of 0.1.0 and 1.0.0: only the shop's order and notices differ. Another change of the tables ends that by itself.</summary>
    private static readonly string[] Alike = ["bce9934e", "51126a0c"];

    /// <returns>Whether a battle that was recorded with some data is the same with others.</returns>
    public static bool TellsSame(string recorded, string now) => recorded.Equals(now, StringComparison.OrdinalIgnoreCase) || (Alike.Contains(recorded) && Alike.Contains(now));

    /// <param name="content">The packed content.</param>
    public static string Of(string content)
    {
        string folder = Path.Combine(content, Data);
        if (!Directory.Exists(folder))
            return "";
        using IncrementalHash digest = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach ((string name, string file) in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Select(file => (Path.GetRelativePath(folder, file).Replace('\\', '/'), file)).OrderBy(static file => file.Item1, StringComparer.Ordinal))
        {
            digest.AppendData(Encoding.UTF8.GetBytes(name));
            digest.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexStringLower(digest.GetHashAndReset())[..8];
    }
}
