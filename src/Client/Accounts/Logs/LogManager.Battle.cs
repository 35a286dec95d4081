/*
 * Sends the numbered logs of online battles, searches for opponents, drafts, tutorials and watched
 * battles. A `SendLog_` method lists the columns of one log and hands them to `Send` or
 * `SendWithBase`. `BeginBattle`, `GameEnd`, `TutorialEnd` and `TellMatchingServer` stand in front
 * of them: they choose the log, gather its values, or wrap it in `SendWithChanges`, which supplies
 * the mapping key. `DraftLog` is shared state that has to be filled during a draft before
 * `SendLog_Draft` reads it.
 */
using System.Globalization;
using K.HTTP;
using static Orvick.VelmoraSDK.LogManager.enumLogColumnKey;

namespace Orvick;

public partial class VelmoraSDK
{
    // Logs of the search for opponents, drafts, battles, spectators and tutorials. Each log has two numbers, such as 3 and 1. `Is` sets the
    // value of a column. Columns without it, such as `FQ7`, get their value from `Readers`. `mappingKey` connects a log with those of the
    // changed items and money.
    public partial class LogManager
    {
        /// <summary>
        /// Stays null until `DraftLog` is first read; read the property instead of this field.
        /// </summary>
        private KDraftLog? draftLog;

        /// <summary>
        /// Created on first use and then kept, so that values set at different steps of a draft end
        /// up in the same object.
        /// </summary>
        public KDraftLog DraftLog => draftLog ??= new();

        /// <summary>
        /// In an arena draft the id comes from the draft log, otherwise from `Enemy`, or is 0
        /// without one. The draft log starts with "0", which parses too, so a draft whose uid was
        /// not set gives 0 and doesn't turn to `Enemy`.
        /// </summary>
        private long EnemyUid =>
            Battle.PlayMode_ == enumPlayMode.ArenaDraft && long.TryParse(DraftLog.enemyUid, CultureInfo.InvariantCulture, out long uid)
                ? uid
                : Enemy?.UserId ?? 0;

        /// <summary>Logs the start of an online battle that the player fights or watches.</summary>
        public void BeginBattle()
        {
            // The measurements start anew here, before either log, so that a battle doesn't
            // inherit them from the one before.
            resetLatencyMs();
            // Begins with the number of observers present now, not with zero.
            MaxObserveCount = Player.GetObserverCount();
            if (IsGameStartSendLog())
                SendLog_GameStart((int)Player.gameRoom.gameType, EnemyUid);
            else if (IsObserveStartSendLog())
                SendLog_ObserveStart((int)Player.observeRoom.gameType);
        }

        /// <summary>
        /// `playMode` and `enemyUsn` are sent as the caller gives them, while `BeginBattle` takes
        /// them from the room and `EnemyUid`. The bare keys are filled by `Readers`, so the
        /// player's battle data must be in place before the call.
        /// </summary>
        public void SendLog_GameStart(int playMode, long enemyUsn) =>
            SendWithBase(
                3,
                1,
                [
                    Is(PlayMode, playMode),
                    FriendlyMatchCheck,
                    StageIdx,
                    MentalPoint,
                    UseAI,
                    IsText(EnemyUsn, enemyUsn),
                    Herald,
                    .. Cards(),
                    GameId,
                    EnemyHerald,
                    CellularType,
                    Latency,
                    GamePlayWinCount,
                    FQ7,
                    MasteryExp,
                    MasteryGrade,
                    EnemyMasteryExp,
                    EnemyMasteryGrade,
                ]
            );

