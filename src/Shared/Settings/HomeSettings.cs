using System.Globalization;
using System.IO;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.Shared;

/// <summary>
/// Where the server listens and the keys that it shares with the clients of this machine. The file is made with keys of its own at the
/// first start; clients read the same one. A copy of it opens nobody's account: other machines speak to the server on sealed lines.
/// </summary>
public sealed partial class HomeSettings
{
    public const string FileName = "home-server.json";

    /// <summary>Below those that systems give to outgoing connections: any of these could be in the way when the server starts.</summary>
    private const int FirstPort = 24100;
    private const int PairsOfPorts = 400;

    /// <summary>Milliseconds: a server that has just started thinks for a while.</summary>
    private const int LongestAnswer = 3000;

    /// <summary>Only this machine can reach the server unless this says otherwise.</summary>
    public string host = "127.0.0.1";

    public int httpPort = FirstPort;
    public int tcpPort = FirstPort + 1;

    /// <summary>16 bytes as hexadecimal digits.</summary>
    public string envelopeKey = "";

    /// <summary>By it clients know the server's certificate. The server writes it here before it serves others; a copy from before that opens nothing.</summary>
    public string fingerprint = "";

    public string bundlePassword = "";
    public string buildTarget = "home";

    /// <summary>Seconds after which a player without a partner meets the computer; an eighth of it is enough while nobody else is there.</summary>
    public float opponentWait = 8;

    /// <summary>New players begin with a battle that teaches. Not so in a house where everybody knows the game.</summary>
    public bool lessons = true;

    /// <summary>Where accounts are kept; none = beside this file.</summary>
    public string accounts = "";

    /// <summary>No server has kept accounts by these settings yet: the folder named for them may still have to be made.</summary>
    public bool isNew;

    /// <summary>Why nobody can play now, in English; none = everybody can. Those who play already are left alone.</summary>
    public string closed = "";

    /// <summary>Where the server answers, when its name also leads elsewhere.</summary>
    private IPAddress? way;

    /// <summary>Only a server with these keys has something there.</summary>
    public string Mark => "/" + Convert.ToHexStringLower(SHA256.HashData(Convert.FromHexString(envelopeKey)));

    /// <summary>Others can reach the server, or it is on another machine.</summary>
    public bool IsSealed => !IPAddress.IsLoopback(Own);

    /// <summary>Where the server listens. Names of machines mean whatever network they are in at the moment: there it listens everywhere.</summary>
    public IPAddress Own =>
        host == "localhost" ? IPAddress.Loopback
        : IPAddress.TryParse(host, out IPAddress? address) ? address
        : IPAddress.Any;

    /// <summary>Where clients find the server. Who listens everywhere is found here.</summary>
    public string Door =>
        way != null ? way.ToString()
        : host == IPAddress.Any.ToString() ? IPAddress.Loopback.ToString()
        : host == IPAddress.IPv6Any.ToString() ? IPAddress.IPv6Loopback.ToString()
        : host;

