/*
 * Checks how answers of the platform find their way back to the callbacks of the kits, and what
 * ends up in the log and in crash reports. A call of a kit stores its callback under a number.
 * `LastNumber` gives the number of the latest call, and `Receive` passes in a handwritten JSON
 * answer that carries it. So a test has to make the call first, then read the number, then answer.
 */
using System.IO;
using Gantry;
using RuneClash.Sdk;
using VelmoraS;
using VelmoraS.Internal;
using Log = Gantry.Log;

namespace RuneClash.Tests;

/// <summary>
/// Calls from the kits to the publisher's platform, and its answers. A kit is the game's access to one service of the platform.
/// </summary>
public sealed class BridgeTests : ScreenTest, IDisposable
{
    /// <summary>
    /// Field initializers run before the base constructor, so this exists before `ScreenTest`
    /// starts the game.
    /// </summary>
    private readonly HomeRun home = new();

    /// <summary>
    /// The class names `IDisposable` again so that a call through the interface ends up here and
    /// `home` ends before the engine is reset. The inner `Dispose()` is the one of `ScreenTest`,
    /// because an explicit implementation can't be called by its plain name.
    /// </summary>
    void IDisposable.Dispose()
    {
        home.Dispose();
        Dispose();
    }

    [Fact]
    public void An_answer_comes_in_a_later_frame_and_may_come_again()
    {
        List<Result> answers = [];
        Session.GetInstance()!.SignIn(answers.Add);
        Assert.Empty(answers);
        Steps(2);
        Assert.True(Assert.Single(answers).IsSuccess());

        // The callback is kept after its first answer, so a second one with the same number
        // reaches it too. Here the number is sent as a string, which must work as well.
        int number = LastNumber;
        Receive(
            $$$"""{"handlerNum":"{{{number}}}","result":{"domain":"VELMORAS_DOMAIN","code":-101104,"detailCode":7,"message":"moved"}}"""
        );
        // The code is shown as 32 bits: 4,294,967,296 - 101,104 is 0xFFFE7510.
        Assert.Equal("[Result] Domain(VELMORAS_DOMAIN), Code(0xFFFE7510), DetailCode(7), Message(moved)", answers[1].ToString());
        Assert.Empty(Complaints);
    }

    /// <summary>The caller is told that the request failed, and the next answer still reaches him.</summary>
    [Theory]
    [InlineData("""{"handlerNum":NUMBER}""", Result.UNKNOWN)]
    [InlineData("""{"handlerNum":NUMBER,"result":"good"}""", Result.JSON_PARSING_FAIL)]
    [InlineData("""{"handlerNum":NUMBER,"result":{"code":1e99}}""", Result.JSON_PARSING_FAIL)]
    [InlineData("""{"handlerNum":NUMBER,"result":{"code":0},"channelConnectOptionList":[3]}""", Result.JSON_PARSING_FAIL)]
    [InlineData("""{"handlerNum":NUMBER,"result":{"code":0},"channelConnectOptionList":{}}""", Result.JSON_PARSING_FAIL)]
    public void An_answer_of_another_shape_counts_as_a_failure_for_the_caller(string answer, int code)
    {
        List<Result> answers = [];
        Session.GetInstance()!.ConnectToChannel(Twitter.CHANNEL_CODE, (result, _) => answers.Add(result));
        int number = LastNumber;
        // Callbacks must outlive a reset of the engine, since both answers come after it.
        Engine.Reset();

        // Without a result the code is `UNKNOWN`. A result of the wrong kind, or a code such as
        // 1e99 that no int can hold, is a parsing failure. So is a broken list of options, even if
        // the code beside it is 0.
        Receive(answer.Replace("NUMBER", $"{number}"));
        Receive($$$"""{"handlerNum":{{{number}}},"result":{"code":0}}""");

        Assert.Equal([code, 0], answers.Select(static result => result.Code));
    }

    [Theory]
    [InlineData("")]
    [InlineData("[1]")]
    [InlineData("{\"handlerNum\":99999}")]
    [InlineData("{\"handlerNum\":\"x\"}")]
    [InlineData("{")]
    public void An_answer_that_nobody_waits_for_is_only_logged(string answer)
    {
        // The answers fail at different points: no text, no object, a number without a callback, a
        // number that can't be read, and JSON that breaks off. None may throw, and each leaves
        // exactly one complaint.
        Receive(answer);
        Assert.Single(Complaints);
    }

