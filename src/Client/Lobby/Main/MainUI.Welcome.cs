using System.Collections;

namespace RuneClash.Lobby;

// After a login the player first sees the lobby, and his Herald greets him. Windows open by themselves only after that.
public sealed partial class MainUI
{
    private const float WelcomeTime = 1.6f;

    /// <summary>
    /// Covers the whole lobby during the greeting if the player has no name yet, so that any click leads to the window that asks for his
    /// name.
    /// </summary>
    public SceneObject? threshold;

    private Routine? welcome;

    /// <summary>Ends the greeting and shows the notices. If the player has no name yet, a click does this early.</summary>
    [TrellisEventHandler]
    public void EndWelcome()
    {
        DropWelcome();
        MainUIPopupSequence();
    }

    private void Welcome()
    {
        AudioManager.PlayEtc2D(EnumSoundData.lobby_enter);
        threshold.Show(User.IsNotCreatedNickName());
        welcome = RunRoutine(WaitForWelcome());
        RefreshUI();
    }

    private void DropWelcome()
    {
        EndRoutine(welcome);
        welcome = null;
        threshold.Show(false);
    }

    /// <summary>
    /// Ends the greeting after some time. If another window is open then, `onVisible` ends it when the player returns. A search for an
    /// opponent is not disturbed.
    /// </summary>
    private IEnumerator WaitForWelcome()
    {
        yield return Wait.Seconds(WelcomeTime);
        while (battleProduce is { isMatching: true })
            yield return null;
        if (MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
            EndWelcome();
    }
}
