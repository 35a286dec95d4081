using System.Globalization;
using System.Text;
using K.HTTP;
using K.Utils;
using static Orvick.VelmoraSDK.LogManager.enumLogColumnKey;

namespace Orvick;

public partial class VelmoraSDK
{
    // Logs of rewards that the player takes, and of replays that he watches. Each log has two numbers, such as 7 and 2. `Is` sets the value
    // of a column. Columns without it, such as `FQ7`, get their value from `Readers`. `key` connects the log with those of the changed
    // items and money.
    public partial class LogManager
    {
        public enum KModeRewardType
        {
            None,
            CompleteReward,
            AdditionalReward,
            CompleteAndAdditionalReward,
        }

        /// <summary>The arena reward that the player is taking. Its values are set one by one.</summary>
        public sealed class KModeReward
        {
            public int modeRewardId { get; private set; }

            public KModeRewardType modeRewardType { get; private set; }

            public int winCount { get; private set; }

            public void SetModeInfo(int rewardId) => modeRewardId = rewardId;

            public void SetModeRewardType(KModeRewardType type) => modeRewardType = type;

            public void SetModeWinCount(int winCount) => this.winCount = winCount;
        }

        private const string MatchRewardDetail = "101";

        private KModeReward? modeReward;

        public KModeReward ModeReward => modeReward ??= new();

        public void MatchReward(MatchRewardGetResponse reply, MatchRewardData data) =>
            SendWithChanges(
                7,
                2,
                key => SendWithBase(7, 2, Is(MatchRewardID, data.id), Is(MappingKey, key), FQ7),
                () => AddReward(reply),
                detail: MatchRewardDetail
            );

        /// <param name="passType">A <see cref="LumenPassRewardEnum"/>, or 4 for all rewards at once.</param>
        /// <param name="point">Points of the pass at which the reward is reached. 0 for all rewards at once.</param>
        public void LumenPassReward(RewardResponse reply, int passType, int point = 0) =>
            SendWithChanges(
                7,
                3,
                key =>
                    SendWithBase(
                        7,
                        3,
                        Is(LumenPassType, passType),
                        Is(MappingKey, key),
                        MyLumenPoint,
                        LumenPassSeasonID,
                        Is(LumenPassRewardPoint, point),
                        FQ7
                    ),
                () => AddReward(reply)
            );

        public void LumenPassQuestClear(int[] questIds) =>
            SendWithChanges(4, 1, key => SendWithBase(4, 1, Is(LumenPassQuestID, VLLog.GetString(questIds)), Is(MappingKey, key), FQ7));

        public void SendLogModeReward(RewardResponse reply, ModeInfoData? mode) =>
            SendWithChanges(
                7,
                4,
                key =>
                    SendWithBase(
                        7,
                        4,
                        Is(ModeRewardID, ModeReward.modeRewardId),
                        Is(enumLogColumnKey.ModeRewardType, (int)ModeReward.modeRewardType),
                        Is(WinCount, ModeReward.winCount),
                        Is(MappingKey, key),
                        FQ7
                    ),
                () => AddReward(reply),
                detail: mode?.m_Table?.MODE_ID.ToString(CultureInfo.InvariantCulture) ?? ""
            );

        public void InboxReward(MessageReadResponse reply, long sn)
        {
            string? mail = reply.goods?.mailId.ToString(CultureInfo.InvariantCulture);
            SendWithChanges(
                7,
                5,
                key => SendWithBase(7, 5, Is(MailID, mail), Is(InboxIdx, sn), Is(MappingKey, key), FQ7),
                () => AddReward(reply, isMail: true),
                detail: mail ?? ""
            );
        }

        public void InboxRewardAll(RewardResponse reply, List<long>? sns)
        {
            StringBuilder mails = new();
            foreach (Goods goods in (reply.goodsList ?? []).Prepend(reply.goods).OfType<Goods>())
                if (goods is { mailId: not 0, reward: { } reward })
                    VLLog.SetVLLogString(mails, VLLog.GetMailBoxItem(reward.type, reward.id, reward.receive, goods.mailId));
            SendWithChanges(
                7,
                6,
                key =>
                    SendWithBase(
                        7,
                        6,
                        Is(MailIDAll, mails.ToString()),
                        Is(InboxIdx_Start, sns?.FirstOrDefault() ?? 0),
                        Is(InboxIdx_Count, sns?.Count ?? 0),
                        Is(MappingKey, key),
                        FQ7
                    ),
                () => AddReward(reply, isMail: true),
                detail: mails.ToString()
            );
        }

        /// <summary>
        /// Logs the reward for the player's place in the ranking. If there is none for this place, logs the one for his rank. In the log
        /// format this is his rank in the new season, although he is rewarded for the highest one of the last season.
        /// </summary>
        public void SeasonRankingReward(int ranking, RankerRewardResponse reply)
        {
            RankRewardProperty? row = DB.Instance.GetCurrentRankRewardTable(ranking, reply.pvp?.seasonRank ?? 0);
            SendWithChanges(
                7,
                7,
                key =>
                    SendWithBase(
                        7,
                        7,
                        Is(RewardType, (int)(row?.RANK_TYPE ?? 0)),
                        Is(RewardValue, row?.RANK_VALUE ?? 0),
                        Is(MappingKey, key),
                        FQ7
                    ),
                () => AddReward(reply)
            );
        }

        public void AttendanceReward(RewardResponse reply, Attendance? day) =>
            SendWithChanges(
                7,
                8,
                key =>
                    Send(
                        7,
                        8,
                        ChannelType,
                        MyLadderPoint,
                        MyLadderGrade,
                        UserType,
                        Is(AttendanceType, day?.attendanceType ?? 0),
                        Is(AttendanceGroupID, day?.attendanceId ?? 0),
                        Is(AttendanceDay, day?.rewardDay ?? 0),
                        Is(MappingKey, key),
                        FQ7
                    ),
                () => AddReward(reply)
            );

        public void RankPointReward(int groupId, RankPointRewardGetResponse reply) =>
            SendWithChanges(
                7,
                9,
                key => SendWithBase(7, 9, Is(GetRewardGroupID, groupId), Is(MappingKey, key), FQ7),
                () => AddReward(reply)
            );

        public void SendLog_HRVictoryReward(int heraldId, int winCount, string mappingKey) =>
            SendWithBase(7, 10, Is(Herald, heraldId), Is(VictoryCount, winCount), Is(MappingKey, mappingKey));

        public void SendLog_ReplayPlay(string replayId, int modeId, int friendly) =>
            SendWithBase(9, 1, Is(ReplayID, replayId), Is(PlayMode, modeId), Is(FriendlyMatchCheck, friendly), FQ7);
    }
}
