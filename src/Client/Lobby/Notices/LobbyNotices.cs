namespace RuneClash.Lobby;

/// <summary>The Herald greets.</summary>
public sealed class Notice_LobbyMotion : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Lobby_Motion;

    public override void Begin()
    {
        MainSystem.GUIMgr.GetUI<GUIWindow_MainUI>()?.GetWindowBase()?.LobbyChacterMotion();
        SetComplete(true);
    }
}
