using System.Collections;
using System.Diagnostics;
using System.IO;
using Gantry;
using Gantry.Device;
using K.HTTP;
using K.NetworkPackets;
using RuneClash.Lobby;
using RuneClash.Net;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures how long a player who meets no other player waits after pressing "Battle": in the arena until the board appears, in the lobby
/// until his hand has its cards. Runs the game in a window, with a home server of its own. Needs a display and a built game.
/// </summary>
internal static class SearchTimes
{
    /// <summary>Longest allowed time from "Battle" in the arena until the board appears, in seconds.</summary>
    private const double BoardDue = 5;

    /// <summary>Longest allowed time from "Battle" in the lobby until the player has his cards, in seconds.</summary>
    private const double HandDue = 8;

    /// <summary>Seconds after which the measurement is given up.</summary>
    private const double Patience = 180;

    private const int HandSize = 4;

    /// <summary>
    /// The server's clock starts at this time. It is in the first week of a season, in which the arena for own decks is open every day.
    /// </summary>
    private static readonly DateTimeOffset Day = new(2027, 1, 5, 3, 0, 0, TimeSpan.Zero);

    // Seconds from pressing "Battle" until an opponent was found, the lobby was left, the board appeared, and the hand had its cards.
    private static double found;
    private static double left;
    private static double seen;
    private static double dealt;

    public static int Run(bool isArena)
    {
        string folder = Directory.CreateTempSubdirectory("home-").FullName;
        HomeSettings settings = HomeSettings.Load(folder);
        settings.lessons = false;
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), K.Logic.JsonFields.ToJson(settings));
        using Process server = StartServer(folder);
        try
        {
            while (settings.IsOwnServer() != true)
                System.Threading.Thread.Sleep(100);
            using HomeServerLink link = new(folder);
            MainSystem.HomeServer = link;
            LiveStart.InLobby = () => MainSystem.Instance!.RunRoutine(Play(isArena));
            MainSystem.Begin = LiveStart.Begin;
            using System.Threading.Timer end = new(
                static _ => Engine.Post(Engine.Quit),
                null,
                TimeSpan.FromSeconds(Patience),
                System.Threading.Timeout.InfiniteTimeSpan
            );
            if (!MeasuredWindow.Play("search times"))
                return 1;
        }
        finally
        {
            server.Kill();
            server.WaitForExit();
            Directory.Delete(folder, true);
        }
        Console.WriteLine(
            $"from \"Battle\" in the {(isArena ? "arena" : "lobby")}: an opponent after {found:0.0} s, loading begins after {left:0.0} s, "
                + $"the board appears after {seen:0.0} s, the cards after {dealt:0.0} s"
        );
        return dealt > 0 && (isArena ? seen <= BoardDue : dealt <= HandDue) ? 0 : 1;
    }

    private static Process StartServer(string folder)
    {
        string program = Path.Combine(Repository.Find("")!, "src", "HomeServer", "bin", "Release", "net10.0", "RuneClash.HomeServer.dll");
        string clock = $"--clock={(int)(Day - DateTimeOffset.UtcNow).TotalSeconds}";
        ProcessStartInfo start = new("dotnet", [program, folder, clock]) { RedirectStandardOutput = true, RedirectStandardError = true };
        return Process.Start(start)!;
    }

    private static int PlayableCards()
    {
        IEnumerable<GameHandCard> cards = SceneGame.Instance?.bottomCardMgr?.handGrid?.Obj.All<GameHandCard>() ?? [];
        return cards.Count(static card => card is { inGameCardData: not null, Obj.Active: true, CardLock: false });
    }

    private static IEnumerator Play(bool isArena)
    {
        bool hasJoined = !isArena;
        MainSystem.userData.nick = "Otto";
        if (isArena)
            Join();
        while (!hasJoined)
            yield return null;
        // Closes all notices and windows that the lobby shows at its start.
        NoticeManager.Instance.RemoveAll();
        while (MainSystem.GUIMgr.GetLastWindow() is { } top and not GUIWindow_MainUI)
        {
            MainSystem.GUIMgr.CloseUI(top);
            yield return null;
        }
        if (isArena)
            GUIOutgameModeSystem.OpenArena();
        while (isArena && !MainSystem.GUIMgr.IsShow<GUIWindow_OutgameModeSystem>())
            yield return null;
        yield return Wait.Seconds(2);

        if (isArena)
            MainSystem.GUIMgr.GetUI<GUIWindow_OutgameModeSystem>()!.GetUI<GUIOutgameModeSystem>()!.CurrentSlot!.OnClick_Entrance();
        else
            MainSystem.GUIMgr.GetUI<GUIWindow_MainUI>()!.GetUI<MainUI>()!.OnClick_Battle();
        long pressed = Stopwatch.GetTimestamp();
        while (!MainSystem.userData.gameRoom.IsExistRoom)
            yield return null;
        found = Stopwatch.GetElapsedTime(pressed).TotalSeconds;
        while (!MainSystem.SceneChanging)
            yield return null;
        left = Stopwatch.GetElapsedTime(pressed).TotalSeconds;
        while (MainSystem.SceneChanging || MainSystem.loadingScene is { } cover && cover.IsShow())
            yield return null;
        seen = Stopwatch.GetElapsedTime(pressed).TotalSeconds;
        while (PlayableCards() < HandSize)
            yield return null;
        dealt = Stopwatch.GetElapsedTime(pressed).TotalSeconds;
        Engine.Quit();

        void Join()
        {
            ModeInfoData arena = MainSystem.userData.ArenaModeDatas.Find(static data =>
                data.m_Table!.MODE_ID == (int)GAME_TYPE.Arena_standard
            )!;
            MainSystem.HttpClient!.send<ModeJoinResponse>(new ModeJoinRequest(arena.m_Info!.seasonId), _ => hasJoined = true);
        }
    }
}
