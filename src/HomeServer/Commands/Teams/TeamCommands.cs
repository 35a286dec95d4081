/*
 * Carries a team from its founding to its removal and lets players find and compare teams. `Found`
 * and `Join` both bring the player in through `call.Admit`; `Leave` and `BreakUp` both take him
 * out through `call.Dismiss` and then call `RemoveWhenEmpty`, so a team doesn't outlast its last
 * member. `Search`, `Info` and `Ranking` only read, going through `call.AllTeams()`. `NameFor` and
 * `RankLimitFor` check what the client sends, and `MemberCommands` uses them too, so the same
 * rules hold for founding and for later changes.
 */
using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Finding, founding, joining and leaving a team, and the ranking of the teams.</summary>
[Commands]
public static class TeamCommands
{
    /// <summary>
    /// Counted in characters, while `LongestName` is compared with `TeamCalls.WidthOf`.
    /// </summary>
    private const int ShortestName = 2;
    private const int LongestName = 14;

    /// <summary>
    /// Values of <see cref="TeamSearchRequest.menu"/>. With <see cref="OwnCountry"/> the country only sorts the teams, with all other
    /// values it filters them. <see cref="CountryAndRank"/> also filters by rank.
    /// </summary>
    private const int OwnCountry = 0;
    private const int CountryAndRank = 2;

    /// <summary>
    /// Limits both the search results and the teams listed in the ranking.
    /// </summary>
    private const int MostFound = 50;
    private const int CountryLetters = 2;

    public static Response Own(Call call, TeamListRequest request)
    {
        // A player without a team is a normal case here: the team and its mission are then null,
        // and the rest of the reply is still filled.
        TeamState? team = TeamCalls.FindOwn(call, call.Account);
        return new TeamListResponse
        {
            team = team == null ? null : call.Show(team),
            teamMission = team?.mission,
            chargedItems = [Charger.Of(call.Account, Charger.Donation, call.Now)],
            deportTimestamp = call.Account.leftTeamTime,
        };
    }

    public static Response Found(Call call, TeamCreateRequest request)
    {
        Account account = call.Account;
        if (TeamCalls.FindOwn(call, account) != null)
            throw new Refusal(Result.MEMBER_ALREADY);
        if (account.pvp.topRank < DB.Instance.ConfigData.TEAM_CREATE_RANK_LIMIT)
            throw new Refusal(Result.INSUFFICIENT_RANK);
        Bag bag = new(call);
        bag.Pay(Prize.Gold, DB.Instance.ConfigData.TEAM_CREATE_REQUIRE_GOLD);
        // Read once, because the same number has to serve as the team's id, as its tag and as its
        // key in the store.
        long id = call.Accounts.Teams.NextId;
        // `team = { ... }` without `new` fills the object that `TeamState` already holds and
        // doesn't replace it. A country that isn't two letters long gives way to the founder's
        // own.
        TeamState team = new()
        {
            team =
            {
                id = id,
                tag = $"{id}",
                name = NameFor(call, request.name),
                country = request.country.Length == CountryLetters ? request.country : account.country,
                isPublic = request.isPublic,
                rankLimit = RankLimitFor(request.rankLimit),
                sticker = request.sticker,
                createdTimestamp = call.Now,
            },
        };
        call.Accounts.Teams.Add(id, team);
        // The founder comes in the same way as later members, only with the master's grade.
        call.Admit(team, account.user.uid, TeamCalls.Master);
        TeamMissions.Update(call.Accounts, team, call.Now);
        return new TeamCreateResponse
        {
            user = account.user,
            team = call.Show(team),
            items = bag.Items,
        };
    }

