/*
 * Shows the friend page of the user info popup with a given number of made-up friends. Show sets
 * the server clock and enters the lobby; Open then fills the friend list, opens the popup and runs
 * an optional action on the page, such as a click on a slot. Players makes the friends and also
 * records their seen marks and online states outside the list.
 */
using K.ChatPackets;
using Friend = K.HTTP.Friend;

namespace RuneClash.Lobby;

/// <summary>Demos of the friend list.</summary>
internal static class FriendDemos
{
    /// <summary>
    /// The fixed server time from which the friends' timestamps are counted back. It is large
    /// enough for fifty friends: the last login of the fiftieth is 1_000_000 - 350_000.
    /// </summary>
    private const long Now = 1_000_000;

    /// <summary>Four friends: one fights, one is online, and two are offline. One of them is new.</summary>
    [Demo]
    public static void Friends() => Show(4);

    [Demo]
    public static void NoFriend() => Show(0);

    [Demo]
    public static void OneFriend() => Show(1);

    [Demo]
    public static void FiftyFriends() => Show(50);

    /// <summary>The menu of the first friend.</summary>
    [Demo]
    public static void FriendMenu() => Show(4, static page => page.Obj.All<FriendSlot>()[0].OnClick());

    /// <summary>The menu of a friend without a team, while the player has one.</summary>
    [Demo]
    public static void FriendMenuInvite()
    {
        // This demo doesn't go through Show, so it sets the clock itself. It clicks slot 1 because
        // Players gives friends with an odd index no team.
        KServerTime.SetServerTime(Now);
        TeamDemos.With(static () => Open(4, static page => page.Obj.All<FriendSlot>()[1].OnClick()));
    }

    private static void Show(int count, Action<PopupFriend>? then = null)
    {
        KServerTime.SetServerTime(Now);
        LobbyDemos.Enter(_ => Open(count, then));
    }

    private static void Open(int count, Action<PopupFriend>? then)
    {
        // Raises the limit for long lists only: 4 friends leave it at 30, 50 make it 50.
        MainSystem.configByServer!.friends_count_max = int.Max(30, count);
        // Players is lazy. The spread runs through it here, so the seen marks and online states
        // are in place before the popup opens.
        MainSystem.userData.SetFriends([.. Players(count)]);
        MainSystem.GUIMgr.ShowUI<GUIWindow_OutGameUserInfoPopup>(window =>
        {
            window
                .GetUI<OutGameUserInfoUI_Popup>()!
                .Begin(DemoPlayer.Profile(), OutGameUserInfoUI_Popup.UserInfoUIWindows.Friend, null, null);
            // Runs after Begin, because the actions need the slots of the friend page.
            then?.Invoke(window.GetUI<PopupFriend>()!);
        });
    }

    private static IEnumerable<Friend> Players(int count)
    {
        string[] names = ["Madame Brasier", "Quillon Reef", "Old Ashpan", "Button Harrow"];
        return Enumerable
            .Range(0, count)
            .Select(i =>
            {
                long uid = DemoPlayer.FirstFriend + i;
                // Only the friend with index 3 is unseen, so lists of fewer than four have no new
                // friend.
                UserData.SetFreindSeen(uid, i != 3);
                // The states repeat every four friends: index 0 fights, 1 is online, 2 and 3 are
                // offline.
                TcpUserInfoManager.Instance.UpdateTcpInfo(
                    uid,
                    isOnline: i % 4 < 2,
                    logoutTimestamp: 0,
                    new UserIngameStatus
                    {
                        cmd = i % 4 == 0 ? "setIngame" : "unsetIngame",
                        uid = uid,
                        modeId = 101,
                        timestamp = Now - 600,
                    }
                );
                // From the fifth friend on, a number keeps the repeated names apart: index 4 is
                // "Madame Brasier 2", index 49 "Quillon Reef 13".
                return new Friend
                {
                    uid = uid,
                    nick = names[i % 4] + (i < 4 ? "" : $" {i / 4 + 1}"),
                    rank = 1 + i % 8,
                    iconId = 2 + i % 3,
                    lastHrId = 1101 + 100 * (i % 5),
                    lastHrMasteryPoint = 100 * i,
                    point = 1480 - 23 * i,
                    teamName = i % 2 == 0 ? "Saucer Society" : "",
                    teamTag = i % 2 == 0 ? "SAUCER" : "",
                    lastLoginTimestamp = Now - 7000 * (i + 1),
                };
            });
    }
}
