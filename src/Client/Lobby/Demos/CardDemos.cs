/*
 * Shows the screens for cards, decks and Heralds, each demo with one fixed situation. All demos
 * except States go through LobbyDemos.Enter: its callback first puts the player's data in
 * MainSystem.userData into the wanted state, then opens a window and drives it by calling the
 * methods behind its buttons. States signs in by itself and lays cards out on a bare DemoStage.
 * ShowDetail, ShowForeign and Collect hold the preparation that several demos share. They write
 * straight to the player's data and put nothing back, so a window has to be opened after the
 * change it should show.
 */
namespace RuneClash.Lobby;

/// <summary>Demos of cards, decks and Heralds.</summary>
internal static class CardDemos
{
    /// <summary>Cards in different states, in two sizes.</summary>
    [Demo]
    public static void States()
    {
        // This demo doesn't enter the lobby, so it has to sign the player in itself before it
        // reads or changes the user data below.
        DemoPlayer.SignIn();
        StringTable.Initialize();
        DemoStage stage = new();
        // The low depth keeps the sheet behind sprites that have a higher depth, so that it serves
        // as the background of the cards.
        stage.Put("sheet", 800, 710, 1560, 340).Get<UISprite>()!.depth = -9;
        (enumPrevUIType Screen, int Card, CardDataState State, int Count, int Level)[] cards =
        [
            (enumPrevUIType.deckedit, 2101, CardDataState.Own, 1, 1),
            (enumPrevUIType.deckedit, 2106, CardDataState.Own, 24, 3),
            (enumPrevUIType.deckedit, 2204, CardDataState.Own, 3, 3),
            (enumPrevUIType.deckedit, 2301, CardDataState.Own, 20, 9),
            (enumPrevUIType.deckedit, 2405, CardDataState.Own, 2, 1),
            (enumPrevUIType.deckedit, 2501, CardDataState.Own, 5, 10),
            (enumPrevUIType.deckselector, 2402, CardDataState.Own, 5, 2),
            (enumPrevUIType.cardbook, 2404, CardDataState.Own, 5, 2),
            (enumPrevUIType.cardbook, 2302, CardDataState.Unlock, 0, 1),
            (enumPrevUIType.cardbook, 2105, CardDataState.Lock, 0, 1),
            (enumPrevUIType.deckedit, 1101, CardDataState.Own, 1, 3),
        ];
        // Only the first four cards get an entry here, and 2106 is the one marked as not seen.
        // ToDictionary throws on a repeated key, so the ids of the first four rows must differ.
        MainSystem.userData.cacheCardSeen = cards.Take(4).ToDictionary(static card => card.Card, static card => card.Card != 2106);
        // Both rows show the same list, with the upper one at scale 0.53 and the lower one at 0.5.
        // Columns are 140 apart: the first card is at x = 100 and the eleventh at 100 + 140 * 10 =
        // 1500, so a longer list soon needs a narrower step.
        for (int row = 0; row < 2; row++)
        for (int i = 0; i < cards.Length; i++)
        {
            OutGameCardData data = OutGameCardDatas.Make(cards[i].Card, cards[i].State, cards[i].Count, cards[i].Level);
            // Index 6 is card 2402, the only row for the deck selector, so the mark for a required
            // change shows up on that card alone. The indexes here and below depend on the order
            // of the list.
            data.SetRequireChange(i == 6);
            SceneObject card = stage.Put("card_own", 100 + (140 * i), row == 0 ? 160 : 640);
            card.Transform.LocalScale = new(row == 0 ? 0.53f : 0.5f);
            OutGameCard view = card.Get<OutGameCard>()!;
            view.SetOutGameBaseData(cards[i].Screen, 4, 4, data);
            // Index 1 is card 2106, which is also the unseen one, so the selection frame and the
            // unseen state appear together.
            if (i == 1)
                view.OnFrameSelect();
        }
    }

    /// <summary>The deck editor of a player who has most cards.</summary>
    [Demo]
    public static void Decks() =>
        LobbyDemos.Enter(static _ =>
        {
            // The cards have to change before the editor opens, because it should start with the
            // larger collection.
            Collect();
            SceneLobby.ShowDeckEditorUI();
        });

