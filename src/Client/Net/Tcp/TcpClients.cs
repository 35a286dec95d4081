using K.NetworkPackets;

namespace K.Network;

/// <summary>
/// Holds the connections to the real-time servers: for playing and watching battles, for the chat, and for the search for opponents. The
/// objects live as long as <see cref="MainSystem"/> and are used for many connections.
/// </summary>
public sealed class TcpClients : Component
{
    private const int PoolCapacity = 100;

    private static TcpClients? instance_;

    public TcpNetClientGame game = null!;
    public TcpNetClientObserve observe = null!;
    public TcpNetClientChat chat = null!;
    public TcpNetClientMatch match = null!;

    private readonly Queue<TcpNetClientAsync> clientsPool = new(PoolCapacity);
    private SceneObject poolRoot = null!;

    public static bool WasCreated => instance_.IsAlive();

    public static TcpClients Instance => instance_!;

    private TcpNetClientAsync[] All => [game, observe, chat, match];

    /// <param name="isObserve">True for a battle that the player only watches.</param>
    public TcpNetClientGame GetSvr(bool isObserve) => isObserve ? observe : game;

    public void SetOnRecvPacket(bool isObserve, Action<TcpResult, RecvPacket?>? _onRecvPacket) =>
        GetSvr(isObserve).on_RecvPacket = _onRecvPacket;

    public bool GetIsRecvGameOver(bool isObserve) => GetSvr(isObserve).isRecvGameOver;

    public void OnReceiveGameOver(bool isObserve) => GetSvr(isObserve).OnReceiveGameOver();

    public void OnDisconnnect(bool isObserve) => GetSvr(isObserve).Disconnect();

    public DebugLogger GetLogger(bool isObserve) => GetSvr(isObserve).Logger_;

    public void OnSendAck(bool isObserve) => GetSvr(isObserve).SendAck();

    public void OnRecvGamePint(bool isObserve, GamePing ping) => GetSvr(isObserve).OnRecvGamePing(ping);

    public void OnSendGameAck(bool isObserve, GamePing ping) => GetSvr(isObserve).SendGameAck(ping);

    public void OnSendGamePacket(bool isObserve, GamePacket command) => GetSvr(isObserve).SendGamePacket(command);

    public void OnSendEmoticon(bool isObserve, EmoticonPacket emoticon) => GetSvr(isObserve).SendEmoticon(emoticon);

    public void OnSendGameOver(bool isObserve, GameOver gameOver) => GetSvr(isObserve).SendGameOver(gameOver);

    /// <summary>
    /// Passes on all received packets. Called in each frame of the client, and in a battle with a server also before each frame of the
    /// battle.
    /// </summary>
    public void OnUpdate(float deltaTime)
    {
        game.OnUpdate(deltaTime);
        observe.OnUpdate(deltaTime);
        chat.OnUpdate(deltaTime);
        match.OnUpdate(deltaTime);
    }

    public void DisconnectAll() => Array.ForEach(All, static client => client.Disconnect());

    public void OnRestart() =>
        Array.ForEach(
            All,
            static client =>
            {
                client.EndRoutines();
                client.Disconnect();
            }
        );

    /// <summary>Closes the connection for the search for opponents when the window is minimised, or after the computer has slept.</summary>
    public void OnApplicationPaused(bool pause)
    {
        if (pause && match.IsConnectedSocket())
            match.OnDetectedDisconnect(TcpResult.Fail_AppBackground);
    }

    /// <summary>Takes a connection from the pool. The caller has to call its <c>OnUpdate</c>.</summary>
    public TcpNetClientAsync PopNetClient()
    {
        if (!clientsPool.TryDequeue(out TcpNetClientAsync? client))
            return Make<TcpNetClientAsync>(poolRoot, "tcp", LogFilter.TCP);
        client.Enabled = true;
        return client;
    }

    public void PushNetClient(TcpNetClientAsync client)
    {
        client.Logger_.PrintLog();
        client.Enabled = false;
        clientsPool.Enqueue(client);
    }

    protected override void HookCreated()
    {
        instance_ = this;
        game = Make<TcpNetClientGame>(Obj, "pvp", LogFilter.TCP_PVP);
        observe = Make<TcpNetClientObserve>(Obj, "observe", LogFilter.TCP_PVP);
        chat = Make<TcpNetClientChat>(Obj, "chat", LogFilter.TCP_CHAT);
        match = Make<TcpNetClientMatch>(Obj, "match", LogFilter.TCP_MATCH);
        poolRoot = Engine.New("pool", Transform);
        game.on_LatencyBackUp += MainSystem.LogManager.backUpLatencyMs;
        observe.on_LatencyBackUp += MainSystem.LogManager.backUpLatencyMs;
    }

    protected override void HookDestroyed()
    {
        if (instance_ == this)
            instance_ = null;
    }

    private static T Make<T>(SceneObject home, string tag, LogFilter filter)
        where T : TcpNetClientAsync, new()
    {
        T client = home.Add<T>();
        client.SetLogger(tag, filter);
        return client;
    }
}
