using System.Globalization;
using K.HTTP;
using K.NetworkPackets;

namespace Orvick;

public partial class VelmoraSDK
{
    /// <summary>
    /// Records the player's actions for the publisher. Each record is called a log. It has two numbers for its kind, and columns whose
    /// order matters. If the server has turned this on, `HomeLog` writes the logs to a file on this computer. They go nowhere else. Main
    /// thread only.
    /// </summary>
    public partial class LogManager
    {
        /// <summary>
        /// Kinds of AI opponents, with the numbers that the server sends as `aiMatchType`. The home server only uses
        /// <see cref="SEALEDDECKAI"/>, in the mode <see cref="GAME_TYPE.Arena_sealed_trial"/>.
        /// </summary>
        public enum AIType
        {
            NONE,
            WAITAI,
            MENTAIAI,
            FRISTAI,
            SEALEDDECKAI,
        }

        public delegate void MonitorCallBack(int logId, int detailId, IReadOnlyDictionary<string, object?> columns, int columnCount);

        public delegate void itemChangeDelegate(
            int category1,
            int category2,
            string getItem,
            string useItem,
            string detailIdx,
            string mappingKey
        );

        public delegate void goodsChangeDelegate(int category1, int category2, string detailIdx, string mappingKey);

        /// <summary>
        /// What <see cref="SendWithChanges"/> sends after a log: a log of the changed items, and one of the changed money. null if that log
        /// is not sent.
        /// </summary>
        public sealed record LogMappingInfo(itemChangeDelegate? itemChangeDel, goodsChangeDelegate? goodsChangeDel);

        // Errors of join requests that are logged.
        private const int TeamFull = (int)K.HTTP.Result.TEAM_FULL;
        private const int AlreadyMember = (int)K.HTTP.Result.MEMBER_ALREADY;

        public static MonitorCallBack? monitorCallBack;

        private readonly OrderedDictionary<string, object?> logDataDic = [];
        private readonly Dictionary<string, LogMappingInfo> logMappingInfoDic = [];
        private readonly List<long> cacheLatencyMs = [];
        private long minInGameLatencyMs;
        private long maxInGameLatencyMs;
        private long sumInGameLatencyMs;

        public LogManager() => SetLogMappingInfoDic();

        /// <summary>
        /// The kind of AI opponent that the server has announced for the last match. The server announces AI opponents only in the mode
        /// <see cref="GAME_TYPE.Arena_sealed_trial"/>. In other modes they look like normal players and count as <see cref="AIType.NONE"/>.
        /// </summary>
        public AIType LogAIType { get; set; }

        /// <summary>Seconds that the last search for a battle took.</summary>
        public int MatchWaitTime { get; set; }

        public GAME_TYPE MatchGameType { get; set; }

        public int AIGroupIDNext { get; set; }

        /// <summary>
        /// Number of reset coins that the player had before he last reset the match reward boxes. A reset coin makes the reset free.
        /// </summary>
        public int PrevResetCoinCheck { get; set; }

        public static string createLogKey(int logId, int detailId) => string.Create(CultureInfo.InvariantCulture, $"{logId}_{detailId}");

        public LogMappingInfo? getMappingInfo(string key) => logMappingInfoDic.GetValueOrDefault(key);

        public void SendLog(int logId, int detailId, OrderedDictionary<string, object?> columns)
        {
            VelmoraS.Log.SendGameLog(logId, detailId, MainSystem.userData.userId.ToString(CultureInfo.InvariantCulture), columns);
            monitorCallBack?.Invoke(logId, detailId, columns, columns.Count);
        }

        public void resetLatencyMs()
        {
            minInGameLatencyMs = maxInGameLatencyMs = sumInGameLatencyMs = 0;
            cacheLatencyMs.Clear();
        }

