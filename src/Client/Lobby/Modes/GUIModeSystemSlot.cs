using K.HTTP;
using K.NetworkPackets;
using K.Shop;
using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

/// <summary>The state of an arena mode for the player.</summary>
public enum ModeSystemStatus
{
    /// <summary>The mode is not announced yet, or it has ended and the player has no run in it.</summary>
    None = 0,

    /// <summary>The mode is announced, but not open yet.</summary>
    NotStarted = 1,

    /// <summary>The mode is open, but the player has not selected it. He may have joined it already.</summary>
    Started = 2,

    /// <summary>The player has joined and selected the mode.</summary>
    Joined = 3,

    /// <summary>
    /// The player's run, which is his series of battles in this mode, is over. He can take his reward, if he has not done so already.
    /// </summary>
    Reward = 4,
}

/// <summary>A page with an arena mode: its description, its rewards, how long it is open, and the button for the next step.</summary>
public sealed partial class GUIModeSystemSlot : Component
{
    /// <summary>Position of `Table_OpenTIme` while there is a button below it.</summary>
    private static readonly Vec3 AboveButton = new(590, -222, 0);

    /// <summary>Position of the opening time while there is no button yet.</summary>
    private static readonly Vec3 InPlaceOfButton = new(590, -330, 0);

    /// <summary>Scale of the opening time while there is no button yet.</summary>
    private const float WaitingTimeScale = 1.2f;

    /// <summary>The part of the page that is hidden during the search for an opponent.</summary>
    public SceneObject? Obj_Info;

    /// <summary>The parent of `Obj_Started_Normal` and `Obj_Started_Joined`.</summary>
    public SceneObject? Obj_Started;

    /// <summary>Shown while `Obj_Started_Joined` is hidden.</summary>
    public SceneObject? Obj_Started_Normal;

    /// <summary>Shown when the player has selected the mode, or when the mode has closed and he has a run in it.</summary>
    public SceneObject? Obj_Started_Joined;

    public UISprite? Spr_Mode;
    public UILabel? Label_ModeName;
    public UILabel? Label_Msg_Started;

    /// <summary>Shown until the player has read the rules of the mode.</summary>
    public SceneObject? Obj_InfoNotice;
    public SceneObject? Obj_InfoNoticeInnerWindow;

    public SceneObject? Table_OpenTIme;
    public SceneObject? Table_RemainTime;
    public UILabel? Label_OpenTime;
    public UILabel? Label_RemainTime;

    /// <summary>
    /// The buttons for the next step. At most one of them is shown, except that `Btn_DeckEdit` appears together with `Btn_Battle`.
    /// </summary>
    public GrayButtonController? Btn_Buy_Active;
    public GrayButtonController? Btn_Buy_Free_Enable;
    public GrayButtonController? Btn_Battle;
    public GrayButtonController? Btn_Reward_Active;

    public SceneObject? Btn_Entrance;
    public SceneObject? Btn_DeckEdit;
    public SceneObject? Obj_ArenaEnded;
    public UILabel? Label_Buy_Active_Name;
    public UILabel? Label_Buy_Active;

    /// <summary>The text depends on what the player gets at the end of the run.</summary>
    public UILabel? Label_Reward_Active;

    public UISprite? Spr_Price;

    /// <summary>Shows how many victories the last run has brought.</summary>
    public SceneObject? Obj_Retry;

    public UILabel? Label_Btn_Retry_Continue;
    public Color BuyOkColor = Color.White;
    public Color BuyNoColor = Color.White;

    public OutGameModeRewardList_Type2? RewardList_Started_Normal2;
    public OutGameModeRewardList? RewardList_Started_Joined;
    public OutGameWinProgress? WinProgress;

    private readonly KTimer timer = new();
    private ModeInfoData? mode;
    private GUIOutgameModeSystem? window;
    private ShopData? ticket;
    private long shownTime = -1;

    public ModeSystemStatus Status { get; private set; }

    private static UserData User => MainSystem.userData;

    private GAME_TYPE Mode => (GAME_TYPE)(mode?.m_Table!.MODE_ID ?? 0);

    private bool IsSealed => Mode is GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_sealed_trial;

    /// <summary>
    /// The player's last run in this mode, also from an earlier arena season. An arena season is a period in which the mode is open.
    /// </summary>
    private Modes? LastRun => User.GetCurrentModes((int)Mode);

    /// <summary>The player's run in the arena season that this page shows, or null.</summary>
    private Modes? Run => User.user?.modeSeasonId == mode?.m_Info!.seasonId ? LastRun : null;

    private int Price => ticket?.priceAmount ?? 0;

    private int PriceId => ticket?.priceId ?? 0;

    /// <summary>The server's time, calculated from the last reply about this mode.</summary>
    private long ServerTime => (long)Clock.UnscaledNow + mode!.serverTime - mode.recvTime;

    public bool IsSelectedSlot() => mode != null && window?.SelectData == mode;

