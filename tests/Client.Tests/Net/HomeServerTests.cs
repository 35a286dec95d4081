using System;
using System.Threading;
using System.Threading.Tasks;
using Gantry;
using K.HTTP;
using RuneClash.Net;

namespace RuneClash.Tests;

/// <summary>The client's requests against the real server, which the client starts by itself.</summary>
public sealed class HomeServerTests : ScreenTest
{
    [Fact]
    public async Task A_client_starts_the_server_and_signs_in()
    {
        using HomeServerLink link = new(HomeRun.MakeServerFolder());
        Task<bool> open = link.Open();
        Until(() => open.IsCompleted);
        Assert.True(await open);
        MainSystem.Manifest_.web_svr.url = link.ApiAddress;
        K.HTTP.Client client = Engine.New("client").Add<K.HTTP.Client>();
        LoginResponse? reply = null;
        client.send<LoginResponse>(new LoginRequest { _pid = "somebody" }, login => (reply = login) != null, showIndicator: false);
        Until(() => reply != null);
        Assert.True(reply != null, string.Join('\n', Complaints));
        Assert.Equal(5, reply!.decks!.Length);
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
