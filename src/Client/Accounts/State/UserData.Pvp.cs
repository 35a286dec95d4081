using K.HTTP;
using K.NetworkPackets;
using K.Utils;
using Orvick;

namespace RuneClash.Accounts;

// The account, and its progress in ranked battles.
public sealed partial class UserData
{
    /// <summary>What has increased since the lobby last reset these flags. Only tests read them.</summary>
    [Flags]
    public enum RankChangeNoticeMask
    {
        None = 0,
        Rank_FirstUp = 2,
        Rank_SeasonFirstUp = 4,
        Rank_RankUp = 8,
        Deck_CountUp = 16,
    }

    private const int ReviewWins = 3;
    private const int ReviewRank = 3;
    private const int FirstToldRank = 2;
    private const int LastToldRank = 10;

    private int report_achievement_leaderboard_lastframe = -1;

    /// <summary>The record with which the player began his last battle. null after the result.</summary>
    private PvpInfo? pvpAtStart;

    public RankChangeNoticeMask RankChangeNoticeFlag;
    public PvpInfo? m_PvpInfo = new();
    public PvpInfo? m_PvpInfo_Bef = new();
    public int m_Ranking_Bef;
    public int m_Ranking_New;
    public OrderedDictionary<int, bool> tutorialClearDic = [];
    public List<int> tutorialSkipList = [];
    public Modes[]? modes;
    public Modes[]? modes_Bef;
    public ModeWinLoseInfo m_LastModeInfo = new();

    public PvpInfo? PvpInfo => m_PvpInfo;
    public PvpInfo? PvpInfo_Bef => m_PvpInfo_Bef;
    public int rewardWins => m_PvpInfo?.rewardWins ?? 0;
    public int rewardOpens => m_PvpInfo?.rewardOpens ?? 0;
    public int tierID => m_PvpInfo?.seasonTier ?? 0;
    public int rankID => m_PvpInfo?.seasonRank ?? 0;
    public int TopRank => m_PvpInfo?.topRank ?? 1;
    public int TopRank_pre => m_PvpInfo_Bef?.topRank ?? 1;
    public int TopRankPoint => m_PvpInfo?.topPoint ?? 0;
    public int SeasonTopRank => m_PvpInfo?.seasonTopRank ?? 0;
    public int TotalPlayCount => m_PvpInfo?.totalPlayCount ?? 0;
    public int TotalWinCount => m_PvpInfo?.totalWinCount ?? 0;
    public int playCount => TotalPlayCount;
    public int matchPoint => user == null ? 0 : m_PvpInfo?.seasonPoint ?? 0;
    public int matchPoint_pre => user == null ? 0 : m_PvpInfo_Bef?.seasonPoint ?? 0;
    public int matchSeason => user == null ? 0 : m_PvpInfo?.seasonKey ?? 0;
    public int matchSeason_pre => user == null ? 0 : m_PvpInfo_Bef?.seasonKey ?? 0;
    public int curSeasonKey => user == null ? 0 : m_PvpInfo?.lastUpdateSeasonKey ?? 0;
    public int prevSeasonKey => user == null ? 0 : m_PvpInfo_Bef?.lastUpdateSeasonKey ?? 0;
    public int Ranking_Bef => m_Ranking_Bef;

    /// <summary>The player has reached a Herald among the rank rewards, but has not taken him yet.</summary>
    public bool IsHeraldWaiting => DB_OutGame.Instance.FindRankPointRewardPropListByRankType((int)REWARD_TYPE.CARD).Exists(IsNewHerald);

    public int Ranking_New => m_Ranking_New;
    public OrderedDictionary<int, bool> TutorialClearDic => tutorialClearDic;
    public List<int> TutorialSkipList => tutorialSkipList;

    public int prevJudgeScore { get; set; }

    /// <summary>A score that a server can send. The home server doesn't, so it is always 0. The client only logs it.</summary>
    public int judgeScore
    {
        get;
        set
        {
            prevJudgeScore = field;
            field = value;
        }
    }

