/*
 * Supplies the values of log columns from the player's data, the current battle and the device.
 * `Readers` maps a column to a function that runs only when the column is read, so the result
 * depends on the state at that moment. The small properties below the table find the objects that
 * many readers share, and `Amount` turns a current and an earlier balance into gain and loss.
 * Columns that show a change rest on the `_Bef` values, which must be stored before the action
 * that is logged. The remaining methods build texts and columns from sign-in channels and decks,
 * and decide by play mode whether a battle is logged.
 */
using System.Globalization;
using K.HTTP;
using K.Utils;
using static Orvick.VelmoraSDK.LogManager.enumLogColumnKey;

namespace Orvick;

public partial class VelmoraSDK
{
    public partial class LogManager
    {
        /// <summary>Value of <see cref="enumLogColumnKey.CellularType"/> for a computer, which uses no mobile network.</summary>
        private const int Lan = 2;

        /// <summary>
        /// `Cards` adds 0 to 8 to `Card1` and to `CardLevel1`, so the enum must hold nine
        /// consecutive values after each of these starting points. A larger number here would run
        /// into other columns.
        /// </summary>
        private const int CardsOfDeck = 9;

        /// <summary>
        /// Empty means not computed yet. `GetDataHash` fills it, and being static it is shared by
        /// all instances.
        /// </summary>
        private static string dataHash = "";