    public void SetInfo(ModeInfoData data, GUIOutgameModeSystem parent)
    {
        (mode, window) = (data, parent);
        ticket = ShopManager.Instance.GetShopData(data.m_Table!.SHOP_ID);
        // the battle button may have taken the place of another button, so it must ignore the second click of a double click
        touchTime = Clock.UnscaledNow;
        ForgetSearch();
        UICamera.Refill(Transform, CheckStatus);
    }

    public void CheckStatus()
    {
        if (mode is not { m_Info: { } info, m_Table: { } rules })
            return;
        long now = ServerTime;
        timer.Stop();
        Status = StatusAt(now, info, rules);
        // One second more, so that the mode has certainly opened or closed when the timer ends.
        if (now <= info.open)
            timer.Start(info.open - now + 1, CheckStatus);
        else if (now <= info.close)
            timer.Start(info.close - now + 1, StatusChange_StartedToReward);
        shownTime = -1;
        OnRefresh();
        BeginTween();
    }

    private ModeSystemStatus StatusAt(long now, ModeInfo info, ModeConfigProperty rules)
    {
        if (now <= info.open)
            return now < info.reservation ? ModeSystemStatus.None : ModeSystemStatus.NotStarted;
        if (now > info.close)
            return Run != null ? ModeSystemStatus.Reward : ModeSystemStatus.None;
        if (!IsSelectedSlot())
            return ModeSystemStatus.Started;
        bool isOver = Run is { } run && (run.IsReward() || UserData.IsFinished(run, rules));
        return isOver ? ModeSystemStatus.Reward : ModeSystemStatus.Joined;
    }

    /// <summary>Updates the buttons for the next step, for example when the player has saved a deck or got gold.</summary>
    public void SetButtonStatus()
    {
        if (mode?.m_Table is not { } rules)
            return;
        bool isInside = IsInside(User.GetModeStatus(mode.m_Info!.seasonId, rules.EVENT_ID));
        bool isOpen = Status == ModeSystemStatus.Started;
        bool isFree = IsFree(rules);
        bool isBlocked = IsInOtherMode();
        Modes? last = LastRun;
        bool isAgain = last is { win: > 0 } && last.win < rules.MODE_WIN;

        Btn_Entrance.Show(isOpen && isInside);
        Show(Btn_Buy_Free_Enable, isOpen && !isInside && isFree, isBlocked);
        Show(Btn_Buy_Active, isOpen && !isInside && !isFree, isBlocked);
        Label_Buy_Active_Name.Say(isAgain ? "TXT_ARENA_RETRY" : "MODE_ENTRY_PURCHASE_BTN");
        Label_Buy_Active.Write(Price.ToCommaString());
        if (!isBlocked)
            Label_Buy_Active.OrNone()?.color = User.GetItemCount(PriceId, 0) < Price ? BuyNoColor : BuyOkColor;
        ItemProperty? purse = DB_OutGame.Instance.FindItemProperty(PriceId);
        Pictures.Show(Spr_Price, purse?.ITEM_ATLAS, purse?.ITEM_IMAGE);
        Obj_Retry.Show(isOpen && !isInside && isAgain);
        Label_Btn_Retry_Continue.Say("TXT_ARENA_RETRY_DESC", last?.win ?? 0);

        Btn_DeckEdit.Show(Status == ModeSystemStatus.Joined && IsSealed);
        Show(Btn_Battle, Status == ModeSystemStatus.Joined, IsSealed && !UserData.AvailableSealedDeck(User.GetModeDeck((int)Mode)));
        Show(Btn_Reward_Active, Status == ModeSystemStatus.Reward, last == null || last.IsReward());
        REWARD_TYPE? reward = mode.m_RewardTable.Find(row => row.WIN_COUNT == last?.win)?.BASE_REWARD_TYPE;
        bool hasNothing = reward is null or REWARD_TYPE.NONE && WinProgress.OrNone()?.HasWaiting != true;
        Label_Reward_Active.Say(
            reward == REWARD_TYPE.RANDOM_BOX ? "MODE_OPEN_BOX"
            : hasNothing ? "BTN_OK"
            : "BTN_TAKE"
        );
        Obj_ArenaEnded.Show(Status == ModeSystemStatus.Reward);
    }

    protected override void HookFrame()
    {
        timer.Update();
        if (IsSearching)
            Obj_Matching.OrNone()?.Update();
        if (timer.IsRunning() && (long)timer.GetRemainTime() != shownTime)
            ShowTime();
    }

    private static void Show(GrayButtonController? button, bool isShown, bool isGray)
    {
        button.Show(isShown);
        if (isShown)
            button.OrNone()?.SetTrigger(isGray, false);
    }