    /// <summary>Finds teams. Those that have invited the player come first, then those of the requested country.</summary>
    public static Response Search(Call call, TeamSearchRequest request)
    {
        IEnumerable<TeamState> found = call.AllTeams()
            .Where(HasName)
            .Where(team => request.menu == OwnCountry || request.country.Length == 0 || team.team.country == request.country)
            .Where(team => request.menu != CountryAndRank || team.team.rankLimit >= request.rank);
        // Descending order puts true before false. An invitation from a foreign team with 3
        // members therefore stands above a team of 30 from the requested country. Size decides
        // only among teams that are equal in both other points.
        IEnumerable<TeamState> sorted = found
            .OrderByDescending(team => team.invited.Contains(call.Account.user.uid))
            .ThenByDescending(team => team.team.country == request.country)
            .ThenByDescending(static team => team.team.members.Count);
        return new TeamSearchResponse { teams = [.. sorted.Take(MostFound).Select(call.ShowDoor)] };

        // An empty search matches all teams. A tag must match as a whole, with or without a
        // leading `#`: "#12" finds the tag 12 but not the tag 123. For names, `Spelling.Has`
        // decides.
        bool HasName(TeamState team) =>
            request.search.Length == 0
            || team.team.tag == Spelling.Plain(request.search).TrimStart('#')
            || Spelling.Has(team.team.name, request.search);
    }

    public static Response Info(Call call, TeamInfoRequest request)
    {
        TeamState team = Find(call, request.tag);
        return new TeamInfoResponse { team = call.ShowDoor(team), joinreq = team.requests.Exists(one => one.uid == call.Account.user.uid) };
    }

    /// <summary>
    /// Adds the player to a team at once. For a closed team, he must have been invited or send the token of an invitation link.
    /// </summary>
    public static Response Join(Call call, TeamJoinRequest request)
    {
        Account account = call.Account;
        TeamState team = call.Accounts.Teams.Change(request.id) ?? throw new Refusal(Result.TEAM_WRONG_TAG);
        if (TeamCalls.IsCoolingDown(account, call.Now))
            return new TeamJoinResponse
            {
                _error = (int)Result.TEAM_JOIN_COOLDOWN,
                deportType = account.leftTeamReason,
                deportTimestamp = account.leftTeamTime,
            };
        call.CheckDoor(team);
        // The order of the conditions matters, because `Remove` uses the token up. It runs only
        // for a closed team and a player who isn't invited, so those who don't need a token don't
        // spend one. Each stored token lets in one player; an unknown one makes `Remove` return
        // false and the command is refused. `CheckDoor` comes earlier so that a player it refuses
        // doesn't spend a token either.
        if (!team.team.isPublic && !team.invited.Contains(account.user.uid) && !team.tokens.Remove(request.token))
            throw new Refusal(Result.NEED_REFRESH);
        call.Admit(team, account.user.uid, TeamCalls.Regular);
        return new TeamJoinResponse { team = call.Show(team), JoinTeamResult = 1 };
    }

    public static Response Leave(Call call, TeamQuitRequest request)
    {
        TeamState team = call.Team();
        // Otherwise the remaining members would have no master. He has to make another member
        // master first, which turns him into a submaster who may leave.
        if (team.IsGrade(call.Account.user.uid, TeamCalls.Master) && team.team.members.Count > 1)
            throw new Refusal(Result.MEMBER_NOT_AUTHORIZED);
        call.Dismiss(team, call.Account.user.uid, enumTeamJoinRejectReason.Exited);
        // Has to follow `Dismiss`, because it looks at the number of members that are left.
        RemoveWhenEmpty(call, team);
        return new TeamQuitResponse
        {
            accumulateItems = [.. call.Account.accumulateItems],
            chargedItems = [Charger.Of(call.Account, Charger.Donation, call.Now)],
        };
    }

    /// <summary>Dissolves a team. Only its last member can do that.</summary>
    public static Response BreakUp(Call call, TeamDestroyRequest request)
    {
        TeamState team = call.TeamAs(TeamCalls.Master);
        // A master with other members has to kick them or hand over his grade first.
        if (team.team.members.Count > 1)
            throw new Refusal(Result.MEMBER_NOT_AUTHORIZED);
        call.Dismiss(team, call.Account.user.uid, enumTeamJoinRejectReason.Exited);
        RemoveWhenEmpty(call, team);
        return new TeamDestroyResponse
        {
            accumulateItems = [.. call.Account.accumulateItems],
            chargedItems = [Charger.Of(call.Account, Charger.Donation, call.Now)],
        };
    }

