/*
 * Covers quests, the Lumen pass, attendance and messages. Requests name their target by a slot
 * number, a type or a message number, and the parameterless constructor sets the command before
 * any value is stored. Claims come back as a `RewardResponse`, purchases and the change of season
 * as a `UserResponse`, and refreshes of quests and attendance as a plain `Response`. Variants for
 * several targets at once take an array in place of a single number. Objects in the answers are
 * nullable, and the caller has to test them.
 */
namespace K.HTTP;

public partial class LumenPassSchedule
{
    public int id;
    public int rewardGroupId;
    /// <summary>
    /// A long, as is the end. `TeamMissionSchedule` keeps its times as ints, so comparing the two
    /// widens the int without loss, but copying from here to there needs a cast.
    /// </summary>
    public long startTimestamp;
    public long endTimestamp;
    public int buyPointLimit;
    public int bonusMatchReward;
    public int teamBonus;
    public int teamBonusItemId;
    public int teamBonusItemCount;
    public int upgradeShopId;
    public int pointShopId;
}

public partial class LumenPassResets
{
    public int week;
    public int resetCount;
    public long resetTimestamp;
}

public partial class Attendance
{
    public int attendanceId;
    public int rewardDay;
    public int attendanceType;
    public bool canReceive;
}

public partial class EventAttendance : Attendance
{
    /// <summary>
    /// Added to the fields of `Attendance`, so code that handles an `Attendance` also accepts this
    /// class but doesn't see the expiry.
    /// </summary>
    public long expireTime;
}

public partial class AttendanceRewardList
{
    /// <summary>
    /// One entry and not a list, in spite of the class name. The list is the array in
    /// `AttendanceRefreshResponse`, and this field tells the entries apart by day.
    /// </summary>
    public int attendanceDay;
    public int rewardEffectUse;
    public int rewardType;
    public int rewardValue;
    public int rewardCount;
}

public partial class QuestRefreshRequest : Request
{
    public QuestRefreshRequest() : base(enumCmd.questrefresh)
    {
    }
}

public partial class QuestRefreshResponse : Response
{
    public ChargedItems[]? chargedItems;
    public Quest[]? quests;
    public bool eventChanged;
    /// <summary>
    /// Stands beside `eventChanged` and can be null even so. Test it before replacing the events
    /// that are shown.
    /// </summary>
    public Event[]? eventList;
}

public partial class QuestResetRequest : Request
{
    public int slotNo;

    public QuestResetRequest() : base(enumCmd.questreset)
    {
    }

    public QuestResetRequest(int slotNo) : this()
    {
        this.slotNo = slotNo;
    }
}

public partial class QuestResetResponse : Response
{
    public LumenPassResets[]? lumenPassResets;
    public ChargedItems[]? chargedItems;
    /// <summary>
    /// A single quest, where `QuestRefreshResponse` has an array. The caller replaces one entry and
    /// keeps the others.
    /// </summary>
    public Quest? quest;
}

public partial class QuestRewardGetRequest : Request
{
    public int slotNo;

    public QuestRewardGetRequest() : base(enumCmd.questrewardget)
    {
    }

    public QuestRewardGetRequest(int slotNo) : this()
    {
        this.slotNo = slotNo;
    }
}

public partial class QuestRewardGetResponse : RewardResponse
{
}

public partial class QuestRewardMultiGetRequest : Request
{
    /// <summary>
    /// For slots 1 and 3 this takes one request with [1, 3], where `QuestRewardGetRequest` would
    /// take two.
    /// </summary>
    public int[]? slotNos;

    public QuestRewardMultiGetRequest() : base(enumCmd.questrewardmultiget)
    {
    }

    public QuestRewardMultiGetRequest(int[] slotNos) : this()
    {
        // Stores the caller's array itself, so don't reuse the array for other slots while the
        // request is waiting.
        this.slotNos = slotNos;
    }
}

public partial class QuestRewardMultiGetResponse : RewardResponse
{
}

public partial class LumenPassSeasonRefreshRequest : Request
{
    public LumenPassSeasonRefreshRequest() : base(enumCmd.lumenpassseasonrefresh)
    {
    }
}

public partial class LumenPassSeasonRefreshResponse : UserResponse
{
    public LumenPass? lumenPass;
    public Item[]? items;
    public Quest[]? quests;
}

public partial class LumenPassBuyPassRequest : Request
{
    public int priceId;
    public int priceAmount;

    public LumenPassBuyPassRequest() : base(enumCmd.lumenpassbuypass)
    {
    }

    public LumenPassBuyPassRequest(int priceId, int priceAmount) : this()
    {
        this.priceId = priceId;
        this.priceAmount = priceAmount;
    }
}

