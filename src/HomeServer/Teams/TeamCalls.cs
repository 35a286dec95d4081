using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>What commands about teams have in common.</summary>
internal static class TeamCalls
{
    public static int Master => ServerTables.Rewards.Config.team_clearance_master;

    public static int SubMaster => ServerTables.Rewards.Config.team_clearance_submaster;

    public static int Regular => ServerTables.Rewards.Config.team_clearance_regular;

    /// <summary>The player's own team, or a refusal. Whoever asks for it means to change it.</summary>
    public static TeamState Team(this Call call)
    {
        TeamState team = FindOwn(call, call.Account) ?? throw new Refusal(Result.TEAM_NOT_MEMBER);
        return call.Accounts.Teams.Change(team.id)!;
    }

    /// <summary>The player's own team, when his grade there is one of these.</summary>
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

    /// <summary>As it is sent: with what its members are and do now.</summary>
    public static Team Show(this Call call, TeamState state)
    {
        Team team = JsonFields.FromJson<Team>(JsonFields.ToJson(state.team))!;
        Season season = Season.At(call.Now);
        foreach (TeamMember member in team.members)
        {
            if (call.Accounts.Find(member.uid) is not { } account)
                continue;
            (member.nick, member.iconId, member.lastLoginTimestamp) = (account.user.nick, account.user.iconId, (int)account.LastHere);
            PvpInfo pvp = SeasonBook.StandingOf(account, call.Now);
            (member.seasonRank, member.point, member.level) = (pvp.seasonRank, pvp.seasonPoint, pvp.seasonRank);
            (member.lastHrId, member.lastHrSkinId, member.lastHrMasteryPoint) = account.CurrentHerald;
            (member.buyPassSeasonId, member.buyPassTimestamp) = (account.pass.buyPassSeasonId, (int)account.passBought);
            // who has come since then earned his for somebody else
            if (member.joinTimestamp < season.Start)
                team.prevSeasonTeamPoint += pvp.prevSeasonPoint;
        }
        team.memberCount = team.members.Count;
        (team.seasonKey, team.prevSeasonKey) = (season.Key, season.Before.Key);
        team.seasonTeamPoint = team.members.Sum(static member => member.point);
        return team;
    }

    /// <summary>The same for a guest: to whom it has invited it is open.</summary>
    public static Team ShowDoor(this Call call, TeamState state)
    {
        Team team = call.Show(state);
        team.isPublic |= state.invited.Contains(call.Account.user.uid);
        return team;
    }

    /// <summary>As fields count it: letters beyond the Latin ones are twice as wide.</summary>
    public static int WidthOf(string text) => text.Sum(static letter => letter > 0xff ? 2 : 1);

    /// <summary>Lets somebody in. Requests to other teams end with that.</summary>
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

    /// <summary>Whoever goes takes along what is his, by mail.</summary>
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
        (account.teamId, account.leftTeam, account.leftTeamReason, account.leftTeamTime) = (0, team.id, reason, call.Now);
    }

    /// <summary>How long somebody who left a team has to wait before another takes him.</summary>
    public static bool IsCoolingDown(Account account, long now)
    {
        Config config = ServerTables.Rewards.Config;
        int wait =
            account.leftTeamReason == enumTeamJoinRejectReason.Kicked ? config.team_rejoin_cooldown_time : config.team_join_cooldown_time;
        return account.leftTeamTime > 0 && now < account.leftTeamTime + wait;
    }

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
