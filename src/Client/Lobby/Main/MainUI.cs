using RuneClash.Ui;

namespace RuneClash.Lobby;

/// <summary>The hub of all that is not battle: who the player is, his Herald, the ways to everywhere, and the battle button.</summary>
public sealed partial class MainUI : GUIWindowBase, IMatchingScreen
{
    // who plays
    public Table? Table_Name;
    public UILabel? lb_userNickName;
    public UILabel? lb_userTeamName;
    public UILabel? Label_RankValue;
    public UILabel? Label_RankTitle;
    public UILabel? gradePoint;
    public UISprite? Spr_RankIcon;
    public UISprite? Spr_RankTitle;
    public UISprite? Spr_PlayerIcon;
    public UISprite? Spr_RankValueBG;
    public UISprite? gradeIcon;
    public UISprite? matchPointIcon;
    public UIRankPointRewardGauge? rankGague;

    /// <summary>What shines before and behind a high rank.</summary>
    public UIFxComponent? FxComp_TierFront;
    public UIFxComponent? FxComp_TierBack;

    /// <summary>Where the gains of a battle fly, and what answers there.</summary>
    public Transform? rankPoint_Pivot;
    public Transform? boosterPivot;
    public Transform? lumenPassPivot;

    public ClipPlayer? rankPointAni;
    public ClipPlayer? boosterAni;
    public ClipPlayer? lumenPassPointAni;

    /// <summary>Where a new title flies, and what shows that it is there.</summary>
    public Transform? rankTitle_Pivot;

    public ClipPlayer? FxComp_PlayerIcon;

    // his deck
    public UISprite? sprite_hrIcon;
    public Transform? lobbyDeckImageRoot;
    public DragRotateCollider? dragRotateCollider;
    public LobbyDeck? deck;
    public UIHrMastery? hrMastery;
    public Transform? hrMasteryPivot;
    public ClipPlayer? hrMasteryGetFx;
    public LumenTVShortCut? shortCut;
    public UIBoosterSlot? boosterSlot;

    // ways to other screens
    public UIBadgeBtn[] badgeBtn = [];
    public GrayButtonController[] m_GrayButtons = [];
    public Grid? Grid_LeftMenu;

    /// <summary>Light round its sign while the arena is open.</summary>
    public SceneObject? Obj_ArenaOpenEffect;

    // the battle
    public SceneObject? battleFirstEnterFx;
    public SceneObject? battleEventToggle;
    public UILabel? battleEventLabel;
    public OutGameBattleEntryProduce? battleProduce;
    public GrayButtonController? battleCancelBtn;
    public AlphaTween? Tween_Alpha;
    public Panel? ThisPanel;

    /// <summary>Another page has taken its place, and the Herald and the purse with it.</summary>
    private bool isAway;

    /// <summary>None while another full-screen window covers it.</summary>
    public static MainUI? Shown =>
        MainSystem.wasCreated && MainSystem.GUIMgr.GetUI<GUIWindow_MainUI>() is { } window && window.IsVisible()
            ? window.GetWindowBase()
            : null;

    private static UserData User => MainSystem.userData;

    [TrellisEventHandler]
    public void ShowDeckEditorUI() => SceneLobby.ShowDeckEditorUI();

    [TrellisEventHandler]
    public void OnClick_Training() => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSelectTraning>();

    [TrellisEventHandler]
    public void OnClick_SubPopup() => MainSystem.GUIMgr.ShowUI<GUIWindow_MainUIPopupMenu>();

    [TrellisEventHandler]
    public void OnClick_Event() => SceneLobby.ShowEventListUI();

    [TrellisEventHandler]
    public void OnClick_Ranking() => GUIRankInfo.ServerDataRecvAndShowUI();

    [TrellisEventHandler]
    public void OnClick_TierInfo() => RankPointReward_UI.AskAndShow(false);

    [TrellisEventHandler]
    public void OnClick_Friend() => SceneLobby.ShowFriends();

    [TrellisEventHandler]
    public void OnClick_ShowPlayerIcon() =>
        SceneLobby.ShowUserInfoUI(MainSystem.userId, OutGameUserInfoUI_Popup.UserInfoUIWindows.PlayerIcon);

    [TrellisEventHandler]
    public void OnClick_ChangeDeck() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSimpleDeckSelect>(window =>
            window.GetUI<PopupSimpleDeckSelect>()?.Refresh(deck.OrNone()?.Transform)
        );

