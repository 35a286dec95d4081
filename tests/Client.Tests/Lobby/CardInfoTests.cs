/*
 * Drives the windows about cards as a player would: a demo or a call to SceneLobby opens a window,
 * Steps lets frames pass, and taps or direct changes to MainSystem.userData follow. The assertions
 * read the labels and Active flags of the pages, which are reached through MainSystem.GUIMgr.
 * Several tests keep a reference to a page while another window lies above it, to see whether the
 * page is up to date once it is uncovered. Frames advance only through the test's own calls, so
 * each action needs its Steps before the result is read.
 */
using System.Globalization;
using Gantry;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using Trellis;
using Card = K.HTTP.Card;

namespace RuneClash.Tests.Lobby;

/// <summary>Tests of the card book, the windows about a card, and the rewards for rank points.</summary>
public sealed class CardInfoTests : ScreenTest
{
    /// <summary>
    /// Frames to wait after a window is opened or closed, before its content is read or tapped.
    /// </summary>
    private const int Arrival = 60;

    /// <summary>A popup shows the values of the new unit at the level of the card. The next touch closes it.</summary>
    [Fact]
    public void A_unit_into_which_another_one_changes_has_its_own_values()
    {
        CardDemos.Brought();
        Steps(Arrival);
        CardInfoPage page = MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>()!.GetUI<CardInfo_Detail>()!.page!;
        // Only active slots count. A hidden slot may hold an empty text, which would break the
        // check for empty values below.
        string[] figures =
        [
            .. page.popupGrid!.Obj.All<StatusSlot>().Where(static slot => slot.Obj.Active).Select(static slot => slot.valueLabel!.text),
        ];
        Assert.Equal((true, "Oak Squire"), (page.popupRoot!.Active, page.popupTitle!.text));
        Assert.Contains(figures, static figure => figure.Contains("510", StringComparison.Ordinal));
        Assert.DoesNotContain("", figures);

        // The name lies outside the popup's own slots, so this shows that a touch elsewhere closes
        // it, too.
        Finger.Tap(page.nameLabel!.Obj);
        Steps(3);
        Assert.False(page.popupRoot.Active);
        // Single also demands that exactly one slot offers the popup; with none or two of them the
        // test fails here.
        Finger.Tap(page.grid!.Obj.All<StatusSlot>().Single(static slot => slot.popupBtn!.Active).popupBtn!);
        Steps(3);
        Assert.True(page.popupRoot.Active);
        Assert.Empty(Complaints);
    }

    [Fact]
    public void A_card_takes_its_picture_from_the_atlas_that_its_row_names()
    {
        DemoPlayer.SignIn();
        SceneObject card = new DemoStage().Put("card", 0, 0);
        UISprite image = card.Transform.Find("image")!.Obj.Get<UISprite>()!;
        // The clone keeps the changed atlas and picture out of the table in DB.Instance.
        CardProperty row = DB.Instance.FindCardProperty(2101)!.Clone();
        (row.CARD_ATLAS, row.CARD_IMAGE) = ("Ui_Common", "face_2101");
        CardPicture.Show(card, row);
        Assert.Equal("Ui_Common", image.atlas!.Obj.Name);
        // Without a row there is no picture to look up, and the card shows its back. The atlas is
        // recognised by a sprite that it contains.
        CardPicture.Show(card, null);
        Assert.True(image.atlas!.Has("card_back"));
    }

    [Fact]
    public void The_effect_of_an_upgrade_ends_with_its_window()
    {
        CardDemos.Detail();
        Steps(Arrival);
        GUIWindow_Cardinfo_Detail window = MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>()!;
        CardInfo_Detail ui = window.GetUI<CardInfo_Detail>()!;
        UISprite flare = ui.page!.frameEffect!.Obj.Get<UISprite>()!;
        ui.page.OnFrameEffect();
        // After 15 frames the flare is fully visible. The window is closed at this point, so that
        // the effect is interrupted and can't fade out by itself.
        Steps(15);
        Assert.Equal(1, flare.alpha);
        window.CloseWindow();
        Steps(Arrival);
        SceneLobby.ShowCardInfoDetail(OutGameCardDatas.Of(2102), enumPrevUIType.deckedit);
        Steps(Arrival);
        // The page found before the window was closed is active again, so it is the same object
        // that now shows card 2102. An alpha left over from the interrupted effect would be seen
        // here.
        Assert.Equal((true, 0f), (ui.Obj.Active, flare.alpha));
    }

