/*
 * Carries what client and server tell each other when a battle is searched for, started, watched
 * or ended. A request class hands its command to the base class `Request`, and its public fields
 * hold the arguments. A constructor that takes values runs the parameterless one first, so the
 * command is set either way. Nothing here sends or checks anything: the caller fills a request,
 * and reads a response whose nullable fields stay null until something sets them.
 */
namespace K.HTTP;

public partial class GameStartRequest : Request
{
    public int modeId;
    public int gameRule;
    public int replayListStartTimestamp;
    public int deckNo;

    public GameStartRequest() : base(enumCmd.gameStart)
    {
    }
}

public partial class GameStartResponse : Response
{
    /// <summary>
    /// Null until set, so test it before a loop. These decks hold `DeckSlot` entries through
    /// `Deck`, while the pool below holds `SimpleDeckSlot`.
    /// </summary>
    public ModeDeck[]? modeDecks;
    public K.NetworkPackets.SimpleDeckSlot[]? modeDeckPool;
}

public partial class PvpEndRequest : BaseEndRequest
{
    public PvpEndRequest() : base(enumCmd.gamepvpend)
    {
    }
}

public partial class PvpEndResponse : BaseEndResponse
{
    public int totalPlayCount;
    public SpotGoods[]? spotGoods;
}

public partial class AIEndRequest : BaseEndRequest
{
    public AIEndRequest() : base(enumCmd.gameaiend)
    {
    }
}

public partial class AIEndResponse : BaseEndResponse
{
    public int totalPlayCount;
    public SpotGoods[]? spotGoods;
    public int aiGroupId;
}

public partial class GameModeEndRequest : BaseEndRequest
{
    public GameModeEndRequest() : base(enumCmd.gameModeEnd)
    {
    }
}

public partial class GameModeEndResponse : BaseEndResponse
{
    public Modes? mode;
    public int totalPlayCount;
}

public partial class FriendlyMatchEndRequest : Request
{
    /// <summary>
    /// Derives from `Request`, not from `BaseEndRequest` as the PvP, AI and mode endings do. Code
    /// that takes a `BaseEndRequest` can't be given this one, although its response is a
    /// `BaseEndResponse`.
    /// </summary>
    public FriendlyMatchEndRequest() : base(enumCmd.gameFriendlyEnd)
    {
    }
}

public partial class FriendlyMatchEndResponse : BaseEndResponse
{
}

public partial class GameObserveStartRequest : Request
{
    public GameObserveStartRequest() : base(enumCmd.gameObserveStart)
    {
    }
}

public partial class GameObserveStartResponse : Response
{
}

public partial class ObserveEndRequest : Request
{
    public ObserveEndRequest() : base(enumCmd.gameObserveEnd)
    {
    }
}

public partial class ObserveEndResponse : Response
{
    public ReplayHeader? replayHeader;
}

public partial class TutorialClearRequest : BaseEndRequest
{
    /// <summary>
    /// An int, so a `PLAYERCONDITION` needs a cast: a won battle gives 2.
    /// </summary>
    public int playerCondition;
    public bool isSkip;
    public int id;

    /// <summary>
    /// Uses the same command as `TutorialSaveRequest`, so the command alone doesn't tell which of
    /// the two classes was built.
    /// </summary>
    public TutorialClearRequest() : base(enumCmd.tutorialSave)
    {
    }
}

public partial class TutorialClearResponse : BaseEndResponse
{
}

public partial class TutorialSaveRequest : Request
{
    public int id;
    public bool isSkip;

    public TutorialSaveRequest() : base(enumCmd.tutorialSave)
    {
    }

    public TutorialSaveRequest(int id, bool isSkip) : this()
    {
        this.id = id;
        this.isSkip = isSkip;
    }
}

public partial class TutorialSaveResponse : RewardResponse
{
}

public partial class TrainingSaveRequest : Request
{
    public int cardBaseId;
    public int step;
    public int playerCondition;

    public TrainingSaveRequest() : base(enumCmd.cardtrainingend)
    {
    }

    public TrainingSaveRequest(int cardBaseId, int step, int playerCondition) : this()
    {
        this.cardBaseId = cardBaseId;
        this.step = step;
        this.playerCondition = playerCondition;
    }
}

public partial class TrainingSaveResponse : BaseEndResponse
{
    public CardTraining[]? cardTraining;
}

public partial class MatchingRequest : Request
{
    public string hr = "";

    public MatchingRequest() : base(enumCmd.gamepvpstart)
    {
    }

    public MatchingRequest(string hr) : this()
    {
        this.hr = hr;
    }
}

public partial class CardTraining
{
    public bool isReward;
    public int cardBaseId;
    public int step;
}

/// <summary>How a battle went for a player.</summary>
public enum PLAYERCONDITION
{
    PLAYERCONDITION_NONE = 0,
    PLAYERCONDITION_PLAYING = 1,
    PLAYERCONDITION_WON = 2,
    PLAYERCONDITION_LOST = 3,
    PLAYERCONDITION_DRAW = 4,
}
