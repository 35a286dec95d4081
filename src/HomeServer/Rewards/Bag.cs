using K.HTTP;
using K.Shop;

namespace RuneClash.HomeServer;

/// <summary>
/// Adds goods to an account and remembers what has changed, because the reply has to contain the goods and the new balances.
/// </summary>
public sealed class Bag(Account account, long now)
{
    private readonly HashSet<Item> items = [];
    private readonly HashSet<Card> cards = [];
    private readonly HashSet<ChargedItems> counters = [];
    private readonly HashSet<AccumulateItems> coins = [];
    private readonly List<PlayerIcon> icons = [];
    private readonly List<Emoticon> emoticons = [];
    private readonly List<Skin> skins = [];
    private readonly List<Messages> letters = [];
    private readonly List<SimpleDeck> decks = [];

    public Bag(Call call)
        : this(call.Account, call.Now) { }

    /// <summary>Items whose amounts have changed so far.</summary>
    public Item[] Items => [.. items];

    public Card[] Cards => [.. cards];

    private enumCardColor ColorsOfHeralds =>
        account
            .cards.Select(static card => DB.Instance.FindCardProperty(card.cardBaseId))
            .Where(static row => row?.CARD_TYPE == enumCardType.HERALD)
            .Aggregate(enumCardColor.COLORLESS, static (all, row) => all | row!.CARD_COLOR);

    /// <summary>Takes a price. Refuses the whole command when the player can't pay it.</summary>
    public void Pay(int item, int amount)
    {
        Item purse = account.ItemOf(item);
        if (amount < 0 || purse.count < amount)
            throw new Refusal(Result.NEED_REFRESH);
        purse.count -= amount;
        items.Add(purse);
    }

    public void Pay(ShopPackageList product, int times = 1)
    {
        if (product.priceValue > 0)
            Pay(product.priceItemTableItemCode, checked(product.priceValue * times));
    }

    /// <returns>
    /// The goods as the client shows them. For a box or a package, `pack` lists what was in it. For several boxes, it lists the boxes.
    /// </returns>
    public Goods Add(REWARD_TYPE type, int id, int count) => Add(type, id, count, ColorsOfHeralds);

    /// <summary><paramref name="led"/> limits the colours of the cards in boxes, see <see cref="PrizeDraw.Open"/>.</summary>
    private Goods Add(REWARD_TYPE type, int id, int count, enumCardColor led)
    {
        Goods goods = new()
        {
            reward = new Reward
            {
                type = type,
                id = id,
                amount = count,
                receive = count,
            },
        };
        if (type == REWARD_TYPE.RANDOM_BOX && count > 1)
            goods.pack = [.. AddParts(type, id, count, led)];
        else if (type is REWARD_TYPE.RANDOM_BOX or REWARD_TYPE.PACKAGE)
            goods.pack =
            [
                .. ServerTables
                    .Draw.Open(new Prize(type, id, count), account.pvp.topRank, led)
                    .Select(found => new Goods2
                    {
                        reward = Put(
                            new Reward
                            {
                                type = found.Type,
                                id = found.Id,
                                amount = found.Count,
                            }
                        ),
                    }),
            ];
        else if (type != REWARD_TYPE.NONE)
            Put(goods.reward);
        return goods;
    }

    public Goods Add(ShopPackageList product)
    {
        if (product.pack is not { Length: > 0 } pack)
            return Add(product.rewardType, product.rewardValue, product.rewardCount, enumCardColor.ALL);
        return new Goods
        {
            reward = new Reward
            {
                type = REWARD_TYPE.PACKAGE,
                id = product.id,
                amount = 1,
                receive = 1,
            },
            pack = [.. pack.SelectMany(part => AddParts(part.rewardType, part.rewardValue, part.rewardCount, enumCardColor.ALL))],
        };
    }

