using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Rewards side by side in the middle of a window that is as large as they need. What is too much for it scrolls.</summary>
public sealed class RewardShelf : Component
{
    /// <summary>Lines before the list scrolls, and what the frame needs at its sides.</summary>
    private const int MostLines = 2;
    private const int SideMargin = 100;

    public UIReuseScrollView? list;

    /// <summary>Around the list; both grow together.</summary>
    public UIWidget? frame;
    public UIWidget? place;

    /// <summary>Most that stand side by side.</summary>
    public int columns = 5;

    /// <summary>What the frame needs above and below.</summary>
    public int margin;

    /// <summary>As the layout has the frame.</summary>
    private int leastWidth;

    public void Fill(List<Reward> rewards, enumPrevUIType prevUI, Action<CommonRewardItem>? onClick = null)
    {
        if (!list.IsAlive() || !place.IsAlive())
            return;
        int lines = Math.Max(1, (rewards.Count + columns - 1) / columns);
        list.LineCount = Math.Max(1, (rewards.Count + lines - 1) / lines);
        place.width = (int)(list.LineCount * list.CellWidth);
        place.height = (int)(Math.Min(lines, MostLines) * list.CellHeight);
        list.verticalBar.Show(lines > MostLines);
        if (frame.IsAlive())
        {
            leastWidth = leastWidth == 0 ? frame.width : leastWidth;
            (frame.width, frame.height) = (Math.Max(leastWidth, place.width + SideMargin), place.height + margin);
        }
        UiRect.AnchorAll(frame.OrNone()?.Transform.Parent ?? Transform);
        list.RemoveAll();
        list.Init(
            rewards.Count,
            (item, index) =>
            {
                if (index >= rewards.Count || item.GetContent<PopupRewardListSlot>() is not { } slot)
                    return;
                slot.SetOnClick(onClick);
                slot.SetData(prevUI, rewards[index]);
                slot.PlayTween();
            }
        );
    }
}
