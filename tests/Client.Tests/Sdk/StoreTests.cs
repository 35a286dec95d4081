/*
 * Buys one product again and again through the store's windows and a local home server, and checks
 * the reported results, the gems and the purchases that the platform still keeps. SignIn must come
 * first in a test, because it opens the server, loads the game logic and logs the player in. Start
 * only begins a purchase. Its result arrives later in ends, so the tests press buttons with See
 * and wait with Until, which steps the game meanwhile.
 */
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using Gantry;
using K.HTTP;
using K.Logic;
using Orvick;
using RuneClash.Net;
using RuneClash.Sdk;

namespace RuneClash.Tests;

/// <summary>Purchases in the test store with the real server.</summary>
public sealed class StoreTests : ScreenTest, IDisposable
{
    private const string Product = "gems_100";

    private readonly HomeRun home = new();
    /// <summary>
    /// Results in the order in which the purchases ended, so the third call of Start is over when
    /// the count reaches 3.
    /// </summary>
    private readonly List<VelmoraSDK.IAP.Result> ends = [];
    private HomeServerLink? link;

    private static VelmoraSDK.IAP Store => VelmoraSDK.Instance.IAP_;

    private static int Gems => MainSystem.userData.GetItemCount(UserData.GemItemId, 0);

    /// <summary>
    /// The class names IDisposable again, so disposal through the interface runs this method. The
    /// plain Dispose() at its end is the inherited one. The link is still null if a test fails
    /// before SignIn has made it.
    /// </summary>
    void IDisposable.Dispose()
    {
        HomePages.HasReader = null;
        link?.Dispose();
        home.Dispose();
        Dispose();
    }

    [Fact]
    public async Task A_purchase_is_given_exactly_once_whatever_interrupts_it()
    {
        await SignIn();
        Assert.Equal("1.99 (test)", Store.GetDisplayAmount(Product, ""));
        int gems = Gems;

        // The game asks whether purchases are allowed on this computer. Refuse them at first. Then allow them, but cancel the purchase.
        Start();
        See("platform_page/row/close");
        See("popup_ok/ok");
        Until(() => ends.Count == 1);
        Start();
        See("platform_page/row/answer");
        See("popup_okcancel/cancel");
        See("popup_ok/ok");
        Until(() => ends.Count == 2);
        // The refusal gives Fail_BuyLimit and the cancelled question Fail_Purchase. The permission
        // is kept, so the next purchase goes straight to popup_okcancel.
        Assert.Equal([VelmoraSDK.IAP.Result.Fail_BuyLimit, VelmoraSDK.IAP.Result.Fail_Purchase], ends);
        Assert.Equal(gems, Gems);

        Start();
        See("popup_okcancel/ok");
        Until(() => ends.Count == 3);
        Assert.Equal((gems + 100, VelmoraSDK.IAP.Result.Success), (Gems, ends[2]));
        See("PopupRewardOne/ok");

        // the connection is lost after the payment, and the game ends
        string server = MainSystem.Manifest_.web_svr.url;
        Start();
        Until(() => IsShown("popup_okcancel"));
        // The address changes only when the store's question is already open, so the payment goes
        // through and the check by the server fails. The second popup_okcancel comes from that
        // failure, and cancelling it ends the purchase with Fail_Verify.
        MainSystem.Manifest_.web_svr.url = "http://127.0.0.1:1/";
        See("popup_okcancel/ok");
        See("popup_okcancel/cancel");
        Until(() => ends.Count == 4);
        Assert.Equal(VelmoraSDK.IAP.Result.Fail_Verify, ends[3]);
        MainSystem.Manifest_.web_svr.url = server;
        home.Kill(isCut: true);
        Assert.Single(home.Platform.State.Purchases);

        // another player uses this computer first
        string own = home.Platform.State.PlayerId;
        home.Platform.State.PlayerId = "guest";
        Recover();
        home.Platform.State.PlayerId = own;
        // A recovery for another player must leave the purchase where it is, or its owner would
        // lose it.
        Assert.Single(home.Platform.State.Purchases);

        Recover();
        See("PopupRewardOne/ok");
        Until(() => home.Platform.State.Purchases.Count == 0);
        // With 500 gems at the beginning, the direct purchase made 600 and the recovered one makes
        // 700.
        Assert.Equal(gems + 200, Gems);

        // the server has given the goods, but the game ends before it has reported this to the store
        Start();
        Until(() => IsShown("popup_okcancel"));
        MainSystem.Manifest_.web_svr.url = "http://127.0.0.1:1/";
        See("popup_okcancel/ok");
        See("popup_okcancel/cancel");
        MainSystem.Manifest_.web_svr.url = server;
        bool isGiven = false;
        // Sends the kept purchase to the server without the store, so the goods are given while
        // the purchase stays in the platform's state.
        MainSystem.HttpClient!.send<BillingVerifyPUResponse>(
            new BillingVerifyPURequest(JsonTree.Write(home.Platform.State.Purchases.Values.Single())),
            _ => isGiven = true
        );
        Until(() => isGiven);
        home.Kill();
        Recover();
        Until(() => home.Platform.State.Purchases.Count == 0);
        // Goods given a second time during the recovery would make this gems + 400.
        Assert.Equal(gems + 300, Gems);
        Assert.False(MainSystem.Instance!.loadingIndicator!.Active);
    }

