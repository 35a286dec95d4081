/*
 * Checks and stores what a player takes into battle: decks, the skin of a Herald and the
 * emoticons. A request is checked against the cards, skins or emoticons in the account and refused
 * before anything is stored. Save and ChangeSkin both go through Dress, the one place here that
 * sets a skin on a Herald's card. Decks hold their own copy of the skin id, so ChangeSkin has to
 * update them as well.
 */
using K.HTTP;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.HomeServer;

/// <summary>Saves decks, skins of Heralds and emoticons.</summary>
[Commands]
public static class DeckCommands
{
    private const int CardsInDeck = 7;
    internal const int EquippedEmoticons = 5;

    /// <summary>
    /// Stores a deck under its number and selects it. The checks on the slots come first and Dress
    /// last, because Dress already changes the account.
    /// </summary>
    public static Response Save(Call call, SaveDeckRequest request)
    {
        Account account = call.Account;
        // The deck number must lie from 0 to MAX_DECK_SLOT - 1. The pattern also refuses a missing
        // slot list, and the distinct count refuses a card used twice: seven slots with one repeat
        // give only 6. A Herald can't fill a slot, since he has his own field.
        if (
            request.deckNo < 0
            || request.deckNo >= DB.Instance.ConfigData.MAX_DECK_SLOT
            || request.slots is not { Length: CardsInDeck } slots
            || slots.DistinctBy(static slot => slot.cardBaseId).Count() != CardsInDeck
            || !slots.All(slot => account.cards.Exists(card => card.cardBaseId == slot.cardBaseId) && !IsHerald(slot.cardBaseId))
        )
            throw new Refusal(Result.UNUSEABLE_CARD);

        // An unknown Herald counts as colourless here, and Dress refuses him below.
        enumCardColor led = DB.Instance.FindCardProperty(request.hrId)?.CARD_COLOR ?? enumCardColor.COLORLESS;
        // Colours are bit flags. A card fits if it is colourless or shares at least one bit with
        // the Herald, so a Herald with the bits 6 can lead cards with 2 or 4.
        bool FitsHerald(SimpleDeckSlot slot) =>
            DB.Instance.FindCardProperty(slot.cardBaseId) is { } card
            && (card.CARD_COLOR == enumCardColor.COLORLESS || (card.CARD_COLOR & led) != 0);
        if (!slots.All(FitsHerald))
            throw new Refusal(Result.UNUSEABLE_CARD);

        Card herald = Dress(account, request.hrId, request.hrSkinId);
        SimpleDeck deck = new()
        {
            deckNo = request.deckNo,
            hrId = request.hrId,
            hrSkinId = herald.skinId,
            hrLevel = account.HeraldLevel,
            mapColor = FirstOf(led),
            slots = [.. slots.Select(slot => new SimpleDeckSlot(slot.cardBaseId, account.LevelOf(slot.cardBaseId)))],
        };
        // Keeps one deck for each number: a known number is replaced in its place, a new one is
        // added at the end.
        int place = account.decks.FindIndex(old => old.deckNo == deck.deckNo);
        if (place < 0)
            account.decks.Add(deck);
        else
            account.decks[place] = deck;
        account.user.deckNo = deck.deckNo;
        return new SaveDeckResponse
        {
            user = account.user,
            deck = deck,
            card = herald,
            cards = [herald],
        };
    }

    public static Response Select(Call call, SelectDeckRequest request)
    {
        // Only a saved deck can be selected, so the stored number had a deck behind it when it was
        // chosen.
        if (!call.Account.decks.Exists(deck => deck.deckNo == request.deckNo))
            throw new Refusal(Result.UNUSEABLE_CARD);
        call.Account.user.deckNo = request.deckNo;
        return new SelectDeckResponse { deckNo = request.deckNo };
    }

    public static Response ChangeSkin(Call call, SaveHeraldSkinRequest request)
    {
        Card herald = Dress(call.Account, request.cardBaseId, request.skinId);
        // Without this, the saved decks of this Herald would keep the old skin id.
        foreach (SimpleDeck deck in call.Account.decks.Where(deck => deck.hrId == herald.cardBaseId))
            deck.hrSkinId = herald.skinId;
        return new SaveHeraldSkinResponse { card = herald };
    }

    public static Response ChangeEmoticons(Call call, EmoticonChangeRequest request)
    {
        Account account = call.Account;
        // A missing list becomes empty and repeats are dropped, so both fail the count below. For
        // example, 1, 2, 3, 4, 4 leaves four ids and is refused.
        int[] chosen = [.. (request.new_emoticons ?? []).Select(static emoticon => emoticon.id).Distinct()];
        if (chosen.Length != EquippedEmoticons || !chosen.All(id => account.emoticons.Exists(own => own.emoticonId == id)))
            throw new Refusal(Result.FAIL_CONTENT_LOCK);
        account.emoticonSlot = Equip(chosen);
        return new EmoticonChangeResponse { emoticons = [.. account.emoticons], emoticonSlot = [.. account.emoticonSlot] };
    }

    /// <summary>Puts emoticons into the slots from which they are sent in a battle.</summary>
    internal static List<Emoticon> Equip(IEnumerable<int> emoticons) =>
        [
            .. emoticons.Select(
                static (id, place) =>
                    new Emoticon
                    {
                        emoticonId = id,
                        index = place + 1,
                        state = (int)EmoticonDataState.Equiped,
                    }
            ),
        ];

    /// <summary>The colour, or the first one of several.</summary>
    internal static enumCardColor FirstOf(enumCardColor colors)
    {
        int bits = (int)colors;
        // Keeps only the lowest set bit: 6 & -6 is 2, and 0 stays 0.
        return (enumCardColor)(bits & -bits);
    }

    /// <summary>Whether there is a map for this colour. Without one, a battle would end at once.</summary>
    internal static bool IsMap(int color) => color != (int)enumCardColor.COLORLESS && Enum.IsDefined((enumCardColor)color);

    /// <summary>
    /// False for an unknown card as well.
    /// </summary>
    internal static bool IsHerald(int card) => DB.Instance.FindCardProperty(card)?.CARD_TYPE == enumCardType.HERALD;

    /// <summary>
    /// Gives a Herald another skin. Clients send 0 for his default skin, but <see cref="Account.CostumeOf"/> needs its real id.
    /// </summary>
    private static Card Dress(Account account, int heraldId, int skin)
    {
        // The card must be in the account and also be a Herald, so an ordinary card can't get a
        // skin.
        Card? herald = account.cards.Find(card => card.cardBaseId == heraldId);
        if (herald == null || !IsHerald(heraldId))
            throw new Refusal(Result.UNUSEABLE_CARD);
        int real = skin == 0 ? DB.Instance.GetDefaultHrSkinId(heraldId) : skin;
        // A skin with the same id as the Herald needs no entry among the owned skins. Any other
        // must be owned and made for this Herald, even if it came from the default lookup.
        if (real != heraldId && !account.skins.Exists(own => own.skinId == real && own.canEquipCardBaseId == heraldId))
            throw new Refusal(Result.FAIL_CONTENT_LOCK);
        herald.skinId = real;
        return herald;
    }
}
