using K.HTTP;
using K.Shop;
using K.Utils;
using Orvick;

namespace RuneClash.Lobby;

/// <summary>Base of the windows that sell the season's pass.</summary>
public abstract class PassPurchase : GUIWindowBase
{
    public ShopPriceButton? priceButton;

    /// <summary>Shown if the player already has the pass.</summary>
    public SceneObject? useToggle;

    private Action? whenBought;

    /// <summary>Id of the season whose pass is offered.</summary>
    private int offered;

    protected static UserData.LumenPassSeason Season => MainSystem.userData.CurrentLumenPass;

    private static ShopData? Product => ShopManager.Instance.GetShopData(Season.upgrade_shop_id);

    public override void onVisible()
    {
        base.onVisible();
        GoodsBar.Show(this);
        ShowPrice();
    }

    public override void OnRefreshWindowDepth()
    {
        base.OnRefreshWindowDepth();
        GoodsBar.Show(this);
    }

    [TrellisEventHandler]
    public void OnBuyClick()
    {
        if (LumenPassWindow.TellIfOver(offered))
        {
            CloseWindow(true);
            return;
        }
        if (Product is not { } product || !CheckPrice.ItemCode(product.priceId, product.priceAmount))
            return;
        Server.Ask<LumenPassBuyPassResponse>(
            new LumenPassBuyPassRequest(product.priceId, product.priceAmount, offered),
            _ =>
            {
                End();
                // other members of the team have to update, because they get a gift for this purchase
                TalkSystem.Instance.SendChatMsgToAll(K.ChatPackets.CmdNo.NEED_TEAM_MEMBER_UPDATE, "");
                MainSystem.LogManager.SendLog_LumenPassUpgrade();
                MainSystem.LogManager.GoodsBuy(product.id);
                MarketingSDK.MeasureEvent("lumenpass_buy");
            },
            Server.Stay
        );
    }

    /// <summary>Lists all boxes that are rewards of the pass. A click on a box tells what it can contain.</summary>
    [TrellisEventHandler]
    public void OnPercentClick()
    {
        int group = Season.group_id;
        PassRewardProperty[] steps =
        [
            .. DB_OutGame.Instance.FindPassRewardDataList(group, PassTrack.MainRows),
            .. DB_OutGame.Instance.FindPassRewardDataList(group, PassTrack.BonusRows),
        ];
        List<Reward> boxes = [];
        foreach (PassRewardProperty row in steps)
        {
            foreach (LumenPassRewardEnum track in PassTrack.Tracks)
            {
                if (PassTrack.RewardOf(row, track) is { type: REWARD_TYPE.RANDOM_BOX } box && !boxes.Exists(known => known.id == box.id))
                    boxes.Add(CommonReward.GetData(box.type, box.id, 1, false));
            }
        }
        PopupShopProductPackage.Open(StringTable.Get("TXT_LUMENPASS_RANDOMBOX_REWARD_LIST"), [.. boxes.OrderBy(static box => box.id)]);
    }

    /// <summary>Closes the window after the player has bought the pass, here or in a popup above this window.</summary>
    protected void End()
    {
        Action? then = whenBought;
        whenBought = null;
        CloseWindow(true);
        then?.Invoke();
    }

    protected void Offer(Action? bought)
    {
        (whenBought, offered) = (bought, Season.season_id);
        GoodsBar.Show(this);
        ShowPrice();
    }

    private void ShowPrice()
    {
        priceButton.Show(!Season.is_lumen);
        useToggle.Show(Season.is_lumen);
        priceButton.OrNone()?.SetPrice(Product?.priceId ?? 0, Product?.priceAmount ?? 0, Product != null);
    }
}
