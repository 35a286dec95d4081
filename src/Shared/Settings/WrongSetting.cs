using System.IO;

namespace RuneClash.Shared;

/// <summary>Somebody has written a value that nothing can be done with. In its place the usual one would surprise him.</summary>
/// <param name="entry">As it stands in the file.</param>
public sealed class WrongSetting(string entry, string file) : IOException($"{entry} can't be used. Correct it in {file}.")
{
    public string Entry => entry;
}
