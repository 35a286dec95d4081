using System.Threading.Tasks;
using Quillet.Helpers;
using VelmoraS.Internal;

namespace RuneClash.Sdk;

/// <summary>
/// Replaces the publisher's platform and the services of a mobile device. A desktop game without a publisher has neither.
/// </summary>
public sealed class HomePlatform : IOutside
{
    private static readonly KeptFile<PlatformState> File = new("platform.json");

    private readonly Dictionary<string, IOutsideObject> classes;
    private PlatformState? state;
    private string? receiver;
    private Task writing = Task.CompletedTask;
    private volatile bool usesLog;

    /// <summary>Whether the state could not be saved the last time, for example because the disk was full.</summary>
    private volatile bool isUnsaved;

    /// <summary>
    /// Classes of the platform that show pages, such as the terms of service. The last one only tells which services exist. <see
    /// cref="HomePages"/> replaces all of them.
    /// </summary>
    private static readonly string[] PageClasses =
    [
        "com.velmora.gantry.VLGUIViewGantry",
        "com.velmora.gantry.VLGTermsOfServiceGantry",
        "com.velmora.gantry.VLGNoticeGantry",
        "com.velmora.gantry.VLGPromotionGantry",
        "com.velmora.gantry.VLGCustomerSupportGantry",
        "com.velmora.gantry.VLGCouponGantry",
        "com.velmora.gantry.VLGReviewGantry",
        "com.velmora.gantry.VLGGameGuideGantry",
        "com.velmora.gantry.VLGChannelConnectGantry",
        "com.velmora.gantry.VLGCommonWebViewGantry",
        "com.velmora.gantry.VLGForumGantry",
        "com.velmora.uiview.Exit",
        "com.velmora.forum.view.ForumWebView",
        "com.velmora.gantry.VLGGantryPlayer",
    ];

    /// <summary>Classes of services that this computer does not have.</summary>
    private static readonly string[] AbsentClasses =
    [
        "com.velmora.gantry.VLGGoogleGantry",
        "com.velmora.gantry.VLGTwitterGantry",
        "com.velmora.gantry.VLGFacebookGantry",
        "com.velmora.gantry.log.VLGLogGantry",
        "com.velmora.gantry.VLGNotificationGantry",
        "com.velmora.gantry.VLGCipherGantry",
    ];

    public HomePlatform()
    {
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Finish();
        Account = new(this);
        HomeAbsent absent = new(this);
        HomeObject Of(object service) => new(service, absent);
        classes = new(StringComparer.Ordinal)
        {
            ["com.velmora.gantry.VLGConfigurationGantry"] = Of(new HomeConfiguration(this)),
            ["com.velmora.gantry.VLGSessionGantry"] = Of(new HomeSession(this)),
            ["com.velmora.gantry.VLGUtilGantry"] = Of(new HomeUtil(this)),
            ["com.velmora.gantry.VLGProfileGantry"] = Of(new HomeProfile(this)),
            ["com.velmora.gantry.VLGLogGantry"] = Of(GameLog = new HomeLog(this)),
            ["com.velmora.gantry.VLGPushGantry"] = Of(Push = new HomePush(this)),
            ["com.velmora.gantry.VLGAppEventsGantry"] = Of(new HomeAppEvents(this)),
            ["com.velmora.gantry.VLGEmailAuthGantry"] = Of(new HomeEmail(this)),
            ["com.velmora.gantry.VLGIAPGantry"] = Of(new HomeStore(this)),
            ["com.velmora.gantry.VLGTCPSessionGantry"] = new HomeAbsent(this, VelmoraS.Result.NOT_SUPPORTED),
            [NativePlugin.ClassName] = new HomeObject(new HomePlugin(this)),
            [VLCrash.VLCRASH_JAVA_CLASS] = new HomeObject(new HomeCrashes()),
            [VLCrash.VLCRASH_CONFIG_JAVA_CLASS] = new HomeObject(new HomeCrashSettings()),
            [VLCrash.VLCRASH_THROWABLE_JAVA_CLASS] = new HomeObject(new HomeThrowables()),
        };
        foreach (string name in AbsentClasses)
            classes.Add(name, absent);
        HomeObject pages = new(new HomePages(this), absent, HomePages.Answer);
        foreach (string name in PageClasses)
            classes.Add(name, pages);
    }

