/*
 * Checks how rewards are shown: in boxes that open page by page, in one list, or in the popup for
 * goods without a box. The tests start from a demo lobby, build rewards with `Of` and `Package`,
 * and hand them to `PopupRewardBox`, `Gifts` or `CommonReward`. `Steps` lets the game run on
 * between clicks, so that windows can appear and close. Most results are read from the state of
 * the box, the labels on the screen, and callbacks that note when the player has seen everything.
 */
using System.Globalization;
using K.HTTP;
using K.Logic;
using K.Utils;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>Boxes with rewards.</summary>
public sealed class BoxTests : ScreenTest
{
    private const int Gold = UserData.GoldItemId;
    private const int Gem = UserData.GemItemId;

    [Fact]
    public void A_box_closes_only_after_all_its_contents_were_shown()
    {
        LobbyDemos.Lobby();
        Steps(40);
        int[] cards =
        [
            .. MainSystem
                .userData.cards!.Where(static card =>
                    DB.Instance.FindCardProperty(card.cardBaseId) is { CARD_TYPE: not enumCardType.HERALD }
                )
                .Take(6)
                .Select(static card => card.cardBaseId),
        ];
        // Counts the calls of the callback. It must stay 0 while any page is left and end at
        // exactly 1, however often the player goes back.
        int closed = 0;
        List<Reward> rewards = [Of(REWARD_TYPE.ITEM, Gold, 100), .. cards.Select(static id => Of(REWARD_TYPE.CARD, id, 2))];
        RandomBoxInfoProperty? kind = DB_OutGame.Instance.FindRandomBoxInfoProperty(2000003);
        MainSystem.GUIMgr.ShowUI<GUIWindow_RewardBox>(window => window.GetUI<PopupRewardBox>()!.Init(rewards, kind, () => closed++));
        Steps(5);
        PopupRewardBox box = MainSystem.GUIMgr.GetUI<GUIWindow_RewardBox>()!.GetUI<PopupRewardBox>()!;

        // This box splits the gold into two heaps. The first page shows them and three cards, the second page the other three cards.
        box.OnClick_NextBtn();
        // The first click starts the page, and going back while it plays only skips to its end,
        // where the state is `Next`. Going back once more neither closes the box nor changes that
        // state.
        Assert.Equal(PopupRewardBox.State.Skip_AllPlay, box.m_state);
        box.onBack();
        Assert.Equal(PopupRewardBox.State.Next, box.m_state);
        Assert.Equal(100, box.Obj.All<UIRewardGoldBox>().Sum(static heap => int.Parse(heap.quantity!.text)));
        box.onBack();
        Assert.Equal((PopupRewardBox.State.Next, 0), (box.m_state, closed));

        box.OnClick_NextBtn();
        Steps(150);
        // Three cards, not six: those of the first page are gone when the second one is shown.
        Assert.Equal((PopupRewardBox.State.Done, 3), (box.m_state, box.Obj.All<UIRewardCard>().Count()));
        Finger.Tap(box.Obj.All<UIRewardCard>().First().Obj);
        Steps(5);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_Cardinfo_Detail>());
        box.onBack();
        box.onBack();
        Assert.Equal(1, closed);
    }

    /// <summary>The message about a finished quest leads from a box to the season pass, which has boxes, too.</summary>
    [Fact]
    public void A_box_waits_while_another_one_opens_on_a_page_above()
    {
        LobbyDemos.Lobby();
        Steps(40);
        // Holds the numbers of the boxes in the order in which they were closed. Box 2 opens above
        // the shop and closes first. Box 1 must still be there when the shop has gone, hence 2, 1.
        List<int> seen = [];
        Open(1);
        SceneLobby.ShowShopUI();
        Steps(40);
        Open(2);
        Close();
        MainSystem.GUIMgr.CloseUI<GUIWindow_Shop>();
        Steps(40);
        Close();
        Assert.Equal([2, 1], seen);

        void Open(int number)
        {
            RandomBoxInfoProperty? kind = DB_OutGame.Instance.FindRandomBoxInfoProperty(2000001);
            PopupRewardBox.Show([Of(REWARD_TYPE.ITEM, Gold, 100)], kind, () => seen.Add(number));
            Steps(40);
        }

        // Closes the box in the last window, so a box has to be on top when this is called. The
        // contents may take several clicks, and only in the state `Done` does going back close the
        // box.
        static void Close()
        {
            PopupRewardBox box = MainSystem.GUIMgr.GetLastWindow()!.GetUI<PopupRewardBox>()!;
            while (box.m_state != PopupRewardBox.State.Done)
                box.OnClick_NextBtn();
            box.OnBack();
            Steps(40);
        }
    }

    /// <summary>The letter with the rewards that a player has left in a season pass. He can't leave before he has seen all boxes.</summary>
    [Fact]
    public void Many_boxes_of_one_kind_open_as_one()
    {
        const int Wooden = 2000001;
        LobbyDemos.Lobby();
        Steps(40);
        Goods2 box = new() { reward = Of(REWARD_TYPE.RANDOM_BOX, Wooden, 1), pack = [new() { reward = Of(REWARD_TYPE.ITEM, Gold, 30) }] };
        // All 45 entries are the same object, which is enough here because only their sum is
        // checked: 45 * 30 = 1350 gold.
        Goods all = new() { reward = Of(REWARD_TYPE.RANDOM_BOX, Wooden, 45), pack = [.. Enumerable.Repeat(box, 45)] };
        bool isSeen = false;
        Gifts.Show(new MessageReadResponse { goods = all }, () => isSeen = true);
        Steps(40);
        PopupRewardBox shown = MainSystem.GUIMgr.GetUI<GUIWindow_RewardBox>()!.GetUI<PopupRewardBox>()!;
        while (shown.m_state != PopupRewardBox.State.Done)
            shown.OnClick_NextBtn();
        // A sum above 999 may be written with a comma, so the text is parsed with
        // `NumberStyles.Number` and a fixed culture.
        Assert.Equal(
            45 * 30,
            shown
                .Obj.All<UIRewardGoldBox>()
                .Sum(static heap => int.Parse(heap.quantity!.text, NumberStyles.Number, CultureInfo.InvariantCulture))
        );
        shown.OnBack();
        // One single close has to be enough. If the boxes opened one by one, 44 would still be
        // waiting and the callback would not have run.
        Assert.True(isSeen);
    }

    [Fact]
    public void The_boxes_of_a_package_open_first_and_then_its_other_contents_are_shown()
    {
        const int Silver = 2000003;
        const int Star = 2000005;
        LobbyDemos.Lobby();
        Steps(40);
        Goods2 BoxOf(int id, int gold) =>
            new() { reward = Of(REWARD_TYPE.RANDOM_BOX, id, 1), pack = [new() { reward = Of(REWARD_TYPE.ITEM, Gold, gold) }] };
        // The loose gold stands between the two boxes on purpose. The test would miss a wrong
        // order if it already came last.
        Goods package = new()
        {
            reward = Of(REWARD_TYPE.PACKAGE, 2101610, 1),
            pack = [BoxOf(Silver, 300), new() { reward = Of(REWARD_TYPE.ITEM, Gold, 2000) }, BoxOf(Star, 900)],
        };
        int seen = 0;
        Gifts.Show(new ShopPackageBuyResponse { goods = package }, () => seen++);
        // Each pass looks at one box and closes it, which brings up the next. The title proves the
        // kind of box, and the sum proves that it holds only its own gold, without the loose 2000.
        foreach ((int id, int gold) in new[] { (Silver, 300), (Star, 900) })
        {
            Steps(5);
            PopupRewardBox box = MainSystem.GUIMgr.GetUI<GUIWindow_RewardBox>()!.GetUI<PopupRewardBox>()!;
            Assert.Equal(
                StringTable.GetFormat(DB_OutGame.Instance.FindRandomBoxInfoProperty(id)!.NAME, MainSystem.userData.rankID),
                box.title!.text
            );
            Assert.Equal(gold, box.Obj.All<UIRewardGoldBox>().Sum(static heap => int.Parse(heap.quantity!.text)));
            while (box.m_state != PopupRewardBox.State.Done)
                box.onBack();
            box.onBack();
        }
        Steps(20);
        PopupRewardOne rest = MainSystem.GUIMgr.GetUI<GUIWindow_PopupRewardOne>()!.GetUI<PopupRewardOne>()!;
        // Only the loose gold may appear here. With the contents of the boxes it would be 2000 +
        // 300 + 900 = 3,200.
        Assert.Contains(rest.Obj.All<UILabel>(), static label => label.text.Contains("2,000", StringComparison.Ordinal));
        rest.OnBack();
        Steps(20);
        Assert.Equal(1, seen);
    }

    [Fact]
    public void The_contents_of_a_box_can_be_shown_in_one_list()
    {
        DemoPlayer();
        int closed = 0;
        int[] cards =
        [
            .. DB
                .Instance.cardTable.Values.Where(static card => card.CARD_TYPE != enumCardType.HERALD)
                .Take(39)
                .Select(static card => card.CARD_ID),
        ];
        List<Reward> rewards = [Of(REWARD_TYPE.ITEM, Gold, 100), .. cards.Select(static id => Of(REWARD_TYPE.CARD, id, 2))];
        RandomBoxInfoProperty? kind = DB_OutGame.Instance.FindRandomBoxInfoProperty(2000005);
        MainSystem.GUIMgr.ShowUI<GUIWindow_RewardBox>(window => window.GetUI<PopupRewardBox>()!.Init(rewards, kind, () => closed++));
        Steps(3);
        MainSystem.GUIMgr.GetUI<GUIWindow_RewardBox>()!.GetUI<PopupRewardBox>()!.OnClick_TotalView();
        Steps(20);
        PopupRewardList list = MainSystem.GUIMgr.GetUI<GUIWindow_PopupRewardList>()!.GetUI<PopupRewardList>()!;
        // 39 cards and the gold make 40 entries. The box has already gone, but its callback has
        // not run: it now waits until the list is closed.
        Assert.Equal((40, 0, false), (list.shelf!.list!.ItemCount, closed, MainSystem.GUIMgr.IsShow<GUIWindow_RewardBox>()));
        list.OnBack();
        Steps(20);
        Assert.Equal(1, closed);
    }

    [Fact]
    public void The_goods_bar_adds_gold_only_when_the_box_is_open()
    {
        LobbyDemos.Lobby();
        Steps(40);
        string Purse() => MainSystem.GetTopbar()!.Gold!.Label!.text;
        string full = Purse();
        MainSystem.GUIMgr.ShowUI<GUIWindow_RewardBox>(window =>
            window
                .GetUI<PopupRewardBox>()!
                .Init([Of(REWARD_TYPE.ITEM, Gold, 100)], DB_OutGame.Instance.FindRandomBoxInfoProperty(2000003), null)
        );
        Steps(20);
        // The player's count already includes the reward, so the bar has to hold it back. With
        // 1,000 gold it shows 900 until the box opens, and then 1,000 again.
        Assert.Equal((MainSystem.userData.GetItemCount(Gold, 0) - 100).ToCommaString(), Purse());
        MainSystem.GUIMgr.GetUI<GUIWindow_RewardBox>()!.GetUI<PopupRewardBox>()!.OnClick_Back();
        Assert.Equal(full, Purse());
    }

    [Fact]
    public void The_list_of_all_boxes_says_how_many_are_open()
    {
        DemoPlayer();
        UserData player = MainSystem.userData;
        // `rewardOpens` is measured in points, not in boxes. The points of the entry at index 1
        // mean that the first two boxes are open.
        player.PvpInfo!.rewardOpens = player.matchRewardDataTable.GetAt(1).Value.point;
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRankRewardInformation>();
        Steps(3);
        Assert.Equal($"2 of {player.matchRewardDataTable.Count} opened", TextOf("opened"));
    }

    /// <summary>The lobby tells the player about them. If it also took them by itself, their list would open behind the message.</summary>
    [Fact]
    public void New_boxes_that_became_ready_while_a_page_was_open_wait_for_the_player()
    {
        const int Day = 86400;
        LobbyDemos.Lobby();
        Steps(40);
        UserData player = MainSystem.userData;
        player.PvpInfo!.rewardWins = player.PvpInfo.rewardOpens = player.matchRewardDataTable.Values.Max(static box => box.point);
        long now = KServerTime.GetTime();
        // The charge is dated so that a full day will have passed two seconds from now. If now is
        // 1,000,000, it began at 913,602 and ends at 1,000,002.
        player.Parse_ResponseChargedItem([new() { chargerId = UserData.ResetCoinId, chargeTimestamp = now + 2 - Day }], now, false);
        SceneLobby.ShowEmoticonUI();
        Steps(100);
        MainSystem.GUIMgr.OnBack(false);
        Steps(20);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupOk>());
        // The free boxes are offered but not yet taken.
        Assert.Equal((false, true), (Find("booster/empty").Active, Find("booster/free").Active));
    }

    [Fact]
    public void A_Herald_who_comes_with_a_rank_waits_until_his_points_were_taken()
    {
        DemoPlayer();
        UserData player = MainSystem.userData;
        player.GetCard(1401)!.state = (int)CardDataState.Lock;
        (player.PvpInfo!.seasonPoint, player.PvpInfo.lastRankPointReward) = (20, 0);
        Assert.True(player.IsHeraldWaiting);
        player.PvpInfo.lastRankPointReward = 10;
        // The card is still locked and the season points are still 20. Only the points up to which
        // rewards were taken have changed, and that alone ends the waiting.
        Assert.False(player.IsHeraldWaiting);
    }

    [Theory]
    [InlineData(2000001, false)]
    [InlineData(2000002, true)]
    [InlineData(2000003, false)]
    [InlineData(2000004, true)]
    [InlineData(2000005, false)]
    public void Rewards_appear_only_after_the_lid_of_a_box_is_open(int id, bool isHurried)
    {
        DemoPlayer();
        MainSystem.GUIMgr.ShowUI<GUIWindow_RewardBox>(window =>
            window.GetUI<PopupRewardBox>()!.Init([Of(REWARD_TYPE.ITEM, Gold, 100)], DB_OutGame.Instance.FindRandomBoxInfoProperty(id), null)
        );
        PopupRewardBox box = MainSystem.GUIMgr.GetUI<GUIWindow_RewardBox>()!.GetUI<PopupRewardBox>()!;
        Steps(3);
        // a player in a hurry opens the box before it has landed
        if (!isHurried)
            Steps(20);
        box.OnClick_Back();
        Assert.Equal((true, false), (box.box!.Obj.Active, box.openBox!.Obj.Active));

        int steps = 0;
        // `steps` ends as the number of single steps made before a heap begins to play. If none
        // does, the loop gives up and leaves 61, which is outside both ranges below.
        while (!box.Obj.All<UIRewardGoldBox>().Any(static heap => heap.IsPlay()) && steps++ < 60)
            Steps(1);
        Assert.Equal((false, true), (box.box.Obj.Active, box.openBox.Obj.Active));
        // Each kind of box names its own picture of the open box. The name is passed as the
        // message, so a failure tells which one is missing.
        Assert.True(box.openBox.atlas!.Has(box.openBox.spriteName), box.openBox.spriteName);
        Assert.InRange(steps, 1, isHurried ? 10 : 20);
    }

    [Fact]
    public void Rewards_of_many_packages_are_added_up_and_sorted_by_value()
    {
        DemoPlayer();
        CardProperty mythic = Card(enumCardRarity.MYTHIC);
        CardProperty common = Card(enumCardRarity.COMMON);
        Goods[] goods =
        [
            Package(Of(REWARD_TYPE.CARD, mythic.CARD_ID, 1), Of(REWARD_TYPE.ITEM, Gem, 5)),
            Package(Of(REWARD_TYPE.CARD, common.CARD_ID, 2), Of(REWARD_TYPE.ITEM, Gold, 100)),
            Package(Of(REWARD_TYPE.ITEM, Gold, 50)),
        ];
        // Gold from two packages is merged, 100 + 50 = 150. The mythic card comes first in the
        // input and last in the result, so the order is really due to the sorting. The boxes
        // around the rewards are not listed.
        Assert.Equal(
            [(Gold, 150), (Gem, 5), (common.CARD_ID, 2), (mythic.CARD_ID, 1)],
            CommonReward.GetList(goods, RewardSort.SortList_RandomBox).Select(static reward => (reward.id, reward.amount))
        );

        static CardProperty Card(enumCardRarity rarity) => DB.Instance.cardTable.Values.First(card => card.CARD_RARITY == rarity);
    }

    private static void DemoPlayer()
    {
        LobbyDemos.Lobby();
        Steps(5);
    }

    private static Reward Of(REWARD_TYPE type, int id, int amount) =>
        new()
        {
            type = type,
            id = id,
            amount = amount,
            receive = amount,
        };

    /// <summary>
    /// Puts each reward into an entry of its own within one box. Without rewards, the box is empty.
    /// </summary>
    private static Goods Package(params IEnumerable<Reward> rewards) =>
        new()
        {
            reward = Of(REWARD_TYPE.RANDOM_BOX, 2000001, 1),
            pack = [.. rewards.Select(static reward => new Goods2 { reward = reward })],
        };
}
