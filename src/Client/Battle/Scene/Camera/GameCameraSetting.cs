using System.Collections;

namespace RuneClash.Battle;

public enum ECAMERAMODE
{
    DEFAULT = 0,

    /// <summary>For windows whose width is at most `MostPadAspect` times their height, as on a tablet.</summary>
    PADMODE = 1,
}

/// <summary>Moves the battle camera to the position that the configuration has for the window's shape.</summary>
public sealed class GameCameraSetting : Component
{
    private const float LeastPadAspect = 1.3f;
    private const float MostPadAspect = 1.62f;

    public SceneCamera? mainCamera;

    /// <summary>The camera's original vertical field of view in degrees. 0 until the camera is ready.</summary>
    private float fieldOfView;

    public static ECAMERAMODE CameraMode { get; private set; }

    /// <summary>
    /// Difference between the camera positions of <see cref="ECAMERAMODE.PADMODE"/> and the default mode. Zero in the default mode.
    /// </summary>
    public static Vec3 cameraPosOffset { get; private set; }

    /// <summary>True once a battle camera has its position. The fog and <see cref="MapIntroCamera"/> wait for this.</summary>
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
            fieldOfView = mainCamera.FieldOfView;
        Follow();
        CameraSettingCompleted = true;
    }

    /// <summary>Also runs whenever the player changes the shape of the window.</summary>
    private void Follow()
    {
        if (fieldOfView == 0 || !mainCamera.IsAlive())
            return;
        Init(mainCamera);
        GameConfigAsset.InGameCameraSetting? setting = MainSystem.ConfigAsset?.CameraSetting;
        if (setting?.defaultSetting is { } usual)
        {
            GameConfigAsset.InGameCameraSettingDetail? chosen = CameraMode == ECAMERAMODE.PADMODE ? setting.padSetting : usual;
            if (chosen != null)
            {
                cameraPosOffset = chosen.pos - usual.pos;
                mainCamera.Transform.LocalPosition = chosen.pos;
            }
        }
        // In windows narrower than `LeastPadAspect`, widen the view, so that they show the whole length of the board.
        float tangentOfHalf = MathF.Tan(fieldOfView * MathF.PI / 360) * MathF.Max(1, LeastPadAspect / mainCamera.Aspect);
        mainCamera.FieldOfView = MathF.Atan(tangentOfHalf) * 360 / MathF.PI;
    }
}
