/*
 * Runs real servers on an address of this computer and lets clients judge them by the fingerprint
 * in their copy of the settings. Write stores the settings with fresh ports, a server is started
 * from that folder, and IsOwnServer then answers true, false or, when it can't tell, null. The two
 * folders stand for two computers, so the server and its impostor don't share a key file.
 */
using System.IO;
using System.Net.Http;
using System.Net.Sockets;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>
/// Two computers in one network. Somebody between them who has a copy of the settings can neither read their messages nor pretend to be the
/// server.
/// </summary>
public sealed class SealedHouseTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("home-server-").FullName;
    private readonly string other = Directory.CreateTempSubdirectory("home-server-").FullName;

    [Fact]
    public async Task Clients_connect_only_to_their_own_server_and_only_with_encryption()
    {
        // Without an address in the network there is nothing to test, and the test returns as
        // passed.
        if (OwnPorts.Address is not { } address)
            return;
        HomeSettings settings = Write(folder, HomeSettings.Load(folder), address);
        // Copy goes through JSON, so this is a separate object that keeps its values when the
        // server starts.
        HomeSettings early = Copy(settings);
        await using HomeServer server = new(settings, folder, ContentFolder.FindRepositoryFolder("packed"));
        await server.Start();
        // this copy was made before the server had a certificate, so it can't recognise the server and doesn't connect
        Assert.Null(early.IsOwnServer());
        HomeSettings copy = HomeSettings.Load(folder);
        HomeSettings thief = Copy(copy);
        Assert.True(copy.IsOwnServer());
        using (ScriptedClient player = new(ServerDoor.To(copy), "far away"))
        {
            player.SignIn();
            using ScriptedLine chat = player.Chat();
            await chat.Read();
            Assert.Equal(0, player.Ask<RefreshResponse>(new RefreshRequest())._error);
        }

        using TcpClient open = new(address, settings.tcpPort) { ReceiveTimeout = 5000 };
        // A null key leaves this ping unencrypted. Read gives 0 only when the other side has
        // closed the connection; if the server merely kept silent, the timeout of five seconds
        // would throw.
        open.GetStream()
            .Write(K.AESCipher.Pack(0, (int)K.NetworkPackets.CmdNo.pingCheck, "{}"u8.ToArray(), null, isBigEndianHeader: false)!);
        Assert.Equal(0, open.GetStream().Read(new byte[1]));

        // Write puts new ports into `thief` itself. They are copied to `copy` below, which then
        // dials the impostor.
        Write(other, thief, address);
        await using HomeServer impostor = new(thief, other, ContentFolder.FindRepositoryFolder("packed"));
        await impostor.Start();
        (copy.httpPort, copy.tcpPort) = (thief.httpPort, thief.tcpPort);
        Assert.False(copy.IsOwnServer());
        using ScriptedClient lured = new(ServerDoor.To(copy), "lured");
        Assert.Throws<HttpRequestException>(lured.SignIn);
    }

    [Fact]
    public async Task A_lost_key_is_replaced_and_a_server_can_become_local_again()
    {
        if (OwnPorts.Address is not { } address)
            return;
        Write(folder, HomeSettings.Load(folder), address);
        HomeSettings copy = await Serve();
        // Serve has already stopped the server, so nobody answers and the result is null rather
        // than false.
        Assert.Null(copy.IsOwnServer());
        // Three bytes are no usable key, so the next start must come up with another fingerprint.
        File.WriteAllBytes(Path.Combine(folder, "home-server.key"), [1, 2, 3]);
        HomeSettings newer = await Serve(() => Assert.False(copy.IsOwnServer()));
        Assert.NotEqual(copy.fingerprint, newer.fingerprint);

        foreach (string host in (string[])["127.0.0.1", "localhost", "::1", "0.0.0.0"])
        {
            HomeSettings own = HomeSettings.Load(folder);
            own.host = host;
            Write(folder, own, host);
            await Serve(() =>
            {
                Assert.True(HomeSettings.Load(folder).IsOwnServer(), host);
                using ScriptedClient player = new(ServerDoor.To(HomeSettings.Load(folder)), host);
                player.SignIn();
                Assert.Equal(HomeSettings.Load(folder).Door, player.Login!.pvpServers![0].host);
            });
        }

        async Task<HomeSettings> Serve(Action? meanwhile = null)
        {
            await using HomeServer server = new(HomeSettings.Load(folder), folder, ContentFolder.FindRepositoryFolder("packed"));
            await server.Start();
            meanwhile?.Invoke();
            // The settings are read before `await using` stops the server, but the caller gets
            // them only afterwards.
            return HomeSettings.Load(folder);
        }
    }

    public void Dispose()
    {
        Directory.Delete(folder, true);
        Directory.Delete(other, true);
    }

    private static HomeSettings Copy(HomeSettings settings) => JsonFields.FromJson<HomeSettings>(JsonFields.ToJson(settings))!;

    private static HomeSettings Write(string folder, HomeSettings settings, string address)
    {
        // Changes the given object and also returns it; the callers use both.
        OwnPorts.Take(settings);
        settings.host = address;
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), JsonFields.ToJson(settings));
        return settings;
    }
}
