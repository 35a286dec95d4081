using System.IO;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Text;
using System.Threading.Tasks;

namespace RuneClash.HomeServer;

/// <summary>
/// Where the server listens and the keys that it shares with the clients of this machine. The file is made with keys of its own at the
/// first start; clients read the same one. A copy of it opens nobody's account: other machines speak to the server on sealed lines.
/// </summary>
public sealed class HomeSettings
{
    public const string FileName = "home-server.json";

    /// <summary>Below those that systems give to outgoing connections: any of these could be in the way when the server starts.</summary>
    private const int FirstPort = 24100, PairsOfPorts = 400;

    /// <summary>Milliseconds: a server that has just started thinks for a while.</summary>
    private const int LongestAnswer = 3000;

    /// <summary>Bytes of a reply that says no more than who is there.</summary>
    private const int LongestReply = 1024;

    /// <summary>Only this machine can reach the server unless this says otherwise.</summary>
    public string host = "127.0.0.1";

    public int httpPort = FirstPort;
    public int tcpPort = FirstPort + 1;

    /// <summary>16 bytes as hexadecimal digits.</summary>
    public string envelopeKey = "";

    /// <summary>By it other machines know the server's certificate; none = nobody else has reached it yet.</summary>
    public string fingerprint = "";

    public string bundlePassword = "";
    public string buildTarget = "home";

    /// <summary>Seconds after which a player without a partner meets the computer.</summary>
    public float opponentWait = 8;

    /// <summary>New players begin with a battle that teaches. Not so in a house where everybody knows the game.</summary>
    public bool lessons = true;

    /// <summary>Where accounts are kept; none = beside this file.</summary>
    public string accounts = "";

    /// <summary>Why nobody can play now, in English; none = everybody can. Those who play already are left alone.</summary>
    public string closed = "";

    /// <summary>Only a server with these keys has something there.</summary>
    internal string Mark => "/" + Convert.ToHexStringLower(SHA256.HashData(Convert.FromHexString(envelopeKey)));

    /// <summary>Others can reach the server, or it is on another machine.</summary>
    public bool IsSealed => IPAddress.TryParse(host, out IPAddress? address) ? !IPAddress.IsLoopback(address) : host != "localhost";

    public string Scheme => IsSealed ? "https" : "http";

    /// <summary>What only a server with these keys and that certificate says.</summary>
    internal string Proof(string mark) => Convert.ToHexStringLower(HMACSHA256.HashData(Convert.FromHexString(envelopeKey), Encoding.ASCII.GetBytes(mark)));

    private static ReadOnlySpan<byte> Yes => "HTTP/1.1 200"u8;

