using K.HTTP;
using K.Shop;
using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupLumenPassBuyPoint() : PopupShell("ui/LumenPass/PopupLumenPassBuyPoint");

/// <summary>
/// Sells points of the pass, and shows the rewards that they would unlock. Points are sold in units, until the player has reached the
/// season's limit.
/// </summary>
public sealed class PopupLumenPassBuyPoint : GUIWindowBase
{
    public UILabel? pointLabel;
    public UIButton? pointPlusToggle;
    public UIButton? pointMinusToggle;
    public ShopPriceButton? priceButton;
    public RewardShelf? shelf;

    private UserData.LumenPassSeason? season;
    private ShopData? product;
    private Action? whenBought;
    private int offered;

    /// <summary>Number of units that the player wants to buy.</summary>
    private int count;

    /// <summary>Largest possible <see cref="count"/>.</summary>
    private int most;

    /// <summary>The range of points whose rewards the shelf shows.</summary>
    private (int From, int To) shown;

    private long Price => (long)count * (product?.priceAmount ?? 0);

    private int Points => count * (product?.rewardAmount ?? 0);

    /// <param name="pointTo">The popup opens with enough units to reach these points.</param>
    public static void Open(UserData.LumenPassSeason season, ShopData product, int pointTo, Action bought) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupLumenPassBuyPoint>(window =>
        {
            if (window.GetUI<PopupLumenPassBuyPoint>() is not { } view || product.rewardAmount < 1)
                return;
            (view.season, view.offered, view.product, view.whenBought) = (season, season.season_id, product, bought);
            view.most = view.UnitsTo(season.buy_point_limit);
            view.count = Math.Clamp(view.UnitsTo(pointTo), 1, view.most);
            view.shown = default;
            GoodsBar.Show(view);
            view.Refresh();
        });

    public override void onVisible()
    {
        base.onVisible();
        GoodsBar.Show(this);
        Refresh();
    }

    /// <summary>Adds as many units as the player needs for the next step of the pass.</summary>
    [TrellisEventHandler]
    public void OnPlusClick() => Step(true);

    [TrellisEventHandler]
    public void OnMinusClick() => Step(false);

    [TrellisEventHandler]
    public void OnBuyClick()
    {
        if (LumenPassWindow.TellIfOver(offered))
        {
            CloseWindow(true);
            return;
        }
        if (product == null || !CheckPrice.ItemCode(product.priceId, (int)Math.Min(Price, int.MaxValue)))
            return;
        // The request contains the price of one unit, not the total.
        Server.Ask<LumenPassBuyPointResponse>(
            new LumenPassBuyPointRequest(Points, product.priceId, product.priceAmount),
            _ =>
            {
                CloseWindow(true);
                whenBought?.Invoke();
                MainSystem.LogManager.SendLog_LumenPassPointBuy(1);
                MainSystem.LogManager.GoodsBuy(product.id);
            },
            Server.Stay
        );
    }

    private int UnitsTo(int point) => Math.Max(0, point - season!.GetPoint() + product!.rewardAmount - 1) / product.rewardAmount;

    private void Step(bool isUp)
    {
        int now = season!.GetPoint() + Points;
        List<PassRewardProperty> rows = DB_OutGame.Instance.FindPassRewardDataList(season.group_id, PassTrack.MainRows);
        PassRewardProperty? next = isUp ? rows.Find(row => row.POINT > now) : rows.FindLast(row => UnitsTo(row.POINT) < count);
        int wanted =
            next != null ? UnitsTo(next.POINT)
            : isUp ? most
            : 1;
        count = Math.Clamp(wanted, 1, Math.Max(1, most));
        Refresh();
    }

    private void Refresh()
    {
        if (season == null || product == null)
            return;
        int now = season.GetPoint();
        pointLabel.Say("TXT_LUMENPASS_BUY_POINT", Points.ToCommaString());
        pointPlusToggle.OrNone()?.isEnabled = count < most;
        pointMinusToggle.OrNone()?.isEnabled = count > 1;
        priceButton.OrNone()?.SetPrice(product.priceId, Price);
        // Keep the scroll position when the player returns from the description of a reward.
        if (shown == (now, now + Points))
            return;
        shown = (now, now + Points);
        List<Reward> rewards = [];
        List<PassRewardProperty> steps = DB_OutGame.Instance.FindPassRewardDataList(season.group_id, PassTrack.MainRows);
        foreach (PassRewardProperty row in steps.Where(row => now < row.POINT && row.POINT <= now + Points))
        {
            foreach (LumenPassRewardEnum track in (ReadOnlySpan<LumenPassRewardEnum>)[LumenPassRewardEnum.LUMEN, LumenPassRewardEnum.FREE])
            {
                if (row.IsRewardExist(track))
                    rewards.Add(PassTrack.RewardOf(row, track));
            }
        }
        shelf.OrNone()?.Fill(rewards, enumPrevUIType.lumenpass);
    }
}
