namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupRewardTooltipTwice() : NoteShell("ui/popup/PopupRewardTooltipTwice");

/// <summary>
/// Shows the contents of two boxes: the reward that the player would get now for the victories of his run, and the reward after the next
/// victory.
/// </summary>
public sealed class PopupRewardToolTipTwice : GUIWindowBase
{
    public PopupRewardTooltip? m_CurrentSlot;
    public PopupRewardTooltip? m_NextSlot;
    public SceneObject? Obj_CenterArrow;
    public Table? Table_Sort;

    /// <summary>The area of both tooltips.</summary>
    public UIWidget? area;

    private Transform? target;

    /// <summary>The frame in which the tooltips were last closed.</summary>
    private int frame = -1;

    /// <summary>Opens the tooltips beside the target, unless the same click has just closed them.</summary>
    /// <param name="current">Hidden if its value is 0. The same applies to <paramref name="next"/>.</param>
    public static void Open(Transform target, PopupRewardTooltip.OpenParam current, PopupRewardTooltip.OpenParam next)
    {
        bool wasJustClosed =
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupRewardTooltipTwice>()?.GetUI<PopupRewardToolTipTwice>() is { } last
            && last.frame == Clock.Frame
            && last.target == target;
        if (
            !wasJustClosed
            && (current.value != 0 || next.value != 0)
            && current.type == REWARD_TYPE.RANDOM_BOX
            && next.type == REWARD_TYPE.RANDOM_BOX
        )
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRewardTooltipTwice>(window =>
                window.GetUI<PopupRewardToolTipTwice>()?.Refresh(target, current, next)
            );
    }

    public override void onClose()
    {
        base.onClose();
        frame = Clock.Frame;
    }

    private static void Fill(PopupRewardTooltip? slot, PopupRewardTooltip.OpenParam param)
    {
        slot.Show(param.value != 0);
        if (param.value != 0)
            slot.OrNone()?.Refresh(param);
    }

    private void Refresh(Transform target, PopupRewardTooltip.OpenParam current, PopupRewardTooltip.OpenParam next)
    {
        this.target = target;
        Fill(m_CurrentSlot, current);
        Fill(m_NextSlot, next);
        Obj_CenterArrow.Show(next.value != 0);
        if (!Table_Sort.IsAlive() || !area.IsAlive())
            return;
        Table_Sort.Reposition();
        Box both = UiBounds.Of(Table_Sort.Transform, Transform);
        (area.width, area.height) = ((int)(both.Max.X - both.Min.X), (int)(both.Max.Y - both.Min.Y));
        area.Transform.LocalPosition = (both.Min + both.Max) / 2;
        TooltipPlace.Put(Transform, area, new(0, 0.5f), target, new(1, 0.5f));
    }
}
