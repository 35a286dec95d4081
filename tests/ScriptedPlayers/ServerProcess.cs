using System.Diagnostics;
using System.IO;
using System.Threading.Tasks;
using K.Logic;

namespace RuneClash.HomeServer.Scripted;

/// <summary>A server in a process of its own, which can be killed at any moment and started again.</summary>
internal sealed class ServerProcess : IDisposable
{
    private readonly string folder;
    private readonly int speed;

    /// <param name="folder">Folder of the server's settings and accounts. It is kept when the server ends.</param>
    /// <param name="speed">How many times as fast battles run.</param>
    /// <param name="host">Address on which it listens; null = the one in its settings.</param>
    public ServerProcess(string folder, int speed = 1, string? host = null)
    {
        (this.folder, this.speed) = (folder, speed);
        Settings = HomeSettings.Load(folder);
        OwnPorts.Take(Settings);
        Settings.host = host ?? Settings.host;
        Write(Settings, folder);
        K.AESCipher.SetPromisedPassword(Convert.FromHexString(Settings.envelopeKey));
    }

    public HomeSettings Settings { get; }

    public Process? Process { get; private set; }

    /// <summary>The server ends with its last client, like one that a game has started.</summary>
    public bool EndsWithClients { get; init; }

    public ServerDoor Door => ServerDoor.To(Settings);

    /// <summary>
    /// Writes the settings of a server. They contain the `envelopeKey` of `keys`, because the process with the simulated players can use
    /// only one such key. Players of this server get an AI player as their opponent without waiting.
    /// </summary>
    public static void Share(HomeSettings keys, string folder)
    {
        HomeSettings settings = HomeSettings.Load(folder);
        (settings.envelopeKey, settings.opponentWait) = (keys.envelopeKey, 0);
        Write(settings, folder);
    }

    /// <param name="wrong">Seconds by which the server's calendar is ahead; negative = behind.</param>
    /// <returns>false when the server ended before it was ready.</returns>
    public bool Start(Action<Process>? begun = null, int wrong = 0)
    {
        Process?.Dispose();
        Process = System.Diagnostics.Process.Start(
            new ProcessStartInfo(
                "dotnet",
                [
                    Path.Combine(AppContext.BaseDirectory, "RuneClash.HomeServer.dll"),
                    folder,
                    $"--speed={speed}",
                    $"--clock={wrong}",
                    .. EndsWithClients ? ["--with-clients"] : Array.Empty<string>(),
                ]
            )
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            }
        )!;
        Process.ErrorDataReceived += (_, said) =>
            Traces += said.Data?.StartsWith("   at RuneClash.HomeServer.GameApi.Carry(String ", StringComparison.Ordinal) == true ? 1 : 0;
        // reads both outputs to their ends, because a full pipe would stop the server
        TaskCompletionSource<bool> serves = new();
        Process.OutputDataReceived += (_, said) => serves.TrySetResult(said.Data != null);
        Process.BeginErrorReadLine();
        Process.BeginOutputReadLine();
        begun?.Invoke(Process);
        bool isThere = serves.Task.GetAwaiter().GetResult();
        Settings.fingerprint = HomeSettings.Load(folder).fingerprint;
        return isThere;
    }

    /// <summary>Number of requests that ended with an unexpected exception.</summary>
    public int Traces { get; private set; }

    public bool IsAlive => Process is { HasExited: false };

    public TimeSpan ProcessorTime => Fresh().TotalProcessorTime;

    public double Megabytes => Fresh().WorkingSet64 / 1048576.0;

    public void Kill()
    {
        Process!.Kill();
        Process.WaitForExit();
    }

    public void Dispose()
    {
        if (IsAlive)
            Kill();
        Process?.Dispose();
    }

    private static void Write(HomeSettings settings, string folder) =>
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), JsonFields.ToJson(settings));

    private Process Fresh()
    {
        Process!.Refresh();
        return Process;
    }
}
