using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

// What the lobby has to tell whenever the player comes to it: first what belongs to the login, then what happened since the last time.
public sealed partial class MainUI
{
    private const int BattlesBeforeGifts = 2;

    private static bool isAttendanceHeld;

    /// <summary>Below 0: no second calendar waits.</summary>
    private static int battlesBeforeSecond = -1;

    /// <summary>As they were before the battle of which the lobby has told last.</summary>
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
            isAttendanceHeld = !IsAtHome;
            TellAttendance();
            NoticeManager.Instance.AddIfNotExist<Notice_BillingRemainTransactions>();
            ReplayHeader? missed = User.TakeMissedBattle();
            if (missed != null || User.TakeBrokenBattle())
                NoticeManager.Instance.AddIfNotExist<Notice_MissedBattle>().SetData(missed);
            if (TrainingResult.Unsaved != null)
                NoticeManager.Instance.AddIfNotExist<Notice_WonTraining>();
        }
        else if (isAttendanceHeld && IsAtHome)
        {
            isAttendanceHeld = false;
            TellAttendance();
        }
        else if (battlesBeforeSecond >= 0 && Battles > battlesBeforeSecond)
        {
            battlesBeforeSecond = -1;
            // he may have fetched it meanwhile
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
        // what the last battle brought belongs to a season that is over
        if (isNewSeason)
            Notice_LastReward.Forget();
        else
            TellLastReward();
        NoticeManager.Instance.AddIfNotExist<Notice_HrMasteryGetTitle>();
        TellBoxes();
        TellUnlocked();
        // who looks for an opponent is taught when he gives up or is back, and hears then how far his quests are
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

    /// <summary>A newcomer plays before he is given anything: gifts come after his second battle.</summary>
    private static bool IsAtHome => User.GetNextHaveToPlayTutorial() == null || Battles >= BattlesBeforeGifts;

    /// <summary>
    /// Gifts for coming today. One calendar at a time: newcomers and feasts first, whose cards want to be played in the next battle. What the
    /// month has comes when the player is back from it.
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

    /// <summary>A ranked season began, or the reward of the last one still waits.</summary>
    /// <returns>Whether that is so.</returns>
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

    /// <summary>Gains that belong to no gauge any more are not shown later.</summary>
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

    /// <summary>Each step forward is told once.</summary>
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

    /// <summary>Who wants another battle is told of both when he is back, or when he gives up his search.</summary>
    private static void PutQuestsOff()
    {
        if (NoticeManager.Instance.GetNotice<Notice_Toast>()?.GetNoticeType() != enumNoticeType.Toast_Quest)
            return;
        NoticeManager.Instance.RemoveAllByType(enumNoticeType.Toast_Quest);
        User.prevQuestTable = toldQuests;
    }
}
