/*
 * Combines the player's progress in a quest with the quest's table row, found by id, to tell
 * whether the quest is complete, still counts and has a reward to take.
 */
using K.HTTP;

namespace RuneClash.Accounts;

public sealed partial class UserData
{
    /// <summary>
    /// The values are bits, so a quest can be both: New | Clear is 6.
    /// </summary>
    [Flags]
    public enum eQuestState
    {
        None = 0,
        New = 2,
        Clear = 4,
    }

    /// <summary>A quest in its slot, and whether the player has seen it.</summary>
    public sealed class QuestItem
    {
        public int slotNo = -1;
        public int id;
        public int count;
        public int index;
        public bool received;

        /// <summary>0 for daily quests.</summary>
        public int week;

        public long timestamp;
        public bool newFlag;

        public QuestItem() { }

        /// <summary>
        /// The reply's quest sets no newFlag, so it stays false until a caller sets it.
        /// </summary>
        public QuestItem(Quest quest)
        {
            slotNo = quest.slotNo;
            id = quest.id;
            count = quest.count;
            index = quest.index;
            received = quest.received;
            week = quest.week;
            timestamp = quest.timestamp;
        }

        /// <summary>
        /// Looked up again on each access. Without a row, the checks below give false and the
        /// progress is 0.
        /// </summary>
        public QuestProperty? Prop => DB.Instance.FindQuestProperty(id);

        public bool isNew
        {
            get => newFlag;
            set => newFlag = value;
        }

        public bool IsClear() => Prop is { } row && count >= row.CLEAR_COUNT;

        /// <summary>
        /// Not capped: 15 of 10 gives 1.5. The cast prevents integer division.
        /// </summary>
        public float GetProgress() => Prop is { CLEAR_COUNT: > 0 } row ? count / (float)row.CLEAR_COUNT : 0;

        public bool IsLumenPassQuest() => Prop?.IsLumenQuestDaily() == true;

        /// <summary>Whether the quest still counts. Pass quests of an earlier season don't.</summary>
        public bool IsActive() => Prop != null && (!IsLumenPassQuest() || timestamp >= MainSystem.userData.CurrentLumenPass.start_time);

        public bool IsReceive() => IsActive() && IsClear() && !received;

        public QuestItem Clone() => (QuestItem)MemberwiseClone();
    }
}
