namespace RuneClash.Lobby;

/// <summary>The player's rank, title, team and deck.</summary>
public sealed class OutGameUserInfoUI_BasicInfo : GUIWindowBase
{
    public void Begin(OutGameUserInfoUI_Popup parent) { }
}
