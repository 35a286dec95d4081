using K.Shop;
using K.Utils;
using Orvick;

namespace RuneClash.Lobby;

public sealed class GUIWindow_Shop : GUIWindow
{
    public GUIWindow_Shop() => m_PrefabPath = "ui/lobby/ShopUI";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.DeckEditor);

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        MarketingSDK.MeasureEvent("shop_enter");
        // complete purchases that were paid, but whose goods have never arrived
        VelmoraSDK.Instance.IAP_.CheckRemainTrasactions(null);
    }
}

/// <summary>The shop. Opens with the products that the game knows already, and updates them when the server has sent newer ones.</summary>
public sealed class ShopUI : GUIWindowBase
{
    public ShopShelf? _packageScroll;
    public ShopShelf? _categoryScroll;
    public ShopShelf? _skinScroll;
    public ShopDailyUI? _dailyUI;
    public ShopTabSlot[] _tabList = [];

    /// <summary>
    /// If no certain tab was asked for, the shop opens with the first of these for which <see cref="ShopTabSlot.IsOpenTab"/> returns true.
    /// </summary>
    public ShopTabSlot[] _defaultTabSequence = [];

    /// <summary>Shown in a tab without products.</summary>
    public SceneObject? _noneLabelObject;

    private bool hasNews;

    /// <summary>Whether a page has covered the shop since the last <see cref="onVisible"/>.</summary>
    private bool wasCovered;

    /// <summary>Id of the product that the player wants to see. <see cref="OnList"/> resets it to 0.</summary>
    private int sought;

    /// <summary>
    /// The tab that was opened or updated last, until <see cref="HookFrame"/> stores that its products were seen. If two tabs are opened in
    /// the same frame, the player sees only the second one, so only its products count as seen.
    /// </summary>
    private ShopTabSlot? opened;

    private long filledAt;

    private ShopTabSlot? Current => Array.Find(_tabList, static tab => tab.isChecked);

