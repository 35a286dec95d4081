using RuneClash.Ui;

namespace RuneClash.Lobby;

/// <summary>The main window of the lobby, from which the player starts battles and opens other windows.</summary>
public sealed partial class MainUI : GUIWindowBase, IMatchingScreen
{
    // the player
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

    /// <summary>Effects in front of and behind the icon of a high rank.</summary>
    public UIFxComponent? FxComp_TierFront;
    public UIFxComponent? FxComp_TierBack;

    /// <summary>The places to which the rewards of a battle fly.</summary>
    public Transform? rankPoint_Pivot;
    public Transform? boosterPivot;
    public Transform? lumenPassPivot;

    /// <summary>The clips that are played when the rewards arrive.</summary>
    public ClipPlayer? rankPointAni;
    public ClipPlayer? boosterAni;
    public ClipPlayer? lumenPassPointAni;

    /// <summary>The place to which the effect of a new title flies.</summary>
    public Transform? rankTitle_Pivot;

    /// <summary>Played when the effect of a new title has arrived.</summary>
    public ClipPlayer? FxComp_PlayerIcon;

    // the current deck
    public UISprite? sprite_hrIcon;
    public Transform? lobbyDeckImageRoot;
    public DragRotateCollider? dragRotateCollider;
    public LobbyDeck? deck;
    public UIHrMastery? hrMastery;
    public Transform? hrMasteryPivot;
    public ClipPlayer? hrMasteryGetFx;

    // battles of friends and team members, and the match reward boxes
    public LumenTVShortCut? shortCut;
    public UIBoosterSlot? boosterSlot;

    // the buttons
    public UIBadgeBtn[] badgeBtn = [];
    public GrayButtonController[] m_GrayButtons = [];
    public Grid? Grid_LeftMenu;

    /// <summary>Light behind the icon of the arena button, if the arena is unlocked.</summary>
    public SceneObject? Obj_ArenaOpenEffect;

    // the battle button and the search for an opponent
    public SceneObject? battleFirstEnterFx;
    public SceneObject? battleEventToggle;
    public UILabel? battleEventLabel;
    public OutGameBattleEntryProduce? battleProduce;
    public GrayButtonController? battleCancelBtn;
    public AlphaTween? Tween_Alpha;
    public Panel? ThisPanel;

    /// <summary>A full window covers the lobby. The lobby's Herald is hidden.</summary>
    private bool isAway;

    /// <summary>null outside of the lobby, and while another full window covers it.</summary>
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

    /// <summary>Announces a battle of a friend or team member that began while this window was not visible.</summary>
    public void Announce(LumenTVShortCutData battle) => shortCut.OrNone()?.Begin(battle);

    public void TellBattle(LumenTVShortCutData battle) => shortCut.OrNone()?.NewLumenTVAlarm(battle);

    public void ForgetBattle(long uid) => shortCut.OrNone()?.RemoveLumenTvAlarm(uid);

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        OnRefreshTopbar();
        CheckMatchConnecting();
        // do this first, because `Show` may announce a battle there at once
        shortCut.OrNone()?.OffIcon();
        if (GameConfigForGantry.isFristLoginMainUI)
            Welcome();
        else
            Show();
    }

    /// <summary>
    /// Shows the Herald again if the player returns from a full window to a popup above the lobby, because the lobby is visible behind the
    /// popup.
    /// </summary>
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
        // Ask `battleProduce`, not the connection to the match server. The connection opens after the search has begun, and closes before
        // the battle starts. During the whole search the buttons must be disabled, because a click on "Battle" could cancel it.
        bool isSearching = battleProduce is { isMatching: true };
        if (!isSearching)
            OnRefreshTopbar();
        OnSetGrayUIButton(isSearching, null);
        ActiveLobbyCollider(!isSearching);
    }

    /// <summary>Cancels the search for an opponent when another full window covers the lobby.</summary>
    public override void onInvisible()
    {
        base.onInvisible();
        isAway = true;
        OnHideTopbar();
        SceneLobby.HideHRObject(lobbyDeckImageRoot);
        hrMastery.Show(false);
        DropPendingBattle();
        // The next battle (see `BattleAgain`) waits while notices show their windows. During the welcome after a login no notice opens a
        // window. So the player himself has opened the other window, and no longer wants that battle.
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
