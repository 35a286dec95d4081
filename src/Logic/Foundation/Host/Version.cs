/*
 * Reads the version from the metadata of the assembly that contains this class.
 */
namespace K.Logic;

public static class Version
{
    public static string GetVersion() => typeof(Version).Assembly.GetName().Version?.ToString() ?? "";
}
