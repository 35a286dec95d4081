namespace RuneClash.Tests.Moments;

/// <summary>
/// Windows and notices can change flags and speeds, add event handlers and block the screen. All of this must be reset, even if another
/// window or an exception interrupts them.
/// </summary>
public sealed class LoweredTests : ScreenTest
{
    /// <summary>State of the lobby without another window.</summary>
    private static Dictionary<string, string>? atRest;

    /// <summary>Names of the demos in <see cref="LobbyWindows"/>.</summary>
    public static IEnumerable<object[]> Windows => LobbyWindows.All.Select(static window => new object[] { window.Key });

    /// <summary>Another page can open while the window still comes in, for example because the player touched a message.</summary>
    [Theory]
    [MemberData(nameof(Windows))]
    public void Nothing_stays_changed_in_the_lobby_after_a_page_has_opened_above_a_window(string name)
    {
        atRest ??= RestAfter(LobbyDemos.Lobby);
        if (RestAfter(Demos.All[name]) is not { } left)
            return;

        string raised = string.Join(
            '\n',
            left.Keys.Union(atRest!.Keys)
                .Where(thing => left.GetValueOrDefault(thing) != atRest.GetValueOrDefault(thing))
                .Order(StringComparer.Ordinal)
                .Select(thing => $"{thing}: {atRest.GetValueOrDefault(thing)} -> {left.GetValueOrDefault(thing)}")
        );
        Assert.True(raised == "", raised);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_notice_that_throws_an_exception_unblocks_the_screen_and_lets_the_next_one_begin(bool isLate)
    {
        LobbyDemos.Lobby();
        Steps(5);
        NoticeManager.Instance.RemoveAll();
        NoticeManager.Instance.Add<Torn>().IsLate = isLate;
        Next next = NoticeManager.Instance.Add<Next>();
        NoticeManager.Instance.Resume();
        Steps(5);
        Assert.False(MainSystem.Instance!.loadingIndicator!.Active);
        Assert.True(next.HasBegun);
    }

    /// <returns>null for demos without a lobby.</returns>
    private static Dictionary<string, string>? RestAfter(Action demo)
    {
        FreshGame.Enter();
        demo();
        Steps(5);
        if (!MainSystem.wasCreated || !MainSystem.IsLobby)
            return null;
        MainSystem.GUIMgr.ShowUI<GUIWindow_CardBook>();
        Steps(30);
        Assert.False(MainSystem.Instance!.loadingIndicator is { Active: true }, "Nothing on the page can be touched.");
        // Close the windows directly. Some of them would wait for the server or for a choice.
        for (int i = 0; i < 100 && (!MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>() || NoticeManager.Instance.PopupCount > 0); i++)
        {
            if (MainSystem.GUIMgr.GetLastWindow() is { } top and not GUIWindow_MainUI)
                MainSystem.GUIMgr.CloseUI(top);
            NoticeManager.Instance.RemoveAll();
            Steps(2);
        }
        Steps(60);
        return RaisedThings.Now();
    }

    private sealed class Torn : NoticeBase
    {
        public bool IsLate { get; set; }

        public override void Begin()
        {
            MainSystem.AllBlockUI(true);
            if (!IsLate)
                throw new InvalidOperationException("torn");
        }

        public override void Update() => throw new InvalidOperationException("torn");

        public override void End() => MainSystem.AllBlockUI(false);
    }

    private sealed class Next : NoticeBase
    {
        public bool HasBegun { get; private set; }

        public override void Begin() => HasBegun = true;
    }
}
