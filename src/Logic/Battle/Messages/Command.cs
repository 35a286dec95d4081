namespace K.NetworkPackets;

/// <summary>
/// Base class of the messages between the client and the real-time servers. The names of public fields are the JSON keys.
/// </summary>
public class Command
{
    public int _cmdno;
    public int _retcode;
    public long _now;

    public virtual void PostProcessSend() { }
}

/// <summary>Command numbers of the messages between the client and the game server, which runs live battles.</summary>
public enum CmdNo
{
    error = 0,
    ping = 1,
    ack = 2,
    join = 3,
    playerlist = 4,
    move = 5,
    ready = 6,
    start = 7,
    gameover = 8,
    resumedata = 9,
    emoticon = 11,
    disconnect = 12,
    doneloading = 13,
    draftHrList = 14,
    draftHrChoice = 15,
    draftHrChoiceAnnounce = 16,
    draftCardList = 17,
    draftCardChoice = 18,
    draftCardChoiceAnnounce = 19,
    draftMapChoice = 21,
    draftDone = 22,
    resumeDraft = 23,
    draftHrPick = 24,
    draftMapPick = 25,
    gamePing = 26,
    gamePingAck = 27,
    resumedata_withai = 28,
    moveArray = 29,
    joinObserver = 31,
    observerList = 32,
    pingCheck = 255,
}

/// <summary>The kind of a live match.</summary>
public enum GAME_TYPE
{
    pvp = 101,
    Arena_draft = 201,
    Arena_sealed = 202,
    Arena_standard = 203,
    Arena_sealed_trial = 252,
}