    public void Parse_ResponseUser(User? updatedUser)
    {
        if (updatedUser == null)
            return;
        int slots = user?.deckSlots ?? updatedUser.deckSlots;
        paidGemItem_Bef.count = user?.gemPaid ?? 0;
        freeGemItem_Bef.count = user?.gemFree ?? 0;
        user = updatedUser;
        if (updatedUser.deckSlots > slots)
        {
            AddRankChangeNoticeFlag(RankChangeNoticeMask.Deck_CountUp);
            DeckArrayResize();
        }
        Parse_ResponseTutorial(updatedUser.tutorials, false);
        Report_AchievementAndLeaderboard();
    }

    public void Parse_ResponseTutorial(K.HTTP.Tutorial[]? tutorials, bool fromLogin)
    {
        if (tutorials == null)
            return;
        bool wasNew = GetCleardTutorialCount() == 0;
        foreach (K.HTTP.Tutorial tutorial in tutorials)
        {
            if (tutorial == null)
                continue;
            tutorialClearDic[tutorial.id] = true;
            if (tutorial.isSkip && !tutorialSkipList.Contains(tutorial.id))
                tutorialSkipList.Add(tutorial.id);
        }
        if (wasNew && !fromLogin && GetCleardTutorialCount() > 0)
            MainSystem.LocalPush.OnPushEvent(LocalPush.Event.FirstTutorialCleard);
    }

    /// <summary>Takes the player's new record in ranked battles, and notes what it has changed. null changes nothing.</summary>
    public void Parse_ResponsePvpInfo(PvpInfo? updatedPvpInfo)
    {
        if (updatedPvpInfo == null)
            return;
        PvpInfo old = m_PvpInfo ?? new PvpInfo { topRank = 1 };
        SetPvpInfo(updatedPvpInfo);
        if (updatedPvpInfo.topRank > old.topRank)
        {
            AddRankChangeNoticeFlag(RankChangeNoticeMask.Rank_FirstUp);
            MarketingSDK.MeasureEvent_Level("level_achieved", updatedPvpInfo.topRank);
        }
        if (updatedPvpInfo.seasonTopRank > old.seasonTopRank)
            AddRankChangeNoticeFlag(RankChangeNoticeMask.Rank_SeasonFirstUp);
        if (updatedPvpInfo.seasonRank > old.seasonRank)
        {
            AddRankChangeNoticeFlag(RankChangeNoticeMask.Rank_RankUp);
            if (updatedPvpInfo.seasonRank is >= FirstToldRank and <= LastToldRank)
                MarketingSDK.MeasureEvent($"rank{updatedPvpInfo.seasonRank}_achieved");
        }
        Report_AchievementAndLeaderboard();
        AskForReview(updatedPvpInfo);
        if (updatedPvpInfo.totalWinCount > old.totalWinCount && updatedPvpInfo.totalWinCount is 3 or 5 or 10 or 30 or 50)
            MarketingSDK.MeasureEvent($"{updatedPvpInfo.totalWinCount}wins_rankedmatch");
        judgeScore = updatedPvpInfo.judgeScore;
    }

    /// <summary>
    /// Reports the player's progress to an achievement service if one is linked. The game offers none. Reports at most once in a frame,
    /// because one reply may change several records.
    /// </summary>
    public void Report_AchievementAndLeaderboard()
    {
        if (report_achievement_leaderboard_lastframe == Gantry.Clock.Frame || !IsLogined || !VelmoraSDK.IsConnectedGooleOrGameCenter())
            return;
        report_achievement_leaderboard_lastframe = Gantry.Clock.Frame;
        VelmoraSDK.CheckAchievement((int)AchievementProperty.Types.Arena_Win, TotalModeWinCount);
        VelmoraSDK.CheckAchievement((int)AchievementProperty.Types.Rank, TopRank);
        VelmoraSDK.CheckAchievement((int)AchievementProperty.Types.Ranking_Win, TotalWinCount);
        VelmoraSDK.ReportScoreLeaderBoard((int)AchievementProperty.Types.Leaderboard_BestRankPoint, TopRankPoint);
        VelmoraSDK.ReportScoreLeaderBoard((int)AchievementProperty.Types.Leaderboard_Win, TotalWinCount);
        VelmoraSDK.ReportScoreLeaderBoard((int)AchievementProperty.Types.Leaderboard_PlayCount, TotalPlayCount);
    }

