using System.IO;

namespace RuneClash.ContentTool.Packing;

/// <summary>A reader sees the old file or the new one, never half of it, even when the tool is ended in the middle.</summary>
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
