using System.IO;
using System.Net.Http;
using System.Net.Sockets;

namespace RuneClash.HomeServer.Scripted;

/// <summary>How scripted clients reach a server, in this process or in another.</summary>
/// <param name="Ask">
/// Sends an encrypted request and returns the encrypted reply. Throws an <see cref="HttpRequestException"/> if the connection fails.
/// </param>
internal sealed record ServerDoor(Func<byte[], byte[]> Ask, int RealTimePort)
{
    private static readonly HttpClient Web = MakeWeb();

    public string Host { get; init; } = "127.0.0.1";

    /// <summary>Opens the stream of a real-time connection, with TLS if other computers can reach the server.</summary>
    public Func<TcpClient, Stream> Open { get; init; } = static line => line.GetStream();

    public static ServerDoor To(HomeServer server) => new(frame => server.Api.Answer(frame), server.RealTimePort);

    public static ServerDoor To(HomeSettings settings)
    {
        Uri address = new($"{settings.Site}/api");
        if (settings.IsSealed)
            SealedLine.Expected = settings.fingerprint;
        return new ServerDoor(frame => Post(address, frame), settings.tcpPort) { Host = settings.host, Open = line => settings.Open(line) };
    }

    private static HttpClient MakeWeb()
    {
        SocketsHttpHandler handler = SealedLine.MakeHandler(TimeSpan.FromMinutes(1));
        handler.MaxConnectionsPerServer = 64;
        return new HttpClient(handler) { Timeout = TimeSpan.FromMinutes(10) };
    }

    /// <summary>
    /// If a server is killed just when a client connects to it, <see cref="HttpClient"/> throws a socket error that it doesn't wrap.
    /// </summary>
    private static HttpResponseMessage Send(HttpRequestMessage request)
    {
        try
        {
            return Web.Send(request);
        }
        catch (SocketException e)
        {
            throw new HttpRequestException("The server has gone.", e);
        }
    }

    private static byte[] Post(Uri address, byte[] frame)
    {
        using HttpRequestMessage request = new(HttpMethod.Post, address) { Content = new ByteArrayContent(frame) };
        using HttpResponseMessage reply = Send(request);
        using MemoryStream text = new();
        try
        {
            reply.Content.ReadAsStream().CopyTo(text);
        }
        catch (IOException e)
        {
            throw new HttpRequestException("The reply was cut.", e);
        }
        return text.ToArray();
    }
}
