using System.Runtime.InteropServices;

namespace RuneClash.Shared;

/// <summary>
/// Checks for libraries that a Linux system has to provide. Desktop systems have them. On a minimal system the runtime would end the
/// program with a stack trace instead of a clear message.
/// </summary>
public static class SystemParts
{
    /// <summary>Range of versions of the ICU library to look for.</summary>
    private const int OldestCultures = 50;
    private const int NewestCultures = 100;

    /// <summary>Call this before anything else.</summary>
    /// <param name="more">Further libraries that the program needs, and the packages that contain them.</param>
    /// <returns>A message that names what is missing and how to install it; null when nothing necessary is missing.</returns>
    public static string? Miss(params ReadOnlySpan<(string File, string Package)> more)
    {
        if (!OperatingSystem.IsLinux())
            return null;
        // If there is no ICU library, the program runs without it. Texts are then sorted, compared and formatted without the rules of any
        // language. The second variable lets the program still create the `CultureInfo` of a language. A server that this program starts
        // gets the same variables.
        IEnumerable<int> versions = Enumerable.Range(OldestCultures, NewestCultures - OldestCultures + 1).Reverse();
        if (!versions.Any(static version => Has($"libicuuc.so.{version}")))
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
        if (missing.Count == 0)
            return null;
        string files = string.Join(", ", missing.Select(static part => part.File));
        string packages = string.Join(' ', missing.Select(static part => part.Package));
        return $"This system lacks {files}. To install it on Debian or Ubuntu: sudo apt-get install {packages}";
    }

    private static bool Has(string file) => NativeLibrary.TryLoad(file, out _);
}
