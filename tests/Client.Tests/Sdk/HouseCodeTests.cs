/*
 * Plays the client through its windows against a home server to check that a code made on one
 * computer opens the same account on another. Both computers live in one process: a test becomes
 * the other one by giving new values to the player id and the device key, then calling Return.
 * MakeCode asks the server for a code, Switch flips the setting for the shared account, and Use
 * enters a code and confirms the windows that follow. Replies arrive in callbacks that set
 * captured locals, so a test has to wait with Until before it reads them.
 */
using Gantry;
using K.HTTP;
using Orvick;
using RuneClash.Sdk;
using Trellis;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>One player uses his account on two computers with the same home server.</summary>
public sealed class HouseCodeTests : ServerTest
{
    /// <summary>
    /// Looked up anew at each use, so it follows a platform that is exchanged during a test. The
    /// cast fails if the platform in place is not a HomePlatform.
    /// </summary>
    private static PlatformState Machine => ((HomePlatform)ClassLoader.Outside!).State;

    [Fact]
    public void A_code_opens_the_account_on_another_machine_which_can_return_to_its_own()
    {
        Begin();
        GoToLobby();
        long first = Player.userId;
        // The next three lines leave marks in three different places. The values differ from the
        // (false, 0, false) expected after the change of player, so that anything carried over
        // shows up.
        Player.SetContentPref(ContentPrefsKey.ARENA_FIRST_SHOW_INFO_DRAFT, true);
        Player.lumenPassResetsTable[0] = new() { resetCount = 3, resetTimestamp = long.MaxValue };
        TeamChatManager.Instance.SetTeamMessageChange(true);
        // The code has to be requested while the first player is signed in, because the ids are
        // replaced next.
        string code = MakeCode();

        // another computer with another player
        (VelmoraSDK.PlayerId, Machine.DeviceKey) = (PlatformState.NewId(), PlatformState.NewId());
        Return();
        long second = Player.userId;
        Assert.NotEqual(first, second);
        // nothing of the first player's state may be left in the game
        Assert.Equal(
            (false, 0, false),
            (
                Player.GetContentPref(ContentPrefsKey.ARENA_FIRST_SHOW_INFO_DRAFT, false),
                Player.GetLumenPassResets(0).resetCount,
                TeamChatManager.TeamMessageChange
            )
        );

        Switch();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupHouseCode>);
        // A wrong code must leave the window open with its mark for wrong input, as the valid code
        // is then entered in the same window.
        Enter("NOBODY22");
        Until(static () => MainSystem.GUIMgr.GetUI<GUIWindow_PopupHouseCode>()!.GetUI<PopupHouseCode>()!.wrong!.Active);
        // The player may type small letters and separators: ABCDEFGH would be entered as "abcde -
        // fgh".
        Use(code.ToLowerInvariant().Insert(5, " - "));
        Assert.Equal(first, Player.userId);

