namespace K.Logic;

/// <summary>Settings of battles. Those that affect the result have to be the same on all clients.</summary>
public class GameConfig
{
    /// <summary>Frames per second of the simulation.</summary>
    public const int FramesPerSecond = 30;

    private static readonly GameConfig instance = Make();

    public float FramePerSec_LowFrame = 10f;
    public float FramePerSec_HighFrame = FramesPerSecond;

    /// <summary>Frames per second in which signals and animations are defined.</summary>
    public float AnimationFramePerSec = FramesPerSecond;

    /// <summary>
    /// The server sends its play time with each ping. In a networked match the client's play clock can be at most this number of
    /// milliseconds ahead of the last play time from the server.
    /// </summary>
    public int Tcp_pingCycleTimeMs = 450;

    /// <summary>Milliseconds from a player's command to its effect. On a slow connection it takes longer.</summary>
    public int UnitCreateDelayMs = 500;

    public float AniFrameRateOnGame;
    public float DeltaTimePerOneFrame_HighFrame;
    public float DeltaTimePerOneFrame_LowFrame;
    public float DeltaTimeMsPerOneFrame_HighFrame;
    public int DeckCount_1 = 7;
    public int DeckCount_2 = 8;
    public int DeckCount_3 = 9;
    public int DeckCount_4 = 10;
    public float GroundY;

    /// <summary>
    /// Whether units and projectiles are shown and play sounds. For example, false while a client runs the past frames of a battle that is
    /// already under way.
    /// </summary>
    public bool LoadActors;

    /// <summary>One bit for each <see cref="enumTeam"/> whose displays should be shown. It has no effect at present.</summary>
    public int HudVisibleState;

    // Slots by which commands name a player's cards. The cards of the deck have the slots from 0 on. HrDeckIndex: the Herald's card.
    // ExtraDeckIndex: the card that an ability puts beside the hand. TransformDeckIndex: the first slot for cards that an ability puts into
    // the hand. The slots above EmptyDeckIndex are for cards that `GameCardDataManager.CallDrawToHand` creates, which doesn't happen at
    // present.
    public int HrDeckIndex = 101;
    public int ExtraDeckIndex = 201;
    public int TransformDeckIndex = 300;
    public int EmptyDeckIndex = 400;

    public int renderQueue_transper = 3000;
    public int renderQueue_geom = 2000;

    public static GameConfig Instance => instance;

    public void Initialize()
    {
        FramePerSec_LowFrame = FramesPerSecond;
        FramePerSec_HighFrame = FramesPerSecond;
        AnimationFramePerSec = FramesPerSecond;
        AniFrameRateOnGame = FramePerSec_HighFrame / AnimationFramePerSec;
        DeltaTimePerOneFrame_HighFrame = 1f / FramePerSec_HighFrame;
        DeltaTimePerOneFrame_LowFrame = 1f / FramePerSec_LowFrame;
        DeltaTimeMsPerOneFrame_HighFrame = 1000f / FramePerSec_HighFrame;
        renderQueue_transper = 3000;
        renderQueue_geom = 2000;
        GroundY = 0f;
        LoadActors = false;
        DeckCount_4 = 10;
        SetHudTeamState(enumTeam.All, true);
    }

    public bool IsTransformDeckIndex(int _slotuniqueindex) =>
        _slotuniqueindex >= TransformDeckIndex && _slotuniqueindex <= TransformDeckIndex + DeckCount_4;

    public bool IsEmptyDeckIndex(int _slotuniqueindex) => _slotuniqueindex >= EmptyDeckIndex;

    /// <summary>One Herald and seven cards, for all ranks.</summary>
    public int GetDeckCountByTierRankIdx(int tierRankIdx) => 8;

    public void SetHudTeamState(enumTeam _team, bool _visible)
    {
        if (_team == enumTeam.All)
        {
            SetHudTeamState(enumTeam.Red, _visible);
            SetHudTeamState(enumTeam.Blue, _visible);
            SetBit(3, _visible);
            return;
        }
        SetBit((int)_team, _visible);
    }

    /// <summary>Always false, because nothing sets bit 4.</summary>
    public bool IsVisibleHudTeamState(enumTeam _team) => Utils.BitCompare.ContainsAllBit(HudVisibleState, 1 << 4);

    private static GameConfig Make()
    {
        GameConfig made = new();
        made.Initialize();
        return made;
    }

    private void SetBit(int bit, bool on) =>
        HudVisibleState = on ? Utils.BitCompare.Add(HudVisibleState, 1 << bit) : Utils.BitCompare.Remove(HudVisibleState, 1 << bit);
}
