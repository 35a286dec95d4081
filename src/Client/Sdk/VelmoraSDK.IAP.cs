using System.Globalization;
using K.HTTP;
using K.Utils;
using RuneClash.Lobby;
using VelmoraS;
using Purchase = VelmoraS.Purchase;

namespace Orvick;

// Purchases in the store. `HomeStore` is only a test store and takes no money. First the game's server creates an order. Then the player
// confirms it in the store, the server gives the goods, and the store deletes the purchase.
public partial class VelmoraSDK
{
    public sealed class IAP(VelmoraSDK platform)
    {
        public enum Result
        {
            Success = 0,

            /// <summary>
            /// Another scene or a battle has begun before the purchase was finished. If the player has already paid, he still gets the
            /// goods.
            /// </summary>
            Cancel = 1,

            /// <summary>The player has not paid, or the store has refused the payment.</summary>
            Fail_Purchase = 11,

            /// <summary>The player has got the goods, but the store could not delete the purchase.</summary>
            Fail_Consume = 12,

            /// <summary>The player has not allowed purchases on this computer.</summary>
            Fail_BuyLimit = 13,

            /// <summary>The game's server has not created an order.</summary>
            Fail_Initialize = 21,

            /// <summary>The game's server has not confirmed the purchase.</summary>
            Fail_Verify = 22,
        }

        public delegate void Delegate_PurchaseComplete(Result result);

        public const string StoreTypeName = "googleplay";

        /// <summary>How often one purchase asks the player to allow purchases, if he has not done so yet.</summary>
        private const int MostLimitPages = 1;

        private readonly OrderedDictionary<string, IAPSku> skuDic = [];
        private Delegate_PurchaseComplete? callbackPurchaseCompleted;

        public string StoreType_ { get; private set; } = "";

        public bool Enabled { get; private set; }

        /// <summary>True from the start of a purchase until its callback gets the result.</summary>
        public bool isPurchaseIng { get; private set; }

        public static string GetStoreTypeAlphabet() => "G";

        public void Initialize_IAP()
        {
            StoreType_ = StoreTypeName;
            isPurchaseIng = false;
            VelmoraS.IAP.createIAP(
                StoreType_,
                result =>
                {
                    VelmoraS.IAP.setIapObserver(OnPromoted);
                    Enabled = result.isSuccess();
                    if (Enabled)
                        SkuList();
                }
            );
        }

        /// <summary>Gets the products and their prices from the store.</summary>
        public void SkuList()
        {
            skuDic.Clear();
            VelmoraS.IAP.skuList(
                StoreType_,
                (result, list) =>
                {
                    if (!result.isSuccess())
                        return;
                    foreach (IAPSku sku in list ?? [])
                        if (sku.getItemId() is { Length: > 0 } id)
                            skuDic.TryAdd(id, sku);
                }
            );
        }

        public IAPSku? FindSku(string itemId) => skuDic.GetValueOrDefault(itemId);

        public string GetDisplayAmount(string itemId, string defaultAmount) => FindSku(itemId)?.getDispAmount() ?? defaultAmount;

        /// <param name="completed">Called with the result, also after an error.</param>
        public void StartPurchase(string market_ItemId, int shopID, bool isPromotedIAP, Delegate_PurchaseComplete? completed)
        {
            isPurchaseIng = true;
            callbackPurchaseCompleted = completed;
            ShowBuyLimit(
                MostLimitPages,
                (level, ok) =>
                {
                    if (ok)
                        Open(market_ItemId, shopID, level);
                    else
                        Tell(GetCancelMessage(Result.Fail_BuyLimit), Result.Fail_BuyLimit);
                }
            );
        }

        /// <summary>Finds out whether the player has allowed purchases. If not, shows the page on which he can do that.</summary>
        public void ShowBuyLimit(int maxTryCount, Action<int, bool> onFinished) =>
            platform.getBuyLimitLevel(level =>
            {
                if (level >= 0 || maxTryCount == 0)
                    onFinished(level, level >= 0);
                else
                    showTermsOfServiceBuyLimit(state =>
                    {
                        if (state is UIViewState.CLOSED or UIViewState.FAILED)
                            ShowBuyLimit(maxTryCount - 1, onFinished);
                    });
            });

        /// <summary>Reports the running purchase as cancelled when the scene changes, because its windows disappear.</summary>
        public void GiveWay() => FinishPurchase(Result.Cancel);

        /// <summary>Text that tells the player that nothing was bought.</summary>
        public static string GetCancelMessage(Result result) =>
            StringTable.Get(result == Result.Fail_BuyLimit ? "TXT_BUY_NO_LIMIT" : "TXT_BUY_CANCELD");

