using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Lobby;

public sealed class GUIWindow_OutgameModeSystem : GUIWindow
{
    public GUIWindow_OutgameModeSystem() => m_PrefabPath = "ui/ModeSystem/ModeSystem";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.DeckEditor);

    public bool IsMatching() => GetUI<GUIOutgameModeSystem>() is { } view && view.IsMathcing();

    /// <summary>Cancels the search for an opponent when the player minimises the game. No battle may begin without him.</summary>
    public static void ForceCancelMatching() => MainSystem.NetClientForMatch_.DisconnectToMatchServer(false);
}

/// <summary>
/// The arena. Each mode fills the screen, and arrows lead to the others. When the player has selected a mode, it is shown without arrows
/// until he goes back.
/// </summary>
public sealed partial class GUIOutgameModeSystem : GUIWindowBase, IMatchingScreen
{
    /// <summary>
    /// Seconds to wait after a mode should have been announced or closed, before the server is asked for the current modes.
    /// </summary>
    private const int ServerDelay = 2;

    /// <summary>One page is visible. The other one appears when the player turns to another mode.</summary>
    public GUIModeSystemSlot? Slot_One;
    public GUIModeSystemSlot? Slot_Two;

    public UILabel? Label_Title;
    public SceneObject? Obj_ModeEmpty;
    public SceneObject? Obj_LeftTopBtn;
    public SceneObject? Obj_Dark;
    public SceneObject? Btn_Left;
    public SceneObject? Btn_Right;

    /// <summary>Hints at an announced or new mode to the left or right.</summary>
    public SceneObject? Obj_LeftTooltip;
    public SceneObject? Obj_RightTooltip;

    public UILabel? Label_LeftTooltip;
    public UILabel? Label_RightTooltip;

    /// <summary>The background of the current mode.</summary>
    public UITexture? Tex_BG;

    /// <summary>The last background, which is visible until the new one has faded in.</summary>
    public UITexture? Tex_BG_FadeOut;

    public UISprite?[] Switch_Dot = [];
    public Table? Table_Dot;

    private readonly KTimer timer = new();
    private int scrollIndex;

    /// <summary>The window still shows the mode as it was before the player joined it.</summary>
    private bool isStale;

    private static UserData User => MainSystem.userData;

    /// <summary>The joined mode that is shown without arrows. null while the player can turn the pages.</summary>
    public ModeInfoData? SelectData { get; private set; }

    public GUIModeSystemSlot? CurrentSlot { get; private set; }

    /// <summary>The modes in the order of their pages.</summary>
    internal List<ModeInfoData> Modes { get; private set; } = [];

    public int ScrollIndex => scrollIndex = Math.Max(0, Math.Min(scrollIndex, Modes.Count - 1));

