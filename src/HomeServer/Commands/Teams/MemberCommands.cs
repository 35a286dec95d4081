/*
 * Lets a team's members change its notice, settings, name and grades, remove a member and invite
 * players. Commands that need a grade get the team through `call.TeamAs` with the accepted grades,
 * the others through `call.Team()`, and the changes are made in the `TeamState` itself.
 * Invitations and link tokens are only stored here: `TeamCommands.Join` reads `invited` and
 * `tokens` later to let players into a closed team. Both lists have a limit and drop their oldest
 * entry first.
 */
using K.HTTP;
using K.Shop;

namespace RuneClash.HomeServer;

/// <summary>Managing a team and its members, and inviting others. Some of it needs a certain grade.</summary>
[Commands]
public static class MemberCommands
{
    /// <summary>
    /// Compared with `TeamCalls.WidthOf`, not with the number of characters.
    /// </summary>
    private const int LongestNotice = 100;
    private const int MostInvited = 200;

    public static Response WriteNotice(Call call, TeamNoticeRequest request)
    {
        TeamState team = call.TeamAs(TeamCalls.Master, TeamCalls.SubMaster);
        if (TeamCalls.WidthOf(request.notice) > LongestNotice)
            throw new Refusal(Result.MEMBER_NOT_AUTHORIZED);
        // The reply takes the notice from the team, so the sender sees the masked text that was
        // stored and not his own input.
        team.team.notice = ServerTables.Words.MaskAnywhere(request.notice);
        return new TeamNoticeResponse { tag = team.team.tag, notice = team.team.notice };
    }

    public static Response Set(Call call, TeamSettingRequest request)
    {
        TeamState team = call.TeamAs(TeamCalls.Master);
        team.team.sticker = request.sticker;
        team.team.isPublic = request.isPublic;
        team.team.rankLimit = TeamCommands.RankLimitFor(request.rankLimit);
        call.Api.Chat.Changed(team);
        return new TeamSettingReponse { team = call.Show(team) };
    }

    public static Response Rename(Call call, TeamNameChangeRequest request)
    {
        TeamState team = call.TeamAs(TeamCalls.Master);
        Bag bag = new(call);
        bag.Pay(ServerTables.PriceOf(CONTENT_PRODUCT_TYPE.TEAM_NAME_CHANGE) ?? throw new Refusal(Result.SHOP_LIST_CHANGED));
        // The team's own id keeps its present name from counting as taken, so a change of only
        // upper and lower case is possible.
        team.team.name = TeamCommands.NameFor(call, request.name, team.id);
        team.team.renameTimestamp = call.Now;
        call.Api.Chat.Changed(team);
        return new TeamNameChangeResponse
        {
            user = call.Account.user,
            items = bag.Items,
            team = call.Show(team),
        };
    }

    public static Response Kick(Call call, TeamKickRequest request)
    {
        TeamState team = call.TeamAs(TeamCalls.Master);
        // The master can't kick himself. He goes through `TeamCommands.Leave` or `BreakUp`, which
        // check that no members stay behind without a master.
        if (request.fuid == call.Account.user.uid || team.Find(request.fuid) == null)
            throw new Refusal(Result.MEMBER_NOT_FOUND);
        call.Dismiss(team, request.fuid, enumTeamJoinRejectReason.Kicked);
        return new TeamKickResponse { team = call.Show(team) };
    }

    /// <summary>
    /// Changes the grade of a member. A team has only one master. When he makes another member master, he becomes submaster.
    /// </summary>
    public static Response Promote(Call call, TeamPromoteRequest request)
    {
        TeamState team = call.TeamAs(TeamCalls.Master);
        TeamMember member = team.Find(request.fuid) ?? throw new Refusal(Result.MEMBER_NOT_FOUND);
        // The grade comes from the client, so only these three values are accepted. The caller is
        // excluded because he would otherwise lose the master's grade without a successor.
        if (
            member.uid == call.Account.user.uid
            || !new[] { TeamCalls.Master, TeamCalls.SubMaster, TeamCalls.Regular }.Contains(request.clearance)
        )
            throw new Refusal(Result.MEMBER_NOT_AUTHORIZED);
        // The member is never the caller here, so the two assignments change different entries and
        // exactly one of the two ends as master.
        if (request.clearance == TeamCalls.Master)
            team.Find(call.Account.user.uid)!.clearance = TeamCalls.SubMaster;
        member.clearance = request.clearance;
        call.Api.Chat.Changed(team);
        return new TeamPromoteResponse { team = call.Show(team) };
    }

    public static Response OwnGrade(Call call, TeamMyClearanceRequest request) =>
        new TeamMyClearanceResponse { clearance = call.Team().Find(call.Account.user.uid)!.clearance };

    /// <summary>
    /// Invites a friend. For him the team then counts as public. Refuses the command if he has a team, because the client may not know that
    /// yet.
    /// </summary>
    public static Response Invite(Call call, TeamInviteRequest request)
    {
        TeamState team = call.Team();
        if (!call.Account.friends.Contains(request.fuid))
            throw new Refusal(Result.NO_FRIEND_ACCOUNT);
        if (call.Accounts.Find(request.fuid) is { } friend && TeamCalls.FindOwn(call, friend) != null)
            throw new Refusal(Result.MEMBER_ALREADY);
        Invite(team, request.fuid);
        return new TeamInviteResponse();
    }

    public static Response InviteAll(Call call, TeamInviteMassRequest request)
    {
        TeamState team = call.Team();
        // Members and players who are already invited are skipped by the overload below, so
        // repeating the command adds no duplicates.
        call.Account.friends.ForEach(friend => Invite(team, friend));
        return new TeamInviteMassResponse();
    }

    public static Response MakeLink(Call call, TeamInviteLinkRequest request)
    {
        TeamState team = call.Team();
        team.tokens.Add(Battles.NewKey());
        // The new token is at the end and the oldest at index 0, so the reply can read the new one
        // with `[^1]` after the removal. With a limit of 30, the 31st link makes the first one
        // useless.
        if (team.tokens.Count > ServerTables.Rewards.Config.team_max_members)
            team.tokens.RemoveAt(0);
        return new TeamInviteLinkResponse { tag = team.team.tag, token = team.tokens[^1] };
    }

    private static void Invite(TeamState team, long uid)
    {
        if (team.Find(uid) != null || team.invited.Contains(uid))
            return;
        // New entries go to the end, so index 0 holds the oldest invitation. The 201st entry
        // pushes it out, and that player then needs a new invitation or a token.
        team.invited.Add(uid);
        if (team.invited.Count > MostInvited)
            team.invited.RemoveAt(0);
    }
}
