using System.IO;

namespace RuneClash.Tests;

/// <summary>Tests run in processes side by side. What one keeps, no other finds, and it goes with the process.</summary>
internal static class OwnFolder
{
    public static string Make(string name)
    {
        string folder = Directory.CreateTempSubdirectory($"RuneClash-{name}-").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Delete(folder);
        return folder;
    }

    /// <summary>A server that is about to end may still write there.</summary>
    public static void Delete(string folder)
    {
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (IOException) { }
    }
}
