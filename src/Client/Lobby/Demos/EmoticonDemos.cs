using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Demos of the windows for emoticons and boards.</summary>
internal static class EmoticonDemos
{
    /// <summary>
    /// The player has equipped five emoticons and owns three more, of which one is new. For each emoticon that he doesn't own, the window
    /// tells the price or another way to get it.
    /// </summary>
    [Demo]
    public static void Editor() =>
        ShopDemos.Enter(static () =>
        {
            Own();
            SceneLobby.ShowEmoticonUI();
        });

    [Demo]
    public static void Boards() =>
        LobbyDemos.Enter(static _ =>
            PopupMapEditorUI.Open(new SimpleDeck { hrId = 1501, mapColor = enumCardColor.GREEN }, MainSystem.userData.tierID, 0, null)
        );

    /// <summary>The Herald can use only one of the boards.</summary>
    [Demo]
    public static void OneBoard() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMapEditorUI>(static window =>
            {
                int tier = MainSystem.userData.tierID;
                window
                    .GetUI<PopupMapEditorUI>()!
                    .OnInit(
                        new SimpleDeck { hrId = 1501, mapColor = enumCardColor.GREEN },
                        curMapColor: enumCardColor.RED,
                        mapIdArray: [.. UserData.GetMapIDList_HR(tier, hrID: 0)],
                        useableMapIdArray: [.. UserData.GetMapIDList_HR(tier, hrID: 1501)],
                        curRank: 0,
                        closeAction: null
                    );
            })
        );

    internal static void Own()
    {
        UserData player = MainSystem.userData;
        int[] known = [1, 2, 3, 4, 5, 6, 8, 11];
        player.SetEmoticon([.. known.Select(static id => new Emoticon { emoticonId = id, state = (int)EmoticonDataState.Own })]);
        player.SetEquipedEmoticon([
            .. known
                .Take(5)
                .Select(
                    static (id, i) =>
                        new Emoticon
                        {
                            emoticonId = id,
                            index = i + 1,
                            state = (int)EmoticonDataState.Equiped,
                        }
                ),
        ]);
        foreach (int id in known)
            player.SetCacheEmoticonSeen(id, id != 11);
    }
}
