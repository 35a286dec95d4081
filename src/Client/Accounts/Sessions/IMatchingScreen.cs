using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>
/// A window from which a battle is looked for. <see cref="NetworkClientForMatch"/> finds those that are on the screen and keeps them in
/// step with the search.
/// </summary>
public interface IMatchingScreen
{
    /// <summary>The search begins, or has ended.</summary>
    void OnSetBattleButton(GAME_TYPE gameType, bool isMatching);

    /// <summary>Time is counted from here.</summary>
    void SetProduceStart();

    /// <summary>The match server's word on how long it takes.</summary>
    /// <param name="sec">Seconds.</param>
    void SetBattleEntryWaitTime(int sec);

    /// <summary>An opponent is found: there is no way back.</summary>
    void SetMatchingCancelBtnToGray();

    /// <summary>Back to how it was before the search.</summary>
    void AllUnsetMatchingUI();

    /// <summary>The cards from which the player built his deck have changed: he builds it anew.</summary>
    void OnDeckReset() { }
}
