using System;
using System.Diagnostics;
using Debug = RuneClash.App.Debug;
using System.Globalization;
using System.IO;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using RuneClash.HomeServer;

namespace RuneClash.Net;

/// <summary>
/// Finds the server of this machine or starts it, away from the frame. The line that is kept open tells it that somebody still plays;
/// it ends with the last one.
/// </summary>
internal sealed class HomeServerLink : IDisposable
{
    private const int Patience = 15_000, AskEvery = 50;

    private readonly HomeSettings settings;
    private TcpClient? company;

    public HomeServerLink(string folder) => settings = HomeSettings.Load(folder);

    public string ApiAddress => string.Create(CultureInfo.InvariantCulture, $"http://{settings.host}:{settings.httpPort}/api");

    /// <summary>false: there is none and none can be started; the log says why.</summary>
    public Task<bool> Open() => Task.Run(Find);

    public void Dispose() => company?.Dispose();

    private bool Find()
    {
        K.AESCipher.SetPromisedPassword(Convert.FromHexString(settings.envelopeKey));
        if (TryJoin())
            return true;
        string program = PackedContent.Checkout is { } root
            ? Path.Combine(root, "src", "HomeServer", "bin", "Release", "net10.0", "RuneClash.HomeServer.dll")
            : Path.Combine(AppContext.BaseDirectory, "RuneClash.HomeServer.dll");
        if (!File.Exists(program))
        {
            Debug.LogErrorFormat("The home server is missing: {0}", program);
            return false;
        }
        using Process? started = Process.Start(new ProcessStartInfo("dotnet", [program, "--with-clients"]) 
        {
            // it outlives this client and must not hold the client's own output open
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            WorkingDirectory = Path.GetDirectoryName(program),
        });
        for (long end = Environment.TickCount64 + Patience; Environment.TickCount64 < end; Thread.Sleep(AskEvery))
        {
            if (TryJoin())
                return true;
        }
        return false;
    }

    private bool TryJoin()
    {
        TcpClient line = new();
        try
        {
            // both of its ports must answer: while it starts, one does before the other
            using (TcpClient api = new())
                api.Connect(settings.host, settings.httpPort);
            line.Connect(settings.host, settings.tcpPort);
            company = line;
            return true;
        }
        catch (SocketException)
        {
            line.Dispose();
            return false;
        }
    }
}
