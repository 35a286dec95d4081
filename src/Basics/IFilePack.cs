namespace RuneClash.Basics;

/// <summary>Files that lie together in one.</summary>
public interface IFilePack
{
    /// <summary>Paths from the root of the content, with extension.</summary>
    IEnumerable<string> Names { get; }

    /// <summary>None when there is no such file.</summary>
    byte[]? Read(string name);
}
