namespace RuneClash.Lobby;

// What the lobby has to tell whenever the player comes to it.
public sealed partial class MainUI
{
    public void MainUIPopupSequence()
    {
        OnPopupSequence();
        NoticeManager.Instance.OnUpdate();
    }

    private static void OnPopupSequence() => NoticeManager.Instance.Resume();
}
