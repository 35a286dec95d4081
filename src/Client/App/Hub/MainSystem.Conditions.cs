/*
 * Answers yes or no to what tutorial scripts ask about the current scene, the window in front,
 * existing windows and the player's data. `BindConditions` hands four handlers to the hooks of
 * `GameMain.Trigger_`; each reads the question from the `btData` of its node and looks up the
 * state at that moment, so no answer is kept between calls. Windows are recognised by the name of
 * their class, and a question that no case covers is answered with false.
 */
using K.Logic.BT;

namespace RuneClash.App;

// Answers what the scripts of tutorials ask about scenes, windows and the player.
public sealed partial class MainSystem
{
    /// <summary>For triggers that only need a certain window in front: the class of that window.</summary>
    private static readonly Dictionary<BT_TriggerUITypes, string> WindowOfTrigger = new()
    {
        [BT_TriggerUITypes.UI_Main] = "GUIWindow_MainUI",
        [BT_TriggerUITypes.UI_Deck] = "GUIWindow_DeckEditor",
        [BT_TriggerUITypes.UI_CardBook] = "GUIWindow_CardBook",
        [BT_TriggerUITypes.UI_HREdit] = "GUIWindow_HrEditor",
        [BT_TriggerUITypes.UI_HRInfo] = "GUIWindow_Cardinfo_HR",
        [BT_TriggerUITypes.UI_Shop] = "GUIWindow_Shop",
        [BT_TriggerUITypes.UI_Team] = "GUIWindow_Team",
        [BT_TriggerUITypes.UI_LumenPass] = "GUIWindow_LumenPass",
        [BT_TriggerUITypes.UI_Arena] = "GUIWindow_OutgameModeSystem",
        [BT_TriggerUITypes.UI_CardInfo_Detail] = "GUIWindow_Cardinfo_Detail",
        [BT_TriggerUITypes.Popup_DeckSelector] = "GUIWindow_PopupDeckSelector",
        [BT_TriggerUITypes.Popup_RankRewardInfomation] = "GUIWindow_PopupRankRewardInformation",
        [BT_TriggerUITypes.Popup_OkCancel] = "GUIWindow_PopupOkCancel",
        [BT_TriggerUITypes.Popup_SubMenu] = "GUIWindow_MainUIPopupMenu",
        [BT_TriggerUITypes.Popup_CharPreviewSimulator] = "GUIWindow_CharPreviewSimulatorPopup",
        [BT_TriggerUITypes.Popup_TierInfo] = "GUIWindow_PopupRankPointReward",
    };

    /// <summary>
    /// The order matters, because `IsPage` compares the position in this array with
    /// `CurrentDeckIndex`: the third tab stands at 2, so it matches while deck index 2 is open.
    /// </summary>
    private static readonly BT_TriggerUITypes[] DeckTabs =
    [
        BT_TriggerUITypes.UI_Deck_DeckSlot_1stTab,
        BT_TriggerUITypes.UI_Deck_DeckSlot_2ndTab,
        BT_TriggerUITypes.UI_Deck_DeckSlot_3rdTab,
        BT_TriggerUITypes.UI_Deck_DeckSlot_4thTab,
        BT_TriggerUITypes.UI_Deck_DeckSlot_5thTab,
    ];

    /// <summary>
    /// Tells a running lesson that the player has touched the main screen. A layout could bind this to a touch control, but none does at
    /// present.
    /// </summary>
    [TrellisEventHandler]
    public void BT_TriggerUI_MainTouch() => Lessons.Tell(BT_TriggerUITypes.Main_Touch);

    /// <summary>
    /// Assigns the handlers instead of adding them, so a repeated call still leaves one handler for
    /// each hook.
    /// </summary>
    private static void BindConditions()
    {
        GameMain.Trigger_.SceneEvent_.onEnterScene = BT_TriggerScene;
        GameMain.Trigger_.UiEvent_.onEnterUI = BT_TriggerUI;
        GameMain.Trigger_.UiEvent_.onCheckUI = BT_CheckUI;
        GameMain.Trigger_.UiEvent_.onCheckData = BT_CheckData;
    }

    /// <summary>
    /// As long as `SceneBase_` is not set, it searches the scenes that the engine finds, and one of
    /// the wanted kind is enough.
    /// </summary>
    private static bool BT_TriggerScene(BT_TriggerScene node) =>
        SceneBase_ is { } root
            ? IsScene(root, node.btData.scene)
            : Engine.FindAll<SceneBase>().Exists(scene => IsScene(scene, node.btData.scene));

    private static bool IsScene(SceneBase root, BT_TriggerSceneTypes wanted) =>
        wanted switch
        {
            BT_TriggerSceneTypes.Lobby => root is SceneLobby,
            BT_TriggerSceneTypes.Game => root is SceneGame,
            _ => false,
        };