    /// <summary>
    /// Called when the mode closes. If the player has joined and selected it, he can take his reward. Otherwise the window asks the server
    /// which modes are open now.
    /// </summary>
    private void StatusChange_StartedToReward()
    {
        timer.Stop();
        if (Status == ModeSystemStatus.Started)
            window?.ResetUI();
        else
            CheckStatus();
    }

    private void OnRefresh()
    {
        ModeConfigProperty rules = mode!.m_Table!;
        bool hasJoined = Status is ModeSystemStatus.Joined or ModeSystemStatus.Reward;
        Label_ModeName.Say(rules.MODE_TITLE);
        Label_Msg_Started.Say(rules.MODE_EXPLANATION);
        Pictures.Show(
            Spr_Mode,
            "Ui_Common",
            Mode switch
            {
                GAME_TYPE.Arena_draft => "mode_draft",
                GAME_TYPE.Arena_standard => "mode_arena",
                _ => "mode_sealed",
            }
        );
        Obj_Started.Show(Status != ModeSystemStatus.None);
        Obj_Started_Normal.Show(!hasJoined);
        Obj_Started_Joined.Show(hasJoined);
        RefreshFirstShowInfo();
        if (hasJoined)
        {
            ModeWinLoseInfo last = User.m_LastModeInfo;
            bool isChangeUntold = last.ModeId == rules.MODE_ID && !last.IsShowReward;
            int shownWins = isChangeUntold ? last.OldWinCount : Run?.win ?? 0;
            RewardList_Started_Joined.OrNone()?.Initialize(mode, Run);
            WinProgress.OrNone()?.Initialize(mode, Run, shownWins, () => window?.RefreshSelectSlotUI());
        }
        else
        {
            RewardList_Started_Normal2.OrNone()?.Initialize(mode.m_RewardTable, LastRun);
        }
        SetButtonStatus();
        ShowTime();
    }

    private void ShowTime()
    {
        bool isTold = timer.IsRunning() && mode?.m_Table!.TIME_EXPRESS == 1;
        bool isWaiting = Status == ModeSystemStatus.NotStarted;
        Table_OpenTIme.Show(isTold && Status is ModeSystemStatus.NotStarted or ModeSystemStatus.Started);
        Table_RemainTime.Show(isTold && Status == ModeSystemStatus.Joined);
        if (!isTold)
            return;
        shownTime = (long)timer.GetRemainTime();
        string text = StringTable.GetFormat(
            isWaiting ? "MODE_RESERVATION_REMAIN_TIME" : "MODE_ENTRY_REMAIN_TIME",
            TimeUtil.GetOneTimeString(Math.Max(0, shownTime))
        );
        Label_OpenTime.Write(text);
        Label_RemainTime.Write(text);
        if (Table_OpenTIme.IsAlive())
        {
            Table_OpenTIme.Transform.LocalPosition = isWaiting ? InPlaceOfButton : AboveButton;
            Table_OpenTIme.Transform.LocalScale = new(isWaiting ? WaitingTimeScale : 1);
        }
    }

    private void RefreshFirstShowInfo()
    {
        bool isUnread = !User.GetContentPref(UserData.GetArenaFirstShowInfoKey(Mode), false);
        Obj_InfoNotice.Show(isUnread);
        Obj_InfoNoticeInnerWindow.Show(isUnread);
    }

    /// <summary>Animates what the last battle has changed, but only once.</summary>
    private void BeginTween()
    {
        ModeWinLoseInfo last = User.m_LastModeInfo;
        if (
            Status is not (ModeSystemStatus.Joined or ModeSystemStatus.Reward)
            || Run is not { } run
            || last.ModeId != run.id
            || last.IsShowReward
        )
            return;
        if (last.OldWinCount < run.win)
            WinProgress.OrNone()?.BeginWinProduce(() => RewardList_Started_Joined.OrNone()?.BeginWinProduce());
        else if (last.OldLoseCount < run.lose)
            RewardList_Started_Joined.OrNone()?.BeginWinProduce();
    }

    /// <summary>In modes with `FREE_ADMISSION`, the first entry of each arena season is free. The trial mode has no price at all.</summary>
    private bool IsFree(ModeConfigProperty rules) => Price == 0 || (rules.FREE_ADMISSION != 0 && !HasJoinedThisSeason(mode!.m_Info!));

    private bool HasJoinedThisSeason(ModeInfo info) =>
        LastRun is { } run && run.lastJoinTimestamp > info.open && run.lastJoinTimestamp < info.close;

    private bool IsInOtherMode()
    {
        int season = User.user?.modeSeasonId ?? 0;
        return season != 0
            && season != mode!.m_Info!.seasonId
            && User.GetModeInfoDataBySeasonId(season) is { } other
            && IsInside(User.GetModeStatus(season, other.m_Table!.EVENT_ID));
    }

    private static bool IsInside(ModeSystemJoinStatus status) =>
        status is ModeSystemJoinStatus.Joined or ModeSystemJoinStatus.Mid_Reward or ModeSystemJoinStatus.Total_Reward;
}