    /// <summary>Asks the server which modes are open, and then opens the arena.</summary>
    public static void OpenArena() =>
        MainSystem.userData.OnRequestArenaModeDatas(static _ => MainSystem.GUIMgr.ShowUI<GUIWindow_OutgameModeSystem>());

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        (scrollIndex, Modes, SelectData) = (0, [], null);
        EndTurn();
        CurrentSlot = Slot_One;
        OnRecvModeData(KServerTime.GetTime());
        // the lesson points at the button for a free entry, so it starts only while this button is visible
        if (CurrentSlot?.Btn_Buy_Free_Enable is { Obj.Active: true })
            Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_ModeSystem);
    }

    public override void onVisible()
    {
        base.onVisible();
        InitTopbar();
        if (isStale)
            RefreshAll();
        isStale = false;
        RefreshSelectSlotUI();
        // the player may have got the gold that he needed
        CurrentSlot.OrNone()?.SetButtonStatus();
    }

    public override void OnRefreshWindowDepth()
    {
        base.OnRefreshWindowDepth();
        InitTopbar();
    }

    /// <summary>Cancels the search for an opponent when the player opens another full window.</summary>
    public override void onInvisible()
    {
        base.onInvisible();
        // The routine of the animation ends when the window is hidden. Without this, the old page would stay active.
        EndTurn();
        MainSystem.SetShowTopbar(false);
        if (IsMathcing())
            MainSystem.NetClientForMatch_.GiveWay();
    }

    public override void onClose()
    {
        base.onClose();
        timer.Stop();
        EndTurn();
        CurrentSlot?.ForgetSearch();
        foreach (UITexture? picture in (UITexture?[])[Tex_BG, Tex_BG_FadeOut])
            picture.OrNone()?.mainTexture = null;
    }

    /// <summary>Shows the modes that the server has sent.</summary>
    public void OnRecvModeData(long serverTime)
    {
        Renew(serverTime);
        SelectData = User.ArenaCurModeData;
        foreach (ModeInfoData data in User.ArenaModeDatas)
            UserData.SetArenaModeSeen(data.m_Table!.EVENT_ID, true);
        SetSeen(SelectData);
        RefreshAll();
    }

    /// <param name="data">null leads back to all modes.</param>
    /// <param name="buySelect">The player has just joined the mode. In a sealed mode, he opens his boxes first.</param>
    public void OnSelectSlot(ModeInfoData? data, bool buySelect)
    {
        if (data == null && SelectData is { m_Table: { } left } old)
        {
            if (User.m_LastModeInfo.ModeId == left.MODE_ID)
                User.m_LastModeInfo.SetIsShowReward(true);
            scrollIndex = Math.Max(0, Modes.FindIndex(other => other.m_Info!.eventId == old.m_Info!.eventId));
        }
        SelectData = data;
        // the page is updated when the player returns from his boxes
        isStale = data != null && buySelect && SealedDeckEditor_UI.Open(data, SealedDeckEditor_UI.enumProducePhase.FirstProduce_Wait);
        if (!isStale)
            RefreshAll();
    }

    /// <summary>Updates the page after a change of the deck or the rewards.</summary>
    public void RefreshSelectSlotUI()
    {
        if (SelectData != null && CurrentSlot is { IsSearching: false } slot && slot.IsSelectedSlot())
            slot.SetInfo(SelectData, this);
    }

    /// <summary>Asks the server for the current modes, and updates the window.</summary>
    public void ResetUI() =>
        User.OnRequestArenaModeDatas(now =>
        {
            if (this.IsAlive() && _owner?.IsVisible() == true)
                OnRecvModeData(now);
        });

    /// <summary>Goes back by one step: ends the search, leaves the selected mode, or closes the arena.</summary>
    public override bool onBack()
    {
        if (SelectData == null || CurrentSlot == null)
            CloseWindow(true);
        else if (CurrentSlot.IsSearching)
            CurrentSlot.OnClick_CancelEntrance();
        else
        {
            OnSelectSlot(null, false);
            AudioManager.PlaySFXEtc(EnumSoundData.touch_back);
        }
        return false;
    }

    public bool IsMathcing() => SelectData != null && CurrentSlot is { IsSearching: true };

    public void OnSetBattleButton(GAME_TYPE gameType, bool isMatching)
    {
        Obj_LeftTopBtn.Show(!isMatching);
        CurrentSlot?.OnSetMatching(isMatching);
    }

    public void SetProduceStart() { }

    public void SetBattleEntryWaitTime(int sec) => CurrentSlot?.Obj_Matching.OrNone()?.SetWaitTime(sec);

    public void SetMatchingCancelBtnToGray()
    {
        CurrentSlot?.SetMatchingCancelCollider(false);
        CurrentSlot?.Obj_Matching.OrNone()?.StopTimer();
    }

    public void AllUnsetMatchingUI() => OnSetBattleButton(GAME_TYPE.pvp, false);

    public void OnDeckReset()
    {
        if (SelectData != null)
            SealedDeckEditor_UI.Open(SelectData, SealedDeckEditor_UI.enumProducePhase.FirstProduce_Wait);
    }

    protected override void HookFrame() => timer.Update();

    /// <summary>The player has played this mode before, and would have to join it again.</summary>
    private static bool IsPlayedOnce(ModeInfoData data) =>
        User.GetModeStatus(data.m_Info!.seasonId, data.m_Table!.EVENT_ID) switch
        {
            ModeSystemJoinStatus.Ended => true,
            ModeSystemJoinStatus.NotJoined => User.GetCurrentModes(data.m_Table.MODE_ID) is { joinCnt: > 0 },
            _ => false,
        };

    private void Renew(long serverTime)
    {
        int seen = (SelectData ?? Modes.ElementAtOrDefault(scrollIndex))?.m_Info!.eventId ?? 0;
        // a copy, because `ArenaModeDatas` is filled again each time the server sends the modes
        Modes = [.. User.ArenaModeDatas];
        Modes.RemoveAll(static data => data.m_Table!.RETRY_AVALID == 0 && IsPlayedOnce(data));
        Modes.Sort(SortArenaDatas);
        // keep the mode that the player is looking at, even if his run in it has ended, or others have been added or removed
        int newIndex = Modes.FindIndex(data => data.m_Info!.eventId == seen);
        if (newIndex >= 0)
            scrollIndex = newIndex;
        if (User.ArenaReservationTime != 0)
            timer.Start(User.ArenaReservationTime - serverTime + ServerDelay, CompleteTimer);
    }

    private static int SortArenaDatas(ModeInfoData a, ModeInfoData b)
    {
        (ModeInfo one, ModeInfo other) = (a.m_Info!, b.m_Info!);
        return (one.open, -a.m_Table!.MODE_ID, one.reservation, one.close, one.eventId).CompareTo(
            (other.open, -b.m_Table!.MODE_ID, other.reservation, other.close, other.eventId)
        );
    }

    private static void SetSeen(ModeInfoData? data)
    {
        if (data != null)
            UserData.SetArenaModeSeenTimestamp(data.m_Table!.MODE_ID, (int)KServerTime.GetTime());
    }

    private void RefreshAll()
    {
        EndTurn();
        ModeInfoData? shown = SelectData ?? (Modes.Count > 0 ? Modes[ScrollIndex] : null);
        Label_Title.Say(SelectData?.m_Table!.MODE_TITLE ?? "TXT_LOBBY_ARENA");
        Obj_LeftTopBtn.Show(true);
        Obj_Dark.Show(SelectData != null);
        Obj_ModeEmpty.Show(shown == null);
        SetBG(shown?.m_Table, false);
        CurrentSlot ??= Slot_One;
        CurrentSlot.Show(shown != null);
        Other.Show(false);
        if (shown != null)
            CurrentSlot?.SetInfo(shown, this);
        SetSeen(shown);
        InitTopbar();
        RefreshLeftRightBtn();
    }

    private void InitTopbar()
    {
        if (SelectData != null)
            MainSystem.SetShowTopbar(false);
        else if (_owner?.IsVisible() == true)
            GoodsBar.Show(this);
    }

    /// <summary>
    /// Called when a mode was announced or has ended. Gets the current modes from the server. If the player has selected a mode, it stays
    /// open, and he finds the others when he goes back.
    /// </summary>
    private void CompleteTimer() =>
        User.OnRequestArenaModeDatas(now =>
        {
            if (!this.IsAlive() || _owner?.IsVisible() != true)
                return;
            if (SelectData == null)
                OnRecvModeData(now);
            else
                Renew(now);
        });
}
