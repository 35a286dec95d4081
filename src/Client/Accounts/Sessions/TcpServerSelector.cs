using K.HTTP;
using K.Template;

namespace RuneClash.Net;

/// <summary>
/// Stores the addresses of the real-time servers, which the replies to HTTP requests contain. With <see cref="PingTester"/> it selects the
/// match server, which searches for opponents.
/// </summary>
public sealed class TcpServerSelector : Singleton<TcpServerSelector>
{
    private const float PingTimeout = 5;

    private List<TcpServer>? matchingServers;
    private List<TcpServer>? pvpServers;
    private List<TcpServer>? obServers;

    /// <summary>null while no server is selected.</summary>
    public PingTester.Server? SelectedMatchingSvr { get; private set; }

    public IReadOnlyList<TcpServer>? MatchingServers => matchingServers;

    /// <summary>
    /// Takes the server lists of a reply. A missing list changes nothing. All lists are ignored while the player waits for a friendly match
    /// or enters it, because both players must stay at the same match server.
    /// </summary>
    public void SetServers(Response? response)
    {
        if (response == null || FriendlyMatchManager.IsProcess)
            return;
        if (response.pvpServers is { Length: > 0 } battles)
            pvpServers = [.. battles];
        if (response.obServers is { Length: > 0 } watched)
            obServers = [.. watched];
        if (response.chatServers is { Length: > 0 } chats)
            TalkSystem.ChatServers = chats;
        if (response.matchingServers is not { Length: > 0 } matches)
            return;
        matchingServers = [.. matches];
        if (MainSystem.wasCreated)
            SearchAsyncBestMatchingServer(null);
    }

    /// <param name="found">Its first argument tells whether a server has answered. Only then is the second one the selected server.</param>
    public void SearchAsyncBestMatchingServer(Action<bool, TcpServer?>? found)
    {
        SelectedMatchingSvr = null;
        MainSystem.PingTester_.FindBestServer(
            PingTimeout,
            matchingServers,
            (success, best) =>
            {
                if (success)
                    SelectedMatchingSvr = best;
                found?.Invoke(success, best?.tcpSvr);
            }
        );
    }

    public void GetSelectedMatchingServer(Action<bool, TcpServer?> found)
    {
        if (SelectedMatchingSvr is { } selected)
            found(true, selected.tcpSvr);
        else
            SearchAsyncBestMatchingServer(found);
    }

    public static void StopSelectedMatchingServer() => MainSystem.PingTester_.StopFindBestServer();

    public TcpServer? FindPvpServer(int serverId) => pvpServers?.Find(server => server.serverId == serverId);

    public TcpServer? FindObserverServer(int serverId) => obServers?.Find(server => server.serverId == serverId);

    /// <summary>Selects the server at which another player waits for a friendly match, without testing how fast it is.</summary>
    public void AddMatchingServers(TcpServer server)
    {
        matchingServers ??= [];
        int at = matchingServers.FindIndex(known => known.serverId == server.serverId);
        if (at < 0)
            matchingServers.Add(server);
        else
            matchingServers[at] = server;
        SelectedMatchingSvr = new PingTester.Server(server);
    }
}
