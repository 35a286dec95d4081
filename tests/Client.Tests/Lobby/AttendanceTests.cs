using K.HTTP;
using K.Shop;

namespace RuneClash.Tests.Lobby;

/// <summary>Daily gifts. New players get two of them each day.</summary>
public sealed class AttendanceTests : ServerTest
{
    [Fact]
    public void The_second_calendar_comes_after_a_battle_unless_its_gift_was_fetched()
    {
        Begin();
        GoToLobby();
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.attendance.canReceive', json('true'), "
                + "'$.pvp.totalPlayCount', 5)"
        );
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupAttendanceGrand>());
        BackToLobby();
        Assert.True(Player.attendance!.canReceive);

        Notice_PopupAttendance.Open(Player.attendance, null);
        Until(static () => !Player.attendance.canReceive);
        BackToLobby();
        Player.PvpInfo!.totalPlayCount++;
        MainUI.Shown!.MainUIPopupSequence();
        Assert.Null(NoticeManager.Instance.Find<Notice_PopupAttendance>());
    }

    /// <summary>The result of the battle has announced the box, so it comes first.</summary>
    [Fact]
    public void Who_comes_from_a_victory_sees_his_box_before_the_calendar()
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
        Assert.NotNull(NoticeManager.Instance.Find<Notice_PopupAttendance>());
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(2, "2")]
    [InlineData(20, "6")]
    public void Who_comes_late_to_a_feast_is_promised_only_the_gifts_that_he_can_still_get(int daysAfterToday, string told)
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
        Assert.Equal(told, string.Concat(words.Where(char.IsDigit)));
    }

    /// <summary>The player touched the button of the shop just before the calendar opened.</summary>
    [Fact]
    public void A_page_that_opens_while_the_gift_comes_out_neither_takes_it_nor_the_way_back()
    {
        Begin();
        GoToLobby();
        ReturnAfter("UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.attendance.canReceive', json('true'))");
        BackToLobby();
        Notice_PopupAttendance.Open(Player.attendance, null);
        Until(static () => !Player.attendance!.canReceive);
        SceneLobby.ShowShopUI();
        Steps(60);
        MainSystem.GUIMgr.GetUI<GUIWindow_Shop>()!.CloseWindow();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_RewardBox>);
        BackToLobby();
    }
}