    /// <summary>The folder that all copies of the game on this machine share, so that a newer download or a renamed checkout finds its players.</summary>
    public static string UsualFolder => Environment.GetEnvironmentVariable("RUNECLASH_HOME") is { Length: > 0 } wanted ? wanted
        : FolderIn(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify));

    /// <summary>Each checkout once had a folder of its own. The one that was played in last becomes everybody's.</summary>
    internal static string FolderIn(string data)
    {
        string usual = Path.Combine(data, "RuneClash-home");
        if (Directory.Exists(usual) || !Directory.Exists(data))
            return usual;
        string? former = Directory.GetFiles(data, "accounts.db", new EnumerationOptions { RecurseSubdirectories = true, MaxRecursionDepth = 1, IgnoreInaccessible = true })
            .Where(static file => Path.GetFileName(Path.GetDirectoryName(file))!.StartsWith("RuneClash-home-", StringComparison.Ordinal)).MaxBy(File.GetLastWriteTimeUtc);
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
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return Directory.Exists(usual) ? usual : former;
        }
    }

    /// <param name="folder">The one with these settings.</param>
    public string AccountsFile(string folder) => Path.Combine(accounts.Length > 0 ? accounts : folder, "accounts.db");

    public static HomeSettings Load(string folder)
    {
        string file = Path.Combine(folder, FileName);
        HomeSettings settings = (File.Exists(file) ? JsonFields.FromJson<HomeSettings>(File.ReadAllText(file)) : null) ?? new();
        if (settings.envelopeKey.Length == 32 && settings.bundlePassword.Length == 32)
            return settings;

        if (!File.Exists(file))
            TakeFreePorts(settings);
        settings.envelopeKey = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        settings.bundlePassword = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
        Directory.CreateDirectory(folder);
        string part = settings.WriteBeside(file);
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

    /// <summary>A server that is about to end still holds them. Where somebody else's stands, this one goes elsewhere for good.</summary>
    public async Task WaitForPorts(string folder, TimeSpan patience)
    {
        if (!MayListen(this))
            GoElsewhere(folder);
        for (DateTime end = DateTime.UtcNow + patience; DateTime.UtcNow < end && TakenPorts() is { } taken && (taken.Contains(httpPort) || taken.Contains(tcpPort)); await Task.Delay(100))
        {
            if (IsOwnServer() != false)
                continue;
            GoElsewhere(folder);
            return;
        }
    }

    private void GoElsewhere(string folder)
    {
        TakeFreePorts(this);
        string file = Path.Combine(folder, FileName);
        File.Move(WriteBeside(file), file, overwrite: true);
    }

    /// <summary>Settings that name no certificate yet learn it here, from a server that has their keys.</summary>
    /// <returns>None when nobody answers there.</returns>
    public bool? IsOwnServer()
    {
        try
        {
            using TcpClient line = new() { ReceiveTimeout = LongestAnswer, SendTimeout = LongestAnswer };
            line.Connect(host, httpPort);
            string seen = "";
            using Stream talk = Open(line, mark => seen = mark);
            talk.Write(Encoding.ASCII.GetBytes($"GET {Mark} HTTP/1.1\r\nHost: home\r\nConnection: close\r\n\r\n"));
            byte[] answer = new byte[LongestReply];
            ReadOnlySpan<byte> reply = answer.AsSpan(0, talk.ReadAtLeast(answer, answer.Length, throwOnEndOfStream: false));
            if (reply.Length < Yes.Length)
                return null;
            if (!reply.StartsWith(Yes) || (seen != fingerprint && reply.IndexOf(Encoding.ASCII.GetBytes(Proof(seen))) < 0))
                return false;
            fingerprint = seen.Length > 0 ? seen : fingerprint;
            return true;
        }
        catch (Exception e) when (e is SocketException or IOException)
        {
            return null;
        }
        catch (AuthenticationException)
        {
            // before the first sealed line it may still be the own one, of an older version that is about to end
            return fingerprint.Length == 0 ? null : false;
        }
    }

    /// <summary>To the server, on one of its ports.</summary>
    public Stream Open(TcpClient line, Action<string>? saw = null)
    {
        if (!IsSealed)
            return line.GetStream();
        line.ReceiveTimeout = LongestAnswer;
        SslStream talk = new(line.GetStream());
        talk.AuthenticateAsClient(SealedLine.Trust(mark =>
        {
            saw?.Invoke(mark);
            return mark == fingerprint || (fingerprint.Length == 0 && saw != null);
        }));
        return talk;
    }

    /// <summary>Keeps the server's certificate in mind, here and in the file.</summary>
    internal void Remember(string folder, string mark)
    {
        fingerprint = mark;
        HomeSettings kept = Load(folder);
        if (kept.fingerprint == mark)
            return;
        kept.fingerprint = mark;
        string file = Path.Combine(folder, FileName);
        File.Move(kept.WriteBeside(file), file, overwrite: true);
    }

    /// <summary>Whoever finds the file later finds it whole, and only its owner reads the keys.</summary>
    private string WriteBeside(string file)
    {
        string part = $"{file}.{Environment.ProcessId}";
        WritePrivately(part, Encoding.UTF8.GetBytes(JsonFields.ToJson(this)));
        return part;
    }

    internal static void WritePrivately(string file, byte[] content)
    {
        FileStreamOptions options = new() { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using FileStream target = new(file, options);
        target.Write(content);
    }

    private static HashSet<int> TakenPorts() => [.. IPGlobalProperties.GetIPGlobalProperties().GetActiveTcpListeners().Select(static point => point.Port)];

    /// <summary>Another server of this machine may have the usual ones.</summary>
    private static void TakeFreePorts(HomeSettings settings)
    {
        HashSet<int> taken = TakenPorts();
        do
            settings.tcpPort = (settings.httpPort = FirstPort + (2 * RandomNumberGenerator.GetInt32(PairsOfPorts))) + 1;
        while (taken.Contains(settings.httpPort) || taken.Contains(settings.tcpPort) || !MayListen(settings));
    }

    /// <summary>Windows keeps whole ranges of ports for its virtual machines, other ones after each start, and nobody is seen listening there.</summary>
    private static bool MayListen(HomeSettings settings)
    {
        foreach (int port in (ReadOnlySpan<int>)[settings.httpPort, settings.tcpPort])
        {
            using TcpListener trial = new(IPAddress.Loopback, port);
            try
            {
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
