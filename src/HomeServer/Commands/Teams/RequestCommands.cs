/*
 * Keeps the waiting list of a team, `team.requests`. A player adds himself with `Ask` and can take
 * himself off with `Withdraw`; a master or submaster reads the list and settles an entry with
 * `Decide`, which removes it whether he accepts or not. A player can wait at several teams at
 * once, and no list is kept per player, so `OwnRequests` collects his entries from the teams
 * whenever they are shown or counted.
 */
using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Requests to join a closed team.</summary>
[Commands]
public static class RequestCommands
{
    /// <summary>
    /// Limit for one team. A full list doesn't refuse a new request but drops the oldest.
    /// </summary>
    private const int MostWaiting = 100;

    public static Response Ask(Call call, TeamJoinRequestRequest request)
    {
        Account account = call.Account;
        TeamState team = call.Accounts.Teams.Change(request.id) ?? throw new Refusal(Result.TEAM_WRONG_TAG);
        // Answers with an error in a normal reply instead of a `Refusal`, because the reply also
        // carries why and when the player left his last team.
        if (TeamCalls.IsCoolingDown(account, call.Now))
            return new TeamJoinRequestResponse
            {
                _error = (int)Result.TEAM_JOIN_COOLDOWN,
                deportType = account.leftTeamReason,
                deportTimestamp = account.leftTeamTime,
            };
        call.CheckDoor(team);
        // Counts the player's requests at all teams, including one that already waits at this
        // team, because that one is removed only afterwards.
        if (OwnRequests(call).Length >= DB.Instance.ConfigData.TEAM_JOIN_REQUEST_MAX)
            throw new Refusal(Result.NEED_REFRESH);
        // Keeps at most one request per player in a team. Asking again replaces the old entry and
        // moves the player to the end, where he is dropped last.
        team.requests.RemoveAll(old => old.uid == account.user.uid);
        // A snapshot of the player at this moment. Later changes to his name or rank don't reach
        // the list unless he asks again.
        TeamJoinUser wish = new()
        {
            uid = account.user.uid,
            nick = account.user.nick,
            iconId = account.user.iconId,
            seasonPoint = account.pvp.seasonPoint,
            seasonRank = account.pvp.seasonRank,
            t = (int)call.Now,
        };
        (wish.lastHrId, wish.lastHrSkinId, wish.lastHrMasteryPoint) = account.CurrentHerald;
        team.requests.Add(wish);
        if (team.requests.Count > MostWaiting)
            team.requests.RemoveAt(0);
        call.Api.Chat.Changed(team);
        return new TeamJoinRequestResponse { teamName = team.team.name, JoinTeamResult = 1 };
    }

    public static Response List(Call call, TeamJoinRequestListRequest request) =>
        new TeamJoinRequestListResponse { list = [.. call.TeamAs(TeamCalls.Master, TeamCalls.SubMaster).requests] };

    public static Response Decide(Call call, TeamJoinRequestAcceptRequest request)
    {
        TeamState team = call.TeamAs(TeamCalls.Master, TeamCalls.SubMaster);
        // The removal is the first condition on purpose: it has to run in every case. If the guest
        // has meanwhile joined a team, his outdated entry is gone too, and the reply shows the
        // list without it.
        if (
            team.requests.RemoveAll(one => one.uid == request.fuid) == 0
            || call.Accounts.Find(request.fuid) is not { } guest
            || TeamCalls.FindOwn(call, guest) != null
        )
            return new TeamJoinRequestAcceptResponse
            {
                _error = (int)Result.TEAM_JOIN_CANCELED,
                list = [.. team.requests],
                team = call.Show(team),
            };
        // Only accepting needs a free place, so requests to a full team can still be rejected.
        if (request.accept && team.team.members.Count >= ServerTables.Rewards.Config.team_max_members)
            throw new Refusal(Result.TEAM_FULL);
        if (request.accept)
            call.Admit(team, request.fuid, TeamCalls.Regular);
        else
            call.Api.Chat.Changed(team);
        return new TeamJoinRequestAcceptResponse
        {
            list = [.. team.requests],
            team = call.Show(team),
            ApproveTeamResult = request.accept ? 1 : 0,
        };
    }

    public static Response ListOwn(Call call, TeamJoinMyRequestListRequest request) =>
        new TeamJoinMyRequestListResponse { list = OwnRequests(call) };

    public static Response Withdraw(Call call, TeamJoinRequestCancelRequest request)
    {
        // An unknown team or a request that is already gone is no error. The chat is told only if
        // something was removed, and the player gets his remaining requests either way.
        if (call.Accounts.Teams.Change(request.id) is { } team && team.requests.RemoveAll(one => one.uid == call.Account.user.uid) > 0)
            call.Api.Chat.Changed(team);
        return new TeamJoinRequestCancelResponse { list = OwnRequests(call) };
    }

    /// <summary>
    /// Pairs each request with its team, keeps the player's own and describes the team in each
    /// entry. A player who waits at two teams gets two entries, and `Ask` uses that length as his
    /// count.
    /// </summary>
    private static TeamJoin[] OwnRequests(Call call) =>
        [
            .. call.AllTeams()
                .SelectMany(static team => team.requests, static (team, request) => (Team: team.team, Request: request))
                .Where(asked => asked.Request.uid == call.Account.user.uid)
                .Select(static asked => new TeamJoin
                {
                    t = asked.Request.t,
                    memcnt = asked.Team.members.Count,
                    name = asked.Team.name,
                    sticker = asked.Team.sticker,
                    tag = asked.Team.tag,
                    country = asked.Team.country,
                    id = asked.Team.id,
                    isPublic = asked.Team.isPublic,
                    rankLimit = asked.Team.rankLimit,
                }),
        ];
}