        public void backUpLatencyMs(long ms)
        {
            if (ms > 0 && (minInGameLatencyMs == 0 || ms < minInGameLatencyMs))
                minInGameLatencyMs = ms;
            maxInGameLatencyMs = long.Max(maxInGameLatencyMs, ms);
            cacheLatencyMs.Add(ms);
            sumInGameLatencyMs += ms;
        }

        /// <summary>
        /// Logs requests to join a team, and approvals of such requests, that the server refused because the team is full or the player has
        /// a team already. Windows can't log these, because they get no reply after such an error.
        /// </summary>
        public void SetVLLog_ErrorPopup(int resultCode, Response? response)
        {
            if (resultCode is not (AlreadyMember or TeamFull))
                return;
            switch (response)
            {
                case TeamJoinRequestAcceptResponse accept:
                    SendLog_ApproveTeam(ApproveMemberUid, accept.ApproveTeamResult);
                    break;
                case TeamJoinResponse join:
                    SendLog_JoinTeam(1, join.JoinTeamResult, selectTeamData?.id ?? 0, selectTeamData?.seasonTeamPoint ?? 0);
                    break;
                case TeamJoinRequestResponse join:
                    SendLog_JoinTeam(0, join.JoinTeamResult, selectTeamData?.id ?? 0, selectTeamData?.seasonTeamPoint ?? 0);
                    break;
            }
        }

        /// <summary>
        /// Lists the logs that <see cref="SendWithChanges"/> can send, by their two numbers. `items` and `goods` tell whether logs of the
        /// changed items and of the changed money follow. Entries for logs that don't use that method have no effect.
        /// </summary>
        private void SetLogMappingInfoDic()
        {
            void Add(string keys, bool items, bool goods)
            {
                foreach (string key in keys.Split(' '))
                    logMappingInfoDic.Add(key, new LogMappingInfo(items ? ItemChange : null, goods ? GoodsChange : null));
            }
            Add("2_3 3_4 5_1 5_4 6_1 7_2 7_3 7_4 7_5 7_6 7_7 7_8 7_9 7_10 8_9 8_10 8_11", true, true);
            Add("3_2 3_9 4_1 5_2 6_2 8_1", false, true);
            Add("8_8", true, false);
        }

        private void SendWithBase(int logId, int detailId, params ReadOnlySpan<Column> own) =>
            Send(
                logId,
                detailId,
                [
                    enumLogColumnKey.ChannelType,
                    enumLogColumnKey.MyLadderPoint,
                    enumLogColumnKey.MyLadderGrade,
                    enumLogColumnKey.UserType,
                    enumLogColumnKey.GamePlayCount,
                    .. own,
                ]
            );

        private void Send(int logId, int detailId, params ReadOnlySpan<Column> columns)
        {
            logDataDic.Clear();
            foreach (Column column in columns)
                logDataDic.Add(column.Key.ToString(), column.IsGiven ? column.Value : Readers[column.Key](this));
            SendLog(logId, detailId, logDataDic);
        }

        /// <summary>
        /// Sends a log, then the logs of the items and money that the action has changed. All of them have the same mapping key. Sends
        /// nothing if the log is missing in <see cref="SetLogMappingInfoDic"/>.
        /// </summary>
        /// <param name="addItems">Writes the gained and the used items to `cacheLogGetItemSB` and `cacheLogUseItemSB`.</param>
        private void SendWithChanges(int logId, int detailId, Action<string> send, Action? addItems = null, string detail = "")
        {
            string key = GetMappingKey();
            if (getMappingInfo(createLogKey(logId, detailId)) is not { } info)
                return;
            send(key);
            ClearCacheLogString();
            addItems?.Invoke();
            cacheLogDetilIdxSB.Append(detail);
            info.goodsChangeDel?.Invoke(logId, detailId, cacheLogDetilIdxSB.ToString(), key);
            info.itemChangeDel?.Invoke(
                logId,
                detailId,
                cacheLogGetItemSB.ToString(),
                cacheLogUseItemSB.ToString(),
                cacheLogDetilIdxSB.ToString(),
                key
            );
        }
    }
}
