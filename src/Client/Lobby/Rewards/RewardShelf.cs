using System;
using System.Collections.Generic;
using Gantry;
using K.HTTP;
using Trellis;

namespace RuneClash.Lobby;

/// <summary>Rewards side by side in the middle of a window that is as large as they need. What is too much for it scrolls.</summary>
public sealed class RewardShelf : Component
{
    public UIReuseScrollView? list;

    /// <summary>Around the list; both grow together.</summary>
    public UIWidget? frame, place;

    /// <summary>Side by side, and one below the other before the list scrolls.</summary>
    public int columns = 5, rows = 2;

    /// <summary>What the frame needs besides the list. It is never narrower than the layout has it.</summary>
    public int margin, sideMargin = 100;

    private int leastWidth;

    public void Fill(List<Reward> rewards, enumPrevUIType prevUI, Action<CommonRewardItem>? onClick = null)
    {
        if (!list.IsAlive() || !place.IsAlive())
            return;
        int lines = Math.Max(1, (rewards.Count + columns - 1) / columns);
        list.LineCount = Math.Max(1, (rewards.Count + lines - 1) / lines);
        place.width = (int)(list.LineCount * list.CellWidth);
        place.height = (int)(Math.Min(lines, rows) * list.CellHeight);
        list.verticalBar.OrNone()?.Obj.SetActive(lines > rows);
        if (frame.IsAlive())
        {
            leastWidth = leastWidth == 0 ? frame.width : leastWidth;
            (frame.width, frame.height) = (Math.Max(leastWidth, place.width + sideMargin), place.height + margin);
        }
        UiRect.AnchorAll(Transform);
        list.RemoveAll();
        list.Init(rewards.Count, (item, index) =>
        {
            if (index >= rewards.Count || item.GetContent<PopupRewardListSlot>() is not { } slot)
                return;
            slot.SetOnClick(onClick);
            slot.SetData(prevUI, rewards[index]);
            slot.PlayTween();
        });
    }
}