        // Return to the own account. After that, this computer must not be able to open the other one any more.
        string key = Machine.PlayerId;
        // The shared account is now in use, so the same toggle leads to a question about going
        // back and not to the window for a code.
        Switch();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>);
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static window => window.OnClickOk());
        // After OK the game leaves the lobby by itself. Without this wait, Return could start
        // while the old lobby is still open.
        Until(static () => !MainSystem.IsLobby);
        Return(isAsked: true);
        Assert.Equal(second, Player.userId);
        LoginResponse? refused = null;
        // The request is built by hand with the id read before the switch, because the game itself
        // has gone back to its own.
        MainSystem.HttpClient!.send<LoginResponse>(
            new LoginRequest(DateTime.Now, "test") { _pid = key },
            reply =>
            {
                refused = reply;
                return true;
            },
            _ => refused = new() { _error = 1 }
        );
        // A refusal can show itself as a reply, as a call of the failure callback, which sets the
        // error 1, or as a message window without either. The wait has to end in all three cases.
        Until(() =>
            refused != null || MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>() || MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>()
        );
        // The pattern also accepts null, so a message window without a reply counts as a refusal.
        // Only a reply with the error 0 fails the test.
        Assert.True(refused is not { _error: 0 });
    }

    [Fact]
    public void A_player_who_may_no_longer_use_another_account_gets_his_own_back()
    {
        Begin();
        GoToLobby();
        (string code, string owner) = (MakeCode(), Machine.DeviceKey);
        (VelmoraSDK.PlayerId, Machine.DeviceKey) = (PlatformState.NewId(), PlatformState.NewId());
        Return();
        long own = Player.userId;
        Switch();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupHouseCode>);
        Use(code);
        Assert.NotEqual(own, Player.userId);

        // the other computer ends the shared use of its account
        bool isOver = false;
        // The owner's device key was kept before the ids were replaced, which lets this process
        // speak for the other computer.
        MainSystem.HttpClient!.send<HouseCodeEndResponse>(new HouseCodeEndRequest(owner), _ => isOver = true);
        Until(() => isOver);
        HomePages.HasReader = false;
        MainSystem.Restart();
        Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true } && !MainSystem.SceneChanging);
        ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
        // The sign-in now ends in a message instead of the lobby. OK makes the game restart by
        // itself, and the test never puts the own id back, so the game has to do that.
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>);
        Press<GUIWindow_PopupOk, PopupOk>(static window => window.OnClickOk());
        Return(isAsked: true);
        Assert.Equal(own, Player.userId);
    }

    /// <summary>The store gives purchases of the other account only while that account is in use.</summary>
    [Fact]
    public void An_interrupted_purchase_is_completed_before_the_player_leaves_the_other_account()
    {
        Begin();
        GoToLobby();
        string code = MakeCode();
        (VelmoraSDK.PlayerId, Machine.DeviceKey) = (PlatformState.NewId(), PlatformState.NewId());
        Return();
        Switch();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupHouseCode>);
        Use(code);

        Machine.BuyLimitLevel = 0;
        // The lookup gives null until the shop's packages are there, and the purchase needs the id
        // of the package.
        Until(static () => ShopManager.Instance.GetShopPackageListByItemID("gems_100") != null);
        VelmoraSDK.IAP.Result? end = null;
        int product = ShopManager.Instance.GetShopPackageListByItemID("gems_100")!.id;
        VelmoraSDK.Instance.IAP_.StartPurchase("gems_100", product, false, result => end = result);
        PopupOkCancel store = WaitFor("PLATFORM_STORE_TITLE");
        string server = MainSystem.Manifest_.web_svr.url;
        // The address is changed while the store's question is open. The store then completes its
        // part after OK, but the server can't be told.
        MainSystem.Manifest_.web_svr.url = "http://127.0.0.1:1/";
        store.OnClickOk();
        // Cancelling the error ends the purchase for the caller, which sets the result, while the
        // store still holds it. That is the interrupted state that the rest of the test needs.
        WaitFor("TXT_TITLE_ERROR").OnClickCancel();
        Until(() => end != null);
        // The real address must be back before Switch, or the pending purchase could not be
        // completed on the way out.
        MainSystem.Manifest_.web_svr.url = server;
        Assert.Single(Machine.Purchases);

        Switch();
        WaitFor("HOUSE_CODE_TITLE").OnClickOk();
        // The rewards appear before the lobby is left, so the goods go to the account that paid
        // for them.
        TakeRewards();
        Until(static () => !MainSystem.IsLobby);
        Return(isAsked: true);
        Assert.Empty(Machine.Purchases);
    }

    /// <summary>Waits for a question with this title.</summary>
    private static PopupOkCancel WaitFor(string title)
    {
        // Rewritten at each poll. Another kind of window on top gives null and the wait goes on,
        // so after the wait this is the window whose title matched.
        PopupOkCancel? found = null;
        Until(() =>
        {
            found = (MainSystem.GUIMgr.GetLastWindow() as GUIWindow_PopupOkCancel)?.GetUI<PopupOkCancel>();
            return found?.lb_title?.text == StringTable.Get(title);
        });
        return found!;
    }

    /// <summary>A player can lose the key when he restores an older copy of this computer's files.</summary>
    [Fact]
    public void A_player_who_has_lost_the_key_of_his_account_is_told_and_can_begin_a_new_one()
    {
        Begin();
        GoToLobby();
        (long own, string player, string key) = (Player.userId, Machine.PlayerId, Machine.DeviceKey);
        // OK agrees to a new account. The old one stays on the server, as the last lines show by
        // putting both ids back.
        LoseKey().OnClickOk();
        Return(isAsked: true);
        Assert.NotEqual(own, Player.userId);

        // with the newest files the player has his account again
        (VelmoraSDK.PlayerId, Machine.DeviceKey) = (player, key);
        Return();
        Assert.Equal(own, Player.userId);
    }

    [Theory]
    [InlineData(Key.Return)]
    [InlineData(Key.Escape)]
    public void A_hasty_key_press_begins_no_new_account(Key key)
    {
        Begin();
        GoToLobby();
        string player = Machine.PlayerId;
        LoseKey();
        Steps(30);
        // Key down and key up are fed in separate steps, so that the game sees the key held for
        // one step.
        Feed.KeyDown(key);
        Steps(1);
        Feed.KeyUp(key);
        Steps(2);
        // Return must not count as consent either: both keys quit the game and leave the player's
        // id as it was.
        Assert.Equal((true, player), (Engine.HasQuit, Machine.PlayerId));
    }

    /// <summary>
    /// Replaces only the device key, so that the server meets a known player with a wrong key. The
    /// question is returned unanswered, and the caller decides what to press.
    /// </summary>
    private static PopupOkCancel LoseKey()
    {
        Machine.DeviceKey = PlatformState.NewId();
        MainSystem.Restart();
        Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true } && !MainSystem.SceneChanging);
        ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
        Until(static () => MainSystem.GUIMgr.GetLastWindow() is GUIWindow_PopupOkCancel);
        PopupOkCancel asked = MainSystem.GUIMgr.GetLastWindow()!.GetUI<PopupOkCancel>()!;
        Assert.Equal(StringTable.Get("HOUSE_KEY_OLD"), asked.lb_msg!.text);
        return asked;
    }

    private static string MakeCode()
    {
        string code = "";
        // No failure callback is given, so a failed request shows itself only in the wait below,
        // which then gets no code.
        MainSystem.HttpClient!.send<HouseCodeResponse>(
            new HouseCodeRequest(),
            reply =>
            {
                code = reply.code;
                return true;
            }
        );
        Until(() => code != "");
        return code;
    }

    /// <summary>Enters the code and continues with the account that it opens.</summary>
    private static void Use(string code)
    {
        Enter(code);
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_SelectAccount>);
        // Loading the account leads to a message, and its OK makes the game restart by itself.
        // Return is therefore told not to restart it again.
        Press<GUIWindow_SelectAccount, PopupSelectAccount>(static window => window.OnClick_Load());
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>);
        Press<GUIWindow_PopupOk, PopupOk>(static window => window.OnClickOk());
        Return(isAsked: true);
    }

    /// <param name="isAsked">Whether the game restarts by itself.</param>
    private static void Return(bool isAsked = false)
    {
        HomePages.HasReader = false;
        if (!isAsked)
            MainSystem.Restart();
        GoToLobby();
        HomePages.HasReader = true;
    }

    /// <summary>
    /// Flips the toggle from whatever value it has, so the same steps serve both directions: from
    /// the own account to the window for a code, and from the other account to the question about
    /// going back.
    /// </summary>
    private static void Switch()
    {
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSetting>(static window => window.GetUI<PopupSetting>()!.toggleTab[1].Set(true, true));
        // The view of the tab has to exist before it is looked up below.
        Steps(10);
        Toggle house = MainSystem.GUIMgr.GetUI<GUIWindow_PopupSetting>()!.GetUI<PopupSettingAccountView>()!.email!;
        house.Set(!house.value, true);
    }

    /// <summary>
    /// Writes to the input field directly instead of feeding keys. The window must already be open.
    /// </summary>
    private static void Enter(string code) =>
        Press<GUIWindow_PopupHouseCode, PopupHouseCode>(window =>
        {
            window.input!.value = code;
            window.OnClick_Ok();
        });
}
