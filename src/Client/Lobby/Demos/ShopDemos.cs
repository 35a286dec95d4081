/*
 * Opens the shop's pages and popups on products read from the game's own tables. Every demo goes
 * through Enter, which starts the lobby, lets Fill put products, offers and refresh times into the
 * shared ShopManager and the user data, and then runs the demo's action. Open is the short form
 * for a demo that shows one tab. Product looks an id up in ShopManager, so it may be called only
 * after Fill, which is why the demos call it inside their actions.
 */
using K.HTTP;
using K.Shop;

namespace RuneClash.Lobby;

/// <summary>Demos of the shop, with the products of its tables. The player can't afford all of them.</summary>
internal static class ShopDemos
{
    [Demo]
    public static void Daily() => Open(CATEGORY_TYPE.DAILY);

    [Demo]
    public static void Packages() => Open(CATEGORY_TYPE.PACKAGE);

    /// <summary>The player has bought a box that he can buy three times a week.</summary>
    [Demo]
    public static void Week() =>
        Enter(static () =>
        {
            // The rank is set before the shop opens, so the page is built with it.
            MainSystem.userData.PvpInfo!.topRank = 5;
            // Fill has already handed over the product list when this purchase is added. The
            // purchase happened just now, so it falls in the current week and takes one of the
            // three allowed.
            ShopManager.Instance.Parse_ResponseShopPackages([
                new ShopPackages
                {
                    id = 2100504,
                    buyCount = 1,
                    lastBuyTimestamp = KServerTime.GetTime(),
                },
            ]);
            SceneLobby.ShowShopUI_Goods(CATEGORY_TYPE.PACKAGE);
        });

    [Demo]
    public static void Heralds() => Open(CATEGORY_TYPE.HR);

    [Demo]
    public static void Costumes() => Open(CATEGORY_TYPE.SKIN);

    [Demo]
    public static void Gold() => Open(CATEGORY_TYPE.GOLD_PACKGE);

    [Demo]
    public static void Gems() => Open(CATEGORY_TYPE.GEM);

    /// <summary>
    /// Opens the choice of categories with the gold tab as the current one; no callback is given
    /// for a choice.
    /// </summary>
    [Demo]
    public static void Category() => Enter(static () => PopupShopCategory.Open(CATEGORY_TYPE.GOLD_PACKGE, null));

    /// <summary>
    /// The same product as in ChainPackage, shown in the window with the whole chain; the other
    /// demo opens the popup for a single package.
    /// </summary>
    [Demo]
    public static void Chain() =>
        Enter(static () =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupShopRelay>(static window => window.GetUI<PopupShopRelay>()!.Show(Product(2101702)))
        );

    [Demo]
    public static void ChainPackage() => Enter(static () => PopupShopRelayPackage.Open(Product(2101702)));

    [Demo]
    public static void Package() => Enter(static () => PopupShopProductPackage.Open(Product(2100902), false));

    /// <summary>
    /// Differs from Package only in the last argument, so the two demos show both forms of the
    /// popup for one product.
    /// </summary>
    [Demo]
    public static void PackageBoxes() => Enter(static () => PopupShopProductPackage.Open(Product(2100902), true));

    [Demo]
    public static void Boxes() => Enter(static () => PopupGachaPercent.Open(2000004));

    /// <summary>
    /// Takes the entry at index 1, so the daily list must have at least two. Fill puts gold in slot
    /// 1 and cards in slots 2 to 6; changing that order can change what this demo and Card show.
    /// </summary>
    [Demo]
    public static void Detail() =>
        Enter(static () => PopupShopProductDetail.Open(ShopManager.Instance.GetShopDataList(CATEGORY_TYPE.DAILY)[1]));

    /// <summary>A card from the offers of the day.</summary>
    [Demo]
    public static void Card() =>
        Enter(static () => ShopCategorySlot.OpenCard(ShopManager.Instance.GetShopDataList(CATEGORY_TYPE.DAILY)[1]));

    [Demo]
    public static void Question() => Enter(static () => PopupShopProductInfo.Open(Product(2100302), null));

    /// <summary>
    /// Uses the popup's form with free texts and a price of 20 gems instead of a product. The
    /// callback is empty, so confirming the question runs nothing here.
    /// </summary>
    [Demo]
    public static void DailyReset() =>
        Enter(static () =>
            PopupShopProductInfo.Open(
                StringTable.Get("TXT_SHOP_DAILY_RESET_POPUP_TITLE"),
                StringTable.Get("TXT_SHOP_DAILY_RESET_POPUP_DESC"),
                UserData.GemItemId,
                price: 20,
                seconds: 0,
                static () => { }
            )
        );

    /// <summary>
    /// Asks about spending 99000 gold. All three callbacks are null, so the buttons have no action
    /// from this demo.
    /// </summary>
    [Demo]
    public static void Spending() =>
        Enter(static () =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupGoodsOk>(static window =>
                window
                    .GetUI<PopupGoodsOk>()!
                    .Begin(
                        StringTable.Get("TXT_SHOP_DAILY_RESET_POPUP_TITLE"),
                        StringTable.Get("TXT_SHOP_DAILY_RESET_POPUP_DESC"),
                        UserData.GoldItemId,
                        amount: 99000,
                        confirmAct: null,
                        cancelAct: null,
                        closeAct: null
                    )
            )
        );

