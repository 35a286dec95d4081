/*
 * Defines the columns that logs can have and the small value that stands for one column in a log.
 * A bare key turns into a `Column` without a value, to be filled later from the player's state,
 * while `Is` makes one that carries its own value. This lets the `SendLog_` methods mix both kinds
 * in one list.
 */
namespace Orvick;

public partial class VelmoraSDK
{
    public partial class LogManager
    {
        /// <summary>Columns bear these very names.</summary>
        public enum enumLogColumnKey
        {
            /// <summary>
            /// The members have no explicit numbers, so they count up from 0 and a default `Column`
            /// has the key `Noen`. Inserting a name shifts the numbers of those after it.
            /// </summary>
            Noen, ChannelType, MyLadderPoint, MyLadderGrade_Bef, MyLadderGrade, UserType, UserTypeDayCount, GamePlayCount, RewardResetCount, MyGem, MyPaidGem, MyFreeGem,
            MyGold, MyLumenPoint, MyTeam, ClientVersion, PreviousLogin, PatchTime, PatchCount, PatchSize, PatchResult, Type, FileNum, Market, PayAmount, ShopItemIdx, TID,
            MarketTID, promotedIAP, MappingKey, DailyShopBuy, GetLumenPoint, Category1, Category2, MyGem_Bef, GetGem, UseGem, GetPaidGem, UsePaidGem, GetFreeGem, UseFreeGem,
            MyGold_Bef, GetGold, UseGold, GetItem, UseItem, PlayMode, StageIdx, MentalPoint, UseAI, EnemyUsn, Herald, HeraldLevel, Card1, Card2, Card3, Card4, Card5, Card6,
            Card7, Card8, Card9, CardLevel1, CardLevel2, CardLevel3, CardLevel4, CardLevel5, CardLevel6, CardLevel7, CardLevel8, CardLevel9, GameId, FriendlyMatchCheck,
            EnemyHerald, EnemyHeraldLevel, CellularType, Latency, MyLadderPoint_Bef, GetLadderPoint, EnemyLadderPoint_Bef, EnemyLadderPoint, PlayTime, ScoreMy, ScoreEnemy,
            Result, MyLumenPoint_Bef, LatencyMin, LatencyMax, LatencyAverage, Region, TutorialIdx, TutorialSkip, CompleteTutorialIdx, SkipTutorialIdx, WatingTime,
            /// <summary>
            /// Keep `CardList1` to `CardList4`, and `EnemyChoiceCard1` to `EnemyChoiceCard4`,
            /// together and in order: `SendLog_Draft` reaches them by adding 0 to 3 to the first.
            /// </summary>
            MyDraftEloPoint, EnemyDraftEloPoint, MyHeraldList, MyHerald, CardList1, CardList2, CardList3, CardList4, EnemyChoiceCard1, EnemyChoiceCard2, EnemyChoiceCard3,
            EnemyChoiceCard4, HRChoiceTime, CardChoiceTime, TrainingCardID, TrainingID, Success_Bef, LumenPassQuestID, CraftCardID, CardColor, CraftRank, NoticeIdx,
            MatchRewardID, LumenPassType, LumenPassSeasonNum, ModeRewardID, ModeRewardType, WinCount, InboxIdx, InboxIdx_Start, InboxIdx_Count, RewardType, RewardValue,
            AttendanceType, AttendanceGroupID, AttendanceDay, TeamID, JoinType, TeamScore, JoinTeamResult, ApproveUsn, ApproveTeamResult, KickUsn, MemberUsn, Grade_Bef,
            Grade_Now, ReplayID, IP, Ping, UserCount, CurrentIP, ResetCoinCheck, MyHeraldLevel_Bef, MyHeraldLevel, ChangeCardID, DeckSlot, PayCountry, LumenPassSeasonID,
            TradeResult, LatencyMedian, LastIP, GetRewardGroupID, VictoryCount, MailID, MailIDAll, DailyShopResetCount, BundleVersion, InGameTableHash, Reconnected,
            SummonAllCount, GameRoomSeedValue, EnemyLadderGrade_Bef, EventFrameTotal, EnemyLadderGrade, DetailIdx, FQ7, GamePlayWinCount, MyAIScore, AIBT, MyAIScoreNext,
            AIDifficultyGradeNext, TeamMissionType, TeamMissionPoint, TeamMissionTotalPoint, TeamMissionTotalTier, TeamMissionMyContribution, ExchangeCardId, MasteryGrade,
            MasteryExp_Bef, MasteryExp, GetMasteryExp, EnemyMasteryGrade, EnemyMasteryExp, SeasonLumenPassUpgrade, UpgradeCardID, MyCardLevel_Bef, MyCardLevel,
            MyCardCnt_Bef, UseCardCnt, MyCardCnt, ClientTarget, LumenPassRewardPoint, GainType, ObserveTime, MaxObserver, ChoiceColor, ExpandPriorityID, Player1_Ranking,
            /// <summary>
            /// `Max` has to stay last, where its number equals the count of the names before it.
            /// </summary>
            Player2_Ranking, Player1_Rank, Player2_Rank, Max,
        }

        /// <summary>A column with a value of its own; without one it is filled by what is known of the player and his battle.</summary>
        private readonly record struct Column(enumLogColumnKey Key, object? Value = null, bool IsGiven = false)
        {
            /// <summary>
            /// Lets a log list `FQ7` next to `Is(...)`. `IsGiven` stays false, which marks the
            /// value as still to be found.
            /// </summary>
            public static implicit operator Column(enumLogColumnKey key) => new(key);
        }

        /// <summary>
        /// Sets `IsGiven` even if the value is null, so a null that was given on purpose differs
        /// from a column without a value.
        /// </summary>
        private static Column Is(enumLogColumnKey key, object? value) => new(key, value, true);
    }
}
