using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>The whole state of a player, as the client takes it over when he signs in.</summary>
internal static class LoginReply
{
    private const int SeasonLength = 30 * 86400;

    public static LoginResponse Of(Account account, Call call, long previousLogin)
    {
        TcpServer[] here = [call.Api.RealTime];
        int season = (int)(call.Now / SeasonLength);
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
            seasonSchedule = new RankSeasonSchedule { prevSeasonKey = season - 1, curSeasonKey = season, nextSeasonKey = (season + 1) * SeasonLength },
            modes = [],
            modeDecks = [],
            quests = [],
            friends = [],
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
}
