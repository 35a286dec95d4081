using System.IO;

namespace RuneClash.Tests;

/// <summary>
/// Makes temporary folders. Tests run in several processes at once, so each one gets folders of its own, which are deleted when it ends.
/// </summary>
internal static class OwnFolder
{
    public static string Make(string name)
    {
        string folder = Directory.CreateTempSubdirectory($"RuneClash-{name}-").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Delete(folder);
        return folder;
    }

    /// <summary>Ignores files that can't be deleted, because a server that is about to end may still write there.</summary>
    public static void Delete(string folder)
    {
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (IOException) { }
    }
}
