using K.Logic;

namespace K.NetworkPackets;

/// <summary>Offers the Heralds of which the player chooses one.</summary>
public class DraftHrList : Command
{
    public int[] hrList = [];
    public long endTime;
    public int selectionSecond;
}

/// <summary>Sent when the player confirms his Herald.</summary>
public class DraftHrChoice : Command
{
    public int hrId;

    public DraftHrChoice() => _cmdno = (int)CmdNo.draftHrChoice;
}

/// <summary>Sent when the player selects a Herald that he has not confirmed yet.</summary>
public class DraftHrPick : Command
{
    public int hrId;

    public DraftHrPick() => _cmdno = (int)CmdNo.draftHrPick;
}

public class DraftHRSelect
{
    public long uid;
    public int hrId;
}

public class DraftHrChoiceAnnounce : Command
{
    public DraftHRSelect[] choiceList = [];
}

/// <summary>A pair of cards in a draft. The player who chooses it gets one card, and his opponent the other.</summary>
public class DraftSelectCardInfo
{
    public int myCardId;
    public int myCardLevel;
    public int opponentCardId;
    public int opponentCardLevel;
}

public class DraftCardList : Command
{
    public DraftSelectCardInfo[] cardList = [];
    public long endTime;
    public int selectionSecond;
}

public class DraftCardChoice : Command
{
    public int index;

    public DraftCardChoice() => _cmdno = (int)CmdNo.draftCardChoice;
}

public class DraftCardChoiceAnnounce : Command
{
    public long uid;
}

public class DraftMapList : Command
{
    public int[] mapList = [];
}

/// <summary>
/// Sent when the player confirms a map. Only a demo offers maps. The map id is the colour of the map, an <see cref="enumCardColor"/>.
/// </summary>
public class DraftMapChoice : Command
{
    public int mapId;

    public DraftMapChoice() => _cmdno = (int)CmdNo.draftMapChoice;
}

/// <summary>Sent when the player selects a map that he has not confirmed yet. Only a demo lets him do so.</summary>
public class DraftMapPick : Command
{
    public int mapId;

    public DraftMapPick() => _cmdno = (int)CmdNo.draftMapPick;
}

public class LogDraftSelectCardInfo
{
    public DraftSelectCardInfo? selection1;
    public DraftSelectCardInfo? selection2;
}

public class DraftDone : Command
{
    public int randomseed;
    public enumGameMode gameRule;
    public PlayerList.Player[]? players;
    public DoneCardSelectInfo? cardList;

    public class DoneCardSelectInfo
    {
        public LogDraftSelectCardInfo? selectionSet1;
        public LogDraftSelectCardInfo? selectionSet2;
        public LogDraftSelectCardInfo? selectionSet3;
        public LogDraftSelectCardInfo? selectionSet4;
    }

    public void PostProcess() => PlayerList.PostProcess(players);
}

public class DraftInfos
{
    public long uid;
    public int hrId;
    public int mapId;
    public int cardChoiceCount;
    public int hrPick;
    public int mapPick;
}

public class ChoiceCard : DraftSelectCardInfo { }

/// <summary>A recorded step of a draft.</summary>
public class ReplayDraftQueue
{
    public long uid;
    public long eventTimeMs;
    public long endTimeMs;
    public int _cmdno;
    public int[] hrList = [];
    public int hrId;
    public DraftHRSelect[] choiceList = [];
    public DraftSelectCardInfo[] cardList = [];
    public int index;
    public int[] mapList = [];
    public int mapId;
}

public class ResumeDraft : Command
{
    public DraftInfos[] draftInfos = [];
    public ChoiceCard[] choiceCards = [];
    public long endTime;
    public ReplayDraftQueue[] draftQueue = [];

    /// <summary>Finds the player's first step with this command. Always returns null for <see cref="CmdNo.draftCardList"/>.</summary>
    public ReplayDraftQueue? GetReplayDraftQueue(long uid, CmdNo cmd)
    {
        if (cmd == CmdNo.draftCardList)
            return null;
        foreach (ReplayDraftQueue step in draftQueue)
        {
            if (step.uid == uid && step._cmdno == (int)cmd)
                return step;
        }
        return null;
    }
}
