using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

// Notices that the lobby shows when its main window appears. Some are shown only after a login, others tell what has happened since the
// window was last visible. Their priorities decide the order.
public sealed partial class MainUI
{
    private const int BattlesBeforeGifts = 2;

    /// <summary>true while a new player has to wait for his first attendance rewards. See <see cref="GetsAttendanceRewards"/>.</summary>
    private static bool isAttendanceHeld;

    /// <summary>
    /// Number of ranked battles that the player had fought when the first of two attendance calendars was shown. The second one is shown
    /// after the next ranked battle. -1 if no second one is waiting.
    /// </summary>
    private static int battlesBeforeSecond = -1;

    /// <summary>
    /// The old state of the quests, with which <see cref="TellQuests"/> last calculated their progress. <see cref="PostponeQuests"/>
    /// restores it, so that this progress is shown later.
    /// </summary>
    private static OrderedDictionary<int, UserData.QuestItem> toldQuests = [];

    private static int Battles => User.PvpInfo?.totalPlayCount ?? 0;

    public void MainUIPopupSequence()
    {
        OnPopupSequence();
        NoticeManager.Instance.OnUpdate();
    }

    private void OnPopupSequence()
    {
        if (Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_Main))
            return;
        if (GameConfigForGantry.isFristLoginMainUI && User.IsNotCreatedNickName())
            NoticeManager.Instance.Add<Notice_PopupNickInput>().SetData(false, UpdateNick, null);
        if (GameConfigForGantry.isFristLoginMainUI)
        {
            if (User.IsExistSelectTicket())
                NoticeManager.Instance.AddIfNotExist<Notice_PopupSelectTicket>();
            isAttendanceHeld = !GetsAttendanceRewards;
            TellAttendance();
            NoticeManager.Instance.AddIfNotExist<Notice_BillingRemainTransactions>();
            ReplayHeader? missed = User.TakeMissedBattle();
            if (missed != null || User.TakeBrokenBattle())
                NoticeManager.Instance.AddIfNotExist<Notice_MissedBattle>().SetData(missed);
            if (TrainingResult.Unsaved != null)
                NoticeManager.Instance.AddIfNotExist<Notice_WonTraining>();
        }
        else if (isAttendanceHeld && GetsAttendanceRewards)
        {
            isAttendanceHeld = false;
            TellAttendance();
        }
        else if (battlesBeforeSecond >= 0 && Battles > battlesBeforeSecond)
        {
            battlesBeforeSecond = -1;
            // the player may have taken the reward meanwhile
            if (User.attendance is { canReceive: true })
                NoticeManager.Instance.AddIfNotExist<Notice_PopupAttendance>();
        }
        if (Orvick.VelmoraSDK.Instance.NeedBillingVerifyRM())
            NoticeManager.Instance.AddIfNotExist<Notice_BillingRM>();
        NoticeManager.Instance.AddIfNotExist<Notice_ResearchWebView>();
        if (User.GetLumenPassQuestResetRemainTime(0) < 1 || !User.CurrentLumenPass.IsOngoing())
            NoticeManager.Instance.AddIfNotExist<Notice_LumenPassNewSeason>();
        if (TimeUtil.IsChangeDay_KST(User.m_attendanceDayTime))
            NoticeManager.Instance.AddIfNotExist<Notice_AttendanceRefresh>();
        if (User.GetLumenTvNoticeData() is { } battle)
        {
            NoticeManager.Instance.AddIfNotExist<Notice_LumenTV>().InsertData(battle.name, battle.timeStamp);
            User.ClearLumenTvNoticeData();
        }
        if (!MainSystem.GameMain.IsTutorial)
            Notice_FriendlyMatch.AddIfLeft();
        if (User.PvpInfo is { } pvp && DB.Instance.IsTierTitleDataExist(pvp.titleReward, pvp.topPoint))
            NoticeManager.Instance.AddIfNotExist<Notice_TitleRewardGet>();
        TellRankChange();
        bool isNewSeason = TellNewRankSeason();
        TellNewTeamMission();
        TellLostTeam();
        // the rewards of the last battle may belong to a season that has ended
        if (isNewSeason)
            Notice_LastReward.Forget();
        else
            TellLastReward();
        NoticeManager.Instance.AddIfNotExist<Notice_HrMasteryGetTitle>();
        TellBoxes();
        TellUnlocked();
        // If the player goes on to his next battle, lessons and the progress of quests wait until he cancels the search for an opponent, or
        // returns from that battle.
        if (!IsFightingOn)
        {
            NoticeManager.Instance.AddIfNotExist<Notice_CheckTutorial>();
            TellQuests();
        }
        if ((UserData.ReviewState_ & (UserData.ReviewState.Set_Rankup | UserData.ReviewState.Set_WinCount)) != 0)
            NoticeManager.Instance.AddIfNotExist<Notice_Review>();
        MainSystem.PromotionViewShop.OnEnterLobby();
        NoticeManager.Instance.AddIfNotExist<Notice_EtcWebView>();
        GameConfigForGantry.isFristLoginMainUI = false;
        NoticeManager.Instance.Resume();
    }

    /// <summary>
    /// False while a new player still has lessons ahead and has fought fewer than <see cref="BattlesBeforeGifts"/> ranked battles.
    /// </summary>
    private static bool GetsAttendanceRewards => User.GetNextHaveToPlayTutorial() == null || Battles >= BattlesBeforeGifts;

    /// <summary>
    /// Shows an attendance calendar that has a reward for today. If both calendars have one, `eventAttendance` comes first, because it may
    /// give cards that are useful in the next battle. The usual calendar of 28 days follows after the next ranked battle.
    /// </summary>
    internal static void TellAttendance()
    {
        if (isAttendanceHeld)
            return;
        bool isFirst = User.eventAttendance is { canReceive: true };
        bool isSecond = User.attendance is { canReceive: true };
        if (isFirst)
            NoticeManager.Instance.AddIfNotExist<Notice_PopupAttendanceGrand>();
        else if (isSecond)
            NoticeManager.Instance.AddIfNotExist<Notice_PopupAttendance>();
        battlesBeforeSecond = isFirst && isSecond ? Battles : -1;
    }

    private static void TellRankChange()
    {
        if (!User.isNoticeRankChange)
            return;
        User.isNoticeRankChange = false;
        if (User is { prevTierRank: not null, nextTierRank: not null })
            NoticeManager.Instance.AddIfNotExist<Notice_RankChange>();
        else
            Debug.LogErrorFormat(
                "[E] OnPopupSequence_RankChange Error. prevTierRank({0}) nextTierRank({1})",
                Has(User.prevTierRank),
                Has(User.nextTierRank)
            );

        static string Has(TierRankProperty? row) => row == null ? "Null" : "Exist";
    }

    /// <summary>Announces a new ranked season, or a reward of the last one that the player has not taken yet.</summary>
    /// <returns>Whether something is announced.</returns>
    internal static bool TellNewRankSeason()
    {
        if (
            MainSystem.GameMain.IsTutorial
            || MainSystem.NetClientForMatch_.IsConnected
            || !(User.NewSeason || User.IsSeasonUntold || User.IsCanSeasonReward())
        )
            return false;
        NoticeManager.Instance.AddIfNotExist<Notice_RankNewSeason>();
        (User.NewSeason, User.IsSeasonUntold) = (false, true);
        return true;
    }

    private static void TellNewTeamMission()
    {
        if (
            !MainSystem.GameMain.IsTutorial
            && !MainSystem.NetClientForMatch_.IsConnected
            && User.PlayerTeam != null
            && (User.NewTeamMissionSeason || User.TeamMissionReward)
        )
            NoticeManager.Instance.AddIfNotExist<Notice_TeamMissionNewSeason>();
    }

    private static void TellLostTeam()
    {
        if (User.TakeLostTeam() is { } lost)
            NoticeManager.Instance.AddIfNotExist<Notice_LostTeam>().SetData(lost);
    }

    /// <summary>
    /// Shows the points that the last battle has brought, if there are any. Also resets the flags about a change of the player's rank.
    /// </summary>
    private static void TellLastReward()
    {
        if (MainSystem.NetClientForMatch_.IsConnected)
            return;
        if (Notice_LastReward.IsDue)
            NoticeManager.Instance.AddIfNotExist<Notice_LastReward>();
        User.SetRankChangeNoticeFlag(UserData.RankChangeNoticeMask.None);
    }

    private static void TellBoxes()
    {
        if (User.GetMatchRewardStatus(User.GetCurrentMatchRewardID()) == UserData.MatchRewardStatus.Complete)
            NoticeManager.Instance.AddIfNotExist<Notice_RankReward>();
        if (User.IsMatchRewardGetMax() && User.GetRESETCOIN() > 0)
            NoticeManager.Instance.AddIfNotExist<Notice_ResetRankReward>();
    }

    /// <summary>Tells the player about new progress of his quests.</summary>
    private static void TellQuests()
    {
        if (User.prevQuestTable.Count == 0)
            return;
        foreach ((int slotNo, UserData.QuestItem quest) in User.questTable)
        {
            int gain =
                !User.prevQuestTable.TryGetValue(slotNo, out UserData.QuestItem? former) ? quest.count
                : former.id == quest.id ? quest.count - former.count
                : 0;
            if (gain >= 1 && K.Utils.ContentLock.IsOpen(eContentLockType.LumenPass))
                NoticeManager.Instance.Add<Notice_Toast>().SetData_QuestType(gain, slotNo, enumNoticePriority.Toast);
        }
        (toldQuests, User.prevQuestTable) = (User.prevQuestTable, []);
    }

    /// <summary>
    /// When the player goes from one battle straight to the next (<see cref="BattleAgain"/>), removes the waiting notices about quests. He
    /// gets them after that battle, or when he cancels the search for an opponent.
    /// </summary>
    private static void PostponeQuests()
    {
        if (NoticeManager.Instance.GetNotice<Notice_Toast>()?.GetNoticeType() != enumNoticeType.Toast_Quest)
            return;
        NoticeManager.Instance.RemoveAllByType(enumNoticeType.Toast_Quest);
        User.prevQuestTable = toldQuests;
    }
}