    public void SetPvpInfo(PvpInfo? data)
    {
        if (data == null)
            return;
        m_PvpInfo_Bef = m_PvpInfo;
        m_PvpInfo = data;
        CacheCardState();
        CacheCardHrLevel();
        CacheDeckLevel();
    }

    public void SetPvpInfo_Bef() => m_PvpInfo_Bef = m_PvpInfo;

    /// <summary>
    /// Takes the record after a battle. The former one is that from its start: if a season has just ended, the new ranking may have brought
    /// the result of the battle already.
    /// </summary>
    public void TakePvpResult(PvpInfo? result)
    {
        Parse_ResponsePvpInfo(result);
        m_PvpInfo_Bef = pvpAtStart ?? m_PvpInfo_Bef;
        pvpAtStart = null;
    }

    /// <summary>
    /// Called before a battle. Sets the former ranking, rank points and pass points to the current ones, so that the result of the battle
    /// doesn't show an earlier change.
    /// </summary>
    public void StartInGameUserDataRefresh()
    {
        MainSystem.HrMasteryManager_.SetPrevHr(null);
        m_Ranking_Bef = m_Ranking_New;
        cachedLumenPassDailyPoint = CurrentLumenPass.GetDailyPoint(true);
        SetPvpInfo_Bef();
        pvpAtStart = m_PvpInfo;
    }

    public void Parse_ResponseRanking(int prev, int @new)
    {
        m_Ranking_Bef = prev;
        m_Ranking_New = @new;
    }

    public void Parse_ResponseRanking(PlayerList.Player[]? players)
    {
        if (Array.Find(players ?? [], static player => player != null && player.uid == MainSystem.userId) is { } own)
            Parse_ResponseRanking(own.ranking, own.ranking);
    }

    public bool CheckInTopRank(int rankCondition, bool containSame) => containSame ? TopRank >= rankCondition : TopRank > rankCondition;

    public void AddRankChangeNoticeFlag(RankChangeNoticeMask mask) => RankChangeNoticeFlag |= mask;

    public void SetRankChangeNoticeFlag(RankChangeNoticeMask mask) => RankChangeNoticeFlag = mask;

    public bool GetRankChangeNoticeFlag(RankChangeNoticeMask mask) => (RankChangeNoticeFlag & mask) != 0;

    public bool GetSeasonRankUp() =>
        RankChangeNoticeFlag.HasFlag(RankChangeNoticeMask.Rank_RankUp | RankChangeNoticeMask.Rank_SeasonFirstUp);

    public void SetModes(Modes[]? datas)
    {
        modes_Bef = modes;
        modes = datas;
    }

    public void SetMode(Modes? data)
    {
        if (data != null)
            modes = modes.Renewed(data, mode => mode != null && mode.id == data.id);
    }

    /// <summary>
    /// Finds the picture for rank points, which depends on the tier. Returns false for other items, and if there is no such tier.
    /// </summary>
    public static bool MatchPointConvert(int tierId, int itemId, out string atlas, out string image)
    {
        TierProperty? tier = isGameResultItem(itemId) ? DB.Instance.FindTierProperty(tierId) : null;
        atlas = tier?.MATCH_POINT_ATLAS ?? "";
        image = tier?.MATCH_POINT_ICON ?? "";
        return tier != null;
    }

    private bool IsNewHerald(RankPointRewardProperty prize) =>
        prize.RANK_POINT > (m_PvpInfo?.lastRankPointReward ?? 0)
        && prize.RANK_POINT <= matchPoint
        && IsHRCard(prize.REWARD_VALUE)
        && !IsHaveCard(prize.REWARD_VALUE);

    /// <summary>
    /// Requests that the lobby asks the player to review the game: once after some wins, and once at a certain rank. One call requests only
    /// one of these.
    /// </summary>
    private static void AskForReview(PvpInfo now)
    {
        ReviewState state = ReviewState_;
        if (now.totalWinCount >= ReviewWins && !state.HasFlag(ReviewState.Shown_WinCount))
            ReviewState_ = state | ReviewState.Set_WinCount;
        else if (now.topRank == ReviewRank && !state.HasFlag(ReviewState.Shown_Rankup))
            ReviewState_ = state | ReviewState.Set_Rankup;
    }
}
