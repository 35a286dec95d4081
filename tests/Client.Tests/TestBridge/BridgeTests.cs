/*
 * Sends questions to the game over a socket file and compares the replies, mostly as exact text.
 * The agent listens at the path and is handed to HomePlatform before QuilletSDK starts, because
 * Init fails without it. The tester then connects to the same path and steps the game whenever it
 * waits for a reply. Ask returns the reply to a question, while reports of longer actions arrive
 * as separate lines through Progress and ReadLine.
 */
using System.IO;
using System.Text.Json.Nodes;
using System.Threading;
using Gantry;
using Quillet;
using Quillet.Helpers;
using RuneClash.Sdk;
using Trellis;

namespace RuneClash.Tests.TestBridge;

/// <summary>What a test program can ask the game. The tests use the real socket.</summary>
public sealed class BridgeTests : ScreenTest
{
    private readonly string path = Tester.NewPath();
    private readonly HomeRun home;
    private readonly HomeAgent agent;
    private readonly Tester tester;

    public BridgeTests()
    {
        // Listen returns null if it can't use the path. The agent is a static of HomePlatform, so
        // it must be set before Init below and cleared again in Dispose.
        agent = HomePlatform.Agent = HomeAgent.Listen(path, out _)!;
        home = new();
        Assert.True(QuilletSDK.Init());
        tester = new(
            path,
            wait: static () =>
            {
                // Nothing else moves the game on during a test, so waiting for a reply has to step
                // it.
                Steps(1);
                Thread.Sleep(1);
            }
        );
    }

    /// <summary>
    /// Goes backwards through the constructor. The static agent is cleared before it is disposed,
    /// so that no later test gets a closed one.
    /// </summary>
    protected override void Dispose(bool disposing)
    {
        tester.Dispose();
        HomePlatform.Agent = null;
        agent.Dispose();
        home.Dispose();
        base.Dispose(disposing);
    }

    [Fact]
    public void A_tester_finds_the_place_where_a_button_is_touched()
    {
        LobbyDemos.Lobby();
        Steps(40);

        JsonNode battle = Assert.Single(tester.List("GetGameObjectListByName", "battle"))!;

        Assert.Equal("button", (string)battle["type"]![0]!);
        // The reply gives the place as fractions of the display with the y axis turned over. On a
        // display 1000 high, a y of 250 becomes 1 - 0.25 = 0.75. The tolerance covers both axes
        // together.
        Vec2 place = Finger.PlaceOf(Find("battle"));
        Assert.Equal(
            (place.X / Display.Width, 1 - place.Y / Display.Height),
            ((double)battle["position"]![0]!, (double)battle["position"]![1]!),
            (a, b) => Math.Abs(a.Item1 - b.Item1) + Math.Abs(a.Item2 - b.Item2) < 1e-4
        );
        Assert.Contains(tester.List("GetGameObjectListByText", "Maud Carillon"), static found => (string)found!["name"]! == "label");
        Assert.Contains(tester.List("GetUIHierachy").Select(NamesOf), static names => names.Contains(" battle "));
        Assert.Empty(tester.List("GetGameObjectListByName", "no such thing"));

        // Joins the names of an object and all its descendants, each between spaces: "a" with the
        // child "b" gives " a  b ". So the search for " battle " finds only the whole name.
        static string NamesOf(JsonNode? found) => $" {found!["name"]} {string.Concat(found["children"]!.AsArray().Select(NamesOf))}";
    }

    [Fact]
    public void An_object_that_no_camera_draws_has_the_position_zero()
    {
        SceneObject root = Engine.New("alone");
        root.Add<QuilletMarker>().Marker = "mine";
        root.Add<UILabel>().text = "hello";

        // Comparing the raw text also fixes the order of the fields. Only the object's number
        // differs between runs, so it is put in for ID. The name instanceId is untouched, because
        // Replace heeds upper and lower case.
        Assert.Equal(
            """[{"clazz":["UILabel"],"name":"alone","type":["text"],"position":[0,0],"rect":[0,0,0,0],"marker":"mine","text":"hello","sprite":"","texture":"","instanceId":ID,"children":[]}]""".Replace(
                "ID",
                $"{root.ObjectId}"
            ),
            tester.Ask(0, "GetGameObjectListByText", "hello")
        );
        // The four numbers limit the search to a part of the screen, and an object at 0,0 lies
        // outside one that begins at 0.1. With three numbers the reply is the text of an
        // exception, and the connection goes on working for the next question.
        Assert.Equal("[]", tester.Ask(0, "GetGameObjectListByText", "hello", [0.1, 0, 1, 1]));
        Assert.StartsWith("Exception occurred in onMessage - ", tester.Ask(0, "GetGameObjectListByText", "hello", [0, 0, 1]));
        Assert.Single(JsonNode.Parse(tester.Ask(0, "GetGameObjectListByMarker", "mine"))!.AsArray());
    }

