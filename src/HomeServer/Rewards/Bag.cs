using System;
using System.Collections.Generic;
using System.Linq;
using K.HTTP;
using K.Logic;
using RuneClash.Economy;

namespace RuneClash.HomeServer;

/// <summary>
/// Puts goods into an account and remembers what changed, as a reply tells it: what was won, and the new balances of it.
/// </summary>
public sealed class Bag(Account account)
{
    private readonly HashSet<Item> items = [];
    private readonly HashSet<Card> cards = [];
    private readonly HashSet<PlayerIcon> icons = [];
    private readonly HashSet<Emoticon> emoticons = [];
    private readonly HashSet<Skin> skins = [];

    /// <summary>Takes a price, or refuses the whole command.</summary>
    public void Pay(int item, int amount)
    {
        Item purse = account.ItemOf(item);
        if (amount < 0 || purse.count < amount)
            throw new Refusal(Result.NEED_REFRESH);
        purse.count -= amount;
        items.Add(purse);
    }

    /// <returns>What the player is shown; a box with all that lay in it.</returns>
    public Goods Add(REWARD_TYPE type, int id, int count)
    {
        Goods goods = new() { reward = new Reward { type = type, id = id, amount = count, receive = count } };
        if (type == REWARD_TYPE.RANDOM_BOX)
            goods.pack = [.. ServerTables.Draw.Open(new Prize(type, id, count), account.pvp.topRank).Select(found => new Goods2 { reward = Put(new Reward { type = found.Type, id = found.Id, amount = found.Count }) })];
        else
            Put(goods.reward);
        return goods;
    }

    public Goods Add(ShopPackageList product)
    {
        if (product.pack is not { Length: > 0 } pack)
            return Add(product.rewardType, product.rewardValue, product.rewardCount);
        return new Goods
        {
            reward = new Reward { type = REWARD_TYPE.PACKAGE, id = product.id, amount = 1, receive = 1 },
            pack = [.. pack.Select(part => Add(part.rewardType, part.rewardValue, part.rewardCount)).Select(part => new Goods2 { reward = part.reward, pack = part.pack?.Select(inner => new Goods3 { reward = inner.reward }).ToArray() })],
        };
    }

    public T Tell<T>(T reply)
        where T : RewardResponse
    {
        reply.user = account.user;
        reply.items = [.. items];
        reply.cards = [.. cards];
        reply.icons = [.. icons];
        reply.emoticons = [.. emoticons];
        reply.skins = [.. skins];
        return reply;
    }

    private Reward Put(Reward reward)
    {
        reward.receive = reward.amount;
        switch (reward.type)
        {
            case REWARD_TYPE.ITEM:
                Item item = account.ItemOf(reward.id);
                int most = ServerTables.Rewards.Items.TryGetValue(reward.id, out ItemProperty? row) ? row.MAX : int.MaxValue;
                item.count = (int)Math.Min(most, (long)item.count + reward.amount);
                items.Add(item);
                break;
            case REWARD_TYPE.CARD:
                Card? card = account.cards.Find(own => own.cardBaseId == reward.id);
                if (card == null)
                {
                    account.cards.Add(card = new Card { cardBaseId = reward.id, level = 1, state = 1 });
                    reward.isNew = true;
                }
                card.count += reward.amount;
                cards.Add(card);
                break;
            case REWARD_TYPE.PLAYER_ICON when !account.icons.Exists(own => own.id == reward.id):
                account.icons.Add(new PlayerIcon { id = reward.id, state = 1 });
                icons.Add(account.icons[^1]);
                break;
            case REWARD_TYPE.EMOTICON when !account.emoticons.Exists(own => own.emoticonId == reward.id):
                account.emoticons.Add(new Emoticon { emoticonId = reward.id, state = 1 });
                emoticons.Add(account.emoticons[^1]);
                break;
            case REWARD_TYPE.SKIN when !account.skins.Exists(own => own.skinId == reward.id):
                account.skins.Add(new Skin { skinId = reward.id, canEquipCardBaseId = DB.Instance.GetHRSkinProperty(reward.id)?.CARD_BASE_ID ?? 0, state = 1 });
                skins.Add(account.skins[^1]);
                break;
        }
        return reward;
    }
}
