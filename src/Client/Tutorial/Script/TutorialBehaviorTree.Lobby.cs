using K.HTTP;
using K.Logic.BT;
using RuneClash.Lobby;

namespace RuneClash.Tutorial;

// Nodes of a script that open or close windows, fill them, or give names to their parts.
public sealed partial class TutorialBehaviorTree
{
    private static T? View<T, TWindow>()
        where T : GUIWindowBase
        where TWindow : GUIWindow => MainSystem.GUIMgr.GetUI<TWindow>() is { } window && window.IsVisible() ? window.GetUI<T>() : null;

    private static void on_BT_ActionUI(BT_ActionUI node)
    {
        node.EndBTProcess();
        bool isInLobby = MainUI.Shown != null;
        switch (node.btData.action)
        {
            case BT_ActionUITypes.Open_DeckUI when isInLobby:
            case BT_ActionUITypes.OpenTarget_DeckUI when View<DeckEditorUI, GUIWindow_DeckEditor>() == null:
                SceneLobby.ShowDeckEditorUI();
                break;
            case BT_ActionUITypes.Open_ShopUI when isInLobby:
                SceneLobby.ShowShopUI();
                break;
            case BT_ActionUITypes.OpenTarget_HREditUI when View<HrEditorUI, GUIWindow_HrEditor>() == null:
                MainSystem.GUIMgr.ShowUI<GUIWindow_DeckEditor>(static window => window.GetUI<DeckEditorUI>()?.HrPage());
                break;
            case BT_ActionUITypes.Open_HREditUI:
                View<DeckEditorUI, GUIWindow_DeckEditor>()?.HrPage();
                break;
            case BT_ActionUITypes.Open_HRInfoUI:
                View<HrEditorUI, GUIWindow_HrEditor>()?.MoveUpgradeInfo();
                break;
            case BT_ActionUITypes.Back:
                MainSystem.GUIMgr.GetLastWindowWithoutPopupTutorial()?.onBack();
                break;
            case BT_ActionUITypes.Battle:
                MainUI.Shown?.OnClick_Battle();
                break;
            case BT_ActionUITypes.GoToMainLobby:
                SceneLobby.ShowMainUI();
                break;
            case BT_ActionUITypes.Btn_CardBook_AtMainUI when isInLobby:
                SceneLobby.ShowCardBookUI();
                break;
            case BT_ActionUITypes.InGame_CardTrainingInfo when TrainingStage.Current is { } stage:
                InGameCardTrainingInfo.Open(stage.Row, InGameCardTrainingInfo.Page.Start, 0, null);
                break;
            case BT_ActionUITypes.UI_Open_OutGame_NickInput:
                MainSystem.GUIMgr.ShowUI<GUIWindow_PopupNickCreate>(static window => window.GetUI<PopupNickCreate>()?.Show(null, null));
                break;
        }
    }

    /// <summary>Opens the window that introduces a Herald.</summary>
    private static void on_BT_TutorialHRInfo(BT_TutorialHRInfo node) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupTutorialHRInfo>(window =>
            window.GetUI<PopupTutorialHRInfo>()?.onShow((PopupTutorialHRInfo.Status)node.btData.status, node.btData.strValue, null)
        );

    /// <summary>Fills the deck editor with a deck that the script prescribes.</summary>
    private static void on_BT_DummyDeckUI(BT_DummyDeckUI node)
    {
        BT_ExportDummyDeckUIData data = node.btData;
        if (data.hrid <= 0)
            return;
        string[] cards = data.cardIDs.Split(',');
        K.NetworkPackets.SimpleDeckSlot[] slots = new K.NetworkPackets.SimpleDeckSlot[UserData.deckSlotMaxCount];
        for (int i = 0; i < slots.Length; i++)
            slots[i] = new(int.TryParse(cards.ElementAtOrDefault(i), out int card) ? card : 0, 1);
        View<DeckEditorUI, GUIWindow_DeckEditor>()
            ?.ForceDeckSetting_Tutorial(
                new()
                {
                    hrId = data.hrid,
                    hrSkinId = data.hrid,
                    mapColor = UserData.GetDefaultMapColor_HR(data.hrid),
                    slots = slots,
                }
            );
    }

    /// <summary>Gives an entry of a list a name, so that the next nodes can point to it.</summary>
    private void on_BT_FindOutGameObject(BT_FindOutGameObject node)
    {
        BT_ExportFindOutGameObjectData data = node.btData;
        // The number `type` in the script says in which window the entry is. 2, 3 and 5 mean the same window.
        GUIWindowBase? view = data.type switch
        {
            1 => View<CardBookUI, GUIWindow_CardBook>(),
            2 or 3 or 5 => View<DeckEditorUI, GUIWindow_DeckEditor>(),
            4 => View<HrEditorUI, GUIWindow_HrEditor>(),
            7 => View<RankPointReward_UI, GUIWindow_PopupRankPointReward>(),
            _ => null,
        };
        if (view == null)
            return;
        RankPointReward_UI? road = view as RankPointReward_UI;
        road?.Seek(data.id);
        Func<SceneObject?> find = road != null ? () => road.GetSlot(data.id)?.rewardBtnObj : Finder(view, data.id);
        if (find() == null)
            return;
        // the player may scroll the list while the lesson points to the entry, so a ListSpot follows it
        if (ui_loadedObjectList.Remove(data.name, out SceneObject? former))
            Engine.Destroy(former.OrNone());
        SceneObject holder = UiTree.Add(view.Obj.Transform, data.name);
        ui_loadedObjectList[data.name] = holder;
        Register(view.Obj, data.name, holder.Add<ListSpot>().Begin(find));
    }

    /// <summary>
    /// Returns a function that finds the widget of a card. It searches all cards only when the widget that it found last no longer shows
    /// this card.
    /// </summary>
    private static Func<SceneObject?> Finder(GUIWindowBase view, int card)
    {
        OutGameCard? shown = null;
        return () =>
        {
            if (shown.OrNone() is not { Obj.Active: true } now || now.outGameCardData?.OriginCardId != card)
                shown = view.Obj.All<OutGameCard>().Find(one => one.outGameCardData?.OriginCardId == card);
            return shown?.Obj;
        };
    }

    /// <summary>Gives an object a name. Frees the name first, because an earlier lesson may have given it to another object.</summary>
    private static void Register(SceneObject view, string name, SceneObject part)
    {
        TutorialObjects names = view.Below<TutorialObjects>(true) ?? view.Add<TutorialObjects>();
        names.Forget(name);
        names.RegistObj(name, part);
    }
}
