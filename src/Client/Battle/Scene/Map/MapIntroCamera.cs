using System.Collections;

namespace RuneClash.Battle;

/// <summary>
/// A camera in the map that draws nothing. It stands where the opening animation moves the battle camera to. Effects that should appear
/// close to the viewer are attached to it.
/// </summary>
public sealed class MapIntroCamera : Component
{
    public Transform? pivot;

    /// <summary>
    /// If true, <see cref="IntroReady"/> moves the camera to the position for the shape of the window. If false, a clip has to do it.
    /// </summary>
    public bool autoCameraPosByCameraAspectOnAwake = true;

    private Routine? offsetRoutine;

    public Transform? PivotObj => pivot.OrNone();

    public enumTeam team { get; private set; }

    public void SetTeam(enumTeam team) => this.team = team;

    public void IntroReady()
    {
        GameCameraPostEffect.Instance?.SetPostEffectWithIntroCamera(Obj);
        if (PivotObj is not { } pivot || SceneGame.Instance is not { isSkipInGameIntro: false, mainCamera: { } })
            return;
        Obj.Below<CameraRenderSettingUpdater>(true)?.SetMapIntroCameraComponent(this);
        if (Transform.Parent is { } parent)
            pivot.LocalScale = parent.LocalScale;
        if (autoCameraPosByCameraAspectOnAwake)
            StartCameraPosOffsetByCameraAspect(0);
    }

    public void StartCameraPosOffsetByCameraAspect(float duration)
    {
        EndRoutine(offsetRoutine);
        offsetRoutine = RunRoutine(GoToOffset(duration));
    }

    private IEnumerator GoToOffset(float duration)
    {
        while (!GameCameraSetting.CameraSettingCompleted)
            yield return null;
        if (PivotObj is not { } pivot)
            yield break;
        Vec3 start = pivot.LocalPosition;
        for (float elapsed = 0; ; elapsed += Clock.Delta)
        {
            float share = duration > 0 ? float.Clamp(elapsed / duration, 0, 1) : 1;
            pivot.LocalPosition = Vec3.Lerp(start, GameCameraSetting.cameraPosOffset, share);
            if (share >= 1)
                yield break;
            yield return null;
        }
    }
}
