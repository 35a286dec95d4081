using System.Collections;
using K.HTTP;
using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// A product of the category <c>PACKAGE</c>, which can also be a box or a single reward. Shows its contents, the number that the player can
/// buy, and the remaining time.
/// </summary>
public sealed class ShopPackageSlot : ShopSlotBase
{
    /// <summary>Seconds. For longer times no countdown is shown.</summary>
    private const long Unlimited = 365 * 86400;

    public SceneObject? _spotObejct;
    public SceneObject? _timerObj;
    public UILabel? _timerLabel;
    public UILabel? _limitCntLabel;
    public UILabel? _descLabel;
    public ShopRelayButton? _relayButton;

    /// <summary>Pictures of the first things in the product.</summary>
    public UISprite[] _goods = [];

    public Grid? _goodsRow;

    public UILabel[] _goodsLabels = [];

    private Action? onClick;
    private int relayID;
    private Routine? countDown;

    /// <summary>
    /// Call this if the slot is in a window with a chain of products, which can only be bought one after the other. A click then only shows
    /// the contents.
    /// </summary>
    /// <param name="selectID">Id of the product in the chain that can be bought now.</param>
    /// <param name="act">Shows the contents.</param>
    public void SetRelayData(int selectID, Action act)
    {
        (relayID, onClick) = (selectID, act);
        _relayButton.OrNone()?.SetState(m_data, selectID);
    }

    public override void OnClick()
    {
        if (onClick is { } act)
            act();
        else
            base.OnClick();
    }

    protected override void ProcessClick() => PopupShopProductPackage.Open(m_base!, false);

    protected override void UIRefresh()
    {
        base.UIRefresh();
        ShowPicture(null);
        CommonReward.GetNameAndDesc(m_base!.rewardType, m_base.rewardId, out _, out string desc);
        _descLabel.Write(m_base.desc == "" ? desc : StringTable.Get(m_base.desc));
        ShowGoods();
        ShowLimit();
        _spotObejct.Show(m_base.isSpot);
        _relayButton.OrNone()?.SetState(m_data, relayID);
        CountDown();
    }

    /// <summary>
    /// Shows the contents of a package, or how many cards of each rarity a box always contains. Shows nothing for a single reward, because
    /// that is the main picture.
    /// </summary>
    private void ShowGoods()
    {
        List<Reward> rewards = m_base!.baseData?.pack == null ? [] : m_base.Rewards;
        (string Back, int Count)[] cards = m_base.rewardType == REWARD_TYPE.RANDOM_BOX ? CardsIn(m_base.rewardId) : [];
        for (int i = 0; i < _goods.Length; i++)
        {
            _goods[i].Show(i < rewards.Count + cards.Length);
            if (i < rewards.Count)
                Pictures.ShowReward(_goods[i], null, rewards[i].type, rewards[i].id, rewards[i].amount);
            else if (i < cards.Length)
                Pictures.Show(_goods[i], "Ui_Card_02", cards[i].Back);
            _goodsLabels[i]
                .Write(
                    i < rewards.Count ? rewards[i].amount.ToCommaString()
                    : i < cards.Length ? cards[i].Count.ToCommaString()
                    : ""
                );
        }
        _goodsRow.OrNone()?.Reposition();
    }

    private static (string Back, int Count)[] CardsIn(int box)
    {
        int rank = MainSystem.userData.TopRank;
        return DB_OutGame.Instance.FindRandomBoxCompositionProperty(box, rank) is not { } content
            ? []
            :
            [
                .. CommonReward
                    .CardsIn(content, rank)
                    .Counts.Zip(Pictures.Backs, static (count, back) => (back, count))
                    .Where(static cards => cards.count > 0),
            ];
    }

    private void ShowLimit()
    {
        if (m_data is not { Product.isLimitCount: true } product)
            _limitCntLabel.Write("");
        else if (product.Product.isSpecificPeriod)
            _limitCntLabel.Say(
                product.Product.SpecificPeriodSec == TimeUtil.TIME_DAY ? "SHOP_DAILY_PERIOD_NOTICE" : "SHOP_SPECIFIC_PERIOD_NOTICE",
                TimeUtil.GetPeriodString(product.Product.SpecificPeriodSec),
                product.Product.purchaseMaxCount - product.BuyCount
            );
        else
            _limitCntLabel.Say("TXT_SHOP_PACKAGE_LIMIT", product.BuyCount, product.Product.purchaseMaxCount);
    }

    /// <summary>
    /// Starts the countdown. It pauses while a full-screen window covers this one, and notices afterwards if the offer has ended.
    /// </summary>
    private void CountDown()
    {
        EndRoutine(countDown);
        countDown = null;
        _timerObj.Show(false);
        if (m_data is { } product && EndOf(product, out string key) - KServerTime.GetTime() is > 0 and < Unlimited)
            countDown = RunPatiently(TimerRoutine(product, key));
    }

    /// <summary>Returns the time at which the countdown ends: the offer ends, the sale begins, or the purchase limit starts anew.</summary>
    private static long EndOf(ShopData data, out string key)
    {
        ShopPackageList product = data.Product;
        bool isComing = data.GetSaleStatus() == Shop_SaleButtonStatus.COMING_SOON;
        bool isRenewed = !product.isSpot && !isComing && product.isSpecificPeriod && data.BuyCount > 0;
        // a product that can be bought again in the next period does not end with this period, so its countdown has another text
        key =
            isComing ? "TXT_SHOP_PACKAGE_REMAIN_TIMER"
            : isRenewed ? "TXT_SHOP_PACKAGE_MORE_TIMER"
            : "TXT_SHOP_PACKAGE_TIMER";
        return product.isSpot ? ShopManager.Instance.GetSpotGoods(product.spotType)?.endTimestamp ?? product.endTimestamp
            : isComing ? product.startTimestamp
            : isRenewed ? product.GetStartTime_SpecificPeriod(0) + product.SpecificPeriodSec
            : product.endTimestamp;
    }

    private IEnumerator TimerRoutine(ShopData product, string key)
    {
        _timerObj.Show(true);
        long end = EndOf(product, out _);
        for (long left; (left = end - KServerTime.GetTime()) > 0; )
        {
            _timerLabel.Say(key, TimeUtil.GetOneTimeString(left));
            yield return Wait.Seconds(1);
        }
        _timerObj.Show(false);
        ShopManager.Instance.SendShopPackageList(true);
    }
}
