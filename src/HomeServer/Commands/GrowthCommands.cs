using K.HTTP;
using K.Shop;

namespace RuneClash.HomeServer;

/// <summary>Raises the levels of cards, and gives the rewards for victories and rank points.</summary>
[Commands]
public static class GrowthCommands
{
    public static Response Upgrade(Call call, CardUpgradeRequest request)
    {
        Account account = call.Account;
        Card card = account.cards.Find(own => own.cardBaseId == request.cardBaseId) ?? throw new Refusal(Result.UNUSEABLE_CARD);
        enumCardRarity rarity = DB.Instance.FindCardProperty(card.cardBaseId)?.CARD_RARITY ?? throw new Refusal(Result.UNUSEABLE_CARD);
        if (
            card.level >= account.LevelCap
            || DB.Instance.FindCardUpgradeCostWithNextLevel(rarity, card.level) is not { REQ_COUNT: > 0 } cost
            || card.count < cost.REQ_COUNT
        )
            throw new Refusal(Result.UNUSEABLE_CARD);
        Bag bag = new(call);
        bag.Pay(Prize.Gold, cost.REQ_GOLD);
        card.count -= cost.REQ_COUNT;
        card.level++;
        bag.Melt(card);
        QuestCommands.Count(account, QUEST_GOAL.CardsRaised, 0, 1);
        return new CardUpgradeResponse
        {
            user = account.user,
            cards = [card],
            items = bag.Items,
            quests = [.. account.quests],
        };
    }

    /// <summary>
    /// Opens the next box that the player has earned by victories. With the last one, players who have the pass get another box.
    /// </summary>
    public static Response OpenMatchBox(Call call, MatchRewardGetRequest request)
    {
        Account account = call.Account;
        MatchRewardData[] shelf = ServerTables.Rewards.MatchRewards;
        MatchRewardData box =
            shelf.FirstOrDefault(box => box.point > account.pvp.rewardOpens && box.point <= account.pvp.rewardWins)
            ?? throw new Refusal(Result.ALREADY_RECEIVE);
        Bag bag = new(call);
        Goods goods = bag.Add(REWARD_TYPE.RANDOM_BOX, box.boxGroupId, 1);
        Goods? bonus =
            box == shelf[^1] && PassCommands.HasPass(account)
                ? bag.Add(REWARD_TYPE.RANDOM_BOX, PassCommands.TermsOf(account.pass.joinSeasonId).bonusMatchReward, 1)
                : null;
        account.pvp.rewardOpens = box.point;
        return bag.Tell(new MatchRewardGetResponse { pvp = account.pvp, passBonus = bonus }, goods);
    }

    /// <summary>
    /// Starts a new row of boxes when all are open. This takes a free reset or gems, and the price in gems rises with each paid reset of a
    /// day.
    /// </summary>
    public static Response FillShelf(Call call, MatchRewardResetRequest request)
    {
        Account account = call.Account;
        PvpInfo pvp = account.pvp;
        if (pvp.rewardOpens < ServerTables.Rewards.MatchRewards[^1].point)
            throw new Refusal(Result.NEED_REFRESH);
        Bag bag = new(call);
        bool isFree = Charger.TryTake(account, Charger.ResetCoin, call.Now);
        if (!isFree && request.freeReset == 0)
        {
            if (Days.Of(pvp.rewardPaidResetTimestamp) != Days.Of(call.Now))
                pvp.rewardPaidResetCount = 0;
            bag.Pay(
                ServerTables.PriceOf(CONTENT_PRODUCT_TYPE.MATCH_REWARD_RESET, pvp.rewardPaidResetCount + 1)
                    ?? throw new Refusal(Result.RESET_HIT_MAX)
            );
            pvp.rewardPaidResetCount++;
            pvp.rewardPaidResetTimestamp = call.Now;
        }
        // A client whose clock is ahead may ask for a free reset too early. Then nothing is changed, and `chargedItems` tells when the free
        // reset will be ready.
        if (isFree || request.freeReset == 0)
        {
            pvp.rewardWins = pvp.rewardOpens = 0;
            pvp.rewardResets++;
        }
        return new MatchRewardResetResponse
        {
            user = account.user,
            pvp = pvp,
            items = bag.Items,
            chargedItems = [Charger.Of(account, Charger.ResetCoin, call.Now)],
            matchRewardList = [.. ServerTables.Rewards.MatchRewards],
        };
    }

    public static Response TakeRankPointReward(Call call, RankPointRewardRequest request)
    {
        Account account = call.Account;
        RankPointRewardProperty? step = ServerTables.Rewards.Road.FirstOrDefault(row => row.RANK_POINT > account.pvp.lastRankPointReward);
        if (step == null || step.RANK_POINT > account.pvp.seasonPoint)
            throw new Refusal(Result.ALREADY_RECEIVE);
        Bag bag = new(call);
        Goods goods = bag.Add((REWARD_TYPE)step.REWARD_TYPE, step.REWARD_VALUE, step.REWARD_COUNT);
        account.pvp.lastRankPointReward = step.RANK_POINT;
        return bag.Tell(new RankPointRewardGetResponse { pvp = account.pvp }, goods);
    }

    /// <summary>Gives the portraits of the titles that the player has newly reached.</summary>
    public static Response TakeTitle(Call call, TitleRewardGetRequest request)
    {
        PvpInfo pvp = call.Account.pvp;
        Bag bag = new(call);
        List<Goods> pictures = [];
        IEnumerable<TierTitleProperty> reached = ServerTables
            .Rewards.Titles.Where(title => title.UNLOCK_RANK_POINT > pvp.titleReward && title.UNLOCK_RANK_POINT <= pvp.topPoint)
            .OrderBy(static title => title.UNLOCK_RANK_POINT);
        foreach (TierTitleProperty title in reached)
        {
            pictures.Add(bag.Add(REWARD_TYPE.PLAYER_ICON, title.REWARD_VALUE, 1));
            pvp.titleReward = title.UNLOCK_RANK_POINT;
        }
        TitleRewardGetResponse reply = bag.Tell(new TitleRewardGetResponse { pvp = pvp });
        reply.goodsList = [.. pictures];
        return reply;
    }
}
