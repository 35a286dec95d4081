using Gantry;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>The page of friends, without a server.</summary>
public sealed class FriendTests : ScreenTest
{
    private const int Arrival = 40;

    private static string[] Names => [.. Rows.Select(static row => row.nick!.text)];

    private static FriendSlot[] Rows => [.. Engine.FindAll<FriendSlot>().OrderBy(static row => row.GetIndex())];

    [Fact]
    public void Friends_who_are_online_come_first_and_a_new_friend_is_marked_once()
    {
        FriendDemos.Friends();
        Steps(Arrival);
        Assert.Equal(["Madame Brasier", "Quillon Reef", "Old Ashpan", "Button Harrow"], Names);
        Assert.Equal(["in a battle", "online", "5\u00A0h ago", "7\u00A0h ago"], Rows.Select(static row => row.time!.text));
        Assert.Equal([false, false, false, true], Rows.Select(static row => row.Obj_Badge!.Active));
        Assert.False(MainSystem.userData.isNewFriend);
        // the new friend stays marked when the data of another friend changes
        MainSystem.userData.UpdateFriendInfo(MainSystem.userData.FindFriend(DemoPlayer.FirstFriend));
        Assert.True(Rows[3].Obj_Badge!.Active);

        // The last friend comes online. He has the fewest points, but players who are online come first.
        TcpUserInfoManager.Instance.UpdateTcpInfo(DemoPlayer.FirstFriend + 3, true, 0, null);
        Assert.Equal("online", Rows[3].time!.text);
        Tap("toBattle");
        Tap("toFriends");
        Assert.Equal(["Madame Brasier", "Quillon Reef", "Button Harrow", "Old Ashpan"], Names);
        Assert.DoesNotContain(Rows, static row => row.Obj_Badge!.Active);
    }

    /// <summary>A mark in the lobby's menu stays until the player has seen in a list which friends fight.</summary>
    [Fact]
    public void A_profile_whose_page_of_friends_was_not_opened_leaves_their_battles_unseen()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        MainSystem.userData.ObserverLastCheckTime_Friend = 0;
        Assert.Equal(0, SeenAfter(OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo));
        Assert.NotEqual(0, SeenAfter(OutGameUserInfoUI_Popup.UserInfoUIWindows.Friend));

        static long SeenAfter(OutGameUserInfoUI_Popup.UserInfoUIWindows page)
        {
            MainSystem.GUIMgr.ShowUI<GUIWindow_OutGameUserInfoPopup>(window =>
                window.GetUI<OutGameUserInfoUI_Popup>()!.Begin(DemoPlayer.Profile(), page, null, null)
            );
            Steps(Arrival);
            MainSystem.GUIMgr.CloseUI<GUIWindow_OutGameUserInfoPopup>();
            return MainSystem.userData.ObserverLastCheckTime_Friend;
        }
    }

    [Fact]
    public void A_friend_who_was_lost_meanwhile_is_gone_when_the_page_is_shown_again()
    {
        FriendDemos.Friends();
        Steps(Arrival);
        SceneLobby.ShowEmoticonUI();
        Steps(Arrival);
        MainSystem.userData.RemoveFriend(DemoPlayer.FirstFriend);
        MainSystem.GUIMgr.OnBack(false);
        Steps(Arrival);
        Assert.Equal(["Quillon Reef", "Old Ashpan", "Button Harrow"], Names);
    }

    /// <summary>
    /// The player clicks x and y pixels from the middle of the window. 5000 is far outside, so the menu opens at an edge. Then the window
    /// gets wider and shows less at the top and bottom, so a menu there has to move. The menu of a friend without a team has one entry
    /// less.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 240)]
    [InlineData(0, 5000, 5000, 240)]
    [InlineData(1, -5000, 5000, 170)]
    [InlineData(2, 5000, -5000, 240)]
    [InlineData(3, -5000, -5000, 170)]
    public void A_friends_menu_opens_at_the_touch_but_within_the_screen(int friend, int x, int y, int height)
    {
        FriendDemos.Friends();
        Feed.Resize(720, 720);
        Steps(Arrival);
        Feed.Move(new(Display.Width / 2f + x, Display.Height / 2f + y));
        Steps(1);
        Rows[friend].OnClick();
        Steps(2);
        Feed.Resize(1280, 720);
        Steps(1);
        UISprite ground = Engine.FindAll<PopupFriend_PopupMenu>().Single().Spr_BG!;
        Vec2 screen = MainSystem.GetUIStrechSize();
        Vec3 place = ground.Obj.Transform.Parent!.LocalPosition;
        Assert.Equal(height, ground.height);
        Assert.Equal(
            new Vec2(System.Math.Sign(x) * (screen.X - ground.width) / 2, System.Math.Sign(y) * (screen.Y - height) / 2),
            new(place.X, place.Y)
        );
    }

    [Fact]
    public void Ending_a_friendship_is_asked_first_and_a_touch_beside_the_menu_closes_it()
    {
        FriendDemos.FriendMenu();
        Steps(Arrival);
        Tap("delete");
        Tap("popup_okcancel/cancel");
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_FriendPopupMenu>());
        Feed.Move(new(Display.Width - 10, Display.Height - 10));
        Feed.Press();
        Feed.Release();
        Steps(3);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_FriendPopupMenu>());
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_OutGameUserInfoPopup>());
        Assert.Equal(4, MainSystem.userData.friendTable.Count);
    }

    /// <summary>The menu still offers to invite the friend to this team.</summary>
    [Fact]
    public void The_menu_of_a_friend_closes_when_the_player_loses_his_team()
    {
        FriendDemos.FriendMenuInvite();
        Steps(Arrival);
        Assert.True(Engine.FindAll<PopupFriend_PopupMenu>().Single().Obj_Invite!.Active);
        MainSystem.userData.ClearTeamInfo();
        Steps(Arrival);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_FriendPopupMenu>());
    }

    [Fact]
    public void The_end_of_the_list_stays_in_view_when_a_friend_is_removed()
    {
        FriendDemos.FiftyFriends();
        Steps(Arrival);
        UIReuseScrollView list = Engine.FindAll<PopupFriend>().Single().friendListScrollView!;
        list.SetDragAmount(0, 1, false);
        Steps(2);
        Assert.Equal(49, Rows[^1].GetIndex());
        string[] before = Names;

        MainSystem.userData.RemoveFriend(DemoPlayer.FirstFriend);
        Steps(2);
        Assert.Equal(48, Rows[^1].GetIndex());
        Assert.Equal(before[^3..], Names[^3..]);
    }

    /// <summary>The server would refuse the friend who accepts the invitation.</summary>
    [Fact]
    public void A_player_with_a_full_list_of_friends_can_not_invite_another()
    {
        FriendDemos.FiftyFriends();
        Steps(Arrival);
        Assert.Equal("50 / 50", TextOf("count"));
        Tap("invite");
        Assert.Equal(
            "Your table is full: there is no room for another friend.",
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text
        );
    }
}
