/*
 * Checks how tooltips open, close and treat the touch that closes them, what the rewards of a
 * ticket show, when taking a costume needs a confirmation, and when an offer for a rank is
 * announced. A test first brings up a scene, often through one of the demos, and runs some steps
 * so that its windows are there. Then it taps or feeds input, steps again and reads the result
 * from MainSystem.GUIMgr. The last test calls the shop's view directly and looks for a notice
 * instead of a window.
 */
using Gantry;
using K.HTTP;
using K.Logic;
using K.Utils;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>Tickets with which a player chooses a reward, tooltips, and the shop's offer for a new rank.</summary>
public sealed class TicketTests : ScreenTest
{
    /// <summary>
    /// Looked up anew at each use, so null means that the window isn't shown at that moment. A test
    /// must read it again after a tap.
    /// </summary>
    private static PopupRewardTooltip? Tooltip =>
        MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardTooltip>()
            ? MainSystem.GUIMgr.GetUI<GUIWindow_PopupRewardTooltip>()!.GetUI<PopupRewardTooltip>()
            : null;

    [Fact]
    public void A_touch_on_a_reward_opens_its_tooltip_and_a_second_one_closes_it()
    {
        LobbyDemos.Lobby();
        Steps(60);
        PopupRewardList.Show(
            [
                new()
                {
                    type = REWARD_TYPE.RANDOM_BOX,
                    id = 2000001,
                    amount = 1,
                },
                new()
                {
                    type = REWARD_TYPE.ITEM,
                    id = UserData.GoldItemId,
                    amount = 7,
                },
            ],
            closeFunc: null
        );
        Steps(30);
        CommonRewardItem[] items = [.. MainSystem.GUIMgr.GetUI<GUIWindow_PopupRewardList>()!.Obj.All<CommonRewardItem>()];
        Assert.Equal(2, items.Length);
        Finger.Tap(items[0].Obj);
        Steps(10);
        string box = Tooltip!.nameLabel!.text;
        // A touch on another reward must replace the tooltip at once, not just close the first
        // one. Only a touch on the same reward closes it.
        Finger.Tap(items[1].Obj);
        Steps(10);
        Assert.NotEqual(box, Tooltip!.nameLabel!.text);
        Finger.Tap(items[1].Obj);
        Steps(10);
        Assert.Null(Tooltip);
        Finger.Tap(items[1].Obj);
        Steps(10);
        Assert.NotNull(Tooltip);
        Assert.Empty(Complaints);
    }

    /// <summary>A costume has no level, so only its type is shown.</summary>
    [Theory]
    [InlineData(nameof(TicketDemos.WardrobeTicket), new[] { "Costume" })]
    [InlineData(nameof(TicketDemos.CompanyTicket), new[] { "Level 1", "New to you" })]
    public void Rewards_of_a_ticket_show_their_type_or_the_players_level(string ticket, string[] said)
    {
        // An attribute can hold only constants, so the case names its demo and reflection calls
        // it. The demo must therefore be a public static method without parameters.
        typeof(TicketDemos).GetMethod(ticket)!.Invoke(null, null);
        Steps(60);
        // Many rewards share a label, so the list is reduced to its different labels. They are
        // sorted by ordinal value, so the expected labels must be in that order, too: "Level 1"
        // before "New to you".
        IEnumerable<string> read = MainSystem
            .GUIMgr.GetUI<GUIWindow_PopupSelectRewardList>()!
            .Obj.All<CommonRewardItem>()
            .Select(static item => item._typeLabel!.text)
            .Distinct()
            .Order(StringComparer.Ordinal);
        Assert.Equal(said, read);
    }

    [Fact]
    public void The_tooltip_of_a_box_depends_on_the_players_rank()
    {
        TicketDemos.BoxTooltip();
        Steps(60);
        PopupRewardTooltip told = Tooltip!;
        Assert.Equal("215 to 605", told.goldLabel!.text);
        // Parts that the box doesn't use stay in partList with their rootToggle off, so only
        // active ones are compared.
        Assert.Equal(
            ["×5", "×1"],
            told.partList.Where(static part => part.rootToggle!.Active).Select(static part => part.countLabel!.text)
        );
        // The chance of one more card. Its rarity is the best that the box can contain at this rank.
        Assert.Equal("74\u00A0%", told.percentLabel!.text);
        // The far edges of the background are measured relative to the UiRoot and must stay within
        // 800 by 450, or the tooltip would stick out.
        Box ground = UiBounds.Of(told.ground!.Transform, MainSystem.SceneBase_!.UiRoot!.Transform);
        Assert.InRange(ground.Max.X, 0, 800);
        Assert.InRange(ground.Max.Y, 0, 450);
    }

