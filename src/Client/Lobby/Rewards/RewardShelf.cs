using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>
/// Shows rewards side by side, in one or two lines. If there are more lines, the list scrolls. A frame around the list grows with it.
/// </summary>
public sealed class RewardShelf : Component
{
    /// <summary>Largest number of visible lines. With more, the list scrolls.</summary>
    private const int MostLines = 2;

    /// <summary>Width of the frame at both sides of the list together.</summary>
    private const int SideMargin = 100;

    public UIReuseScrollView? list;

    /// <summary>Frame around <see cref="place"/>.</summary>
    public UIWidget? frame;

    /// <summary>The area of the list.</summary>
    public UIWidget? place;

    /// <summary>Largest number of rewards in a line.</summary>
    public int columns = 5;

    /// <summary>Height of the frame above and below the list together.</summary>
    public int margin;

    /// <summary>Width of the frame in the layout, which is its smallest width. 0 = not read yet.</summary>
    private int leastWidth;

    public void Fill(List<Reward> rewards, enumPrevUIType prevUI, Action<CommonRewardItem>? onClick = null)
    {
        if (!list.IsAlive() || !place.IsAlive())
            return;
        int lines = Math.Max(1, (rewards.Count + columns - 1) / columns);
        // `LineCount` is the number of rewards in each line.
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