    /// <summary>The details of a Herald whom the shop sells.</summary>
    [Demo]
    public static void HeraldRead() =>
        Enter(static () => SceneLobby.ShowHRUpgradeInfoUI(1401, 1401, enumPrevUIType.shop, 0, Product(2100404)));

    /// <summary>The figure of a Herald whom the shop sells. The player can turn it.</summary>
    [Demo]
    public static void Herald() => Enter(static () => PopupShopCardModeling.Open(Product(2100405)));

    [Demo]
    public static void Costume() => Enter(static () => PopupShopCardModeling.Open(Product(2101503)));

    /// <summary>The shop scrolls to one product.</summary>
    [Demo]
    public static void Climb() => Enter(static () => SceneLobby.ShowShopUI_Goods(2100903));

    /// <summary>
    /// The order matters: the lobby exists first, then Fill sets the shop's data, then the demo
    /// opens its window on them. Fill runs anew for each demo.
    /// </summary>
    internal static void Enter(Action then) =>
        LobbyDemos.Enter(_ =>
        {
            Fill();
            then();
        });

    /// <summary>
    /// The id must be in the table that Fill has loaded; the result is passed on without a null
    /// check.
    /// </summary>
    private static ShopData Product(int id) => ShopManager.Instance.GetShopData(id)!;

    private static void Open(CATEGORY_TYPE tab) => Enter(() => SceneLobby.ShowShopUI_Goods(tab));

    /// <summary>Sets the data of the shop, which normally come from the server.</summary>
    private static void Fill()
    {
        // Despite its name, Serialize reads here: it takes the text of a CSV table and gives back
        // its rows as objects.
        SerializeTable.Serialize(
            LogicMain.ResourceLoader.LoadAssetText("logics/table/shop_package.csv", true),
            out ShopPackageList[] products
        );
        SerializeTable.Serialize(
            LogicMain.ResourceLoader.LoadAssetText("logics/table/shop_package_item.csv", true),
            out ShopPackageItemProperty[] contents
        );
        foreach (ShopPackageList product in products)
        {
            // Joins the two tables: a product's pack consists of the rows whose SHOP_ID is its id,
            // in table order. A product without such rows gets null and not an empty array.
            RewardBase[] pack =
            [
                .. contents
                    .Where(item => item.SHOP_ID == product.id)
                    .Select(static item => new RewardBase
                    {
                        rewardType = item.REWARD_TYPE,
                        rewardValue = item.REWARD_VALUE,
                        rewardCount = item.REWARD_COUNT,
                    }),
            ];
            product.pack = pack.Length == 0 ? null : pack;
            // Without a server, the server time begins at 0. Products that start later on this first day would not be on sale yet.
            if (product.startTimestamp < K.Utils.TimeUtil.TIME_DAY)
                product.startTimestamp = 0;
        }
        // The player must not own these Heralds if the shop is to offer them; HeraldRead shows
        // 1401. The cards have to exist in the user data, since the result of GetCard is used
        // without a check.
        foreach (int herald in (ReadOnlySpan<int>)[1301, 1401, 1501])
            MainSystem.userData.GetCard(herald)!.state = (int)CardDataState.Lock;
        long now = KServerTime.GetTime();
        ShopManager shop = ShopManager.Instance;
        // The products are handed over after the loop, when their packs and start times are final.
        shop.Parse_ResponseShopPackageList(products);
        // The offer started 100 seconds ago and runs for another 200,000, a little over two days,
        // so it is active while the demo is open.
        shop.Parse_ResponseSpotGoods([
            new SpotGoods
            {
                id = 2101601,
                spotType = 1,
                startTimestamp = now - 100,
                endTimestamp = now + 200_000,
            },
        ]);
        // The daily offers were renewed 10,000 seconds ago and will be renewed in 30,000, which is
        // 8 hours and 20 minutes. In the list below, cards with the same amount share a daily
        // product: 10 copies go with 2101001, 4 with 2101002 and 1 with 2101003.
        User user = MainSystem.userData.USER!;
        (user.lastShopDailyRefreshTimestamp, user.nextShopDailyRefreshTimestamp) = (now - 10_000, now + 30_000);
        (REWARD_TYPE Type, int Id, int Amount, int Product)[] goods =
        [
            (REWARD_TYPE.ITEM, UserData.GoldItemId, 400, 2101004),
            (REWARD_TYPE.CARD, 2103, 10, 2101001),
            (REWARD_TYPE.CARD, 2301, 10, 2101001),
            (REWARD_TYPE.CARD, 2204, 4, 2101002),
            (REWARD_TYPE.CARD, 2405, 4, 2101002),
            (REWARD_TYPE.CARD, 2108, 1, 2101003),
        ];
        // Slots count from 1, so the six goods fill slots 1 to 6. Index 4, the card 2405 in slot
        // 5, is marked as bought to show that state too.
        shop.Parse_ResponseShopDaily([
            .. goods.Select(
                static (good, i) =>
                    new ShopDaily
                    {
                        slotNo = i + 1,
                        rewardType = good.Type,
                        rewardId = good.Id,
                        rewardAmount = good.Amount,
                        dailyShopId = good.Product,
                        rewardPurchased = i == 4 ? 1 : 0,
                    }
            ),
        ]);
    }
}
