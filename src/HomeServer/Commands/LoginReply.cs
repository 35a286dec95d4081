using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>The whole state of a player, as the client takes it over when he signs in.</summary>
internal static class LoginReply
{
    private const int SeasonLength = 30 * 86400;

    public static LoginResponse Of(Account account, Call call, long previousLogin)
    {
        ProgressCommands.BeginDay(account, call.Now);
        PassCommands.EnterSeason(account, call.Now);
        TcpServer[] here = [call.Api.RealTime];
        return new LoginResponse
        {
            user = account.user,
            newcomer = previousLogin == 0,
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
            seasonSchedule = RankSeason(call.Now),
            modes = [],
            modeDecks = [],
            quests = [.. account.quests],
            friends = [.. SocialCommands.FriendsOf(call, account)],
            lumenPass = account.pass,
            lumenPassSeasonSchedule = [PassCommands.Season(call.Now)],
            lumenPassResets = [],
            attendance = account.attendance,
            attendanceRewardList = [.. ProgressCommands.Calendar(account.attendance.attendanceId)],
            followees = [],
            messages = [],
            matchRewardList = [.. ServerTables.Rewards.MatchRewards],
            hrSchedulerTable = [.. ServerTables.Heralds],
            shopPackages = [.. account.bought],
            shopDailys = [],
            spotGoods = [],
            cardTraining = [],
            replayHeaders = [],
            progressData = [.. account.progress],
            previousLoginTime = previousLogin,
            totalPlayCount = account.playCount,
            chatServerId = call.Api.RealTime.serverId,
            chatServers = here,
            matchingServers = here,
            pvpServers = here,
            obServers = here,
        };
    }

    internal static RankSeasonSchedule RankSeason(long now)
    {
        int season = (int)(now / SeasonLength);
        return new RankSeasonSchedule { prevSeasonKey = season - 1, curSeasonKey = season, nextSeasonKey = (season + 1) * SeasonLength, _serverTime = now };
    }
}