        /// <summary>Looks for purchases that were paid but interrupted, and gives their goods to the player.</summary>
        /// <param name="endCallback">Runs once, also after an error, unless the game restarts.</param>
        public void CheckRemainTrasactions(Action? endCallback)
        {
            if (!Enabled)
            {
                endCallback?.Invoke();
                return;
            }
            VelmoraS.IAP.getRemainTransactions(
                (result, purchases) =>
                {
                    if (!result.isSuccess())
                        Debug.LogErrorFormat("[IAP] CheckRemainTrasactions failed, {0}, {1}", result.getResponse(), result.getMessage());
                    List<Purchase> own = (purchases ?? []).FindAll(purchase =>
                        purchase.getStoreType().Equals(StoreType_, StringComparison.OrdinalIgnoreCase)
                    );
                    if (own.Count == 0)
                        endCallback?.Invoke();
                    else
                        MainSystem.HttpClient?.sendWithRequests<BillingVerifyPUResponse>(
                            [.. own.Select(static purchase => new BillingVerifyPURequest(purchase.toJSONString()))],
                            reply => TakeRemaining(reply, own),
                            requestComplated: endCallback,
                            // after a failed request the store reports the purchase again next time, so the game needn't restart
                            cancelRetry: static _ => { }
                        );
                }
            );
        }

        /// <summary>
        /// Lets the store check the player's purchases. The login calls this if the server sets `rePayFlag`, which the home server never
        /// does.
        /// </summary>
        public void AntiFraud(VelmoraS.IAP.AntiFraudDelegate callback) => VelmoraS.IAP.antiFraud(StoreType_, callback);

        /// <summary>
        /// Starts the purchase of a product that the player has chosen on a page of the store. The store of this platform has no such
        /// pages, so here the method gets only an error.
        /// </summary>
        private void OnPromoted(IAPResult result, string itemId)
        {
            if (result.isSuccess())
                ShopManager.Instance.OnRequestAction_ShopPackageDatas(
                    _ =>
                    {
                        if (ShopManager.Instance.GetShopPackageListByItemID(itemId) is { } product)
                            StartPurchase(itemId, product.id, true, null);
                    },
                    hash: 0
                );
        }

        private void Open(string itemId, int shopID, int level) =>
            MainSystem.HttpClient?.send<BillingInitializeResponse>(
                new BillingInitializeRequest(itemId, shopID, level),
                reply =>
                {
                    // don't ask for money when a battle has begun meanwhile
                    if (MainSystem.IsBattleComing)
                        FinishPurchase(Result.Cancel);
                    else if (reply._error == 0)
                        Pay(shopID, reply.vlresponse);
                    else
                        Tell(StringTable.Get("PLATFORM_SHOP_CHANGED"), Result.Fail_Initialize);
                    return true;
                },
                _ => FinishPurchase(Result.Fail_Initialize)
            );

        private void Pay(int shopID, string order)
        {
            MainSystem.ShowLoading(true);
            VelmoraS.IAP.purchase(
                order,
                (result, purchase) =>
                {
                    MainSystem.ShowLoading(false);
                    if (result.isSuccess())
                        Verify(shopID, purchase);
                    else
                        Tell(StringTable.Get("TXT_BUY_CANCELD"), Result.Fail_Purchase);
                }
            );
        }

        private void Verify(int shopID, Purchase purchase) =>
            MainSystem.HttpClient?.send<BillingVerifyPUResponse>(
                new BillingVerifyPURequest(purchase.toJSONString()),
                reply =>
                {
                    TellBought(shopID, purchase, reply);
                    bool isGiven = reply._error == 0;
                    if (isGiven)
                        ShowGoods("TXT_SHOP_CASH_PACKAGE_BUY_SUCCESS_POPUP_TITLE", reply, null, shopID);
                    else
                        MainSystem.ShowPopupOk(StringTable.Get("TXT_BUY_VERIFY_FAILED"));
                    // Also finish a purchase that the server has refused. Otherwise the store would report it again.
                    Consume(reply.vlresponse, isGiven ? Result.Success : Result.Fail_Verify);
                    return true;
                },
                _ => FinishPurchase(Result.Fail_Verify)
            );

        private void TellBought(int shopID, Purchase purchase, BillingVerifyPUResponse reply)
        {
            IAPSku? sku = FindSku(purchase.getProductId());
            MainSystem.LogManager.GoodsBuy(
                GetStoreTypeAlphabet(),
                sku?.getAmount() ?? "0",
                sku?.getCurrencyCd() ?? "0",
                shopID,
                purchase.getTransactionId().ToString(CultureInfo.InvariantCulture),
                purchase.getTransactionIdOnMarket(),
                purchase.getPromoFlag(),
                package: null,
                reply,
                daily: null
            );
        }

        private void Consume(string answer, Result end) =>
            VelmoraS.IAP.consumeItems(
                true,
                answer,
                result => FinishPurchase(end == Result.Success && !result.isSuccess() ? Result.Fail_Consume : end)
            );

