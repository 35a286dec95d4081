using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Methods that several commands about teams need.</summary>
internal static class TeamCalls
{
    public static int Master => ServerTables.Rewards.Config.team_clearance_master;

    public static int SubMaster => ServerTables.Rewards.Config.team_clearance_submaster;

    public static int Regular => ServerTables.Rewards.Config.team_clearance_regular;

    /// <summary>The player's team. Changes to it are stored. Refuses the command if the player has no team.</summary>
    public static TeamState Team(this Call call)
    {
        TeamState team = FindOwn(call, call.Account) ?? throw new Refusal(Result.TEAM_NOT_MEMBER);
        return call.Accounts.Teams.Change(team.id)!;
    }

    /// <summary>
    /// The player's team. Changes to it are stored. Refuses the command if the player has no team, or if his grade is not one of
    /// <paramref name="grades"/>.
    /// </summary>
    public static TeamState TeamAs(this Call call, params int[] grades)
    {
        TeamState team = call.Team();
        return team.IsGrade(call.Account.user.uid, grades) ? team : throw new Refusal(Result.MEMBER_NOT_AUTHORIZED);
    }

    public static TeamState? FindOwn(Call call, Account account)
    {
        if (account.teamId == 0 || call.Accounts.Teams.Find(account.teamId) is not { } team || team.Find(account.user.uid) == null)
            return null;
        TeamMissions.Update(call.Accounts, team, call.Now);
        return team;
    }

    public static IEnumerable<TeamState> AllTeams(this Call call) =>
        call.Accounts.Teams.Ids.ToArray().Select(call.Accounts.Teams.Find).OfType<TeamState>();

    /// <summary>The team as it is sent to clients, with the current data of its members.</summary>
    public static Team Show(this Call call, TeamState state)
    {
        Team team = JsonFields.FromJson<Team>(JsonFields.ToJson(state.team))!;
        Season season = Season.At(call.Now);
        foreach (TeamMember member in team.members)
        {
            if (call.Accounts.Find(member.uid) is not { } account)
                continue;
            member.nick = account.user.nick;
            member.iconId = account.user.iconId;
            member.lastLoginTimestamp = (int)account.LastHere;
            PvpInfo pvp = SeasonBook.StandingOf(account, call.Now);
            member.seasonRank = member.level = pvp.seasonRank;
            member.point = pvp.seasonPoint;
            (member.lastHrId, member.lastHrSkinId, member.lastHrMasteryPoint) = account.CurrentHerald;
            member.buyPassSeasonId = account.pass.buyPassSeasonId;
            member.buyPassTimestamp = (int)account.passBought;
            // a member who has joined in this season may have earned his points of the last one in another team
            if (member.joinTimestamp < season.Start)
                team.prevSeasonTeamPoint += SeasonBook.LastPointsOf(pvp, call.Now);
        }
        team.memberCount = team.members.Count;
        (team.seasonKey, team.prevSeasonKey) = (season.Key, season.Before.Key);
        team.seasonTeamPoint = team.members.Sum(static member => member.point);
        return team;
    }

    /// <summary>
    /// The team as it is sent to a player who looks at it. If it has invited him, he sees it as public, because he can join without a
    /// request.
    /// </summary>
    public static Team ShowDoor(this Call call, TeamState state)
    {
        Team team = call.Show(state);
        team.isPublic |= state.invited.Contains(call.Account.user.uid);
        return team;
    }

    /// <summary>
    /// Width of a text as input fields count it. Characters beyond Latin-1 count twice, those above U+FFFF (most emoji) four times.
    /// </summary>
    public static int WidthOf(string text) => text.Sum(static letter => letter > 0xff ? 2 : 1);

    /// <summary>Adds a player to the team, and removes all his join requests.</summary>
    public static void Admit(this Call call, TeamState team, long uid, int grade)
    {
        call.Accounts.Change(uid)!.teamId = team.id;
        team.team.members.Add(
            new TeamMember
            {
                uid = uid,
                clearance = grade,
                joinTimestamp = (int)call.Now,
            }
        );
        team.invited.Remove(uid);
        foreach (TeamState asked in call.AllTeams().Where(asked => asked.requests.Exists(request => request.uid == uid)))
        {
            call.Accounts.Teams.Change(asked.id)!.requests.RemoveAll(request => request.uid == uid);
            if (asked.id != team.id)
                call.Api.Chat.Changed(asked);
        }
        call.Api.Chat.Joined(team, uid);
    }

    /// <summary>Removes a member from the team. Rewards that he has not taken, and cards that he was given, come by mail.</summary>
    public static void Dismiss(this Call call, TeamState team, long uid, enumTeamJoinRejectReason reason)
    {
        TeamMissions.MailReward(call.Accounts, team, uid, call.Now);
        team.team.members.RemoveAll(member => member.uid == uid);
        call.Accounts.Talks.Leave(team.id, uid);
        call.Api.Chat.Left(team, uid, reason == enumTeamJoinRejectReason.Kicked);
        if (call.Accounts.Change(uid) is not { } account)
            return;
        if (team.exchanges.Find(exchange => exchange.uid == uid) is { } exchange)
        {
            if (exchange.state == CardExchangeState.DONATED_EXCHANGE && ExchangeCommands.TermsOf(exchange.receiveCardId) is { } terms)
                Mailbox.Post(account, call.Now, Mailbox.Team, REWARD_TYPE.CARD, exchange.receiveCardId, terms.REQUEST_COUNT);
            team.exchanges.Remove(exchange);
        }
        account.teamId = 0;
        account.leftTeam = team.id;
        account.leftTeamReason = reason;
        account.leftTeamTime = call.Now;
    }

    /// <summary>Whether a player who has left a team still has to wait before he can join another one.</summary>
    public static bool IsCoolingDown(Account account, long now)
    {
        Config config = ServerTables.Rewards.Config;
        bool wasKicked = account.leftTeamReason == enumTeamJoinRejectReason.Kicked;
        int wait = wasKicked ? config.team_rejoin_cooldown_time : config.team_join_cooldown_time;
        return account.leftTeamTime > 0 && now < account.leftTeamTime + wait;
    }

    /// <summary>Refuses the command if the player has a team, this one is full, or his highest rank is too low.</summary>
    public static void CheckDoor(this Call call, TeamState team)
    {
        if (FindOwn(call, call.Account) != null)
            throw new Refusal(Result.MEMBER_ALREADY);
        if (team.team.members.Count >= ServerTables.Rewards.Config.team_max_members)
            throw new Refusal(Result.TEAM_FULL);
        if (call.Account.pvp.topRank < team.team.rankLimit)
            throw new Refusal(Result.INSUFFICIENT_RANK);
    }
}