    public void Show()
    {
        RefreshUI();
        EndWelcome();
    }

    public override void onCreate()
    {
        base.onCreate();
        battleProduce.Show(true);
    }

    /// <summary>A battle that began while the player was elsewhere.</summary>
    public void Announce(LumenTVShortCutData battle) => shortCut.OrNone()?.Begin(battle);

    public void TellBattle(LumenTVShortCutData battle) => shortCut.OrNone()?.NewLumenTVAlarm(battle);

    public void ForgetBattle(long uid) => shortCut.OrNone()?.RemoveLumenTvAlarm(uid);

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        OnRefreshTopbar();
        CheckMatchConnecting();
        if (GameConfigForGantry.isFristLoginMainUI)
            Welcome();
        else
            Show();
        shortCut.OrNone()?.OffIcon();
    }

    /// <summary>Back from a page to the message from which the player went there: the room behind it is not empty either.</summary>
    public override void onEnable()
    {
        base.onEnable();
        if (!isAway || MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
            return;
        isAway = false;
        LoadAndShowHRObject();
    }

    public override void onVisible()
    {
        base.onVisible();
        isAway = false;
        Show();
        // The line to the matches opens after a search has begun, and ends before its battle does: only the screen knows. A touch of "Battle" would call it off.
        bool isSearching = battleProduce is { isMatching: true };
        if (!isSearching)
            OnRefreshTopbar();
        OnSetGrayUIButton(isSearching, null);
        ActiveLobbyCollider(!isSearching);
    }

    /// <summary>Whoever goes elsewhere does not wait for an opponent any more.</summary>
    public override void onInvisible()
    {
        base.onInvisible();
        isAway = true;
        OnHideTopbar();
        SceneLobby.HideHRObject(lobbyDeckImageRoot);
        hrMastery.Show(false);
        DropPendingBattle();
        // who goes on before he is told anything wants no other battle any more
        if (welcome != null)
            EndRoutine(battleAgain);
        DropWelcome();
        shortCut.OrNone()?.ForceCancel();
        if (MainSystem.NetClientForMatch_.IsConnected || battleProduce is { isMatching: true })
        {
            MainSystem.NetClientForMatch_.DisconnectToMatchServer(false);
            ActiveLobbyCollider(true);
        }
    }

    public override void onClose()
    {
        DropPendingBattle();
        DropWelcome();
        SceneLobby.HideHRObject(lobbyDeckImageRoot);
        base.onClose();
    }

    public override void OnRefreshWindowDepth()
    {
        base.OnRefreshWindowDepth();
        GoodsBar.Show(this);
    }

    public static void OnRefreshTopbar()
    {
        if (MainSystem.GUIMgr.GetTopbarAnchorByCurrentWindow(out int depth) is not { } anchor || MainSystem.GetTopbar() is not { } bar)
            return;
        bar.Initialize(depth + 1, anchor, true, true, false);
        bar.SetCategoryDetail(UITopBar.TopbarCategory.Gem, UITopBar.TopbarOpenType.Popup);
        bar.SetCategoryDetail(UITopBar.TopbarCategory.Gold, UITopBar.TopbarOpenType.Popup);
    }

    public static void OnHideTopbar() => MainSystem.SetShowTopbar(false);

    public void ActiveLobbyCollider(bool active)
    {
        if (dragRotateCollider.OrNone()?.Obj.Get<BoxArea>() is { } area)
            area.Enabled = active;
    }

    public void OnSetGrayUIButton(bool isGray, GrayButtonController? except)
    {
        foreach (GrayButtonController button in m_GrayButtons)
            if (button.IsAlive() && !(isGray && button == except))
                button.SetTrigger(isGray, true);
    }

    public void PlayTweenAlpha(bool fadeIn)
    {
        if (!Tween_Alpha.IsAlive() || !ThisPanel.IsAlive())
            return;
        MainSystem.SetUiObjCameraTween(fadeIn, false);
        Tween_Alpha.from = fadeIn ? ThisPanel.alpha : 1;
        Tween_Alpha.to = fadeIn ? 1 : 0;
        Tween_Alpha.Restart();
    }

    protected override void HookFrame() => battleProduce.OrNone()?.Update();
}
