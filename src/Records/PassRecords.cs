/*
 * Carries the requests and replies for quests, the LumenPass and attendance rewards. Quests are
 * addressed by slotNo, not by id, both when they are reset and when their reward is fetched.
 * Replies that give rewards build on RewardResponse, where the changed quests and items are
 * already declared, so QuestRewardGetResponse and QuestRewardMultiGetResponse need no fields of
 * their own. Purchases build on UserResponse and list the items themselves.
 */
namespace K.HTTP;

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
    /// Comes on top of the four inherited fields, so code that takes an Attendance also accepts
    /// this type but can't see when it expires.
    /// </summary>
    public long expireTime;
}

public partial class AttendanceRewardList
{
    public int attendanceDay;
    public int rewardEffectUse;
    public int rewardType;
    public int rewardValue;
    public int rewardCount;
}

public partial class QuestRefreshRequest() : Request(enumCmd.questrefresh);

public partial class QuestRefreshResponse : Response
{
    public ChargedItems[]? chargedItems;
    public Quest[]? quests;
    public bool eventChanged;
    /// <summary>
    /// Can be null even though eventChanged is a plain bool, so check the list itself before
    /// looping over it.
    /// </summary>
    public Event[]? eventList;
}

public partial class QuestResetRequest(int slotNo = 0) : Request(enumCmd.questreset)
{
    public int slotNo = slotNo;
}

public partial class QuestResetResponse : Response
{
    public LumenPassResets[]? lumenPassResets;
    public ChargedItems[]? chargedItems;
    /// <summary>
    /// One quest, not the whole list as in QuestRefreshResponse. A caller that holds the list has
    /// to replace the entry with the same slotNo.
    /// </summary>
    public Quest? quest;
}

public partial class QuestRewardGetRequest(int slotNo = 0) : Request(enumCmd.questrewardget)
{
    public int slotNo = slotNo;
}

public partial class QuestRewardGetResponse : RewardResponse;

public partial class QuestRewardMultiGetRequest(int[]? slotNos = null) : Request(enumCmd.questrewardmultiget)
{
    /// <summary>
    /// Holds the caller's array itself, not a copy, so changing that array before the request is
    /// sent changes the request too.
    /// </summary>
    public int[]? slotNos = slotNos;
}

public partial class QuestRewardMultiGetResponse : RewardResponse;

public partial class LumenPassSeasonRefreshRequest() : Request(enumCmd.lumenpassseasonrefresh);

public partial class LumenPassSeasonRefreshResponse : UserResponse
{
    public LumenPass? lumenPass;
    public Item[]? items;
    public Quest[]? quests;
}

public partial class LumenPassBuyPassRequest(int priceId = 0, int priceAmount = 0, int seasonId = 0) : Request(enumCmd.lumenpassbuypass)
{
    public int priceId = priceId;
    public int priceAmount = priceAmount;

    /// <summary>The season whose pass was offered to the player; 0 = the current one.</summary>
    public int seasonId = seasonId;
}

public partial class LumenPassBuyPassResponse : UserResponse
{
    public LumenPass? lumenPass;
    public Item[]? items;
}

public partial class LumenPassBuyPointRequest(int amount = 0, int priceId = 0, int priceAmount = 0) : Request(enumCmd.lumenpassbuypoint)
{
    public int amount = amount;
    public int priceId = priceId;
    public int priceAmount = priceAmount;
}

public partial class LumenPassBuyPointResponse : UserResponse
{
    /// <summary>
    /// Has no LumenPass next to it, unlike the reply to buying the pass.
    /// </summary>
    public Item[]? items;
}

public partial class LumenPassRewardRequest(int passRewardType = 0) : Request(enumCmd.lumenpassreward)
{
    public int passRewardType = passRewardType;
}

public partial class LumenPassRewardResponse : RewardResponse
{
    public LumenPass? lumenPass;
}

public partial class LumenPassRewardAllRequest(bool isCurrentSeasonReward = false) : Request(enumCmd.lumenpassrewardall)
{
    /// <summary>
    /// False when left out, so a caller that wants the current season has to pass true.
    /// </summary>
    public bool isCurrentSeasonReward = isCurrentSeasonReward;
}

public partial class LumenPassRewardAllResponse : RewardResponse
{
    public LumenPass? lumenPass;
}

public partial class AttendanceRewardGetRequest() : Request(enumCmd.attendancerewardget);

public partial class AttendanceRewardGetResponse : RewardResponse
{
    public Attendance? attendance;
}

public partial class EventAttendanceRewardGetRequest() : Request(enumCmd.eventattendancerewardget);

public partial class EventAttendanceRewardGetResponse : RewardResponse
{
    public EventAttendance? eventAttendance;
}

public partial class AttendanceRefreshRequest() : Request(enumCmd.AttendanceRefresh);

public partial class AttendanceRefreshResponse : Response
{
    public int userType;
    public int userTypeDayCount;
    public Attendance? attendance;
    public EventAttendance? eventAttendance;
    public AttendanceRewardList[]? attendanceRewardList;
    /// <summary>
    /// Has the same row type as attendanceRewardList; only the field tells to which of the two
    /// attendances a row belongs.
    /// </summary>
    public AttendanceRewardList[]? eventAttendanceRewardList;
}
