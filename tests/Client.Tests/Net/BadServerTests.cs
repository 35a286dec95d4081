/*
 * Runs the game's HTTP client against a scripted server and checks that no request hangs, is lost
 * to its caller or holds back the next one. The constructor loads the main system and lets
 * `server` take over. A test then queues functions in `server.Answers`, where a null result stands
 * for a lost reply, sends through `Client`, and calls `Until` to step frames until a condition
 * holds. Failures show up as message boxes, which the test answers with OK to repeat the request
 * or with Cancel to give up. `server.Heard` keeps the requests that arrived.
 */
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using K.HTTP;
using K.Logic;
using Trellis;

namespace RuneClash.Tests;

/// <summary>The server answers wrongly or not at all. No request may wait for ever, and the player decides whether to try again.</summary>
public sealed class BadServerTests : ScreenTest
{
    private readonly ToldServer server = new();

    public BadServerTests()
    {
        // With an empty `Begin`, what the game would start through this hook doesn't run, and the
        // test sends its own requests.
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        Steps(3);
        server.Take();
    }

    private static K.HTTP.Client Client => MainSystem.HttpClient!;

    [Fact]
    public void A_request_whose_reply_was_lost_is_repeated_with_the_same_key()
    {
        // The first reply is lost, the second one reports an error (FAIL_CONTENT_LOCK), and the third one reports success.
        server.Answers.Enqueue(static () => null);
        server.Answers.Enqueue(static () => ToldServer.Seal("""{"_error":1241}"""));
        server.Answers.Enqueue(static () => ToldServer.Seal("""{"_error":0}"""));
        // Counts the calls of the callback. The final count of 1 shows that neither the lost reply
        // nor the reported error reached the caller as an answer.
        int answered = 0;
        Client.send<RefreshResponse>(new RefreshRequest(), _ => ++answered > 0);
        // The first round answers the message about the lost reply, the second the one about error
        // 1241. Each OK sends the request again and so uses up the next queued answer.
        for (int i = 0; i < 2; i++)
        {
            Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickOk();
        }
        Until(() => answered > 0);

        // The server has kept the text of each request, so the keys stand in the order in which
        // the requests arrived.
        float[] keys =
        [
            .. server
                .Heard.Select(static text => JsonFields.FromJson<Heading>(text))
                .OfType<Heading>()
                .Select(static heading => heading._ckey),
        ];
        Assert.Equal(3, keys.Length);
        // the key stays the same until the server has answered, so that it can recognise a repeated request
        Assert.Equal(keys[0], keys[1]);
        // Error 1241 was an answer too, so the third request counts as a new one, although the
        // caller hasn't been told anything yet.
        Assert.NotEqual(keys[1], keys[2]);
        Assert.Equal(1, answered);
    }

    /// <summary>
    /// The player takes five minutes to read the message about the lost reply. The repeated reply then contains an old time.
    /// </summary>
    [Fact]
    public void The_reply_to_a_repeated_request_does_not_turn_back_the_clock()
    {
        const long Now = 1_900_000_000;
        const long Later = Now + 300;
        MainSystem.Load_LogicMain();
        KServerTime.SetServerTime(Now);
        server.Answers.Enqueue(static () => null);
        // This time was right when the request was first sent, but it is 300 seconds behind the
        // clock when the reply arrives.
        server.Answers.Enqueue(static () => ToldServer.Seal($$"""{"_error":0,"_now":{{Now}}}"""));
        bool isAnswered = false;
        Client.send<RefreshResponse>(new RefreshRequest(), _ => isAnswered = true);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        // The clock moves on while the message is open, and one frame passes with the new time
        // before the player answers.
        KServerTime.SetServerTime(Later);
        Steps(1);
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickOk();
        Until(() => isAnswered);
        // The clock may run on while the test waits, hence the 60 seconds of room. Had the old
        // time been taken over, the result would lie near `Now`, about 300 seconds below the lower
        // limit.
        Assert.InRange(KServerTime.GetTime(), Later, Later + 60);
    }

