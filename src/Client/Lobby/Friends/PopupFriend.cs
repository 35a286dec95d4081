namespace RuneClash.Lobby;

/// <summary>Friends, and players whom one only follows: a page of one's own profile.</summary>
public sealed class PopupFriend : GUIWindowBase
{
    /// <summary>Whenever the page comes to the front.</summary>
    public void OnInit() { }
}
