namespace RuneClash.Lobby;

/// <summary>Cards and the windows about them, without a server.</summary>
internal static class CardDemos
{
    /// <summary>All that a card can be to a player, in the sizes of the deck and of the book.</summary>
    [Demo]
    public static void States()
    {
        DemoPlayer.SignIn();
        StringTable.Initialize();
        DemoStage stage = new();
        stage.Put("sheet", 800, 710, 1560, 340).Get<UISprite>()!.depth = -9;
        (enumPrevUIType Screen, int Card, CardDataState State, int Count, int Level)[] cards =
        [
            (enumPrevUIType.deckedit, 2101, CardDataState.Own, 1, 1), (enumPrevUIType.deckedit, 2106, CardDataState.Own, 24, 3), (enumPrevUIType.deckedit, 2204, CardDataState.Own, 3, 3),
            (enumPrevUIType.deckedit, 2301, CardDataState.Own, 20, 9), (enumPrevUIType.deckedit, 2405, CardDataState.Own, 2, 1), (enumPrevUIType.deckedit, 2501, CardDataState.Own, 5, 10),
            (enumPrevUIType.deckselector, 2402, CardDataState.Own, 5, 2), (enumPrevUIType.cardbook, 2404, CardDataState.Own, 5, 2), (enumPrevUIType.cardbook, 2302, CardDataState.Unlock, 0, 1),
            (enumPrevUIType.cardbook, 2105, CardDataState.Lock, 0, 1), (enumPrevUIType.deckedit, 1101, CardDataState.Own, 1, 3),
        ];
        MainSystem.userData.cacheCardSeen = cards.Take(4).ToDictionary(static card => card.Card, static card => card.Card != 2106);
        for (int row = 0; row < 2; row++)
            for (int i = 0; i < cards.Length; i++)
            {
                OutGameCardData data = OutGameCardDatas.Make(cards[i].Card, cards[i].State, cards[i].Count, cards[i].Level);
                data.SetRequireChange(i == 6);
                SceneObject card = stage.Put("card_own", 100 + (140 * i), row == 0 ? 160 : 640);
                card.Transform.LocalScale = new(row == 0 ? 0.53f : 0.5f);
                OutGameCard view = card.Get<OutGameCard>()!;
                view.SetOutGameBaseData(cards[i].Screen, 4, 4, data);
                if (i == 1)
                    view.OnFrameSelect();
            }
    }

    /// <summary>The player's decks, with some of all cards.</summary>
    [Demo]
    public static void Decks() => LobbyDemos.Enter(static _ =>
    {
        Collect();
        SceneLobby.ShowDeckEditorUI();
    });

    [Demo]
    public static void Suggestion() => LobbyDemos.Enter(static _ => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupDeckSlotSuggest>(static window =>
        window.GetUI<PopupDeckSlotSuggest>()!.Begin([2101, 2302, 2505], static () => { })));

    [Demo]
    public static void OtherHerald() => LobbyDemos.Enter(static _ => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupDeckSelector>(static window =>
        window.GetUI<PopupDeckSelector>()!.Begin(MainSystem.userData.decks![0], 1101, 1501, 1501, static () => { })));

    /// <summary>Most cards, at many levels; three are new.</summary>
    internal static void Collect()
    {
        UserData player = MainSystem.userData;
        int i = 0;
        foreach (K.HTTP.Card card in player.cards!)
        {
            i++;
            if (i % 9 != 0 || card.state == (int)CardDataState.Own)
                (card.state, card.level, card.count) = ((int)CardDataState.Own, 1 + (i % 4), i * 7 % 23);
            player.SetOwnCardSeen(card.cardBaseId, i % 13 != 0, true);
        }
    }
}
