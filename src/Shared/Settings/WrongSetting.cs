using System.IO;

namespace RuneClash.Shared;

/// <summary>An entry in the settings file can't be used. Using the default instead would surprise the player.</summary>
/// <param name="entry">The name, usually with the value, as in the file.</param>
public sealed class WrongSetting(string entry, string file) : IOException($"{entry} can't be used. Correct it in {file}.")
{
    public string Entry => entry;
}
