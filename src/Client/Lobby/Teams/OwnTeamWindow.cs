namespace RuneClash.Lobby;

/// <summary>Base class for the popups about the player's own team. They close when he loses the team.</summary>
public abstract class OwnTeamWindow : GUIWindowBase
{
    protected override void Follow(bool isOn)
    {
        if (isOn)
            MainSystem.userData.News.TeamLeft += OnTeamLeft;
        else
            MainSystem.userData.News.TeamLeft -= OnTeamLeft;
    }

    private void OnTeamLeft() => CloseWindow(false);
}
