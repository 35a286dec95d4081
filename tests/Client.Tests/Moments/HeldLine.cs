using System.Net;
using System.Net.Sockets;
using System.Reflection;
using K.HTTP;
using K.Logic;
using K.Network;

namespace RuneClash.Tests.Moments;

/// <summary>A connection to the server that never sends its requests.</summary>
internal sealed class HeldLine : IDisposable
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly;

    private readonly TcpListener chatServer = new(IPAddress.Loopback, 0);
    private K.HTTP.Client client = null!;

    public HeldLine() => chatServer.Start();

    public void Dispose() => chatServer.Dispose();

    /// <summary>
    /// Makes the game use this connection, in a lobby that a demo has opened. Also gives the player copies of his cards and team coins,
    /// because some buttons need them.
    /// </summary>
    public void Hold()
    {
        client = MainSystem.Instance!.Obj.Add<K.HTTP.Client>();
        typeof(MainSystem).GetField("httpClient", Own)!.SetValue(MainSystem.Instance, client);
        UserData player = MainSystem.userData;
        player.Parse_ResponseCard([
            .. player.cards!.Select(static card => new Card
            {
                cardBaseId = card!.cardBaseId,
                level = card.level,
                state = card.state,
                count = 900,
            }),
        ]);
        player.UpdateTeamCoin([
            .. Enum.GetValues<enumCardRarity>()
                .Select(DB.Instance.FindCardRarityInfoProperty)
                .OfType<CardRarityInfoProperty>()
                .Select(static row => new AccumulateItems { id = row.COIN_ID, count = 900 }),
        ]);
        MainSystem.configByServer?.pass_daily_quest_reset_limit = 1;
        Socket talk = new(SocketType.Stream, ProtocolType.Tcp);
        talk.Connect(chatServer.LocalEndpoint);
        typeof(TcpNetClientAsync).GetField("socket", Own)!.SetValue(TcpClients.Instance.chat, talk);
        typeof(TcpNetClientAsync)
            .GetProperty(nameof(TcpNetClientAsync.connectState))!
            .SetValue(TcpClients.Instance.chat, TcpNetClientAsync.ConnectState.Connected);
        TakeRequests();
    }

    /// <returns>The requests since the last call, with their fields.</returns>
    public string TakeRequests()
    {
        object queue = typeof(K.HTTP.Client).GetField("requestQueue", Own)!.GetValue(client)!;
        LinkedList<RequestQueuePacket> waiting = (LinkedList<RequestQueuePacket>)queue.GetType().GetField("packets", Own)!.GetValue(queue)!;
        string asked = string.Join(' ', waiting.Skip(1).Select(static packet => Describe(packet.request)));
        client.Clear();
        // The client sends one request after the other. This one never gets a reply, so the others wait behind it.
        client.CreatePacket(new RefreshRequest(), false);
        return asked;

        static string Describe(Request request)
        {
            IEnumerable<string> fields = request.GetType().GetFields(Own).Select(field => Write(field.Name, field.GetValue(request)));
            return request._command + string.Concat(fields);
        }

        static string Write(string name, object? value) => $" {name} {JsonFields.ToJson(value)}{value}";
    }
}
