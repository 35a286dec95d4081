using System.Collections;

namespace RuneClash.Lobby;

// The box is opened before anybody asks for anything: whoever has just signed in sees his lobby and is greeted by his Herald. Then come the windows.
public sealed partial class MainUI
{
    private const float WelcomeTime = 1.6f;

    /// <summary>Lies over everything for a player without a name: whatever he touches, he is asked for it first.</summary>
    public SceneObject? threshold;

    private Routine? welcome;

    /// <summary>Whoever is in a hurry need not wait.</summary>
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

    /// <summary>Who has gone on meanwhile is told when he comes back, or when he gives up his search for an opponent.</summary>
    private IEnumerator WaitForWelcome()
    {
        yield return Wait.Seconds(WelcomeTime);
        while (battleProduce is { isMatching: true })
            yield return null;
        if (MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
            EndWelcome();
    }
}
