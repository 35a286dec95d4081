namespace K.Logic;

/// <summary>The numbers that the simulation fixes in code: the same on every client, and changing one changes every battle.</summary>
public class GameConfig
{
    /// <summary>The pace of the simulation and of all that is written in frames.</summary>
    public const int FramesPerSecond = 30;

    private static readonly GameConfig instance = Make();

    public float FramePerSec_LowFrame = 10f;
    public float FramePerSec_HighFrame = FramesPerSecond;

    /// <summary>Signal and animation frames are written in this rate.</summary>
    public float AnimationFramePerSec = FramesPerSecond;

    /// <summary>Play in a networked match runs at most this far ahead of the server's time.</summary>
    public int Tcp_pingCycleTimeMs = 450;

    /// <summary>From a player's touch to the effect of his command.</summary>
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

    /// <summary>Whether new units and projectiles get something to be seen by; off while a battle is caught up with.</summary>
    public bool LoadActors;

    /// <summary>One bit for each <see cref="enumTeam"/> whose displays are shown.</summary>
    public int HudVisibleState;

    // Slot ids of a deck: the Herald, the extra card, cards transformed in battle, and places without a card.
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

    /// <summary>One Herald and seven cards, whatever the rank.</summary>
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

    /// <summary>
    /// Answers by a bit that nobody sets, so always no. The unit display reads "no" as full opacity: an honest answer here
    /// would hide the displays that are switched on.
    /// </summary>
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
