using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>What the player says in battle, and the boards, without a server.</summary>
internal static class EmoticonDemos
{
    /// <summary>Five at hand, three more of his own, one of them new; the others have a price or a way.</summary>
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

    /// <summary>This Herald plays on one of them only.</summary>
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
                        enumCardColor.RED,
                        [.. UserData.GetMapIDList_HR(tier, 0)],
                        [.. UserData.GetMapIDList_HR(tier, 1501)],
                        0,
                        null
                    );
            })
        );

    internal static void Own()
    {
        UserData player = MainSystem.userData;
        int[] known = [1, 2, 3, 4, 5, 6, 8, 11];
        player.SetEmoticon([.. known.Select(static id => new Emoticon { emoticonId = id, state = 1 })]);
        player.SetEquipedEmoticon([
            .. known
                .Take(5)
                .Select(
                    static (id, i) =>
                        new Emoticon
                        {
                            emoticonId = id,
                            index = i + 1,
                            state = 2,
                        }
                ),
        ]);
        foreach (int id in known)
            player.SetCacheEmoticonSeen(id, id != 11);
    }
}
