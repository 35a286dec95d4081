namespace RuneClash.Lobby;

/// <summary>The pictures that the player may wear.</summary>
public sealed class OutGameUserInfoUI_PlayerIcon : GUIWindowBase
{
    public void Begin() { }
}
