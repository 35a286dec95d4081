using Gantry;
using K.HTTP;
using RuneClash.Tests.Live;

namespace RuneClash.Tests.Moments;

// Windows that are open at midnight.
public sealed partial class KeptTwiceTests
{
    /// <summary>Seconds before midnight at which a window is opened.</summary>
    private const int Eve = 120;

    /// <summary>Seconds after midnight at which the window is compared.</summary>
    private const int Early = 3;

    /// <summary>Product id of the free gems that the shop offers once a day.</summary>
    private const int GemsOfTheDay = 2100201;

    /// <summary>Hours from <see cref="Friday"/>, which is noon in UTC, to midnight in the game's time zone.</summary>
    private const int HoursLeft = 3;

    /// <summary>Windows with goods, quests, gifts and countdowns that change each day.</summary>
    private static readonly (Type Window, Action Open)[] Dated =
    [
        (typeof(GUIWindow_OutgameModeSystem), GUIOutgameModeSystem.OpenArena),
        (typeof(GUIWindow_LumenPass), static () => SceneLobby.ShowLumenPassUI()),
        (typeof(GUIWindow_Shop), static () => SceneLobby.ShowShopUI()),
        (typeof(GUIWindow_Shop), static () => SceneLobby.ShowShopUI_Goods(K.Shop.CATEGORY_TYPE.GEM)),
        (typeof(GUIWindow_PopupEventList), SceneLobby.ShowEventListUI),
        (typeof(GUIWindow_MainUI), static () => { }),
        (typeof(GUIWindow_Team), static () => GUITeam.Open(UITeamMainStatus.CardExchange)),
        (typeof(GUIWindow_Team), static () => GUITeam.Open(UITeamMainStatus.Shop)),
        (typeof(GUIWindow_Team), static () => GUITeam.Open(UITeamMainStatus.Info)),
    ];

    /// <summary>Parts that may differ after a new sign-in, with the reason.</summary>
    private static readonly Dictionary<string, string> Seen = new()
    {
        ["/new:"] = "new things are marked until the player leaves the window",
        ["/unlock/"] = "the animation of an opened lock plays only once",
        ["/gift:"] = "after a sign-in the lobby has given the day's gift already",
        ["/copies"] = "the gift may be a card",
        ["/missing"] = "the gift may be a card",
        ["/more:"] = "the gift may be a card",
    };

    [Fact]
    public void Windows_that_are_open_at_midnight_show_the_same_as_after_a_new_sign_in()
    {
        ArriveInTeam();
        List<string> wrong = [];
        DateTimeOffset midnight = Friday.AddHours(HoursLeft);
        foreach ((Type window, Action open) in Dated)
        {
            PassTo(midnight.AddSeconds(-Eve));
            Ask<RefreshResponse>(new RefreshRequest());
            Buy(GemsOfTheDay);
            ShowAlone(window, open);
            PassTo(midnight.AddSeconds(Early));
            // The reply to any request can be the first with data of the new day.
            Ask<LumenPassSeasonRefreshResponse>(new LumenPassSeasonRefreshRequest());
            // The window may request new data at midnight. Look at it twice, because the data has come by the second time.
            Look(window);
            SortedDictionary<string, string> stood = Look(window);
            BeginAnew();
            Arrive();
            SortedDictionary<string, string> fresh = ShowAlone(window, open);
            Assert.NotEmpty(fresh);
            wrong.AddRange(
                ScreenPicture
                    .Changes(stood, fresh)
                    .Where(static line => !Seen.Keys.Any(line.Contains))
                    .Select(line => $"{midnight:ddd}: {line}")
            );
            midnight += TimeSpan.FromDays(1);
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>
    /// The open arenas close on Sunday at midnight. The one that the player has joined stays in the list with what he has won.
    /// </summary>
    [Fact]
    public void The_arena_window_returns_to_the_players_run_after_the_other_arenas_have_closed()
    {
        ArriveRich();
        Show(typeof(GUIWindow_OutgameModeSystem), GUIOutgameModeSystem.OpenArena);
        GUIOutgameModeSystem arena = MainSystem.GUIMgr.GetUI<GUIWindow_OutgameModeSystem>()!.GetUI<GUIOutgameModeSystem>()!;
        Assert.True(arena.Modes.Count > 1);
        ModeInfo own = arena.Modes[0].m_Info!;
        arena.CurrentSlot!.OnClick_Buy_Free_Ticket();
        Until(() => arena.SelectData != null);
        PassTo(DateTimeOffset.FromUnixTimeSeconds(own.close - Eve));
        Steps(5);
        Wait();
        PassTo(DateTimeOffset.FromUnixTimeSeconds(own.close + Early));
        Until(() => arena.Modes.Count == 1);
        arena.OnSelectSlot(null, false);
        Assert.Equal((own.seasonId, true), (arena.Modes[arena.ScrollIndex].m_Info!.seasonId, arena.CurrentSlot.Obj_Started!.Active));
    }

    /// <summary>Opens the window twice and reads it the second time, because the first time it may still count up new points.</summary>
    private static SortedDictionary<string, string> ShowAlone(Type window, Action open)
    {
        // The gifts of a new day may contain a ticket for a reward that the player chooses. It would block the lobby until he has chosen.
        BurnTickets();
        if (MainSystem.GUIMgr.GetUI<GUIWindow_PopupSelectRewardList>() is { } choice)
            MainSystem.GUIMgr.CloseUI(choice);
        Show(window, open);
        return Show(window, open);
    }

    /// <summary>Sets the clocks of server and game to this time. The game runs no frame for the time between.</summary>
    private static void PassTo(DateTimeOffset time)
    {
        SetClock(time);
        long seconds = time.ToUnixTimeSeconds() - KServerTime.GetTime();
        Clock.Skip(seconds);
        Clock.Miss(seconds);
    }
}
