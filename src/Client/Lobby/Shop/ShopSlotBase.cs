using K.HTTP;
using K.Shop;

namespace RuneClash.Lobby;

/// <summary>Base of the slots that show one product. A list reuses its slots for other products while it scrolls.</summary>
public abstract class ShopSlotBase : cUIScrollListBase
{
    public UILabel? _titleLabel;
    public UISprite? _iconSprite;
    public ScaleTween? _ani;
    public ShopPriceButton? _shopPrice;
    public SceneObject? _bonusObj;
    public SceneObject? _saleObj;
    public SceneObject? _hotObj;
    public SceneObject? _newObj;
    public UILabel? _bonusLabel;
    public UILabel? _saleLabel;

    /// <summary>Button that shows what the boxes in the product can contain.</summary>
    public SceneObject? _percentObj;

    protected ShopDataBase? m_base { get; private set; }

    public bool IsFree => m_base is { isFree: true };

    protected ShopData? m_data => m_base as ShopData;

    private bool IsContainsBox => m_base?.Rewards.Exists(static reward => reward.type == REWARD_TYPE.RANDOM_BOX) == true;

    public void SetData(ShopDataBase product)
    {
        m_base = product;
        UICamera.Refill(Transform, UIRefresh);
    }

    /// <summary>Plays the animation with which a product appears.</summary>
    public void OnPlay() => _ani.OrNone()?.Restart();

    [TrellisEventHandler]
    public virtual void OnClick()
    {
        if (CanBuyThis())
            ProcessClick();
    }

    [TrellisEventHandler]
    public void OnPercentClick()
    {
        if (m_base == null)
            return;
        if (m_base.rewardType == REWARD_TYPE.RANDOM_BOX)
            PopupGachaPercent.Open(m_base.rewardId);
        else
            PopupShopProductPackage.Open(m_base, true);
    }

    protected virtual void UIRefresh()
    {
        _titleLabel.Say(m_base!.name, MainSystem.userData.rankID);
        _shopPrice.OrNone()?.SetButtonState(m_base);
        UIRefreshBadgeMark();
    }

    protected abstract void ProcessClick();

    /// <summary>
    /// Shows the product's own picture. Offers of the day, cards, and products without a picture show their reward instead.
    /// </summary>
    protected void ShowPicture(SceneObject? card)
    {
        if (m_base!.isDaily || m_base.rewardType == REWARD_TYPE.CARD || m_base.atlas == "")
        {
            Pictures.ShowReward(_iconSprite, card, m_base.rewardType, m_base.rewardId, m_base.rewardAmount);
            return;
        }
        card.Show(false);
        _iconSprite.Show(true);
        Pictures.Show(_iconSprite, m_base.atlas, m_base.image);
    }

    private void UIRefreshBadgeMark()
    {
        Shop_SaleButtonStatus status = m_base!.GetSaleStatus();
        int bonus = status == Shop_SaleButtonStatus.SELL ? m_base.getBonus : 0;
        bool isOwned = status == Shop_SaleButtonStatus.ALREADY_HAVE_HR;
        // all offers of the day are new together, so only their tab is marked
        _newObj.Show(m_base.isNew && !m_base.isDaily);
        _hotObj.Show(m_base.isHot);
        _bonusObj.Show(isOwned || bonus > 0);
        if (isOwned)
            _bonusLabel.Say("TXT_CARD_OWNED");
        else
            _bonusLabel.Say("TXT_BONUS", bonus);
        _saleObj.Show(bonus < 0);
        _saleLabel.Say("TXT_SALE", Math.Abs(bonus));
        _percentObj.Show(IsContainsBox);
    }

    /// <summary>Returns whether `ProcessClick` may run. If not, usually tells the player the reason.</summary>
    private bool CanBuyThis()
    {
        Shop_SaleButtonStatus status = m_base?.GetSaleStatus() ?? Shop_SaleButtonStatus.NONE;
        if (m_base?.GetSalePriceType(status) == true)
            return true;
        if (status == Shop_SaleButtonStatus.SELL_STOP)
            MainSystem.ShowPopupOk(StringTable.Get("ERR_TXT_SHOP3"));
        string reason = status switch
        {
            Shop_SaleButtonStatus.COMING_SOON => "TXT_SHOP_BUY_YET_ERROR",
            Shop_SaleButtonStatus.FULL_BUY_COUNT => "TXT_SHOP_BUY_DONE_ERROR",
            Shop_SaleButtonStatus.ALREADY_HAVE_HR => "SHOP_UI_PACKAGE_HERALD_OWNED",
            _ => "",
        };
        if (reason != "")
            MainSystem.ShowCenterToast(StringTable.Get(reason));
        return false;
    }
}
