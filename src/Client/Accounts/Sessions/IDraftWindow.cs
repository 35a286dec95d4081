using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>
/// The window of an arena draft, as <see cref="NetworkClientForGame"/> sees it. In phase 1 both players choose their Heralds, in phase 2
/// they choose cards.
/// </summary>
public interface IDraftWindow
{
    /// <summary>Whether the player still has to make the first of his card choices. The next offer then begins phase 2.</summary>
    bool IsFirstPhase2 { get; }

    /// <summary>Clears everything from the last draft.</summary>
    void Initialize();

    /// <summary>Begins phase 1.</summary>
    /// <param name="entranceTime">
    /// Time by <see cref="Clock.Awake"/> at which the window should have opened. If it opens later, the player has less time to choose.
    /// </param>
    void BeginDraft(DraftHrList offer, float entranceTime);

    /// <summary>Takes over the Heralds that both players have chosen.</summary>
    void SetEachHrSelectData(DraftHrChoiceAnnounce announce);

    /// <summary>Begins phase 2, or continues it after a reconnect.</summary>
    /// <param name="offer">
    /// The cards to choose from, and the time for it. null after a reconnect, if the player waits for his opponent or has made all his
    /// choices. The other parameters count only then.
    /// </param>
    /// <param name="endTime">End of phase 2 by the server's clock, in milliseconds.</param>
    /// <param name="now">Present time by the server's clock, in milliseconds.</param>
    /// <param name="total">Length of phase 2 in seconds.</param>
    void BeginPhase2(DraftCardList? offer, long endTime, long now, long total);

    /// <summary>Shows the offer for the player's second or a later card choice.</summary>
    void OnRecvSelectSet(DraftCardList offer);

    /// <summary>The opponent has made a card choice.</summary>
    void OnRecvSelectCardByEnemy(DraftCardChoiceAnnounce announce);

    /// <summary>Restores the window after a reconnect from the draft in <see cref="UserData"/>.</summary>
    void ResumeDraft();
}
