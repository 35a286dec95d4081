/*
 * Checks in which order `NoticeManager` begins and ends notices, and which letters `UserData`
 * still counts as untold. Each `Note` writes its name to `told` when it begins and the name after
 * a slash when it ends, so the list is a record of events. The manager and the list are static, so
 * the constructor resets both before each test. Tests add notices while the manager is suspended,
 * and `Run` lets it work.
 */
using K.HTTP;

namespace RuneClash.Tests.Lobby;

public sealed class NoticeTests
{
    private static List<string> told = [];

    private sealed class Note(
        string name,
        enumNoticePriority priority,
        bool endsAtOnce = true,
        enumNoticeType type = enumNoticeType.None,
        bool canWait = true
    ) : NoticeBase
    {
        public override bool CanWait => canWait;

        public override enumNoticePriority GetPriority() => priority;

        public override enumNoticeType GetNoticeType() => type;

        public override void Begin()
        {
            told.Add(name);
            // Without this the note stays the current one until the test completes it or the
            // manager removes it.
            if (endsAtOnce)
                SetComplete(true);
        }

        public override void End() => told.Add("/" + name);
    }

    public NoticeTests()
    {
        NoticeManager.Instance.RemoveAll();
        NoticeManager.Instance.Suspend();
        // discard the entry that `RemoveAll` adds if it ends a notice of the previous test
        told = [];
    }

    // The order follows from the sorting algorithm of `NoticeManager`. It is not the order in which the notices were added.
    [Theory]
    [InlineData("AB", "BA")]
    [InlineData("ABC", "CAB")]
    [InlineData("ABCD", "BDCA")]
    public void Notices_of_the_same_priority_have_a_fixed_order(string posted, string shown)
    {
        foreach (char name in posted)
            NoticeManager.Instance.AddPopup(new Note($"{name}", enumNoticePriority.Toast));
        Run();
        // Leaves out the entries for endings: "AB" gives B, /B, A, /A, which becomes "BA".
        Assert.Equal(shown, string.Concat(told.Where(static line => line[0] != '/')));
    }

    /// <summary>
    /// The battle has closed the lobby and the window of the notice. If the notice didn't begin again, it would block all others for ever.
    /// </summary>
    [Fact]
    public void A_notice_that_a_battle_has_interrupted_is_shown_again()
    {
        NoticeManager.Instance.AddPopup(new Note("cut", enumNoticePriority.Toast, endsAtOnce: false));
        Run();
        NoticeManager.Instance.Leave();
        Run();
        // The second "cut" shows that it began again. There is no "/cut", because `Leave` does not
        // end the notice.
        Assert.Equal(["cut", "cut"], told);
    }

    [Fact]
    public void Notices_are_sorted_by_priority_but_the_current_one_is_not_interrupted()
    {
        Note slow = new("slow", enumNoticePriority.Toast, endsAtOnce: false);
        NoticeManager.Instance.AddPopup(slow);
        Run();
        NoticeManager.Instance.AddPopup(new Note("late", enumNoticePriority.Review));
        NoticeManager.Instance.AddPopup(new Note("urgent", enumNoticePriority.Popup_NickInput));
        Run();
        Assert.Equal(["slow"], told);

        slow.SetComplete(true);
        // Completing the current notice starts the others without another `Run`. "urgent"
        // overtakes "late", although it was added after it.
        Assert.Equal(["slow", "/slow", "urgent", "/urgent", "late", "/late"], told);
        Assert.Equal(0, NoticeManager.Instance.PopupCount);
    }

    [Fact]
    public void Removing_notices_of_one_type_ends_the_current_one_too()
    {
        NoticeManager.Instance.AddPopup(new Note("quest", enumNoticePriority.Toast, false, enumNoticeType.Toast_Quest));
        Run();
        NoticeManager.Instance.AddPopup(new Note("other quest", enumNoticePriority.Toast, true, enumNoticeType.Toast_Quest));
        NoticeManager.Instance.AddPopup(new Note("mail", enumNoticePriority.Review));
        NoticeManager.Instance.RemoveAllByType(enumNoticeType.Toast_Quest);
        // "other quest" leaves no entry, because it was removed before it began. "mail" needs the
        // next `Run`.
        Assert.Equal(["quest", "/quest"], told);
        Run();
        Assert.Equal(["quest", "/quest", "mail", "/mail"], told);
    }

    /// <summary>If a player has found an opponent, his daily gift waits until the battle is over.</summary>
    [Fact]
    public void Only_notices_that_can_not_wait_are_shown_before_a_battle()
    {
        NoticeManager.Instance.AddPopup(new Note("gift", enumNoticePriority.Popup_Attendance));
        NoticeManager.Instance.AddPopup(new Note("friend", enumNoticePriority.Toast_FriendlyMatch, canWait: false));
        // With a game room set, the manager holds back notices whose `CanWait` is true.
        MainSystem.userData.gameRoom.gameId = 7;
        try
        {
            Run();
            // The second run shows that the gift is really held back and not just one update late.
            Run();
            Assert.Equal(["friend", "/friend"], told);
        }
        finally
        {
            // The user data is shared, so the room must be cleared even if the assertion fails.
            MainSystem.userData.ClearGameRoomInfo();
        }
        Run();
        Assert.Equal(["friend", "/friend", "gift", "/gift"], told);
    }

    [Fact]
    public void New_mail_is_announced_only_once()
    {
        UserData player = new();
        Messages first = new() { sn = 6 };
        Messages second = new() { sn = 7 };
        Assert.Equal([first], player.TakeUntold([first]));
        // Letter 6 was returned by the call before, so only 7 is new.
        Assert.Equal([second], player.TakeUntold([first, second]));
        Assert.Empty(player.TakeUntold([first, second]));
    }

    private static void Run()
    {
        // The constructor has suspended the manager, so it must be resumed before an update can
        // show anything.
        NoticeManager.Instance.Resume();
        NoticeManager.Instance.OnUpdate();
    }
}
