using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Quests, whose rewards are points for the pass.</summary>
[Commands]
public static class QuestCommands
{
    public static Response Refresh(Call call, QuestRefreshRequest request) =>
        new QuestRefreshResponse
        {
            quests = [.. call.Account.quests],
            chargedItems = [Charger.Of(call.Account, Charger.Quest, call.Now)],
            eventChanged = true,
            eventList = Feasts.Tell(call.Now),
        };

    public static Response TakeReward(Call call, QuestRewardGetRequest request)
    {
        Bag bag = new(call);
        Quest? quest = call.Account.quests.Find(quest => quest.slotNo == request.slotNo);
        if (quest is not { received: false } || DB.Instance.FindQuestProperty(quest.id) is not { } row || quest.count < row.CLEAR_COUNT)
            throw new Refusal(Result.ALREADY_RECEIVE);
        quest.received = true;
        QuestRewardGetResponse reply = bag.Tell(
            new QuestRewardGetResponse(),
            bag.Add(REWARD_TYPE.ITEM, Prize.PassPoints, QuestDealer.SparksOf(quest, call.Now))
        );
        reply.quests = [quest];
        return reply;
    }

    /// <summary>Replaces a quest that the player doesn't want. The number of replacements is limited.</summary>
    public static Response Replace(Call call, QuestResetRequest request)
    {
        Account account = call.Account;
        if (account.quests.Find(quest => quest.slotNo == request.slotNo) is not { received: false } old)
            throw new Refusal(Result.NEED_REFRESH);
        // replacements of the weekly quest are counted for each week, others for each day
        int week = QuestDealer.IsOfWeek(old) ? Season.At(call.Now).WeekOf(call.Now) : 0;
        LumenPassResets? resets = account.questResets.Find(resets => resets.week == week);
        if (resets == null)
        {
            resets = new LumenPassResets { week = week };
            account.questResets.Add(resets);
        }
        if (week == 0 && resets.resetTimestamp < PassCommands.DayStart(call.Now))
            resets.resetCount = 0;
        Config config = ServerTables.Rewards.Config;
        if (resets.resetCount >= (week == 0 ? config.pass_daily_quest_reset_limit : config.pass_weekly_quest_reset_limit))
            throw new Refusal(Result.RESET_HIT_MAX);
        resets.resetCount++;
        resets.resetTimestamp = call.Now;
        return new QuestResetResponse
        {
            quest = QuestDealer.Deal(account, request.slotNo, call.Now),
            lumenPassResets = [resets],
            chargedItems = [Charger.Of(account, Charger.Quest, call.Now)],
        };
    }

    /// <summary>Adds to the progress of the quests that have this goal.</summary>
    /// <param name="value">
    /// Bits that say what was played, such as colours. A quest counts if its `GOAL_VALUE` is 0 or has one of these bits.
    /// </param>
    internal static void Count(Account account, QUEST_GOAL goal, int value, int times)
    {
        foreach (Quest quest in account.quests)
        {
            if (
                DB.Instance.FindQuestProperty(quest.id) is { } row
                && row.GOAL == goal
                && (row.GOAL_VALUE == 0 || (row.GOAL_VALUE & value) != 0)
                && quest.count < row.CLEAR_COUNT
            )
                quest.count = System.Math.Min(row.CLEAR_COUNT, quest.count + times);
        }
    }
}