        /// <summary>
        /// Goes through `Send` and therefore names `ChannelType`, `UserType` and `GamePlayCount`
        /// itself, which no log sent through `SendWithBase` here lists. Only the mode, the
        /// opponent, the team mission and the mapping key are given; the rest is read when the log
        /// is sent, so the result of the battle must be known by then.
        /// </summary>
        public void SendLog_GameEnd(int playMode, int teamMissionType, int teamMissionPoint, long enemyUsn, string mappingKey) =>
            Send(
                3,
                2,
                [
                    ChannelType,
                    FriendlyMatchCheck,
                    UserType,
                    GamePlayCount,
                    Is(PlayMode, playMode),
                    StageIdx,
                    MentalPoint,
                    UseAI,
                    IsText(EnemyUsn, enemyUsn),
                    MyLadderPoint_Bef,
                    GetLadderPoint,
                    MyLadderPoint,
                    MyLadderGrade_Bef,
                    MyLadderGrade,
                    EnemyLadderPoint_Bef,
                    PlayTime,
                    ScoreMy,
                    ScoreEnemy,
                    enumLogColumnKey.Result,
                    Herald,
                    .. Cards(),
                    GameId,
                    EnemyHerald,
                    MyGem,
                    MyPaidGem,
                    MyFreeGem,
                    MyGold,
                    MyLumenPoint_Bef,
                    GetLumenPoint,
                    MyLumenPoint,
                    MyTeam,
                    CellularType,
                    LatencyMin,
                    LatencyMax,
                    LatencyAverage,
                    LatencyMedian,
                    CurrentIP,
                    enumLogColumnKey.Region,
                    Is(MappingKey, mappingKey),
                    Reconnected,
                    SummonAllCount,
                    GameRoomSeedValue,
                    EventFrameTotal,
                    BundleVersion,
                    EnemyLadderGrade_Bef,
                    Is(TeamMissionPoint, teamMissionPoint),
                    Is(TeamMissionType, teamMissionType),
                    FQ7,
                    GamePlayWinCount,
                    MasteryExp_Bef,
                    GetMasteryExp,
                    MasteryExp,
                    MasteryGrade,
                    EnemyMasteryExp,
                    EnemyMasteryGrade,
                    MaxObserver,
                ]
            );

        /// <summary>
        /// Call this once the results of the battle are stored, since most columns are read from
        /// the current state.
        /// </summary>
        public void GameEnd(int teamMissionType, int teamMissionPoint)
        {
            // Read once, so that the log and the detail text name the same mode.
            int mode = (int)Room.gameType;
            // `SendWithChanges` passes the mapping key to the callback, which puts it into the
            // battle's log. `EnemyUid` is evaluated inside the callback, not here.
            SendWithChanges(
                3,
                2,
                key => SendLog_GameEnd(mode, teamMissionType, teamMissionPoint, EnemyUid, key),
                detail: mode.ToString(CultureInfo.InvariantCulture)
            );
            MarketingSDK.MeasureEvent("match_complete");
            // Cleared only after the log, which has a `Reconnected` column, so that the flag
            // doesn't carry over into the next battle.
            Player.Reconnected = false;
        }

        /// <summary>
        /// Carries no mapping key, unlike the log of the end, because a start brings no reward.
        /// </summary>
        public void SendLog_TutorialStart(int tutorialId) => Send(3, 3, ChannelType, Is(TutorialIdx, tutorialId));

        /// <summary>
        /// `completed` and `skippedIds` are finished texts; the caller joins the ids.
        /// </summary>
        public void SendLog_TutorialEnd(int tutorialId, int skipped, string completed, string skippedIds, string mappingKey) =>
            Send(
                3,
                4,
                ChannelType,
                Is(TutorialIdx, tutorialId),
                Is(TutorialSkip, skipped),
                Is(CompleteTutorialIdx, completed),
                Is(SkipTutorialIdx, skippedIds),
                Is(MappingKey, mappingKey)
            );

        /// <summary>
        /// The log gets its key from `SendWithChanges`, and the second callback supplies the goods
        /// that the tutorial brought.
        /// </summary>
        public void TutorialEnd(int tutorialId, int skipped, string completed, string skippedIds, Response? reply) =>
            SendWithChanges(
                3,
                4,
                key => SendLog_TutorialEnd(tutorialId, skipped, completed, skippedIds, key),
                () =>
                {
                    // Other replies, and null, add no goods; the callback for the log is passed on
                    // all the same.
                    if (reply is RewardResponse reward)
                        AddReward(reward);
                }
            );

        /// <summary>
        /// The waiting time is given by the caller, and the Herald comes from the current deck,
        /// with 0 if there is no deck. `SendLog_MatchingSuccess` leaves both to `Readers`.
        /// </summary>
        public void SendLog_MatchingCancel(int waitingSeconds) =>
            SendWithBase(3, 5, PlayMode, Is(WatingTime, waitingSeconds), Is(Herald, Player.GetCurrentDeck()?.hrId ?? 0), LastIP, FQ7);

        /// <summary>
        /// Only the opponent's id is given. `GameId` and the columns about the opponent come from
        /// `Readers`, so call this when the match is known.
        /// </summary>
        public void SendLog_MatchingSuccess(long enemyUsn) =>
            SendWithBase(
                3,
                6,
                PlayMode,
                FriendlyMatchCheck,
                IsText(EnemyUsn, enemyUsn),
                EnemyLadderPoint,
                WatingTime,
                GameId,
                CurrentIP,
                EnemyLadderGrade,
                FQ7,
                Herald,
                MasteryExp,
                MasteryGrade,
                EnemyMasteryExp,
                EnemyMasteryGrade
            );

