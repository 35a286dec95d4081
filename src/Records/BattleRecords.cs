/*
 * Holds the messages that start and end battles, tutorials and trainings, and the values for the
 * outcome of a battle. Each request hands its command to the base constructor, and its public
 * fields carry the rest. Several requests and responses build on the common end records and add
 * just what their kind of battle needs. Arrays and records in the responses are null until
 * something fills them, so readers must check them.
 */
namespace K.HTTP;

public partial class GameStartRequest() : Request(enumCmd.gameStart)
{
    public int modeId;
    public int gameRule;
    public int replayListStartTimestamp;
    public int deckNo;
}

public partial class GameStartResponse : Response
{
    public ModeDeck[]? modeDecks;
    public K.NetworkPackets.SimpleDeckSlot[]? modeDeckPool;
}

public partial class PvpEndRequest : BaseEndRequest
{
    public PvpEndRequest()
        : base(enumCmd.gamepvpend) { }
}

public partial class PvpEndResponse : BaseEndResponse
{
    /// <summary>
    /// Declared separately in the responses for PvP, AI and game mode, so code that holds a
    /// BaseEndResponse must cast before it reads this field.
    /// </summary>
    public int totalPlayCount;
    public SpotGoods[]? spotGoods;
}

public partial class AIEndRequest : BaseEndRequest
{
    public AIEndRequest()
        : base(enumCmd.gameaiend) { }
}

public partial class AIEndResponse : BaseEndResponse
{
    public int totalPlayCount;
    public SpotGoods[]? spotGoods;
    public int aiGroupId;
}

public partial class GameModeEndRequest : BaseEndRequest
{
    public GameModeEndRequest()
        : base(enumCmd.gameModeEnd) { }
}

public partial class GameModeEndResponse : BaseEndResponse
{
    public Modes? mode;
    public int totalPlayCount;
}

public partial class FriendlyMatchEndRequest() : Request(enumCmd.gameFriendlyEnd);

public partial class FriendlyMatchEndResponse : BaseEndResponse;

public partial class GameObserveStartRequest() : Request(enumCmd.gameObserveStart);

public partial class GameObserveStartResponse : Response;

public partial class ObserveEndRequest() : Request(enumCmd.gameObserveEnd);

public partial class ObserveEndResponse : Response
{
    public ReplayHeader? replayHeader;
}

public partial class TutorialClearRequest : BaseEndRequest
{
    public int playerCondition;
    public bool isSkip;
    public int id;

    /// <summary>
    /// Uses the same command as TutorialSaveRequest, so the command alone doesn't tell the two
    /// apart.
    /// </summary>
    public TutorialClearRequest()
        : base(enumCmd.tutorialSave) { }
}

public partial class TutorialClearResponse : BaseEndResponse;

public partial class TutorialSaveRequest(int id = 0, bool isSkip = false) : Request(enumCmd.tutorialSave)
{
    /// <summary>
    /// In an initialiser the name on the right is the constructor's parameter. The field therefore
    /// starts with the argument, or with 0 if none is given.
    /// </summary>
    public int id = id;
    public bool isSkip = isSkip;
}

public partial class TutorialSaveResponse : RewardResponse;

public partial class TrainingSaveRequest(int cardBaseId = 0, int step = 0, int playerCondition = 0) : Request(enumCmd.cardtrainingend)
{
    public int cardBaseId = cardBaseId;
    public int step = step;
    /// <summary>
    /// An int, so a value of PLAYERCONDITION needs a cast: PLAYERCONDITION_WON becomes 2.
    /// </summary>
    public int playerCondition = playerCondition;

    /// <summary>
    /// The player's actions. If he reports a victory, the server repeats the training with them, to check that he has really won.
    /// </summary>
    public K.NetworkPackets.GamePacket[]? commands;
}

public partial class TrainingSaveResponse : BaseEndResponse
{
    public CardTraining[]? cardTraining;
}

public partial class MatchingRequest(string hr = "") : Request(enumCmd.gamepvpstart)
{
    public string hr = hr;
}

public partial class CardTraining
{
    public bool isReward;
    public int cardBaseId;
    public int step;
}

/// <summary>Whether a player's battle is still running, or how it has ended for him.</summary>
public enum PLAYERCONDITION
{
    /// <summary>
    /// Zero is the default of the enum, so a value that was never set can't be mistaken for a
    /// running battle or a result.
    /// </summary>
    PLAYERCONDITION_NONE = 0,
    PLAYERCONDITION_PLAYING = 1,
    PLAYERCONDITION_WON = 2,
    PLAYERCONDITION_LOST = 3,
    PLAYERCONDITION_DRAW = 4,
}
