using System.Net.Http;

namespace RuneClash.HomeServer.Scripted;

/// <summary>How scripted clients reach a server, in this process or in another.</summary>
/// <param name="Ask">Takes a sealed request and gives the sealed reply; an <see cref="HttpRequestException"/> when nobody answers.</param>
internal sealed record ServerDoor(Func<byte[], byte[]> Ask, int RealTimePort)
{
    private static readonly HttpClient Web = new(new SocketsHttpHandler { MaxConnectionsPerServer = 64 }) { Timeout = TimeSpan.FromMinutes(10) };

    public static ServerDoor To(HomeServer server) => new(frame => server.Api.Answer(frame), server.RealTimePort);

    public static ServerDoor To(HomeSettings settings)
    {
        Uri address = new($"http://{settings.host}:{settings.httpPort}/api");
        return new ServerDoor(frame => Post(address, frame), settings.tcpPort);
    }

    /// <summary>A server that is killed just when it is connected to leaves a socket error that the web client doesn't wrap.</summary>
    private static HttpResponseMessage Send(HttpRequestMessage request)
    {
        try
        {
            return Web.Send(request);
        }
        catch (System.Net.Sockets.SocketException e)
        {
            throw new HttpRequestException("The server has gone.", e);
        }
    }

    private static byte[] Post(Uri address, byte[] frame)
    {
        using HttpRequestMessage request = new(HttpMethod.Post, address) { Content = new ByteArrayContent(frame) };
        using HttpResponseMessage reply = Send(request);
        using System.IO.MemoryStream text = new();
        try
        {
            reply.Content.ReadAsStream().CopyTo(text);
        }
        catch (System.IO.IOException e)
        {
            throw new HttpRequestException("The reply was cut.", e);
        }
        return text.ToArray();
    }
}
