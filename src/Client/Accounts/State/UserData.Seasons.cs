using K.HTTP;

namespace RuneClash.Accounts;

// Ranked seasons, what became of the player's modes, and tutorials.
public sealed partial class UserData
{
    /// <summary>Seconds until the server is asked again for the next season.</summary>
    private const int AskAgainAfter = 10;

    public RankSeasonSchedule? rankSeasonSchedule;
    public KTimer m_SeasonTimer = new();

    /// <summary>Of the server's games in a row; only written down.</summary>
    public int FQ7;

    /// <summary>A season began and the lobby has not told so yet.</summary>
    public bool NewSeason { get; set; }

    /// <summary>The lobby is about to tell it. The server says it only once, so this outlives a game that ends before.</summary>
    public bool IsSeasonUntold
    {
        get => K.Utils.Prefs.GetBool($"untold_season_{userId}", false);
        set => K.Utils.Prefs.SetBool($"untold_season_{userId}", value);
    }

    public void SetRankSeasonSchedule(RankSeasonSchedule? schedule, long serverTime)
    {
        if (schedule == null)
            return;
        bool isNew = rankSeasonSchedule?.curSeasonKey != schedule.curSeasonKey;
        if (isNew)
            rankSeasonSchedule = schedule;
        rankSeasonSchedule!._serverTime = serverTime;
        if (isNew)
            InitRankSeasonTimer();
    }

    public void InitRankSeasonTimer()
    {
        if (rankSeasonSchedule is not { } schedule)
        {
            m_SeasonTimer.Stop();
            return;
        }
        int left = schedule.nextSeasonKey - (int)schedule._serverTime;
        if (left >= 1)
            m_SeasonTimer.Start(left, FinishRankSeasonTimer);
        News.TellRankSeason();
    }

    /// <summary>The server's clock was set: what ends by it ends sooner or later than was thought.</summary>
    /// <param name="shift">Seconds by which it went on at once.</param>
    public void CountAnew(long shift)
    {
        long now = KServerTime.GetTime();
        if (rankSeasonSchedule is { } schedule)
            m_SeasonTimer.Start(Math.Max(0, schedule.nextSeasonKey - now), FinishRankSeasonTimer);
        m_TeamMissionTimer.Stop();
        InitTeamMissionScheduleTimer();
        BeginModeAlarmTimer();
        foreach ((int id, LocalChargedItem held) in chargedItemTable)
        {
            // a clock that went back makes nobody wait for more than one whole step
            if (GetChargedItemRemainTime(id) is > 0 and int left)
                held.timer.Start((int)Math.Clamp(left - shift, 1, DB_OutGame.Instance.FindChargedItemProperty(id)!.CHARGE_PER_SEC), null);
        }
        AddEventListToNotifier();
        RefreshMainUIBadge();
    }

    public void SeasonTimerUpdate() => m_SeasonTimer.Update();

    public int GetCurSeasonRemainTime() => m_SeasonTimer.IsRunning() ? Math.Max(0, (int)m_SeasonTimer.GetRemainTime()) : 0;

    /// <summary>Nobody is disturbed in a tutorial.</summary>
    public void FinishRankSeasonTimer()
    {
        if (MainSystem.GameMain.IsTutorial)
            NewSeason = true;
        else
            OnSendRefreshSeasonSchedule();
    }

    /// <summary>Whatever the player does just then goes on, also where no server answers.</summary>
    public void OnSendRefreshSeasonSchedule() =>
        MainSystem.HttpClient?.send<RankerListResponse>(
            new RankerListRequest(0, 0),
            OnRecvFinishSeason,
            _ => m_SeasonTimer.Start(AskAgainAfter, FinishRankSeasonTimer),
            showIndicator: false
        );

    public bool OnRecvFinishSeason(RankerListResponse response)
    {
        if (!m_SeasonTimer.IsRunning())
        {
            // by the server's clock the old one still has a moment
            int left = (rankSeasonSchedule?.nextSeasonKey ?? 0) - (int)response._now;
            m_SeasonTimer.Start(left >= 1 ? left : AskAgainAfter, FinishRankSeasonTimer);
            return true;
        }
        NewSeason = true;
        News.TellNewRankSeason();
        return true;
    }

    public int GetPrevSeasonKey() => rankSeasonSchedule?.prevSeasonKey ?? 0;

    /// <summary>The reward of the last season waits.</summary>
    public bool IsCanSeasonReward() =>
        m_PvpInfo is { seasonRewardKey: 0, prevSeasonKey: not 0 } pvp && pvp.prevSeasonKey == rankSeasonSchedule?.prevSeasonKey;

    public Modes? GetCurrentModes(int modeId) => Array.Find(modes ?? [], mode => mode != null && mode.id == modeId);

    public Modes? GetPrevModes(int modeId) => Array.Find(modes_Bef ?? [], mode => mode != null && mode.id == modeId);

    public int GetCleardTutorialCount() => tutorialClearDic.Values.Count(static isCleared => isCleared);

    public bool IsCleardTutorial(int tutorialId) => tutorialClearDic.GetValueOrDefault(tutorialId);

    /// <summary>Somebody else stands in the lobby until the player has met him.</summary>
    public bool IsShowTutorialNPC =>
        OutGameConfigration.configData.TUTO_LOBBY_CHANGE_TUTORIAL_ID is > 0 and int id && !IsCleardTutorial(id);

    public TutorialProperty? GetNextHaveToPlayTutorial() =>
        DB.Instance.GetTutorialPropList_SortIndex().FirstOrDefault(tutorial => !IsCleardTutorial(tutorial.ID));

    /// <summary>Progress in trainings comes with the login alone.</summary>
    public void Parse_ResponseCardTraining(CardTraining[]? cardTraining) { }

    public void UpdateContinuousLogin(int fq7) => FQ7 = fq7;
}
