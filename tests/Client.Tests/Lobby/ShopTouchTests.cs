/*
 * Drives the shop and the season pass as a player would: a demo opens a screen, `Steps` advances
 * frames, `Tap` touches an object by its scene path, and assertions read open windows and label
 * texts. The frames between actions matter, because windows and lists need time to settle before
 * the next touch. Some tests also change the player's data or call a manager directly, to reach a
 * state that touches alone would not give. `Rows` turns a shelf of the shop into a list in display
 * order, so that tests can address goods by position.
 */
using Gantry;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>The shop and the pass, without a server.</summary>
public sealed class ShopTouchTests : ScreenTest
{
    [Fact]
    public void Tabs_prices_and_chains_answer_the_pointer()
    {
        ShopDemos.Daily();
        Steps(40);
        Tap("ShopUI/day/offer");
        Steps(20);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupShopProductPackage>());
        Tap("PopupShopProductPackage/frame/close");
        Steps(30);
        Tap("ShopUI/day/offer/percent");
        Steps(20);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupShopProductPackage>());
        Tap("PopupShopProductPackage/frame/close");
        Steps(30);
        Tap("ShopUI/package");
        Steps(30);
        // Pins down which box has index 1, so that the touches on its price and percent button
        // below are known to hit this one.
        Assert.Equal("A silver box", Rows("packages")[1].Below<UILabel>()!.text);
        Tap(Rows("packages")[1].Path + "/price");
        Steps(20);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupShopProductPackage>());
        Tap("PopupShopProductPackage/frame/close");
        Steps(30);
        Tap(Rows("packages")[1].Path + "/percent");
        Steps(20);
        // Either window proves that the touch on the percent button was handled.
        Assert.True(
            MainSystem.GUIMgr.IsShow<GUIWindow_PopupShopProductPackage>() || MainSystem.GUIMgr.IsShow<GUIWindow_PopupGachaPercent>()
        );
    }

    [Fact]
    public void Opening_a_package_does_not_mark_the_goods_of_the_day_as_seen()
    {
        ShopDemos.Climb();
        Steps(40);
        MainSystem.GUIMgr.OnBack(false);
        Steps(20);
        // The goods of the day count as new as long as nobody has looked at them. Entering the
        // shop at one product must leave that state alone, and a touch on the daily tab must end
        // it. The last check has no frames before it, so the tab has to clear the mark during the
        // touch itself.
        MainSystem.userData.USER!.lastShopDailyRefreshTimestamp = KServerTime.GetTime();
        SceneLobby.ShowShopUI_Goods(2100903);
        Steps(20);
        Assert.True(ShopManager.Instance.IsNewShopDaily());
        Tap("ShopUI/daily");
        Assert.False(ShopManager.Instance.IsNewShopDaily());
    }

    [Fact]
    public void A_weekly_offer_shows_when_it_is_renewed()
    {
        ShopDemos.Week();
        Steps(40);
        ShopPackageSlot box = Engine.FindAll<ShopPackageSlot>().Single(static slot => slot._titleLabel!.text == "A star box");
        // The text has a no-break space between 7 and d. An ordinary space here would make the
        // comparison fail.
        Assert.Equal("2 left, new ones every 7\u00A0d", box._limitCntLabel!.text);
        Assert.StartsWith("More in ", box._timerLabel!.text);
    }

    [Fact]
    public void The_clock_of_todays_goods_goes_on_when_the_shop_is_seen_again()
    {
        ShopDemos.Daily();
        Steps(40);
        UILabel clock = Engine.FindAll<ShopDailyUI>()[0]._timerLabel!;
        PopupShopCardModeling.Open(ShopManager.Instance.GetShopData(2100405)!);
        Steps(20);
        // The emptied label serves as a marker. It gets a text again only if the clock still runs
        // after the window that covered the shop has closed.
        clock.text = "";
        MainSystem.GUIMgr.OnBack(false);
        Steps(20);
        Assert.NotEqual("", clock.text);
    }

    /// <summary>The purchase would bring 11,700 gold and a bonus of 3,300, but the player has room for only 14,500.</summary>
    [Fact]
    public void A_purchase_that_exceeds_the_limit_tells_how_much_would_be_lost()
    {
        ShopDemos.Gold();
        Steps(40);
        // The limit minus 14,500 becomes the player's gold, which leaves room for exactly 14,500.
        // The purchase brings 11,700 + 3,300 = 15,000, so 500 would be lost. The spaces around the
        // expected number keep it from matching the end of a figure such as 14,500.
        MainSystem.userData.Parse_ResponseItem(
            [
                new() { itemId = UserData.GoldItemId, count = DB_OutGame.Instance.FindItemProperty(UserData.GoldItemId)!.MAX - 14_500 },
                new() { itemId = UserData.GemItemId, count = 700 },
            ],
            topbarRefresh: false
        );
        ShopManager.Instance.StartPurchase(ShopManager.Instance.GetShopData(2100303));
        Steps(20);
        Assert.Contains(
            " 500 ",
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.lb_msg!.text,
            StringComparison.Ordinal
        );
    }

    [Fact]
    public void A_bought_Herald_is_skipped_among_the_offered_ones()
    {
        ShopDemos.Herald();
        Steps(60);
        PopupShopCardModeling stand = MainSystem.GUIMgr.GetUI<GUIWindow_ShopCardModeling>()!.GetUI<PopupShopCardModeling>()!;
        string bought = stand._nameLabel!.text;
        // The state is changed behind the open window's back, without a refresh, so `OnClickNext`
        // has to look at the current ownership on each click.
        MainSystem.userData.GetCard(1501)!.state = (int)CardDataState.Own;
        List<string> seen = [];
        // Four clicks for two remaining names mean that at least one name comes up twice, so the
        // test also covers going round past the end.
        for (int i = 0; i < 4; i++)
        {
            stand.OnClickNext();
            seen.Add(stand._nameLabel.text);
        }
        Assert.DoesNotContain(bought, seen);
        Assert.Equal(2, seen.Distinct().Count());
    }

    [Fact]
    public void The_buttons_of_the_pass_open_their_windows()
    {
        PassDemos.Pass();
        Steps(60);
        Tap("GUILumenPass2/buy");
        Steps(40);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassUpgrade>());
        Tap("PopupLumenPassUpgrade/top/back");
        Steps(60);
        Tap("GUILumenPass2/offer");
        Steps(40);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassPromotion>());
    }

    /// <summary>A touch on the message leads to the pass, which is already open.</summary>
    [Fact]
    public void The_message_about_a_quest_does_not_scroll_the_open_pass()
    {
        PassDemos.Pass();
        Steps(60);
        Panel road = MainSystem.GUIMgr.GetUI<GUIWindow_LumenPass>()!.GetUI<LumenPassWindow>()!.rowScroll!.panel!;
        // Moves the road away from its initial place first. Otherwise a jump back to that place
        // would go unnoticed.
        road.Obj.Get<UIReuseScrollView>()!.MoveRelative(new(600, 0, 0));
        float place = road.clipOffset.X;
        NoticeManager.Instance.Resume();
        NoticeManager.Instance.Add<Notice_Toast>().SetData_QuestType(1, 1, enumNoticePriority.Toast);
        Steps(20);
        Finger.Tap(Engine.FindAll<ToastProgress>().First().Obj.All<UIButton>().First().Obj);
        Steps(20);
        // The touch has to dismiss the toast and leave the offset exactly as it was. The first
        // half proves that the touch arrived at all.
        Assert.Equal((false, place), (NoticeManager.Instance.IsTelling<Notice_Toast>(), road.clipOffset.X));
    }

    [Fact]
    public void A_card_of_the_day_shows_how_many_the_player_has()
    {
        // The number of copies is visible just for the card that the player owns. The label stays
        // empty for gold and for that card, and carries a text for the missing one. Goods after
        // the third are not compared.
        ShopDemos.Daily();
        Steps(40);
        (bool, string)[] told =
        [
            .. Rows("day")
                .Select(static row => row.Get<ShopCategorySlot>()!)
                .Select(static good => (good._copies!.Obj.Active, good._bounsLabel!.text)),
        ];
        // The first goods are gold, a card that the player has, and one that he doesn't have.
        Assert.Equal([(false, ""), (true, ""), (false, "Not yours yet")], told.Take(3));
    }

    /// <summary>
    /// Slots without an item are left out, and the rest are sorted by their index, since the order
    /// in the scene need not be the order on the shelf. The list is a snapshot, so call this again
    /// after the shelf has changed.
    /// </summary>
    private static List<SceneObject> Rows(string shelf) =>
        [
            .. Find($"ShopUI/{shelf}")
                .All<ShopSlotBase>()
                .Where(static slot => slot.ListItem != null)
                .OrderBy(static slot => slot.GetIndex())
                .Select(static slot => slot.Obj),
        ];
}
