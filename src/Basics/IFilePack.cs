namespace RuneClash.Basics;

/// <summary>Several content files in one large file.</summary>
public interface IFilePack
{
    /// <summary>Paths of the files within the packed content, with extension.</summary>
    IEnumerable<string> Names { get; }

    /// <summary>Returns null when there is no such file.</summary>
    byte[]? Read(string name);
}
