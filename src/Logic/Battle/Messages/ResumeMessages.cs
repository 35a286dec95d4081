using K.Logic;
using K.MatchPackets;

namespace K.NetworkPackets;

/// <summary>All a client needs to step into a running battle: who plays, and every command so far.</summary>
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

/// <summary>Built with the number of its base; a received one carries the server's own (28).</summary>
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

/// <summary>What a spectator gets in the place of <see cref="ResumeData"/>.</summary>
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
