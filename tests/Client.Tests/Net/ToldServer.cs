using System.Collections.Concurrent;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.Tests;

/// <summary>A server for HTTP requests. It gives the answers that a test has prepared, and reports success when none is left.</summary>
internal sealed class ToldServer : IDisposable
{
    public static readonly byte[] Key = [.. Enumerable.Range(1, 16).Select(static i => (byte)i)];

    private readonly HttpListener server = new();

    public ToldServer()
    {
        using (TcpListener free = new(IPAddress.Loopback, 0))
        {
            free.Start();
            Address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}/api/";
        }
        server.Prefixes.Add(Address);
        server.Start();
        _ = Task.Run(Serve);
    }

    public string Address { get; }

    /// <summary>
    /// Functions that return the answers to the next requests, in order. If one returns null, the server breaks the connection.
    /// </summary>
    public ConcurrentQueue<Func<byte[]?>> Answers { get; } = new();

    /// <summary>The requests so far, as JSON.</summary>
    public ConcurrentQueue<string> Heard { get; } = new();

    /// <summary>The server answers only while this is set.</summary>
    public ManualResetEventSlim MayAnswer { get; } = new(true);

    public static byte[] Seal(string text, byte[]? key = null) =>
        [.. new byte[K.AESCipher.HeaderSize], .. K.AESCipher.Encrypt(Encoding.UTF8.GetBytes(text), key ?? Key)];

    /// <summary>Connects the game to this server, without a session.</summary>
    public void Take()
    {
        K.AESCipher.SetPromisedPassword(Key);
        MainSystem.EncryptionPassword = null;
        MainSystem.Manifest_.web_svr.url = Address;
    }

    public void Dispose()
    {
        server.Close();
        MayAnswer.Set();
    }

    private async Task Serve()
    {
        while (server.IsListening)
        {
            HttpListenerContext call;
            try
            {
                call = await server.GetContextAsync();
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
            try
            {
                using MemoryStream frame = new();
                await call.Request.InputStream.CopyToAsync(frame);
                Heard.Enqueue(K.WireText.Open(frame.ToArray().AsSpan(K.AESCipher.HeaderSize), Key)!);
                MayAnswer.Wait();
                if ((Answers.TryDequeue(out Func<byte[]?>? answer) ? answer() : Seal("""{"_error":0}""")) is { } reply)
                {
                    await call.Response.OutputStream.WriteAsync(reply);
                    call.Response.Close();
                }
                else
                {
                    call.Response.Abort();
                }
            }
            catch (Exception e) when (e is HttpListenerException or IOException or ObjectDisposedException)
            {
                // the game has closed the connection, or the test has ended
            }
        }
    }
}
