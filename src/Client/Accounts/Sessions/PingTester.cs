/*
 * Measures servers by sending each candidate a ping over a pooled client. FindBestServer collects
 * the candidates and starts the Search routine, which polls until one has answered or time is up,
 * and then reports to all waiting callers. Meanwhile HookFrame drives the clients, whose callbacks
 * write pingTime. The delegate bestServerDelegate holds the callers and also marks a search as
 * running.
 */
using System.Collections;
using K.HTTP;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>Connects to several servers at once, and selects the one that answers first, or another server of the same region.</summary>
public sealed class PingTester : Component
{
    /// <summary>
    /// Larger than a real ping time, so that unanswered servers sort last and IsDone can test for
    /// it.
    /// </summary>
    private const float NoAnswer = 9999;
    private const float ConnectTimeout = 5;
    private const float CheckInterval = 0.1f;

    private readonly List<Server> serverList = [];
    private IReadOnlyList<TcpServer> allSvrlist = [];
    private BestServerDelegate? bestServerDelegate;
    private FindMode findMode = FindMode.OneOfRegion;
    private Routine? search;

    public delegate void BestServerDelegate(bool success, Server? best);

    public enum FindMode
    {
        /// <summary>Asks all servers, and selects any server in the region of the one that answers first.</summary>
        ALL = 0,

        /// <summary>Asks one server of each region, and selects the one that answers first.</summary>
        OneOfRegion = 1,
    }

    public bool IsSearching => bestServerDelegate != null;

    /// <summary>Starts a search. If one is already running, its result also goes to this caller.</summary>
    public void FindBestServer(float timeout, IReadOnlyList<TcpServer>? svrlist, BestServerDelegate found)
    {
        if (svrlist is not { Count: > 0 })
        {
            // call `found` even without servers, because the caller waits for it
            Debug.LogError("[E][PingTester] svrlist is empty");
            found(false, null);
            return;
        }
        // Read before the delegate is extended, because IsSearching looks at that very delegate. A
        // caller who joins a running search gets its result, and his own timeout and server list
        // are not used.
        bool isFirst = !IsSearching;
        bestServerDelegate += found;
        if (!isFirst)
            return;
        // Clears what an ended search left behind: StopFindBestServer drops the callers and the
        // routine, but leaves the servers in the list.
        Stop();
        allSvrlist = svrlist;
        // The manifest's number is cast directly: 0 is ALL, and other values act like OneOfRegion,
        // since the code only compares with ALL.
        if (MainSystem.Manifest_.web_svr.url.Length > 0)
            findMode = (FindMode)MainSystem.Manifest_.development.findsvrmode;
        serverList.AddRange(Candidates().Select(static server => new Server(server)));
        search = RunRoutine(Search(timeout));
    }

    /// <summary>
    /// The waiting callers are forgotten without being called, so they must not depend on an answer
    /// after this.
    /// </summary>
    public void StopFindBestServer()
    {
        bestServerDelegate = null;
        EndRoutine(search);
        search = null;
    }

    protected override void HookFrame()
    {
        foreach (Server server in serverList)
            server.netClient?.OnUpdate(Clock.Delta);
    }

    protected override void HookDestroyed() => bestServerDelegate = null;

    private IEnumerable<TcpServer> Candidates()
    {
        if (findMode == FindMode.ALL)
            return allSvrlist;
        // A copy is shuffled, so the caller's list keeps its order. DistinctBy keeps the first
        // server of each region: A1, A2, B1 shuffled to A2, B1, A1 gives A2 and B1, so the load
        // spreads over a region.
        List<TcpServer> shuffled = [.. allSvrlist];
        shuffled.Shuffle(DateTime.Now.Millisecond);
        return shuffled.DistinctBy(static server => server.region);
    }

