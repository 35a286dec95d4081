using System.Collections;

namespace RuneClash.App;

// Resolution, quality and frame rate.
public sealed partial class MainSystem
{
    /// <summary>
    /// Reasons to keep the full frame rate while the player touches nothing. <c>Enabled</c> means that there is no reason, so the frame
    /// rate may fall.
    /// </summary>
    [Flags]
    public enum enumFrameDropFlag
    {
        Enabled = 0,
        MapPreview = 1,
        CardPreview = 2,
        FullscreenVideo = 4,
    }

    /// <summary>Seconds without a touch before the frame rate starts to fall.</summary>
    private const float IdleTime = 2;

    /// <summary>Seconds between two steps of the falling frame rate.</summary>
    private const float IdleStep = 0.1f;
    private const int LeastIdleFrameRate = 20;

    public static readonly Vec2 StandardResolution = new(1600, 900);

    /// <summary>Possible values of <see cref="selectedMaxScreenWidth"/>.</summary>
    private static readonly int[] maxScreenWidth = [1920, 1600, 1280, 1024, 854, 640];

    private static enumFrameDropFlag frameDropFlag;

    private Routine? dropFrameRateRoutine;

    /// <summary>The longer side of the window in pixels.</summary>
    public static int defaultScreenWidth { get; private set; }

    /// <summary>The shorter side of the window in pixels.</summary>
    public static int defaultScreenHeight { get; private set; }

    /// <summary>
    /// Width in pixels that the client requests for the 3D picture. In high quality the renderer may choose another one, for smoother edges
    /// or a higher frame rate.
    /// </summary>
    public static int selectedMaxScreenWidth { get; private set; }

    /// <summary>Size of the window relative to <see cref="StandardResolution"/>.</summary>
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

    /// <summary>Adapts the 3D picture to a new size of the window. Otherwise a larger window would enlarge a small picture.</summary>
    private static void FollowWindow()
    {
        GameCameraSetting.Init(uiCamera?.cachedCamera);
        InitDeviceScreen();
        if (Display.SceneHeight > 0)
            ResetScreenResolution();
    }

    /// <summary>The largest of the possible widths that is below that of the window, or the smallest one if there is none.</summary>
    public static int SelectMaxScreenWidth()
    {
        int found = Array.FindIndex(maxScreenWidth, static width => width < defaultScreenWidth);
        return found < 0 ? maxScreenWidth[^1] : maxScreenWidth[found];
    }

    /// <summary>Sets the height of the 3D picture. The interface always has the size of the window.</summary>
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

    /// <param name="frameReset">Restores the frame rate of the settings at once.</param>
    public static void AddFrameDropFlag(enumFrameDropFlag flag, bool frameReset)
    {
        frameDropFlag |= flag;
        if (frameReset)
            RevertFrameRate();
    }

    /// <summary>Removes a reason to keep the full frame rate. The frame rate can fall again after the next touch.</summary>
    public static void RemoveFrameDropFlag(enumFrameDropFlag flag) => frameDropFlag &= ~flag;

    public static void RevertFrameRate()
    {
        Instance?.EndRoutine(Instance.dropFrameRateRoutine);
        Instance?.dropFrameRateRoutine = null;
        SetFrameRate((enumQuality)UserData.Option_FrameRate);
    }

    /// <summary>
    /// Called outside of battles while the player touches something or turns the wheel. Restores the full frame rate. If he then does
    /// neither for <see cref="IdleTime"/>, the frame rate falls step by step to 70 %, unless there is a reason to keep it
    /// (<see cref="enumFrameDropFlag"/>).
    /// </summary>
    public static void StartDropFrameRate()
    {
        RevertFrameRate();
        int start = Display.FrameRate;
        int least = int.Max((int)(start * 0.7f), LeastIdleFrameRate);
        if (frameDropFlag == enumFrameDropFlag.Enabled && least < start && Instance is { } hub)
            hub.dropFrameRateRoutine = hub.RunRoutine(DropFrameRate(start, least));
    }

    /// <summary>Shows or hides the frame rate. Works only if the build target is `dev`.</summary>
    public static void ShowFps(bool visible)
    {
        if (NativePlugin.instance.CheckBuildTarget("dev"))
            Instance?.fpsCounter.Show(visible);
    }

    /// <summary>Size of the window in units of the interface.</summary>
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
