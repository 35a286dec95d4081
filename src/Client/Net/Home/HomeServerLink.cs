using System.Diagnostics;
using System.IO;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Threading;
using System.Threading.Tasks;
using Debug = RuneClash.App.Debug;

namespace RuneClash.Net;

/// <summary>
/// Finds the home server, or starts it on this computer, on a background thread. It also keeps one connection to the server open, because a
/// server that a game has started ends some seconds after its last connection.
/// </summary>
internal sealed class HomeServerLink : IDisposable
{
    /// <summary>Milliseconds to wait for a server that was just started.</summary>
    private const int Patience = 25_000;

    /// <summary>
    /// Milliseconds to keep trying to connect if the second start of the server has failed, too, and the reason is not known.
    /// </summary>
    private const int PatienceWithOthers = 2_000;

    /// <summary>Milliseconds between two attempts to connect.</summary>
    private const int AskEvery = 50;

    private readonly string folder;
    private HomeSettings settings;
    private Task<bool>? search;
    private TcpClient? heldConnection;
    private Process? server;

    /// <summary>
    /// Result of the last test: true if the server of the settings answered, false if another program did or the certificate was wrong,
    /// null if there was no answer or the server's certificate is not known yet.
    /// </summary>
    private bool? isOwn;

    /// <summary>The process of the server. Null if this client has not started it.</summary>
    internal Process? Server => server;

    /// <summary>Message that tells the player why the server can't be used. Empty if the reason is not known.</summary>
    internal string Trouble => trouble.Text.Length == 0 ? "" : StringTable.GetFormat(trouble.Text, trouble.Words);

    /// <summary>Key and arguments of the message. It is formatted later, because the search begins before the texts are loaded.</summary>
    private (string Text, object[] Words) trouble = ("", []);

    /// <param name="folder">Folder with the common settings of client and server.</param>
    public HomeServerLink(string folder)
    {
        this.folder = folder;
        try
        {
            settings = HomeSettings.Load(folder);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            // Search reads the settings again, and its error reaches the player
            settings = new();
        }
    }

    /// <summary>Root address of the game content that the home server offers.</summary>
    public string ContentAddress => settings.Site + "/lumenk";

    public string BuildTarget => settings.buildTarget;

    public string BundlePassword => settings.bundlePassword;

    public string ApiAddress => settings.Site + "/api";

    /// <summary>
    /// Connects to the server. If it has to run on this computer but doesn't, starts it first. Each call does this again, unless an earlier
    /// call is still busy with it.
    /// </summary>
    /// <returns>False if the server can't be used. <see cref="Trouble"/> tells the player why, if the reason is known.</returns>
    public Task<bool> Open() => search is { IsCompleted: false } ? search : search = Task.Run(Find);

    public void Dispose()
    {
        heldConnection?.Dispose();
        server?.Dispose();
    }

    private bool Find()
    {
        try
        {
            return Search();
        }
        catch (InvalidDataException e)
        {
            trouble = ("HOME_SERVER_SETTINGS", [Path.Combine(folder, HomeSettings.FileName)]);
            Debug.LogError(e.Message);
            return false;
        }
        catch (WrongSetting e)
        {
            trouble = ("HOME_SERVER_VALUE", [e.Entry, Path.Combine(folder, HomeSettings.FileName)]);
            Debug.LogError(e.Message);
            return false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            trouble = (TextOf(AccountsTrouble.Closed), [folder]);
            Debug.LogErrorFormat("Accounts can't be kept in {0}: {1}", folder, e.Message);
            return false;
        }
    }

