using K.HTTP;
using K.NetworkPackets;
using K.Shop;
using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

/// <summary>What a mode of the arena is to the player now.</summary>
public enum ModeSystemStatus
{
    None = 0,

    /// <summary>Announced.</summary>
    NotStarted = 1,
    Started = 2,

    /// <summary>He is on a run.</summary>
    Joined = 3,

    /// <summary>His run is over, its box waits.</summary>
    Reward = 4,
}

/// <summary>One mode of the arena, as large as the screen: what it is, what it brings, how long it is open, and one thing to press.</summary>
public sealed partial class GUIModeSystemSlot : Component
{
    /// <summary>Where the time stands above the way in, and where it takes its place.</summary>
    private static readonly Vec3 AboveWay = new(590, -222, 0);
    private static readonly Vec3 InPlaceOfWay = new(590, -330, 0);

    private const float LargerTime = 1.2f;

    /// <summary>All but what stands here while an opponent is sought.</summary>
    public SceneObject? Obj_Info;

    /// <summary>Before the player has a seat, and from then on.</summary>
    public SceneObject? Obj_Started;
    public SceneObject? Obj_Started_Normal;
    public SceneObject? Obj_Started_Joined;

    public UISprite? Spr_Mode;
    public UILabel? Label_ModeName;
    public UILabel? Label_Msg_Started;

    /// <summary>He has not read yet how this mode goes.</summary>
    public SceneObject? Obj_InfoNotice;
    public SceneObject? Obj_InfoNoticeInnerWindow;

    public SceneObject? Table_OpenTIme;
    public SceneObject? Table_RemainTime;
    public UILabel? Label_OpenTime;
    public UILabel? Label_RemainTime;

    /// <summary>The ways in. One at a time is shown; grey ones say why they are closed.</summary>
    public GrayButtonController? Btn_Buy_Active;
    public GrayButtonController? Btn_Buy_Free_Enable;
    public GrayButtonController? Btn_Battle;
    public GrayButtonController? Btn_Reward_Active;

    public SceneObject? Btn_Entrance;
    public SceneObject? Btn_DeckEdit;
    public SceneObject? Obj_ArenaEnded;
    public UILabel? Label_Buy_Active_Name;
    public UILabel? Label_Buy_Active;

    /// <summary>Not every run ends with a box.</summary>
    public UILabel? Label_Reward_Active;

    public UISprite? Spr_Price;

    /// <summary>How far the last run went.</summary>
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

    /// <summary>The player's last run, whichever opening it was in.</summary>
    private Modes? LastRun => User.GetCurrentModes((int)Mode);

    /// <summary>His run in this opening.</summary>
    private Modes? Run => User.user?.modeSeasonId == mode?.m_Info!.seasonId ? LastRun : null;

    private int Price => ticket?.priceAmount ?? 0;

    private int PriceId => ticket?.priceId ?? 0;

    /// <summary>The server's clock, counted on from its last word about this mode.</summary>
    private long ServerTime => (long)Clock.UnscaledNow + mode!.serverTime - mode.recvTime;

    public bool IsSelectedSlot() => mode != null && window?.SelectData == mode;

    public void SetInfo(ModeInfoData data, GUIOutgameModeSystem parent)
    {
        (mode, window) = (data, parent);
        ticket = ShopManager.Instance.GetShopData(data.m_Table!.SHOP_ID);
        // the battle button may lie where another one was, and the rest of a quick double touch is not meant for it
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
        Status =
            now <= info.open
                ? now < info.reservation
                    ? ModeSystemStatus.None
                    : ModeSystemStatus.NotStarted
                : now > info.close
                    ? Run != null
                        ? ModeSystemStatus.Reward
                        : ModeSystemStatus.None
                    : !IsSelectedSlot()
                        ? ModeSystemStatus.Started
                        : Run is { } run && (run.IsReward() || UserData.IsFinished(run, rules))
                            ? ModeSystemStatus.Reward
                            : ModeSystemStatus.Joined;
        // a second later the clock has surely passed
        if (now <= info.open)
            timer.Start(info.open - now + 1, CheckStatus);
        else if (now <= info.close)
            timer.Start(info.close - now + 1, StatusChange_StartedToReward);
        shownTime = -1;
        OnRefresh();
        BeginTween();
    }

    /// <summary>The ways in, after a deck was saved or something was paid.</summary>
    public void SetButtonStatus()
    {
        if (mode?.m_Table is not { } rules)
            return;
        ModeSystemJoinStatus standing = User.GetModeStatus(mode.m_Info!.seasonId, rules.EVENT_ID);
        bool isInside = standing is ModeSystemJoinStatus.Joined or ModeSystemJoinStatus.Mid_Reward or ModeSystemJoinStatus.Total_Reward;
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
        Label_Reward_Active.Say(
            mode.m_RewardTable.Find(row => row.WIN_COUNT == last?.win)?.BASE_REWARD_TYPE switch
            {
                REWARD_TYPE.RANDOM_BOX => "MODE_OPEN_BOX",
                null or REWARD_TYPE.NONE when WinProgress.OrNone()?.HasWaiting != true => "BTN_OK",
                _ => "BTN_TAKE",
            }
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

    private static void Show(GrayButtonController? way, bool isShown, bool isGray)
    {
        way.Show(isShown);
        if (isShown)
            way.OrNone()?.SetTrigger(isGray, false);
    }

    /// <summary>It closed. Whoever was in it gets what he has won; for the others the server says what is open now.</summary>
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
        bool hasSeat = Status is ModeSystemStatus.Joined or ModeSystemStatus.Reward;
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
        Obj_Started_Normal.Show(!hasSeat);
        Obj_Started_Joined.Show(hasSeat);
        RefreshFirstShowInfo();
        if (hasSeat)
        {
            ModeWinLoseInfo last = User.m_LastModeInfo;
            int win = Run?.win ?? 0;
            RewardList_Started_Joined.OrNone()?.Initialize(mode, Run);
            WinProgress
                .OrNone()
                ?.Initialize(
                    mode,
                    Run,
                    last.ModeId == rules.MODE_ID && !last.IsShowReward ? last.OldWinCount : win,
                    () => window?.RefreshSelectSlotUI()
                );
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
            Table_OpenTIme.Transform.LocalPosition = isWaiting ? InPlaceOfWay : AboveWay;
            Table_OpenTIme.Transform.LocalScale = new(isWaiting ? LargerTime : 1);
        }
    }

    private void RefreshFirstShowInfo()
    {
        bool isUnread = !User.GetContentPref(UserData.GetArenaFirstShowInfoKey(Mode), false);
        Obj_InfoNotice.Show(isUnread);
        Obj_InfoNoticeInnerWindow.Show(isUnread);
    }

    /// <summary>What the last battle changed is seen to happen, once.</summary>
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

    /// <summary>The first seat of each opening is a gift.</summary>
    private bool IsFree(ModeConfigProperty rules) =>
        Price == 0
        || (
            rules.FREE_ADMISSION != 0
            && !(LastRun is { } run && run.lastJoinTimestamp > mode!.m_Info!.open && run.lastJoinTimestamp < mode.m_Info.close)
        );

    private bool IsInOtherMode() =>
        User.user is { modeSeasonId: not 0 and int season }
        && season != mode!.m_Info!.seasonId
        && User.GetModeInfoDataBySeasonId(season) is { } other
        && User.GetModeStatus(season, other.m_Table!.EVENT_ID)
            is ModeSystemJoinStatus.Joined
                or ModeSystemJoinStatus.Mid_Reward
                or ModeSystemJoinStatus.Total_Reward;
}
