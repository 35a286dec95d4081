using System.Runtime.InteropServices;

namespace RuneClash.Shared;

/// <summary>What a Linux system has to bring. Desktops do; on a bare one the runtime would end the program with a trace instead of a word.</summary>
public static class SystemParts
{
    /// <summary>The runtime takes any of these versions.</summary>
    private const int OldestCultures = 50;
    private const int NewestCultures = 100;

    /// <summary>Called before anything else.</summary>
    /// <param name="more">Needed besides the runtime's own: files, and the packages that bring them.</param>
    /// <returns>What is missing and how to get it, in one sentence; none when all is there.</returns>
    public static string? Miss(params ReadOnlySpan<(string File, string Package)> more)
    {
        if (!OperatingSystem.IsLinux())
            return null;
        // without the tables of cultures only names in other alphabets are sorted by their signs. The server is started with the same settings
        if (
            !Enumerable
                .Range(OldestCultures, NewestCultures - OldestCultures)
                .Reverse()
                .Any(static version => Has($"libicuuc.so.{version}"))
        )
        {
            Environment.SetEnvironmentVariable("DOTNET_SYSTEM_GLOBALIZATION_INVARIANT", "1");
            Environment.SetEnvironmentVariable("DOTNET_SYSTEM_GLOBALIZATION_PREDEFINED_CULTURES_ONLY", "0");
        }
        List<(string File, string Package)> missing = [];
        if (!Has("libssl.so.3") && !Has("libssl.so.1.1"))
            missing.Add(("libssl.so.3", "libssl3"));
        foreach ((string File, string Package) part in more)
        {
            if (!Has(part.File))
                missing.Add(part);
        }
        return missing.Count == 0
            ? null
            : $"This system lacks {string.Join(", ", missing.Select(static part => part.File))}. On Debian and Ubuntu this brings what is missing: sudo apt-get install {string.Join(' ', missing.Select(static part => part.Package))}";
    }

    private static bool Has(string file) => NativeLibrary.TryLoad(file, out _);
}
