using System.Collections;

namespace RuneClash.Battle;

public enum ECAMERAMODE
{
    DEFAULT = 0,

    /// <summary>The window is nearly square, as tablets are, or narrower.</summary>
    PADMODE = 1,
}

/// <summary>Puts the battle camera where the configuration wants it for the window's shape.</summary>
public sealed class GameCameraSetting : Component
{
    private const float LeastPadAspect = 1.3f;
    private const float MostPadAspect = 1.62f;

    public SceneCamera? mainCamera;

    /// <summary>The camera's own upright angle; 0 until it is ready.</summary>
    private float opening;

    public static ECAMERAMODE CameraMode { get; private set; }

    /// <summary>From the usual place to that for tablets; zero in the usual mode.</summary>
    public static Vec3 cameraPosOffset { get; private set; }

    /// <summary>The first battle camera has found its place. Fog and the map's own camera wait for it.</summary>
    public static bool CameraSettingCompleted { get; private set; }

    public static void Init(SceneCamera? camera) => CameraMode = IsPadMode(camera) ? ECAMERAMODE.PADMODE : ECAMERAMODE.DEFAULT;

    public static bool IsPadMode(SceneCamera? camera) => camera.IsAlive() && camera.Aspect <= MostPadAspect;

    protected override void HookEnabled() => Display.Resized += Follow;

    protected override void HookDisabled() => Display.Resized -= Follow;

    protected override IEnumerator? HookFirstRun()
    {
        while (!MainSystem.wasCreated)
            yield return null;
        if (mainCamera.IsAlive())
            opening = mainCamera.FieldOfView;
        Follow();
        CameraSettingCompleted = true;
    }

    /// <summary>The player may give the window another shape at any time.</summary>
    private void Follow()
    {
        if (opening == 0 || !mainCamera.IsAlive())
            return;
        Init(mainCamera);
        GameConfigAsset.InGameCameraSetting? setting = MainSystem.ConfigAsset?.CameraSetting;
        if (setting?.defaultSetting is { } usual && (CameraMode == ECAMERAMODE.PADMODE ? setting.padSetting : usual) is { } chosen)
        {
            cameraPosOffset = chosen.pos - usual.pos;
            mainCamera.Transform.LocalPosition = chosen.pos;
        }
        // a still narrower window shows the board from end to end all the same
        float half = MathF.Tan(opening * MathF.PI / 360) * MathF.Max(1, LeastPadAspect / mainCamera.Aspect);
        mainCamera.FieldOfView = MathF.Atan(half) * 360 / MathF.PI;
    }
}