    private bool Search()
    {
        // the server may have changed its settings since the last time
        settings = HomeSettings.Load(folder);
        trouble = ("", []);
        K.AESCipher.SetPromisedPassword(Convert.FromHexString(settings.envelopeKey));
        string file = Path.Combine(folder, HomeSettings.FileName);
        if (TryJoin())
            return true;
        if (!settings.IsHere)
        {
            trouble = (
                settings.fingerprint.Length == 0 || isOwn == false ? "HOME_SERVER_UNKNOWN" : "HOME_SERVER_SILENT",
                [settings.host, file]
            );
            Debug.LogErrorFormat("The home server on {0} can't be used: {1}", settings.host, trouble.Text);
            return false;
        }
        string program = PackedContent.Checkout is { } root
            ? Path.Combine(root, "src", "HomeServer", "bin", "Release", "net10.0", "RuneClash.HomeServer.dll")
            : Path.Combine(AppContext.BaseDirectory, "RuneClash.HomeServer.dll");
        if (!File.Exists(program))
        {
            Debug.LogErrorFormat("The program of the home server is missing: {0}", program);
            return false;
        }
        // If several clients start at once, only the one that can open this file starts the server. The others wait for it.
        using FileStream? startLock = DataFolder.Take(Path.Combine(folder, "starting"));
        if (startLock != null && TryJoin())
            return true;
        server?.Dispose();
        server = startLock == null ? null : Start(program);
        bool isSecondStart = false;
        for (long end = Environment.TickCount64 + Patience; Environment.TickCount64 < end; Thread.Sleep(AskEvery))
        {
            settings = HomeSettings.Load(folder);
            if (TryJoin())
                return true;
            if (server is not { HasExited: true })
                continue;
            trouble = (TextOf((AccountsTrouble)server.ExitCode), [settings.AccountsFile(folder), file]);
            if (trouble.Text.Length > 0 && (isSecondStart || server.ExitCode != (int)AccountsTrouble.Held))
                return false;
            // The server may have ended because another server still used the accounts. Or its ports were used by another program, and it
            // has saved other ports in the settings. So start it once more. If the second one ends, too, try to connect only a little
            // longer.
            if (isSecondStart)
                end = Math.Min(end, Environment.TickCount64 + PatienceWithOthers);
            else
            {
                server = Start(program);
                isSecondStart = true;
                end = Environment.TickCount64 + Patience;
            }
        }
        Debug.LogError("The home server does not answer");
        return false;
    }

    private static string TextOf(AccountsTrouble trouble) =>
        trouble switch
        {
            AccountsTrouble.Held => "HOME_ACCOUNTS_HELD",
            AccountsTrouble.Damaged => "HOME_ACCOUNTS_DAMAGED",
            AccountsTrouble.Closed => "HOME_ACCOUNTS_CLOSED",
            AccountsTrouble.Missing => "HOME_ACCOUNTS_MISSING",
            AccountsTrouble.Newer => "HOME_ACCOUNTS_NEWER",
            _ => "",
        };

    private Process? Start(string program)
    {
        // An installed game contains the server as an executable of its own, because players have no .NET.
        string executable = Path.Combine(
            Path.GetDirectoryName(program)!,
            Path.GetFileNameWithoutExtension(program) + (OperatingSystem.IsWindows() ? ".exe" : "")
        );
        bool hasExecutable = PackedContent.Checkout == null && File.Exists(executable);
        string[] arguments = hasExecutable ? [folder, "--with-clients"] : [program, folder, "--with-clients"];
        // The server runs longer than this client, so it must not keep the client's output streams open.
        Process? started = Process.Start(
            new ProcessStartInfo(hasExecutable ? executable : "dotnet", arguments)
            {
                CreateNoWindow = true,
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
                WorkingDirectory = Path.GetDirectoryName(program),
            }
        );
        started?.ErrorDataReceived += static (_, said) =>
        {
            if (said.Data != null)
                Debug.LogErrorFormat("[home server] {0}", said.Data);
        };
        // read the output, because a full pipe would block the server
        started?.BeginErrorReadLine();
        started?.BeginOutputReadLine();
        return started;
    }

    private bool TryJoin()
    {
        // While the server starts, one of its two ports answers before the other. So both are tested.
        isOwn = settings.IsOwnServer();
        if (isOwn != true)
            return false;
        SealedLine.Expected = settings.IsSealed ? settings.fingerprint : "";
        TcpClient? line = null;
        try
        {
            line = settings.Connect(settings.tcpPort);
            // The server closes connections on which it receives nothing. After one packet it keeps them open.
            settings
                .Open(line)
                .Write(K.AESCipher.Pack(0, (int)K.NetworkPackets.CmdNo.pingCheck, "{}"u8.ToArray(), null, isBigEndianHeader: false)!);
            heldConnection?.Dispose();
            heldConnection = line;
            return true;
        }
        catch (Exception e) when (e is SocketException or IOException or AuthenticationException)
        {
            line?.Dispose();
            return false;
        }
    }
}
