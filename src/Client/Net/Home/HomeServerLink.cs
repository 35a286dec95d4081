using System.Diagnostics;
using System.IO;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Threading;
using System.Threading.Tasks;
using Debug = RuneClash.App.Debug;

namespace RuneClash.Net;

/// <summary>
/// Finds the server of this machine or starts it, away from the frame. The line that is kept open tells it that somebody still plays;
/// it ends with the last one.
/// </summary>
internal sealed class HomeServerLink : IDisposable
{
    private const int Patience = 25_000;
    private const int PatienceWithOthers = 2_000;
    private const int AskEvery = 50;

    private readonly string folder;
    private HomeSettings settings;
    private Task<bool>? search;
    private TcpClient? company;
    private Process? server;

    /// <summary>Who answered last; none = nobody.</summary>
    private bool? isOwn;

    /// <summary>None when somebody else started it.</summary>
    internal Process? Server => server;

    /// <summary>Why the last server that was started could not serve, in the player's words; none = nobody knows.</summary>
    internal string Trouble => trouble.Text.Length == 0 ? "" : StringTable.GetFormat(trouble.Text, trouble.Words);

    /// <summary>The search begins before texts are read.</summary>
    private (string Text, object[] Words) trouble = ("", []);

    /// <param name="folder">Where client and server read their common settings.</param>
    public HomeServerLink(string folder)
    {
        this.folder = folder;
        try
        {
            settings = HomeSettings.Load(folder);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            // the player hears of it as soon as he looks for the server
            settings = new();
        }
    }

    /// <summary>Below it lies what the content server has for this build.</summary>
    public string ContentAddress => settings.Site + "/lumenk";

    public string BuildTarget => settings.buildTarget;

    public string BundlePassword => settings.bundlePassword;

    public string ApiAddress => settings.Site + "/api";

    /// <summary>Called again, it looks whether the server still stands and brings back one that fell.</summary>
    /// <returns>false: there is none and none can be started; the log says why.</returns>
    public Task<bool> Open() => search is { IsCompleted: false } ? search : search = Task.Run(Find);

    public void Dispose()
    {
        company?.Dispose();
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
        // the server may have written something new about itself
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
            Debug.LogErrorFormat("The home server is missing: {0}", program);
            return false;
        }
        // of copies that start together one brings the server, and the others wait for it
        using FileStream? turn = DataFolder.Take(Path.Combine(folder, "starting"));
        if (turn != null && TryJoin())
            return true;
        server?.Dispose();
        server = turn == null ? null : Start(program);
        bool isSecond = false;
        for (long end = Environment.TickCount64 + Patience; Environment.TickCount64 < end; Thread.Sleep(AskEvery))
        {
            settings = HomeSettings.Load(folder);
            if (TryJoin())
                return true;
            if (server is not { HasExited: true })
                continue;
            trouble = (TextOf((AccountsTrouble)server.ExitCode), [settings.AccountsFile(folder), file]);
            if (trouble.Text.Length > 0 && (isSecond || server.ExitCode != (int)AccountsTrouble.Held))
                return false;
            // somebody was faster at its ports: another's server, and the next one goes elsewhere, or one started by hand, and that answers soon
            if (isSecond)
                end = Math.Min(end, Environment.TickCount64 + PatienceWithOthers);
            else
                (server, isSecond, end) = (Start(program), true, Environment.TickCount64 + Patience);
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
        // players have no .NET: for them the server is a program of its own
        string alone = Path.Combine(
            Path.GetDirectoryName(program)!,
            Path.GetFileNameWithoutExtension(program) + (OperatingSystem.IsWindows() ? ".exe" : "")
        );
        bool isAlone = PackedContent.Checkout == null && File.Exists(alone);
        // it outlives this client and must not hold the client's own output open
        Process? started = Process.Start(
            new ProcessStartInfo(isAlone ? alone : "dotnet", isAlone ? [folder, "--with-clients"] : [program, folder, "--with-clients"])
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
        // unread, it would fill up and stop the server
        started?.BeginErrorReadLine();
        started?.BeginOutputReadLine();
        return started;
    }

    private bool TryJoin()
    {
        // both of its ports must answer: while it starts, one does before the other
        isOwn = settings.IsOwnServer();
        if (isOwn != true)
            return false;
        SealedLine.Expected = settings.IsSealed ? settings.fingerprint : "";
        TcpClient? line = null;
        try
        {
            line = settings.Connect(settings.tcpPort);
            // a line on which nobody says a word is closed; after this one word it may stay
            settings
                .Open(line)
                .Write(K.AESCipher.Pack(0, (int)K.NetworkPackets.CmdNo.pingCheck, "{}"u8.ToArray(), null, isBigEndianHeader: false)!);
            company?.Dispose();
            company = line;
            return true;
        }
        catch (Exception e) when (e is SocketException or IOException or AuthenticationException)
        {
            line?.Dispose();
            return false;
        }
    }
}