public partial class LumenPassBuyPassResponse : UserResponse
{
    public LumenPass? lumenPass;
    public Item[]? items;
}

public partial class LumenPassBuyPointRequest : Request
{
    public int amount;
    public int priceId;
    public int priceAmount;

    public LumenPassBuyPointRequest() : base(enumCmd.lumenpassbuypoint)
    {
    }

    /// <summary>
    /// The number of points comes first, then the price. In (10, 2, 500) ten points are wanted, 2
    /// is the price id, and 500 is the price amount.
    /// </summary>
    public LumenPassBuyPointRequest(int amount, int priceId, int priceAmount) : this()
    {
        this.amount = amount;
        this.priceId = priceId;
        this.priceAmount = priceAmount;
    }
}

public partial class LumenPassBuyPointResponse : UserResponse
{
    /// <summary>
    /// There is no `lumenPass` here, unlike in the answer to buying the pass. Code shared by both
    /// purchases can't expect one.
    /// </summary>
    public Item[]? items;
}

public partial class LumenPassRewardRequest : Request
{
    public int passRewardType;

    public LumenPassRewardRequest() : base(enumCmd.lumenpassreward)
    {
    }

    public LumenPassRewardRequest(int passRewardType) : this()
    {
        this.passRewardType = passRewardType;
    }
}

public partial class LumenPassRewardResponse : RewardResponse
{
    public LumenPass? lumenPass;
}

public partial class LumenPassRewardAllRequest : Request
{
    /// <summary>
    /// False if the parameterless constructor is used and nothing else is set. Set it to true to
    /// ask for the current season.
    /// </summary>
    public bool isCurrentSeasonReward;

    public LumenPassRewardAllRequest() : base(enumCmd.lumenpassrewardall)
    {
    }

    public LumenPassRewardAllRequest(bool isCurrentSeasonReward) : this()
    {
        this.isCurrentSeasonReward = isCurrentSeasonReward;
    }
}

public partial class LumenPassRewardAllResponse : RewardResponse
{
    public LumenPass? lumenPass;
}

public partial class AttendanceRewardGetRequest : Request
{
    public AttendanceRewardGetRequest() : base(enumCmd.attendancerewardget)
    {
    }
}

public partial class AttendanceRewardGetResponse : RewardResponse
{
    public Attendance? attendance;
}

public partial class EventAttendanceRewardGetRequest : Request
{
    public EventAttendanceRewardGetRequest() : base(enumCmd.eventattendancerewardget)
    {
    }
}

public partial class EventAttendanceRewardGetResponse : RewardResponse
{
    public EventAttendance? eventAttendance;
}

public partial class AttendanceRefreshRequest : Request
{
    public AttendanceRefreshRequest() : base(enumCmd.AttendanceRefresh)
    {
    }
}

public partial class AttendanceRefreshResponse : Response
{
    public int userType;
    public int userTypeDayCount;
    public Attendance? attendance;
    public EventAttendance? eventAttendance;
    /// <summary>
    /// Belongs to `attendance`, as the array below belongs to `eventAttendance`. The four fields
    /// can be null independently of each other, so test each one that is used.
    /// </summary>
    public AttendanceRewardList[]? attendanceRewardList;
    public AttendanceRewardList[]? eventAttendanceRewardList;
}

public partial class MessageReadRequest : Request
{
    public long sn;
    public int selectionType;
    public int selectionId;
    public int selectionAmount;

    public MessageReadRequest() : base(enumCmd.messageRead)
    {
    }

    /// <summary>
    /// Just the first value is a long. The three for the selection are ints in the order type, id,
    /// amount, and swapping them compiles without a warning.
    /// </summary>
    public MessageReadRequest(long sn, int selectionType, int selectionId, int selectionAmount) : this()
    {
        this.sn = sn;
        this.selectionType = selectionType;
        this.selectionId = selectionId;
        this.selectionAmount = selectionAmount;
    }
}

public partial class MessageReadResponse : RewardResponse
{
    /// <summary>
    /// Repeats the field of the request, so the caller can find the message that was read even if
    /// several requests are under way.
    /// </summary>
    public long sn;
}

public partial class MessagereadmultipleRequest : Request
{
    public long[]? sns;

    public MessagereadmultipleRequest() : base(enumCmd.messagereadmultiple)
    {
    }

    public MessagereadmultipleRequest(long[] sns) : this()
    {
        // Keeps a reference to the caller's array. Removing read messages should work on another
        // collection, or the numbers in the request change too.
        this.sns = sns;
    }
}

public partial class MessagereadmultipleResponse : RewardResponse
{
    public long[]? sns;
}

public partial class MessageListRequest : Request
{
    public MessageListRequest() : base(enumCmd.messageList)
    {
    }
}
