using System.Collections;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;

namespace K.Network;

/// <summary>
/// One connection to a real-time server. A worker takes in what comes and cuts it into records; the owner's <see cref="OnUpdate"/> hands
/// them over on the main thread, where also everything else here happens.
/// </summary>
public partial class TcpNetClientAsync : Component
{
    private const int LogCapacity = 4096;

    /// <summary>Guards the socket, the ring buffer and the start of each receive and send.</summary>
    private readonly object socketLock = new();
    private readonly RecvPacketQueue recvQueue = new();

    private string serverIp = "";
    private int serverPort = 80;
    private Socket? socket;

    /// <summary>What goes through the socket when the server is on another machine.</summary>
    private Stream? safe;

    private Task sending = Task.CompletedTask;
    private Routine? connectCorutine;
    private Action<TcpResult>? on_ConnectToServer;
    private Action? onDisconnectAction;

    /// <summary>Seconds; 0 = the server may be silent for ever.</summary>
    private float pingTimeoutSec;

    /// <summary>Of the last connect or the last records handed over; 0 = none yet.</summary>
    private double lastRecvPacketTimeSec;

    /// <summary>Gets each record, and with none what became of the line. While there is no one, records wait.</summary>
    public Action<TcpResult, RecvPacket?>? on_RecvPacket;

    /// <summary>Told of each latency that the server has measured.</summary>
    public event Action<long>? on_LatencyBackUp;

    public enum ConnectState
    {
        Disconnected = 0,
        TryConnect = 1,
        Connected = 2,
    }

    public enum NetworkServerType
    {
        None = 0,
        Pvp = 1,
        Observe = 2,
        Chat = 3,
        Match = 4,
    }

    public virtual NetworkServerType serverType => NetworkServerType.None;

    public virtual int logFilter => (int)LogFilter.TCP_PVP;

    public string ServerName { get; private set; } = "";

    public string Host => serverIp;

    public int Port => serverPort;

    public long LatencyMs { get; private set; }

    public ConnectState connectState { get; private set; }

    public DebugLogger Logger_ { get; } = new();

    public void SetLogger(string tag, LogFilter filter)
    {
        Logger_.Initialize(tag, filter, "");
        Logger_.EnableSafeOnThread(LogCapacity);
    }

    public void SetServer(string serverIp, int port, string serverName)
    {
        this.serverIp = serverIp;
        serverPort = port;
        ServerName = serverName;
        Logger_.SetPrefix($"{serverName}_{port}");
        recvQueue.ClearQueue();
    }

    public bool HasHostAddress() => serverIp.Length > 0;

    public bool IsConnectState(ConnectState state) => connectState == state;

    /// <summary>Whoever reads sees the end of a line and drops it. To look at the socket beside him would take a line for dead whose records he has just taken.</summary>
    public bool IsConnectedSocket() => socket is { Connected: true };

    /// <summary>The result comes on the main thread.</summary>
    public void ConnectAsync(float timeoutsec, Action<TcpResult> _onConnectResult)
    {
        if (!HasHostAddress())
        {
            Logger_.LogError("Server ip empty");
            _onConnectResult(TcpResult.Fail_EmptyHostInfo);
            return;
        }
        Disconnect();
        OnTryConnect();
        LatencyMs = 0;
        on_ConnectToServer = _onConnectResult;
        connectCorutine = RunRoutine(Connect(timeoutsec));
    }

    /// <returns>False when nothing was sent.</returns>
    public bool Send(SendPacket p)
    {
        NetworkPackets.Command record = p.Record;
        lock (socketLock)
        {
            // before the owner knows that it is open the server waits for who he is, and a sealed one for its greeting
            if (socket is not { } open || !IsConnectState(ConnectState.Connected))
                return false;
            byte[] text = Encoding.UTF8.GetBytes(JsonFields.ToJson(record));
            if (
                AESCipher.Pack(MainSystem.userData.userId, record._cmdno, text, MainSystem.EncryptionPassword, isBigEndianHeader: false)
                is not { } frame
            )
            {
                Logger_.LogErrorFormat("send refused. cmd:{0} is too long: {1} bytes", record._cmdno, text.Length);
                return false;
            }
            try
            {
                if (safe != null)
                    sending = SendSafely(sending, safe, frame);
                else
                    open.BeginSend(frame, 0, frame.Length, SocketFlags.None, SendCallback, open);
                return true;
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                Logger_.LogErrorFormat("send exception. cmd:{0}, {1}", record._cmdno, e.Message);
                recvQueue.Enqueue(new RecvPacket(TcpResult.Fail_ExceptionSocket, record._cmdno, e.Message));
                return false;
            }
        }
    }