    /// <summary>Below it lies all that is fetched from the server.</summary>
    public string Site =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"{(IsSealed ? "https" : "http")}://{(Door.Contains(':') ? $"[{Door}]" : Door)}:{httpPort}"
        );

    /// <summary>The server belongs on this machine. Elsewhere there are copies of this file, and nothing is started for them.</summary>
    public bool IsHere
    {
        get
        {
            try
            {
                return Array.Exists(Dns.GetHostAddresses(Door), IsOwnAddress);
            }
            catch (Exception e) when (e is SocketException or ArgumentException)
            {
                return false;
            }
        }
    }

    private static ReadOnlySpan<byte> Yes => "HTTP/1.1 200"u8;

    /// <summary>The folder that all copies of the game on this machine share, so that a newer download or a renamed checkout finds its players.</summary>
    public static string UsualFolder =>
        Environment.GetEnvironmentVariable("RUNECLASH_HOME") is { Length: > 0 } wanted
            ? Path.GetFullPath(wanted)
            : FolderIn(
                Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify)
            );

    /// <summary>Each checkout once had a folder of its own. The one that was played in last becomes everybody's.</summary>
    public static string FolderIn(string data)
    {
        string usual = Path.Combine(data, "RuneClash-home");
        if (Directory.Exists(usual) || !Directory.Exists(data))
            return usual;
        string? former = Directory
            .GetFiles(
                data,
                "accounts.db",
                new EnumerationOptions
                {
                    RecurseSubdirectories = true,
                    MaxRecursionDepth = 1,
                    IgnoreInaccessible = true,
                }
            )
            .Where(static file => Path.GetFileName(Path.GetDirectoryName(file))!.StartsWith("RuneClash-home-", StringComparison.Ordinal))
            .MaxBy(File.GetLastWriteTimeUtc);
        if (former == null)
            return usual;
        former = Path.GetDirectoryName(former)!;
        try
        {
            // somebody plays there now: next time
            if (Load(former).IsOwnServer() == true)
                return former;
            Directory.Move(former, usual);
            return usual;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            return Directory.Exists(usual) ? usual : former;
        }
    }

    /// <param name="folder">The one with these settings.</param>
    public string AccountsFile(string folder) => Path.Combine(accounts.Length > 0 ? accounts : folder, "accounts.db");

    /// <exception cref="InvalidDataException">Somebody has edited the file and left a slip.</exception>
    /// <exception cref="WrongSetting">The file can be read, but not all that it says can be done.</exception>
    public static HomeSettings Load(string folder)
    {
        string file = Path.Combine(folder, FileName);
        string text = File.Exists(file) ? File.ReadAllText(file) : "";
        HomeSettings? known = JsonFields.FromJson<HomeSettings>(text);
        // in its place a new one would lead to other accounts and shut other machines out
        if (known == null && !string.IsNullOrWhiteSpace(text))
            throw new InvalidDataException($"{file} can't be read. Look for a quotation mark or a comma that is missing or too many.");
        known?.Check(text, file);
        HomeSettings settings = known ?? new();
        if (settings.HasKeys)
            return settings;

        if (!File.Exists(file))
            TakeFreePorts(settings);
        settings.isNew = true;
        settings.envelopeKey = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        settings.bundlePassword = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        Directory.CreateDirectory(folder);
        string part = WriteBeside(file, settings.Text);
        try
        {
            File.Move(part, file, overwrite: false);
            return settings;
        }
        catch (IOException) when (File.Exists(file))
        {
            // another copy was first, unless what stood there was damaged
            if (JsonFields.FromJson<HomeSettings>(File.ReadAllText(file)) is { HasKeys: true } first)
            {
                File.Delete(part);
                return first;
            }
            File.Move(part, file, overwrite: true);
            return settings;
        }
    }

    /// <summary>A server that is about to end still holds them. Where somebody else's stands, this one goes elsewhere for good.</summary>
    public async Task WaitForPorts(string folder, TimeSpan patience)
    {
        if (!MayListen(this))
            GoElsewhere(folder);
        for (
            DateTime end = DateTime.UtcNow + patience;
            DateTime.UtcNow < end && TakenPorts() is { } taken && (taken.Contains(httpPort) || taken.Contains(tcpPort));
            await Task.Delay(100)
        )
        {
            if (IsOwnServer() != false)
                continue;
            GoElsewhere(folder);
            return;
        }
    }

    public void GoElsewhere(string folder)
    {
        TakeFreePorts(this);
        string file = Path.Combine(folder, FileName);
        WritePrivately(file, Text);
    }

    /// <returns>None when nobody answers there, or when it can't be told yet: before the server has served others, no certificate is named.</returns>
    public bool? IsOwnServer()
    {
        if (IsSealed && fingerprint.Length == 0)
            return null;
        try
        {
            using TcpClient line = Connect(httpPort);
            using Stream talk = Open(line);
            talk.Write(Encoding.ASCII.GetBytes($"GET {Mark} HTTP/1.1\r\nHost: home\r\nConnection: close\r\n\r\n"));
            byte[] answer = new byte[Yes.Length];
            return talk.ReadAtLeast(answer, answer.Length, throwOnEndOfStream: false) < answer.Length
                ? null
                : answer.AsSpan().SequenceEqual(Yes);
        }
        catch (Exception e) when (e is SocketException or IOException)
        {
            return null;
        }
        catch (AuthenticationException)
        {
            return false;
        }
    }

    /// <summary>A machine that is switched off would keep who asks waiting for minutes.</summary>
    /// <exception cref="SocketException">Nobody is there.</exception>
    public TcpClient Connect(int port)
    {
        try
        {
            return Connect(Door, port);
        }
        catch (SocketException e) when (e.SocketErrorCode == SocketError.TimedOut && !IPAddress.TryParse(Door, out _))
        {
            // a name can lead to networks that this machine is not in, and nobody says there that it is the wrong one
            foreach (IPAddress other in Dns.GetHostAddresses(Door).Skip(1))
            {
                try
                {
                    TcpClient line = Connect(other.ToString(), port);
                    way = other;
                    return line;
                }
                catch (SocketException) { }
            }
            throw;
        }
    }

    private static TcpClient Connect(string door, int port)
    {
        TcpClient line = new() { ReceiveTimeout = LongestAnswer, SendTimeout = LongestAnswer };
        try
        {
            using CancellationTokenSource patience = new(LongestAnswer);
            line.ConnectAsync(door, port, patience.Token).AsTask().GetAwaiter().GetResult();
            return line;
        }
        catch (OperationCanceledException)
        {
            line.Dispose();
            throw new SocketException((int)SocketError.TimedOut);
        }
        catch
        {
            line.Dispose();
            throw;
        }
    }

    /// <summary>To the server, on one of its ports.</summary>
    /// <exception cref="AuthenticationException">Somebody else answers there.</exception>
    public Stream Open(TcpClient line)
    {
        if (!IsSealed)
            return line.GetStream();
        line.ReceiveTimeout = LongestAnswer;
        SslStream talk = new(line.GetStream());
        talk.AuthenticateAsClient(SealedLine.Trust(mark => mark == fingerprint));
        return talk;
    }

    /// <summary>Keeps in mind what the server has learned of itself, here and in the file.</summary>
    public void Learn(string folder, Action<HomeSettings> news)
    {
        news(this);
        HomeSettings kept = Load(folder);
        byte[] before = kept.Text;
        news(kept);
        if (!kept.Text.AsSpan().SequenceEqual(before))
            WritePrivately(Path.Combine(folder, FileName), kept.Text);
    }

    private byte[] Text => Encoding.UTF8.GetBytes(JsonFields.ToJson(this));

    /// <summary>Whoever finds the file later finds it whole, also after a power cut or on a full disk, and only its owner reads the keys.</summary>
    public static void WritePrivately(string file, byte[] content) => File.Move(WriteBeside(file, content), file, overwrite: true);

    private static string WriteBeside(string file, byte[] content)
    {
        string part = $"{file}.{Environment.ProcessId}";
        FileStreamOptions options = new() { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            using FileStream target = new(part, options);
            target.Write(content);
            target.Flush(flushToDisk: true);
        }
        catch (IOException)
        {
            File.Delete(part);
            throw;
        }
        return part;
    }

    /// <summary>Only a machine's own addresses can be listened on.</summary>
    private static bool IsOwnAddress(IPAddress address)
    {
        try
        {
            using Socket trial = new(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
            trial.Bind(new IPEndPoint(address, 0));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    private static HashSet<int> TakenPorts() =>
        [.. IPGlobalProperties.GetIPGlobalProperties().GetActiveTcpListeners().Select(static point => point.Port)];

    /// <summary>Another server of this machine may have the usual ones.</summary>
    private static void TakeFreePorts(HomeSettings settings)
    {
        HashSet<int> taken = TakenPorts();
        do settings.tcpPort = (settings.httpPort = FirstPort + (2 * RandomNumberGenerator.GetInt32(PairsOfPorts))) + 1;
        while (taken.Contains(settings.httpPort) || taken.Contains(settings.tcpPort) || !MayListen(settings));
    }

    /// <summary>Windows keeps whole ranges of ports for its virtual machines, other ones after each start, and nobody is seen listening there.</summary>
    private static bool MayListen(HomeSettings settings)
    {
        foreach (int port in (ReadOnlySpan<int>)[settings.httpPort, settings.tcpPort])
        {
            try
            {
                using TcpListener trial = new(IPAddress.Loopback, port);
                trial.Start();
            }
            catch (SocketException e) when (e.SocketErrorCode == SocketError.AccessDenied)
            {
                return false;
            }
            catch (SocketException)
            {
                // somebody listens: that is seen elsewhere
            }
        }
        return true;
    }
}
