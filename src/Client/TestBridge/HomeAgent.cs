using System.IO;
using System.Net.Sockets;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Threading;
using Quillet.Helpers;
using VelmoraS.Internal;

namespace RuneClash.Sdk;

/// <summary>
/// Passes messages of a test program on this computer to the game. Except on Windows, only the same user can open the socket. Each line is
/// one JSON object:
/// {"messageId":1,"kind":0,"operation":"GetScene","strArg":"","position":[0,0,1,1],"key":0,"components":[["class","member","value"]]}.
/// Missing members count as empty. `kind` is one of the numbers in `Constants`. `position` is the part of the screen in which objects are
/// searched: left, top, width and height, as shares of the screen. `key` identifies an action that needs several frames. The answer is
/// {"messageId":1,"reply":"…"}. Actions that need several frames also send {"isFinish":false,"key":0,"executionResult":"…"}.
/// </summary>
internal sealed class HomeAgent : IDisposable
{
    private static readonly JsonSerializerOptions Readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly Socket socket;
    private readonly string path;
    private readonly Lock writing = new();
    private StreamWriter? tester;

    private HomeAgent(Socket socket, string path) => (this.socket, this.path) = (socket, path);

    /// <returns>Null if the socket can't be created. <paramref name="complaint"/> contains the reason.</returns>
    public static HomeAgent? Listen(string path, out string complaint)
    {
        complaint = "";
        Socket socket = new(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        try
        {
            if (File.Exists(path) && IsLeftBehind(path))
                File.Delete(path);
            socket.Bind(new UnixDomainSocketEndPoint(path));
            // nobody can connect before the socket listens, so this is early enough
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
            socket.Listen(1);
            return new(socket, path);
        }
        catch (Exception e) when (e is SocketException or ArgumentException or IOException or UnauthorizedAccessException)
        {
            socket.Dispose();
            complaint = $"--agent: no socket can be made at {path}: {e.Message}";
            return null;
        }
    }

    /// <summary>
    /// Whether the file is the socket of a game that was killed. Such a file is empty and accepts no connection. Other files must not be
    /// deleted.
    /// </summary>
    private static bool IsLeftBehind(string path)
    {
        using Socket visitor = new(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        try
        {
            visitor.Connect(new UnixDomainSocketEndPoint(path));
            return false;
        }
        catch (SocketException e)
        {
            return e.SocketErrorCode == SocketError.ConnectionRefused && new FileInfo(path).Length == 0;
        }
    }

    public bool initialize(object? activity, QuilletSdkMessageHandler listener)
    {
        new Thread(() => Serve(listener)) { IsBackground = true, Name = "test agent" }.Start();
        return true;
    }

    public void sendMessage(int messageId, string reply) => Write(JsonSerializer.Serialize(new { messageId, reply }, Readable));

    public void sendAsyncMessage(string json) => Write(json);

    public void Dispose()
    {
        socket.Dispose();
        File.Delete(path);
    }

    /// <summary>Accepts connections, one after the other.</summary>
    private void Serve(QuilletSdkMessageHandler listener)
    {
        try
        {
            while (true)
            {
                using NetworkStream line = new(socket.Accept(), ownsSocket: true);
                using StreamReader reader = new(line);
                lock (writing)
                    tester = new(line) { AutoFlush = true };
                try
                {
                    while (reader.ReadLine() is { } text)
                        Forward(listener, text);
                }
                catch (IOException)
                {
                    // the test program has closed the connection
                }
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // the game has ended
        }
    }

    private void Forward(QuilletSdkMessageHandler listener, string text)
    {
        try
        {
            if (JsonSerializer.Deserialize<Message>(text, JsonSerializerOptions.Web) is { } message)
                listener.onMessage(message.Kind, message.Operation, message);
        }
        catch (JsonException e)
        {
            sendMessage(0, "This is no message: " + e.Message);
        }
    }

    private void Write(string text)
    {
        lock (writing)
        {
            try
            {
                tester?.WriteLine(text);
            }
            catch (Exception e) when (e is IOException or ObjectDisposedException)
            {
                tester = null;
            }
        }
    }

    /// <summary>A message in the form that the game expects from a test agent.</summary>
    private sealed record Message(
        int MessageId,
        int Kind,
        string? Operation,
        string? StrArg,
        float[]? Position,
        long Key,
        List<string?[]>? Components
    ) : IOutsideObject
    {
        public IOutsideObject New() => this;

        public object? Field(string name) =>
            name switch
            {
                "messageId" => MessageId,
                "strArg" => StrArg,
                "position" => Position,
                "key" => Key,
                _ => null,
            };

        public object? Call(string method, params object?[] arguments) =>
            method switch
            {
                "getComponentInfoListSize" => Components?.Count ?? 0,
                "getComponentInfo" => Components![(int)arguments[0]!],
                _ => null,
            };
    }
}