    /// <summary>A battle begins while a window of the purchase is open.</summary>
    [Theory]
    [InlineData("platform_page")]
    [InlineData("popup_okcancel")]
    [InlineData("popup_ok")]
    public async Task A_purchase_ends_when_a_battle_closes_its_question(string question)
    {
        await SignIn();
        // With -1 the store first asks on platform_page whether purchases are allowed. With 0 it
        // goes on to popup_okcancel.
        home.Platform.State.BuyLimitLevel = question == "platform_page" ? -1 : 0;
        Start();
        if (question == "popup_ok")
            See("popup_okcancel/cancel");
        Until(() => IsShown(question));
        AiBattle.Start();
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });
        // Nobody answers the closed window, yet the purchase must report one end, neither none nor
        // two.
        Assert.Equal((false, 1), (Store.isPurchaseIng, ends.Count));
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>() || MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
    }

    /// <summary>
    /// Returns at the end of the recovery or as soon as the reward window is shown, so a caller
    /// that expects goods must still wait until the purchase is gone.
    /// </summary>
    private static void Recover()
    {
        bool isDone = false;
        Store.CheckRemainTrasactions(() => isDone = true);
        Until(() => isDone || IsShown("PopupRewardOne"));
    }

    private void Start() => Store.StartPurchase(Product, ShopManager.Instance.GetShopPackageListByItemID(Product)!.id, false, ends.Add);

    private static bool IsShown(string popup) =>
        MainSystem.GUIMgr.GetLastWindow()?.m_PrefabPath.EndsWith(popup, StringComparison.Ordinal) == true;

    /// <summary>
    /// The part before the first slash names the window to wait for: "platform_page/row/close"
    /// waits for platform_page.
    /// </summary>
    private static void See(string button)
    {
        Until(() => IsShown(button.Split('/')[0]));
        Steps(12);
        Tap(button);
        Steps(12);
    }

    private async Task SignIn()
    {
        link = new(HomeRun.MakeServerFolder());
        Task<bool> open = link.Open();
        // Steps the game until the server is open instead of blocking. The await below then only
        // fetches the result or throws the error.
        Until(() => open.IsCompleted);
        Assert.True(await open);

        HomePages.HasReader = true;
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        Steps(3);
        MainSystem.Load_LogicMain();
        MainSystem.Manifest_.web_svr.url = link.ApiAddress;
        VelmoraSDK.Instance.Initialize(new());
        bool isIn = false;
        MainSystem.HttpClient!.send<LoginResponse>(
            new LoginRequest(DateTime.Now, "android"),
            reply =>
            {
                MainSystem.Instance!.RunRoutine(MainSystem.userData.ProcessLoginAsync(reply, () => isIn = true));
                return true;
            }
        );
        Until(() => isIn);
    }

    /// <summary>
    /// Gives up after 6000 rounds of at least 5 ms, about 30 seconds, and then fails with the last
    /// log entries. The condition is evaluated many times, so it must not change anything.
    /// </summary>
    private static void Until(Func<bool> isSo)
    {
        for (int i = 0; i < 6000 && !isSo(); i++)
        {
            Steps(1);
            Thread.Sleep(5);
        }
        Assert.True(isSo(), string.Join('\n', Log.Recent.TakeLast(12)));
    }
}
