using System.Linq;
using K.HTTP;
using K.Logic;

namespace RuneClash.HomeServer;

[Commands]
public static class DeckCommands
{
    private const int CardsInDeck = 7;

    public static Response Save(Call call, SaveDeckRequest request)
    {
        Account account = call.Account;
        if (request.deckNo < 0 || request.deckNo >= account.user.deckSlots || request.slots is not { Length: CardsInDeck } slots
            || slots.DistinctBy(slot => slot.cardBaseId).Count() != CardsInDeck
            || !slots.Append(new K.NetworkPackets.SimpleDeckSlot(request.hrId)).All(slot => account.cards.Exists(card => card.cardBaseId == slot.cardBaseId)))
            throw new Refusal(Result.UNUSEABLE_CARD);

        Card herald = account.cards.Find(card => card.cardBaseId == request.hrId)!;
        herald.skinId = request.hrSkinId == 0 ? request.hrId : request.hrSkinId;
        SimpleDeck deck = new() { deckNo = request.deckNo, hrId = request.hrId, hrSkinId = herald.skinId, hrLevel = account.HeraldLevel, mapColor = (enumCardColor)request.mapColor, slots = slots };
        account.decks.RemoveAll(old => old.deckNo == deck.deckNo);
        account.decks.Add(deck);
        account.user.deckNo = deck.deckNo;
        return new SaveDeckResponse { user = account.user, deck = deck, card = herald, cards = [herald] };
    }

    public static Response Select(Call call, SelectDeckRequest request)
    {
        if (!call.Account.decks.Exists(deck => deck.deckNo == request.deckNo))
            throw new Refusal(Result.UNUSEABLE_CARD);
        call.Account.user.deckNo = request.deckNo;
        return new SelectDeckResponse { deckNo = request.deckNo };
    }
}
