using System.Linq;
using K.HTTP;
using K.Logic;
using RuneClash.Economy;

namespace RuneClash.HomeServer;

[Commands]
public static class GrowthCommands
{
    public static Response Upgrade(Call call, CardUpgradeRequest request)
    {
        Account account = call.Account;
        Card card = account.cards.Find(own => own.cardBaseId == request.cardBaseId) ?? throw new Refusal(Result.UNUSEABLE_CARD);
        enumCardRarity rarity = DB.Instance.FindCardProperty(card.cardBaseId)?.CARD_RARITY ?? throw new Refusal(Result.UNUSEABLE_CARD);
        if (card.level >= DB.Instance.GetMaxLevel(card.cardBaseId) || DB.Instance.FindCardUpgradeCostWithNextLevel(rarity, card.level) is not { } cost || card.count < cost.REQ_COUNT)
            throw new Refusal(Result.UNUSEABLE_CARD);
        Bag bag = new(account);
        bag.Pay(Prize.Gold, cost.REQ_GOLD);
        card.count -= cost.REQ_COUNT;
        card.level++;
        ProgressCommands.Count(account, QUEST_GOAL.CardsRaised, 0, 1);
        return new CardUpgradeResponse { user = account.user, cards = [card], items = [account.ItemOf(Prize.Gold)] };
    }

    /// <summary>The next box on the track of wins that is full and not open yet.</summary>
    public static Response OpenMatchBox(Call call, MatchRewardGetRequest request)
    {
        Account account = call.Account;
        MatchRewardData box = ServerTables.Rewards.MatchRewards.OrderBy(box => box.point).FirstOrDefault(box => box.point > account.pvp.rewardOpens && box.point <= account.pvp.rewardWins) ?? throw new Refusal(Result.ALREADY_RECEIVE);
        Bag bag = new(account);
        Goods goods = bag.Add(REWARD_TYPE.RANDOM_BOX, box.boxGroupId, 1);
        account.pvp.rewardOpens = box.point;
        MatchRewardGetResponse reply = bag.Tell(new MatchRewardGetResponse { pvp = account.pvp });
        reply.goods = goods;
        return reply;
    }

    public static Response TakeRankPointReward(Call call, RankPointRewardRequest request)
    {
        Account account = call.Account;
        RankPointRewardProperty step = ServerTables.Rewards.Road.FirstOrDefault(row => row.RANK_POINT > account.pvp.lastRankPointReward) is { } next && next.RANK_POINT <= account.pvp.seasonPoint
            ? next : throw new Refusal(Result.ALREADY_RECEIVE);
        Bag bag = new(account);
        Goods goods = bag.Add((REWARD_TYPE)step.REWARD_TYPE, step.REWARD_VALUE, step.REWARD_COUNT);
        account.pvp.lastRankPointReward = step.RANK_POINT;
        RankPointRewardGetResponse reply = bag.Tell(new RankPointRewardGetResponse { pvp = account.pvp });
        reply.goods = goods;
        return reply;
    }
}