    /// <summary>
    /// The player may own the goods already, and would pay twice if he bought them again. A new sign-in shows what he has.
    /// </summary>
    [Fact]
    public void Giving_up_a_purchase_whose_reply_was_lost_restarts_the_game()
    {
        server.Answers.Enqueue(static () => null);
        List<string> told = [];
        // No callback for success is given, and failures would be added to `told`. It must stay
        // empty, because the restart takes the place of a report to the caller.
        Client.send<ShopPackageBuyResponse>(new ShopPackageBuyRequest(2100301, 0, 0, false), null, told.Add);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickCancel();
        Until(static () => MainSystem.CurScene == SceneEnum.Logo);
        Assert.Empty(told);
    }

    /// <summary>A slow server gets more time than a dead connection.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_who_waits_is_told_when_the_connection_is_dead(bool isCut)
    {
        // `first` fills the queue of this listener, so it accepts no other connection
        using TcpListener deaf = new(IPAddress.Loopback, 0);
        deaf.Start(0);
        using TcpClient first = new("127.0.0.1", ((IPEndPoint)deaf.LocalEndpoint).Port);
        // Holds back the server's answers. Without `isCut` the request therefore arrives at a
        // server that stays silent, and with it the request can't even connect.
        server.MayAnswer.Reset();
        if (isCut)
            MainSystem.Manifest_.web_svr.url = $"http://{deaf.LocalEndpoint}/api/";
        bool isAnswered = false;
        Client.send<RefreshResponse>(new RefreshRequest(), _ => isAnswered = true);
        // Runs frames for 11 seconds of the engine's clock. By then a dead connection must have
        // been reported, but a slow server must not.
        for (double end = Gantry.Clock.Awake + 11; Gantry.Clock.Awake < end; Thread.Sleep(2))
            Steps(1);
        Assert.Equal(isCut, MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        // Lets the held answer go. In the slow case the original request must still be answered,
        // which shows that it wasn't dropped during the wait.
        server.MayAnswer.Set();
        if (!isCut)
            Until(() => isAnswered);
    }

    /// <summary>Another player may sign in after the restart.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_restart_removes_an_open_message_and_its_request(bool isNotice)
    {
        if (isNotice)
            MainSystem.Load_LogicMain();
        // Both ways to get an open message: a maintenance notice with a single button, or a lost
        // reply with the choice to repeat.
        server.Answers.Enqueue(
            isNotice ? static () => ToldServer.Seal("""{"_error":0,"maintenanceInfo":{"sn":7,"id":1}}""") : static () => null
        );
        List<string> told = [];
        // The second request waits for the first. If the restart left it in the queue, it would be
        // sent later, and the server would have heard two.
        Client.sendWithRequests<RefreshResponse>(
            [new RefreshRequest(), new RefreshRequest()],
            _ =>
            {
                told.Add("answer");
                return true;
            },
            () => told.Add("end"),
            told.Add
        );
        Until(
            isNotice
                ? static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>()
                : static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>()
        );
        MainSystem.Restart();
        Until(static () => MainSystem.CurScene == SceneEnum.Logo);
        // Gives a leftover request or callback 30 frames to show itself. Without them the checks
        // below could pass too early.
        Steps(30);
        Assert.Empty(told);
        Assert.Single(server.Heard);
    }

    [Fact]
    public void A_request_of_the_last_scene_does_not_delay_the_title_after_a_restart()
    {
        using ManualResetEventSlim isOver = new();
        // Keeps the request unanswered while the title loads. The limit of 5 seconds keeps the
        // answer from blocking for ever if the test fails before `isOver.Set()`.
        server.Answers.Enqueue(() =>
        {
            isOver.Wait(5000);
            return null;
        });
        // The restart comes first and the request second, so the request still belongs to the
        // scene that is about to go.
        MainSystem.Restart();
        Client.send<RefreshResponse>(new RefreshRequest());
        // Both conditions are needed: if the request hadn't arrived yet, the indicator could be
        // off only because nothing was under way.
        Until(() => !server.Heard.IsEmpty && MainSystem.SceneBase_ is SceneLogo);
        Steps(3);
        Assert.False(MainSystem.Instance!.loadingIndicator!.Active);
        isOver.Set();
    }

    [Fact]
    public void A_message_about_a_failure_can_be_answered_above_the_loading_screen()
    {
        // the loading screen takes its picture from the tables
        MainSystem.Load_LogicMain();
        MainSystem.loadingScene!.ShowVersusBgFade(true, null);
        Steps(30);
        server.Answers.Enqueue(static () => null);
        server.Answers.Enqueue(static () => ToldServer.Seal("""{"_error":0}"""));
        bool isAnswered = false;
        Client.send<RefreshResponse>(new RefreshRequest(), _ => isAnswered = true);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Steps(30);
        // Taps the button itself instead of calling `OnClickOk`, because a direct call would work
        // even if the loading screen covered the message.
        Finger.Tap(
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.Obj.All<UIButton>().First(static button => button.Obj.Name == "ok").Obj
        );
        Until(() => isAnswered);
    }

    /// <summary>The caller can be a window that waits for the reply.</summary>
    [Fact]
    public void The_caller_is_told_of_a_reply_that_causes_an_exception()
    {
        bool isTold = false;
        Client.send<Torn>(new RefreshRequest(), _ => isTold = true);
        Until(() => isTold);
        // Telling the caller isn't enough. The request must also leave the queue, or it would hold
        // back those after it.
        Until(static () => !Client.HasRequestInQueue(enumCmd.refresh));
    }

    [Fact]
    public void A_reply_whose_window_could_not_open_does_not_hold_back_the_next_request()
    {
        Client.send<BillingVerifyPUResponse>(
            new BillingVerifyPURequest(""),
            static reply =>
            {
                // Says that the reply is not complete yet and then fails, so no window is left
                // that could complete it later. The queue has to let go of the request by itself.
                reply.SetComplete(false);
                throw new InvalidDataException("torn");
            }
        );
        Until(static () => !Client.HasRequestInQueue(enumCmd.BillingVerifyPU));
    }

    [Theory]
    [InlineData("another key")]
    [InlineData("noise")]
    [InlineData("no JSON")]
    [InlineData("too long to send")]
    public void After_giving_up_a_request_the_next_ones_are_sent(string fault)
    {
        Request request = new RefreshRequest();
        // This fault lies in the request, which never reaches the server. The other three lie in
        // the reply: bytes that aren't sealed, sealed text that isn't JSON, and valid JSON sealed
        // with the reversed key.
        if (fault == "too long to send")
            request = new NickChangeRequest { nick = new string('x', 40_000) };
        else
            server.Answers.Enqueue(() =>
                fault switch
                {
                    "noise" => [1, 2, 3],
                    "no JSON" => ToldServer.Seal("<html>"),
                    _ => ToldServer.Seal("""{"_error":0}""", [.. ToldServer.Key.Reverse()]),
                }
            );
        server.Answers.Enqueue(static () => ToldServer.Seal("""{"_error":0}"""));
        List<string> told = [];
        Client.send<RefreshResponse>(request, _ => throw new InvalidDataException("it must not be answered"), told.Add);
        Client.send<RefreshResponse>(
            new RefreshRequest(),
            _ =>
            {
                told.Add("next");
                // The exception comes after the reply was handled, to show that a failing callback
                // doesn't stop the request behind it.
                throw new InvalidOperationException("a screen that fails");
            }
        );
        Client.send<RefreshResponse>(
            new RefreshRequest(),
            _ =>
            {
                told.Add("last");
                return true;
            }
        );

        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        // While the message is open, the two later requests wait. The server has heard only the
        // first one, or none if that was too long to send.
        Assert.Equal(fault == "too long to send" ? 0 : 1, server.Heard.Count);
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickCancel();
        Until(() => told.Count == 3);
        // The order shows that the given-up request reports its failure first, and that the others
        // are then answered in the order of sending.
        Assert.Equal(["data_null", "next", "last"], told);
        Assert.False(Client.HasRequestInQueue(enumCmd.refresh));
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        server.Dispose();
    }

    /// <summary>
    /// Checks the condition before each frame, so one that holds already costs no frame. After 3000
    /// rounds of at least 5 ms, some 15 seconds, the test fails and shows the game's complaints.
    /// </summary>
    private static void Until(Func<bool> isSo)
    {
        for (int i = 0; !isSo(); i++)
        {
            Assert.True(i < 3000, string.Join('\n', Complaints));
            Steps(1);
            Thread.Sleep(5);
        }
    }

    /// <summary>
    /// Takes just the key out of a request's JSON. The field must be named as it is in the text.
    /// </summary>
    private sealed class Heading
    {
        public float _ckey = 0;
    }

    /// <summary>
    /// A reply that fails while it is being read, before the callback could get a usable result.
    /// </summary>
    private sealed class Torn : Response
    {
        public override void process(string serverResponse) => throw new InvalidDataException("torn");
    }
}