    public void RequestPingCheck() => Send(new(new NetworkPackets.Command { _cmdno = (int)NetworkPackets.CmdNo.pingCheck }));

    /// <summary>Runs once, at the next end of the connection.</summary>
    public void SetDisconnectAction(Action? action) => onDisconnectAction = action;

    public virtual void OnTryConnect() => connectState = ConnectState.TryConnect;

    public virtual void Disconnect()
    {
        EndRoutine(connectCorutine);
        connectCorutine = null;
        Action? farewell = onDisconnectAction;
        onDisconnectAction = null;
        farewell?.Invoke();
        connectState = ConnectState.Disconnected;
        lock (socketLock)
            Drop();
        lastRecvPacketTimeSec = 0;
        recvQueue.ClearQueue();
    }

    /// <summary>May be called several times a frame, also from within a step of the battle.</summary>
    public virtual void OnUpdate(float deltaTime)
    {
        if (on_RecvPacket != null && recvQueue.PacketCount > 0)
        {
            while (recvQueue.Dequeue() is { } packet)
                Hand(packet);
            if (IsConnectState(ConnectState.Connected))
                lastRecvPacketTimeSec = Clock.Awake;
        }
        if (
            socket != null
            && IsConnectState(ConnectState.Connected)
            && pingTimeoutSec > 0
            && lastRecvPacketTimeSec > 0
            && Clock.Awake - lastRecvPacketTimeSec > pingTimeoutSec
        )
            OnDetectedDisconnect(TcpResult.Fail_TimeoutPing);
        Logger_.PrintLog();
    }

    public void OnDetectedDisconnect(TcpResult reason)
    {
        on_RecvPacket?.Invoke(reason, null);
        Disconnect();
    }

    /// <param name="ms">0 = the server may be silent for ever.</param>
    public void SetPingTimeOut(int ms) => pingTimeoutSec = ms * 0.001f;

    /// <summary>Seconds since the server was last heard of.</summary>
    public float GetPingElapsedTime() => (float)(Clock.Awake - lastRecvPacketTimeSec);

    public void UpdateLatencyTime(int ms)
    {
        LatencyMs = ms;
        on_LatencyBackUp?.Invoke(ms);
    }

    public LatencyState GetLatencyState()
    {
        GameConfigAsset.Tcp limits = MainSystem.ConfigTcp;
        return LatencyMs <= limits.laytencyGoodMs ? LatencyState.Good
            : LatencyMs <= limits.laytencyBadMs ? LatencyState.Bad
            : LatencyMs <= limits.laytencyVeryBadMs ? LatencyState.VeryBad
            : LatencyState.WorstBad;
    }

    protected virtual void SendCallback_Internal(IAsyncResult ar) => ((Socket)ar.AsyncState!).EndSend(ar);

    protected override void HookDestroyed() => Disconnect();

    /// <summary>One after the other, and never on the frame's time.</summary>
    private static async Task SendSafely(Task before, Stream line, byte[] frame)
    {
        await before.ConfigureAwait(false);
        try
        {
            await line.WriteAsync(frame).ConfigureAwait(false);
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException)
        {
            // the receiving side reports a broken line
        }
    }

    /// <summary>Whoever throws loses only this one record.</summary>
    private void Hand(RecvPacket packet)
    {
        try
        {
            on_RecvPacket?.Invoke(packet.result, packet);
        }
        catch (Exception e)
        {
            Debug.LogException(e);
        }
    }

    private void SendCallback(IAsyncResult ar)
    {
        lock (socketLock)
        {
            if (ar.AsyncState != socket)
                return;
            try
            {
                SendCallback_Internal(ar);
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                // the receiving side reports a broken line
            }
        }
    }