    /// <summary>
    /// Adds goods as parts of a package. Each of several boxes is a part of its own, because clients open them one after the other.
    /// </summary>
    private IEnumerable<Goods2> AddParts(REWARD_TYPE type, int id, int count, enumCardColor led)
    {
        int parts = type == REWARD_TYPE.RANDOM_BOX ? count : 1;
        for (int i = 0; i < parts; i++)
        {
            Goods part = Add(type, id, count / parts, led);
            yield return new Goods2
            {
                reward = part.reward,
                pack = part.pack?.Select(static inner => new Goods3 { reward = inner.reward }).ToArray(),
            };
        }
    }

    /// <summary>Adds the goods that come with a product as a bonus; null when there are none.</summary>
    public Goods? AddBonus(ShopPackageList product) =>
        product.moneyBonusAmount > 0 ? Add(product.rewardType, product.rewardValue, product.moneyBonusAmount) : null;

    /// <summary>Adds all changes so far to a reply.</summary>
    public T Tell<T>(T reply, Goods? goods = null)
        where T : RewardResponse
    {
        reply.user = account.user;
        reply.items = [.. items];
        reply.cards = [.. cards];
        reply.chargedItems = [.. counters];
        reply.accumulateItems = [.. coins];
        reply.icons = [.. icons];
        reply.emoticons = [.. emoticons];
        reply.skins = [.. skins];
        reply.messages = [.. letters];
        reply.decks = [.. decks];
        reply.goods = goods;
        return reply;
    }

    private Reward Put(Reward reward)
    {
        reward.receive = reward.amount;
        switch (reward.type)
        {
            case REWARD_TYPE.ITEM:
                AddItem(reward.id, reward.amount);
                break;
            case REWARD_TYPE.CARD:
                AddCard(reward);
                break;
            case REWARD_TYPE.CHARGED_ITEM:
                ChargedItems counter = Charger.Of(account, reward.id, now);
                counter.count += reward.amount;
                counters.Add(counter);
                break;
            case REWARD_TYPE.EXCHANGE_TICKET:
                AccumulateItems coin = account.CoinOf(reward.id);
                coin.count += reward.amount;
                coins.Add(coin);
                break;
            case REWARD_TYPE.PLAYER_ICON when account.icons.Exists(own => own.id == reward.id):
                Replace(reward, reward.amount, ServerTables.Rewards.Config.playericon_overlap_gold);
                break;
            case REWARD_TYPE.PLAYER_ICON:
                icons.Add(new PlayerIcon { id = reward.id, state = (int)PlayerIconDataState.Own });
                account.icons.Add(icons[^1]);
                break;
            case REWARD_TYPE.EMOTICON when account.emoticons.Exists(own => own.emoticonId == reward.id):
                Replace(reward, reward.amount, ServerTables.Rewards.Config.emoticon_overlap_gold);
                break;
            case REWARD_TYPE.EMOTICON:
                emoticons.Add(new Emoticon { emoticonId = reward.id, state = (int)EmoticonDataState.Own });
                account.emoticons.Add(emoticons[^1]);
                break;
            case REWARD_TYPE.SKIN when !account.skins.Exists(own => own.skinId == reward.id):
                skins.Add(
                    new Skin
                    {
                        skinId = reward.id,
                        canEquipCardBaseId = DB.Instance.GetHRSkinProperty(reward.id)?.CARD_BASE_ID ?? 0,
                        state = (int)CardDataState.Own,
                    }
                );
                account.skins.Add(skins[^1]);
                PutOn(skins[^1]);
                break;
            case REWARD_TYPE.SELECT_TICKET:
                // tickets are opened in the mailbox, where the player can take his time to choose
                for (int i = 0; i < reward.amount; i++)
                    letters.Add(Mailbox.Post(account, now, Mailbox.Ticket, reward.type, reward.id, 1));
                break;
        }
        return reward;
    }

