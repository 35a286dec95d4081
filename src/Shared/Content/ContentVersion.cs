using System.IO;
using System.Security.Cryptography;
using System.Text;

namespace RuneClash.Shared;

/// <summary>
/// Calculates a version from all tables and the other files that battles use. Pictures and sounds don't change it. With different versions,
/// two computers could show different battles. So the server compares the versions of two players before they meet, and replays store the
/// version.
/// </summary>
public static class ContentVersion
{
    private const string Data = "logics";

    /// <param name="content">Folder of the packed content.</param>
    public static string Of(string content)
    {
        string folder = Path.Combine(content, Data);
        if (!Directory.Exists(folder))
            return "";
        using IncrementalHash digest = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        IEnumerable<(string Name, string File)> files = Directory
            .EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Select(file => (Name: Path.GetRelativePath(folder, file).Replace('\\', '/'), File: file))
            .OrderBy(static file => file.Name, StringComparer.Ordinal);
        foreach ((string name, string file) in files)
        {
            digest.AppendData(Encoding.UTF8.GetBytes(name));
            digest.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexStringLower(digest.GetHashAndReset())[..8];
    }
}
