using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_Replay : GUIWindow
{
    public GUIWindow_Replay() => m_PrefabPath = "ui/windows/SceneReplayList";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.DeckEditor);
}

/// <summary>Window with the player's replays.</summary>
public sealed class SceneReplayList : GUIWindowBase
{
    public ReplayListScrollView? replayListView;

    private PopupReplaySearchOption.SearchOption lastSearch = new();

    public void Refresh() => replayListView.OrNone()?.Show_ReplayList();

    /// <summary>
    /// Asks what to search for, and lists the replays that match. The server searches the player's own replays, and those that members of
    /// his team share.
    /// </summary>
    /// <param name="ask">Finds the replays instead of the server, in demos and tests.</param>
    public void Search(Func<PopupReplaySearchOption.SearchOption, ReplayHeader[]>? ask = null) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupReplaySearchOption>(window =>
            window.GetUI<PopupReplaySearchOption>()?.Show(lastSearch.companyCode, lastSearch.tag, option => Search(option, ask))
        );

    private void Search(PopupReplaySearchOption.SearchOption option, Func<PopupReplaySearchOption.SearchOption, ReplayHeader[]>? ask)
    {
        lastSearch = option;
        if (ask != null)
            replayListView.OrNone()?.Show(ask(option));
        else
            Server.Ask<ReplaySearchResponse>(
                new ReplaySearchRequest(option.companyCode, option.tag),
                reply => replayListView.OrNone()?.Show(reply.replayHeaders ?? []),
                Server.Stay
            );
    }

    /// <summary>Plays a replay file that the player has dropped on the window.</summary>
    protected override void HookFrame()
    {
        if (Dropped.Files.Count > 0 && MainSystem.GUIMgr.GetLastWindow() == owner)
            ReplayListScrollItem.PlayFile(Dropped.Files[0]);
    }
}
