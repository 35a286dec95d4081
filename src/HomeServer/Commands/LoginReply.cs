/*
 * Gathers the whole state of a player into one reply, so that the client can start without asking
 * for each part. It draws on the account, the server tables and the helpers of the other command
 * classes. Parts that depend on time all get the same call.Now, so they agree with each other even
 * if the request arrives around midnight.
 */
using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>The reply to a sign-in, with the state of the player.</summary>
internal static class LoginReply
{
    /// <summary>
    /// previousLogin is the time of the sign-in before this one. The caller must pass the old
    /// value, because 0 marks a newcomer.
    /// </summary>
    public static LoginResponse Of(Account account, Call call, long previousLogin)
    {
        // One server does all the real-time work, so the same entry fills the chat, matching,
        // battle and watching lists below. It is chosen by the host of this call.
        TcpServer[] here = [call.Api.RealTimeFor(call.Host)];
        // Null for a player without a team. The fields below that need a team then stay null or
        // false, while the mission schedule is still sent.
        TeamState? team = TeamCalls.FindOwn(call, account);
        // The client reads the tutorials from the user object, so they are copied there before the
        // reply takes it.
        account.user.tutorials = [.. account.tutorials];
        // Lists are copied into the reply, but user, pvp and the passes are the account's own
        // objects. The fields are filled from top to bottom, so if a helper changes a list of the
        // account, only copies made after it show the change.
        return new LoginResponse
        {
            user = account.user,
            newcomer = previousLogin == 0,
            userTypeDayCount = AttendanceCommands.DayCount(account, call.Now),
            pvp = account.pvp,
            items = [.. account.items],
            chargedItems = [.. account.chargedItems],
            accumulateItems = [.. account.accumulateItems],
            cards = [.. account.cards],
            decks = [.. account.decks],
            skins = [.. account.skins],
            icons = [.. account.icons],
            iconId = account.user.iconId,
            emoticons = [.. account.emoticons],
            emoticonSlot = [.. account.emoticonSlot],
            config = ServerTables.Rewards.Config,
            temp = call.Api.Unfinished(account.user.uid),
            newSeason = RankingCommands.TellNewSeason(account),
            eventList = Feasts.Tell(call.Now),
            seasonSchedule = RankingCommands.Schedule(call.Now),
            modes = [.. account.modes],
            modeDecks = [.. account.modeDecks],
            modeDeckPool = [.. account.modePool],
            quests = [.. account.quests],
            friends = [.. SocialCommands.FriendsOf(call, account)],
            lumenPass = account.pass,
            lumenPassSeasonSchedule = [.. PassCommands.Seasons(account, call.Now)],
            lumenPassResets = [.. account.questResets],
            attendance = account.attendance,
            attendanceRewardList = [.. AttendanceCommands.Calendar(account.attendance)],
            eventAttendance = account.welcome,
            eventAttendanceRewardList = [.. AttendanceCommands.Calendar(account.welcome)],
            followees = [.. SocialCommands.FollowedBy(call, account)],
            team = team == null ? null : call.Show(team),
            teamMissionSchedule = [.. TeamMissions.Seasons(call.Now, team)],
            teamMissionReward = team != null && TeamMissions.FindReward(team, account.user.uid) != null,
            lumenPassTeam = account.teamPass,
            messages = [.. Mailbox.Of(account, call.Now)],
            matchRewardList = [.. ServerTables.Rewards.MatchRewards],
            hrSchedulerTable = [.. ServerTables.Heralds],
            shopPackages = ShopCommands.Bought(account, call.Now),
            shopDailys = [.. account.shopOfTheDay],
            spotGoods = ShopCommands.Offers(account, call.Now),
            cardTraining = [.. account.training],
            replayHeaders = [.. ReplayKeeper.Of(call.Accounts, account)],
            replayLikes = [.. account.likes],
            progressData = [.. account.progress],
            previousLoginTime = previousLogin,
            totalPlayCount = account.playCount,
            fq7 = account.streak,
            chatServerId = Gate.ServerId,
            chatServers = here,
            matchingServers = here,
            pvpServers = here,
            obServers = here,
        };
    }
}
