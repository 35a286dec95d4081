using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_Replay : GUIWindow
{
    public GUIWindow_Replay() => m_PrefabPath = "ui/windows/SceneReplayList";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.DeckEditor);
}

/// <summary>The page with the player's battles.</summary>
public sealed class SceneReplayList : GUIWindowBase
{
    public ReplayListScrollView? replayListView;

    private PopupReplaySearchOption.SearchOption lastSearch = new();

    public void Refresh() => replayListView.OrNone()?.Show_ReplayList();

    /// <summary>Among all battles that the player may see again, also those of others.</summary>
    /// <param name="ask">Who answers in place of the server.</param>
    public void Search(Func<PopupReplaySearchOption.SearchOption, ReplayHeader[]>? ask = null) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupReplaySearchOption>(window =>
            window
                .GetUI<PopupReplaySearchOption>()
                ?.Show(
                    lastSearch.companyCode,
                    lastSearch.tag,
                    option =>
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
                )
        );

    /// <summary>A battle that was kept as a file is dropped here.</summary>
    protected override void HookFrame()
    {
        if (Dropped.Files.Count > 0 && MainSystem.GUIMgr.GetLastWindow() == owner)
            ReplayListScrollItem.PlayFile(Dropped.Files[0]);
    }
}
