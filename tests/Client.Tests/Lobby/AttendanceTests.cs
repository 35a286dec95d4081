/*
 * Checks when the gift calendars open, in which order they come with other news, and what they
 * say. Each test starts with `Begin` and `GoToLobby`. Where the account matters, `ReturnAfter`
 * then changes the saved state by SQL, and the player comes back with it. From there a test drives
 * the client directly: it opens a notice or window, or runs `MainUIPopupSequence`. It waits with
 * `Until`, because the answers of the server arrive later.
 */
using K.HTTP;
using K.Shop;

namespace RuneClash.Tests.Lobby;

/// <summary>Daily gifts, which are shown in calendars. From their second day on, new players get gifts from two calendars.</summary>
public sealed class AttendanceTests : ServerTest
{
    [Fact]
    public void The_second_calendar_opens_after_a_battle_unless_its_gift_was_taken()
    {
        Begin();
        GoToLobby();
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.attendance.canReceive', json('true'), "
                + "'$.pvp.totalPlayCount', 5)"
        );
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupAttendanceGrand>());
        BackToLobby();
        // Closing the first calendar must leave this gift untaken. Otherwise the wait for
        // `canReceive` below would end at once and prove nothing.
        Assert.True(Player.attendance!.canReceive);

        Notice_PopupAttendance.Open(Player.attendance, null);
        Until(static () => !Player.attendance.canReceive);
        BackToLobby();
        // No battle is fought. Raising the counter from 5 to 6 and running the popup sequence by
        // hand stands for the return from one.
        Player.PvpInfo!.totalPlayCount++;
        MainUI.Shown!.MainUIPopupSequence();
        Assert.Null(NoticeManager.Instance.Find<Notice_PopupAttendance>());
    }

    /// <summary>The result of the battle has announced the box, so it comes first.</summary>
    [Fact]
    public void After_a_victory_the_box_opens_before_the_calendar()
    {
        Begin();
        GoToLobby();
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.attendance.canReceive', json('true'), "
                + "'$.pvp.totalPlayCount', 5)"
        );
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupAttendanceGrand>());
        BackToLobby();
        Player.PvpInfo!.totalPlayCount++;
        Player.PvpInfo.rewardWins = 1;
        MainUI.Shown!.MainUIPopupSequence();
        Assert.True(NoticeManager.Instance.IsTelling<Notice_RankReward>());
        // The calendar is not dropped in favour of the box. Its notice stays in the manager until
        // its turn comes.
        Assert.NotNull(NoticeManager.Instance.Find<Notice_PopupAttendance>());
    }

    /// <summary>
    /// The number told is the smaller of the days left and the gifts left. One of seven gifts is
    /// taken, so six remain: 2 days give 2, 20 days give 6, and 0 days give a text without a
    /// number.
    /// </summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(2, "2")]
    [InlineData(20, "6")]
    public void The_calendar_of_an_event_names_only_the_gifts_that_are_still_possible(int daysAfterToday, string told)
    {
        Begin();
        GoToLobby();
        Player.eventAttendanceRewardList =
        [
            .. Enumerable
                .Range(1, 7)
                .Select(static day => new AttendanceRewardList
                {
                    attendanceDay = day,
                    rewardType = 1,
                    rewardValue = 1100000,
                    rewardCount = 1,
                }),
        ];
        EventAttendance calendar = new()
        {
            attendanceId = 4011,
            attendanceType = 401,
            rewardDay = 1,
            expireTime = ShopManager.NextDay + (daysAfterToday * 86400),
        };
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupAttendanceGrand>(window => window.GetUI<PopupAttendanceGrand>()!.OnShow(calendar, null));
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupAttendanceGrand>);
        string words = MainSystem.GUIMgr.GetUI<GUIWindow_PopupAttendanceGrand>()!.GetUI<PopupAttendanceGrand>()!._descLabel!.text;
        // Only the digits are compared, so the wording may change, but a second number in the text
        // would fail the test.
        Assert.Equal(told, string.Concat(words.Where(char.IsDigit)));
    }

    /// <summary>The shop opens when the server has given the gift, but before the player has seen it.</summary>
    [Fact]
    public void A_page_that_opens_with_a_gift_does_not_hide_it_for_good()
    {
        Begin();
        GoToLobby();
        ReturnAfter("UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.attendance.canReceive', json('true'))");
        BackToLobby();
        Notice_PopupAttendance.Open(Player.attendance, null);
        // The wait ends as soon as the client knows that the gift was given, so the shop opens
        // before the reward window can.
        Until(static () => !Player.attendance!.canReceive);
        SceneLobby.ShowShopUI();
        Steps(60);
        MainSystem.GUIMgr.GetUI<GUIWindow_Shop>()!.CloseWindow();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_RewardBox>);
        BackToLobby();
    }
}
