using System.Diagnostics;
using System.IO;
using System.Net.Sockets;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Threading.Tasks;

namespace RuneClash.Tests.TestBridge;

/// <summary>A test program that is connected to a running game and asks what it shows.</summary>
internal sealed class Tester : IDisposable
{
    private static readonly double[] Everywhere = [0, 0, 1, 1];
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(1);

    private readonly Socket socket = new(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
    private readonly StreamReader reader;
    private readonly StreamWriter writer;
    private readonly Action wait;
    private int lastId;

    /// <param name="wait">Called while the game hasn't answered. Lets a little time pass.</param>
    public Tester(string path, Action wait)
    {
        this.wait = wait;
        socket.Connect(new UnixDomainSocketEndPoint(path));
        NetworkStream line = new(socket);
        (reader, writer) = (new(line), new(line) { AutoFlush = true });
    }

    /// <summary>The progress reports that <see cref="Ask"/> has read while it waited for a reply.</summary>
    public List<string> Progress { get; } = [];

    public static string NewPath() => Path.Combine(Path.GetTempPath(), $"RuneClash-{Path.GetRandomFileName()}.sock");

    /// <param name="kind"><see cref="Quillet.Helpers.Constants"/> lists the kinds of messages.</param>
    public string Ask(
        int kind,
        string operation,
        string strArg = "",
        double[]? position = null,
        long key = 0,
        string[][]? components = null
    )
    {
        int messageId = ++lastId;
        var question = new
        {
            messageId,
            kind,
            operation,
            strArg,
            position = position ?? Everywhere,
            key,
            components,
        };
        writer.WriteLine(JsonSerializer.Serialize(question));
        while (true)
        {
            string line = ReadLine();
            if (JsonNode.Parse(line)!["messageId"] is not { } id)
                Progress.Add(line);
            else if ((int)id == messageId)
                return (string)JsonNode.Parse(line)!["reply"]!;
        }
    }

    /// <summary>Asks about components of one type.</summary>
    /// <param name="component">Name of the type, and what the operation needs to know of it, such as a member.</param>
    public string AskComponent(string operation, params string[] component) => Ask(2, operation, components: [component]);

    /// <summary>Asks for a list of active objects.</summary>
    public JsonArray List(string operation, string strArg = "") => JsonNode.Parse(Ask(0, operation, strArg))!.AsArray();

    public string ReadLine()
    {
        Stopwatch watch = Stopwatch.StartNew();
        Task<string?> line = reader.ReadLineAsync();
        while (!line.IsCompleted)
        {
            Assert.True(watch.Elapsed < Patience, "the game does not answer");
            wait();
        }
        return line.Result ?? throw new EndOfStreamException("the game has ended");
    }

    public void Dispose()
    {
        reader.Dispose();
        socket.Dispose();
    }
}
