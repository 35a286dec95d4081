using System.Collections;
using K.HTTP;
using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// The offers of the day. They change when a new day begins for the server. The player can pay to change them earlier, a few times a day.
/// </summary>
public sealed class ShopDailyUI : Component
{
    /// <summary>
    /// Largest number of requests in a row that bring no new offers. <c>KServerTime</c> only estimates the server's time. If the estimate
    /// is ahead, the day ends here before it ends on the server. Without this limit, the client would then ask again and again.
    /// </summary>
    private const int SHOP_DAILY_SAFETY_LOCK = 5;

    public UIReuseScrollView? _scroll;
    public UILabel? _timerLabel;
    public SceneObject? _resetObj;
    public ShopPriceButton? _resetPrice;

    /// <summary>A package that is shown beside the offers.</summary>
    public ShopPackageSlot? _offer;

    private ShopTabSlot? tab;
    private Routine? countDown;

    /// <summary>Number of requests since the server last had new offers, or since the tab was last hidden.</summary>
    private int asked;

    private enum ResetError
    {
        None,
        DailyLimit,
        NearEnd,
    }

    /// <summary>Seconds before the end of the day in which the player can't change the offers any more.</summary>
    private static int TimeOut => OutGameConfigration.configData.DAILY_SHOP_RESET_TIMEOUT;

    private static bool IsLocked => MainSystem.configByServer?.daily_shop_reset_lock is > 0;

    /// <summary>The price of the next change. null = the player has used all changes of today.</summary>
    private static ShopData? NextReset =>
        ShopManager
            .Instance.GetDataListProduct(CONTENT_PRODUCT_TYPE.DAILY_SHOP_RESET)
            .Find(static product => product.Product.resetSequence == (MainSystem.userData.USER?.shopDailyResetCount ?? 0) + 1);

    private static ResetError CheckError =>
        NextReset == null ? ResetError.DailyLimit
        : ShopManager.GetShopDailyRemainTime() < TimeOut ? ResetError.NearEnd
        : ResetError.None;

    public void Fill(ShopTabSlot slot, GUIScrollViewScrollType scroll = GUIScrollViewScrollType.Top)
    {
        tab = slot;
        List<ShopDataBase> list = slot.List;
        _scroll
            .OrNone()
            ?.Init(
                list.Count,
                (item, index) =>
                {
                    if (index >= list.Count || item.GetContent<ShopCategorySlot>() is not { } good)
                        return;
                    good.SetData(list[index]);
                    good.OnPlay();
                },
                scrollType: scroll
            );
        ShopDataBase? offer = ShopManager
            .Instance.GetShopDataList(CATEGORY_TYPE.PACKAGE)
            .Find(static data => !data.isFree && data.rewardType == REWARD_TYPE.PACKAGE);
        _offer.Show(offer != null);
        if (offer != null)
            _offer.OrNone()?.SetData(offer);
        _resetObj.Show(!IsLocked);
        // If no change is left, show the last price in grey. Without a price the button would say "free".
        ShopData? reset = NextReset ?? ShopManager.Instance.GetDataListProduct(CONTENT_PRODUCT_TYPE.DAILY_SHOP_RESET).LastOrDefault();
        _resetPrice.OrNone()?.SetPrice(reset?.priceId ?? 0, reset?.priceAmount ?? 0, CheckError == ResetError.None);
        CountDown();
    }

    [TrellisEventHandler]
    public void OnClickDailyReset()
    {
        if (CheckOk() && NextReset is { } product)
        {
            // The question can't be confirmed any more when the day is nearly over. But its countdown stands still while the computer
            // sleeps, so a new day may have begun. Don't replace the new offers, because the player has not seen them.
            long day = ShopManager.NextDay;
            PopupShopProductInfo.Open(
                StringTable.Get("TXT_SHOP_DAILY_RESET_POPUP_TITLE"),
                StringTable.Get("TXT_SHOP_DAILY_RESET_POPUP_DESC"),
                product.priceId,
                product.priceAmount,
                (int)(ShopManager.GetShopDailyRemainTime() - TimeOut),
                () =>
                {
                    if (day == ShopManager.NextDay)
                        SendShopDailyReset();
                }
            );
        }
    }

    private static bool CheckOk()
    {
        ResetError error = CheckError;
        if (error != ResetError.None)
            MainSystem.ShowCenterToast(
                StringTable.Get(error == ResetError.NearEnd ? "TXT_SHOP_DAILY_RESET_AWHILE" : "TXT_DAILY_SHOP_RESET_OVER")
            );
        return error == ResetError.None;
    }

    private void SendShopDailyReset()
    {
        if (!CheckOk() || NextReset is not { } product || !CheckPrice.ItemCode(product.priceId, product.priceAmount))
            return;
        Server.Ask<ShopDailyResetResponse>(
            new ShopDailyResetRequest(product.priceId, product.priceAmount),
            reply =>
            {
                if (reply._error != 0)
                {
                    MainSystem.ShowCenterToast(StringTable.Get("TXT_DAILY_SHOP_RESET_OVER"));
                    return;
                }
                MainSystem.LogManager.SendLog_DailyShopReset(MainSystem.userData.USER?.shopDailyResetCount ?? 0);
                MainSystem.LogManager.GoodsBuy(product.id);
                AudioManager.PlaySFXEtc(EnumSoundData.shop_daily_refresh);
                ShopManager.Instance.DailyResetNewFlag = true;
                ShowOthers();
            },
            Server.Stay
        );
    }

    private void ShowOthers()
    {
        if (!Obj.Active || tab == null)
            return;
        tab.UpdateList();
        Fill(tab);
        tab.SaveNewMark();
    }

    private void CountDown()
    {
        EndRoutine(countDown);
        countDown = IsLocked ? null : RunRoutine(TimerRoutine());
    }

    private IEnumerator TimerRoutine()
    {
        for (long left; (left = ShopManager.GetShopDailyRemainTime()) > 0; )
        {
            _timerLabel.Say("TXT_SHOP_DAILY_NEXT", TimeUtil.GetOneTimeString(left));
            yield return Wait.Seconds(1);
        }
        if (++asked <= SHOP_DAILY_SAFETY_LOCK)
        {
            Server.Ask<ShopDailyRefreshResponse>(
                new ShopDailyRefreshRequest(),
                _ =>
                {
                    if (ShopManager.GetShopDailyRemainTime() > 0)
                        asked = 0;
                    // the free gifts in other tabs are renewed at the same time
                    ShopManager.Instance.TellListed(true);
                },
                Server.Stay
            );
        }
    }

    /// <summary>Restarts the countdown, which ends while a full-screen window covers this one.</summary>
    protected override void HookEnabled()
    {
        base.HookEnabled();
        if (tab != null)
            CountDown();
    }

    protected override void HookDisabled() => asked = 0;
}
