using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>
/// A window from which the player can search for a battle. <see cref="NetworkClientForMatch"/> tells all visible ones about the search.
/// </summary>
public interface IMatchingScreen
{
    /// <summary>The search has begun or ended.</summary>
    void OnSetBattleButton(GAME_TYPE gameType, bool isMatching);

    /// <summary>Starts the display of the waiting time.</summary>
    void SetProduceStart();

    /// <summary>The match server has sent the expected waiting time.</summary>
    /// <param name="sec">Seconds.</param>
    void SetBattleEntryWaitTime(int sec);

    /// <summary>An opponent was found. The player can't cancel any more.</summary>
    void SetMatchingCancelBtnToGray();

    /// <summary>Resets the window to its state before the search.</summary>
    void AllUnsetMatchingUI();

    /// <summary>The cards from which the player built his deck have changed, so he has to build a new one.</summary>
    void OnDeckReset() { }
}
