namespace RuneClash.Lobby;

/// <summary>Calls the one goods bar to the window in front.</summary>
internal static class GoodsBar
{
    /// <param name="gold">What its plus does; none opens a list of offers over the window.</param>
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
