namespace RuneClash.Lobby;

/// <summary>Cards and the windows about them, without a server.</summary>
internal static class CardDemos
{
    /// <summary>All that a card can be to a player, in the sizes of the deck and of the book.</summary>
    [Demo]
    public static void States()
    {
        DemoPlayer.SignIn();
        DemoStage stage = new();
        stage.Put("sheet", 800, 710, 1560, 340);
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
                OutGameCardData data = new();
                data.SetData(cards[i].Card, cards[i].State, cards[i].Count, cards[i].Level);
                data.SetRequireChange(i == 6);
                SceneObject card = stage.Put("card_own", 100 + (140 * i), row == 0 ? 160 : 640);
                card.Transform.LocalScale = new(row == 0 ? 0.53f : 0.5f);
                OutGameCard view = card.Get<OutGameCard>()!;
                view.SetOutGameBaseData(cards[i].Screen, 4, 4, data);
                if (i == 1)
                    view.OnFrameSelect();
            }
    }
}
