using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>The player's friends, and the players whom he follows. This is a page of his own profile.</summary>
public sealed class PopupFriend : GUIWindowBase
{
    public enum FriendTab
    {
        None,
        Friend,
        Following,
    }

    private const float ToastTime = 2;

    /// <summary>
    /// A click on "remove" in the list of followed players is ignored if it follows another one within this number of seconds, because the
    /// next row has moved under the pointer.
    /// </summary>
    private const double Haste = 0.6;

    public SceneObject? friendRoot;
    public SceneObject? followingRoot;

    /// <summary>Shown instead of an empty list.</summary>
    public SceneObject? Obj_NoFriend;
    public SceneObject? Obj_NoFollowing;

    public UILabel? friendTxt;
    public UIReuseScrollView? friendListScrollView;
    public UIReuseScrollView? followingListScrollView;
    public Toggle? friendToggle;
    public Toggle? followingToggle;

    private FriendTab curTab;
    private double lastRemoval = -Haste;

    /// <summary>The server has not answered yet. The player can't change the tab meanwhile.</summary>
    private bool isWaiting;

    /// <summary>
    /// Whether the player has opened this page. `Obj.Active` doesn't tell this, because the page can be active for a moment when the
    /// profile window opens with another page.
    /// </summary>
    private bool isLookedAt;

    private static UserData User => MainSystem.userData;

    private static int MostFriends => MainSystem.configByServer?.friends_count_max ?? 0;

    /// <summary>
    /// Opens the profile of a friend or of a followed player. When the player goes back from there, his own profile is shown again.
    /// </summary>
    public static void OnPlayerInfo(Friend friend) =>
        SceneLobby.ShowUserInfoUI(
            friend.uid,
            OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo,
            OutGameUserInfoUI_Popup.CheckReshowDelegate,
            OutGameUserInfoUI_Popup.GetStackDataCount
        );

    /// <summary>Called for each profile that closes, even if this page was not open.</summary>
    public override void onClose()
    {
        if (isLookedAt)
            User.ObserverLastCheckTime_Friend = KServerTime.GetTime();
        isLookedAt = false;
        base.onClose();
    }

    /// <summary>Updates the open list, which may have changed while a full-screen window covered this one.</summary>
    public override void onEnable()
    {
        base.onEnable();
        FollowFriends();
        FollowFollows();
    }

    /// <summary>Called each time the player opens this page.</summary>
    public void OnInit()
    {
        isLookedAt = true;
        isWaiting = false;
        curTab = FriendTab.None;
        User.cacheFirendSeen.Clear();
        SwitchTab(FriendTab.Friend);
    }

    /// <summary>Called when the player returns from a profile or a team that he has opened here.</summary>
    public void ComeBack()
    {
        isLookedAt = true;
        FetchList();
    }

    [TrellisEventHandler]
    public void OnFriendTab() => SwitchTab(FriendTab.Friend);

    [TrellisEventHandler]
    public void OnFollowingTab() => SwitchTab(FriendTab.Following);

    /// <summary>Shares a link. A player who opens it in his own game can become a friend.</summary>
    [TrellisEventHandler]
    public void ShareFriendCode()
    {
        if (User.friendTable.Count >= DB.Instance.ConfigData.MAXIMUM_FRIENDS_COUNT)
        {
            MainSystem.ShowPopupOk(StringTable.Get("TXT_FRIEND_ INVITE_FULLCOUNT"));
            return;
        }
        MainSystem.HttpClient?.send<FriendInviteResponse>(
            new FriendInviteRequest(),
            static reply =>
            {
                MarketingSDK.MeasureEvent("invite");
                NativePlugin.instance.ShareText(
                    StringTable.GetFormat("FRIEND_INVITE_CODE", User.nick),
                    ShareLink.FriendInvite(MainSystem.Manifest_.share_link, reply.tag, reply.token)
                );
                return true;
            },
            static _ => { }
        );
    }

    public void OnRemove_Friend(long uid)
    {
        User.RemoveFriend(uid);
        Ask<FriendRemoveResponse>(new FriendRemoveRequest(uid));
    }

