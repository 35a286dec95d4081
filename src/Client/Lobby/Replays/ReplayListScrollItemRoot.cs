namespace RuneClash.Lobby;

/// <summary>A place for the row of one recorded battle, in a list or alone. The row is made once: each fill sets all of it anew.</summary>
public sealed class ReplayListScrollItemRoot : cUIScrollListBase
{
    public SceneObject? replayTemplate;
    public Transform? rootTransform;

    private ReplayListScrollItem? replayListScrollItem;

    public ReplayListScrollItem? OnInit()
    {
        if (!replayListScrollItem.IsAlive() && replayTemplate.IsAlive() && rootTransform.IsAlive())
            replayListScrollItem = UiTree.Add(rootTransform, replayTemplate).Get<ReplayListScrollItem>();
        return replayListScrollItem;
    }
}
