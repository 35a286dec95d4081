using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>Gives both players of a tutorial the decks that its settings name.</summary>
public static class NetworkPlayerExtension
{
    public static void SetTutorialDeck(PlayerList.Player[]? players, TutorialConfigData? config)
    {
        if (players == null || config == null)
            return;

        if (players.Length > 0)
        {
            if (config.MY_DECK_USABLE == 0)
            {
                SetDeck(players[0], config.MY_HR, [
                    config.MY_DECK_1, config.MY_DECK_2, config.MY_DECK_3, config.MY_DECK_4, config.MY_DECK_5,
                    config.MY_DECK_6, config.MY_DECK_7, config.MY_DECK_8, config.MY_DECK_9]);
            }
            else if (players[0].deck == null)
            {
                LogicMain.DebugLog_.LogError("[E] MY_DECK_USABLE is false. but user Deck is null");
            }
        }

        if (players.Length > 1)
        {
            SetDeck(players[1], config.ENEMY_HR, [
                config.ENEMY_DECK_1, config.ENEMY_DECK_2, config.ENEMY_DECK_3, config.ENEMY_DECK_4, config.ENEMY_DECK_5,
                config.ENEMY_DECK_6, config.ENEMY_DECK_7, config.ENEMY_DECK_8, config.ENEMY_DECK_9]);
        }
    }

    public static Card SetOnlyCardId(Card? card, int cardId, int level)
    {
        if (card == null)
            return new Card(cardId, level);
        card.cardBaseId = cardId;
        card.level = level;
        return card;
    }

    public static Card[]? SetCardList(List<int>? ids, List<int> levels)
    {
        if (ids == null)
            return null;
        var cards = new Card[ids.Count];
        for (var i = 0; i < cards.Length; i++)
            cards[i] = new Card(ids[i], levels[i]);
        return cards;
    }

    private static void SetDeck(PlayerList.Player player, int heraldId, int[] cardIds)
    {
        player.deck ??= new CardDeck();
        player.deck.hr = SetOnlyCardId(player.deck.hr, heraldId, 1);
        player.deck.hr.skinId = DB.Instance.GetDefaultHrSkinId(heraldId);
        player.nick = DB.Instance.FindCardProperty(heraldId)?.CARD_NAME_ID ?? "";

        var ids = new List<int>();
        var levels = new List<int>();
        foreach (var id in cardIds)
        {
            if (id > 0)
            {
                ids.Add(id);
                levels.Add(1);
            }
        }
        player.deck.cards = SetCardList(ids, levels)!;
    }
}
