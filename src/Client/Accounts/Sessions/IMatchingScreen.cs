using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>
/// A window from which the player can search for a battle. <see cref="NetworkClientForMatch"/> tells all visible ones about the search.
/// </summary>
public interface IMatchingScreen
{
    /// <summary>Shows whether a search runs.</summary>
    void OnSetBattleButton(GAME_TYPE gameType, bool isMatching);

    /// <summary>Starts the display of the waiting time.</summary>
    void SetProduceStart();

    /// <summary>Shows the waiting time that the match server expects.</summary>
    /// <param name="sec">Seconds. 0 while the player waits for a friend, or for a battle to watch.</param>
    void SetBattleEntryWaitTime(int sec);

    /// <summary>An opponent or a battle to watch was found. The player can't cancel any more.</summary>
    void SetMatchingCancelBtnToGray();

    /// <summary>Ends the display of the search.</summary>
    void AllUnsetMatchingUI();

    /// <summary>The server has refused the player's deck for a sealed arena, so he has to build a new one.</summary>
    void OnDeckReset() { }
}
