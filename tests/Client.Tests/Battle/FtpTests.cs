/*
 * Tests the FTP client against a small server inside the same process, so real sockets are used
 * but nothing leaves the computer. FakeFtpServer accepts connections in the background, answers
 * one command after the other and records made folders and the sizes of uploads. The tests call
 * the blocking methods of FTP and then compare their results with these records. Each test has a
 * server of its own, whose port is chosen at run time.
 */
using System.Collections.Concurrent;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading.Tasks;
using K;

namespace RuneClash.Client.Tests.Battle;

/// <summary>
/// These tests write errors to a log that other tests of this collection check. Tests of one collection never run at the same time.
/// </summary>
[Collection("engine")]
public class FtpTests
{
    [Fact]
    public void Files_go_into_folders_made_on_demand()
    {
        using FakeFtpServer server = new();
        FTP ftp = new(server.Address, "scribe", "secret");
        string file = Path.GetTempFileName();
        // 20,000 bytes don't fit into the buffer of 4096 in CountAsync, so the count must add up
        // several reads.
        File.WriteAllBytes(file, new byte[20_000]);
        try
        {
            Assert.True(ftp.existDirectory("logs/", "b"));
            // The server lists a and b in whatever folder it is asked for, so b exists and c
            // doesn't, even after c was made.
            Assert.False(ftp.existDirectory("logs/", "c"));
            Assert.Equal("logs/c", ftp.createDirectoryIfNotExist("logs/", "c"));
            Assert.Equal("logs/b", ftp.createDirectoryIfNotExist("logs/", "b"));
            Assert.True(ftp.upload("logs/c/battle.txt", file));
            Assert.False(ftp.upload("logs/c/battle.txt", file + ".missing"));
        }
        finally
        {
            File.Delete(file);
        }

        // b was in the list, so asking for it must not have sent a second MKD.
        Assert.Equal(["logs/c"], server.MadeFolders);
        Assert.Equal(20_000, server.Uploads["logs/c/battle.txt"]);
    }

    [Fact]
    public void Without_an_address_nothing_is_sent_and_a_refused_login_is_a_failure()
    {
        Assert.False(new FTP("", "scribe", "secret").upload("a", "b"));
        Assert.False(new FTP("", "scribe", "secret").existDirectory("a", "b"));
        Assert.False(new FTP("ftp://127.0.0.1", "scribe", "").IsEnabled);

        using FakeFtpServer server = new();
        // The assembly of the tests is a file that surely exists, so a missing file can't be the
        // cause of the failure.
        Assert.False(new FTP(server.Address, "scribe", "wrong").upload("a.txt", typeof(FtpTests).Assembly.Location));
        Assert.Empty(server.Uploads);
    }

    /// <summary>A server with just enough of the protocol for these tests. Each of its folders contains a and b.</summary>
    private sealed class FakeFtpServer : IDisposable
    {
        /// <summary>
        /// Port 0 lets the system choose a free port. The number is known after Start, so Address
        /// must not be read earlier.
        /// </summary>
        private readonly TcpListener listener = new(IPAddress.Loopback, 0);

        public FakeFtpServer()
        {
            listener.Start();
            _ = Task.Run(AcceptAsync);
        }

        public string Address => "ftp://127.0.0.1:" + ((IPEndPoint)listener.LocalEndpoint).Port;

        /// <summary>
        /// Concurrent collections, because the serving tasks write while the test's thread may
        /// read.
        /// </summary>
        public ConcurrentQueue<string> MadeFolders { get; } = new();

        public ConcurrentDictionary<string, long> Uploads { get; } = new();

        /// <summary>
        /// Stopping makes the waiting accept throw, which ends the loop in AcceptAsync.
        /// </summary>
        public void Dispose() => listener.Stop();

        private async Task AcceptAsync()
        {
            try
            {
                while (true)
                {
                    TcpClient client = await listener.AcceptTcpClientAsync();
                    _ = Task.Run(() => ServeAsync(client));
                }
            }
            catch (SocketException)
            {
                // The test is over.
            }
        }

        /// <summary>
        /// Serves one control connection until the client closes it and ReadLineAsync returns null.
        /// The folder and the data listener belong to this connection and carry over from one
        /// command to the next.
        /// </summary>
        private async Task ServeAsync(TcpClient client)
        {
            using TcpClient connection = client;
            using StreamReader reader = new(client.GetStream());
            using StreamWriter writer = new(client.GetStream()) { AutoFlush = true, NewLine = "\r\n" };
            // PASV sets this and the next NLST or STOR uses it, so a transfer without a PASV
            // before it would fail.
            TcpListener? data = null;
            string folder = "";
            await writer.WriteLineAsync("220 ready");
            while (await reader.ReadLineAsync() is { } line)
            {
                (string? command, string? argument) = line.Split(' ', 2) is [var c, var a] ? (c, a) : (line, "");
                switch (command)
                {
                    case "USER":
                        await writer.WriteLineAsync("331 password");
                        break;
                    case "PASS":
                        // The password decides alone. The user name is not compared.
                        await writer.WriteLineAsync(argument == "secret" ? "230 welcome" : "530 refused");
                        break;
                    case "PWD":
                        await writer.WriteLineAsync("257 \"/\"");
                        break;
                    case "CWD":
                        folder = argument;
                        await writer.WriteLineAsync("250 done");
                        break;
                    case "MKD":
                        // Folder "/logs" and argument "c" give "logs/c". An argument that begins
                        // with a slash replaces the folder, as Path.Combine does.
                        MadeFolders.Enqueue(Path.Combine(folder, argument).Trim('/'));
                        await writer.WriteLineAsync("257 \"" + argument + "\"");
                        break;
                    case "PASV":
                        data = new TcpListener(IPAddress.Loopback, 0);
                        data.Start();
                        int port = ((IPEndPoint)data.LocalEndpoint).Port;
                        // The protocol sends the port as two bytes: 50000 becomes 195,80, because
                        // 195 * 256 + 80 = 50000.
                        await writer.WriteLineAsync($"227 (127,0,0,1,{port / 256},{port % 256})");
                        break;
                    case "NLST":
                    case "STOR":
                        await writer.WriteLineAsync("150 go");
                        // Closing this connection tells the client that the list is complete, so
                        // it must happen before the 226 is sent.
                        using (TcpClient transfer = await data!.AcceptTcpClientAsync())
                        {
                            if (command == "NLST")
                                await transfer.GetStream().WriteAsync("a\r\nb\r\n"u8.ToArray());
                            else
                                Uploads[Path.Combine(folder, argument).Trim('/')] = await CountAsync(transfer.GetStream());
                        }
                        data.Stop();
                        await writer.WriteLineAsync("226 done");
                        break;
                    default:
                        // Commands that don't matter here get a success code, so that the client
                        // goes on.
                        await writer.WriteLineAsync("200 fine");
                        break;
                }
            }
        }

        /// <summary>
        /// Reads until the client closes the data connection. The result is stored before the 226,
        /// so a client that waits for this reply finds its upload recorded.
        /// </summary>
        private static async Task<long> CountAsync(NetworkStream stream)
        {
            byte[] buffer = new byte[4096];
            long count = 0;
            int read;
            while ((read = await stream.ReadAsync(buffer)) > 0)
                count += read;
            return count;
        }
    }
}
