using System.IO;
using System.Net.Http;
using System.Net.Sockets;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using RuneClash.ContentTool.Host;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>Two machines of one house: whoever is between them, with a copy of the settings, neither hears nor plays the server.</summary>
public sealed class SealedHouseTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("home-server-").FullName, other = Directory.CreateTempSubdirectory("home-server-").FullName;

    [Fact]
    public async Task Only_the_right_server_is_spoken_to_and_never_in_the_open()
    {
        if (OwnPorts.Address is not { } address)
            return;
        HomeSettings settings = Write(folder, HomeSettings.Load(folder), address);
        // copied before the server has ever run for others
        HomeSettings copy = Copy(settings), thief = Copy(settings);
        await using HomeServer server = new(settings, folder, ContentFolder.FindRepositoryFolder("packed"));
        await server.Start();
        Assert.True(copy.IsOwnServer());
        Assert.Equal(HomeSettings.Load(folder).fingerprint, copy.fingerprint);
        using (ScriptedClient player = new(ServerDoor.To(copy), "far away"))
        {
            player.SignIn();
            using ScriptedLine chat = player.Chat();
            await chat.Read();
            Assert.Equal(0, player.Ask<RefreshResponse>(new RefreshRequest())._error);
        }

        using TcpClient open = new(address, settings.tcpPort) { ReceiveTimeout = 5000 };
        open.GetStream().Write(K.AESCipher.Pack(0, (int)K.NetworkPackets.CmdNo.pingCheck, "{}"u8.ToArray(), null, isBigEndianHeader: false)!);
        Assert.Equal(0, open.GetStream().Read(new byte[1]));

        Write(other, thief, address);
        await using HomeServer impostor = new(thief, other, ContentFolder.FindRepositoryFolder("packed"));
        await impostor.Start();
        (copy.httpPort, copy.tcpPort) = (thief.httpPort, thief.tcpPort);
        Assert.False(copy.IsOwnServer());
        using ScriptedClient lured = new(ServerDoor.To(copy), "lured");
        Assert.Throws<HttpRequestException>(lured.SignIn);
    }

    public void Dispose()
    {
        Directory.Delete(folder, true);
        Directory.Delete(other, true);
    }

    private static HomeSettings Copy(HomeSettings settings) => JsonFields.FromJson<HomeSettings>(JsonFields.ToJson(settings))!;

    private static HomeSettings Write(string folder, HomeSettings settings, string address)
    {
        OwnPorts.Take(settings);
        settings.host = address;
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), JsonFields.ToJson(settings));
        return settings;
    }
}
