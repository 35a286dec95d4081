/*
 * Prepares the first two entries of a player array for a tutorial. SetTutorialDeck passes them to
 * SetDeck, which puts the Herald and the cards into the player's deck and then sets his name. The
 * Herald goes through SetOnlyCardId and the card list through SetCardList, both with level 1.
 */
using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// Gives the players of a tutorial the decks that its settings name, and names the players after the Heralds. If MY_DECK_USABLE is not 0,
/// the first player keeps his own deck and name.
/// </summary>
public static class NetworkPlayerExtension
{
    public static void SetTutorialDeck(PlayerList.Player[]? players, TutorialConfigData? config)
    {
        if (players == null || config == null)
            return;

        if (players.Length > 0)
        {
            if (config.MY_DECK_USABLE == 0)
                SetDeck(players[0], config.MY_HR, config.GetMyDeck());
            else if (players[0].deck == null)
                LogicMain.DebugLog_.LogError("[E] MY_DECK_USABLE is false. but user Deck is null");
        }

        if (players.Length > 1)
            SetDeck(players[1], config.ENEMY_HR, config.GetEnemyDeck());
    }

    /// <summary>
    /// An existing card is changed in place and keeps its other fields, so SetDeck has to set the
    /// skin afterwards.
    /// </summary>
    public static Card SetOnlyCardId(Card? card, int cardId, int level)
    {
        if (card == null)
            return new Card(cardId, level);
        card.cardBaseId = cardId;
        card.level = level;
        return card;
    }

    /// <summary>
    /// Pairs the lists by position, so levels needs at least as many entries as ids. Further
    /// entries are ignored.
    /// </summary>
    public static Card[]? SetCardList(List<int>? ids, List<int> levels)
    {
        if (ids == null)
            return null;
        Card[] cards = new Card[ids.Count];
        for (int i = 0; i < cards.Length; i++)
            cards[i] = new Card(ids[i], levels[i]);
        return cards;
    }

    private static void SetDeck(PlayerList.Player player, int heraldId, List<int> cardIds)
    {
        player.deck ??= new CardDeck();
        player.deck.hr = SetOnlyCardId(player.deck.hr, heraldId, 1);
        player.deck.hr.skinId = DB.Instance.GetDefaultHrSkinId(heraldId);
        player.deck.cards = SetCardList(cardIds, cardIds.ConvertAll(_ => 1))!;
        player.nick = DB.Instance.FindCardProperty(heraldId)?.CARD_NAME_ID ?? "";
    }
}