    /// <summary>The link with which the game was opened. Null if there is none.</summary>
    public static string? Link { get; set; }

    /// <summary>Connects test programs with the game. Null if the game was started without `--agent`.</summary>
    internal static HomeAgent? Agent { get; set; }

    /// <summary>
    /// True if neither the file with the player id nor its older copy can be opened, or if the id of a new player could not be saved. The
    /// player then has a new account until the next start.
    /// </summary>
    internal static bool IsAccountClosed => File.IsClosed || File.IsMissing;

    internal HomeAccount Account { get; }

    internal HomePush Push { get; }

    internal HomeLog GameLog { get; }

    /// <summary>Can be read on any thread.</summary>
    internal bool UsesLog
    {
        get => usesLog;
        set => usesLog = value;
    }

    internal PlatformState State
    {
        get
        {
            if (state == null)
            {
                state = File.Read();
                // save the id of a new player, so that he has the same one at the next start
                Keep();
            }
            return state;
        }
    }

    public IOutsideObject? Open(string className) =>
        className == QuilletInternal.AgentClass && Agent is { } agent ? new HomeObject(agent) : classes.GetValueOrDefault(className);

    /// <summary>Saves the state soon, without blocking the frame.</summary>
    internal void Keep()
    {
        PlatformState copy = State.Copy();
        writing = writing.ContinueWith(_ => isUnsaved = !File.Save(copy), TaskScheduler.Default);
    }

    /// <summary>Saves the state before it returns. Used for data that must not be lost in a crash, such as purchases.</summary>
    internal bool Save()
    {
        PlatformState now = State;
        writing.Wait();
        isUnsaved = !File.Save(now);
        return !isUnsaved;
    }

    /// <summary>Saves the state if the last attempt has failed. The player may have made room on a full disk since.</summary>
    internal void SaveAgain()
    {
        if (isUnsaved && !File.IsClosed)
            Save();
    }

    /// <summary>
    /// Waits until everything is saved. Saves the state again if that has failed before, or if the file was deleted while the game was
    /// running. Otherwise the player would have a new account at the next start.
    /// </summary>
    internal void Finish()
    {
        writing.Wait();
        if ((isUnsaved || state != null && File.IsMissing) && !File.IsClosed)
            Save();
        GameLog.Finish();
    }

    /// <summary>Sets the name of the object to which <see cref="Answer"/> sends.</summary>
    internal void SendTo(string name) => receiver = name;

    internal void Succeed(int handler, params ReadOnlySpan<(string Key, object? Value)> more) =>
        End(handler, new VelmoraS.Result(VelmoraS.Result.VELMORAS_DOMAIN, 0, ""), more);

    internal void Fail(int handler, int code, string why, params ReadOnlySpan<(string Key, object? Value)> more) =>
        End(handler, VelmoraS.Result.Fail(code, why), more);

    /// <summary>Sends an answer in a later frame. Does nothing if <paramref name="handler"/> is 0, which stands for no callback.</summary>
    internal void Answer(int handler, params ReadOnlySpan<(string Key, object? Value)> values)
    {
        if (handler == 0 || receiver == null)
            return;
        Dictionary<string, object?> answer = new() { ["handlerNum"] = handler };
        foreach ((string key, object? value) in values)
            answer.Add(key, value);
        Send(receiver, nameof(VLGameObject.Callback), Utils.ToJson(answer));
    }

    internal static void Send(string receiver, string operation, string text) =>
        Engine.Post(() =>
        {
            IReceiver? found = receiver switch
            {
                VLGameObject.ObjectName => CallbackManager.VelmoraGameObject,
                nameof(NativePluginCallback) => NativePluginCallback.Instance,
                _ => null,
            };
            found?.Receive(operation, text);
        });

    private void End(int handler, VelmoraS.Result result, ReadOnlySpan<(string Key, object? Value)> more) =>
        Answer(handler, [("result", result.ToDictionary()), .. more]);
}
