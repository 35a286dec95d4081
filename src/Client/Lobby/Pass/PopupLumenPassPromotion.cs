namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupLumenPassPromotion() : PopupShell("ui/LumenPass/PopupLumenPassPromotion");

/// <summary>Shows the benefits of this season's pass, and sells it.</summary>
public sealed class PopupLumenPassPromotion : PassPurchase
{
    public UITexture? promotionTexture;
    public UILabel? seasonLabel;
    public PopupLumenPassInfoSlot? infoPrefab;
    public Grid? infoGrid;

    private Rows<PopupLumenPassInfoSlot>? benefits;

    /// <param name="bought">Runs when the player has bought the pass.</param>
    public static void Open(Action? bought) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupLumenPassPromotion>(window => window.GetUI<PopupLumenPassPromotion>()?.Refresh(bought));

    private void Refresh(Action? bought)
    {
        seasonLabel.Say(LumenPassWindow.NameOf(Season));
        LumenPassWindow.ShowBanner(promotionTexture, Season.group_id, LumenPassBannerEnum.PROMOTION);
        benefits ??= new(infoPrefab, infoGrid);
        benefits.Show(DB_OutGame.Instance.FindPassInfoDetailDataList(Season.group_id) ?? [], static (slot, row, _) => slot.Refresh(row));
        Offer(bought);
    }
}

/// <summary>One benefit of the pass.</summary>
public sealed class PopupLumenPassInfoSlot : Component
{
    public UILabel? titleLabel;
    public UILabel? descLabel;
    public UISprite? rewardDefaultSprite;
    public UISprite? rewardHrSprite;

    /// <summary>A small card that contains <see cref="rewardHrSprite"/>. Shown if the benefit is a Herald.</summary>
    public SceneObject? rewardHrFrame;

    public void Refresh(PassInfoDetailProperty row)
    {
        titleLabel.Say(row.TITLE);
        descLabel.Say(row.DESC);
        rewardHrFrame.Show(row.IsHr());
        rewardDefaultSprite.Show(!row.IsHr());
        Pictures.Show(row.IsHr() ? rewardHrSprite : rewardDefaultSprite, row.ATLAS, row.IMAGE);
    }
}
