/*
 * Tests the emoticon editor together with a server: an emoticon is added to the player's
 * collection, put into his deck and stored, either on leaving the editor or when a battle begins.
 * Both tests open the editor from the lobby and exchange the third emoticon of the deck for Tower.
 * The time until an answer is not fixed, so they wait with Until for a visible result before they
 * take the next step that depends on it.
 */
using Gantry;
using K.HTTP;
using K.Shop;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>Emoticons for battles: buying, selecting and storing them.</summary>
public sealed class EmoticonEditorTests : ServerTest
{
    /// <summary>
    /// The same emoticon has two numbers: this one in the collection and the deck, the other one as
    /// a product in the shop.
    /// </summary>
    private const int Tower = 7;
    private const int TowerInShop = 2100802;

    private static GUIEmoticonUI Editor => MainSystem.GUIMgr.GetUI<GUIWindow_EmoticonUI>()!.GetUI<GUIEmoticonUI>()!;

    /// <summary>
    /// Hidden slots and slots without data are left out, so index 0 is the first slot that really
    /// shows an emoticon.
    /// </summary>
    private static OutGameEmoticonSlot[] Listed =>
        [
            .. Editor
                .m_ScrollView!.mList.Select(static item => item.Target!.Get<OutGameEmoticonSlot>()!)
                .Where(static slot => slot.Obj.Active && slot.Data != null),
        ];

    [Fact]
    public void A_new_emoticon_can_replace_another_and_is_stored()
    {
        Begin();
        GoToLobby();
        (Player.attendance, Player.eventAttendance) = (null, null);
        PutNewsAway();
        int[] before = Equipped();
        SceneLobby.ShowEmoticonUI();
        Steps(30);
        OutGameEmoticonSlot tower = Listed.Single(static slot => slot.Data!.EmoticonId == Tower);
        // emoticons that the player doesn't own can't be selected
        Carry(tower.Obj, Editor.m_DeckSlots[2].Obj);
        // A refused drag may not count as a change of the deck.
        Assert.False(Editor.CheckModifyEmoticons());
        // The drag has scrolled the list. Wait until it is back.
        Steps(60);
        Finger.Tap(tower.Obj);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupShopProductDetail>());
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupShopProductDetail>()!.onBack();

        ShopManager.Instance.StartPurchase(ShopManager.Instance.GetShopData(TowerInShop));
        Until(static () => Player.GetAllEmoticon().Exists(static own => own is { emoticonId: Tower, state: 1 }));
        // The purchase brings up another window above the editor, which has to be closed before
        // the editor can be used again.
        Until(static () => MainSystem.GUIMgr.GetLastWindow() is not GUIWindow_EmoticonUI);
        MainSystem.GUIMgr.GetLastWindow()!.onBack();
        Until(static () => MainSystem.GUIMgr.GetLastWindow() is GUIWindow_EmoticonUI);
        Until(static () => Listed[0].Data!.EmoticonId == Tower);
        Steps(30);
        Carry(Listed[0].Obj, Editor.m_DeckSlots[2].Obj);
        // The two emoticons swap places: the one from the deck now stands where Tower stood in the
        // list.
        Assert.Equal(before[2], Listed[0].Data!.EmoticonId);
        Assert.True(Editor.CheckModifyEmoticons());
        Editor.OnExit();
        Until(static () => !MainSystem.GUIMgr.IsShow<GUIWindow_EmoticonUI>());
        Assert.Equal([before[0], before[1], Tower, before[3], before[4]], Equipped());
        // the server also refuses emoticons that the player doesn't own
        bool isRefused = false;
        MainSystem.HttpClient!.send<EmoticonChangeResponse>(
            new EmoticonChangeRequest([1, 2, 3, 4, Tower + 1]),
            callback: null,
            _ => isRefused = true,
            canCancelWhenFail: true,
            showIndicator: true
        );
        // A refusal can show up as a failed request or as one of two message windows, so whichever
        // comes first ends the wait.
        Until(() => isRefused || MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>() || MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Assert.Equal([before[0], before[1], Tower, before[3], before[4]], Equipped());
    }

    /// <summary>Before the battle, the player tries to leave the editor while the server can't be reached.</summary>
    [Fact]
    public void The_selected_emoticons_are_stored_when_a_battle_begins()
    {
        Begin();
        GoToLobby();
        // Changes the stored player directly. In SQLite, [#] appends to the end of the array, and
        // json() makes the value an object. Without json(), it would be stored as a string.
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.emoticons[#]', "
                + $"json('{{\"emoticonId\":{Tower},\"state\":1}}'))"
        );
        BackToLobby();
        SceneLobby.ShowEmoticonUI();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_EmoticonUI>());
        Steps(30);
        Assert.True(Editor.SelectEmoticon(Listed.Single(static slot => slot.Data!.EmoticonId == Tower)));
        Editor.SetSwitchTarget(Editor.m_DeckSlots[2]);

        // he gets another emoticon in a page above, for example in the season pass
        SceneLobby.ShowReplayUI();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_Replay>);
        Player.GetAllEmoticon().Find(static own => own.emoticonId == Tower + 1)!.state = (int)EmoticonDataState.Own;
        MainSystem.GUIMgr.CloseUI<GUIWindow_Replay>();
        // Waits until the list has taken up the other emoticon. The selection made above is not
        // stored yet and must survive this refresh, which the last check of the test depends on.
        Until(static () => Listed.Any(static slot => slot.Data is { EmoticonId: Tower + 1, IsOwned: true }));

        string server = MainSystem.Manifest_.web_svr.url;
        // With this address the request fails, and the game asks the player what to do. The former
        // address must be back before the battle begins, because the selection is to be stored
        // then.
        MainSystem.Manifest_.web_svr.url = "http://127.0.0.1:1/";
        Editor.OnExit();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickCancel());
        Steps(30);
        // Cancelling keeps the player in the editor, with his selection still pending.
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_EmoticonUI>());
        MainSystem.Manifest_.web_svr.url = server;

        MainSystem.trainingAI.PlayTraining(1, 1201, K.Logic.enumDifficulty.BEGINNER);
        Until(static () => Equipped()[2] == Tower);
    }

    private static int[] Equipped() => [.. Player.GetEquipedEmoticons().Select(static own => own.emoticonId)];
}
