using K.HTTP;
using K.Logic.BT;

namespace RuneClash.Accounts;

/// <summary>Knows which lesson is due where, and runs it.</summary>
public interface ITeacher
{
    bool IsDoingTutorial { get; }

    bool CheckTutorialStart(enumTutorialCheckPoint checkPoint);

    void UIEvent_TriggerUI(BT_TriggerUITypes kind);

    /// <summary>With the battle that the script plays in.</summary>
    void PreLoad(GameMain match);

    /// <summary>A battle comes that teaches nothing, and must not end with the lesson of a screen. The player is taught that one when he is back.</summary>
    void BreakOff();

    /// <summary>The battle has begun.</summary>
    void Begin();

    /// <summary>Asks whether to skip the lesson. A battle waits for the answer.</summary>
    void OnClickSkip();

    /// <summary>A battle tells the end itself. Until the answer is there it counts as untold, even if the game is closed.</summary>
    void BeginSaving(int id, bool skip);

    /// <summary>The server has written down that the player has learned what he was taught last.</summary>
    void OnSaved(bool skip, Response reply);

    /// <summary>Goes on with the battle of the next lesson, if one is due.</summary>
    bool PlayNextBattle();

    /// <summary>Nothing of a lesson stays on the screen.</summary>
    void OnTutorialEndUIOff();

    void Reset();
}