    /// <summary>
    /// The window that suggests a place in the deck, opened with three cards at once. The callback
    /// does nothing, so the demo ends with the window.
    /// </summary>
    [Demo]
    public static void Suggestion() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupDeckSlotSuggest>(static window =>
                window
                    .GetUI<PopupDeckSlotSuggest>()!
                    .Begin([.. ((int[])[2101, 2302, 2505]).Select(OutGameCardDatas.Own)], enumPrevUIType.deckedit, static () => { })
            )
        );

    /// <summary>
    /// The first page of the window that asks before a deck gets another Herald: the first deck
    /// would go from skin 1101 to Herald 1501 in his base skin. OtherBoard goes on to the second
    /// page.
    /// </summary>
    [Demo]
    public static void OtherHerald() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupDeckSelector>(static window =>
                window
                    .GetUI<PopupDeckSelector>()!
                    .Begin(MainSystem.userData.decks![0], skinId: 1101, newHerald: 1501, newSkin: 1501, static () => { })
            )
        );

    /// <summary>The second page of the window that asks before a deck gets another Herald. The player chooses a board there.</summary>
    [Demo]
    public static void OtherBoard() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupDeckSelector>(static window =>
            {
                K.HTTP.SimpleDeck deck = MainSystem.userData.decks![0]!;
                // Begin sets the window up before ShowMaps turns to the page with the boards. Both
                // calls need the same deck and the same new Herald, 1401, or the pages would speak
                // of different changes.
                window.GetUI<PopupDeckSelector>()!.Begin(deck, skinId: deck.hrId, newHerald: 1401, newSkin: 1401, static () => { });
                window.GetUI<PopupDeckSelector>()!.ShowMaps(deck, 1401);
            })
        );

    /// <summary>
    /// The card book with the same collection as in Decks, so that it holds cards of different
    /// levels and some unseen ones.
    /// </summary>
    [Demo]
    public static void Book() =>
        LobbyDemos.Enter(static _ =>
        {
            Collect();
            SceneLobby.ShowCardBookUI();
        });

    /// <summary>
    /// The card book with its filter window open. It skips Collect, so the cards stay as they were
    /// when the lobby was entered.
    /// </summary>
    [Demo]
    public static void BookFilters() =>
        LobbyDemos.Enter(static _ =>
        {
            MainSystem.GUIMgr.ShowUI<GUIWindow_CardBook>(static window =>
            {
                // The book must have begun before the filter window is opened on top of it.
                window.GetUI<CardBookUI>()!.Begin(CardBookUIType.Book);
                window.GetUI<CardBookUI>()!.OnFilterPopup();
            });
        });

    /// <summary>A card that the player lacks, opened from the card book.</summary>
    [Demo]
    public static void BookCard() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_CardInfo_Book>(static window =>
                window.GetUI<CardInfo_Book>()!.SetData(OutGameCardDatas.Make(2404, CardDataState.Lock, 0, 1), enumPrevUIType.cardbook)
            )
        );

    /// <summary>The details of a card whose unit later turns into another one. The demo also opens the values of the new unit.</summary>
    [Demo]
    public static void Brought() =>
        ShowDetail(
            0,
            3,
            static window => window.page!.grid!.Obj.All<StatusSlot>().Last(static slot => slot.popupBtn is { Active: true }).OnSlotClick(),
            2503
        );

    /// <summary>A card that can be upgraded.</summary>
    [Demo]
    public static void Detail() => ShowDetail(24, 3);

    /// <summary>What the next level of a card changes.</summary>
    [Demo]
    public static void Trial() => ShowDetail(24, 3, static window => window.OnTryUpgrade());

    /// <summary>
    /// The counterpart of Detail: 3 copies at level 2 instead of 24 at level 3, so the window shows
    /// a card that is short of copies.
    /// </summary>
    [Demo]
    public static void FewCopies() => ShowDetail(3, 2);

    /// <summary>The player's rank is too low for another upgrade.</summary>
    [Demo]
    public static void Limited() => ShowDetail(3, 8);

    /// <summary>A card that the player doesn't own.</summary>
    [Demo]
    public static void NotOwned() => ShowForeign(2404);

    /// <summary>
    /// The same path as NotOwned, but with the id of a Herald, so it shows how the simple card
    /// window treats a Herald whom the player lacks.
    /// </summary>
    [Demo]
    public static void HeraldNotOwned() => ShowForeign(1501);

    /// <summary>
    /// The upgrade window of Herald 1301. The id is passed twice because his base skin has the same
    /// number as his card.
    /// </summary>
    [Demo]
    public static void Herald() => LobbyDemos.Enter(static _ => SceneLobby.ShowHRUpgradeInfoUI(1301, 1301, enumPrevUIType.hreditor));

    /// <summary>A new Herald introduces himself and his deck.</summary>
    [Demo]
    public static void NewHerald() => LobbyDemos.Enter(static _ => PopupTutorialHRInfo.Welcome(1401, null));

    [Demo]
    public static void HeraldSkill() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_Cardinfo_HR>(static window =>
            {
                // Skin 1103 belongs to Herald 1101. It is set before its effect is initialized,
                // and both are done before SetData, so the window gets the finished data.
                OutGameCardData herald = OutGameCardDatas.Of(1101);
                herald.SetSkinId(1103);
                herald.Init_SkinEffect();
                CardInfo_HR shown = window.GetUI<CardInfo_HR>()!;
                shown.SetData(herald, enumPrevUIType.hreditor);
                shown.SetShopData(null);
                // Turns the window over only after the card and shop data are in place. With null
                // as shop data, the window has no offer to show.
                shown.OnTurn();
            })
        );

    /// <summary>The player has three of the five Heralds.</summary>
    [Demo]
    public static void Heralds() =>
        LobbyDemos.Enter(static _ =>
        {
            // Locking keeps the entries in the card list and changes only their state, unlike
            // ShowForeign, which removes the entry. GetCard must find both Heralds, or the
            // assignment fails.
            foreach (int herald in (int[])[1301, 1501])
                MainSystem.userData.GetCard(herald)!.state = (int)CardDataState.Lock;
            MainSystem.GUIMgr.ShowUI<GUIWindow_DeckEditor>(static window => window.GetUI<DeckEditorUI>()!.HrPage());
        });

    /// <summary>A player who has no rank points yet starts practice from the deck editor.</summary>
    [Demo]
    public static void FirstPractice() =>
        LobbyDemos.Enter(static _ =>
        {
            // Sign-in gives the player 234 points as his highest score, so it has to be set to 0
            // before the click on practice.
            MainSystem.userData.PvpInfo!.topPoint = 0;
            MainSystem.GUIMgr.ShowUI<GUIWindow_DeckEditor>(static window => window.GetUI<DeckEditorUI>()!.OnClick_Training());
        });

    /// <summary>A skin that the player doesn't own.</summary>
    [Demo]
    public static void Costume() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_HrEditor>(static window =>
            {
                HrEditorUI shown = window.GetUI<HrEditorUI>()!;
                // OnInit ties the editor to the first deck before a skin is selected in it. The
                // callback ignores its argument, so nothing is done with the choice.
                shown.OnInit(MainSystem.userData.decks![0], static _ => { });
                shown.OnSelectSkin(1103);
            })
        );

    /// <summary>The board of a deck.</summary>
    [Demo]
    public static void Board() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMapUI>(static window => window.GetUI<PopupMapUI>()!.OnInit(enumCardColor.BLUE))
        );

    /// <summary>
    /// Opens the simple window of a card after taking the card away from the player.
    /// </summary>
    private static void ShowForeign(int id) =>
        LobbyDemos.Enter(_ =>
        {
            // Builds a new list without the card. An id that isn't in the list leaves the same
            // cards as before. The window below still works, because it takes the card from the DB
            // table and not from the player.
            MainSystem.userData.cards = [.. MainSystem.userData.cards!.Where(card => card.cardBaseId != id)];
            SceneLobby.ShowCardInfoSimple(DB.Instance.FindCardProperty(id));
        });

    /// <summary>
    /// Opens the details of a card that the player owns with the given number of copies and level.
    /// The optional action runs last, when the window has its data, so a demo can press buttons
    /// there. Card 2404 is used unless a demo names another, as Brought does with 2503.
    /// </summary>
    private static void ShowDetail(int count, int level, Action<CardInfo_Detail>? then = null, int card = 2404) =>
        LobbyDemos.Enter(_ =>
        {
            // GetCard must find an entry for the card, because its fields are overwritten in
            // place. This comes before OutGameCardDatas.Own is called, so the window is filled
            // after the change.
            K.HTTP.Card own = MainSystem.userData.GetCard(card)!;
            (own.state, own.count, own.level) = ((int)CardDataState.Own, count, level);
            MainSystem.GUIMgr.ShowUI<GUIWindow_Cardinfo_Detail>(window =>
            {
                CardInfo_Detail shown = window.GetUI<CardInfo_Detail>()!;
                shown.SetData(OutGameCardDatas.Own(card), enumPrevUIType.deckedit);
                then?.Invoke(shown);
            });
        });

    /// <summary>Gives the player most cards, at the levels 1 to 4. Some of them are new.</summary>
    internal static void Collect()
    {
        UserData player = MainSystem.userData;
        int i = 0;
        foreach (K.HTTP.Card card in player.cards!)
        {
            // Counting starts at 1, so the first card gets level 2 and 7 copies. The fourth gets
            // level 1 and 28 % 23 = 5 copies.
            i++;
            // Each ninth card keeps its state unless the player owns it already, which leaves gaps
            // in the collection. The position in the list decides this, not the id.
            if (i % 9 != 0 || card.state == (int)CardDataState.Own)
            {
                card.state = (int)CardDataState.Own;
                card.level = 1 + (i % 4);
                card.count = i * 7 % 23;
            }
            // Runs for skipped cards too. Each thirteenth card is marked as not seen: card 13 is
            // owned at level 2 with 91 % 23 = 22 copies and counts as new.
            player.SetOwnCardSeen(card.cardBaseId, i % 13 != 0, true);
        }
    }
}