    /// <summary>The message about a finished quest leads from the card to other windows, in which the player can get copies of it.</summary>
    [Fact]
    public void A_card_can_be_upgraded_after_the_player_has_got_copies_in_another_window()
    {
        CardDemos.FewCopies();
        Steps(Arrival);
        CardInfo_Detail ui = MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>()!.GetUI<CardInfo_Detail>()!;
        // With too few copies the button is hidden. This is the starting point without which the
        // last assertion would prove nothing.
        Assert.False(ui.Btn_UpgradeOk!.Active);
        SceneLobby.ShowShopUI();
        Steps(Arrival);
        // The count is changed directly in the player's data and nobody tells the page. It has to
        // read the count again when the shop above it closes.
        MainSystem.userData.GetCard(2404)!.count += 20;
        MainSystem.GUIMgr.CloseUI<GUIWindow_Shop>();
        Steps(Arrival);
        Assert.True(ui.Btn_UpgradeOk.Active);
    }

    [Fact]
    public void A_card_of_the_deck_shows_the_copies_that_the_player_has_got_in_another_window()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        MainUI.Shown!.deck!.OnClick_Card(0);
        Steps(Arrival);
        // The gauge is fetched before the shop opens, so the last assertion looks at the page that
        // was covered and not at a new one.
        GUIGauge copies = MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Simple>()!.GetUI<CardInfo_Simple>()!.page!.countGauge!;
        SceneLobby.ShowShopUI();
        Steps(Arrival);
        // This is the card in the first slot of the first deck, the one that OnClick_Card(0) has
        // opened. The number 987 is chosen to be easy to tell from the count before.
        MainSystem.userData.GetCard(MainSystem.userData.decks![0].slots![0].cardBaseId)!.count = 987;
        MainSystem.GUIMgr.CloseUI<GUIWindow_Shop>();
        Steps(Arrival);
        Assert.Contains("987", copies.Label_Amount!.text, StringComparison.Ordinal);
    }

    /// <summary>The message about a finished quest leads from the card to the season pass, where the player can look at another card.</summary>
    [Fact]
    public void A_card_is_still_open_after_another_one_was_shown_on_a_page_above()
    {
        CardDemos.Detail();
        Steps(Arrival);
        string? name = Name();
        SceneLobby.ShowShopUI();
        Steps(Arrival);
        SceneLobby.ShowCardInfoDetail(OutGameCardDatas.Own(2101), enumPrevUIType.reward);
        Steps(Arrival);
        Assert.NotEqual(name, Name());
        // The first step back leaves the second card and the next one leaves the shop, which
        // uncovers the first card.
        MainSystem.GUIMgr.OnBack(false);
        Steps(Arrival);
        MainSystem.GUIMgr.OnBack(false);
        Steps(Arrival);
        Assert.Equal(name, Name());

        // Reads the window on top. If that isn't a window about a card, the cast gives null, so a
        // shop that stayed open would not pass for the first card.
        static string? Name() =>
            (MainSystem.GUIMgr.GetLastWindow() as GUIWindow_Cardinfo_Detail)?.GetUI<CardInfo_Detail>()!.page!.nameLabel!.text;
    }

    [Fact]
    public void The_touch_that_closes_the_filters_opens_no_card()
    {
        CardDemos.BookFilters();
        Steps(Arrival);
        CardBookUI book = MainSystem.GUIMgr.GetUI<GUIWindow_CardBook>()!.GetUI<CardBookUI>()!;
        SceneObject card = book.m_ScrollView!.Head!.Target!;
        // The card lies beside the filters. This touch is used up by closing them, so no page
        // about the card may open.
        Finger.Tap(card);
        Steps(Arrival);
        Assert.Equal((false, false), (book.filterPopup!.Active, MainSystem.GUIMgr.IsShow<GUIWindow_CardInfo_Book>()));
        // The same touch on the same card now opens its page, which proves that the first one did
        // hit a card that reacts.
        Finger.Tap(card);
        Steps(Arrival);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_CardInfo_Book>());
    }

    /// <summary>The buttons for colours are filters, too, although they are always visible.</summary>
    [Fact]
    public void A_colour_can_be_chosen_while_the_other_filters_are_open()
    {
        CardDemos.BookFilters();
        Steps(Arrival);
        CardBookUI book = MainSystem.GUIMgr.GetUI<GUIWindow_CardBook>()!.GetUI<CardBookUI>()!;
        string all = book.Label_Count!.text;
        Tap("CardBookUI/colors/c1");
        Assert.True(book.filterPopup!.Active);
        // The label counts the listed cards, so a changed text shows that the colour was applied
        // and not only that the filters stayed open.
        Assert.NotEqual(all, book.Label_Count.text);
    }

    /// <summary>
    /// Boxes that are won contain only cards that fit one of the player's Heralds. At first the player has the right Herald, then he
    /// doesn't.
    /// </summary>
    [Fact]
    public void The_page_of_a_missing_card_tells_when_boxes_may_contain_it()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        MainSystem.GUIMgr.ShowUI<GUIWindow_CardInfo_Book>(static window =>
            window.GetUI<CardInfo_Book>()!.SetData(OutGameCardDatas.Make(2404, CardDataState.Unlock, 0, 1), enumPrevUIType.cardbook)
        );
        Steps(Arrival);
        CardInfo_Book page = MainSystem.GUIMgr.GetUI<GUIWindow_CardInfo_Book>()!.GetUI<CardInfo_Book>()!;
        Assert.Equal(StringTable.Get("TXT_ACQUIRE_CARD"), page.acqTXTLabel!.text);
        MainSystem.userData.GetCard(1401)!.state = (int)CardDataState.Lock;
        // The page isn't opened again after the Herald was locked, so RightLevel is called
        // directly to work out the text anew.
        page.RightLevel();
        Assert.Equal(StringTable.Get("TXT_ACQUIRE_CARD_LED"), page.acqTXTLabel.text);
    }

    [Fact]
    public void The_increase_of_the_next_level_is_formatted_like_the_value()
    {
        LobbyDemos.Lobby();
        CultureInfo own = StringTable.culture;
        // German writes a comma as the decimal sign, which reveals a number that was formatted
        // without StringTable.culture.
        StringTable.culture = CultureInfo.GetCultureInfo("de-DE");
        string figure = K.Utils.CardInfo.GetValueStr(
            digits: 1,
            lastOrigin: 0,
            origin: 2.7f,
            originConfig: false,
            lastEquip: 0,
            equip: 2.8f,
            equipConfig: false,
            isMainProduced: false,
            isSubProduced: false,
            ratio: 1,
            enumSlotStringFormat.with_value,
            "TXT_FACT_SECONDS",
            out _,
            out _
        );
        // Put back before the assertions, so that a failed one doesn't leave German numbers to
        // other code.
        StringTable.culture = own;
        // The value is 2.7 and the next level has 2.8. With one digit, the difference of 0.1
        // becomes "(+0,1)", with the same comma as in "2,7".
        Assert.Contains("2,7", figure, StringComparison.Ordinal);
        Assert.Contains("(+0,1)", figure, StringComparison.Ordinal);
    }

    /// <summary>
    /// The card's level is higher than the player's rank allows, as it can be after he has lost ranks. The window names the rank from which
    /// on the card can be upgraded.
    /// </summary>
    [Fact]
    public void A_card_shows_the_rank_from_which_on_it_can_be_upgraded()
    {
        CardDemos.Limited();
        Steps(Arrival);
        // The player's rank is part of the comparison because the text only makes sense while he
        // is below the named rank: he has 3 and needs 7.
        Assert.Equal(
            (3, "Higher from rank 7"),
            (
                MainSystem.userData.rankID,
                MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>()!.GetUI<CardInfo_Detail>()!.Label_Title_UpgradeNo!.text
            )
        );
        Assert.Empty(Complaints);
    }

    /// <summary>
    /// Opens the page about a Herald from the lobby, from a replay and from a ticket for costumes. Each costume is a card of its own, but
    /// only the Herald has a level.
    /// </summary>
    [Fact]
    public void The_page_of_a_Herald_shows_his_costume_and_his_level()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        UserData player = MainSystem.userData;
        int leader = player.GetSimpleDeckByDeckNo(player.CurrentDeckIndex)!.hrId;
        HRSkinProperty worn = DB.Instance.GetHRSkinPropertyList(leader)![0];
        // The three parts of the test use the levels 6, 3 and 5, so a page that kept the figures
        // of the one before would be noticed.
        player.GetCard(leader)!.level = 6;
        player.Parse_HeraldSkin(new Card { cardBaseId = leader, skinId = worn.SKIN_ID });
        Tap("herald");
        Assert.Equal((NameOf(worn), 6), Told());

        ReplayListPlayer other = Engine.New("other").Add<ReplayListPlayer>();
        HRSkinProperty his = DB.Instance.GetHRSkinPropertyList(1201)![0];
        // Here costume and level come from the other player's deck, which says level 3, and not
        // from the cards of the player himself.
        other.Show(
            new PlayerList.Player { deck = new CardDeck { hr = new(1201, 3) { skinId = his.SKIN_ID } } },
            GAME_TYPE.pvp,
            "win",
            null
        );
        other.OnShowHrInfo();
        Assert.Equal((NameOf(his), 3), Told());

        SceneLobby.ShowSelectTicket(0, 101, null);
        Steps(Arrival);
        CommonRewardItem costume = MainSystem.GUIMgr.GetUI<GUIWindow_PopupSelectRewardList>()!.Obj.All<CommonRewardItem>()[0];
        HRSkinProperty offered = DB.Instance.GetHRSkinProperty(costume.GetData()!.id)!;
        // The ticket offers only a costume. The level is looked up at the Herald to whom the
        // costume belongs, through CARD_BASE_ID.
        player.GetCard(offered.CARD_BASE_ID)!.level = 5;
        Finger.Tap(costume.Obj);
        Assert.Equal((NameOf(offered), 5), Told());

        // A costume is named after the card that replaces the Herald's own, so its name is found
        // through REPLACE_CARD_ID.
        static string NameOf(HRSkinProperty costume) => DB.Instance.FindCardProperty(costume.REPLACE_CARD_ID)!.GetCARD_NAME();

        static (string, int) Told()
        {
            Steps(Arrival);
            CardInfo_HR window = MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_HR>()!.GetUI<CardInfo_HR>()!;
            // The label holds a formatted text. The level is found by formatting 1 to 9 and taking
            // the first match; First throws if none fits.
            return (
                window.page!.nameLabel!.text,
                Enumerable.Range(1, 9).First(level => window.levelLabel!.text == K.Utils.CardInfo.GetHrLevelText(level))
            );
        }
    }

    [Fact]
    public void A_player_can_request_only_cards_that_can_still_be_upgraded()
    {
        TeamDemos.AskForWhich();
        Steps(Arrival);
        CardBookUI book = MainSystem.GUIMgr.GetUI<GUIWindow_CardBook>()!.GetUI<CardBookUI>()!;
        int first = Listed()[0];
        MainSystem.userData.GetCard(first)!.level = DB.Instance.GetMaxLevel(first);
        // Begin fills the list again. Without it, the card would still be listed from before its
        // level was raised.
        book.Begin(CardBookUIType.CardExchange);
        Assert.DoesNotContain(first, Listed());

        // Entries of the list without card data are left out by OfType, which also skips null.
        int[] Listed() =>
            [
                .. book.m_ScrollView!.mList.Select(static item => item.Target!.Get<OutGameCard>()!.outGameCardData)
                    .OfType<OutGameCardData>()
                    .Select(static card => card.OriginCardId),
            ];
    }

    [Fact]
    public void The_best_of_the_season_stays_marked_beyond_the_last_rank()
    {
        SeasonDemos.RoadEnd();
        Steps(Arrival * 3);
        // Single demands that exactly one step is marked as the best, although the score lies
        // beyond the last rank.
        Assert.Equal(
            "best 6,700",
            Assert.Single(Engine.FindAll<RankPointReward_Slot>(), static step => step.bestThumb!.Active).bestBarTextLbl!.text
        );
    }
}
