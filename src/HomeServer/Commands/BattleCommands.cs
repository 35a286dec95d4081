using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>Requests before and after a battle. The result doesn't come from these requests, see <see cref="BattleResults"/>.</summary>
[Commands]
public static class BattleCommands
{
    /// <summary>Ids of notices in t_push.csv. They say that another player has an older, newer or different version of the game.</summary>
    internal const int OthersAreOlder = 3;
    internal const int OthersAreNewer = 4;
    internal const int OthersDiffer = 5;

    /// <summary>
    /// Remembers the deck that the player has chosen for the match. In a sealed arena, checks his deck for this arena instead.
    /// </summary>
    public static Response Start(Call call, GameStartRequest request)
    {
        Account account = call.Account;
        if ((GAME_TYPE)request.modeId is GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_sealed_trial)
        {
            if (!ModeCommands.IsPlayable(account, account.modeDecks.Find(deck => deck.modeId == request.modeId)))
                return new GameStartResponse
                {
                    _error = (int)Result.CHANGE_MODE_DECK_POOL,
                    modeDecks = [.. account.modeDecks],
                    modeDeckPool = [.. account.modePool],
                };
        }
        else
            account.matchDeck = request.deckNo;
        return new GameStartResponse
        {
            modeDecks = [.. account.modeDecks],
            modeDeckPool = [.. account.modePool],
            maintenanceInfo = OtherBuilds(call),
        };
    }

    /// <summary>
    /// A notice for the player while somebody with another version of the game is connected, because the two can't be matched. The client
    /// shows it once a day.
    /// </summary>
    private static ServerNoticeInfo? OtherBuilds(Call call)
    {
        long uid = call.Account.user.uid;
        if (call.Api.Sessions.Find(uid)?.Build is not { } own)
            return null;
        Sessions.Build? strange = call
            .Api.Chat.AllBut(uid)
            .Select(other => call.Api.Sessions.Find(other)?.Build)
            .FirstOrDefault(other => other != null && other != own);
        if (strange == null)
            return null;
        int notice = OthersDiffer;
        if (strange.Game < own.Game)
            notice = OthersAreOlder;
        else if (strange.Game > own.Game)
            notice = OthersAreNewer;
        return new ServerNoticeInfo
        {
            sn = notice,
            id = notice,
            startTimestamp = Days.StartOf(Days.Of(call.Now)),
        };
    }

    public static Response EndPvp(Call call, PvpEndRequest request) =>
        End(call, new PvpEndResponse { totalPlayCount = call.Account.playCount, spotGoods = ShopCommands.Offers(call.Account, call.Now) });

    public static Response EndAi(Call call, AIEndRequest request) =>
        End(call, new AIEndResponse { totalPlayCount = call.Account.playCount, spotGoods = ShopCommands.Offers(call.Account, call.Now) });

    public static Response EndMode(Call call, GameModeEndRequest request)
    {
        ModeInfo? season = ModeSeasons.Find(call.Now, call.Account.user.modeSeasonId);
        ModeConfigProperty? rules = season == null ? null : DB.Instance.FindModeConfigProperty(season.eventId);
        Modes? run = rules == null ? null : call.Account.modes.Find(run => run.id == rules.MODE_ID);
        return End(call, new GameModeEndResponse { totalPlayCount = call.Account.playCount, mode = run });
    }

    public static Response EndFriendly(Call call, FriendlyMatchEndRequest request) => End(call, new FriendlyMatchEndResponse());

    public static Response StartWatching(Call call, GameObserveStartRequest request)
    {
        call.Account.watched = 0;
        return new GameObserveStartResponse();
    }

    public static Response EndWatching(Call call, ObserveEndRequest request) =>
        new ObserveEndResponse { replayHeader = call.Accounts.ReplayTitles.Find(call.Account.watched)?.header };

    /// <summary>Returns what the last battle has changed. The server stored it when the battle ended.</summary>
    private static T End<T>(Call call, T reply)
        where T : BaseEndResponse
    {
        Account account = call.Account;
        reply.user = account.user;
        reply.pvp = account.pvp;
        reply.lumenPass = account.pass;
        reply.items = [.. account.items];
        reply.cards = [.. account.cards];
        reply.quests = [.. account.quests];
        reply.messages = [.. Mailbox.Of(account, call.Now)];
        reply.eventChanged = true;
        reply.eventList = Feasts.Tell(call.Now);
        reply.eventSparkBonusRate = Feasts.ValueOf(Feasts.BattleSparks, call.Now);
        reply.eventSparkDailyMaxUp = Feasts.ValueOf(Feasts.MoreSparks, call.Now);
        reply.losePointCorrectionPercent = account.lossSoftened;
        reply.prevRanking = account.placeBefore;
        reply.newRanking = RankingCommands.PlaceOf(call.Accounts, account.user.uid, call.Now);
        reply.replayHeader = ReplayKeeper.Of(call.Accounts, account).LastOrDefault();
        return reply;
    }
}
