using K.HTTP;
using Orvick;
using RuneClash.Accounts;
using VelmoraS;

namespace RuneClash.Lobby;

// What the publisher's platform has for the player. The queue goes on whatever comes of it.

/// <summary>Purchases that were paid and then cut short are given now.</summary>
public sealed class Notice_BillingRemainTransactions : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.BillingRM;

    public override void Begin() => VelmoraSDK.Instance.IAP_.CheckRemainTrasactions(() => SetComplete(true));
}

/// <summary>Asks whether mail came for what was bought elsewhere.</summary>
public sealed class Notice_BillingRM : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.BillingRM;

    public override void Begin()
    {
        // he has not asked for it, so it keeps him from nothing, and may find him elsewhere
        if (MainUI.Shown != null)
            Server.Refresh<BillingVerifyRMResponse>(
                new BillingVerifyRMRequest(),
                static reply => Notice_Gift.Post(seen => VelmoraSDK.TellOfMail(reply, seen)),
                VelmoraSDK.Instance.AskForMailSoon
            );
        else
            // elsewhere the player is busy: he is told when he comes back to the lobby
            VelmoraSDK.Instance.AskForMailSoon();
        SetComplete(true);
    }
}

/// <summary>A link led the player into the shop.</summary>
public sealed class Notice_MoveScene : NoticeBase
{
    private VelmoraSDK.DeepLinkCommand.Cmd cmd;
    private string param = "";

    public override enumNoticePriority GetPriority() => enumNoticePriority.MoveScene;

    public void SetData(VelmoraSDK.DeepLinkCommand command) => (cmd, param) = (command.cmd, command.param);

    public override void Begin()
    {
        if (
            cmd == VelmoraSDK.DeepLinkCommand.Cmd.move_to_shop
            && int.TryParse(param, out int topRank)
            && OutGameConfigration.configData.GetPromotionShopItemID(topRank) is > 0 and int item
        )
            SceneLobby.ShowShopUI_Goods(item);
        SetComplete(true);
    }
}

/// <summary>The publisher shows what the shop has for a new rank.</summary>
public sealed class Notice_ShopRankupPromotion : NoticeBase
{
    private int shopItemId;
    private int location;

    public override enumNoticePriority GetPriority() => enumNoticePriority.ShopRankupPromotion;

    /// <param name="location">The publisher's page; 0 = none.</param>
    public void SetData(int shopItemId, int location) => (this.shopItemId, this.location) = (shopItemId, location);

    public override void Begin()
    {
        // who has gone elsewhere meanwhile is told when he is back in the lobby
        if (location == 0 || MainUI.Shown == null)
        {
            SetComplete(true);
            return;
        }
        VelmoraSDK.ShowPromotionView(
            location,
            state =>
            {
                if (state == UIViewState.OPENED)
                    return;
                // a page that could not open was not seen
                if (state != UIViewState.FAILED && shopItemId > 0)
                    MainSystem.PromotionViewShop.SaveShownPromotion(shopItemId);
                SetComplete(true);
            }
        );
    }
}

/// <summary>A page of the publisher. The lobby waits behind it.</summary>
public abstract class Notice_Page : NoticeBase
{
    public override void Begin()
    {
        MainSystem.ShowLoading(true);
        Open(state =>
        {
            if (state == UIViewState.REWARDED)
                VelmoraSDK.AskForMail(Finish);
            else if (state != UIViewState.OPENED)
                Finish();
        });
    }

    protected abstract void Open(UIView.UIViewDelegate onState);

    private void Finish()
    {
        MainSystem.ShowLoading(false);
        SetComplete(true);
    }
}

public sealed class Notice_ResearchWebView : Notice_Page
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.WebView_Research;

    protected override void Open(UIView.UIViewDelegate onState) =>
        VelmoraSDK.ShowNoticeView(MainSystem.Manifest_.velmora.webview_research, onState);
}

public sealed class Notice_EtcWebView : Notice_Page
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.WebView_ETC;

    protected override void Open(UIView.UIViewDelegate onState) =>
        VelmoraSDK.ShowNoticeView(MainSystem.Manifest_.velmora.webview_etc, onState);
}

/// <summary>After the first victories, and once more after a climb, the player is asked how he likes the game.</summary>
public sealed class Notice_Review : Notice_Page
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Review;

    public override void Begin()
    {
        UserData.ReviewState state = UserData.ReviewState_;
        bool isDue =
            Show(UserData.ReviewState.Set_WinCount, UserData.ReviewState.Shown_WinCount)
            | Show(UserData.ReviewState.Set_Rankup, UserData.ReviewState.Shown_Rankup);
        UserData.ReviewState_ = state;
        if (isDue)
            base.Begin();
        else
            SetComplete(true);

        bool Show(UserData.ReviewState wished, UserData.ReviewState shown)
        {
            if (!state.HasFlag(wished) || state.HasFlag(shown))
                return false;
            state = (state | shown) & ~wished;
            return true;
        }
    }

    protected override void Open(UIView.UIViewDelegate onState) => VelmoraSDK.ShowReview(onState);
}
