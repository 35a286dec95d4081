using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>
/// The window in which the players of an arena draft choose Heralds and cards, as far as <see cref="NetworkClientForGame"/> needs it.
/// </summary>
public interface IDraftWindow
{
    /// <summary>The player has not made his first card choice yet.</summary>
    bool IsFirstPhase2 { get; }

    void Initialize();

    /// <param name="entranceTime">
    /// Time by <see cref="Clock.Awake"/> at which the window should have opened. If it opens later, the countdown is shorter.
    /// </param>
    void BeginDraft(DraftHrList offer, float entranceTime);

    void SetEachHrSelectData(DraftHrChoiceAnnounce announce);

    /// <param name="offer">
    /// null after a reconnect, if the player waits for his opponent or has made all his choices. Only then the other values set the
    /// countdown: <paramref name="endTime"/> and <paramref name="now"/> in milliseconds by the server's clock, <paramref name="total"/> in
    /// seconds.
    /// </param>
    void BeginPhase2(DraftCardList? offer, long endTime, long now, long total);

    void OnRecvSelectSet(DraftCardList offer);

    void OnRecvSelectCardByEnemy(DraftCardChoiceAnnounce announce);

    /// <summary>Restores the window after a reconnect from the draft in <see cref="UserData"/>.</summary>
    void ResumeDraft();
}
