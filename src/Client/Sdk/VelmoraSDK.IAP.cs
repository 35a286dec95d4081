using System.Globalization;
using K.HTTP;
using K.Utils;
using RuneClash.Lobby;
using VelmoraS;
using Purchase = VelmoraS.Purchase;

namespace Orvick;

// Purchases for money: the game's server opens an order, the store is paid, the server gives the goods, and only then the store forgets it.
public partial class VelmoraSDK
{
    public sealed class IAP(VelmoraSDK platform)
    {
        public enum Result
        {
            Success = 0,
            Cancel = 1,
            Fail_Purchase = 11,
            Fail_Consume = 12,
            Fail_BuyLimit = 13,
            Fail_Initialize = 21,
            Fail_Verify = 22,
        }

        public delegate void Delegate_PurchaseComplete(Result result);

        public const string StoreTypeName = "googleplay";

        /// <summary>How often the limit of purchases is asked for when there is none.</summary>
        private const int MostLimitPages = 1;

        private readonly OrderedDictionary<string, IAPSku> skuDic = [];
        private Delegate_PurchaseComplete? callbackPurchaseCompleted;

        public string StoreType_ { get; private set; } = "";

        public bool Enabled { get; private set; }

        /// <summary>From the first question to the one answer in which every purchase ends.</summary>
        public bool isPurchaseIng { get; private set; }

        public static string GetStoreTypeAlphabet() => "G";

        public void Initialize_IAP()
        {
            // a purchase that was open when the game began anew never ends
            (StoreType_, isPurchaseIng) = (StoreTypeName, false);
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

        /// <summary>The store's own prices.</summary>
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

        /// <param name="completed">Hears of the end, whatever it is.</param>
        public void StartPurchase(string market_ItemId, int shopID, bool isPromotedIAP, Delegate_PurchaseComplete? completed)
        {
            (isPurchaseIng, callbackPurchaseCompleted) = (true, completed);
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

        /// <summary>Whoever has set no limit yet is asked for it.</summary>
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

        /// <summary>The scene has gone, and with it whatever the player was asked.</summary>
        public void GiveWay() => FinishPurchase(Result.Cancel);

        /// <summary>Why nothing came of it.</summary>
        public static string GetCancelMessage(Result result) =>
            StringTable.Get(result == Result.Fail_BuyLimit ? "TXT_BUY_NO_LIMIT" : "TXT_BUY_CANCELD");

        /// <summary>Purchases that were paid and then cut short: their goods are given now, each once.</summary>
        /// <param name="endCallback">Runs once, whatever comes of it.</param>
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
                            endCallback,
                            static _ => { }
                        );
                }
            );
        }

        /// <summary>A login may ask for it; it goes on whatever the answer.</summary>
        public void AntiFraud(VelmoraS.IAP.AntiFraudDelegate callback) => VelmoraS.IAP.antiFraud(StoreType_, callback);

        /// <summary>The player bought something on a page of the store.</summary>
        private void OnPromoted(IAPResult result, string itemId)
        {
            if (result.isSuccess())
                ShopManager.Instance.OnRequestAction_ShopPackageDatas(
                    _ =>
                    {
                        if (ShopManager.Instance.GetShopPackageListByItemID(itemId) is { } product)
                            StartPurchase(itemId, product.id, true, null);
                    },
                    0
                );
        }

        private void Open(string itemId, int shopID, int level) =>
            MainSystem.HttpClient?.send<BillingInitializeResponse>(
                new BillingInitializeRequest(itemId, shopID, level),
                reply =>
                {
                    // nobody pays in a battle that has begun meanwhile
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
                    // a purchase that the server refuses is over too, else the store would offer it for ever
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
                null,
                reply,
                null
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
                // the next one is told of when the player has read this one
                reply.SetComplete(false);
                TellBought(ShopManager.Instance.GetShopPackageListByItemID(purchase.getProductId())?.id ?? 0, purchase, reply);
                ShowGoods("TXT_POPUP_CUSTOM_ITEMLIST_TITLE", reply, () => reply.SetComplete(true));
            }
            VelmoraS.IAP.consumeItems(false, reply.vlresponse, null);
            return true;
        }

        /// <summary>What was bought lies before the player, unless it waits in his mail.</summary>
        /// <param name="shopID">What the player has just bought: then a button leads him to the mail. 0 = it is from earlier.</param>
        private static void ShowGoods(string title, BillingVerifyPUResponse reply, Action? read, int shopID = 0)
        {
            string note = GetConnectedChannels() == Channels.Guest ? "TXT_GUEST_ACCOUNT_INTERLOCK" : "";
            if (reply.IsRewardToMessage() && shopID > 0)
                MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOkCancel>(window =>
                    window
                        .GetUI<PopupOkCancel>()
                        ?.Show(
                            StringTable.Get(title),
                            StringTable.GetFormat(
                                "TXT_SHOP_CASH_PACKAGE_BUY_SUCCESS_POPUP_LABEL",
                                StringTable.Get(ShopManager.Instance.GetShopPackageList(shopID)?.name ?? "")
                            ),
                            MainSystem.userData.News.TellMailWanted,
                            null,
                            StringTable.Get("BTN_MAIL_GO"),
                            StringTable.Get("BNT_CLOSE"),
                            _bottomTxt: note == "" ? null : StringTable.Get(note)
                        )
                );
            else if (reply.IsRewardToMessage())
                MainSystem.ShowPopupOk(
                    StringTable.Get("ERR_TXT_SHOP_UNPROVIDED_PRODUCT"),
                    read,
                    StringTable.Get(title),
                    note == "" ? null : StringTable.Get(note)
                );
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

        /// <summary>What comes after the end changes nothing more.</summary>
        private void FinishPurchase(Result result)
        {
            if (!isPurchaseIng)
                return;
            isPurchaseIng = false;
            callbackPurchaseCompleted?.Invoke(result);
        }
    }

    private const double BillingPause = 300;

    private double nextBillingVerfiyRMTime;

    public IAP IAP_ => iap ??= new(this);

    private IAP? iap;

    /// <summary>Things that were paid for elsewhere come by mail: the player is told of them.</summary>
    /// <param name="end">Runs once, whatever comes of it.</param>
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

    /// <inheritdoc cref="AskForMail"/>
    public static void TellOfMail(BillingVerifyRMResponse reply, Action end)
    {
        // the whole mailbox comes each time
        reply.messages = MainSystem.userData.TakeUntold(reply.messages);
        if (reply.HasPayedItem())
            MainSystem.ShowPopupOk(reply.GetPopupDescString(), end, StringTable.Get("TXT_NOTICE"));
        else
            end();
    }

    /// <summary>Whether it is time to ask for mail that was paid for.</summary>
    public bool NeedBillingVerifyRM()
    {
        if (!IAP_.Enabled || MainSystem.GameMain.IsTutorial || Clock.Real <= nextBillingVerfiyRMTime)
            return false;
        SetNextBillingVerifyRM();
        return true;
    }

    /// <summary>The next time that the player comes to the lobby.</summary>
    public void AskForMailSoon() => nextBillingVerfiyRMTime = 0;

    public void SetNextBillingVerifyRM() => nextBillingVerfiyRMTime = Clock.Real + BillingPause;
}
