using K.HTTP;
using K.Utils;
using static Orvick.VelmoraSDK.LogManager.enumLogColumnKey;

namespace Orvick;

public partial class VelmoraSDK
{
    // Teams, and what goes on in them.
    public partial class LogManager
    {
        private int prevTeamMemberGrade;

        /// <summary>Which the player last asked to join.</summary>
        public Team? selectTeamData { get; set; }

        /// <summary>Whose grade is being changed; -1 = nobody's.</summary>
        public long selectMemeberUsn { get; set; }

        /// <summary>Whose wish to join is being answered.</summary>
        public long ApproveMemberUid { get; set; }

        public void SetPrevMemeberGrade(long uid) => prevTeamMemberGrade = GradeOf(uid);

        public int GetPrevMemeberGrade() => prevTeamMemberGrade;

        public void CreateTeam() => Follow(8, 1, SendLog_CreateTeam);

        public void SendLog_CreateTeam(string mappingKey)
        {
            SendWithBase(8, 1, TeamID, Is(MappingKey, mappingKey), FQ7);
            MarketingSDK.MeasureEvent("create_team");
        }

        /// <param name="joinType">1 = anybody may join, 0 = he was asked to be let in.</param>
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
            Follow(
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
                    // the coins of the team are what it cost
                    Add(cacheLogUseItemSB, VLLog.GetString(reply.modifyAccumulateItems));
                }
            );

        public void TeamMissionReward(int missionType, int totalPoint, int totalTier, int contribution, RewardResponse reply) =>
            Follow(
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
                () => TakeReward(reply)
            );

        public void SendLog_TeamReplaySharing(string replayId, int modeId, int friendly) =>
            SendWithBase(9, 2, Is(ReplayID, replayId), Is(PlayMode, modeId), Is(FriendlyMatchCheck, friendly), FQ7);

        private static int GradeOf(long uid) =>
            Player.GetTeamMember(uid) is { } member ? (int)TeamHelper.ConvertTeamGrade(member.clearance) : 0;
    }
}
