/*
 * Gives a friend and a team member one common shape, so that code which lists battles to watch
 * needn't tell them apart.
 */
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>A friend or a member of the team, in a battle that can be watched.</summary>
public sealed record LumenTVUserData(
    long uid,
    string nick,
    int rankId,
    int playerIcon,
    int hrId,
    int hrSkinId,
    int mastertyPoint,
    int point,
    TcpUserInfo tcpUserinfo
)
{
    /// <summary>
    /// The season rank fills rankId here, while a friend's comes from rank. Arguments go by
    /// position and most are ints, so two swapped ones would still compile.
    /// </summary>
    public static LumenTVUserData Of(TeamMember member, TcpUserInfo info) =>
        new(
            member.uid,
            member.nick,
            member.seasonRank,
            member.iconId,
            member.lastHrId,
            member.lastHrSkinId,
            member.lastHrMasteryPoint,
            member.point,
            info
        );

    public static LumenTVUserData Of(Friend friend, TcpUserInfo info) =>
        new(
            friend.uid,
            friend.nick,
            friend.rank,
            friend.iconId,
            friend.lastHrId,
            friend.lastHrSkinId,
            friend.lastHrMasteryPoint,
            friend.point,
            info
        );
}
