using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>The player's battles of the last days, newest first.</summary>
public sealed class ReplayListScrollView : Component
{
    public UIReuseScrollView? scrollView;
    public SceneObject? labelEmpty;

    private static UserData User => MainSystem.userData;

    /// <summary>After a replay the list stands where it was started from.</summary>
    public void Show_ReplayList()
    {
        // a copy: the player's own list keeps its order, by which the oldest give way
        List<ReplayHeader> replayList = [.. User.ReplayHeaders.OrderByDescending(static header => header.createTimestamp)];
        Show(replayList);
        int last = replayList.FindLastIndex(static header => header.gameId == User.LastReplay?.gameId);
        User.LastReplay = null;
        if (last > 0)
            scrollView.OrNone()?.MoveByIndex(last, 0f);
    }

    /// <summary>Also battles of others, who stand on the left of theirs.</summary>
    public void Show(IReadOnlyList<ReplayHeader> replayList)
    {
        labelEmpty.Show(replayList.Count == 0);
        if (!scrollView.IsAlive())
            return;
        scrollView.Init(
            replayList.Count,
            (item, index) =>
            {
                if (index < replayList.Count)
                    item.GetContent<ReplayListScrollItemRoot>()
                        ?.OnInit()
                        ?.SetReplayData(
                            replayList[index],
                            replayList[index].owner != User.userId,
                            replayList[index].owner,
                            scrollView.panel
                        );
            }
        );
    }
}