    // Kinds: 0 asks about scenes, objects and registered operations, 1 runs such an operation, 2 asks about components, 3 starts an action
    // of several frames, 4 asks whether such an action is still running.
    [Theory]
    [InlineData(0, "GetRegisteredReceiver", """{"sync":["SampleMethod","SampleGoldCheat"],"async":["SampleAsyncCustomAction"]}""")]
    [InlineData(0, "GetSceneList", """["main","logo","title","game"]""")]
    [InlineData(0, "getscene", "There is no implementation")]
    [InlineData(
        1,
        "SampleMethod",
        """{"className": "QuilletMessageHandler", "methodName": "CustomHandleMessage", "result": {"result": true, "message": "HandleMesssageTest Invoked", "dict": {}, "list": []}}"""
    )]
    [InlineData(
        1,
        "SampleGoldCheat",
        """{"className": "QuilletMessageHandler", "methodName": "CheatGold", "result": {"result": true, "message": "Apply Gold Cheat Succeess", "dict": {}, "list": []}}"""
    )]
    [InlineData(1, "unknown", "There is no implementation")]
    [InlineData(2, "GetComponentInfo", "Invalid parameter")]
    [InlineData(3, "unknown", """{"executionResultCode":1,"executionResultMessage":"There is no implementation"}""")]
    [InlineData(4, "", "False")]
    public void Fixed_questions_have_fixed_answers(int kind, string operation, string answer) =>
        Assert.Equal(answer, tester.Ask(kind, operation));

    [Fact]
    public void Components_are_found_by_exact_class_and_value()
    {
        foreach (string text in (string[])["one", "two"])
            Engine.New(text).Add<UILabel>().text = text;
        // This is a label too, but of a derived class, so it would appear in the lists below if
        // subclasses counted.
        Engine.New("link").Add<TypedLink>();
        string label = typeof(UILabel).AssemblyQualifiedName!;

        // Each row holds a class, a member and the wanted value. The second row matches nothing
        // and still doesn't prevent the hit of the first, so an object needs to match only one
        // row.
        string[][] wanted =
        [
            ["Trellis.UILabel", "text", "two"],
            ["nobody", "x", "y"],
        ];
        JsonNode two = Assert.Single(JsonNode.Parse(tester.Ask(2, "GetCustomObjectListByValue", components: wanted))!.AsArray())!;
        // The question may use the short class name, but the properties in the reply are listed
        // under the assembly-qualified one.
        Assert.Equal(("two", "two"), ((string)two["name"]!, (string)two["properties"]![label]!["text"]!));
        JsonArray labels = JsonNode.Parse(tester.AskComponent("GetCustomObjectListByPosition", label))!.AsArray();
        Assert.Equal(["one", "two"], labels.Select(static found => (string)found!["name"]!));
        string[][] all =
        [
            [label],
        ];
        // Three numbers give an empty list here, unlike the same mistake in a question of kind 0,
        // which is answered with an exception.
        Assert.Equal("[]", tester.Ask(2, "GetCustomObjectListByPosition", position: [0, 0, 1], components: all));
        Assert.Equal("component not found", tester.AskComponent("GetComponentInfo", "nobody"));
        Assert.Contains("""{"name":"spriteName","type":"String"}""", tester.AskComponent("GetComponentInfo", "Trellis.UISprite"));
        Assert.Contains(label, tester.Ask(2, "GetAllComponentTypes"));
    }

    [Fact]
    public void A_test_program_can_not_read_the_session()
    {
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        Steps(2);
        MainSystem.userData.sid = "4711";
        Engine.New("purse").Add<Purse>();
        try
        {
            // Asks both classes for each member, six questions in all. Purse itself declares no
            // sId, and the value must not slip into the reply to such a mismatched question
            // either.
            foreach (string member in (string[])["sId", "token", "papers"])
            foreach (string type in (string[])[typeof(MainSystem).FullName!, typeof(Purse).AssemblyQualifiedName!])
                Assert.DoesNotContain("4711", tester.AskComponent("GetCustomObjectListByPosition", type, member));
            // Even without showing the value, a hit here would confirm it.
            Assert.Equal("[]", tester.AskComponent("GetCustomObjectListByValue", typeof(MainSystem).FullName!, "sId", "4711"));
        }
        finally
        {
            // The user data is static and would carry the session into later tests.
            MainSystem.userData.sid = "";
        }
    }

