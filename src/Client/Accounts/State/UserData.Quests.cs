using System.Globalization;
using K.HTTP;
using K.Utils;

namespace RuneClash.Accounts;

// Quests by slot. A quest stays in its slot until the server sends another one for this slot, or until the next login.
public sealed partial class UserData
{
    private const int ShownPassQuests = 2;

    private static readonly SeenFlags SeenQuest = new(GameConfigForGantry.QUEST_PREFS_KEY, GameConfigForGantry.QUEST_LIST_PREFS_KEY);

    public OrderedDictionary<int, QuestItem> questTable = [];

    /// <summary>The quests as they were before a battle. Emptied when the lobby shows the progress.</summary>
    public OrderedDictionary<int, QuestItem> prevQuestTable = [];

    public Dictionary<int, LumenPassResets> lumenPassResetsTable = [];
    public Dictionary<int, bool> cacheQuestNew = [];
    public Dictionary<int, bool> cacheQuestClear = [];

    public void Parse_ResponseQuest(Quest[]? quests, long serverTime, bool initial)
    {
        foreach (Quest quest in quests ?? [])
        {
            if (quest == null)
                continue;
            int gain = StoreQuest(quest);
            if (gain >= 1 && !initial)
                News.TellQuest(gain, quest.slotNo);
        }
    }

    public void Parse_ResponseQuestAndPrevSave(Quest[]? quests, long serverTime, bool initial = false)
    {
        if (quests == null)
            return;
        // the lobby may not have shown the progress of an earlier battle yet
        if (prevQuestTable.Count == 0)
            prevQuestTable = new(questTable);
        foreach (Quest quest in quests)
        {
            if (quest != null)
                StoreQuest(quest);
        }
    }

    public bool RemoveQuestItem(int slotNo)
    {
        if (!questTable.Remove(slotNo))
            return false;
        SeenQuest.List(slotNo, false);
        return true;
    }

    public void Parse_LumenPassResets(LumenPassResets[]? resets, long serverTime)
    {
        if (resets == null)
            return;
        foreach (LumenPassResets reset in resets)
        {
            if (reset == null)
                continue;
            bool isOld = reset.resetTimestamp < CurrentLumenPass.start_time;
            lumenPassResetsTable[reset.week] = new LumenPassResets
            {
                week = reset.week,
                resetCount = isOld ? 0 : reset.resetCount,
                resetTimestamp = reset.resetTimestamp,
            };
        }
        CheckLumenPassQuestDailyResetCount(serverTime);
    }

    /// <summary>Sets the number of replaced daily quests back to 0 when a new day of the season pass has begun.</summary>
    public void CheckLumenPassQuestDailyResetCount(long serverTime)
    {
        if (lumenPassResetsTable.TryGetValue(0, out LumenPassResets? today) && today.resetTimestamp < GetLumenPassWeekStartTime(0))
            lumenPassResetsTable[0] = new();
    }

    /// <summary>Server time at which a week of the season pass begins. Week 0 stands for the current day.</summary>
    public long GetLumenPassWeekStartTime(int week)
    {
        long start = CurrentLumenPass.start_time;
        if (week != 0)
            return week < 0 ? 0 : start + unchecked((week - 1) * OutGameConfigration.configData.PASS_WEEKLY_INTERVAL);
        if (MainSystem.configByServer is not { } config)
        {
            Debug.LogError("UserData_Quest.GetLumenPassWeekStartTime but MainSystem.configByServer is null. Maybe not finished Tutorial");
            return 0;
        }
        long day = config.pass_daily_interval;
        return day == 0 ? start : start + day * ((KServerTime.GetTime() - start) / day);
    }

    public long GetLumenPassWeekEndTime(int week) =>
        week < 0
            ? 0
            : GetLumenPassWeekStartTime(week)
                + (week == 0 ? MainSystem.configByServer?.pass_daily_interval ?? 0 : OutGameConfigration.configData.PASS_WEEKLY_INTERVAL);

    public long GetLumenPassQuestResetRemainTime(int week) => GetLumenPassWeekEndTime(week) - KServerTime.GetTime();

    /// <summary>How often the player has replaced quests of the season pass in a week of this season, or today for week 0.</summary>
    public LumenPassResets GetLumenPassResets(int week) =>
        lumenPassResetsTable.TryGetValue(week, out LumenPassResets? used)
        && used.resetTimestamp >= (week == 0 ? GetLumenPassWeekStartTime(0) : CurrentLumenPass.start_time)
            ? used
            : new();

    public QuestItem? GetQuestItem(int slotNo) => questTable.GetValueOrDefault(slotNo);

    public List<QuestItem> GetLumenPassQuest() =>
        [.. questTable.Values.Where(static quest => quest.IsLumenPassQuest() && quest.IsActive())];

    /// <summary>
    /// The quests that the season pass shows. Quests whose reward can be taken come first, so that the player sees them. Then the slot
    /// decides: daily quests come before weekly ones.
    /// </summary>
    public List<QuestItem> GetShownLumenPassQuest() =>
        [
            .. GetLumenPassQuest()
                .Where(static quest => !quest.received)
                .OrderByDescending(static quest => quest.IsClear())
                .ThenBy(static quest => quest.slotNo)
                .Take(ShownPassQuests),
        ];

    public void SetQuestNewOff(int slotNo)
    {
        if (GetQuestItem(slotNo) is not { } quest || !quest.IsLumenPassQuest() || !quest.IsActive())
            return;
        if (quest.newFlag)
            Prefs.SetString(SeenKeyOf(slotNo), StampOf(quest));
        quest.newFlag = false;
    }

    public void AddQuestNew(int slotNo) => cacheQuestNew[slotNo] = true;

    public void AddQuestClear(int slotNo) => cacheQuestClear[slotNo] = true;

    public static int GetQuestChargerCodeWithType(QUEST_TYPE type) => type == QUEST_TYPE.Common_Daily ? DailyQuestId : 0;

    /// <returns>
    /// By how much the quest has progressed since the last reply. All of its progress if the slot was empty, 0 if the slot had another
    /// quest.
    /// </returns>
    private int StoreQuest(Quest quest)
    {
        int gain = quest.count;
        if (GetQuestItem(quest.slotNo) is { } held)
        {
            gain = held.id == quest.id ? quest.count - held.count : 0;
            if (held.id != quest.id)
                RemoveQuestItem(quest.slotNo);
        }
        SeenQuest.List(quest.slotNo, true);
        QuestItem item = new(quest);
        item.newFlag = Prefs.GetString(SeenKeyOf(quest.slotNo), "") != StampOf(item);
        questTable[quest.slotNo] = item;
        return gain;
    }

    private static string SeenKeyOf(int slotNo) =>
        string.Format(CultureInfo.InvariantCulture, GameConfigForGantry.QUEST_PREFS_KEY, PlayerId, slotNo);

    /// <summary>
    /// Text that is stored for a slot when the player has seen its quest. A later quest in the slot has another text, so it counts as new.
    /// </summary>
    private static string StampOf(QuestItem quest) => string.Create(CultureInfo.InvariantCulture, $"{quest.id} {quest.timestamp}");
}
