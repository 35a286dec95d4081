using K.HTTP;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.HomeServer;

/// <summary>Fills a new account with what a player owns at the start, such as two Heralds with a deck each.</summary>
public static class StartingAccount
{
    private const int DeckSlots = 7;

    private const int WelcomeBox = 2000002;

    public static void Fill(Account account, long now)
    {
        account.created = now;
        account.isInSeasons = true;
        account.user.nick = $"#{account.user.uid}";
        account.user.deckSlots = DeckSlots;
        account.pvp = new PvpInfo
        {
            seasonRank = 1,
            seasonTier = 1,
            topRank = 1,
            seasonTopRank = 1,
        };
        Complete(account, now);
        account.ItemOf(Prize.Gold).count = Prize.FirstGold;
        account.ItemOf(Prize.Gems).count = Prize.FirstGems;
        for (int slot = 1; slot <= Prize.FirstDecks && DB.Instance.FindDeckDefaultPropertyBySlotId(slot) is { } row; slot++)
        {
            Own(account.cards, row.HR_ID);
            OwnCards(account, row);
            AddDeck(account, row);
        }
        account.skins =
        [
            .. account.decks.Select(static deck => new Skin
            {
                skinId = deck.hrId,
                canEquipCardBaseId = deck.hrId,
                state = (int)CardDataState.Own,
            }),
        ];
        account.icons =
        [
            .. ServerTables
                .Rewards.Icons.Where(static icon => icon.CONDITION == Prize.FirstFaces)
                .Select(static icon => new PlayerIcon { id = icon.GetKey(), state = (int)PlayerIconDataState.Own }),
        ];
        account.user.iconId = account.icons[0].id;
        account.emoticons =
        [
            .. DB
                .Instance.FindEmoticonPropertyToList()
                .Where(static row => row.ISDEFAULT == 1)
                .Select(static row => new Emoticon { emoticonId = row.GetKey(), state = (int)EmoticonDataState.Own }),
        ];
        account.emoticonSlot = DeckCommands.Equip(
            account.emoticons.Take(DeckCommands.EquippedEmoticons).Select(static own => own.emoticonId)
        );
        Mailbox.Post(account, now, Mailbox.Welcome, REWARD_TYPE.RANDOM_BOX, WelcomeBox, 1);
    }

    /// <summary>
    /// Adapts an account to the current tables. Adds all kinds of items, coins and counters that it lacks. For items this is necessary,
    /// because clients ignore those that the reply to the sign-in did not list.
    /// </summary>
    public static void Complete(Account account, long now)
    {
        foreach (ItemProperty row in ServerTables.Rewards.Items.Values)
            account.ItemOf(row.ITEM_CODE);
        foreach (TeamShopCoinProperty row in ServerTables.Rewards.Coins)
            account.CoinOf(row.GetKey());
        foreach (int counter in ServerTables.Rewards.ChargedItems.Keys)
            Charger.Of(account, counter, now);
        // cards with the highest level need no further copies, so these are turned into gold
        Bag bag = new(account, now);
        account.cards.ForEach(bag.Melt);
        // In older versions, titles gave other portraits. So add those that the player's titles give today.
        account.icons.AddRange(
            ServerTables
                .Rewards.Titles.Where(title =>
                    title.UNLOCK_RANK_POINT <= account.pvp.titleReward && !account.icons.Exists(icon => icon.id == title.REWARD_VALUE)
                )
                .Select(static title => new PlayerIcon { id = title.REWARD_VALUE, state = (int)PlayerIconDataState.Own })
        );
        // nobody can fight before the first tutorial is done, so this account is older than the tutorials
        if (account.tutorials.Count == 0 && account.playCount > 0)
            KnowEverything(account);
    }

    /// <summary>Marks all tutorials as done, without giving their rewards.</summary>
    public static void KnowEverything(Account account) =>
        account.tutorials = [.. DB.Instance.GetTutorialPropList_SortIndex().Select(static row => new Tutorial { id = row.ID })];

    /// <returns>The cards that the player did not have yet.</returns>
    public static List<Card> OwnCards(Account account, DeckDefaultProperty row) =>
        [.. row.CARD_ID_LIST.Select(id => Own(account.cards, id)).OfType<Card>()];

    /// <returns>null when all deck slots are taken.</returns>
    public static SimpleDeck? AddDeck(Account account, DeckDefaultProperty row)
    {
        int[] free =
        [
            .. Enumerable
                .Range(0, DB.Instance.ConfigData.MAX_DECK_SLOT)
                .Where(number => !account.decks.Exists(deck => deck.deckNo == number)),
        ];
        if (free.Length == 0)
            return null;
        SimpleDeck deck = new()
        {
            deckNo = free.Contains(row.SLOT_ID - 1) ? row.SLOT_ID - 1 : free[0],
            hrId = row.HR_ID,
            hrSkinId = row.HR_ID,
            hrLevel = account.HeraldLevel,
            mapColor = (enumCardColor)row.MAP_COLOR,
            slots = [.. row.CARD_ID_LIST.Select(id => new SimpleDeckSlot(id, account.LevelOf(id)))],
        };
        account.decks.Add(deck);
        return deck;
    }

    private static Card? Own(List<Card> cards, int id)
    {
        if (cards.Exists(card => card.cardBaseId == id))
            return null;
        cards.Add(
            new Card
            {
                cardBaseId = id,
                level = 1,
                skinId = DeckCommands.IsHerald(id) ? id : 0,
                state = (int)CardDataState.Own,
            }
        );
        return cards[^1];
    }
}
