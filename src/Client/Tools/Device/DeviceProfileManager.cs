/*
 * Picks one device profile from loaded text and answers queries for its values. LoadFromText must
 * run before SelectProfile, which tries the model, then the full chip name, then the class from
 * GetAndroidProfileName. The chosen profile is a merged copy, so text loaded later has no effect
 * until the next selection. Without a match, GetVariable returns the caller's default.
 */
using System.Globalization;
using RuneClash.App;

namespace Orvick;

/// <summary>Selects the settings for this device by its model, its graphics chip, or the class of that chip.</summary>
public sealed class DeviceProfileManager
{
    private readonly DeviceProfileFile deviceProfileFile = new();
    private DeviceProfile? selectedProfile;

    public static string GetProfileFileName() => "DeviceProfileAndroid";

    public void LoadFromText(string text) => deviceProfileFile.LoadFromText(text);

    /// <param name="shaderLevel">45 for the newest class of chips, 35 for the one before.</param>
    public void SelectProfile(string model, string chip, int shaderLevel) =>
        selectedProfile =
            deviceProfileFile.Select(model)
            ?? deviceProfileFile.Select(chip)
            ?? deviceProfileFile.Select(GetAndroidProfileName(chip, shaderLevel));

    public float GetVariable(string key, float defaultValue) =>
        selectedProfile?.Variables.GetValueOrDefault(key, defaultValue) ?? defaultValue;

    public string GetSelectedProfileName() => selectedProfile?.Name ?? "Unselected";

    public string GetInfo() =>
        selectedProfile is not { } profile
            ? "no selected profile."
            : $"name: {profile.Name}\nbase: {profile.Base}\n"
                + string.Concat(
                    profile.Variables.Select(static pair => string.Create(CultureInfo.InvariantCulture, $"\t{pair.Key}: {pair.Value}\n"))
                );

    /// <summary>The class of a graphics chip, such as "adreno 6xx".</summary>
    public static string GetAndroidProfileName(string chip, int shaderLevel)
    {
        string name = chip.ToLowerInvariant();
        string level = shaderLevel switch
        {
            >= 45 => "es31",
            >= 35 => "es30",
            _ => "es20",
        };
        // "Adreno (TM) 640" leaves "640" and gives "adreno 6xx". If the name ends in "(TM)",
        // nothing is left and the shader level decides, as in "adreno es31".
        if (name.Contains("adreno", StringComparison.Ordinal))
            return AdrenoClass(LastOf(name, ' ').Replace("(tm)", "", StringComparison.Ordinal), name) ?? "adreno " + level;
        if (name.Contains("mali", StringComparison.Ordinal))
            return MaliClass(LastOf(name, '-')) ?? "mali-" + level;
        if (name.Contains("nvidia", StringComparison.Ordinal))
            return LastOf(name, ' ') is "2" or "3" or "4" or "k1" or "x1" or "x2" or "xavier"
                ? "tegra " + LastOf(name, ' ')
                : "tegra " + level;
        if (name.Contains("intel", StringComparison.Ordinal))
            return "intelhd_" + level;
        return (name.Contains("powervr", StringComparison.Ordinal) ? "powervr_" : "android_") + level;
    }

    private static string LastOf(string text, char separator) => text[(text.LastIndexOf(separator) + 1)..];

    private static string? AdrenoClass(string version, string chip)
    {
        if (version == "")
            return null;
        // A failed parse leaves the number at 0, so the method returns null below and the caller
        // falls back to the shader level.
        if (!int.TryParse(version, CultureInfo.InvariantCulture, out int number))
            Debug.LogWarning($"[DeviceProfileManager] Adreno Version Parsing Error : {chip}");
        // The cap puts 900 and above into "adreno 8xx".
        return number < 100 ? null : $"adreno {Math.Min(number / 100, 8)}xx";
    }

    private static string? MaliClass(string part)
    {
        // This comes before the parsing, where the "400 mp" of "Mali-400 MP" would fail.
        if (part.EndsWith("mp", StringComparison.Ordinal))
            return "mali-4xx";
        bool isNamed = part.StartsWith('t') || part.StartsWith('g');
        // An empty part fails here too, so part[0] exists below. Text after the number, as in "g78
        // mc14", also gives null, and the shader level decides.
        if (!int.TryParse(isNamed ? part[1..] : part, CultureInfo.InvariantCulture, out int number))
            return null;
        // For example, t880 becomes "mali-t8xx", g52 "mali-g5x" and g31 "mali-g3x".
        return part[0] switch
        {
            't' => $"mali-t{Math.Clamp(number / 100, 6, 8)}xx",
            'g' => number >= 70 ? "mali-g7x"
            : number < 50 ? "mali-g3x"
            : "mali-g5x",
            _ => $"mali-{Math.Clamp(number / 100, 1, 3)}xx",
        };
    }
}
