using K.NetworkPackets;

namespace K.Network;

/// <summary>
/// The connection to a battle server. Results of sending are ignored, because the receiving thread reports a lost connection.
/// </summary>
public class TcpNetClientGame : TcpNetClientAsync
{
    /// <summary>Whether the battle is over or the player is about to leave it. Then the end of the connection is no error.</summary>
    public bool isRecvGameOver { get; private set; }

    public override NetworkServerType serverType => NetworkServerType.Pvp;

    public override void OnTryConnect()
    {
        base.OnTryConnect();
        isRecvGameOver = false;
    }

    public void JoinRoom(GAME_TYPE gameType) => Send(MainSystem.userData.CreatePacket_Join(gameType));

    public void ReJoinRoom(GAME_TYPE gameType) => Send(MainSystem.userData.CreatePacket_ReJoin(gameType));

    /// <summary>Tells the server that this player has loaded the battle.</summary>
    /// <param name="gameoverMsg">Message that the server posts in the chat of the player's team at the end of a friendly match.</param>
    public void SendDoneLoading(string? gameoverMsg) => Send(new DoneLoading { gameoverMsg = gameoverMsg ?? "" });

    /// <summary>Tells the server that the intro is over and the battle can begin.</summary>
    public void SendReady(Ready ready) => Send(ready);

    public void SendGameOver(GameOver gameOver) => Send(gameOver);

    public void SendDraftHrChoice(DraftHrChoice choice) => Send(choice);

    public void SendDraftCardChoice(DraftCardChoice choice) => Send(choice);

    public void SendDraftMapChoice(DraftMapChoice choice) => Send(choice);

    public void SendDraftHrPick(DraftHrPick pick) => Send(pick);

    public void SendDraftMapPick(DraftMapPick pick) => Send(pick);

    public void SendGamePacket(GamePacket command) => Send(new Move { gamePacket = command });

    public void SendGamePacketArray(GamePacket[] commands) => Send(new MoveArray { list = commands });

    public void SendEmoticon(EmoticonPacket emoticon) => Send(new Emoticon { _emoticon = emoticon });

    public void SendAck() => Send(new Ack());

    public void SendGameAck(GamePing ping) => Send(new GamePingAck { ping_id = ping.ping_id });

    /// <summary>Takes the latency and the time of the battle from a ping of the server.</summary>
    public void OnRecvGamePing(GamePing ping)
    {
        UpdateLatencyTime(ping.last_ping_msec);
        OnRecvPlayingGameTime(ping.playtime_msec);
    }

    public static void OnRecvPlayingGameTime(long playtime_msec)
    {
        K.Logic.GameMain match = MainSystem.GameMain;
        if (match.Simulator_ == null)
            return;
        if (playtime_msec > 0)
            match.Simulator_.FrameController.SetServerPlayTime(playtime_msec);
        MainSystem.userData.GetRoom(match.IsObserve).nowPlayTimeMs = playtime_msec;
    }

    public void OnReceiveGameOver() => isRecvGameOver = true;

    protected void Send(Command record) => Send(new SendPacket(record));
}

/// <summary>The connection for watching a battle.</summary>
public sealed class TcpNetClientObserve : TcpNetClientGame
{
    public override NetworkServerType serverType => NetworkServerType.Observe;

    public void ObserveJoinRoom(GAME_TYPE _gameType, long _gameId, bool _isLumenTv) =>
        Send(MainSystem.userData.CreatePacket_ObserveJoin(_gameId, _isLumenTv));
}
