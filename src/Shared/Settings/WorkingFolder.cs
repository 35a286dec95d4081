using System.IO;

namespace RuneClash.Shared;

public static class WorkingFolder
{
    /// <summary>
    /// Moves to the program's own folder when the working folder was deleted, because the runtime can't resolve relative paths then.
    /// </summary>
    public static void Repair()
    {
        try
        {
            _ = Environment.CurrentDirectory;
        }
        catch (IOException)
        {
            Environment.CurrentDirectory = AppContext.BaseDirectory;
        }
    }
}