    public void OnRemove_Follow(long uid)
    {
        bool isHasty = Clock.UnscaledNow - lastRemoval < Haste;
        lastRemoval = Clock.UnscaledNow;
        if (isWaiting || isHasty)
            return;
        User.RemoveFollow(uid);
        Ask<FollowRemoveResponse>(
            new FollowRemoveRequest(uid),
            static () =>
                NoticeManager
                    .Instance.Add<Notice_Toast>()
                    .SetData_Center("TXT_FOLLOW_UNFOLLOW_SUCCESS", false, ToastTime, enumNoticePriority.Toast_Message_Friend)
        );
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
        {
            User.News.Friends += FollowFriends;
            User.News.Follows += FollowFollows;
        }
        else
        {
            User.News.Friends -= FollowFriends;
            User.News.Follows -= FollowFollows;
        }
    }

    /// <summary>
    /// Changes the tab, unless the server has not answered yet. The two toggles always show the current tab, also after a click without
    /// effect.
    /// </summary>
    private void SwitchTab(FriendTab tab)
    {
        if (tab != curTab && !isWaiting)
        {
            curTab = tab;
            friendRoot.Show(false);
            followingRoot.Show(false);
            FetchList();
        }
        friendToggle.OrNone()?.Set(curTab == FriendTab.Friend, false);
        followingToggle.OrNone()?.Set(curTab == FriendTab.Following, false);
    }

    private void FetchList()
    {
        if (curTab == FriendTab.Following)
            Ask<FollowingListResponse>(new FollowingListRequest(), givenUp: ShowList);
        else if (User.isChangedFriendList)
            Ask<FriendListResponse>(new FriendListRequest(), givenUp: ShowList);
        else
            ShowList();
    }

    /// <summary>Sends a request. The lists are updated by the `News` events of `UserData`, so `then` doesn't need to do it.</summary>
    /// <param name="givenUp">Runs when the player gives up after an error. If it is null, the game restarts instead.</param>
    private void Ask<T>(Request request, Action? then = null, Action? givenUp = null)
        where T : Response, new()
    {
        isWaiting = true;
        MainSystem.HttpClient?.send<T>(request, Succeed, givenUp == null ? null : Fail);

        bool Succeed(T reply)
        {
            isWaiting = false;
            then?.Invoke();
            return true;
        }

        void Fail(string error)
        {
            isWaiting = false;
            givenUp();
        }
    }

    private void FollowFriends()
    {
        if (curTab == FriendTab.Friend)
            ShowList();
    }

    private void FollowFollows()
    {
        if (curTab == FriendTab.Following)
            ShowList();
    }

    /// <summary>Updates the list only while the player sees it, because this marks all friends in it as seen.</summary>
    private void ShowList()
    {
        if (!isLookedAt || !Obj.Active)
            return;
        if (curTab == FriendTab.Following)
            Fill(followingRoot, followingListScrollView, Obj_NoFollowing, [.. User.followTable.Values]);
        else
            ShowFriends();
    }

    private void ShowFriends()
    {
        User.ChacheFriendOnlineState();
        User.OnCacheFriendSeen();
        Friend[] friends = [.. User.friendTable_SortOnlineState.Values];
        foreach (Friend friend in friends)
            UserData.SetFreindSeen(friend.uid, true);
        friendTxt.Say("TXT_INVITE_FRIEND", friends.Length, MostFriends);
        Fill(friendRoot, friendListScrollView, Obj_NoFriend, friends);
        Obj.Above<OutGameUserInfoUI_Popup>()?.BadgeRefresh();
    }

    /// <summary>Fills a list. If it is visible already, the scroll position stays.</summary>
    private void Fill(SceneObject? root, UIReuseScrollView? list, SceneObject? none, Friend[] players)
    {
        GUIScrollViewScrollType start = root is { OwnActive: true } ? GUIScrollViewScrollType.Stay : GUIScrollViewScrollType.Top;
        root.Show(true);
        none.Show(players.Length == 0);
        list.OrNone()
            ?.Init(
                players.Length,
                (item, index) =>
                {
                    if (index < players.Length)
                        item.GetContent<UserSlot>()?.OnInit(this, players[index]);
                },
                callback2: null,
                start
            );
    }
}
