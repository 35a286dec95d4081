using System;
using System.Linq;
using K.HTTP;
using K.Logic;
using K.Shop;
using RuneClash.Economy;

namespace RuneClash.HomeServer;

/// <summary>The season's pass: points open steps on a free track, and on a second one for who bought it.</summary>
[Commands]
public static class PassCommands
{
    private const int Free = 1, Lumen = 2, Bonus = 3;

    public static Response Refresh(Call call, LumenPassSeasonRefreshRequest request)
    {
        EnterSeason(call.Account, call.Now);
        return new LumenPassSeasonRefreshResponse { user = call.Account.user, lumenPass = call.Account.pass, items = [call.Account.ItemOf(Prize.PassPoints)], quests = [.. call.Account.quests] };
    }

    public static Response Buy(Call call, LumenPassBuyPassRequest request)
    {
        Account account = call.Account;
        EnterSeason(account, call.Now);
        ShopPackageList product = ServerTables.Rewards.Shop.FirstOrDefault(product => product.productType == CONTENT_PRODUCT_TYPE.LUMENPASS_UPGRADE) ?? throw new Refusal(Result.SHOP_LIST_CHANGED);
        if (account.pass.buyPassSeasonId == account.pass.joinSeasonId)
            throw new Refusal(Result.ALREADY_RECEIVE);
        new Bag(account).Pay(product.priceItemTableItemCode, product.priceValue);
        account.pass.buyPassSeasonId = account.pass.joinSeasonId;
        return new LumenPassBuyPassResponse { user = account.user, lumenPass = account.pass, items = [account.ItemOf(product.priceItemTableItemCode)] };
    }

    public static Response TakeReward(Call call, LumenPassRewardRequest request)
    {
        Bag bag = new(call.Account);
        Goods goods = Next(call.Account, bag, request.passRewardType) ?? throw new Refusal(Result.ALREADY_RECEIVE);
        LumenPassRewardResponse reply = bag.Tell(new LumenPassRewardResponse { lumenPass = call.Account.pass });
        reply.goods = goods;
        return reply;
    }

    public static Response TakeAll(Call call, LumenPassRewardAllRequest request)
    {
        Bag bag = new(call.Account);
        System.Collections.Generic.List<Goods> all = [];
        foreach (int track in (ReadOnlySpan<int>)[Free, Lumen, Bonus])
        {
            while (Next(call.Account, bag, track) is { } goods)
                all.Add(goods);
        }
        LumenPassRewardAllResponse reply = bag.Tell(new LumenPassRewardAllResponse { lumenPass = call.Account.pass });
        reply.goodsList = [.. all];
        return reply;
    }

    /// <summary>A season lasts a month of the calendar.</summary>
    internal static LumenPassSchedule Season(long now)
    {
        DateTimeOffset today = DateTimeOffset.FromUnixTimeSeconds(now);
        DateTimeOffset start = new(today.Year, today.Month, 1, 0, 0, 0, TimeSpan.Zero);
        LumenPassSchedule row = ServerTables.Rewards.PassSeasons[0];
        return new LumenPassSchedule
        {
            id = (today.Year * 100) + today.Month,
            rewardGroupId = row.rewardGroupId,
            startTimestamp = start.ToUnixTimeSeconds(),
            endTimestamp = start.AddMonths(1).ToUnixTimeSeconds(),
            buyPointLimit = row.buyPointLimit,
            bonusMatchReward = row.bonusMatchReward,
            teamBonus = row.teamBonus,
            teamBonusItemId = row.teamBonusItemId,
            teamBonusItemCount = row.teamBonusItemCount,
            upgradeShopId = row.upgradeShopId,
            pointShopId = row.pointShopId,
        };
    }

    /// <summary>What the last season left open can still be seen; points begin anew.</summary>
    internal static void EnterSeason(Account account, long now)
    {
        int season = Season(now).id;
        if (season <= account.pass.joinSeasonId)
            return;
        LumenPass old = account.pass;
        Item points = account.ItemOf(Prize.PassPoints);
        account.pass = new LumenPass
        {
            joinSeasonId = season,
            prevJoinSeasonId = old.joinSeasonId,
            prevPassPoint = points.count,
            prevBuyPass = old.buyPassSeasonId == old.joinSeasonId ? 1 : 0,
            prevFreeReward = old.freeReward,
            prevLumenReward = old.lumenReward,
            prevBonusReward = old.bonusReward,
        };
        points.count = 0;
    }

    /// <summary>The next step of a track that the points have reached, or none.</summary>
    private static Goods? Next(Account account, Bag bag, int track)
    {
        LumenPass pass = account.pass;
        if (track != Free && pass.buyPassSeasonId != pass.joinSeasonId)
            return null;
        int group = ServerTables.Rewards.PassSeasons[0].rewardGroupId * 100;
        int taken = track switch { Free => pass.freeReward, Lumen => pass.lumenReward, _ => pass.bonusReward };
        PassRewardProperty? step = ServerTables.Rewards.PassSteps[group + (track == Bonus ? 2 : 1)].OrderBy(step => step.POINT).FirstOrDefault(step => step.POINT > taken && step.POINT <= account.ItemOf(Prize.PassPoints).count);
        if (step == null)
            return null;
        (REWARD_TYPE type, int id, int count) = track switch
        {
            Free => (step.FREE_REWARD_TYPE, step.FREE_REWARD_VALUE, step.FREE_REWARD_COUNT),
            Lumen => (step.LUMEN_REWARD_TYPE, step.LUMEN_REWARD_VALUE, step.LUMEN_REWARD_COUNT),
            _ => (step.BONUS_REWARD_TYPE, step.BONUS_REWARD_VALUE, step.BONUS_REWARD_COUNT),
        };
        switch (track)
        {
            case Free:
                pass.freeReward = step.POINT;
                break;
            case Lumen:
                pass.lumenReward = step.POINT;
                break;
            default:
                pass.bonusReward = step.POINT;
                break;
        }
        return type == REWARD_TYPE.NONE ? new Goods() : bag.Add(type, id, count);
    }
}
