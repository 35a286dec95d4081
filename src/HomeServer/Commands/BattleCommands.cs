using K.HTTP;

namespace RuneClash.HomeServer;

[Commands]
public static class BattleCommands
{
    public static Response Start(Call call, GameStartRequest request)
    {
        if (request.deckNo >= 0 && call.Account.decks.Exists(deck => deck.deckNo == request.deckNo))
            call.Account.user.deckNo = request.deckNo;
        return new GameStartResponse();
    }

    public static Response EndPvp(Call call, PvpEndRequest request) => End(call, new PvpEndResponse { totalPlayCount = call.Account.playCount });

    public static Response EndAi(Call call, AIEndRequest request) => End(call, new AIEndResponse { totalPlayCount = call.Account.playCount });

    public static Response EndFriendly(Call call, FriendlyMatchEndRequest request) => End(call, new FriendlyMatchEndResponse());

    /// <summary>What the last battle brought was written when it ended; here the client only learns of it.</summary>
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
        return reply;
    }
}
