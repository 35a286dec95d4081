using System.Globalization;

namespace K.Logic;

/// <summary>
/// The services that a program provides to the logic. Call <see cref="Initialize"/> once at the start, before any table is read.
/// </summary>
public class LogicMain
{
    private static readonly IDebugLog Silent = new SilentLog();
    private static readonly LogicMain instance = new();

    private ResourceLoader? resourceLoader;
    private JsonConverter? jsonConverter;
    private SignalAnimaitonTrackManager? signalTrackManager;
    private IDebugLog? debugLogger;
    private LogicProfiler? profiler;

    public static LogicMain Instance => instance;

    public static ResourceLoader ResourceLoader => Instance.resourceLoader!;

    public static JsonConverter Json => Instance.jsonConverter!;

    public static SignalAnimaitonTrackManager SignalTrackMgr => Instance.signalTrackManager!;

    /// <summary>Never null. Ignores all messages until <see cref="Initialize"/> has set a log.</summary>
    public static IDebugLog DebugLog_ => Instance.debugLogger ?? Silent;

    public static LogicProfiler? Profiler => Instance.profiler;

    public void Initialize(
        ResourceLoader resourceLoader,
        JsonConverter jsonConverter,
        IDebugLog debugLogger,
        LogicProfiler profiler,
        SignalAnimaitonTrackManager trackMgr,
        string applicationDataPath
    )
    {
        Utils.IO.Application_DataPath = applicationDataPath;
        this.resourceLoader = resourceLoader;
        this.jsonConverter = jsonConverter;
        signalTrackManager = trackMgr;
        resourceLoader.Initialize();
        this.debugLogger = debugLogger;
        this.profiler = profiler;
    }

    /// <summary>
    /// Logs the result of a calculation with floats. If its last digit differs from other machines, this machine rounds differently.
    /// </summary>
    public void TestFloatPrecision()
    {
        if (debugLogger == null)
            return;
        Vector2 v = new(-20.007187f, 33.550003f);
        debugLogger.LogFormatImportant("[I] Float precision test : {0}", Vector2.Dot(v, v).ToString("R", CultureInfo.InvariantCulture));
        debugLogger.LogFormatImportant("[I] Logic Version : {0}", Version.GetVersion());
    }
}
