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

    public void Refresh() => replayListView.OrNone()?.Show_ReplayList();

    /// <summary>A battle that was kept as a file is dropped here.</summary>
    protected override void HookFrame()
    {
        if (Dropped.Files.Count > 0 && MainSystem.GUIMgr.GetLastWindow() == owner)
            ReplayListScrollItem.PlayFile(Dropped.Files[0]);
    }
}
