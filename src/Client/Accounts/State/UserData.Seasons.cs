using K.HTTP;

namespace RuneClash.Accounts;

// Ranked seasons, the player's record in the arena modes, and tutorials.
public sealed partial class UserData
{
    /// <summary>Seconds until the server is asked again for the next season.</summary>
    private const int AskAgainAfter = 10;

    public RankSeasonSchedule? rankSeasonSchedule;
    public KTimer m_SeasonTimer = new();

    /// <summary>Number of days in a row on which the player was active. Only used for the log.</summary>
    public int FQ7;

    /// <summary>Makes the lobby announce a new ranked season. The lobby then resets this.</summary>
    public bool NewSeason
    {
        get;
        set
        {
            field = value;
            if (value)
                IsSeasonUntold = true;
        }
    }

    /// <summary>
    /// The player has not seen the announcement of a new season yet. This is stored, because the game may be closed before, and the server
    /// reports a new season only once.
    /// </summary>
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

    /// <summary>Restarts the timers of the player's data, because the server time was corrected.</summary>
    /// <param name="shift">Seconds by which the server time has jumped forward.</param>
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
            // if the clock was set back, a refill still takes no longer than usual
            if (GetChargedItemRemainTime(id) is > 0 and int left)
                held.timer.Start((int)Math.Clamp(left - shift, 1, DB_OutGame.Instance.FindChargedItemProperty(id)!.CHARGE_PER_SEC), null);
        }
        AddEventListToNotifier();
        RefreshMainUIBadge();
    }

    public void SeasonTimerUpdate() => m_SeasonTimer.Update();

    public int GetCurSeasonRemainTime() => m_SeasonTimer.IsRunning() ? Math.Max(0, (int)m_SeasonTimer.GetRemainTime()) : 0;

    /// <summary>
    /// Called when the season ends. Loads the next one. During a tutorial it loads nothing, and the lobby announces the new season
    /// afterwards.
    /// </summary>
    public void FinishRankSeasonTimer()
    {
        if (MainSystem.GameMain.IsTutorial)
            NewSeason = true;
        else
            OnSendRefreshSeasonSchedule();
    }

    /// <summary>Loads the next season in the background. After a failure it tries again later.</summary>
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
            // The reply contains no new season, because that would have started the timer. Ask again when the old season ends by the
            // server's clock, or in some seconds if it should be over already.
            int left = (rankSeasonSchedule?.nextSeasonKey ?? 0) - (int)response._now;
            m_SeasonTimer.Start(left >= 1 ? left : AskAgainAfter, FinishRankSeasonTimer);
            return true;
        }
        NewSeason = true;
        News.TellNewRankSeason();
        return true;
    }

    public int GetPrevSeasonKey() => rankSeasonSchedule?.prevSeasonKey ?? 0;

    /// <summary>The reward of the last season can be taken.</summary>
    public bool IsCanSeasonReward() =>
        m_PvpInfo is { seasonRewardKey: 0, prevSeasonKey: not 0 } pvp && pvp.prevSeasonKey == rankSeasonSchedule?.prevSeasonKey;

    public Modes? GetCurrentModes(int modeId) => Array.Find(modes ?? [], mode => mode != null && mode.id == modeId);

    public Modes? GetPrevModes(int modeId) => Array.Find(modes_Bef ?? [], mode => mode != null && mode.id == modeId);

    public int GetCleardTutorialCount() => tutorialClearDic.Values.Count(static isCleared => isCleared);

    public bool IsCleardTutorial(int tutorialId) => tutorialClearDic.GetValueOrDefault(tutorialId);

    /// <summary>
    /// Whether the player has not finished the tutorial for which the lobby looks different. Always false at the moment, because the table
    /// <c>outgame_config</c> names no such tutorial.
    /// </summary>
    public bool IsShowTutorialNPC =>
        OutGameConfigration.configData.TUTO_LOBBY_CHANGE_TUTORIAL_ID is > 0 and int id && !IsCleardTutorial(id);

    public TutorialProperty? GetNextHaveToPlayTutorial() =>
        DB.Instance.GetTutorialPropList_SortIndex().FirstOrDefault(tutorial => !IsCleardTutorial(tutorial.ID));

    /// <summary>Does nothing. <see cref="CardTrainingManager"/> keeps the progress in trainings.</summary>
    public void Parse_ResponseCardTraining(CardTraining[]? cardTraining) { }

    public void UpdateContinuousLogin(int fq7) => FQ7 = fq7;
}
