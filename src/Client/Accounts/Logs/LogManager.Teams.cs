using K.HTTP;
using K.Utils;
using static Orvick.VelmoraSDK.LogManager.enumLogColumnKey;

namespace Orvick;

public partial class VelmoraSDK
{
    // Logs of teams and their members. Each log has two numbers, such as 8 and 2, followed by its columns. `Is` sets the value of a column.
    // Columns without it, such as `TeamID`, get their value from `Readers`. `FQ7` is the number of days in a row on which the player was
    // active. `MappingKey` connects a log with those of the changed items and money.
    public partial class LogManager
    {
        private int prevTeamMemberGrade;

        /// <summary>The team that the player last tried to join. null after the result was logged.</summary>
        public Team? selectTeamData { get; set; }

        /// <summary>User id of the member whose grade the player last tried to change. -1 after the change was logged.</summary>
        public long selectMemeberUsn { get; set; }

        /// <summary>User id of the last player whose request to join was answered.</summary>
        public long ApproveMemberUid { get; set; }

        public void SetPrevMemeberGrade(long uid) => prevTeamMemberGrade = GradeOf(uid);

        public int GetPrevMemeberGrade() => prevTeamMemberGrade;

        public void CreateTeam() => SendWithChanges(8, 1, SendLog_CreateTeam);

        public void SendLog_CreateTeam(string mappingKey)
        {
            SendWithBase(8, 1, TeamID, Is(MappingKey, mappingKey), FQ7);
            MarketingSDK.MeasureEvent("create_team");
        }

        /// <param name="joinType">1 stands for joining at once, 0 for asking to be let in.</param>
        public void SendLog_JoinTeam(int joinType, int joinResult, long teamId, int teamScore)
        {
            SendWithBase(8, 2, Is(JoinType, joinType), Is(TeamID, teamId), Is(TeamScore, teamScore), Is(JoinTeamResult, joinResult), FQ7);
            MarketingSDK.MeasureEvent("join_team");
            selectTeamData = null;
        }

        public void SendLog_ApproveTeam(long uid, int result) =>
            SendWithBase(8, 3, Is(ApproveUsn, uid), TeamID, TeamScore, Is(ApproveTeamResult, result), FQ7);

        public void SendLog_LeaveTeam() => SendWithBase(8, 4, TeamID, TeamScore, FQ7);

        public void SendLog_KickTeam(long uid) => SendWithBase(8, 5, Is(KickUsn, uid), TeamID, TeamScore, FQ7);

        public void SendLog_BreakTeam() => SendWithBase(8, 6, TeamID, TeamScore, FQ7);

        public void SendLog_ChangeMemberGrade()
        {
            SendWithBase(
                8,
                7,
                Is(MemberUsn, selectMemeberUsn),
                Is(Grade_Bef, prevTeamMemberGrade),
                Is(Grade_Now, GradeOf(selectMemeberUsn)),
                TeamID,
                TeamScore,
                FQ7
            );
            selectMemeberUsn = -1;
        }

        public void TeamShop(TeamCardShopTradeResponse reply) =>
            SendWithChanges(
                8,
                10,
                key =>
                    SendWithBase(
                        8,
                        10,
                        TeamID,
                        TeamScore,
                        Is(ExchangeCardId, reply.cards is [{ } card, ..] ? card.cardBaseId : 0),
                        Is(MappingKey, key),
                        FQ7
                    ),
                () =>
                {
                    Add(cacheLogGetItemSB, VLLog.GetString(reply.modifyCards), VLLog.GetString(reply.modifyChargedItems));
                    SetVLLog_OverlapString(reply.goods);
                    foreach (Goods goods in reply.goodsList ?? [])
                        SetVLLog_OverlapString(goods);
                    // The price was paid in team coins, which are among the accumulated items.
                    Add(cacheLogUseItemSB, VLLog.GetString(reply.modifyAccumulateItems));
                }
            );

        public void TeamMissionReward(int missionType, int totalPoint, int totalTier, int contribution, RewardResponse reply) =>
            SendWithChanges(
                8,
                11,
                key =>
                    SendWithBase(
                        8,
                        11,
                        Is(TeamMissionType, missionType),
                        Is(TeamMissionTotalPoint, totalPoint),
                        Is(TeamMissionTotalTier, totalTier),
                        Is(TeamMissionMyContribution, contribution),
                        TeamID,
                        TeamScore,
                        Is(MappingKey, key),
                        FQ7
                    ),
                () => AddReward(reply)
            );

        public void SendLog_TeamReplaySharing(string replayId, int modeId, int friendly) =>
            SendWithBase(9, 2, Is(ReplayID, replayId), Is(PlayMode, modeId), Is(FriendlyMatchCheck, friendly), FQ7);

        private static int GradeOf(long uid) =>
            Player.GetTeamMember(uid) is { } member ? (int)TeamHelper.ConvertTeamGrade(member.clearance) : 0;
    }
}
