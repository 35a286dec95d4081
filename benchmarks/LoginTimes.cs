/*
 * Times three parts of a login against a server that is started for the purpose: the requests made
 * while the title is shown, the reading of a large login reply, and the complete login. `Run`
 * loads the game, opens the server and hands one action after another to `Measure`, which repeats
 * it. `Ask` sends a request, and `Wait` steps the engine on the same thread until the answer has
 * arrived. The large reply is made by `GiveEverything` and serves the second measurement only,
 * since `LogIn` asks the server for a new one.
 */
using System.Collections;
using System.Diagnostics;
using System.IO;
using System.Threading;
using Gantry;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using K.Utils;
using RuneClash.Accounts;
using RuneClash.App;
using RuneClash.Net;
using Card = K.HTTP.Card;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures how long a player waits for his login: all requests to the real server, and reading the state of a player who owns everything.
/// </summary>
internal static class LoginTimes
{
    private const int Logins = 30;
    private const int Cards = 1000;
    private const int Decks = 20;
    private const int Friends = 500;
    /// <summary>
    /// The added cards get the ids 500000 to 500999. The card table and the login reply use the
    /// same ids, so that each added card in the reply has its properties in the table.
    /// </summary>
    private const int FirstCard = 500_000;

    /// <summary>
    /// Returns 1 if the server could not be opened, otherwise 0 after the three measurements.
    /// </summary>
    public static int Run()
    {
        Folders.Assets = ContentFolder.FindRepositoryFolder("packed");
        Folders.Data = Directory.CreateTempSubdirectory("player-").FullName;
        Log.ToConsole = false;
        string folder = Directory.CreateTempSubdirectory("home-").FullName;
        HomeSettings.Load(folder);
        using HomeServerLink link = new(folder);
        MainSystem.HomeServer = link;
        // An empty start action, set before `LoadMain`, keeps the game from beginning its usual
        // course, so that only the requests below are made on purpose.
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        // The game is created while the engine steps, so the logic may be loaded only after this
        // wait.
        Wait(static () => MainSystem.wasCreated);
        MainSystem.Load_LogicMain();
        // The clock starts after the game has been loaded, so the printed time covers the opening
        // of the server alone.
        long start = Stopwatch.GetTimestamp();
        if (!link.Open().GetAwaiter().GetResult())
            return 1;
        Console.WriteLine($"the server answers {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms after its start");
        // Points the game's requests to the server just opened. This must come before the first
        // `Ask`.
        MainSystem.Manifest_.web_svr.url = link.ApiAddress;

        Measure("requests while the player sees the title", LookUp);
        LoginResponse reply = Ask<LoginResponse>(new LoginRequest(DateTime.Now, SysInfo.Platform) { _pid = "benchmark" });
        // Enlarges the reply in memory once, outside the measured time. The 30 readings below then
        // share this one object.
        GiveEverything(reply);
        Measure($"{Decks} decks, {Cards} cards and items, {Friends} friends read", () => ReadState(reply, null));
        // `ReadState` has also requested the lists of modes and shop packages. Wait for them, so that they don't delay the next
        // measurement.
        Wait(static () =>
            !MainSystem.HttpClient!.HasRequestInQueue(enumCmd.modeList) && !MainSystem.HttpClient.HasRequestInQueue(enumCmd.shopPackageList)
        );
        Measure("all requests after he has touched the title", LogIn);
        link.Server?.Kill();
        return 0;
    }