    /// <summary>
    /// A type listed in `WindowOfTrigger` is decided by the window's class alone and never reaches
    /// `IsPage`. A type that depends on a page or tab must therefore stay out of that table.
    /// `GUIMgr` is asked only once there is a scene.
    /// </summary>
    private static bool BT_TriggerUI(BT_TriggerUI node) =>
        SceneBase_ != null
        && GUIMgr.GetLastWindowWithoutPopupTutorial() is { } top
        && (WindowOfTrigger.TryGetValue(node.btData.type, out string? name) ? IsOfClass(top, name) : IsPage(top, node.btData.type));

    /// <summary>Whether the window shows the wanted page. For windows with several pages.</summary>
    private static bool IsPage(GUIWindow top, BT_TriggerUITypes wanted) =>
        wanted switch
        {
            BT_TriggerUITypes.UI_Team_Shop => top.GetUI<GUITeam>()?.Page == UITeamMainStatus.Shop,
            BT_TriggerUITypes.UI_Team_CardExchange => top.GetUI<GUITeam>()?.Page == UITeamMainStatus.CardExchange,
            BT_TriggerUITypes.UI_CardBook_CardExchange => top.GetUI<CardBookUI>() is { UIType: CardBookUIType.CardExchange },
            _ => Array.IndexOf(DeckTabs, wanted) is >= 0 and int tab && top.GetUI<DeckEditorUI>()?.CurrentDeckIndex == tab,
        };

    /// <summary>
    /// Unlike `BT_TriggerUI`, this doesn't need the window to be in front.
    /// </summary>
    private static bool BT_CheckUI(BT_CheckUI node)
    {
        string? name = node.btData.ui switch
        {
            BT_CheckUITypes.MainUI => "GUIWindow_MainUI",
            BT_CheckUITypes.DeckEditUI => "GUIWindow_DeckEditor",
            BT_CheckUITypes.HREditUI => "GUIWindow_HrEditor",
            _ => null,
        };
        // `Find` takes the first match, so if several windows have this class, only the state of
        // that one counts.
        if (SceneBase_ == null || name == null || GUIMgr.Obj.All<GUIWindow>(true).Find(window => IsOfClass(window, name)) is not { } found)
            return false;
        // `Started` is content that the window exists, while `Active` also needs its object to be
        // switched on.
        return node.btData.action switch
        {
            BT_CheckActionTypes.Started => true,
            BT_CheckActionTypes.Active => found.Obj.Active,
            _ => false,
        };
    }

    /// <summary>
    /// The list patterns check the number of values before they are used: for `Is_Card_Level`, [7,
    /// 3] asks whether card 7 has at least level 3, [7] alone gives false, and further values are
    /// ignored. `Is_Deck_Changed` needs no values.
    /// </summary>
    private static bool BT_CheckData(BT_CheckData node) =>
        SceneBase_ != null
        && (node.btData.type, node.btData.values) switch
        {
            (BT_CheckDataTypes.Have_Card_ID, [int card, ..]) => userData.IsHaveCard(card),
            (BT_CheckDataTypes.Have_HR_Level, [int level, ..]) => userData.allHrCards.Exists(herald => herald.level >= level),
            (BT_CheckDataTypes.Is_Card_Level, [int card, int level, ..]) => IsCardOfLevel(card, level),
            (BT_CheckDataTypes.Is_Clear_Tutorial, [int tutorial, ..]) => userData.IsCleardTutorial(tutorial),
            (BT_CheckDataTypes.Is_Deck_Changed, _) => userData.HasChangedDeck || IsShownDeckChanged,
            _ => false,
        };

    /// <summary>The player may have changed the deck in the editor, and not saved it yet.</summary>
    private static bool IsShownDeckChanged =>
        GUIMgr.GetUI<GUIWindow_DeckEditor>()?.GetUI<DeckEditorUI>()?.CurDeckData is { } shown && UserData.IsChanged(shown);

    /// <summary>
    /// For a card the player doesn't own, the level is null, and comparing null gives false, even
    /// for level 0.
    /// </summary>
    private static bool IsCardOfLevel(int card, int level) => userData.allCards.Find(own => own.cardBaseId == card)?.level >= level;

    /// <summary>Whether the window is of that class or of one derived from it.</summary>
    private static bool IsOfClass(GUIWindow window, string name)
    {
        // Climbs from the window's own class to its base classes and compares names without
        // namespace. Renaming a window class therefore needs the same change in the strings above,
        // or its conditions silently become false.
        for (Type? at = window.GetType(); at != null; at = at.BaseType)
            if (at.Name == name)
                return true;
        return false;
    }
}
