using System.Collections;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;

namespace K.Network;

/// <summary>
/// A connection to a real-time server. A worker thread receives data and divides it into records. <see cref="OnUpdate"/> passes them on in
/// the main thread, where the other public methods run, too.
/// </summary>
public partial class TcpNetClientAsync : Component
{
    private const int LogCapacity = 4096;

    /// <summary>Guards the socket, <see cref="recvBuf"/> and the start of each send.</summary>
    private readonly object socketLock = new();
    private readonly RecvPacketQueue recvQueue = new();

    private string serverIp = "";
    private int serverPort = 80;
    private Socket? socket;

    /// <summary>
    /// Encrypted stream over the socket. Null without a connection. Also null if only this computer can reach the server, because the
    /// connection needs no encryption then.
    /// </summary>
    private Stream? encrypted;

    /// <summary>The last write to the encrypted stream.</summary>
    private Task sending = Task.CompletedTask;

    private Routine? connectCorutine;
    private Action<TcpResult>? on_ConnectToServer;
    private Action? onDisconnectAction;

    /// <summary>Seconds without a packet after which the connection counts as lost. 0: no limit.</summary>
    private float pingTimeoutSec;

    /// <summary><see cref="Clock.Awake"/> when the connection was opened or packets were last passed on. 0 without a connection.</summary>
    private double lastRecvPacketTimeSec;

    /// <summary>
    /// Gets each packet. Gets null instead when <see cref="OnDetectedDisconnect"/> ends the connection. While nothing is set here, packets
    /// wait.
    /// </summary>
    public Action<TcpResult, RecvPacket?>? on_RecvPacket;

    /// <summary>Called with each latency that the server sends, in milliseconds.</summary>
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

    /// <summary>
    /// Whether the socket was connected when it was last used. Doesn't poll the socket, because an open connection could look closed while
    /// the receiving thread reads from it. That thread notices the end of a connection and closes the socket.
    /// </summary>
    public bool IsConnectedSocket() => socket is { Connected: true };

    /// <summary>The callback runs on the main thread.</summary>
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
            // Send nothing before Connected. The encryption may not be ready yet, and the first record tells the server what the connection
            // is for.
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
                if (encrypted != null)
                    sending = SendEncrypted(sending, encrypted, frame);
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

    /// <summary>The action runs once, when the connection ends.</summary>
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
            CloseSocket();
        lastRecvPacketTimeSec = 0;
        recvQueue.ClearQueue();
    }

    /// <summary>
    /// Passes on received packets and checks the timeout. It can be called several times in a frame, because live battles call it, too.
    /// </summary>
    public virtual void OnUpdate(float deltaTime)
    {
        if (on_RecvPacket != null && recvQueue.PacketCount > 0)
        {
            while (recvQueue.Dequeue() is { } packet)
                Deliver(packet);
            if (IsConnectState(ConnectState.Connected))
                lastRecvPacketTimeSec = Clock.Awake;
        }
        bool hasTimeout = pingTimeoutSec > 0 && lastRecvPacketTimeSec > 0;
        if (socket != null && IsConnectState(ConnectState.Connected) && hasTimeout && Clock.Awake - lastRecvPacketTimeSec > pingTimeoutSec)
            OnDetectedDisconnect(TcpResult.Fail_TimeoutPing);
        Logger_.PrintLog();
    }

    public void OnDetectedDisconnect(TcpResult reason)
    {
        on_RecvPacket?.Invoke(reason, null);
        Disconnect();
    }

    /// <param name="ms">0: no limit.</param>
    public void SetPingTimeOut(int ms) => pingTimeoutSec = ms * 0.001f;

    /// <summary>
    /// Seconds since packets were last passed on, or since the connection was opened. Means nothing without a connection.
    /// </summary>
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

    /// <summary>Waits for the former record and sends this one, without blocking the main thread.</summary>
    private static async Task SendEncrypted(Task before, Stream line, byte[] frame)
    {
        await before.ConfigureAwait(false);
        try
        {
            await line.WriteAsync(frame).ConfigureAwait(false);
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException)
        {
            // the receiving thread reports the lost connection
        }
    }

    /// <summary>Passes on a packet. An exception in the callback loses only this packet.</summary>
    private void Deliver(RecvPacket packet)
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
                // the receiving thread reports the lost connection
            }
        }
    }

    private IEnumerator Connect(float timeoutsec)
    {
        double start = Clock.Awake;
        Task<IPAddress[]> lookup = ObserveErrors(Dns.GetHostAddressesAsync(serverIp));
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
            Task<Stream> greeting = ObserveErrors(SealedLine.Greet(socket!));
            while (!greeting.IsCompleted && Clock.Awake - start <= timeoutsec)
                yield return null;
            if (greeting.IsCompletedSuccessfully)
                encrypted = greeting.Result;
            else
                result = greeting.IsCompleted ? TcpResult.Fail_NotConnectedSocket : TcpResult.Fail_ConnectTimeout;
        }
        if (result == TcpResult.OK)
            BeginReceive(socket!, encrypted);
        OnConnectResult(result);
    }

    /// <summary>
    /// Reads the exception if the task fails. Otherwise .NET would report it as unobserved when nobody waits for the task any more.
    /// </summary>
    internal static T ObserveErrors<T>(T task)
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
            // A host name can have several addresses, and not all of them may answer. They are tried one after the other.
            addresses = lookup.GetAwaiter().GetResult();
            // An address without an answer would use up all the time, so try the one first that the HTTP requests use.
            if (
                Uri.TryCreate(HTTP.Client.serverUrl, UriKind.Absolute, out Uri? login)
                && IPAddress.TryParse(login.IdnHost, out IPAddress? loginAddress)
            )
                addresses = [.. addresses.OrderByDescending(loginAddress.Equals)];
            socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { Blocking = true, NoDelay = true };
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            Logger_.LogErrorFormat("connectRoutine exception. connect: {0}", e.Message);
            return TcpResult.Fail_ExceptionDNS;
        }
        try
        {
            connecting = ObserveErrors(socket.ConnectAsync(addresses, serverPort));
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
