using System.IO;

namespace RuneClash.ContentTool.Packing;

/// <summary>
/// Writes files so that a reader sees either the old or the new file, but never half of one, even if the tool is stopped.
/// </summary>
public static class AtomicFile
{
    public static void Write(string path, Action<Stream> write)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        string draft = $"{path}.{Environment.ProcessId}.part";
        try
        {
            using (FileStream stream = File.Create(draft))
                write(stream);
            File.Move(draft, path, overwrite: true);
        }
        finally
        {
            File.Delete(draft);
        }
    }
}
