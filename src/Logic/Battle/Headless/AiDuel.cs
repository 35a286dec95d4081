using System;
using System.Collections.Generic;
using System.Globalization;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// Chooses decks for AI players, and describes the result of a battle. The client and <c>ContentTool battle</c> both use it, so that one
/// seed gives the same battle in both.
/// </summary>
public static class AiDuel
{
    /// <summary>The Heralds for a seed. Consecutive seeds go through all pairs of Heralds.</summary>
    public static (int Blue, int Red) HeraldsOf(int seed)
    {
        List<CardProperty> heralds = DB.Instance.FindAllHRBaseCardList();
        (uint row, uint column) = Math.DivRem((uint)seed, (uint)heralds.Count);
        return (heralds[(int)column].CARD_ID, heralds[(int)(row % (uint)heralds.Count)].CARD_ID);
    }

    /// <summary>The AI player's deck for a Herald. null if the tables have none for this difficulty.</summary>
    public static AI_INFO_TRAINING? RowOf(int heraldId, enumDifficulty difficulty) =>
        DB.Instance.GetTrainingInfoList(heraldId)?.Find(info => info.DIFFICULTY == difficulty);

    /// <param name="against">
    /// The opponent's deck. The new cards get at least the average level of its cards, and the new Herald at least the level of its Herald.
    /// null keeps the levels of the tables.
    /// </param>
    public static CardDeck DeckOf(AI_INFO_TRAINING row, CardDeck? against = null)
    {
        int level = LevelOf(against);
        List<Card> cards = [];
        foreach (DeckSlot? slot in row.GetDeckSlot())
        {
            if (slot != null)
                cards.Add(new Card(slot.cardBaseId, Math.Max(slot.level, level)));
        }
        return NewDeck(row.HR_ID, [.. cards], Math.Max(row.HR_LEVEL, against?.hr?.level ?? 1));
    }

    /// <summary>Average level of the cards in a deck, rounded. 1 for null and for an empty deck.</summary>
    public static int LevelOf(CardDeck? deck)
    {
        if (deck?.cards is not { Length: > 0 } cards)
            return 1;
        int sum = 0;
        foreach (Card card in cards)
            sum += Math.Max(1, card.level);
        return (sum + (cards.Length / 2)) / cards.Length;
    }

    public static CardDeck NewDeck(int heraldId, Card[] cards, int heraldLevel = 1) =>
        new()
        {
            hr = new Card(heraldId, heraldLevel),
            cards = cards,
            mapColor = (int)DB.Instance.FindCardProperty(heraldId)!.CARD_COLOR,
        };

    public static PlayerList.Player ToPlayer(CardDeck deck, enumTeam team) =>
        new()
        {
            uid = (long)team,
            nick = DB.Instance.FindCardProperty(deck.hr!.cardBaseId)!.CARD_NAME_ID,
            team = (int)team,
            deck = deck,
            tier = 1,
            rank = deck.hr.level,
            rankReal = deck.hr.level,
        };

    public static string NameOf(enumGameResult result) =>
        result switch
        {
            enumGameResult.BlueWin => "Blue",
            enumGameResult.RedWin => "Red",
            _ => "nobody",
        };

    /// <summary>
    /// Winner, number of frames and hash of the final state. Two battles with the same line have ended in the same state.
    /// </summary>
    public static string LineOf(GameMain match)
    {
        List<MatchValue> state = [];
        MatchState.Read(match, state);
        return string.Create(
            CultureInfo.InvariantCulture,
            $"winner={NameOf(match.Rule_.GameResult)} frames={match.Simulator_.CurrentFrameCount} hash={MatchState.Hash(state):x16}"
        );
    }
}
