namespace RuneClash.Lobby;

/// <summary>Base class for the menus of team members, of their chat lines and of friends. They close when the player loses his own team.</summary>
public abstract class OwnTeamMenu : TouchMenu
{
    protected override void Follow(bool isOn)
    {
        base.Follow(isOn);
        if (isOn)
            MainSystem.userData.News.TeamLeft += OnTeamLeft;
        else
            MainSystem.userData.News.TeamLeft -= OnTeamLeft;
    }

    private void OnTeamLeft() => CloseWindow(false);
}