        /// <summary>
        /// Reads the value of a column from the player, his battle or his device. Missing data has a default value, so a log can be sent at
        /// any time.
        /// </summary>
        private static readonly Dictionary<enumLogColumnKey, Func<LogManager, object?>> Readers = new()
        {
            [ChannelType] = static _ => GetLogConnectedChannels(Instance.ConnectedChannels),
            [enumLogColumnKey.Region] = static _ => VelmoraS.Session.GetInstance()?.GetRegion(),
            [ClientVersion] = static _ => SysInfo.Version,
            [ClientTarget] = static _ => NativePlugin.instance.GetBuildTarget(),
            [BundleVersion] = static _ => BundleManager.GetDisplayVersion(),
            [InGameTableHash] = static _ => GetDataHash(),
            [CellularType] = static _ => Lan,
            [UserType] = static _ => Player.userType,
            [UserTypeDayCount] = static _ => Player.userTypeDayCount,
            // in UTC+9, the time zone in which the server counts days
            [PreviousLogin] = static _ => GetString(DateTime.UnixEpoch.AddSeconds(Player.PreviousLoginTime).AddHours(9)),
            [GamePlayCount] = static _ => Player.totalPlayCount,
            [GamePlayWinCount] = static _ => Player.TotalWinCount + Player.TotalModeWinCount,
            [FQ7] = static _ => Player.FQ7,
            [MyAIScore] = static _ => Player.prevJudgeScore,
            [MyAIScoreNext] = static _ => Player.judgeScore,
            [SeasonLumenPassUpgrade] = static _ =>
                Player.FindLumenPassSchedule(KServerTime.GetTime(), out LumenPassSchedule plan)
                && Player.CurrentLumenPass is { is_lumen: true } pass
                && pass.season_id == plan.id
                    ? plan.rewardGroupId
                    : 0,

            [MyLadderPoint] = static _ => Player.m_PvpInfo?.seasonPoint ?? 0,
            [MyLadderPoint_Bef] = static _ => PointBefore,
            [GetLadderPoint] = static _ => (Battle.IsArena ? EloOf(Player.modes) : Player.m_PvpInfo?.seasonPoint ?? 0) - PointBefore,
            [MyLadderGrade] = static _ => Player.m_PvpInfo?.seasonRank ?? 0,
            [MyLadderGrade_Bef] = static _ => Player.m_PvpInfo_Bef?.seasonRank ?? 0,
            [EnemyLadderGrade] = static _ => Enemy?.Rank ?? 0,
            [EnemyLadderGrade_Bef] = static _ => Enemy?.Rank ?? 0,
            [EnemyLadderPoint] = static logs => Battle.IsArena ? logs.DraftLog.enemyElo : Enemy?.Point ?? 0,
            [EnemyLadderPoint_Bef] = static logs => Battle.IsArena ? logs.DraftLog.enemyElo : Enemy?.Point ?? 0,
            [MentalPoint] = static _ => Player.m_PvpInfo?.mental ?? 0,
            [RewardResetCount] = static _ => Player.m_PvpInfo?.rewardResets ?? 0,
            [ResetCoinCheck] = static logs => logs.PrevResetCoinCheck < 1 ? 2 : 1,

            [MyGold] = static _ => Gold.Now,
            [MyGold_Bef] = static _ => Gold.Before,
            [GetGold] = static _ => Gold.Gain,
            [UseGold] = static _ => Gold.Loss,
            [MyGem] = static _ => Gems.Now,
            [MyGem_Bef] = static _ => Gems.Before,
            [GetGem] = static _ => Gems.Gain,
            [UseGem] = static _ => Gems.Loss,
            [MyPaidGem] = static _ => PaidGems.Now,
            [GetPaidGem] = static _ => PaidGems.Gain,
            [UsePaidGem] = static _ => PaidGems.Loss,
            [MyFreeGem] = static _ => FreeGems.Now,
            [GetFreeGem] = static _ => FreeGems.Gain,
            [UseFreeGem] = static _ => FreeGems.Loss,
            [MyLumenPoint] = static _ => PassPoints.Now,
            [MyLumenPoint_Bef] = static _ => PassPoints.Before,
            [GetLumenPoint] = static _ => PassPoints.Gain,
            [LumenPassSeasonID] = static _ => Player.CurrentLumenPass.group_id,

            [Herald] = static _ => Own?.Player_.deck?.hr?.cardBaseId ?? 0,
            [EnemyHerald] = static _ => Enemy?.Player_.deck?.hr?.cardBaseId ?? 0,
            [MasteryExp_Bef] = static _ => MasteryOf(MainSystem.HrMasteryManager_.GetPrevHr()),
            [MasteryExp] = static _ => MasteryOf(HrMasteryManager.GetCurHr()),
            [GetMasteryExp] = static _ => MasteryOf(HrMasteryManager.GetCurHr()) - MasteryOf(MainSystem.HrMasteryManager_.GetPrevHr()),
            [MasteryGrade] = static _ => HrMasteryManager.GetCurrentGrade(MasteryOf(HrMasteryManager.GetCurHr())),
            [EnemyMasteryExp] = static _ => Enemy?.Player_.deck?.hr?.masteryPoint ?? 0,
            [EnemyMasteryGrade] = static _ => HrMasteryManager.GetCurrentGrade(Enemy?.Player_.deck?.hr?.masteryPoint ?? 0),

            [GameId] = static _ => (Room is { IsExistRoom: true } room ? room.gameId : -1).ToString(CultureInfo.InvariantCulture),
            [FriendlyMatchCheck] = static _ => Room is { IsExistRoom: true, isFriendlyMatch: true } ? 1 : 0,
            [StageIdx] = static _ => Own == null || Enemy == null ? 0 : Battle.UserManager_.GetGameTier(),
            [UseAI] = static logs => (int)logs.LogAIType,
            [PlayTime] = static _ => (int)((Battle.Simulator_?.CurrentPlayTimeMs ?? 0) / 1000),
            [ScoreMy] = static _ => Own?.MyTowerCurScore ?? 0,
            [ScoreEnemy] = static _ => Enemy?.MyTowerCurScore ?? 0,
            [enumLogColumnKey.Result] = static _ =>
                Battle.Rule_.IsDraw() ? "D"
                : Battle.Rule_.IsWin(Battle.UserManager_.MyTeam) ? "W"
                : "L",
            [SummonAllCount] = static _ => Battle.Simulator_?.SumSummonCount ?? 0,
            [GameRoomSeedValue] = static _ => Battle.UserManager_.RandomSeed,
            [EventFrameTotal] = static _ => (long)(Battle.Simulator_?.SumEventFrame ?? 0),
            [Reconnected] = static _ => Player.Reconnected ? "true" : "false",
            [LatencyMin] = static logs => (int)logs.minInGameLatencyMs,
            [LatencyMax] = static logs => (int)logs.maxInGameLatencyMs,
            [LatencyAverage] = static logs =>
                logs.cacheLatencyMs.Count == 0 ? 0 : (int)(logs.sumInGameLatencyMs / logs.cacheLatencyMs.Count),
            // Not a real median: the samples are not sorted, so this is the one from the middle of the battle.
            [LatencyMedian] = static logs =>
                logs.cacheLatencyMs.Count < 2 ? 0 : (int)logs.cacheLatencyMs[(logs.cacheLatencyMs.Count - 1) / 2],
            [ObserveTime] = static _ => (int)(((Battle.Simulator_?.CurrentPlayTimeMs ?? 0) - Player.observeRoom.resumePlayTimeMs) / 1000),
            [MaxObserver] = static logs => logs.MaxObserveCount,
            [WatingTime] = static logs => int.Max(0, logs.MatchWaitTime),
            [PlayMode] = static logs => (int)logs.MatchGameType,
            [Latency] = static _ => (int)((Server?.pingTime ?? 0) * 1000),
            [CurrentIP] = static _ => Server?.tcpSvr.host ?? "none",
            [LastIP] = static _ => Server?.tcpSvr.host ?? "none",
            [ChoiceColor] = static _ => Player.GetLumenTV_Heralds().ToString(),

            [MyTeam] = static _ => Player.PlayerTeam?.id ?? 0L,
            [TeamID] = static _ => Player.PlayerTeam?.id ?? 0L,
            [TeamScore] = static _ => Player.PlayerTeam?.seasonTeamPoint ?? 0,
        };

