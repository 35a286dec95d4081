using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// Exchange of cards in a team. A member asks for a card. Another member gives it and gets a reward. Then the member who asked collects the
/// card.
/// </summary>
[Commands]
public static class ExchangeCommands
{
    private const int OpenFor = 3 * Days.Seconds;
    private const int SecondsInMinute = 60;

    /// <summary>Longest time in seconds that a player has to wait between two requests. It depends on the card's rarity.</summary>
    internal static int LongestPause => DB.Instance.CardTradeTable.Values.Max(static terms => terms.REQUEST_COOLTIME) * SecondsInMinute;

    public static Response List(Call call, TeamCardExchangeInfoRequest request) =>
        new TeamCardExchangeInfoResponse { cardExchanges = [.. TeamOf(call).exchanges] };

    public static Response Ask(Call call, TeamCardExchangeRequest request)
    {
        Account account = call.Account;
        TeamState team = TeamOf(call);
        CardTradeProperty terms = TermsOf(request.receiveCardBaseId) ?? throw new Refusal(Result.UNUSEABLE_CARD);
        if (account.cards.Find(card => card.cardBaseId == request.receiveCardBaseId) is not { } own || Growth.IsFull(own))
            throw new Refusal(Result.UNUSEABLE_CARD);
        if (call.Now < account.user.nextCardRequestTime || team.exchanges.Exists(exchange => exchange.uid == account.user.uid))
            throw new Refusal(Result.ALREADY_MAX_TRADE);
        CardExchange made = new()
        {
            uid = account.user.uid,
            receiveCardId = request.receiveCardBaseId,
            state = CardExchangeState.PROCEED_EXCHANGE,
            startTimestamp = (int)call.Now,
            expireTimestamp = (int)call.Now + OpenFor,
        };
        team.exchanges.Add(made);
        account.user.nextCardRequestTime = (int)call.Now + (terms.REQUEST_COOLTIME * SecondsInMinute);
        return new TeamCardExchangeResponse
        {
            user = account.user,
            cardExchange = made,
            accumulateItems = [],
        };
    }

    /// <summary>Withdraws the player's request. That is possible only after some time, and not when the card was already given.</summary>
    public static Response Withdraw(Call call, TeamCardExchangeCancelRequest request)
    {
        TeamState team = TeamOf(call);
        CardExchange? own = team.exchanges.Find(exchange => exchange.uid == call.Account.user.uid);
        bool isOver = own != null && call.Now >= own.expireTimestamp;
        if (
            own is not { state: CardExchangeState.PROCEED_EXCHANGE }
            || (!isOver && call.Now < own.startTimestamp + DB.Instance.ConfigData.TEAM_CARD_TRADE_KEEP_TIME)
        )
            return new TeamCardExchangeCancelResponse { _error = (int)Result.CANNOT_CANCEL_TRADE, cardExchange = own };
        team.exchanges.Remove(own);
        own.state = CardExchangeState.None;
        return new Bag(call).Tell(new TeamCardExchangeCancelResponse { cardExchange = own });
    }

    public static Response Give(Call call, TeamCardExchangeAcceptRequest request)
    {
        Account account = call.Account;
        CardExchange wish =
            TeamOf(call).exchanges.Find(exchange => exchange.uid == request.fuid && exchange.uid != account.user.uid)
            ?? throw new Refusal(Result.NOT_EXISTS_CARD_TRADE);
        if (wish.state != CardExchangeState.PROCEED_EXCHANGE)
            throw new Refusal(Result.ALREADY_COMPLETE_TRADE);
        if (call.Now >= wish.expireTimestamp)
            throw new Refusal(Result.EXPIRED_CARD_TRADE);
        CardTradeProperty terms = TermsOf(wish.receiveCardId)!;
        Card? card = account.cards.Find(own => own.cardBaseId == wish.receiveCardId);
        if (card == null || card.count < terms.REQUEST_COUNT || !Charger.TryTake(account, Charger.Donation, call.Now))
            throw new Refusal(Result.UNUSEABLE_CARD);
        card.count -= terms.REQUEST_COUNT;
        wish.state = CardExchangeState.DONATED_EXCHANGE;
        Bag bag = new(call);
        TeamCardExchangeAcceptReseponse reply = bag.Tell(
            new TeamCardExchangeAcceptReseponse { giveCard = card, cardExchange = wish },
            bag.Add(terms.REWARD_TYPE, terms.REWARD_VALUE, terms.REWARD_COUNT)
        );
        reply.chargedItems = [Charger.Of(account, Charger.Donation, call.Now)];
        return reply;
    }

    public static Response Take(Call call, TeamCardExchangeCompleteRequest request)
    {
        TeamState team = TeamOf(call);
        CardExchange own =
            team.exchanges.Find(exchange => exchange.uid == call.Account.user.uid && exchange.state == CardExchangeState.DONATED_EXCHANGE)
            ?? throw new Refusal(Result.NOT_EXISTS_CARD_TRADE);
        Bag bag = new(call);
        Goods goods = bag.Add(REWARD_TYPE.CARD, own.receiveCardId, TermsOf(own.receiveCardId)!.REQUEST_COUNT);
        team.exchanges.Remove(own);
        own.state = CardExchangeState.COMPLETE_EXCHANGE;
        TeamCardExchangeCompleteResponse reply = bag.Tell(new TeamCardExchangeCompleteResponse { cardExchange = own }, goods);
        reply.card = call.Account.cards.Find(card => card.cardBaseId == own.receiveCardId);
        // To find out how many copies the player has gained, the client compares `card` with the number that it knows. `cards` would update
        // that number before, so the difference would be 0.
        reply.cards = null;
        return reply;
    }

    /// <summary>
    /// The player's team. Requests that were made while the clock was ahead count as made now, because otherwise nobody could withdraw them
    /// until that time.
    /// </summary>
    private static TeamState TeamOf(Call call)
    {
        TeamState team = call.Team();
        foreach (CardExchange early in team.exchanges.Where(exchange => exchange.startTimestamp > call.Now))
            (early.startTimestamp, early.expireTimestamp) = ((int)call.Now, (int)call.Now + OpenFor);
        return team;
    }

    internal static CardTradeProperty? TermsOf(int card) =>
        DB.Instance.FindCardProperty(card) is { USE_ABLE: true } row
            ? DB.Instance.FindCardTradePropertyByCardRarity(row.CARD_RARITY)
            : null;
}
