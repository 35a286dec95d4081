using K.Shop;

namespace RuneClash.Lobby;

public sealed class GUIWindow_ShopCardModeling : GUIWindow
{
    public GUIWindow_ShopCardModeling() => m_PrefabPath = "ui/popup/PopupShopCardModeling";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.TierBG);
}

/// <summary>Sells a Herald or a costume, and shows the figure. The player can turn it and browse through the other offers.</summary>
public sealed class PopupShopCardModeling : ShopProductPopup
{
    public UISprite? _hrIconSprite;
    public UILabel? _nameLabel;
    public UILabel? _hrPrefixLabel;
    public UILabel? _flavorLabel;
    public HRObjectModel? _hrModel;

    /// <summary>The Herald's skill and values. Hidden for a costume, because it does not change them.</summary>
    public HeraldSheet? _sheet;

    /// <summary>
    /// Tells with how many rank points the player gets the Herald for free. If he buys the Herald earlier, he gets the price back when he
    /// reaches them.
    /// </summary>
    public UILabel? _freeLabel;

    public SceneObject? _prevBtn;
    public SceneObject? _nextBtn;

    private List<ShopData> browsed = [];

    public static void Open(ShopData product) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_ShopCardModeling>(window => window.GetUI<PopupShopCardModeling>()?.Init(product));

    [TrellisEventHandler]
    public void OnClickPrev() => Turn(-1);

    [TrellisEventHandler]
    public void OnClickNext() => Turn(1);

    /// <summary>Opens the page of the Herald, so that the player can read what he does before buying him.</summary>
    [TrellisEventHandler]
    public void OnClickInfo()
    {
        if (m_base is { } offer)
            SceneLobby.ShowHRUpgradeInfoUI(
                DB.Instance.GetHRSkinProperty(offer.rewardId)?.CARD_BASE_ID ?? offer.rewardId,
                offer.rewardId,
                enumPrevUIType.shop,
                level: 0,
                offer
            );
    }

    public override void OnClick_Ok()
    {
        Shop_SaleButtonStatus status = m_base?.GetSaleStatus() ?? Shop_SaleButtonStatus.NONE;
        if (status == Shop_SaleButtonStatus.RANK_LESS)
            MainSystem.ShowCenterToast(StringTable.GetFormat("TXT_SHOP_LOCK_RANK_NOTICE", m_base!.rankCondition));
        else if (status == Shop_SaleButtonStatus.ONLY_SKIN_NO_HAVE_HR)
            MainSystem.ShowCenterToast(StringTable.Get("TXT_SHOP_NO_HERALD"));
        else
            base.OnClick_Ok();
    }

    /// <summary>Updates the window, because the player may have bought the Herald on the Herald's own page.</summary>
    public override void onVisible()
    {
        base.onVisible();
        ShowFree();
    }

    public override void onClose()
    {
        MainSystem.SetShowTopbar(false);
        base.onClose();
    }

    /// <summary>Keeps the window open, so that the player can look at his new figure.</summary>
    protected override void OnBought()
    {
        UILabel? name = m_base?.rewardType == REWARD_TYPE.SKIN ? _hrPrefixLabel : _nameLabel;
        MainSystem.ShowCenterToast(StringTable.GetFormat("TXT_SHOP_BUY_SUCCESS", name.OrNone()?.text ?? ""));
        ShowFree();
        Offer(m_base);
    }

    private void Init(ShopData product)
    {
        browsed = [.. ShopManager.Instance.GetShopDataList(product.categoryType).OfType<ShopData>().Where(IsForSale)];
        SetData(product);
    }

    private void Turn(int step)
    {
        int now = browsed.FindIndex(product => product.id == m_base?.id);
        int nextIndex =
            now >= 0 ? (now + step + browsed.Count) % browsed.Count
            : step < 0 ? browsed.Count - 1
            : 0;
        ShopData next = browsed[nextIndex];
        // a Herald or costume that the player has just bought is not for sale any more
        browsed.RemoveAll(product => product != next && !IsForSale(product));
        SetData(next);
    }

    private static bool IsForSale(ShopData product) => product.GetSalePriceType(Shop_SaleButtonStatus.NONE);

    private void SetData(ShopData product)
    {
        HRSkinProperty? skin = product.rewardType == REWARD_TYPE.SKIN ? DB.Instance.GetHRSkinProperty(product.rewardId) : null;
        CardProperty? herald = DB.Instance.FindCardProperty(skin?.CARD_BASE_ID ?? product.rewardId);
        Pictures.ShowColor(_hrIconSprite, herald?.CARD_COLOR ?? enumCardColor.COLORLESS);
        _nameLabel.Write(herald?.GetCARD_NAME() ?? "");
        _hrPrefixLabel.Say(skin?.SKIN_PREFIX ?? product.name);
        _flavorLabel.Say(skin == null ? herald?.CARD_FLAVOR_TEXT ?? "" : product.desc);
        _sheet.Show(skin == null);
        if (skin == null)
            _sheet.OrNone()?.Show(product.rewardId);
        _hrModel.OrNone()?.SetData(herald?.CARD_ID ?? 0, skin?.SKIN_ID ?? herald?.CARD_ID ?? 0);
        _prevBtn.Show(browsed.Count > 1);
        _nextBtn.Show(browsed.Count > 1);
        Offer(product);
        ShowFree();
    }

    private void ShowFree() =>
        _freeLabel.WriteOrHide(
            m_base is { rewardType: REWARD_TYPE.CARD, rewardId: var herald } && !MainSystem.userData.IsHaveCard(herald)
                ? GainPath.OnRoad(herald, "GAIN_ROAD_EARLY")?.Text
                : null
        );
}