    [Fact]
    public void The_log_contains_no_secrets()
    {
        Configuration.SetUseLog(true);
        string? seen = null;
        Session.GetInstance()!.IssueOTP((_, otp, _) => seen = otp);
        // The secret is there twice, once as a plain value and once in JSON that is itself a
        // string, so the inner text has to be masked too.
        Receive(
            $$$"""{"handlerNum":{{{LastNumber}}},"result":{"code":0},"otp":"4711","purchase":"{\"signature\":\"4711\",\"productId\":\"p\"}"}"""
        );

        Assert.Equal("4711", seen);
        // Shows that the answer was logged at all. Otherwise the last check would also pass with
        // an empty log.
        Assert.Contains(
            Log.Recent,
            static entry =>
                entry.Message.StartsWith("[SessionCallback] IssueOTPCallback: ", StringComparison.Ordinal)
                && entry.Message.Contains("productId")
        );
        Assert.DoesNotContain(Log.Recent, static entry => entry.Message.Contains("4711"));
    }

    [Fact]
    public void The_player_stays_the_same_until_his_session_is_reset()
    {
        string id = Session.GetInstance()!.GetPlayerID()!;
        string key = Util.GetVLDeviceKey()!;
        Configuration.SetLanguage(Language.Vietnamese);
        home.Restart();
        Assert.Equal(
            (id, key, Language.Vietnamese),
            (Session.GetInstance()!.GetPlayerID(), Util.GetVLDeviceKey(), Configuration.GetLanguage())
        );

        // The player's id belongs to the session, but the key of the device doesn't and must
        // survive the reset.
        Session.GetInstance()!.ResetSession();
        Assert.NotEqual(id, Session.GetInstance()!.GetPlayerID());
        Assert.Equal(key, Util.GetVLDeviceKey());
    }

    /// <summary>A wrong call in a kit must not stop the game, but it has to be logged.</summary>
    [Fact]
    public void A_call_that_the_platform_does_not_know_returns_null_and_is_logged()
    {
        IOutsideObject session = ClassLoader.Outside.Open("com.velmora.gantry.VLGSessionGantry")!;
        // An unknown name, a missing argument and an argument that doesn't fit are logged once
        // each, which makes three.
        Assert.Null(session.Call("vlg_session_flyAway"));
        Assert.Null(session.Call("vlg_session_signIn"));
        Assert.Null(session.Call("vlg_session_signIn", "7"));
        Assert.Equal(3, Complaints.Length);
        // An unknown class gives null already when it is opened. This comes after the count, so
        // the test doesn't say whether it is logged.
        Assert.Null(ClassLoader.Outside.Open("com.velmora.gantry.VLGMoonGantry"));
    }

    /// <summary>An error that repeats is reported only once.</summary>
    [Fact]
    public void An_exception_in_every_frame_causes_one_report_with_the_events_before_it()
    {
        VLCrash.Init("test");
        VLCrash.LeaveBreadcrumb("the door opened, token=4711");
        for (int i = 0; i < 3; i++)
            Engine.New("faulty").Add<Faulty>();
        // Another exception gets a report of its own, although one was written just before. That
        // makes two files, and in the order of their names the one about the lamp comes first.
        VLCrash.LogHandledException(new InvalidOperationException("no door"));

        string[] reports = [.. Directory.GetFiles(Path.Combine(Folders.Data, "crashes")).Order().Select(File.ReadAllText)];
        Assert.Equal(2, reports.Length);
        Assert.All(reports, static report => Assert.Contains("the door opened, token=***", report));
        Assert.All(reports, static report => Assert.Contains($"game test {K.Utils.SysInfo.Version},", report));
        Assert.All(reports, static report => Assert.Contains("* processorCount=", report));
        Assert.Contains("lamp", reports[0]);
        Assert.Contains("no door", reports[1]);
    }

    [Fact]
    public void A_trace_begins_with_the_innermost_exception()
    {
        // The exception has to be thrown, because one that is only created has no stack trace.
        static void Fail() => throw new InvalidOperationException("outer", new FormatException("inner"));
        Exception thrown = Assert.Throws<InvalidOperationException>(Fail);
        string trace = VLCrash.TraceOf(thrown);
        Assert.StartsWith("System.FormatException : inner", trace);
        Assert.Contains("System.InvalidOperationException : outer", trace);
    }

    /// <summary>
    /// After a call the counter already stands at the next free number.
    /// </summary>
    private static int LastNumber => CallbackManager.GetetHandlerNum() - 1;

    private static void Receive(string answer) => CallbackManager.VelmoraGameObject!.Receive("Callback", answer);

    private sealed class Faulty : Component
    {
        /// <summary>
        /// The test runs no frames, so the report must be written while the component is added, and
        /// `Add` must not pass the exception on.
        /// </summary>
        protected override void HookCreated() => throw new InvalidOperationException("the lamp broke");
    }
}
