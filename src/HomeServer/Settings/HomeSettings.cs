using System;
using System.IO;
using System.Security.Cryptography;
using K.Logic;

namespace RuneClash.HomeServer;

/// <summary>
/// Where the server listens and the keys that it shares with the clients of this machine. The file is made with keys of its own at the
/// first start; clients read the same one.
/// </summary>
public sealed class HomeSettings
{
    public const string FileName = "home-server.json";

    /// <summary>Only this machine can reach the server unless this says otherwise.</summary>
    public string host = "127.0.0.1";

    public int httpPort = 47100;
    public int tcpPort = 47101;

    /// <summary>16 bytes as hexadecimal digits.</summary>
    public string envelopeKey = "";

    public string bundlePassword = "";
    public string buildTarget = "home";

    /// <summary>Seconds after which a player without a partner meets the computer.</summary>
    public float opponentWait = 8;

    /// <summary>Where accounts are kept; none = beside this file.</summary>
    public string accounts = "";

    /// <summary>The folder that all copies of the game on this machine share.</summary>
    public static string UsualFolder => Environment.GetEnvironmentVariable("RUNECLASH_HOME") ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "RuneClash-home");

    public static HomeSettings Load(string folder)
    {
        string file = Path.Combine(folder, FileName);
        HomeSettings settings = (File.Exists(file) ? JsonFields.FromJson<HomeSettings>(File.ReadAllText(file)) : null) ?? new();
        if (settings.envelopeKey.Length == 32 && settings.bundlePassword.Length == 32)
            return settings;

        settings.envelopeKey = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        settings.bundlePassword = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        Directory.CreateDirectory(folder);
        // whoever finds the file finds it whole, and only its owner reads the keys
        string part = $"{file}.{Environment.ProcessId}";
        FileStreamOptions options = new() { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (StreamWriter writer = new(part, options))
            writer.Write(JsonFields.ToJson(settings));
        try
        {
            File.Move(part, file, overwrite: false);
            return settings;
        }
        catch (IOException) when (File.Exists(file))
        {
            // another copy was first, unless what stood there was damaged
            if (JsonFields.FromJson<HomeSettings>(File.ReadAllText(file)) is { envelopeKey.Length: 32, bundlePassword.Length: 32 } first)
            {
                File.Delete(part);
                return first;
            }
            File.Move(part, file, overwrite: true);
            return settings;
        }
    }
}
