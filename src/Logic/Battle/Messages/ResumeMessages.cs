using K.Logic;
using K.MatchPackets;

namespace K.NetworkPackets;

/// <summary>
/// What a client needs to join a running battle, for example the players and the commands so far. In a long battle it contains only the
/// first commands, and the others follow as <see cref="Move"/>.
/// </summary>
public abstract class RunningBattle : Command
{
    public long playtime_msec;
    public GamePacket[]? replayInputQueue;
    public int modeId;
    public int randomseed;
    public enumGameMode gameRule;
    public PlayerList.Player[]? players;

    public virtual void PostProcess() => PlayerList.PostProcess(players);
}

public class ResumeData : RunningBattle
{
    public ResumeData() => _cmdno = (int)CmdNo.resumedata;
}

/// <summary>
/// The constructor sets the command number of <see cref="ResumeData"/>. The server replaces it by <see cref="CmdNo.resumedata_withai"/>.
/// </summary>
public class ResumeDataWithAI : ResumeData
{
    public AIInfo? matchai;
    public long lastplaytime;
    public int aiMatchType;
    public int judgeScore;

    public override void PostProcess()
    {
        base.PostProcess();
        matchai?.PostProcess();
    }
}

/// <summary>
/// What the client of a spectator reads from a <see cref="ResumeData"/> message. The server sends the same message to players and
/// spectators.
/// </summary>
public class ObserveData : RunningBattle { }

public class ObserveDataWithAI : ObserveData
{
    public AIInfo? matchai;
    public long lastplaytime;
    public int aiMatchType;

    public override void PostProcess()
    {
        base.PostProcess();
        matchai?.PostProcess();
    }
}