        private bool TakeRemaining(BillingVerifyPUResponse reply, List<Purchase> purchases)
        {
            string? transaction = JsonTree.ParseObject(reply.vlresponse)?["transactionId"] as string;
            if (
                reply._error == 0
                && purchases.Find(own => own.getTransactionId().ToString(CultureInfo.InvariantCulture) == transaction) is { } purchase
            )
            {
                // the next purchase waits until the player has read about this one
                reply.SetComplete(false);
                TellBought(ShopManager.Instance.GetShopPackageListByItemID(purchase.getProductId())?.id ?? 0, purchase, reply);
                ShowGoods("TXT_POPUP_CUSTOM_ITEMLIST_TITLE", reply, () => reply.SetComplete(true));
            }
            VelmoraS.IAP.consumeItems(false, reply.vlresponse, null);
            return true;
        }

        /// <summary>Shows what the player has bought, or tells him that it is in his mail.</summary>
        /// <param name="shopID">Id of the product that was just bought. 0 for an earlier purchase.</param>
        private static void ShowGoods(string title, BillingVerifyPUResponse reply, Action? read, int shopID = 0)
        {
            string note = GetConnectedChannels() == Channels.Guest ? "TXT_GUEST_ACCOUNT_INTERLOCK" : "";
            string? noteText = note == "" ? null : StringTable.Get(note);
            if (reply.IsRewardToMessage() && shopID > 0)
            {
                string product = StringTable.Get(ShopManager.Instance.GetShopPackageList(shopID)?.name ?? "");
                MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOkCancel>(window =>
                    window
                        .GetUI<PopupOkCancel>()
                        ?.Show(
                            StringTable.Get(title),
                            StringTable.GetFormat("TXT_SHOP_CASH_PACKAGE_BUY_SUCCESS_POPUP_LABEL", product),
                            MainSystem.userData.News.TellMailWanted,
                            _OnCancel: null,
                            StringTable.Get("BTN_MAIL_GO"),
                            StringTable.Get("BNT_CLOSE"),
                            _bottomTxt: noteText
                        )
                );
            }
            else if (reply.IsRewardToMessage())
                MainSystem.ShowPopupOk(StringTable.Get("ERR_TXT_SHOP_UNPROVIDED_PRODUCT"), read, StringTable.Get(title), noteText);
            else
                PopupRewardList.Show(
                    [.. CommonReward.GetList(reply.goods, null) ?? [], .. CommonReward.GetList(reply.bonusGoods, null) ?? []],
                    read,
                    new("TXT_POPUP_CUSTOM_ITEMLIST_SHOP_DESC", title, note: note)
                );
        }

        private void Tell(string message, Result end)
        {
            if (isPurchaseIng)
                MainSystem.GUIMgr.ShowPopupOk(message, () => FinishPurchase(end));
        }

        /// <summary>Ends the running purchase. Does nothing if it has already ended.</summary>
        private void FinishPurchase(Result result)
        {
            if (!isPurchaseIng)
                return;
            isPurchaseIng = false;
            callbackPurchaseCompleted?.Invoke(result);
        }
    }

    /// <summary>Seconds between two requests for new mail.</summary>
    private const double BillingPause = 300;

    private double nextBillingVerfiyRMTime;

    public IAP IAP_ => iap ??= new(this);

    private IAP? iap;

    /// <summary>Asks the server for the player's mail, and tells him what is new.</summary>
    /// <param name="end">Runs afterwards, also after an error.</param>
    public static void AskForMail(Action end) =>
        MainSystem.HttpClient?.send<BillingVerifyRMResponse>(
            new BillingVerifyRMRequest(),
            reply =>
            {
                TellOfMail(reply, end);
                return true;
            },
            _ => end()
        );

    /// <summary>Tells the player about mail that he does not know of yet.</summary>
    /// <param name="end">Runs when the player has read the message, or at once if there is nothing new.</param>
    public static void TellOfMail(BillingVerifyRMResponse reply, Action end)
    {
        // the reply contains all mail, so keep only what the player has not been told yet
        reply.messages = MainSystem.userData.TakeUntold(reply.messages);
        if (reply.HasPayedItem())
            MainSystem.ShowPopupOk(reply.GetPopupDescString(), end, StringTable.Get("TXT_NOTICE"));
        else
            end();
    }

    /// <summary>Whether it is time to ask for new mail. If so, the wait for the next time begins.</summary>
    public bool NeedBillingVerifyRM()
    {
        if (!IAP_.Enabled || MainSystem.GameMain.IsTutorial || Clock.Real <= nextBillingVerfiyRMTime)
            return false;
        SetNextBillingVerifyRM();
        return true;
    }

    /// <summary>Ends the pause between two requests for new mail.</summary>
    public void AskForMailSoon() => nextBillingVerfiyRMTime = 0;

    public void SetNextBillingVerifyRM() => nextBillingVerfiyRMTime = Clock.Real + BillingPause;
}
