using System.Collections;
using K.HTTP;
using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>The goods of the day. They change at midnight, and a few times more for who pays for it.</summary>
public sealed class ShopDailyUI : Component
{
    /// <summary>Whoever has a clock of his own must not ask for ever.</summary>
    private const int SHOP_DAILY_SAFETY_LOCK = 5;

    public UIReuseScrollView? _scroll;
    public UILabel? _timerLabel;
    public SceneObject? _resetObj;
    public ShopPriceButton? _resetPrice;

    /// <summary>The best package, beside the goods.</summary>
    public ShopPackageSlot? _offer;

    private ShopTabSlot? tab;
    private Routine? countDown;
    private int asked;

    private enum ResetError
    {
        None,
        DailyLimit,
        NearEnd,
    }

    private static int TimeOut => OutGameConfigration.configData.DAILY_SHOP_RESET_TIMEOUT;

    private static bool IsLocked => MainSystem.configByServer?.daily_shop_reset_lock is > 0;

    /// <summary>What the next change costs; none when the player had all of today's.</summary>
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
        // when all are used the last price stays, greyed: "free" would be a lie
        ShopData? reset = NextReset ?? ShopManager.Instance.GetDataListProduct(CONTENT_PRODUCT_TYPE.DAILY_SHOP_RESET).LastOrDefault();
        _resetPrice.OrNone()?.SetPrice(reset?.priceId ?? 0, reset?.priceAmount ?? 0, CheckError == ResetError.None);
        CountDown();
    }

    [TrellisEventHandler]
    public void OnClickDailyReset()
    {
        if (CheckOk() && NextReset is { } product)
        {
            // a machine that slept over it wakes up before other goods, which the player has not seen yet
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
                    // the gifts of the day, in other tabs, come with it
                    ShopManager.Instance.TellListed(true);
                },
                Server.Stay
            );
        }
    }

    /// <summary>Behind a full-screen window it stood still.</summary>
    protected override void HookEnabled()
    {
        base.HookEnabled();
        if (tab != null)
            CountDown();
    }

    protected override void HookDisabled() => asked = 0;
}
