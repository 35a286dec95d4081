using System.Diagnostics;
using System.IO;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Threading;
using SkiaSharp;

namespace RuneClash.Tests;

/// <summary>Runs the game in its own process.</summary>
internal sealed class Game : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    /// <summary>
    /// Folder for the data of the game and of a home server of its own. This server marks all tutorials as done for new players.
    /// </summary>
    private static readonly Lazy<string> Players = new(static () =>
    {
        string folder = OwnFolder.Make("players");
        string house = Path.Combine(folder, "RuneClash-home");
        HomeSettings settings = HomeSettings.Load(house);
        OwnPorts.Take(settings);
        settings.lessons = false;
        File.WriteAllText(Path.Combine(house, HomeSettings.FileName), K.Logic.JsonFields.ToJson(settings));
        DrawLittle(Path.Combine(folder, "RuneClash"));
        return folder;
    });

    private readonly Process process;
    private readonly List<string> lines = [];

    /// <param name="display">null runs the game as on a machine without a screen.</param>
    public Game(string? display, params string[] words)
        : this(display, null, words) { }

    /// <param name="house">Folder with the server's settings and accounts. null uses the one that all tests of this process share.</param>
    /// <param name="folder">Folder of the game's program. null uses the output folder of the tests, which also contains the game.</param>
    internal Game(string? display, DirectoryInfo? house, string[] words, string? folder = null)
    {
        ProcessStartInfo start = new("dotnet", [Path.Combine(folder ?? AppContext.BaseDirectory, "RuneClash.Client.dll"), .. words])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment.Remove("WAYLAND_DISPLAY");
        start.Environment.Remove("DISPLAY");
        // don't use the settings and accounts of the person who runs the tests
        start.Environment["XDG_DATA_HOME"] = Players.Value;
        start.Environment.Remove("RUNECLASH_HOME");
        if (house != null)
        {
            // a relative path must work as well as an absolute one
            start.WorkingDirectory = house.Parent!.FullName;
            start.Environment["RUNECLASH_HOME"] = house.Name;
        }
        start.Environment["LC_ALL"] = "C.UTF-8";
        // reading `PackedContent` makes sure that the content is packed, and the variable tells the game so
        Assert.NotEmpty(ScreenTest.PackedContent);
        start.Environment["RUNECLASH_PACKED"] = "1";
        if (display != null)
            start.Environment["DISPLAY"] = display;
        process = Process.Start(start)!;
        DataReceivedEventHandler hear = (_, said) =>
        {
            if (said.Data == null)
                return;
            lock (lines)
            {
                lines.Add(said.Data);
                Monitor.PulseAll(lines);
            }
        };
        process.OutputDataReceived += hear;
        process.ErrorDataReceived += hear;
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
    }

    /// <summary>
    /// Makes a data folder for the option "--data". The game is then signed in as this player, who has agreed to the terms.
    /// </summary>
    public static string SettingsOf(string player)
    {
        string folder = OwnFolder.Make("seat");
        File.WriteAllText(
            Path.Combine(folder, "platform.json"),
            new JsonObject { ["PlayerId"] = player, ["HasAgreed"] = true }.ToJsonString()
        );
        DrawLittle(folder);
        return folder;
    }

    /// <summary>
    /// Sets low quality and frame rate, because in tests the processor draws the game. Does nothing if the screenshots of an
    /// <see cref="Album"/> are saved.
    /// </summary>
    /// <param name="data">Folder of the game's settings.</param>
    public static void DrawLittle(string data)
    {
        if (Album.IsWanted)
            return;
        Directory.CreateDirectory(data);
        // the keys of these settings end with the folder
        Dictionary<string, int> settings = new()
        {
            ["_option_quality" + data] = (int)enumQuality.Low,
            ["_option_framerate" + data] = (int)enumQuality.Low,
        };
        File.WriteAllText(Path.Combine(data, "settings.json"), JsonSerializer.Serialize(new { Whole = settings }));
    }

    /// <summary>Runs the game until it has saved a screenshot.</summary>
    public static SKBitmap Shoot(VirtualDisplay display, params string[] words)
    {
        string file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName() + ".png");
        try
        {
            using Game game = new(display.Name, [.. words, "--shot", file]);
            (int code, string? said) = game.WaitForEnd();
            Assert.True(code == 0 && File.Exists(file), $"ended with {code} and no picture: {said}");
            return SKBitmap.Decode(file);
        }
        finally
        {
            File.Delete(file);
        }
    }

    /// <summary>Asks the game to end, as the system does when the user logs out. `Dispose` kills it instead.</summary>
    public void Terminate()
    {
        using Process kill = Process.Start("kill", ["-TERM", $"{process.Id}"]);
        kill.WaitForExit();
    }

    public (int Code, string Said) WaitForEnd()
    {
        Assert.True(process.WaitForExit(Patience), "the game does not end: " + Said());
        process.WaitForExit();
        return (process.ExitCode, Said());
    }

    /// <summary>Waits until the game has written a line with this text.</summary>
    public string WaitFor(string text)
    {
        Stopwatch watch = Stopwatch.StartNew();
        lock (lines)
        {
            while (true)
            {
                if (lines.Find(l => l.Contains(text, StringComparison.Ordinal)) is { } line)
                    return line;
                if (watch.Elapsed > Patience || process.HasExited || !Monitor.Wait(lines, Patience))
                    Assert.Fail($"the game never said '{text}' but: {string.Join('\n', lines)}");
            }
        }
    }

    /// <summary>Checks that the game has written no errors so far.</summary>
    public void CheckSaid() =>
        Assert.DoesNotContain(
            Said().Split('\n'),
            static line => line.StartsWith("Error", StringComparison.Ordinal) || line.StartsWith("Exception", StringComparison.Ordinal)
        );

    public string Said()
    {
        lock (lines)
            return string.Join('\n', lines);
    }

    public void Dispose()
    {
        if (!process.HasExited)
            process.Kill();
        process.WaitForExit();
        process.Dispose();
    }
}
