/*
 * Two separate scales for notices: `NoticeManager` sorts its list by priority, and
 * `RemoveAllByType` picks by type. The numbers of one say nothing about the other.
 */
namespace RuneClash.Lobby;

/// <summary>The smaller one comes first.</summary>
public enum enumNoticePriority
{
    None = 0,
    Popup_NickInput = 1,
    Popup_SelectTicket = 2,
    Popup_Attendance = 3,
    Popup_AttendanceGrand = 4,
    Popup_RankChange = 5,
    Popup_RankNewSeason = 6,
    Popup_TeamMissionNewSeason = 7,
    Popup_LastReward = 8,
    /// <summary>
    /// Shares 8 with its neighbours, so `NoticeManager.Sort` settles their order. With one such
    /// notice in the list, adding a second swaps them, and the newer one comes first.
    /// </summary>
    Popup_MissedBattle = Popup_LastReward,
    Popup_WonTraining = Popup_LastReward,
    Popup_TitleRewardGet = 9,
    Popup_HrMasteryGetTitle = 10,
    Popup_ResetRankReward = 11,
    RankReward = 12,
    Popup_LumenPassNewSeason = 13,
    ContentLock = 14,
    Tutorial_MainUI_BeforeToast = 15,
    Toast_Message_Friend = 16,
    Window_InviteTeam = 17,
    AttendanceRefresh = 18,
    Lobby_Motion = 19,
    LumenTV = 20,
    Toast = 21,
    Toast_FriendlyMatch = 22,
    WebView_ETC = 23,
    WebView_Research = 24,
    BillingRM = 25,
    Review = 26,
    MoveScene = 27,
    ShopRankupPromotion = 28,
}

/// <summary>By which notices are taken back together.</summary>
public enum enumNoticeType
{
    None = 0,
    Popup_SelectTicket = 1,
    Popup_NickInput = 2,
    Popup_LumenPass = 3,
    Toast = 4,
    /// <summary>
    /// Types are compared for equality, so removing `Toast` leaves these, and a new pass season
    /// removes only these.
    /// </summary>
    Toast_Quest = 5,
    Toast_FriendlyMatch = 6,
    Window_InviteTeam = 7,
    Popup_Attendance = 8,
    Popup_AttendanceGrand = 9,
    Popup_RankChange = 10,
    Popup_LastReward = 11,
    Popup_RankReward = 12,
    Popup_ResetRankReward = 13,
    Tutorial_MainUI_BeforeToast = 14,
    ContentLock_Produce = 15,
    Packet_AttendanceRefresh = 16,
}
