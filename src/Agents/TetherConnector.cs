using System.Diagnostics;
using System.Net;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using HalyardAI.Feature;
using K.Logic.AI_ML;
using NetMQ;
using NetMQ.Sockets;
using Action = K.Logic.AI_ML.Action;

namespace HalyardAI.Network;

/// <summary>
/// Asks another program, the model server, for the next action of one side in a battle. Each request has a socket of its own, so a lost
/// answer doesn't block later requests.
/// </summary>
public sealed class TetherConnector
{
    public const int DEFAULT_TIMEOUT_MS_SYNC_MODE = 100;
    public const int DEFAULT_TIMEOUT_MS_ASYNC_MODE = 350;
    public const int SERVER_DIAGNOSTIC_TRY_COUNT = 5;
    public const int TIMEOUT_MS_THRESHOLD_MULTIPLIER = 2;
    private const string TCP_ENDPOINT_FORMAT = "tcp://{0}";
    private const string EMPTY_ACTION_OUTPUT = "{}";

    /// <summary>An answer consists of a few numbers, so longer messages are refused.</summary>
    private const int MaxAnswerBytes = 64 * 1024;

    /// <summary>
    /// Largest number of requests of <see cref="QueryModelAsync"/> that can wait for an answer at the same time. Further ones are not sent.
    /// </summary>
    private const int MaxRequestsInFlight = 4;

    private int requestsInFlight;

    /// <param name="allowRemote">Allows a server on another computer. Without it, the address of such a server causes an exception.</param>
    public TetherConnector(string address, int timeoutMs, bool allowRemote = false)
    {
        if (!allowRemote && !IsThisMachine(address))
            throw new ArgumentException(
                $"Agent address {address} is not on this machine. Allow remote agents in the settings to use it.",
                nameof(address)
            );
        Address = address;
        TimeoutMs = timeoutMs;
    }

    public string Address { get; }

    public int TimeoutMs { get; private set; }

    public TimeSpan TimeoutSync => TimeSpan.FromMilliseconds(TimeoutMs == 0 ? DEFAULT_TIMEOUT_MS_SYNC_MODE : TimeoutMs);

    public TimeSpan TimeoutAsync => TimeSpan.FromMilliseconds(TimeoutMs == 0 ? DEFAULT_TIMEOUT_MS_ASYNC_MODE : TimeoutMs);

    private static bool IsThisMachine(string address)
    {
        string host = address[..Math.Max(0, address.LastIndexOf(':'))].Trim('[', ']');
        return host.Equals("localhost", StringComparison.OrdinalIgnoreCase)
            || (IPAddress.TryParse(host, out IPAddress? ip) && IPAddress.IsLoopback(ip));
    }

    /// <summary>Waits for the answer, and the battle waits meanwhile. Sending and receiving can each take as long as the timeout.</summary>
    public Action? QueryModelSync(CombinedStatus status) => SendAndTryReceiveFrameString(TimeoutSync, GetSendData(status));

    /// <summary>Writes the request on the calling thread, because the next request reuses the same <paramref name="status"/>.</summary>
    public void QueryModelAsync(CombinedStatus status, Halyard halyard)
    {
        if (Interlocked.Increment(ref requestsInFlight) > MaxRequestsInFlight)
        {
            Interlocked.Decrement(ref requestsInFlight);
            return;
        }
        string request = GetSendData(status);
        Task.Run(() => RequestAction(request, halyard));
    }

    private void RequestAction(string request, Halyard halyard)
    {
        try
        {
            halyard.AsyncActionResponse = SendAndTryReceiveFrameString(TimeoutAsync, request);
        }
        finally
        {
            Interlocked.Decrement(ref requestsInFlight);
        }
    }

    public static string GetSendData(CombinedStatus status)
    {
        StringBuilder text = new("{\"status\":[");
        text.Append(LogicMain.Json.ToJson(status)).Append("],\"filter\":[");
        text.AppendJoin(',', FilterRLE.MakeFilter(new[] { status }));
        return text.Append("]}").ToString();
    }

    private Action? SendAndTryReceiveFrameString(TimeSpan timeout, string request)
    {
        try
        {
            using RequestSocket socket = new();
            socket.Options.Linger = TimeSpan.Zero;
            socket.Options.MaxMsgSize = MaxAnswerBytes;
            socket.Connect(string.Format(TCP_ENDPOINT_FORMAT, Address));
            if (
                !socket.TrySendFrame(timeout, request)
                || !socket.TryReceiveFrameString(timeout, out string? answer)
                || answer == EMPTY_ACTION_OUTPUT
            )
                return null;
            return LogicMain.Json.FromJson<Action>(answer);
        }
        catch (Exception e)
        {
            LogicMain.DebugLog_.LogException(e, "[Halyard] No answer from the agent.");
            return null;
        }
    }

    /// <summary>
    /// Sets the timeout to twice the time of the slowest of a few test requests, unless <see cref="TimeoutMs"/> is longer already.
    /// </summary>
    public void AutomaticTimeoutSetter(Feature.Feature feature)
    {
        Observations observations = new();
        observations.Initilize();
        QueryModelSync(feature.ProcessInfos(observations, new AvailableActions()));
        int slowest = TimeoutMs / 2;
        for (int i = 0; i < SERVER_DIAGNOSTIC_TRY_COUNT; i++)
        {
            Stopwatch watch = Stopwatch.StartNew();
            QueryModelSync(feature.ProcessInfos(observations, new AvailableActions()));
            slowest = Math.Max(slowest, (int)watch.ElapsedMilliseconds);
        }
        TimeoutMs = slowest * TIMEOUT_MS_THRESHOLD_MULTIPLIER;
    }

    /// <summary>Closes the messaging library; to be called once, when the application ends.</summary>
    public static void Cleanup() => NetMQConfig.Cleanup(false);
}
