/*
 * Tests purchases, offers and prices against a server, and the contents of boxes with a local
 * draw. Most tests call Enter first, then buy through the windows or directly through
 * ShopManager.StartPurchase, wait with Until for the answer, and compare gold and gems with
 * amounts noted before. Special situations are made by passing hand-made answers to ShopManager or
 * the player's data, which then differ from what the server knows. A purchase that opens the
 * reward window has to be followed by CloseReward before the window below can be used.
 */
using Gantry;
using K.HTTP;
using K.Logic;
using K.Shop;
using K.Utils;
using Xunit.Abstractions;

namespace RuneClash.Tests.Lobby;

/// <summary>Purchases, the offers of the shop, and the contents of boxes.</summary>
public sealed class ShopTests(ITestOutputHelper output) : ServerTest
{
    /// <summary>
    /// Card id of the Herald who is bought below.
    /// </summary>
    private const int Yarrow = 1501;
    private const int SilverBox = 2000003;
    private const int StarBox = 2000005;

    /// <summary>
    /// Looked up at each access, and valid only while the shop window exists.
    /// </summary>
    private static ShopUI Shop => MainSystem.GUIMgr.GetUI<GUIWindow_Shop>()!.GetUI<ShopUI>()!;

    [Fact]
    public void A_new_rank_leads_to_its_offer_in_the_shop()
    {
        Enter();
        Player.PvpInfo!.topRank = 3;
        long now = KServerTime.GetTime();
        // The offer began 10 seconds ago and lasts for another 1,000, so it is valid during the
        // whole test.
        ShopManager.Instance.Parse_ResponseSpotGoods([
            new SpotGoods
            {
                id = 2100903,
                spotType = 103,
                startTimestamp = now - 10,
                endTimestamp = now + 1000,
            },
        ]);
        Sdk.HomePages.HasReader = true;

        // the offer isn't shown in another window, but when the player returns to the lobby
        SceneLobby.ShowDeckEditorUI();
        Until(static () => MainUI.Shown == null);
        // The lobby normally makes this call. Made here while the deck editor is open, it must
        // only queue the notice, which even Resume may not show yet.
        MainSystem.PromotionViewShop.OnEnterLobby();
        NoticeManager.Instance.Resume();
        Steps(20);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PlatformPage>());
        MainSystem.GUIMgr.OnBack(false);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PlatformPage>());
        Steps(20);
        Tap("platform_page/row/answer");
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_Shop>());
        Steps(20);
        // The item must also be active, because the list may hold slots that aren't in use.
        Assert.Contains(
            Shop._packageScroll!.list!.mList,
            static item =>
                item.GetContent<ShopPackageSlot>() is { Obj.Active: true } slot
                && slot._titleLabel!.text == StringTable.Get("SHOP_NAME_RANK_3")
        );

        // the offer is shown only once
        MainSystem.PromotionViewShop.OnEnterLobby();
        // No second notice is queued, although the offer is still running.
        Assert.Null(NoticeManager.Instance.Find<Notice_ShopRankupPromotion>());
    }

    [Fact]
    public void A_purchase_is_paid_once_and_given_at_once()
    {
        Enter();
        SceneLobby.ShowShopUI();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_Shop>());
        Steps(30);

        // a free gift of the day
        int gold = Player.gold;
        int gems = Player.gem;
        ShopCategorySlot gift = Slot<ShopCategorySlot>(0);
        gift.OnClick();
        // Waits for any change of the text. A wrong text then fails at the next line with both
        // values, and not by a timeout.
        Until(() => gift._shopPrice!.label!.text != StringTable.Get("BNT_FREE"));
        Assert.Equal(StringTable.Get("TXT_SHOP_COMPLETE_BUY"), gift._shopPrice!.label!.text);
        CloseReward();
        Assert.Equal(gold + 400, Player.gold);
        Assert.False(ShopManager.Instance.IsFreeShopDaily());
        // Waits until a price button found in the scene shows the gift as bought.
        Until(static () =>
            Engine.FindAll<ShopPriceButton>().Exists(static button => button.label!.text == StringTable.Get("TXT_SHOP_COMPLETE_BUY"))
        );

        // a Herald, after the player has read about him
        Shop.SetTab(CATEGORY_TYPE.HR);
        Steps(30);
        // Counted before the purchase, because an owned Herald leaves this list. The last slot, at
        // shown - 1, is the one that is bought.
        int shown = ShopManager.Instance.GetShopDataList(CATEGORY_TYPE.HR).Count;
        Slot<ShopCategorySlot>(shown - 1).OnClick();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_ShopCardModeling>());
        Steps(30);
        Assert.False(Player.IsHaveCard(Yarrow));
        // The purchase is made on the information page, which is opened from the window with the
        // model.
        Press<GUIWindow_ShopCardModeling, PopupShopCardModeling>(static window => window.OnClickInfo());
        Steps(30);
        Press<GUIWindow_Cardinfo_HR, CardInfo_HR>(static page => page.OnBuy());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupTutorialHRInfo>());
        Steps(30);
        Press<GUIWindow_PopupTutorialHRInfo, PopupTutorialHRInfo>(static arrival => arrival.OnBack());
        // Closing the arrival of the Herald leads back to the model window, which must now know
        // that he is owned.
        Until(static () => MainSystem.GUIMgr.IsTopWindow<GUIWindow_ShopCardModeling>());
        Assert.True(Player.IsHaveCard(Yarrow));
        Press<GUIWindow_ShopCardModeling, PopupShopCardModeling>(static window => Assert.False(window._freeLabel!.Obj.Active));
        Assert.Equal(gems - 250, Player.gem);
        Press<GUIWindow_ShopCardModeling, PopupShopCardModeling>(static window => window.OnBack());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_Shop>());
        Steps(30);
        Assert.Equal(shown - 1, ShopManager.Instance.GetShopDataList(CATEGORY_TYPE.HR).Count);

        // This product costs 60 gems and gives 1,000 gold. It is bought without a click, so no
        // slot has to be visible.
        ShopManager.Instance.StartPurchase(ShopManager.Instance.GetShopData(2100301));
        Until(() => Player.gold == gold + 400 + 1000);
        // Both purchases together cost 250 + 60 = 310 gems. A purchase that was paid twice would
        // show here.
        Assert.Equal(gems - 250 - 60, Player.gem);
    }

    [Fact]
    public void A_price_is_no_longer_red_after_the_player_has_bought_gold()
    {
        Enter();
        // With no gold the player can't afford the card, whatever its price is.
        Player.Parse_ResponseItem([new Item { itemId = UserData.GoldItemId, count = 0 }], true);
        ShopCategorySlot.OpenCard(
            ShopManager.Instance.GetShopDataList(CATEGORY_TYPE.DAILY).First(static good => good.rewardType == REWARD_TYPE.CARD)
        );
        CardInfo_Detail card = MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>()!.GetUI<CardInfo_Detail>()!;
        // A price that is too high begins with a colour tag in square brackets, so the bracket
        // tells that the price is red.
        Until(() => card.Label_ShopBuy!.text.StartsWith('['));
        // The gold is paid with gems, so this works although the player has no gold.
        ShopManager.Instance.StartPurchase(ShopManager.Instance.GetShopData(2100301));
        CloseReward();
        Assert.DoesNotContain('[', card.Label_ShopBuy!.text);
    }

    [Fact]
    public void The_price_of_other_offers_is_no_longer_red_after_the_player_has_got_gems()
    {
        Enter();
        Player.PvpInfo!.totalWinCount = 3;
        SceneLobby.ShowShopUI();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_Shop>());
        // Without gems the price of 20 below can't be paid, so it starts in the colour for a lack.
        Player.Parse_ResponseItem([new Item { itemId = UserData.GemItemId, count = 0 }], true);
        PopupShopProductInfo.Open("", "", UserData.GemItemId, price: 20, seconds: 100, static () => { });
        Until(static () => MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupShopProductInfo>());
        ShopPriceButton price = MainSystem.GUIMgr.GetUI<GUIWindow_PopupShopProductInfo>()!.GetUI<PopupShopProductInfo>()!._shopPrice!;
        Assert.Equal(price.lackColor, price.label!.color);

        // The plus button opens the gem offers above the product window, which stays open with its
        // old colour.
        MainSystem.GetTopbar()!.OnClick_Gem_Plus();
        Until(static () => MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupShopCategory>());
        ShopManager.Instance.StartPurchase(ShopManager.Instance.GetShopData(2100201));
        CloseReward();
        // Goes back from the gem offers to the product window. Its price must have been updated
        // without being opened again.
        MainSystem.GUIMgr.OnBack(false);
        Until(static () => MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupShopProductInfo>());
        Steps(3);
        Assert.Equal(price.ableColor, price.label.color);
    }

    /// <summary>The goods of the day change while the player reads about a card.</summary>
    [Fact]
    public void A_card_of_the_day_can_not_be_bought_after_midnight()
    {
        Enter();
        ShopDataBase seen = ShopManager
            .Instance.GetShopDataList(CATEGORY_TYPE.DAILY)
            .First(static good => good.rewardType == REWARD_TYPE.CARD);
        ShopCategorySlot.OpenCard(seen);
        CardInfo_Detail card = MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>()!.GetUI<CardInfo_Detail>()!;
        // The plain number without a colour tag shows that the page is filled and that the player
        // can afford the card.
        Until(() => card.Label_ShopBuy!.text == $"{seen.priceAmount}");
        // Every slot of the day gets another reward, as at midnight. The open page still shows the
        // old card, which no slot offers now.
        ShopManager.Instance.Parse_ResponseShopDaily([
            .. ShopManager.Instance.ShopDailys.Select(static own => new ShopDaily { slotNo = own.slotNo, rewardId = own.rewardId + 1 }),
        ]);
        int gold = Player.gold;
        card.OnBuy();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        // The refusal must name the reason and leave the gold untouched.
        Assert.Equal(
            (StringTable.Get("ERR_TXT_SHOP3"), gold),
            (MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text, Player.gold)
        );
    }

    [Fact]
    public void A_picture_can_be_bought_on_the_page_of_the_profile()
    {
        const int Portrait = 11;
        Enter();
        SceneLobby.ShowUserInfoUI(MainSystem.userId, OutGameUserInfoUI_Popup.UserInfoUIWindows.PlayerIcon);
        PlayerIconSlot? slot = null;
        // The slots appear some frames after the window, so the search is repeated. It also keeps
        // the slot that it finds for the steps below.
        Until(() => (slot = Engine.FindAll<PlayerIconSlot>().FirstOrDefault(static own => own.Id == Portrait)) != null);
        int gems = Player.gem;
        slot!.OnClick();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupShopProductDetail>());
        Press<GUIWindow_PopupShopProductDetail, PopupShopProductDetail>(static popup => popup.OnClick_Ok());
        CloseReward();
        // The same slot object is read again: its lock must vanish without opening the page anew.
        Assert.Equal((true, gems - 120, false), (Player.IsHavePlayerIconById(Portrait), Player.gem, slot.Obj_Lock!.Active));
    }

    /// <summary>
    /// The game still has the special offers of the day before. The first request reports that they have changed, the second that they
    /// haven't.
    /// </summary>
    [Fact]
    public void The_shop_shows_offers_that_began_after_the_sign_in()
    {
        Enter();
        ShopManager shop = ShopManager.Instance;
        // Replaces the known offers with one that differs from the server's list, so the first
        // request must find a change.
        shop.Parse_ResponseSpotGoods([new SpotGoods { spotType = 1 }]);
        List<bool> answers = [];
        shop.ListPacketSucc += answers.Add;
        shop.SendShopPackageList();
        // The second request is sent only after the first answer. By then the lists are equal, so
        // it must report no change.
        Until(() => answers.Count == 1);
        shop.SendShopPackageList();
        Until(() => answers.Count == 2);
        // The manager is a shared instance, so a handler that stayed would also be called by later
        // requests.
        shop.ListPacketSucc -= answers.Add;
        Assert.Equal([true, false], answers);
    }

    /// <summary>The emoticons are also sold one by one, so the player may already own some of the set.</summary>
    [Fact]
    public void A_set_of_emoticons_shows_the_owned_ones_and_disappears_when_all_are_owned()
    {
        const int Album = 2100821;
        ShopDemos.Packages();
        Steps(60);
        ShopData album = ShopManager.Instance.GetShopData(Album)!;
        // The player owns all emoticons of the set but the first.
        Player.emoticons = [.. album.Rewards.Skip(1).Select(static face => new Emoticon { emoticonId = face.id, state = 1 })];
        PopupShopProductPackage.Open(album, false);
        Steps(30);
        // The lock marks what is already owned, so all but one reward must have it.
        Assert.Equal(
            album.Rewards.Count - 1,
            MainSystem
                .GUIMgr.GetUI<GUIWindow_PopupShopProductPackage>()!
                .Obj.All<CommonRewardItem>()
                .Count(static face => face.baseLock!.Active)
        );
        Assert.Contains(ShopManager.Instance.GetShopDataList(CATEGORY_TYPE.PACKAGE), static product => product.id == Album);
        // The first emoticon completes the set. The product list is computed from what the player
        // owns at the moment of the call, so no refresh is needed.
        Player.emoticons.Add(new Emoticon { emoticonId = album.Rewards[0].id, state = 1 });
        Assert.DoesNotContain(ShopManager.Instance.GetShopDataList(CATEGORY_TYPE.PACKAGE), static product => product.id == Album);
    }

    /// <summary>The server's list has changed, so it refuses the purchase. The game tells the player why.</summary>
    [Fact]
    public void A_purchase_from_an_old_list_costs_nothing_and_updates_the_list()
    {
        Enter();
        long hash = ShopManager.Instance.GetShopPackageHash(false);
        // A hash that is off by one makes the game's list look outdated to the server.
        ShopManager.Instance.SetShopPackageHash(hash + 1);
        int gems = Player.gem;
        bool isTold = false;
        ShopManager.Instance.StartPurchase(ShopManager.Instance.GetShopData(2100301), changed: () => isTold = true);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Press<GUIWindow_PopupOk, PopupOk>(static popup => popup.OnClickOk());
        // The server's hash returns only when the list has been loaded again, which proves the
        // update.
        Until(() => ShopManager.Instance.GetShopPackageHash(false) == hash);
        Assert.True(isTold);
        Assert.Equal(gems, Player.gem);
    }

    /// <param name="led">
    /// Colours of the player's Heralds. Boxes that are won contain only cards of these colours, and boxes that are bought contain all.
    /// </param>
    [Theory]
    [InlineData(SilverBox, 5, enumCardColor.ALL)]
    [InlineData(SilverBox, 5, enumCardColor.WHITE | enumCardColor.BLUE)]
    // below rank 5 no mythic cards are unlocked, so the box contains more gold instead
    [InlineData(StarBox, 3, enumCardColor.ALL)]
    public void Boxes_contain_their_cards_with_the_chances_that_the_game_shows(int box, int rank, enumCardColor led)
    {
        const int Boxes = 100_000;
        // Loads the tables first, because the box and its cards are looked up in them. This test
        // needs no server and no lobby.
        MainSystem.Load_LogicMain();
        RandomBoxCompositionProperty content = DB_OutGame.Instance.FindRandomBoxCompositionProperty(box, rank)!;
        // The fixed seed gives the same draws in each run, so the tolerances below can't fail by
        // chance.
        PrizeDraw draw = new(new RewardTables(), new System.Random(5));
        (int least, int most) = CommonReward.GoldIn(content, rank);
        Dictionary<int, long> copies = [];
        int boxesWithGold = 0;
        for (int i = 0; i < Boxes; i++)
        {
            foreach (Prize prize in draw.Open(new Prize(REWARD_TYPE.RANDOM_BOX, box, 1), rank, led))
            {
                // Cards are counted by copies, since one prize can hold several of the same card.
                // Gold is only checked against its range.
                if (prize.Id != Prize.Gold)
                {
                    copies[prize.Id] = copies.GetValueOrDefault(prize.Id) + prize.Count;
                    continue;
                }
                boxesWithGold++;
                Assert.InRange(prize.Count, least, most);
            }
        }

        // As many gold prizes as boxes: a box brings its gold in one piece.
        Assert.Equal(Boxes, boxesWithGold);

        // Null means that no colour is excluded. Otherwise a card counts if it shares at least one
        // colour with the player's Heralds.
        List<(CardProperty Card, double Share)> told = PopupGachaPercent.ChancesOf(
            content,
            rank,
            led == enumCardColor.ALL ? null : color => (color & led) != 0
        );
        // The shown cards and the drawn cards must be the same set: nothing secret is drawn, and
        // nothing shown is impossible. It also guarantees that the lookups in copies below find
        // each card.
        Assert.Equal(told.Select(static one => one.Card.CARD_ID).Order(), copies.Keys.Order());
        foreach (IGrouping<enumCardRarity, (CardProperty Card, double Share)> rarity in told.GroupBy(static one => one.Card.CARD_RARITY))
        {
            long all = rarity.Sum(one => copies[one.Card.CARD_ID]);
            // Copies per box: a fixed number plus a bonus in ten-thousandths. For example, a count
            // of 2 and a bonus of 2,500 give 2.25. Rarities are numbered from 1 and the arrays
            // from 0, hence the - 1.
            double expected = content.CARD_COUNT[(int)rarity.Key - 1] + (content.BONUS_RATIO[(int)rarity.Key - 1] / 10000.0);
            output.WriteLine(
                $"{rarity.Key}: {(double)all / Boxes:F3} a box, told {expected:F3}; shares "
                    + $"{rarity.Min(one => (double)copies[one.Card.CARD_ID] / all):P2} to "
                    + $"{rarity.Max(one => (double)copies[one.Card.CARD_ID] / all):P2}, told {rarity.First().Share:P2}"
            );
            Assert.InRange((double)all / Boxes, expected * 0.97, expected * 1.03);
            // A single card is drawn less often than its whole rarity, so its share scatters more
            // and gets 7 % of tolerance instead of 3 %. A told share of 0.10 may be 0.093 to
            // 0.107.
            Assert.All(rarity, one => Assert.InRange((double)copies[one.Card.CARD_ID] / all, one.Share * 0.93, one.Share * 1.07));
        }
    }

    private static void Enter()
    {
        // Starts the session and leaves the lobby free of gifts and news, so that windows opened
        // by a test aren't covered by others.
        Begin();
        GoToLobby();
        // otherwise the lobby would also show the gift of the day
        (Player.attendance, Player.eventAttendance) = (null, null);
        PutNewsAway();
    }

    /// <summary>
    /// Slots without a list item aren't part of the list and are left out. The rest are sorted by
    /// their index, because the order of the objects may differ. ElementAt throws if there are too
    /// few.
    /// </summary>
    private static T Slot<T>(int index)
        where T : ShopSlotBase =>
        Shop.Obj.All<T>().Where(static slot => slot.ListItem != null).OrderBy(static slot => slot.GetIndex()).ElementAt(index);

    /// <summary>Closes the window that shows the purchased item.</summary>
    private static void CloseReward()
    {
        // The window opens only when the server has answered, so this also waits for the end of
        // the purchase.
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardOne>());
        Steps(20);
        Press<GUIWindow_PopupRewardOne, PopupRewardOne>(static popup => popup.OnBack());
        // Waits until the window is really gone, so that the caller's next step reaches the window
        // below.
        Until(static () => !MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardOne>());
        Steps(5);
    }
}