    [Fact]
    public void An_action_reports_its_progress_until_it_has_ended()
    {
        Assert.Equal(
            """{"executionResultCode":0,"executionResultMessage":"AsyncCustomAction enqueued to main thread"}""",
            tester.Ask(3, "SampleAsyncCustomAction", "2", key: 5)
        );
        // the action has begun before the reply was sent
        Assert.Equal(
            """{"isFinish":false,"key":5,"executionResult":"SampleAsyncCustomAction \"loop\" 0"}""",
            Assert.Single(tester.Progress)
        );
        // Only the key tells actions apart: 5 is still running, and 6 was never started.
        Assert.Equal(("True", "False"), (tester.Ask(4, "", key: 5), tester.Ask(4, "", key: 6)));
        // The parameter "2" asks for two rounds. Round 0 was reported before the reply, so one
        // more report comes before the final one.
        Assert.Contains("loop", tester.ReadLine());
        Assert.Equal("""{"isFinish":true,"key":5,"executionResult":"coroutine is finishied succesfully"}""", tester.ReadLine());
        Assert.Equal("False", tester.Ask(4, "", key: 5));

        // "many" is no number, but the start is still confirmed with code 0. The failure follows
        // as a progress report that also ends the action.
        Assert.StartsWith("{\"executionResultCode\":0", tester.Ask(3, "SampleAsyncCustomAction", "many", key: 7));
        Assert.StartsWith(
            "{\"isFinish\":true,\"key\":7,\"executionResult\":\"Exception occurred in onMessage - ",
            Assert.Single(tester.Progress.Skip(1))
        );
        Assert.Equal("False", tester.Ask(4, "", key: 7));
    }

    [Fact]
    public void The_game_adds_operations_of_its_own()
    {
        // An empty name is refused, while a name that is already taken gets the new receiver.
        Assert.False(QuilletSDK.RegisterReceiver("", Say));
        Assert.True(QuilletSDK.RegisterReceiver("SampleMethod", Say));
        // The reply names the class and method of the receiver. Quotes in the message are escaped,
        // and the null under "k" becomes an empty string.
        Assert.Equal(
            """{"className": "RuneClash.Tests.TestBridge.BridgeTests", "methodName": "Say", "result": {"result": false, "message": "a \"b\"", "dict": {"k": ""}, "list": ["v"]}}""",
            tester.Ask(1, "SampleMethod", "a \"b\"")
        );
        // Removal needs the receiver that is registered under the name. Once Say is removed, the
        // sample's own receiver answers again.
        Assert.False(QuilletSDK.UnregisterReceiver("SampleMethod", Fail));
        Assert.True(QuilletSDK.UnregisterReceiver("SampleMethod", Say));
        Assert.Contains("CustomHandleMessage", tester.Ask(1, "SampleMethod"));

        QuilletSDK.RegisterReceiver("fail", Fail);
        Assert.StartsWith("Exception occurred in onMessage - out of order\n", tester.Ask(1, "fail"));

        static QuilletResult Fail(string? param) => throw new InvalidOperationException("out of order");
    }

    [Fact]
    public void Only_the_same_user_may_open_the_socket_and_only_if_the_game_was_started_with_it()
    {
        // Windows has no such file modes, and the call throws there.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(path));
        // The agent of this test still holds the path, so a second one gets null and a complaint
        // that names the path.
        Assert.Null(HomeAgent.Listen(path, out string complaint));
        Assert.Contains(path, complaint);

        // Without an agent, a restarted game must refuse both Init and new receivers.
        HomePlatform.Agent = null;
        home.Restart();
        Assert.False(QuilletSDK.Init());
        Assert.False(QuilletSDK.RegisterReceiver("x", Say));
    }

    private static QuilletResult Say(string? param) => QuilletResultBuilder.Builder(false, param).Put("k", null).Add("v").Build();

    /// <summary>
    /// Differs from UILabel only in its type, which is enough to test the search by exact class.
    /// </summary>
    private sealed class TypedLink : UILabel;

    /// <summary>
    /// Carries the session's value in two shapes, alone in a string and inside a longer text in a
    /// tuple.
    /// </summary>
    private sealed class Purse : Component
    {
        public string token = "4711";
        public (string, string) papers = ("name=x", "sid=4711");
    }
}
