using K.Network;

namespace RuneClash.Tests;

/// <summary>The game with a server that other computers can reach. All connections to it must be encrypted.</summary>
public sealed class SealedHouseTests : ServerTest
{
    [Fact]
    public void Requests_and_connections_are_encrypted()
    {
        Begin();
        GoToLobby();
        Until(static () => TcpClients.Instance.chat.IsConnectedSocket() && TcpClients.Instance.chat.GetPingElapsedTime() < 3);
        // Without a network, `OwnPorts.Address` is null. Then only this computer can reach the server, and the connections don't use TLS.
        Assert.Equal(OwnPorts.Address != null, K.HTTP.Client.serverUrl.StartsWith("https", StringComparison.Ordinal));
    }

    private protected override void Prepare(HomeSettings settings) => settings.host = OwnPorts.Address ?? settings.host;
}