    private ShopShelf? CurrentScroll =>
        Current?._type switch
        {
            null or CATEGORY_TYPE.DAILY => null,
            CATEGORY_TYPE.PACKAGE => _packageScroll,
            CATEGORY_TYPE.SKIN => _skinScroll,
            _ => _categoryScroll,
        };

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        ShopManager.Instance.Meet();
        Array.ForEach(_tabList, static tab => tab.UpdateList());
        SetTab(Array.Find(_defaultTabSequence, static tab => tab.IsOpenTab()) ?? _tabList[^1]);
        ShopManager.Instance.SendShopPackageList();
    }

    public override void onEnable()
    {
        base.onEnable();
        InitTopbar();
    }

    /// <summary>Updates prices and copies after a page has covered the shop, because the player may have got gems or cards there.</summary>
    public override void onVisible()
    {
        base.onVisible();
        InitTopbar();
        if (hasNews)
            AllRefresh();
        else if (wasCovered)
            ShowTab(GUIScrollViewScrollType.Stay);
        wasCovered = false;
        Teach();
    }

    public override void onInvisible()
    {
        base.onInvisible();
        wasCovered = true;
    }

    public override void onClose()
    {
        MainSystem.SetShowTopbar(false);
        base.onClose();
    }

    public override void OnRefreshWindowDepth()
    {
        base.OnRefreshWindowDepth();
        InitTopbar();
    }

    public void SetTab(CATEGORY_TYPE type)
    {
        if (Array.Find(_tabList, tab => tab._type == type) is { } tab)
            SetTab(tab);
    }

    /// <summary>Scrolls to a product of the open tab.</summary>
    internal void Seek(int product)
    {
        sought = product;
        if (Current?.List.FindIndex(data => data.id == product) is >= 0 and int index)
            CurrentScroll.OrNone()?.list.OrNone()?.MoveToIndex(index, true);
    }

    /// <summary>Runs when a tab is chosen, by the player or by <see cref="SetTab(ShopTabSlot)"/>.</summary>
    [TrellisEventHandler]
    public void OnActivate() => ShowTab(GUIScrollViewScrollType.Top);

    private void ShowTab(GUIScrollViewScrollType scroll)
    {
        if (Current is not { } tab)
            return;
        Array.ForEach(_tabList, static other => other.UIRefresh());
        foreach (ShopShelf? shelf in (ReadOnlySpan<ShopShelf?>)[_packageScroll, _categoryScroll, _skinScroll])
            shelf.Show(shelf == CurrentScroll);
        _dailyUI.Show(tab._type == CATEGORY_TYPE.DAILY);
        _noneLabelObject.Show(tab.List.Count == 0);
        if (tab._type == CATEGORY_TYPE.DAILY)
            _dailyUI.OrNone()?.Fill(tab, scroll);
        else
            CurrentScroll.OrNone()?.Fill(tab.List, scroll: scroll);
        (opened, filledAt) = (tab, KServerTime.GetTime());
    }

    protected override void HookFrame()
    {
        if (opened is { } tab)
        {
            opened = null;
            tab.SaveNewMark();
            Teach();
        }
        // Free gifts can be taken again when a new day begins for the server. In the daily tab, `ShopDailyUI` takes care of this.
        if (Current is { _type: not CATEGORY_TYPE.DAILY } && TimeUtil.IsChangeDay_KST(filledAt))
        {
            filledAt = KServerTime.GetTime();
            ShopManager.Instance.SendShopPackageList(true);
        }
    }

    /// <summary>The lesson points at the gift of the day, so it starts only in the tab with this gift.</summary>
    private void Teach()
    {
        if (Current is { _type: CATEGORY_TYPE.DAILY })
            Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_Shop);
    }

    private void SetTab(ShopTabSlot tab) => tab._toggle!.Set(true, true);

    private void InitTopbar() => GoodsBar.Show(this, () => SetTab(CATEGORY_TYPE.GOLD_PACKGE), () => SetTab(CATEGORY_TYPE.GEM));

    protected override void Follow(bool isOn)
    {
        if (isOn)
        {
            ShopManager.Instance.ListPacketSucc += OnList;
            ShopManager.Instance.BuyPacketSucc += AllRefresh;
        }
        else
        {
            ShopManager.Instance.ListPacketSucc -= OnList;
            ShopManager.Instance.BuyPacketSucc -= AllRefresh;
        }
    }

    private void OnList(bool isNew)
    {
        if (isNew)
        {
            AllRefresh();
            Seek(sought);
        }
        sought = 0;
    }

    /// <summary>Updates the shop and keeps the scroll position. Waits while a full-screen window covers the shop.</summary>
    private void AllRefresh()
    {
        hasNews = !Obj.Active;
        if (hasNews)
            return;
        Array.ForEach(_tabList, static tab => tab.UpdateList());
        ShowTab(GUIScrollViewScrollType.Stay);
    }
}

/// <summary>A tab of the shop, with the products of its category.</summary>
public sealed class ShopTabSlot : Component
{
    public SceneObject? _newObj;
    public SceneObject? _hotObj;
    public Toggle? _toggle;
    public CATEGORY_TYPE _type;

    internal List<ShopDataBase> List { get; private set; } = [];

    public bool isChecked => _toggle is { value: true };

    public void UpdateList() => List = ShopManager.Instance.GetShopDataList(_type);

    public void UIRefresh()
    {
        if (List.Exists(static data => data.GetSaleStatus() == Shop_SaleButtonStatus.SELL_EXPIRE))
            UpdateList();
        _newObj.Show(List.Exists(static data => data.isNew));
        _hotObj.Show(List.Exists(static data => data.isHot));
    }

    /// <summary>Whether the shop may open with this tab if no certain one was asked for.</summary>
    public bool IsOpenTab() =>
        _type switch
        {
            CATEGORY_TYPE.HR or CATEGORY_TYPE.SKIN => HasOffer(),
            CATEGORY_TYPE.PACKAGE => List.Exists(static data => data.isNew),
            CATEGORY_TYPE.DAILY => HasOffer() || List.Exists(static data => data.isNew),
            _ => true,
        };

    /// <summary>
    /// Stores that the player has seen the new products. Their marks stay until the list is updated, for example when he opens another tab.
    /// </summary>
    public void SaveNewMark()
    {
        if (_type == CATEGORY_TYPE.DAILY)
            ShopManager.SaveNewShopDaily();
        else
            ShopManager.SaveNewLocalSaveList(_type, List);
    }

    [TrellisEventHandler]
    public void OnValueChange()
    {
        if (!isChecked)
            ShopManager.Instance.Update_IsNew(List, _type);
    }

    private bool HasOffer() => List.Exists(static data => data.GetSaleStatus() == Shop_SaleButtonStatus.SELL);
}