        /// <summary>
        /// `CardList1 + i` and `EnemyChoiceCard1 + i` count through neighbouring enum members: i =
        /// 2 gives `CardList3` with the cards of step 3. A step without cards is sent as "0-0,0-0".
        /// If `Steps` grew to 5, i = 4 would run from the card lists into `EnemyChoiceCard1`, so
        /// the enum must grow with it.
        /// </summary>
        public void SendLog_Draft() =>
            SendWithBase(
                3,
                7,
                [
                    Is(MyDraftEloPoint, DraftLog.myElo),
                    Is(EnemyLadderPoint, DraftLog.enemyRankPoint),
                    Is(EnemyDraftEloPoint, DraftLog.enemyElo),
                    Is(MyHeraldList, DraftLog.myHRList),
                    Is(MyHerald, DraftLog.myChoiceHr),
                    Is(EnemyHerald, DraftLog.enemyChoiceHr),
                    .. Enumerable.Range(0, KDraftLog.Steps).Select(i => Is(CardList1 + i, DraftLog.GetCardList(i))),
                    .. Enumerable.Range(0, KDraftLog.Steps).Select(i => Is(EnemyChoiceCard1 + i, DraftLog.EnemyChoiceCards[i])),
                    Is(EnemyUsn, DraftLog.enemyUid),
                    Is(HRChoiceTime, DraftLog.hrChoiceTime),
                    Is(CardChoiceTime, DraftLog.cardChoiceTime),
                    GameId,
                    CurrentIP,
                    FQ7,
                ]
            );

        /// <summary>
        /// Uses `Send`, so `ChannelType`, `UserType` and `GamePlayCount` are listed here.
        /// </summary>
        public void SendLog_FirstAiMatchGameEnd() =>
            Send(3, 10, ChannelType, MyLadderPoint, MyLadderGrade, UserType, GamePlayCount, FQ7, MyAIScore, MyAIScoreNext);

        /// <summary>
        /// `playMode` is the mode of the watched room; `BeginBattle` takes it from `observeRoom`,
        /// not from `gameRoom`.
        /// </summary>
        public void SendLog_ObserveStart(int playMode) => SendWithBase(10, 1, Is(PlayMode, playMode), FriendlyMatchCheck, GameId, FQ7);

        /// <summary>
        /// Takes no arguments: each value comes from `Readers`, so send it before the state of the
        /// watched battle is dropped.
        /// </summary>
        public void SendLog_ObserveEnd() =>
            SendWithBase(10, 2, CellularType, LatencyMin, LatencyMax, LatencyAverage, LatencyMedian, GameId, ObserveTime, MaxObserver, FQ7);

        /// <summary>
        /// Rankings and ranks fill separate columns. All five parameters are int, so the compiler
        /// doesn't notice if a ranking and a rank are swapped.
        /// </summary>
        public void SendLog_LumenTVSearchSuccess(int priority, int ranking1, int ranking2, int rank1, int rank2) =>
            SendWithBase(
                10,
                3,
                WatingTime,
                CurrentIP,
                FQ7,
                Is(ExpandPriorityID, priority),
                Is(Player1_Ranking, ranking1),
                Is(Player2_Ranking, ranking2),
                Is(Player1_Rank, rank1),
                Is(Player2_Rank, rank2),
                ChoiceColor
            );

        /// <param name="population">Number of players who wait at the selected match server.</param>
        public void TellMatchingServer(int population) =>
            SendLog_SelectMatchingServer(
                string.Join('-', (TcpServerSelector.Instance.MatchingServers ?? []).Select(static server => server.host)),
                ((int)((Server?.pingTime ?? 0) * 1000)).ToString(CultureInfo.InvariantCulture),
                population.ToString(CultureInfo.InvariantCulture),
                Server?.tcpSvr.host ?? "0"
            );

        /// <summary>
        /// Sends finished texts. `TellMatchingServer` joins the hosts with '-' and turns the ping
        /// from seconds into whole milliseconds, cutting off the fraction: 0.0457 becomes "45".
        /// Without a selected server, ping and address are "0". `CurrentIP` is given here, whereas
        /// other logs leave it to `Readers`.
        /// </summary>
        public void SendLog_SelectMatchingServer(string servers, string ping, string userCount, string currentIp) =>
            Send(999, 1, ChannelType, Is(IP, servers), Is(Ping, ping), Is(UserCount, userCount), Is(CurrentIP, currentIp), CellularType);

        /// <summary>
        /// `Is` takes any object, so the type of the value matters: this passes the id 1234 as the
        /// text "1234", in the same form under each culture.
        /// </summary>
        private static Column IsText(enumLogColumnKey key, long number) => Is(key, number.ToString(CultureInfo.InvariantCulture));
    }
}
