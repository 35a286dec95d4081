using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>The table at which two players draft their decks, as the session with the battle server needs it.</summary>
public interface IDraftWindow
{
    /// <summary>No pairs of cards were shown yet.</summary>
    bool IsFirstPhase2 { get; }

    void Initialize();

    /// <param name="entranceTime">When the window should have been open, by <see cref="Clock.Awake"/>: what it took longer is missing from the countdown.</param>
    void BeginDraft(DraftHrList offer, float entranceTime);

    void SetEachHrSelectData(DraftHrChoiceAnnounce announce);

    /// <param name="offer">None: the draft is over, and both decks are shown until the end time.</param>
    void BeginPhase2(DraftCardList? offer, long endTime, long now, long total);

    void OnRecvSelectSet(DraftCardList offer);

    void OnRecvSelectCardByEnemy(DraftCardChoiceAnnounce announce);

    /// <summary>Rebuilds itself from what the player's state holds of a draft that was left.</summary>
    void ResumeDraft();
}
