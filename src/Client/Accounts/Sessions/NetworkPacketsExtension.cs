/*
 * Builds the join packets from the user's stored session and room, and turns decks from HTTP
 * replies or battle packets into the forms that AI battles use. The conversions to AiDeck go
 * through Filled, which drops empty slots, whereas ConvertDeckWithLevel keeps each slot at its
 * index. SetAiDeck then makes the CardDeck of a player from such an AiDeck. Decks are copied slot
 * by slot, so later changes to the result do not reach the source.
 */
using K.HTTP;
using K.NetworkPackets;
using Card = K.NetworkPackets.Card;

namespace RuneClash.Net;

/// <summary>Creates the packets with which the player joins or watches a battle, and converts decks.</summary>
public static class NetworkPacketsExtension
{
    /// <summary>Returns 0 if the season is unknown.</summary>
    public static int SeasonKey(UserData user) => user.rankSeasonSchedule?.curSeasonKey ?? 0;

    public static Join CreatePacket_Join(this UserData user, GAME_TYPE gameType) => Join(user, gameType, false);

    /// <summary>Creates the packet with which the player comes back to a running battle.</summary>
    public static Join CreatePacket_ReJoin(this UserData user, GAME_TYPE gameType) => Join(user, gameType, true);

    public static JoinObserver CreatePacket_ObserveJoin(this UserData user, long gameId, bool isLumenTv) =>
        new()
        {
            _cmdno = (int)CmdNo.joinObserver,
            uid = user.userId,
            sid = user.sid,
            nick = user.nick,
            gameId = gameId,
            isLumenTv = isLumenTv,
        };

    /// <summary>
    /// A number without a matching enum member is cast without an exception and simply gives false.
    /// </summary>
    public static bool IsOnlyInGamePacket(int cmdNo) =>
        (CmdNo)cmdNo is CmdNo.ready or CmdNo.start or CmdNo.gameover or CmdNo.emoticon or CmdNo.doneloading;

    public static AiDeck? ConvertDeckWithLevelSkin(this K.HTTP.Deck? deck, int hrLevel, int hrSkinId)
    {
        if (deck == null)
            return null;
        for (int i = 0; i < (deck.slots?.Length ?? 0); i++)
        {
            // Only logs. A null slot is a normal empty one and passes silently, while a slot
            // object without a valid card is reported; Filled leaves out both.
            if (deck.slots![i] is { cardBaseId: < 1 })
                Debug.LogErrorFormat("[E] ConvertDeckWithLevelSkin. deck.slots[{0}].cardBaseID is zero", i);
        }
        return new AiDeck
        {
            mapColor = deck.mapColor,
            hrId = deck.hrId,
            hrSkinId = hrSkinId,
            hrLevel = hrLevel,
            slots = Filled(deck.slots),
        };
    }

    public static AiDeck? ConvertDeckWithLevelSkin(this K.NetworkPackets.Deck? deck)
    {
        if (deck == null)
            return null;
        // Reported but still copied, so the result can carry an hrId below 1.
        if (deck.hrId < 1)
            Debug.LogError("[E] ConvertDeckWithLevelSkin. deck.hrId is zero");
        return new AiDeck
        {
            mapColor = deck.mapColor,
            hrId = deck.hrId,
            hrSkinId = deck.hrSkinId,
            hrLevel = deck.hrLevel,
            slots = Filled(deck.slots),
        };
    }

    /// <returns>The same number of slots. Those without a card are null.</returns>
    public static DeckSlot?[] ConvertDeckWithLevel(this DeckSlot?[] deckslots)
    {
        // Starts with nulls and fills in valid cards only, so positions survive. For example, a
        // card, null and a slot with cardBaseId 0 become a copy, null and null, with a log entry
        // for index 2.
        DeckSlot?[] converted = new DeckSlot?[deckslots.Length];
        for (int i = 0; i < deckslots.Length; i++)
        {
            if (deckslots[i] is { cardBaseId: >= 1 } slot)
                converted[i] = new DeckSlot { cardBaseId = slot.cardBaseId, level = slot.level };
            else if (deckslots[i] != null)
                Debug.LogErrorFormat("[E] ConvertDeckWithLevel. deckslots[{0}].cardBaseID is zero", i);
        }
        return converted;
    }

    /// <summary>
    /// Expects slots without null entries, which Filled guarantees for converted decks. A missing
    /// slot array gives an empty card list.
    /// </summary>
    public static void SetAiDeck(this PlayerList.Player player, AiDeck deck) =>
        player.deck = new CardDeck
        {
            hr = new Card(deck.hrId, deck.hrLevel) { skinId = deck.hrSkinId },
            cards = [.. (deck.slots ?? []).Select(static slot => new Card(slot.cardBaseId, slot.level))],
            mapColor = (int)deck.mapColor,
        };

    /// <summary>
    /// Gives the player a deck of <paramref name="user"/>. Cards above the level that the user's rank allows are lowered to it, also in
    /// <paramref name="deck"/>.
    /// </summary>
    public static void SetAiDeck(this PlayerList.Player player, K.HTTP.Deck deck, UserData user)
    {
        user.FindHrInfo(deck, out int hrLevel, out int hrSkin);
        // Has to happen before the conversion, which copies the levels. If the rank turns level 8
        // into 5, both the given deck and the player's copy end up with 5. Empty slots are
        // skipped.
        foreach (DeckSlot? slot in deck.slots ?? [])
            slot?.level = UserData.GetCardConfigLevel(user.rankID, slot.level, out _);
        player.SetAiDeck(deck.ConvertDeckWithLevelSkin(hrLevel, hrSkin)!);
    }

    private static Join Join(UserData user, GAME_TYPE gameType, bool resume)
    {
        // For pvp the map color comes from the user's current deck. Other modes use the deck
        // stored for that mode, and fall back to the current one if there is none.
        ModeDeck? modeDeck = gameType == GAME_TYPE.pvp ? null : user.GetModeDeck((int)gameType);
        // The room's id and key must have been stored from the match packet before this is called.
        // Joining and coming back differ only in resume.
        return new()
        {
            _cmdno = (int)CmdNo.join,
            uid = user.userId,
            sid = user.sid,
            gameId = user.gameRoom.gameId,
            gameKey = user.gameRoom.gameKey,
            modeId = gameType,
            mapColor = (int)(modeDeck?.mapColor ?? user.GetCurrentDeckMapColor()),
            resume = resume,
            seasonKey = SeasonKey(user),
        };
    }

    /// <summary>
    /// Null stays null. Otherwise the array shrinks to the valid cards: eight slots with two empty
    /// ones give six, so indexes no longer match those of the source.
    /// </summary>
    private static DeckSlot[]? Filled(DeckSlot?[]? slots) =>
        slots
            ?.Where(static slot => slot is { cardBaseId: >= 1 })
            .Select(static slot => new DeckSlot { cardBaseId = slot!.cardBaseId, level = slot.level })
            .ToArray();
}