        /// <summary>Highest number of spectators at the same time.</summary>
        public int MaxObserveCount { get; set; }

        /// <summary>
        /// Fetched again on each access, so the static readers follow `MainSystem.userData` when it
        /// is replaced and hold no old reference.
        /// </summary>
        private static UserData Player => MainSystem.userData;

        private static GameMainForGantry Battle => MainSystem.GameMain;

        /// <summary>
        /// May be null, for which the score and Herald columns send 0. `MasteryOf` then uses the
        /// card that its caller passes.
        /// </summary>
        private static GameUser? Own => Battle.UserManager_.MyUser;

        /// <summary>
        /// May be null too, and the enemy columns then send 0. `StageIdx` asks for the game tier
        /// only if both users are there.
        /// </summary>
        private static GameUser? Enemy => Battle.UserManager_.EnemyUser;

        /// <summary>
        /// A spectator's battle is described by `observeRoom`, not by `gameRoom`. The choice
        /// affects the game id, the friendly match flag and the game type by which `EloOf` finds
        /// its mode.
        /// </summary>
        private static UserData.BaseRoomInfo Room => Battle.IsObserve ? Player.observeRoom : Player.gameRoom;

        /// <summary>
        /// Null while no server is selected. The latency is then logged as 0 and the two IP columns
        /// as "none".
        /// </summary>
        private static PingTester.Server? Server => TcpServerSelector.Instance.SelectedMatchingSvr;

        /// <summary>
        /// Arena battles count in Elo, others in season points. `GetLadderPoint` picks its current
        /// value by the same condition, so change both together or it subtracts one kind of points
        /// from the other. With 1200 before and 1185 now it logs -15, since a ladder difference is
        /// not cut off at 0 as `Amount.Gain` is.
        /// </summary>
        private static int PointBefore => Battle.IsArena ? EloOf(Player.modes_Bef) : Player.m_PvpInfo_Bef?.seasonPoint ?? 0;

        /// <summary>
        /// Pairs the current balance with the one stored before the action. Both are read at the
        /// time of the call, so `gold_Bef` must still hold the old value when the log is built.
        /// </summary>
        private static Amount Gold => new(Player.gold, Player.gold_Bef);

        private static Amount Gems => new(Player.gem, Player.gem_Bef);

        /// <summary>
        /// Paid and free gems come from `USER`, unlike the total in `Gems`, and count as 0 now
        /// while `USER` is null.
        /// </summary>
        private static Amount PaidGems => new(Player.USER?.gemPaid ?? 0, Player.paidGem_Bef);

        private static Amount FreeGems => new(Player.USER?.gemFree ?? 0, Player.freeGem_Bef);

        /// <summary>
        /// The earlier value is the count of a stored item, while the current one is asked from the
        /// pass itself.
        /// </summary>
        private static Amount PassPoints => new(Player.CurrentLumenPass.GetPoint(), Player.lumenPassPointItem_Bef.count);

        /// <summary>Lists the sign-in services that are linked to the account, as numbers. "1" stands for an account without any.</summary>
        public static string GetLogConnectedChannels(Channels channels)
        {
            // Only an exact match counts as a guest. A combination of flags goes on to the list
            // below.
            if (channels == Channels.Guest)
                return "1";
            // `HasFlag` keeps the entries whose bits are all set in `channels`. Sorting by value
            // makes the text independent of the order in `ChannelCodes`: flags with the values 8
            // and 2 give "2,8".
            IEnumerable<Channels> linked = ChannelCodes
                .Select(static channel => channel.Flag)
                .Where(flag => channels.HasFlag(flag))
                .Order();
            // The query above runs only here. If no entry matches, the text is empty, not "1".
            return string.Join(',', linked.Select(static flag => ((int)flag).ToString(CultureInfo.InvariantCulture)));
        }

