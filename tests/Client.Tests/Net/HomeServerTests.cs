using System.Net;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using Gantry;
using K.HTTP;
using RuneClash.Net;

namespace RuneClash.Tests;

/// <summary>The client finds the real server, or starts it by itself. If it can't, a message tells the player why.</summary>
public sealed class HomeServerTests : ScreenTest
{
    [Fact]
    public void A_client_starts_the_server_and_signs_in()
    {
        using HomeServerLink link = new(HomeRun.MakeServerFolder());
        Assert.True(Opens(link));
        MainSystem.Manifest_.web_svr.url = link.ApiAddress;
        K.HTTP.Client client = Engine.New("client").Add<K.HTTP.Client>();
        LoginResponse? reply = null;
        client.send<LoginResponse>(new LoginRequest { _pid = "somebody" }, login => (reply = login) != null, showIndicator: false);
        Until(() => reply != null);
        Assert.True(reply != null, string.Join('\n', Complaints));
        Assert.Equal(2, reply!.decks!.Length);
    }

    /// <summary>Two checkouts or two users of one computer may use the same ports.</summary>
    [Fact]
    public void Another_users_server_at_the_same_ports_is_left_alone()
    {
        string folder = HomeRun.MakeServerFolder();
        int port = HomeSettings.Load(folder).httpPort;
        using TcpListener stranger = new(IPAddress.Loopback, port);
        stranger.Start();
        _ = Task.Run(async () =>
        {
            while (true)
            {
                using TcpClient line = await stranger.AcceptTcpClientAsync();
                await line.GetStream().ReadAtLeastAsync(new byte[1000], 1);
                await line.GetStream().WriteAsync("HTTP/1.1 404 Not Found\r\n\r\n"u8.ToArray());
            }
        });
        using HomeServerLink link = new(folder);
        Assert.True(Opens(link));
        Assert.NotEqual(port, new Uri(link.ApiAddress).Port);

        // the next game must find the server at its new port
        using HomeServerLink next = new(folder);
        Assert.True(Opens(next));
        Assert.Null(next.Server);
    }

    /// <summary>The game must not start a server if the settings name another computer. The message tells the player what to do.</summary>
    [Theory]
    [InlineData("", "HOME_SERVER_UNKNOWN")]
    [InlineData("abc", "HOME_SERVER_SILENT")]
    public void On_another_machine_a_copy_of_the_settings_names_the_server(string fingerprint, string text)
    {
        string folder = HomeRun.MakeServerFolder();
        HomeSettings settings = HomeSettings.Load(folder);
        // this address is reserved for examples, so no computer has it
        (settings.host, settings.fingerprint) = ("192.0.2.1", fingerprint);
        System.IO.File.WriteAllText(System.IO.Path.Combine(folder, HomeSettings.FileName), K.Logic.JsonFields.ToJson(settings));
        using HomeServerLink link = new(folder);
        Assert.False(Opens(link));
        Assert.Null(link.Server);
        Assert.Equal(StringTable.GetFormat(text, settings.host, System.IO.Path.Combine(folder, HomeSettings.FileName)), link.Trouble);
    }

    /// <summary>The settings may have been edited wrongly, or a disk may be missing.</summary>
    [Fact]
    public void A_message_names_the_setting_that_is_wrong()
    {
        string folder = HomeRun.MakeServerFolder();
        string file = System.IO.Path.Combine(folder, HomeSettings.FileName);
        HomeSettings settings = HomeSettings.Load(folder);
        int port = settings.tcpPort;
        (settings.tcpPort, settings.isNew, settings.accounts) = (70_000, false, System.IO.Path.Combine(folder, "gone"));
        System.IO.File.WriteAllText(file, K.Logic.JsonFields.ToJson(settings));
        using HomeServerLink link = new(folder);
        Assert.False(Opens(link));
        Assert.Equal(StringTable.GetFormat("HOME_SERVER_VALUE", "\"tcpPort\": 70000", file), link.Trouble);

        settings.tcpPort = port;
        System.IO.File.WriteAllText(file, K.Logic.JsonFields.ToJson(settings));
        Assert.False(Opens(link));
        Assert.Equal(StringTable.GetFormat("HOME_ACCOUNTS_MISSING", settings.AccountsFile(folder), file), link.Trouble);
    }

    /// <summary>The server doesn't run if it can't store accounts.</summary>
    [Fact]
    public void If_accounts_can_not_be_stored_a_message_names_the_folder()
    {
        string file = System.IO.Path.GetTempFileName();
        string folder = System.IO.Path.Combine(file, "home");
        // a folder can't be created below a file, whatever rights the user has
        using HomeServerLink link = new(folder);
        Assert.False(Opens(link));
        Assert.Equal(StringTable.GetFormat("HOME_ACCOUNTS_CLOSED", folder), link.Trouble);

        System.IO.File.Delete(file);
        Assert.True(Opens(link));
    }

    private static bool Opens(HomeServerLink link)
    {
        Task<bool> open = link.Open();
        Until(() => open.IsCompleted);
        return open is { IsCompleted: true, Result: true };
    }

    private static void Until(Func<bool> isSo)
    {
        for (int i = 0; i < 2000 && !isSo(); i++)
        {
            Steps(1);
            Thread.Sleep(10);
        }
    }
}
