/*
 * Defines what the client and the match server tell each other while an opponent is searched for,
 * up to the server and game id of the battle that was found. Each concrete message writes its
 * MatchCmdNo into the _cmdno field inherited from the network command, and the rest is plain data.
 * After the fields of a MatchMade have been filled, PostProcess completes them: for an AI opponent
 * the call runs from MatchMadeAI through AIInfo to the deck.
 */
using K.NetworkPackets;

namespace K.MatchPackets;

/// <summary>Command numbers of the messages between the client and the match server, which searches for opponents.</summary>
public enum MatchCmdNo
{
    /// <summary>
    /// The values are explicit because they become the _cmdno of a message. Both ends must agree on
    /// them, so renumbering one side alone breaks the exchange.
    /// </summary>
    Error = 200,
    Ping = 201,
    Request = 202,
    Made = 203,
    MadeAI = 204,
    WaitTime = 205,
    PingAck = 206,
    LumenTvRequest = 207,
    LumenTvMade = 208,
}

/// <summary>
/// Inside this namespace the plain name Command means this class and not the one in
/// K.NetworkPackets, so the messages below share it as their base.
/// </summary>
public class Command : K.NetworkPackets.Command { }

public class MatchError : Command
{
    public MatchError() => _cmdno = (int)MatchCmdNo.Error;
}

public class MatchPing : Command
{
    public MatchPing() => _cmdno = (int)MatchCmdNo.Ping;
}

public class MatchRequest : Command
{
    public long uid;
    public string sid = "";
    public int modeId;
    public bool isFriendly;
    public bool isFriendlyHost;
    public long fuid;
    public bool editor;
    public int seasonKey;
    public string password = "";

    public MatchRequest() => _cmdno = (int)MatchCmdNo.Request;

    /// <summary>
    /// Chains to the parameterless constructor, which sets _cmdno. Note that isFriendlyHost comes
    /// after seasonKey here, unlike in the field order, and that swapped bool arguments would still
    /// compile.
    /// </summary>
    public MatchRequest(
        long uid,
        string sid,
        int modeId,
        bool isFriendly,
        long fuid,
        bool editor,
        int seasonKey,
        bool isFriendlyHost,
        string password
    )
        : this()
    {
        this.uid = uid;
        this.sid = sid;
        this.modeId = modeId;
        this.isFriendly = isFriendly;
        this.isFriendlyHost = isFriendlyHost;
        this.fuid = fuid;
        this.editor = editor;
        this.seasonKey = seasonKey;
        this.password = password;
    }
}

public class MatchMade : Command
{
    public int serverId;
    public long gameId;
    public string gameKey = "";
    public GAME_TYPE modeId;
    public bool friendly;

    public MatchMade() => _cmdno = (int)MatchCmdNo.Made;

    /// <summary>
    /// Does nothing for a normal opponent. It is virtual so that a receiver can call it on a
    /// MatchMade without knowing whether it is a MatchMadeAI.
    /// </summary>
    public virtual void PostProcess() { }
}

/// <summary>
/// Tells the client that its opponent is an AI player. The home server sends this only in the arena's trial mode
/// (<see cref="GAME_TYPE.Arena_sealed_trial"/>). In other battles it presents AI players as normal players.
/// </summary>
public class MatchMadeAI : MatchMade
{
    public AIInfo? aiinfo;
    public int aiMatchType;
    public int judgeScore;

    /// <summary>
    /// The constructor of MatchMade runs first and sets 203, then this one replaces it with 204.
    /// </summary>
    public MatchMadeAI() => _cmdno = (int)MatchCmdNo.MadeAI;

    public override void PostProcess() => aiinfo?.PostProcess();
}

public class MatchWaitTime : Command
{
    public int t;
    public int population;

    public MatchWaitTime() => _cmdno = (int)MatchCmdNo.WaitTime;
}

public class MatchPingAck : Command
{
    public MatchPingAck() => _cmdno = (int)MatchCmdNo.PingAck;
}

public class LumenTvMatchRequest : Command
{
    public long uid;
    public string sid = "";
    public int hrColor;

    public LumenTvMatchRequest() => _cmdno = (int)MatchCmdNo.LumenTvRequest;

    public LumenTvMatchRequest(long uid, string sid, int hrColor)
        : this()
    {
        this.uid = uid;
        this.sid = sid;
        this.hrColor = hrColor;
    }
}

public class LumenTvMatchMade : Command
{
    public int serverId;
    public long gameId;
    public long uid;
    public long opponentUid;
    public int modeId;
    public int expandPriorityId;
    public int player1Ranking;
    public int player2Ranking;
    public int player1Rank;
    public int player2Rank;

    public LumenTvMatchMade() => _cmdno = (int)MatchCmdNo.LumenTvMade;

    public virtual void PostProcess() { }
}

public class AIInfo
{
    public Deck? deck;
    public string name = "";
    public int rank;
    public int randomseed;
    public int iconId;
    public string teamName = "";
    public int point;
    public long uid;
    public string judgeBT = "";
    public int difficulty;
    public int aiType;
    public int aiGroupId;
    public bool useServerAI;

    /// <summary>
    /// Hands the rank to the deck, so rank must be filled in before this call. Without a deck
    /// nothing happens.
    /// </summary>
    public void PostProcess() => deck?.PostProcess(rank);
}
