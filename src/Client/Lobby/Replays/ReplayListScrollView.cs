using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Lists recorded battles: those of the player, or the results of a search.</summary>
public sealed class ReplayListScrollView : Component
{
    public UIReuseScrollView? scrollView;
    public SceneObject? labelEmpty;

    private static UserData User => MainSystem.userData;

    /// <summary>Shows the player's own battles. After a replay, scrolls to the battle that was played.</summary>
    public void Show_ReplayList()
    {
        // sort a copy, because the order of the player's own list decides which replays are removed first
        List<ReplayHeader> replayList = [.. User.ReplayHeaders.OrderByDescending(static header => header.createTimestamp)];
        Show(replayList);
        int last = replayList.FindLastIndex(static header => header.gameId == User.LastReplay?.gameId);
        User.LastReplay = null;
        if (last > 0)
            scrollView.OrNone()?.MoveByIndex(last, 0f);
    }

    /// <summary>Shows the given battles. The player to whom a replay belongs is on the left.</summary>
    public void Show(IReadOnlyList<ReplayHeader> replayList)
    {
        labelEmpty.Show(replayList.Count == 0);
        if (!scrollView.IsAlive())
            return;
        scrollView.Init(
            replayList.Count,
            (item, index) =>
            {
                if (index >= replayList.Count)
                    return;
                ReplayHeader header = replayList[index];
                bool isOfOther = header.owner != User.userId;
                item.GetContent<ReplayListScrollItemRoot>()?.OnInit()?.SetReplayData(header, isOfOther, header.owner, scrollView.panel);
            }
        );
    }
}
