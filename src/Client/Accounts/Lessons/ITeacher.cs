using K.HTTP;
using K.Logic.BT;

namespace RuneClash.Accounts;

/// <summary>Starts and runs the game's tutorials, which the code calls lessons.</summary>
public interface ITeacher
{
    bool IsDoingTutorial { get; }

    bool CheckTutorialStart(enumTutorialCheckPoint checkPoint);

    void UIEvent_TriggerUI(BT_TriggerUITypes kind);

    /// <summary>Loads the script of the lesson into the battle in which it runs.</summary>
    void PreLoad(GameMain match);

    /// <summary>
    /// Call this when a search for an opponent or a battle without a lesson begins. A lesson that is running ends, and starts again later,
    /// unless the player has learned it already.
    /// </summary>
    void BreakOff();

    /// <summary>Starts the script of the lesson.</summary>
    void Begin();

    /// <summary>Asks the player whether to skip the lesson. A battle pauses meanwhile.</summary>
    void OnClickSkip();

    /// <summary>
    /// Call this before a battle reports the end of its lesson to the server. The end is stored on this computer until <see
    /// cref="OnSaved"/>, so that the next start can report it if the game is closed before.
    /// </summary>
    void BeginSaving(int id, bool skip);

    /// <summary>The server has saved the end of the lesson.</summary>
    void OnSaved(bool skip, Response reply);

    /// <summary>Starts the battle of the next lesson. Returns false if none was started.</summary>
    bool PlayNextBattle();

    /// <summary>Ends the lesson, and hides its windows and marks.</summary>
    void OnTutorialEndUIOff();

    void Reset();
}