    private void AddItem(int id, int count)
    {
        Item item = account.ItemOf(id);
        int most = ServerTables.Rewards.Items.TryGetValue(id, out ItemProperty? row) ? row.MAX : int.MaxValue;
        // if MAX was lowered, a player who already has more keeps all that he has
        item.count = (int)Math.Max(item.count, Math.Min(most, (long)item.count + count));
        items.Add(item);
    }

    private void AddCard(Reward reward)
    {
        if (DB.Instance.FindCardProperty(reward.id) is not { } row)
            return;
        bool isHerald = row.CARD_TYPE == enumCardType.HERALD;
        Card? card = account.cards.Find(own => own.cardBaseId == reward.id);
        bool canHaveMore = card == null || (!isHerald && !Growth.IsFinished(card));
        int room = canHaveMore ? Math.Max(0, DB.Instance.GetCardMaxCount(row.CARD_RARITY) - (card?.count ?? 0)) : 0;
        if (card == null)
        {
            card = new Card
            {
                cardBaseId = reward.id,
                level = 1,
                state = (int)CardDataState.Own,
                skinId = isHerald ? reward.id : 0,
            };
            account.cards.Add(card);
            reward.isNew = true;
            if (isHerald)
                Equip(reward.id);
        }
        int kept = Math.Min(reward.amount, room);
        card.count += isHerald ? 0 : kept;
        cards.Add(card);
        // a player who already has the Herald gets what the Herald costs in the shop, or gold if the shop doesn't sell this Herald
        ShopPackageList? paid =
            isHerald && !reward.isNew
                ? Array.Find(
                    ServerTables.Rewards.Shop,
                    product => product.categoryType == CATEGORY_TYPE.HR && product.rewardValue == reward.id
                )
                : null;
        if (paid != null)
            Replace(reward, reward.amount, paid.priceValue, paid.priceItemTableItemCode);
        else if (kept < reward.amount)
            Replace(reward, reward.amount - kept, Growth.GoldFor(row.CARD_RARITY));
    }

    /// <summary>Gives a Herald the new skin if he wears his default one. Any other skin stays.</summary>
    private void PutOn(Skin costume)
    {
        if (
            account.cards.Find(card => card.cardBaseId == costume.canEquipCardBaseId) is not { } herald
            || account.CostumeOf(herald.cardBaseId) != DB.Instance.GetDefaultHrSkinId(herald.cardBaseId)
        )
            return;
        herald.skinId = costume.skinId;
        cards.Add(herald);
        foreach (SimpleDeck deck in account.decks.Where(deck => deck.hrId == herald.cardBaseId))
        {
            deck.hrSkinId = herald.skinId;
            decks.Add(deck);
        }
    }

    /// <summary>
    /// Gives the player the missing cards of the deck that belongs to a new Herald. Adds the deck itself if a deck slot is free.
    /// </summary>
    private void Equip(int herald)
    {
        if (DB.Instance.deckDefaultTable.Values.FirstOrDefault(row => row.HR_ID == herald) is not { } row)
            return;
        cards.UnionWith(StartingAccount.OwnCards(account, row));
        if (StartingAccount.AddDeck(account, row) is { } deck)
            decks.Add(deck);
    }

    /// <summary>Turns the copies of a card into gold, if the card has its highest level.</summary>
    public void Melt(Card card)
    {
        if (card.count <= 0 || !Growth.IsFinished(card))
            return;
        AddItem(Prize.Gold, card.count * Growth.GoldFor(DB.Instance.FindCardProperty(card.cardBaseId)!.CARD_RARITY));
        card.count = 0;
    }

    /// <summary>Gives gold, or another item, instead of goods that the player can't have more of.</summary>
    private void Replace(Reward reward, int surplus, int worth, int item = Prize.Gold)
    {
        reward.receive -= surplus;
        reward.addType = REWARD_TYPE.ITEM;
        reward.addId = item;
        reward.addAmount = surplus * worth;
        AddItem(item, reward.addAmount);
    }
}
