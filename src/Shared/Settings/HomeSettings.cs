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
/// Settings of the home server, for example where it listens, and the keys that it shares with clients. The first start creates the file
/// with new keys, and clients on this computer read the same file. Other computers need a copy of it, which gives no access to accounts.
/// Their connections use TLS.
/// </summary>
public sealed partial class HomeSettings
{
    public const string FileName = "home-server.json";

    /// <summary>
    /// Lowest port that is chosen. The range ends below the ports of outgoing connections, which could block the server's start.
    /// </summary>
    private const int FirstPort = 24100;

    /// <summary>Number of port pairs from which one is chosen.</summary>
    private const int PairsOfPorts = 400;

    /// <summary>Milliseconds to wait for an answer. A server that has just started can be slow.</summary>
    private const int LongestAnswer = 3000;

    /// <summary>Address or host name of the server. By default, only this computer can reach it.</summary>
    public string host = "127.0.0.1";

    public int httpPort = FirstPort;
    public int tcpPort = FirstPort + 1;

    /// <summary>
    /// Key with which clients and server encrypt everything that has no session key, see <see cref="K.AESCipher.PROMISED_PASSWORD"/>: 16
    /// bytes as hexadecimal digits.
    /// </summary>
    public string envelopeKey = "";

    /// <summary>
    /// Fingerprint of the server's certificate, by which clients recognise the server. It is empty until the server has been started with a
    /// <see cref="host"/> that other computers can reach. Copy the file to them only after that.
    /// </summary>
    public string fingerprint = "";

    public string bundlePassword = "";
    public string buildTarget = "home";

    /// <summary>
    /// Seconds that a player waits for an opponent before he gets an AI player. If no possible opponent is online, he waits only an eighth
    /// of this time.
    /// </summary>
    public float opponentWait = 8;

    /// <summary>New players begin with the tutorials. Set it to false if all players already know the game.</summary>
    public bool lessons = true;

    /// <summary>Folder of the accounts; empty = the folder of this file.</summary>
    public string accounts = "";

    /// <summary>
    /// No server has used these settings yet. The first one creates the folder in <see cref="accounts"/> if it is missing. Later a missing
    /// folder is an error.
    /// </summary>
    public bool isNew;

    /// <summary>
    /// English text that tells players why nobody can play now. Players with another language see a general message. Empty = everybody can
    /// play.
    /// </summary>
    public string closed = "";

    /// <summary>If a host name has several addresses and the first one didn't answer: the address that did. Otherwise null.</summary>
    private IPAddress? foundAddress;

    /// <summary>URL path at which only a server with the same keys answers.</summary>
    public string Mark => "/" + Convert.ToHexStringLower(SHA256.HashData(Convert.FromHexString(envelopeKey)));

    /// <summary>Connections use TLS, because other computers can reach the server or it is on another computer.</summary>
    public bool IsSealed => !IPAddress.IsLoopback(Own);

    /// <summary>
    /// Address on which the server listens. With a host name other than localhost it listens on all addresses, because the computer's
    /// address changes with the network.
    /// </summary>
    public IPAddress Own =>
        host == "localhost" ? IPAddress.Loopback
        : IPAddress.TryParse(host, out IPAddress? address) ? address
        : IPAddress.Any;

    /// <summary>
    /// Address under which clients find the server. If <see cref="host"/> is 0.0.0.0 or ::, they find it on this computer.
    /// </summary>
    public string Door =>
        foundAddress != null ? foundAddress.ToString()
        : host == IPAddress.Any.ToString() ? IPAddress.Loopback.ToString()
        : host == IPAddress.IPv6Any.ToString() ? IPAddress.IPv6Loopback.ToString()
        : host;

    /// <summary>Base URL of the server.</summary>
    public string Site
    {
        get
        {
            string scheme = IsSealed ? "https" : "http";
            string address = Door;
            // URLs have IPv6 addresses in brackets
            if (address.Contains(':'))
                address = $"[{address}]";
            return string.Create(CultureInfo.InvariantCulture, $"{scheme}://{address}:{httpPort}");
        }
    }

    /// <summary>Whether the server has to run on this computer. Other computers have a copy of this file and don't start one.</summary>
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

