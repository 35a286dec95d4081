using K.Shop;

namespace RuneClash.Lobby;

public sealed class GUIWindow_Cardinfo_HR() : PopupShell("ui/popup/PopupCardInfo_HR")
{
    /// <summary>The player can open another card on a page that covers this window.</summary>
    public override bool Stackable_ => true;
}

/// <summary>A Herald: his values on the first page, his skill on the second one, and how the player gets him.</summary>
public sealed class CardInfo_HR : Cardinfo_Base
{
    public SceneObject? cardPage;
    public SceneObject? skillPage;
    public UISprite? skillSprite;
    public UILabel? skillName;
    public UILabel? skillDesc;
    public UILabel? pageLabel;
    public UILabel? levelLabel;
    public GainButton? gain;
    public Table? foot;

    /// <summary>The price in the shop.</summary>
    public ShopPriceButton? price;

    private ShopDataBase? shopData;

    /// <param name="offer">The product of the shop that contains the Herald or his skin. null hides the price.</param>
    public void SetShopData(ShopDataBase? offer)
    {
        shopData = offer;
        price.Show(offer != null);
        if (offer != null)
            price.OrNone()?.SetButtonState(offer);
        foot.OrNone()?.Reposition();
    }

    [TrellisEventHandler]
    public void OnBuy() => ShopManager.Instance.BuyIfOnSale(shopData, () => CloseWindow(true), () => CloseWindow(true));

    [TrellisEventHandler]
    public void OnTurn()
    {
        UICamera.ExpectDoubleClick();
        OnTabRefresh(skillPage is { OwnActive: true });
    }

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        OnTabRefresh(true);
    }

    /// <summary>Updates the window, because the player may have bought the Herald in another window.</summary>
    public override void onVisible()
    {
        base.onVisible();
        if (card != null)
            Refresh(false);
        SetShopData(shopData);
    }

    protected override void Refresh(bool isProduced)
    {
        base.Refresh(isProduced);
        page.OrNone()?.HideCopies();
        levelLabel.Write(K.Utils.CardInfo.GetHrLevelText(curLevel));
        bool isMissing = card is { } shown && !MainSystem.userData.IsHaveCard(shown.CardBaseId);
        bool showsGain = isMissing && prevUIType is enumPrevUIType.hreditor or enumPrevUIType.lumenpass;
        gain.OrNone()?.Show(showsGain ? GainPath.OfHerald(card!.CardBaseId) : null);
        if (HeraldSheet.SkillOf(card!.CardId) is not { } skill)
            return;
        skillName.Say($"HERALD_SKILL_{skill.SKILL_ID}");
        skillDesc.Say($"HERALD_SKILL_DESC_{skill.SKILL_ID}");
        Pictures.Show(skillSprite, skill.IN_ATLAS, skill.IN_IMAGE);
    }

    private void OnTabRefresh(bool isCardPage)
    {
        cardPage.Show(isCardPage);
        skillPage.Show(!isCardPage);
        pageLabel.Say(isCardPage ? "HERALD_SKILL" : "HERALD_FIGURES");
    }
}