    private IEnumerator Connect(float timeoutsec)
    {
        double start = Clock.Awake;
        Task<IPAddress[]> lookup = Spared(Dns.GetHostAddressesAsync(serverIp));
        while (!lookup.IsCompleted)
        {
            if (Clock.Awake - start > timeoutsec)
            {
                OnConnectResult(TcpResult.Fail_ConnectTimeout);
                yield break;
            }
            yield return null;
        }

        TcpResult result = BeginConnect(lookup, out Task? connecting);
        if (result != TcpResult.OK)
        {
            OnConnectResult(result);
            yield break;
        }
        while (!connecting!.IsCompleted)
        {
            if (Clock.Awake - start > timeoutsec)
            {
                OnConnectResult(TcpResult.Fail_ConnectTimeout);
                yield break;
            }
            yield return null;
        }
        result = EndConnect(connecting);
        if (result == TcpResult.OK && SealedLine.Expected.Length > 0)
        {
            Task<Stream> greeting = Spared(SealedLine.Greet(socket!));
            while (!greeting.IsCompleted && Clock.Awake - start <= timeoutsec)
                yield return null;
            if (greeting.IsCompletedSuccessfully)
                safe = greeting.Result;
            else
                result = greeting.IsCompleted ? TcpResult.Fail_NotConnectedSocket : TcpResult.Fail_ConnectTimeout;
        }
        if (result == TcpResult.OK)
            BeginReceive(socket!, safe);
        OnConnectResult(result);
    }

    /// <summary>Whoever stops waiting for it never hears how it ended: that is no crash.</summary>
    internal static T Spared<T>(T task)
        where T : Task
    {
        _ = task.ContinueWith(static late => late.Exception, default, TaskContinuationOptions.OnlyOnFaulted, TaskScheduler.Default);
        return task;
    }

    private TcpResult BeginConnect(Task<IPAddress[]> lookup, out Task? connecting)
    {
        connecting = null;
        IPAddress[] addresses;
        try
        {
            // a machine's name may lead to addresses on which nobody listens: the first that answers is it
            addresses = lookup.GetAwaiter().GetResult();
            // one that says nothing would take all the time there is: the one by which the player has signed in comes first
            if (
                Uri.TryCreate(HTTP.Client.serverUrl, UriKind.Absolute, out Uri? known)
                && IPAddress.TryParse(known.IdnHost, out IPAddress? way)
            )
                addresses = [.. addresses.OrderByDescending(way.Equals)];
            socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { Blocking = true, NoDelay = true };
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            Logger_.LogErrorFormat("connectRoutine exception. connect: {0}", e.Message);
            return TcpResult.Fail_ExceptionDNS;
        }
        try
        {
            connecting = Spared(socket.ConnectAsync(addresses, serverPort));
            return TcpResult.OK;
        }
        catch (SocketException e)
        {
            Logger_.LogErrorFormat("beginConnect exception. SocketException: {0}, {1}", e.SocketErrorCode, e.Message);
            return TcpResult.Fail_ExceptionConnect1;
        }
        catch (Exception e) when (e is ArgumentException or InvalidOperationException or NotSupportedException)
        {
            Logger_.LogErrorFormat("beginConnect exception. Exception: {0}", e.Message);
            return TcpResult.Fail_ExceptionConnect2;
        }
    }

    private TcpResult EndConnect(Task connecting)
    {
        Socket own = socket!;
        try
        {
            connecting.GetAwaiter().GetResult();
        }
        catch (SocketException e)
        {
            Logger_.LogErrorFormat("EndConnect exception. connect: {0}, {1}", e.SocketErrorCode, e.Message);
        }
        return own.Connected ? TcpResult.OK : TcpResult.Fail_NotConnectedSocket;
    }

    private void BeginReceive(Socket own, Stream? opened) => _ = Task.Run(() => Receive(own, opened));

    private void OnConnectResult(TcpResult result)
    {
        connectCorutine = null;
        if (result == TcpResult.OK)
        {
            lastRecvPacketTimeSec = Clock.Awake;
            connectState = ConnectState.Connected;
        }
        else
        {
            Disconnect();
        }
        on_ConnectToServer?.Invoke(result);
    }
}
