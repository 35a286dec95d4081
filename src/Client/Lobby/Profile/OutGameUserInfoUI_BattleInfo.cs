namespace RuneClash.Lobby;

/// <summary>What the player has done in battle, and with whom.</summary>
public sealed class OutGameUserInfoUI_BattleInfo : GUIWindowBase
{
    public void Begin(OutGameUserInfoUI_Popup parent) { }
}
