using System.Collections.Generic;
using System.Linq;
using K.HTTP;
using K.Logic;
using RuneClash.Economy;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.HomeServer;

/// <summary>What a new player finds in his box: a deck for each Herald, all cards of them, and means to try everything.</summary>
public static class StartingAccount
{
    private const int DeckSlots = 7, EquippedEmoticons = 5;

    public static void Fill(Account account)
    {
        account.user.nick = $"#{account.user.uid}";
        account.user.deckSlots = DeckSlots;
        account.user.iconId = 1;
        account.user.tutorials = [];
        account.pvp = new PvpInfo { seasonRank = 1, seasonTier = 1, topRank = 1, seasonTopRank = 1 };
        // a client only counts what it has heard of, so every kind of goods is there from the start
        account.items = [.. ServerTables.Rewards.Items.Values.Select(row => new Item { itemId = row.ITEM_CODE })];
        account.ItemOf(Prize.Gold).count = Prize.FirstGold;
        account.ItemOf(Prize.Gems).count = Prize.FirstGems;
        for (int slot = 1; DB.Instance.FindDeckDefaultPropertyBySlotId(slot) is { } row; slot++)
        {
            Own(account.cards, row.HR_ID);
            foreach (int card in row.CARD_ID_LIST)
                Own(account.cards, card);
            account.decks.Add(new SimpleDeck
            {
                deckNo = slot - 1,
                hrId = row.HR_ID,
                hrSkinId = row.HR_ID,
                hrLevel = 1,
                mapColor = (enumCardColor)row.MAP_COLOR,
                slots = [.. row.CARD_ID_LIST.Select(card => new SimpleDeckSlot(card))],
            });
        }
        account.skins = [.. account.decks.Select(deck => new Skin { skinId = deck.hrId, canEquipCardBaseId = deck.hrId, state = 1 })];
        account.icons = [new PlayerIcon { id = 1, state = 1 }];
        account.emoticons = [.. DB.Instance.FindEmoticonPropertyToList().Take(EquippedEmoticons).Select(row => new Emoticon { emoticonId = row.GetKey(), state = 1 })];
        account.emoticonSlot = [.. account.emoticons.Select((emoticon, index) => new Emoticon { emoticonId = emoticon.emoticonId, index = index + 1, state = 2 })];
    }

    private static void Own(List<Card> cards, int id)
    {
        if (!cards.Exists(card => card.cardBaseId == id))
            cards.Add(new Card { cardBaseId = id, level = 1, skinId = DB.Instance.FindCardProperty(id)?.CARD_TYPE == enumCardType.HERALD ? id : 0, state = 1 });
    }
}
