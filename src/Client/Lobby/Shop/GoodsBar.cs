namespace RuneClash.Lobby;

/// <summary>Shows the bar with the player's gold and gems in a window. The windows share one bar.</summary>
internal static class GoodsBar
{
    /// <param name="gold">Called by the plus button beside the gold. null = the button opens a popup with offers.</param>
    public static void Show(GUIWindowBase view, Action? gold = null, Action? gem = null, Action? bought = null)
    {
        if (
            !view.Obj.Active
            || view._topbar_Anchor is not { } anchor
            || view.owner is not { } owner
            || MainSystem.GetTopbar() is not { } bar
        )
            return;
        bar.Initialize(owner.GetMaxDepthWithoutCustom() + 1, anchor, true, true, false);
        bar.SetCategoryDetail(UITopBar.TopbarCategory.Gold, UITopBar.TopbarOpenType.Popup, bought, gold);
        bar.SetCategoryDetail(UITopBar.TopbarCategory.Gem, UITopBar.TopbarOpenType.Popup, null, gem);
    }
}
