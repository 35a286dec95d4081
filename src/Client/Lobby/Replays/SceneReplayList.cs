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
}
