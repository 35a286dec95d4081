using System.Collections;
using Gantry;

namespace RuneClash.Battle;

public enum ECAMERAMODE
{
    DEFAULT = 0,

    /// <summary>The window is nearly square, as tablets are.</summary>
    PADMODE = 1,
}

/// <summary>Puts the battle camera where the configuration wants it for the window's shape.</summary>
public sealed class GameCameraSetting : Component
{
    private const float LeastPadAspect = 1.3f, MostPadAspect = 1.62f;

    public SceneCamera? mainCamera;

    public static ECAMERAMODE CameraMode { get; private set; }

    /// <summary>From the usual place to that for tablets; zero in the usual mode.</summary>
    public static Vec3 cameraPosOffset { get; private set; }

    /// <summary>The first battle camera has found its place. Fog and the map's own camera wait for it.</summary>
    public static bool CameraSettingCompleted { get; private set; }

    public static void Init(SceneCamera? camera) => CameraMode = IsPadMode(camera) ? ECAMERAMODE.PADMODE : ECAMERAMODE.DEFAULT;

    public static bool IsPadMode(SceneCamera? camera) => camera.IsAlive() && camera.Aspect is >= LeastPadAspect and <= MostPadAspect;

    protected override IEnumerator? HookFirstRun()
    {
        while (!MainSystem.wasCreated)
            yield return null;
        GameConfigAsset.InGameCameraSetting? setting = MainSystem.ConfigAsset?.CameraSetting;
        bool isPad = CameraMode == ECAMERAMODE.PADMODE;
        if (setting?.defaultSetting is { } usual && (isPad ? setting.padSetting : usual) is { } chosen)
        {
            cameraPosOffset = chosen.pos - usual.pos;
            if (mainCamera.IsAlive())
                mainCamera.Transform.LocalPosition = chosen.pos;
        }
        CameraSettingCompleted = true;
    }
}
