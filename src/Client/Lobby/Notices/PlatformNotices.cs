using K.HTTP;
using Orvick;
using RuneClash.Accounts;
using VelmoraS;

namespace RuneClash.Lobby;

// Notices of the publisher's platform. They also end if the platform reports an error, so that the next notice can begin.

/// <summary>Completes purchases that were paid, but interrupted before the player got the goods.</summary>
public sealed class Notice_BillingRemainTransactions : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.BillingRM;

    public override void Begin() => VelmoraSDK.Instance.IAP_.CheckRemainTrasactions(() => SetComplete(true));
}

/// <summary>Asks the server for the player's mail, and tells him what is new.</summary>
public sealed class Notice_BillingRM : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.BillingRM;

    public override void Begin()
    {
        // This runs in the background, because the player has not asked for it. If a battle has begun when the reply comes, Notice_Gift
        // waits until he is back in the lobby.
        if (MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
            Server.Refresh<BillingVerifyRMResponse>(
                new BillingVerifyRMRequest(),
                static reply => Notice_Gift.Post(seen => VelmoraSDK.TellOfMail(reply, seen)),
                VelmoraSDK.Instance.AskForMailSoon
            );
        else
            // the player is busy in another window, where he may be typing, so ask when he is back in the lobby
            VelmoraSDK.Instance.AskForMailSoon();
        SetComplete(true);
    }
}

/// <summary>Opens the shop at the offer for a rank, after the player has followed a link to it.</summary>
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

/// <summary>Shows the publisher's page with the offer for a new rank.</summary>
public sealed class Notice_ShopRankupPromotion : NoticeBase
{
    private int shopItemId;
    private int location;

    public override enumNoticePriority GetPriority() => enumNoticePriority.ShopRankupPromotion;

    /// <param name="location">Id of the publisher's page. 0 = there is none.</param>
    public void SetData(int shopItemId, int location) => (this.shopItemId, this.location) = (shopItemId, location);

    public override void Begin()
    {
        // if another full window covers the lobby, the offer is announced again when the player is back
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
                // a page that failed to open does not count as seen
                if (state != UIViewState.FAILED && shopItemId > 0)
                    MainSystem.PromotionViewShop.SaveShownPromotion(shopItemId);
                SetComplete(true);
            }
        );
    }
}

/// <summary>Base of notices that open a page of the publisher and block the lobby until the platform answers.</summary>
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

/// <summary>Opens the publisher's page with the number <see cref="AppManifest.Velmora.webview_research"/>. 0 = there is none.</summary>
public sealed class Notice_ResearchWebView : Notice_Page
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.WebView_Research;

    protected override void Open(UIView.UIViewDelegate onState) =>
        VelmoraSDK.ShowNoticeView(MainSystem.Manifest_.velmora.webview_research, onState);
}

/// <summary>Opens the publisher's page with the number <see cref="AppManifest.Velmora.webview_etc"/>. 0 = there is none.</summary>
public sealed class Notice_EtcWebView : Notice_Page
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.WebView_ETC;

    protected override void Open(UIView.UIViewDelegate onState) =>
        VelmoraSDK.ShowNoticeView(MainSystem.Manifest_.velmora.webview_etc, onState);
}

/// <summary>
/// Asks the player to review the game, once after his first victories and once at a certain rank. Nothing appears if the platform has no
/// page for reviews.
/// </summary>
public sealed class Notice_Review : Notice_Page
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Review;

    public override void Begin()
    {
        UserData.ReviewState state = UserData.ReviewState_;
        // not ||, because both calls have to update the state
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
