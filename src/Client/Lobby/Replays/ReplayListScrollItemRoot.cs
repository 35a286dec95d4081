namespace RuneClash.Lobby;

/// <summary>
/// Holds a <see cref="ReplayListScrollItem"/>, in a list or alone. Creates it only once, because each call of <c>SetReplayData</c> sets
/// everything in it.
/// </summary>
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
