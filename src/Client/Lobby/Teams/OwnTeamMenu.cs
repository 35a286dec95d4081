namespace RuneClash.Lobby;

/// <summary>Base class for menus with entries for the player's own team. They close when he loses it.</summary>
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
