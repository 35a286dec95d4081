/*
 * Deals each account a random set of quests and one calendar gift per day, and pays out both on
 * request. BeginDay opens the day: it replaces the account's quests and sets the flag that allows
 * one gift. The two refreshes and the gift request call it first, so they work on today's state.
 * Count raises the progress of the dealt quests, and TakeQuestReward turns a completed one into
 * pass points.
 */
using System.Collections.Generic;
using System.Linq;
using K.HTTP;
using K.Logic;
using RuneClash.Economy;

namespace RuneClash.HomeServer;

/// <summary>Quests of the day and the calendar of gifts.</summary>
[Commands]
public static class ProgressCommands
{
    /// <summary>Days change at midnight of this zone, for everybody.</summary>
    private const int ZoneSeconds = 9 * 3600, DaySeconds = 86400;

    public static Response Refresh(Call call, QuestRefreshRequest request)
    {
        BeginDay(call.Account, call.Now);
        return new QuestRefreshResponse { quests = [.. call.Account.quests] };
    }

    /// <summary>
    /// Doesn't begin a new day, so a quest finished before midnight still pays afterwards, until
    /// another call deals new ones.
    /// </summary>
    public static Response TakeQuestReward(Call call, QuestRewardGetRequest request)
    {
        Account account = call.Account;
        Quest? quest = account.quests.Find(quest => quest.slotNo == request.slotNo);
        // An unknown slot, a reward already taken, a quest missing from the table and unfinished
        // progress all get the same refusal.
        if (quest is not { received: false } || DB.Instance.FindQuestProperty(quest.id) is not { } row || quest.count < row.CLEAR_COUNT)
            throw new Refusal(Result.ALREADY_RECEIVE);
        quest.received = true;
        Bag bag = new(account);
        Goods goods = bag.Add(REWARD_TYPE.ITEM, Prize.PassPoints, row.PASS_POINT);
        QuestRewardGetResponse reply = bag.Tell(new QuestRewardGetResponse());
        (reply.goods, reply.quests) = (goods, [quest]);
        return reply;
    }

    public static Response TakeGiftOfTheDay(Call call, AttendanceRewardGetRequest request)
    {
        Account account = call.Account;
        // Without this, a player who stays signed in past midnight would be refused the new day's
        // gift.
        BeginDay(account, call.Now);
        AttendanceProperty[] days = [.. ServerTables.Rewards.Attendance[account.attendance.attendanceId]];
        if (!account.attendance.canReceive || days.Length == 0)
            throw new Refusal(Result.ALREADY_RECEIVE);
        // rewardDay counts gifts taken, not days passed, so a missed day skips no gift. The
        // calendar starts over at its end: with 7 entries, a rewardDay of 7 gives index 0 again.
        AttendanceProperty day = days[account.attendance.rewardDay % days.Length];
        Bag bag = new(account);
        Goods goods = bag.Add(day.REWARD_TYPE, day.REWARD_VALUE, day.REWARD_COUNT);
        account.attendance.rewardDay++;
        account.attendance.canReceive = false;
        AttendanceRewardGetResponse reply = bag.Tell(new AttendanceRewardGetResponse { attendance = account.attendance });
        reply.goods = goods;
        return reply;
    }

    public static Response RefreshCalendar(Call call, AttendanceRefreshRequest request)
    {
        BeginDay(call.Account, call.Now);
        return new AttendanceRefreshResponse { attendance = call.Account.attendance, attendanceRewardList = [.. Calendar(call.Account.attendance.attendanceId)] };
    }

    internal static IEnumerable<AttendanceRewardList> Calendar(int id) => ServerTables.Rewards.Attendance[id].Select(day => new AttendanceRewardList
    {
        attendanceDay = day.DAY,
        rewardEffectUse = day.REWARD_EFFECT,
        rewardType = (int)day.REWARD_TYPE,
        rewardValue = day.REWARD_VALUE,
        rewardCount = day.REWARD_COUNT,
    });

    /// <summary>Deals what is new each day, once. A clock that went back deals nothing.</summary>
    internal static void BeginDay(Account account, long now)
    {
        // The division drops the remainder, so the number changes at 15:00 UTC: 54000 + 32400 =
        // 86400 gives day 1, one second less gives day 0.
        long today = (now + ZoneSeconds) / DaySeconds;
        if (today <= account.day)
            return;
        account.day = today;
        account.attendance.canReceive = true;
        QuestProperty[] all = [.. DB.Instance.questTable.Values.Where(quest => quest.PASS_POINT > 0)];
        System.Random.Shared.Shuffle(all);
        // Replaces the whole list, so unfinished quests and rewards not yet taken are lost. Slots
        // count from 1, indexes from 0.
        account.quests = [.. all.Take(ServerTables.Rewards.Config.pass_daily_common_quest_count_max).Select((quest, slot) => new Quest { slotNo = slot + 1, id = quest.GetKey(), index = slot, timestamp = now })];
    }

    /// <summary>Something happened that quests count.</summary>
    internal static void Count(Account account, QUEST_GOAL goal, int value, int times)
    {
        foreach (Quest quest in account.quests)
        {
            // A GOAL_VALUE of 6 accepts a value of 2, but not 1. Progress stops at CLEAR_COUNT: 4
            // of 5 plus 3 gives 5.
            if (DB.Instance.FindQuestProperty(quest.id) is { } row && row.GOAL == goal && (row.GOAL_VALUE == 0 || (row.GOAL_VALUE & value) != 0) && quest.count < row.CLEAR_COUNT)
                quest.count = System.Math.Min(row.CLEAR_COUNT, quest.count + times);
        }
    }
}