    /// <summary>Ranking of the teams by the points of their members.</summary>
    public static Response Ranking(Call call, RankerTeamListRequest request)
    {
        (Team Team, int Points)[] all =
        [
            .. call.AllTeams()
                .Select(call.Show)
                .Select(team => (Team: team, Points: request.isPrev == 1 ? team.prevSeasonTeamPoint : team.seasonTeamPoint))
                .Where(static ranked => ranked.Points > ServerTables.Rewards.Config.rank_team_regist_point)
                .OrderByDescending(static ranked => ranked.Points),
        ];
        TeamState? own = TeamCalls.FindOwn(call, call.Account);
        // Without a team, or with one that has too few points to be listed, `Find` returns the
        // default tuple with 0 points. As long as the required points aren't negative, no listed
        // team has 0, so `FindIndex` gives -1 and the place becomes 0. With 900, 700, 700 and 500
        // points, the places are 1, 2, 2 and 4.
        int ownPoints = Array.Find(all, ranked => ranked.Team.id == own?.id).Points;
        // The places and the total count all ranked teams, so a team can have place 80 although
        // only the first 50 are listed.
        return new RankerTeamListResponse
        {
            totalRanking = Math.Max(1, all.Length),
            // teams with equal points share a place, as they do in the client's list
            currentRanking = Array.FindIndex(all, ranked => ranked.Points == ownPoints) + 1,
            rankerTeams =
            [
                .. all.Take(MostFound)
                    .Select(static ranked => new RankerTeam
                    {
                        id = ranked.Team.id,
                        tag = ranked.Team.tag,
                        name = ranked.Team.name,
                        sticker = ranked.Team.sticker,
                        memberCount = ranked.Team.memberCount,
                        point = ranked.Points,
                    }),
            ],
            seasonSchedule = RankingCommands.Schedule(call.Now),
            team = own == null ? null : call.Show(own),
        };
    }

    internal static TeamState Find(Call call, string tag) =>
        call.AllTeams().FirstOrDefault(team => team.team.tag == tag) ?? throw new Refusal(Result.TEAM_WRONG_TAG);

    /// <param name="own">Id of the team that gets a new name; 0 = a new team.</param>
    internal static string NameFor(Call call, string requested, long own = 0)
    {
        // Trimmed before the checks, so spaces at the ends neither help a short name nor make a
        // long one fail.
        string name = requested.Trim();
        if (name.Length < ShortestName || TeamCalls.WidthOf(name) > LongestName || !AccountCommands.IsName(name))
            throw new Refusal(Result.NAME_REFUSED);
        // Leaves out the team that is being renamed. A new team passes 0, so it is compared with
        // the teams that exist.
        if (call.AllTeams().Any(team => team.id != own && IsSame(team.team.name)))
            throw new Refusal(Result.TEAM_NAME_TAKEN);
        // Returns the name as the player wrote it, apart from the trimming. The plain form serves
        // only for the comparison.
        return name;

        // Compares plain forms without regard to case, so "Wolves" is refused when a team "WOLVES"
        // exists.
        bool IsSame(string other) => string.Equals(Spelling.Plain(other), Spelling.Plain(name), StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>
    /// An unknown tier becomes 0 instead of a refusal, so a bad value can't stop the founding of a
    /// team or a change of its settings.
    /// </summary>
    internal static int RankLimitFor(int requested) =>
        requested != 0 && DB.Instance.FindTierRankProperty(requested) != null ? requested : 0;

    private static void RemoveWhenEmpty(Call call, TeamState team)
    {
        if (team.team.members.Count > 0)
            return;
        // The team and its talks are stored under the same id, and both have to go, or the talks
        // would remain without a team.
        call.Accounts.Teams.Remove(team.id);
        call.Accounts.Talks.Remove(team.id);
    }
}
