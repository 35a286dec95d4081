using System.Collections;

namespace RuneClash.App;

// Size and quality of the picture, and how many of them a second.
public sealed partial class MainSystem
{
    /// <summary>Reasons for which the number of frames stays up while nobody touches anything.</summary>
    [Flags]
    public enum enumFrameDropFlag
    {
        Enabled = 0,
        MapPreview = 1,
        CardPreview = 2,
        FullscreenVideo = 4,
    }

    /// <summary>Seconds without a touch before the frames become fewer, and between two steps down.</summary>
    private const float IdleTime = 2;
    private const float IdleStep = 0.1f;
    private const int LeastIdleFrameRate = 20;

    public static readonly Vec2 StandardResolution = new(1600, 900);

    /// <summary>The widths in which the 3D picture can be drawn.</summary>
    private static readonly int[] maxScreenWidth = [1920, 1600, 1280, 1024, 854, 640];

    private static enumFrameDropFlag frameDropFlag;

    private Routine? dropFrameRateRoutine;

    /// <summary>The long and the short side at the start.</summary>
    public static int defaultScreenWidth { get; private set; }

    public static int defaultScreenHeight { get; private set; }

    /// <summary>In which the 3D picture is drawn.</summary>
    public static int selectedMaxScreenWidth { get; private set; }

    /// <summary>Of the screen, against the design.</summary>
    public static Vec2 SCREEN_RESOLUTION_SCALE { get; private set; } = Vec2.One;

    public static bool EnableFrameDrop => SceneBase_?.EnableFrameDrop ?? true;

    public static void InitDeviceScreen()
    {
        defaultScreenWidth = int.Max(Display.Width, Display.Height);
        defaultScreenHeight = int.Min(Display.Width, Display.Height);
        selectedMaxScreenWidth = SelectMaxScreenWidth();
        SCREEN_RESOLUTION_SCALE = new Vec2(defaultScreenWidth, defaultScreenHeight) / StandardResolution;
        UISafeArea.SetOriginScreenSize(Display.Width, Display.Height);
        Display.CutOut = NativePlugin.instance.GetDisplaySafeInset();
    }

    /// <summary>A window that grows must not show a small picture enlarged.</summary>
    private static void FollowWindow()
    {
        GameCameraSetting.Init(uiCamera?.cachedCamera);
        InitDeviceScreen();
        if (Display.SceneHeight > 0)
            ResetScreenResolution();
    }

    /// <summary>The next smaller one than the screen.</summary>
    public static int SelectMaxScreenWidth()
    {
        int found = Array.FindIndex(maxScreenWidth, static width => width < defaultScreenWidth);
        return found < 0 ? maxScreenWidth[^1] : maxScreenWidth[found];
    }

    /// <summary>The interface always has the size of the window.</summary>
    public static void ResetScreenResolution() =>
        Display.SceneHeight = (int)(selectedMaxScreenWidth * ((float)defaultScreenHeight / defaultScreenWidth));

    public static void SetQuality(enumQuality quality)
    {
        Display.Quality = (Quality)quality;
        ResetScreenResolution();
        UserData.Option_Quality = (int)quality;
        ShaderManager.Instance.SetQuality(quality);
    }

    public static void SetFrameRate(enumQuality quality)
    {
        Display.FrameRate = quality switch
        {
            enumQuality.Low => 30,
            enumQuality.Middle => 45,
            enumQuality.High => 60,
            _ => Display.FrameRate,
        };
        UserData.Option_FrameRate = (int)quality;
    }

    /// <param name="frameReset">Back to the player's own number at once.</param>
    public static void AddFrameDropFlag(enumFrameDropFlag flag, bool frameReset)
    {
        frameDropFlag |= flag;
        if (frameReset)
            RevertFrameRate();
    }

    /// <summary>The next touch lets the frames become fewer again.</summary>
    public static void RemoveFrameDropFlag(enumFrameDropFlag flag) => frameDropFlag &= ~flag;

    public static void RevertFrameRate()
    {
        Instance?.EndRoutine(Instance.dropFrameRateRoutine);
        Instance?.dropFrameRateRoutine = null;
        SetFrameRate((enumQuality)UserData.Option_FrameRate);
    }

    /// <summary>Each touch begins anew: all frames for two seconds, then gently down to 70 %.</summary>
    public static void StartDropFrameRate()
    {
        RevertFrameRate();
        int start = Display.FrameRate;
        int least = int.Max((int)(start * 0.7f), LeastIdleFrameRate);
        if (frameDropFlag == enumFrameDropFlag.Enabled && least < start && Instance is { } hub)
            hub.dropFrameRateRoutine = hub.RunRoutine(DropFrameRate(start, least));
    }

    /// <summary>Only in builds for developers.</summary>
    public static void ShowFps(bool visible)
    {
        if (NativePlugin.instance.CheckBuildTarget("dev"))
            Instance?.fpsCounter.Show(visible);
    }

    /// <summary>Of the interface, in its units.</summary>
    public static Vec2 GetUIStrechSize()
    {
        Vec2 pixels = new(Display.Width, Display.Height);
        return Instance?.Obj.Get<Trellis.UiRoot>() is { } root ? pixels * root.pixelSizeFactor : pixels;
    }

    private static IEnumerator DropFrameRate(int start, int least)
    {
        yield return Wait.Seconds(IdleTime);
        for (int rate = start - 1; rate >= least; rate--)
        {
            yield return Wait.Seconds(IdleStep);
            Display.FrameRate = rate;
        }
    }
}