        /// <summary>
        /// Ids of the cards that are new in their slot, or of all cards if there was no deck before. Empty if the decks have different
        /// numbers of slots.
        /// </summary>
        public static string GetLogCardChangeList(SimpleDeck? previous, SimpleDeck? now)
        {
            // A missing current deck counts as one without slots and ends in an empty text.
            K.NetworkPackets.SimpleDeckSlot[] slots = now?.slots ?? [];
            // Slots are compared by position, so the lengths must agree. A previous deck whose
            // `slots` is null also returns here, because null differs from any length; `IsChanged`
            // relies on that when it indexes the array.
            if (previous != null && previous.slots?.Length != slots.Length)
                return "";
            // This overload of `Where` passes the position in the unfiltered array, which
            // `IsChanged` needs to find the old card. Decks 11, 12, 13 and then 11, 15, 13 give
            // "15". Two swapped cards are both listed, since each is new in its slot.
            return string.Join('-', slots.Where(IsChanged).Select(static slot => slot.cardBaseId));

            // With a previous deck, a slot is listed only if it holds a card in both decks and the
            // ids differ. A change of level alone does not count.
            bool IsChanged(K.NetworkPackets.SimpleDeckSlot? slot, int i) =>
                slot != null && (previous == null || (previous.slots![i] is { } old && old.cardBaseId != slot.cardBaseId));
        }

        /// <summary>
        /// An arena battle qualifies whatever its play mode is.
        /// </summary>
        public static bool IsGameStartSendLog() => Battle.PlayMode_ is enumPlayMode.Multi or enumPlayMode.MultiWithAI || Battle.IsArena;

        /// <summary>
        /// Shares the start condition, so that the rules for the start and the end of a battle
        /// cannot drift apart.
        /// </summary>
        public static bool IsGameEndSendLog() => IsGameStartSendLog();

        public static bool IsObserveStartSendLog() => Battle.PlayMode_ is enumPlayMode.Observe or enumPlayMode.LumenTV;

        public static bool IsObserveEndSendLog() => IsObserveStartSendLog();

        /// <summary>Takes 1 to 4 as an <see cref="AIType"/>. Other numbers are ignored.</summary>
        public void SetLogAIType(int type)
        {
            // 0 does not reset the type: after 3, a call with 0 or 5 leaves 3, which `UseAI` goes
            // on sending.
            if (type is > 0 and <= (int)AIType.SEALEDDECKAI)
                LogAIType = (AIType)type;
        }

        /// <summary>The ids of the deck's cards in nine columns, and their levels in nine more.</summary>
        private static Column[] Cards()
        {
            // In an arena the cards come from the deck in the battle, elsewhere from the player's
            // current deck. Missing decks and short ones still give all 18 columns: with seven
            // cards, the last two ids and levels are 0.
            K.NetworkPackets.SimpleDeckSlot?[] cards = (Battle.IsArena ? Own?.Player_.deck?.cards : Player.GetCurrentDeck()?.slots) ?? [];
            return
            [
                .. Enumerable.Range(0, CardsOfDeck).Select(i => Is(Card1 + i, cards.ElementAtOrDefault(i)?.cardBaseId ?? 0)),
                .. Enumerable.Range(0, CardsOfDeck).Select(i => Is(CardLevel1 + i, cards.ElementAtOrDefault(i)?.level ?? 0)),
            ];
        }

        /// <summary>
        /// The hash is made on first use and then kept, so data loaded later does not change it. An
        /// empty result is not remembered, and the next call tries again.
        /// </summary>
        private static string GetDataHash()
        {
            if (dataHash.Length == 0)
                dataHash = DB.Instance.MakeLogHashData();
            return dataHash;
        }

        /// <summary>
        /// Finds the mode whose id equals the game type of the current room. Called with the modes
        /// of now and of before, it gives the two sides of the Elo difference. A missing array, a
        /// null entry or an unknown mode leads to 0.
        /// </summary>
        private static int EloOf(Modes[]? modes) =>
            Array.Find(modes ?? [], static mode => mode != null && mode.id == (int)Room.gameType)?.elo ?? 0;

        /// <summary>
        /// Mastery points of the player's Herald. In an arena, the player may fight with another Herald than <paramref name="known"/>, who
        /// leads his deck in the lobby. The points then come from the deck in the battle.
        /// </summary>
        private static int MasteryOf(Card? known) =>
            Own?.Player_.deck?.hr is { } herald && known?.cardBaseId != herald.cardBaseId ? herald.masteryPoint : known?.masteryPoint ?? 0;

        /// <param name="Known">Amount before the last change. Negative if it was not stored.</param>
        private readonly record struct Amount(int Now, int Known)
        {
            /// <summary>
            /// Falls back to the current amount if nothing was stored, so that gain and loss are
            /// both 0 instead of the whole balance. 0 is a real amount: 0 before and 500 now is a
            /// gain of 500, but -1 before and 500 now is none.
            /// </summary>
            public int Before => Known >= 0 ? Known : Now;

            /// <summary>
            /// A net change: if 100 came in and 40 was spent since the stored amount, this is 60
            /// and `Loss` is 0. At most one of the two is above 0.
            /// </summary>
            public int Gain => int.Max(0, Now - Before);

            public int Loss => int.Max(0, Before - Now);
        }
    }
}
