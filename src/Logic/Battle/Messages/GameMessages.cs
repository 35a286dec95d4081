/*
 * Carries the data that a client and the game server exchange during a live battle, as plain
 * fields on classes derived from Command. A constructor that stores a CmdNo value in _cmdno gives
 * the message its number as soon as it is created. Join, JoinObserver, GamePing and ObserverList
 * have no such constructor, so they start with whatever number Command gives them. Battle commands
 * travel as a GamePacket inside Move or MoveArray, and the results as one TcpGameOver per side
 * inside GameOver.
 */
using K.Logic;

namespace K.NetworkPackets;

/// <summary>Sent by a player to join a live battle on the game server.</summary>
public class Join : Command
{
    public long uid;
    public string sid = "";
    public long gameId;
    public string gameKey = "";
    public GAME_TYPE modeId;
    public int mapColor;
    public bool resume;
    public int seasonKey;
}

public class JoinObserver : Command
{
    public long uid;
    public string sid = "";
    public string nick = "";
    public long gameId;
    public bool isLumenTv;
}

public class Ready : Command
{
    public Ready() => _cmdno = (int)CmdNo.ready;
}

public class Ack : Command
{
    public Ack() => _cmdno = (int)CmdNo.ack;
}

public class Error : Command
{
    public Error() => _cmdno = (int)CmdNo.error;
}

public class DoneLoading : Command
{
    public string gameoverMsg = "";

    public DoneLoading() => _cmdno = (int)CmdNo.doneloading;
}

/// <summary>Sends a battle command. When the server passes it on, it adds the play time.</summary>
public class Move : Command
{
    public GamePacket? gamePacket;
    public long playtime_msec;

    public Move() => _cmdno = (int)CmdNo.move;
}

public class MoveArray : Command
{
    /// <summary>
    /// Starts empty instead of null, so a new message can be looped over at once, whereas
    /// Move.gamePacket is null until it is set.
    /// </summary>
    public GamePacket[] list = [];

    public MoveArray() => _cmdno = (int)CmdNo.moveArray;
}

/// <summary>An emoticon that a player or a spectator shows in a battle.</summary>
public class EmoticonPacket : IGamePacket
{
    public int emoticonId;
    public long observerTargetUid;
}

public class Emoticon : Command
{
    /// <summary>
    /// EmoticonPacket is not a Command itself, so this message carries it. Null until it is set.
    /// </summary>
    public EmoticonPacket? _emoticon;

    public Emoticon() => _cmdno = (int)CmdNo.emoticon;
}

public class GamePing : Command
{
    public long playtime_msec;
    public int ping_id;
    public int last_ping_msec;
}

public class GamePingAck : Command
{
    public int ping_id;

    public GamePingAck() => _cmdno = (int)CmdNo.gamePingAck;
}

public class CardUseCount
{
    public int cardBaseId;
    public int count;
    public int cost;
}

/// <summary>The results of one side in <see cref="GameOver"/>.</summary>
public class TcpGameOver
{
    public int dmgToOpponent;
    public int destroyTowerCount;
    public bool isDestroyTower;
    public CardUseCount[] cardUseCount = [];
}

public class GameOver : Command
{
    /// <summary>
    /// Both sides are null until they are set, so a reader has to check them.
    /// </summary>
    public TcpGameOver? my;
    public TcpGameOver? opponent;
    public int result;
    public int myTeam;
    public bool destroyedTower;
    public int timeRemain;
    public int totalPlayTimeMs;
    public int friendly;

    public GameOver() => _cmdno = (int)CmdNo.gameover;
}

public class Observer
{
    public long uid;
    public string nick = "";
}

public class ObserverList : Command
{
    public int count;
    public Observer[] list = [];
    public bool isLumenTv;
}