    private IEnumerator Search(float timeout)
    {
        yield return null;
        foreach (Server server in serverList)
            server.Ask();
        // Counts the intended waits rather than measured time: a timeout of 5 means about 50
        // checks. The loop ends with the first check that finds an answer.
        for (float elapsed = 0; elapsed <= timeout && !serverList.Exists(static server => server.IsDone); elapsed += CheckInterval)
            yield return Wait.Seconds(CheckInterval);

        // If several servers answered within one interval, the shortest ping wins. The list is
        // never empty here, because FindBestServer refuses empty lists.
        Server best = serverList.MinBy(static server => server.pingTime)!;
        if (findMode == FindMode.ALL && best.IsDone)
        {
            // any server of the region will do
            TcpServer[] near = [.. allSvrlist.Where(server => server.region == best.Region)];
            // The chosen neighbor takes over the measured ping time, because without it IsDone
            // would be false and the search would count as failed.
            best = new Server(near[K.Utils.Random.RandomRange(0, near.Length)]) { pingTime = best.pingTime };
        }
        // Cleared first so that Stop does not end the routine that is just running, before it has
        // reported.
        search = null;
        Stop();
        // The callers are taken out before they are called. A callback that starts another search
        // would otherwise join this finished one and wait forever.
        BestServerDelegate? waiting = bestServerDelegate;
        bestServerDelegate = null;
        // The best server is passed even if none answered, so callers have to check the first
        // argument.
        waiting?.Invoke(best.IsDone, best);
    }

    private void Stop()
    {
        EndRoutine(search);
        search = null;
        foreach (Server server in serverList)
            server.Detach();
        serverList.Clear();
    }

    /// <summary>A server with its ping time.</summary>
    public sealed class Server(TcpServer server)
    {
        /// <summary>Seconds from the connection to the answer, or <see cref="NoAnswer"/>.</summary>
        public float pingTime { get; set; } = NoAnswer;

        public TcpServer tcpSvr { get; } =
            new()
            {
                port = server.port,
                host = server.host,
                name = server.name,
                region = server.region,
                serverId = server.serverId,
            };

        /// <summary>null unless an answer is expected.</summary>
        public TcpNetClientAsync? netClient { get; private set; }

        public bool IsDone => pingTime < NoAnswer;

        public string Region => tcpSvr.region;

        public string IP => tcpSvr.host;

        public int PingTimeToInt => (int)pingTime;

        public override string ToString() =>
            $"{tcpSvr.name}_{tcpSvr.port} : ping={pingTime}, {tcpSvr.region}, {tcpSvr.serverId}, {tcpSvr.host}";

        internal void Ask()
        {
            Detach();
            // The local variable keeps the client for the callback, as the property can be cleared
            // by Detach in the meantime.
            TcpNetClientAsync client = netClient = TcpClients.Instance.PopNetClient();
            client.SetServer(tcpSvr.host, tcpSvr.port, tcpSvr.name);
            client.ConnectAsync(
                ConnectTimeout,
                result =>
                {
                    // The ping time stays at NoAnswer, so a server that can't be reached just
                    // never counts as done.
                    if (result != TcpResult.OK)
                    {
                        Detach();
                        return;
                    }
                    client.on_RecvPacket = OnAnswer;
                    client.RequestPingCheck();
                }
            );
        }

        internal void Detach()
        {
            if (netClient is not { } client)
                return;
            // Cleared first, so a repeated call returns at once and the same client can't enter
            // the pool twice. The handler is removed too, before another user gets the client.
            netClient = null;
            client.on_RecvPacket = null;
            client.Disconnect();
            if (TcpClients.WasCreated)
                TcpClients.Instance.PushNetClient(client);
        }

        private void OnAnswer(TcpResult result, RecvPacket? packet)
        {
            // Other packets are ignored, and the wait for the ping answer goes on. A failed result
            // falls through to Detach without a ping time.
            if (result == TcpResult.OK && packet?.cmdNo != (int)CmdNo.pingCheck)
                return;
            if (result == TcpResult.OK)
                pingTime = netClient!.GetPingElapsedTime();
            Detach();
        }
    }
}