    /// <summary>The server uses the player's best rank for the contents. His rank of the season can be lower.</summary>
    [Fact]
    public void The_tooltip_of_a_box_uses_the_players_best_rank()
    {
        LobbyDemos.Lobby();
        Steps(60);
        MainSystem.userData.PvpInfo!.seasonRank = 2;
        PopupRewardTooltip.Open(MainUI.Shown!.boosterPivot!, REWARD_TYPE.RANDOM_BOX, 2000003);
        Steps(10);
        // The same range as in the test of the rank above, although seasonRank is now only 2.
        Assert.Equal("215 to 605", Tooltip!.goldLabel!.text);
    }

    /// <summary>The object that the tooltip explains can move then.</summary>
    [Theory]
    [InlineData(nameof(TicketDemos.BoxTooltip))]
    [InlineData(nameof(TicketDemos.TextTooltip))]
    [InlineData(nameof(TicketDemos.TwoBoxes))]
    public void A_tooltip_closes_when_the_window_is_resized(string tooltip)
    {
        typeof(TicketDemos).GetMethod(tooltip)!.Invoke(null, null);
        Steps(60);
        // Without this check the last assertion would also pass if the tooltip had never opened.
        Assert.False(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>());
        // Two different sizes follow each other, so at least one of them is a real change,
        // whatever the size was before.
        Feed.Resize(960, 720);
        Steps(1);
        Feed.Resize(1280, 720);
        Steps(1);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>());
    }

    [Fact]
    public void The_touch_that_closes_a_tooltip_presses_nothing_else()
    {
        SeasonDemos.Ranking();
        Steps(60);
        GUIWindow_RankInfo ranking = MainSystem.GUIMgr.GetUI<GUIWindow_RankInfo>()!;
        SceneObject back = ranking.Obj.All<UIButton>().First(static button => button.Obj.Name == "back").Obj;
        Tap("RankingSystemUI/own/grade");
        // the second click of a double click must not close the tooltip
        Tap("RankingSystemUI/own/grade");
        Steps(10);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupTooltip>());
        // The tooltip is open, so this touch on the back button may only close it. The ranking
        // must stay.
        Finger.Tap(back);
        Steps(20);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupTooltip>());
        Assert.True(ranking.IsVisible());

        // a drag must still scroll the list
        Tap("RankingSystemUI/own/grade");
        UIReuseScrollView list = ranking.Obj.All<GUIRankInfo_Rank>().Single().ScrollView_Rank!;
        float top = list.panel!.clipOffset.Y;
        Vec2 place = Finger.PlaceOf(list.Obj);
        Feed.Move(place);
        Feed.Press();
        // A step runs before each move, so the press is handled before the finger starts to
        // travel. The moves add up to 6 × 20 = 120.
        for (int i = 0; i < 6; i++)
        {
            Steps(1);
            Feed.Move(place += new Vec2(0, 20));
        }
        // Checked before the release, because the list must follow the finger during the same drag
        // that closes the tooltip.
        Assert.NotEqual(top, list.panel.clipOffset.Y);
        Feed.Release();
        Steps(20);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupTooltip>());

        // the wheel scrolls the list, too
        Tap("RankingSystemUI/own/grade");
        Steps(10);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupTooltip>());
        Feed.Wheel(-1);
        Steps(20);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupTooltip>());
        // With no tooltip open, the same button does close the ranking. This shows that the
        // earlier tap hit a working button.
        Finger.Tap(back);
        Steps(60);
        Assert.False(ranking.IsVisible());
    }

    /// <summary>For example, the connection can be lost while a tooltip is open.</summary>
    [Fact]
    public void A_message_above_a_tooltip_can_be_answered_with_the_first_click()
    {
        TicketDemos.TextTooltip();
        Steps(60);
        MainSystem.GUIMgr.ShowPopupOk("The line is gone.");
        Steps(20);
        // A single tap must both reach the message's button and leave no tooltip behind, so that
        // the lobby is on top again.
        Finger.Tap(MainSystem.GUIMgr.GetLastWindow()!.GetUI<PopupOk>()!.Transform.Find("ok")!.Obj);
        Steps(20);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>());
    }

    [Fact]
    public void The_next_touch_closes_the_tooltips_of_two_boxes()
    {
        TicketDemos.TwoBoxes();
        Steps(60);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardTooltipTwice>());
        // The tap lands on the background of the second tooltip, so even a touch inside closes the
        // window that holds both.
        Finger.Tap(MainSystem.GUIMgr.GetUI<GUIWindow_PopupRewardTooltipTwice>()!.GetUI<PopupRewardToolTipTwice>()!.m_NextSlot!.ground!.Obj);
        Steps(30);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardTooltipTwice>());
        Assert.Empty(Complaints);
    }

    [Fact]
    public void The_tooltip_of_a_ticket_stays_open_after_one_of_its_cards_was_shown()
    {
        TicketDemos.TicketTooltip();
        Steps(60);
        // A touch on a card within the tooltip opens that card instead of closing the tooltip. A
        // touch on the background, further down, closes it.
        Finger.Tap(Tooltip!.Obj.All<RewardTooltipCard>().First().Obj);
        Steps(10);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_Simple>());
        MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Simple>()!.GetUI<CardInfo_Simple>()!.OnBack();
        Steps(10);
        Assert.NotNull(Tooltip);
        Finger.Tap(Tooltip!.ground!.Obj);
        Steps(10);
        Assert.Null(Tooltip);
    }

    [Theory]
    [InlineData(1301, false)]
    [InlineData(1501, true)]
    public void Taking_a_costume_for_a_missing_Herald_needs_a_confirmation(int herald, bool isAsked)
    {
        TicketDemos.WardrobeTicket();
        Steps(60);
        // Takes Herald 1501 away from the player, so its costume needs a confirmation, while the
        // one for 1301 is taken at once.
        MainSystem.userData.GetCard(1501)!.state = 0;
        // Rewards without data or without a costume entry give null here, which equals no Herald,
        // so they are passed over.
        CommonRewardItem costume = MainSystem
            .GUIMgr.GetUI<GUIWindow_PopupSelectRewardList>()!
            .Obj.All<CommonRewardItem>()
            .Find(item => item.GetData() is { } reward && DB.Instance.GetHRSkinProperty(reward.id)?.CARD_BASE_ID == herald)!;
        Finger.Tap(costume.Obj);
        Steps(30);
        Tap("PopupCardInfo_HR/foot/take");
        Steps(30);
        // While the question is open, the costume's window stays beneath it. Without a question,
        // both must be gone after the take.
        Assert.Equal(
            (isAsked, isAsked),
            (MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>(), MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_HR>())
        );
        if (!isAsked)
            return;
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickOk();
        Steps(30);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_HR>());
    }

    [Fact]
    public void An_offer_for_a_new_rank_is_announced_once()
    {
        LobbyDemos.Lobby();
        Steps(60);
        // A mark left by an earlier run for this user would suppress the notice that the test
        // expects.
        Prefs.DeleteKey($"_shopRankupPromotionList{MainSystem.userId}");
        NoticeManager.Instance.RemoveAll();
        int item = OutGameConfigration.configData.GetPromotionShopItemID(MainSystem.userData.TopRank);
        ShopManager.Instance.Parse_ResponseShopPackageList([new ShopPackageList { id = item }]);
        ShopRankupPromotionView offers = new();
        offers.OnEnterLobby();
        // The package alone isn't enough. Without a matching entry in the spot goods, nothing is
        // announced.
        Assert.Null(NoticeManager.Instance.Find<Notice_ShopRankupPromotion>());

        // The offer runs from now - 9 to now + 99, so it is valid at the moment of the next call.
        long now = KServerTime.GetTime();
        ShopManager.Instance.Parse_ResponseSpotGoods([
            new SpotGoods
            {
                id = item,
                spotType = 1,
                startTimestamp = now - 9,
                endTimestamp = now + 99,
            },
        ]);
        // The same view is asked again, so its first call without a result must not have counted
        // as an announcement.
        offers.OnEnterLobby();
        Assert.NotNull(NoticeManager.Instance.Find<Notice_ShopRankupPromotion>());

        NoticeManager.Instance.RemoveAll();
        // One new view saves the mark and another one reads it, so no field of a single view can
        // carry it. The notices were cleared before, so a notice found now would be a second
        // announcement.
        new ShopRankupPromotionView().SaveShownPromotion(item);
        new ShopRankupPromotionView().OnEnterLobby();
        Assert.Null(NoticeManager.Instance.Find<Notice_ShopRankupPromotion>());
    }
}