    /// <summary>
    /// Folder of the home server's settings. All copies of the game that a user has on this computer share it, so that a newer download or
    /// a renamed folder still finds its players. The environment variable RUNECLASH_HOME can name another folder.
    /// </summary>
    public static string UsualFolder =>
        Environment.GetEnvironmentVariable("RUNECLASH_HOME") is { Length: > 0 } wanted
            ? Path.GetFullPath(wanted)
            : FolderIn(
                Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify)
            );

    /// <summary>Each copy of the game used to have a folder of its own. The one that was used last becomes the common one.</summary>
    public static string FolderIn(string data)
    {
        string usual = Path.Combine(data, "RuneClash-home");
        if (Directory.Exists(usual) || !Directory.Exists(data))
            return usual;
        EnumerationOptions subfolders = new()
        {
            RecurseSubdirectories = true,
            MaxRecursionDepth = 1,
            IgnoreInaccessible = true,
        };
        string? accountsFile = Directory
            .GetFiles(data, "accounts.db", subfolders)
            .Where(static file => Path.GetFileName(Path.GetDirectoryName(file))!.StartsWith("RuneClash-home-", StringComparison.Ordinal))
            .MaxBy(File.GetLastWriteTimeUtc);
        if (accountsFile == null)
            return usual;
        string former = Path.GetDirectoryName(accountsFile)!;
        try
        {
            // the server is running there now, so move the folder at another start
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

    /// <param name="folder">The folder of these settings.</param>
    public string AccountsFile(string folder) => Path.Combine(accounts.Length > 0 ? accounts : folder, "accounts.db");

    /// <exception cref="InvalidDataException">The file is not valid JSON.</exception>
    /// <exception cref="WrongSetting">The file can be read, but one of its entries can't be used.</exception>
    public static HomeSettings Load(string folder)
    {
        string file = Path.Combine(folder, FileName);
        string text = File.Exists(file) ? File.ReadAllText(file) : "";
        HomeSettings? known = JsonFields.FromJson<HomeSettings>(text);
        // Don't create a new file. It would lack the folder of the accounts, and other computers would not know its keys.
        if (known == null && !string.IsNullOrWhiteSpace(text))
            throw new InvalidDataException($"{file} can't be read. Look for a missing or extra quotation mark or comma.");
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
            // another process was faster, unless the existing file has no keys
            if (JsonFields.FromJson<HomeSettings>(File.ReadAllText(file)) is { HasKeys: true } first)
            {
                File.Delete(part);
                return first;
            }
            File.Move(part, file, overwrite: true);
            return settings;
        }
    }

    /// <summary>
    /// Waits until a server that is about to end has freed the ports, but not longer than <paramref name="patience"/>. If another program
    /// answers on <see cref="httpPort"/>, or the system doesn't allow the ports, other ports are chosen and saved.
    /// </summary>
    public async Task WaitForPorts(string folder, TimeSpan patience)
    {
        if (!MayListen(this))
            GoElsewhere(folder);
        DateTime end = DateTime.UtcNow + patience;
        while (DateTime.UtcNow < end && TakenPorts() is { } taken && (taken.Contains(httpPort) || taken.Contains(tcpPort)))
        {
            if (IsOwnServer() == false)
            {
                GoElsewhere(folder);
                return;
            }
            await Task.Delay(100);
        }
    }

    /// <summary>Chooses other ports and saves them.</summary>
    public void GoElsewhere(string folder)
    {
        TakeFreePorts(this);
        WritePrivately(Path.Combine(folder, FileName), Text);
    }

    /// <returns>
    /// Whether the server with these settings answers on its port. null when nobody answers, or when its certificate is not known yet.
    /// </returns>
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
            int length = talk.ReadAtLeast(answer, answer.Length, throwOnEndOfStream: false);
            return length < answer.Length ? null : answer.AsSpan().SequenceEqual(Yes);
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

    /// <summary>Connects with a time limit. Otherwise a computer that is switched off would delay the caller for minutes.</summary>
    /// <exception cref="SocketException">The server can't be reached.</exception>
    public TcpClient Connect(int port)
    {
        try
        {
            return Connect(Door, port);
        }
        catch (SocketException e) when (e.SocketErrorCode == SocketError.TimedOut && !IPAddress.TryParse(Door, out _))
        {
            // a name can lead to several addresses, and some may belong to networks that this computer isn't in
            foreach (IPAddress other in Dns.GetHostAddresses(Door).Skip(1))
            {
                try
                {
                    TcpClient line = Connect(other.ToString(), port);
                    foundAddress = other;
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

    /// <summary>Returns the stream of a connection to the server, with TLS if necessary.</summary>
    /// <exception cref="AuthenticationException">The certificate is not that of the server.</exception>
    public Stream Open(TcpClient line)
    {
        if (!IsSealed)
            return line.GetStream();
        line.ReceiveTimeout = LongestAnswer;
        SslStream talk = new(line.GetStream());
        talk.AuthenticateAsClient(SealedLine.Trust(mark => mark == fingerprint));
        return talk;
    }

    /// <summary>Changes a setting here and in the file.</summary>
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

    /// <summary>
    /// Writes a file completely or not at all, even if the power fails or the disk is full. Except on Windows, only its owner can read it.
    /// </summary>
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

    /// <summary>A program can only bind to addresses of its own computer.</summary>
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

    /// <summary>
    /// Chooses two free ports at random, because the first free ones may belong to another user's server that is not running now.
    /// </summary>
    private static void TakeFreePorts(HomeSettings settings)
    {
        HashSet<int> taken = TakenPorts();
        do
        {
            settings.httpPort = FirstPort + (2 * RandomNumberGenerator.GetInt32(PairsOfPorts));
            settings.tcpPort = settings.httpPort + 1;
        } while (taken.Contains(settings.httpPort) || taken.Contains(settings.tcpPort) || !MayListen(settings));
    }

    /// <summary>
    /// Whether the system lets programs listen on these ports. Windows reserves ranges of ports for its virtual machines. These ranges
    /// change with each start of Windows, and <see cref="TakenPorts"/> doesn't contain them.
    /// </summary>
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
                // the port is in use, which callers find out in another way
            }
        }
        return true;
    }
}
