using K.HTTP;
using RuneClash.Economy;

namespace RuneClash.HomeServer;

/// <summary>Small wishes that bring points for the pass.</summary>
[Commands]
public static class QuestCommands
{
    public static Response Refresh(Call call, QuestRefreshRequest request) => new QuestRefreshResponse { quests = [.. call.Account.quests], chargedItems = [Charger.Of(call.Account, Charger.Quest, call.Now)] };

    public static Response TakeReward(Call call, QuestRewardGetRequest request)
    {
        Bag bag = new(call);
        Quest? quest = call.Account.quests.Find(quest => quest.slotNo == request.slotNo);
        if (quest is not { received: false } || DB.Instance.FindQuestProperty(quest.id) is not { } row || quest.count < row.CLEAR_COUNT)
            throw new Refusal(Result.ALREADY_RECEIVE);
        quest.received = true;
        QuestRewardGetResponse reply = bag.Tell(new QuestRewardGetResponse(), bag.Add(REWARD_TYPE.ITEM, Prize.PassPoints, row.PASS_POINT));
        reply.quests = [quest];
        return reply;
    }

    /// <summary>Another one in the place of one that does not please, so many times a day.</summary>
    public static Response Replace(Call call, QuestResetRequest request)
    {
        Account account = call.Account;
        if (account.quests.Find(quest => quest.slotNo == request.slotNo) is not { received: false })
            throw new Refusal(Result.NEED_REFRESH);
        LumenPassResets? resets = account.questResets.Find(static resets => resets.week == 0);
        if (resets == null)
            account.questResets.Add(resets = new LumenPassResets());
        if (resets.resetTimestamp < PassCommands.DayStart(call.Now))
            resets.resetCount = 0;
        if (resets.resetCount >= ServerTables.Rewards.Config.pass_daily_quest_reset_limit)
            throw new Refusal(Result.RESET_HIT_MAX);
        (resets.resetCount, resets.resetTimestamp) = (resets.resetCount + 1, call.Now);
        return new QuestResetResponse { quest = TimeGoesBy.DealQuest(account, request.slotNo, call.Now), lumenPassResets = [resets], chargedItems = [Charger.Of(account, Charger.Quest, call.Now)] };
    }

    /// <summary>Something happened that quests count.</summary>
    internal static void Count(Account account, QUEST_GOAL goal, int value, int times)
    {
        foreach (Quest quest in account.quests)
        {
            if (DB.Instance.FindQuestProperty(quest.id) is { } row && row.GOAL == goal && (row.GOAL_VALUE == 0 || (row.GOAL_VALUE & value) != 0) && quest.count < row.CLEAR_COUNT)
                quest.count = System.Math.Min(row.CLEAR_COUNT, quest.count + times);
        }
    }
}