    private static void Measure(string what, Action once)
    {
        List<double> times = [];
        for (int i = 0; i < Logins; i++)
        {
            long start = Stopwatch.GetTimestamp();
            once();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        // `Order` leaves `times` as it is, so `times[0]` is still the first run. With 30 runs, the
        // median is the element at index 15, the 16th shortest. It includes the first run, while
        // the maximum leaves it out.
        double median = times.Order().ElementAt(Logins / 2);
        Console.WriteLine($"{what}: {times[0]:0.0} ms the first time, then {median:0.0} ms (at most {times.Skip(1).Max():0.0})");
    }

    /// <summary>
    /// The two requests go out one after the other, because `Ask` returns only when its answer has
    /// come. Their times therefore add up.
    /// </summary>
    private static void LookUp()
    {
        Ask<ChannelAccountInfoResponse>(new ChannelAccountInfoRequest("benchmark"));
        Ask<LoginPreResponse>(new LoginPreRequest(SysInfo.Platform));
    }

    /// <summary>Logs in and waits until the lists of modes and shop packages have come, too.</summary>
    private static void LogIn()
    {
        LoginResponse reply = Ask<LoginResponse>(new LoginRequest(DateTime.Now, SysInfo.Platform) { _pid = "benchmark" });
        bool isDone = false;
        ReadState(reply, () => isDone = true);
        // `ReadState` may return before the login has called `done`, so the engine must go on
        // stepping until then.
        Wait(() => isDone);
    }

    private static T Ask<T>(Request request)
        where T : Response, new()
    {
        T? answer = null;
        // The callback stores the reply and reports whether there was one. A null reply leaves
        // `answer` null, and the wait below goes on.
        MainSystem.HttpClient!.send<T>(request, reply => (answer = reply) != null, showIndicator: false);
        Wait(() => answer != null);
        return answer!;
    }

    private static void ReadState(LoginResponse reply, Action? done)
    {
        MainSystem.userData.PreProcessLogin();
        IEnumerator steps = MainSystem.userData.ProcessLoginAsync(reply, done);
        // Runs through the steps at once, without a frame between them and without regard to what
        // they yield. The time is thus that of the work, not of the frames over which the game
        // would spread it.
        while (steps.MoveNext()) { }
    }

    /// <summary>Steps the game until the condition holds, without pauses between the frames.</summary>
    private static void Wait(Func<bool> condition)
    {
        // The condition is tested before the first step, so nothing is stepped if it already
        // holds. There is no time limit.
        while (!condition())
        {
            Engine.Step(1 / 60.0);
            Thread.Yield();
        }
    }

    /// <summary>Gives the player a thousand cards and items, twenty decks and many friends.</summary>
    private static void GiveEverything(LoginResponse reply)
    {
        int[] ids = [.. Enumerable.Range(FirstCard, Cards)];
        foreach (int id in ids)
            DB.Instance.cardTable.Add(
                id,
                new CardProperty
                {
                    CARD_ID = id,
                    CARD_BASE_ID = id,
                    USEABLE = 1,
                    CARD_TYPE = enumCardType.CREATURE,
                    CARD_COLOR = enumCardColor.WHITE,
                }
            );
        // The new decks take over the `hrId` of the first deck from the server, so the reply must
        // contain at least one deck.
        int herald = reply.decks![0].hrId;
        reply.cards =
        [
            .. reply.cards!,
            .. ids.Select(static id => new Card
            {
                cardBaseId = id,
                level = 3,
                count = 7,
            }),
        ];
        reply.items = [.. reply.items!, .. Enumerable.Range(1, Cards).Select(static id => new Item { itemId = id, count = id })];
        // Replaces the decks of the reply instead of adding to them. Each deck takes seven
        // consecutive cards, starting one further than the deck before: deck 0 has 500000 to
        // 500006, deck 19 has 500019 to 500025.
        reply.decks =
        [
            .. Enumerable
                .Range(0, Decks)
                .Select(no => new SimpleDeck
                {
                    deckNo = no,
                    hrId = herald,
                    slots = [.. ids.Skip(no).Take(7).Select(static id => new SimpleDeckSlot(id))],
                }),
        ];
        // The friends get the uids 100 to 599. The factor scatters their points, so that they
        // don't arrive in sorted order: 100 gives 700, 101 gives 737, and 109 gives 33.
        reply.friends =
        [
            .. Enumerable
                .Range(100, Friends)
                .Select(static uid => new Friend
                {
                    uid = uid,
                    nick = $"{uid}",
                    point = uid * 37 % 1000,
                }),
        ];
    }
}
