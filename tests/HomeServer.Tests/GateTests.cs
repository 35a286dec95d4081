using System.Net;
using System.Net.Sockets;
using System.Threading.Tasks;
using K.ChatPackets;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

public sealed class GateTests : ServerTest
{
    /// <summary>Number of connections from a single address. It is more than the server accepts from all addresses together.</summary>
    private const int Silent = 2500;

    [Fact]
    public async Task Silent_connections_do_not_keep_players_out()
    {
        // not every system accepts 127.0.0.2 as a local address
        if (!OperatingSystem.IsLinux())
            return;
        using ScriptedClient player = SignIn("player");
        List<TcpClient> lines = [];
        for (int i = 0; i < Silent; i++)
        {
            TcpClient line = new(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0));
            await line.ConnectAsync(IPAddress.Loopback, Server.RealTimePort);
            lines.Add(line);
        }

        using ScriptedLine chat = player.Chat();
        Assert.NotNull(await chat.Until<StatusList>((int)CmdNo.STATUS_LIST));
        Assert.InRange(Server.Lines, 1, 250);
        lines.ForEach(static line => line.Dispose());
    }

    /// <summary>
    /// The second sign-in ends the session of the first client. When this client opens a new connection, the server answers with an error,
    /// whose reason is one of the <c>NO_SESSION</c> values of <c>TcpResult</c>.
    /// </summary>
    [Fact]
    public async Task A_client_whose_session_was_ended_by_another_sign_in_is_told_so()
    {
        using ScriptedClient here = SignIn("player");
        using ScriptedClient elsewhere = SignIn("player");
        using ScriptedLine search = here.Invite();
        using ScriptedLine battle = here.Join();
        using ScriptedLine chat = here.Chat();
        Assert.Equal((200, 3101), await Answer(search));
        Assert.Equal((0, 2101), await Answer(battle));
        Assert.Equal(((int)CmdNo.ERROR, 4101), await Answer(chat));

        static async Task<(int Command, int Reason)> Answer(ScriptedLine line)
        {
            (int command, string json) = await line.Read();
            return (command, K.Logic.JsonFields.FromJson<K.NetworkPackets.Command>(json)!._retcode);
        }
    }
}
