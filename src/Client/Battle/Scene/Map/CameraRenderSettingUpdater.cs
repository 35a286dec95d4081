using System.Collections;

namespace RuneClash.Battle;

/// <summary>
/// Switches bloom on or off when it is created. The rest has no effect at present: no layout sets <see cref="customFog"/>, and no clip
/// calls the methods that change fog and camera.
/// </summary>
public sealed class CameraRenderSettingUpdater : Component
{
    public KRenderSetting.FogCustom customFog = new();
    public MapIntroCamera? mapIntroCamera;

    public void SetGraphicQuality(bool enableBloom, SceneCamera? camera)
    {
        if (camera.OrNone()?.Obj.Get<Bloom>() is { } bloom)
            bloom.Enabled = enableBloom;
    }

    public void ApplyFog()
    {
        if (customFog.IsUse)
            KRenderSetting.Instance?.ApplyFog(customFog);
    }

    public void SetMapIntroCameraComponent(MapIntroCamera introCamera) => mapIntroCamera = introCamera;

    [LegacyAnimationEventFuntions("start and end of the fog, such as 50,100")]
    public void SetEnableDistance(string args) => KRenderSetting.Instance?.SetEnableDistance(args);

    [LegacyAnimationEventFuntions("back to the usual distances of the fog")]
    public void SetDisableDistance() => KRenderSetting.Instance?.SetDisableDistance();

    [LegacyAnimationEventFuntions("colour of the fog, such as 255,0,0")]
    public void SetEnableColor(string args) => KRenderSetting.Instance?.SetEnableColor(args);

    [LegacyAnimationEventFuntions("back to the usual colour of the fog")]
    public void SetDisableColor() => KRenderSetting.Instance?.SetDisableColor();

    [LegacyAnimationEventFuntions("seconds in which the camera goes to its place for nearly square windows")]
    public void StartCameraPosOffsetByCameraAspect(float duration) => mapIntroCamera.OrNone()?.StartCameraPosOffsetByCameraAspect(duration);

    protected override void HookCreated() => RunRoutine(SetUp());

    private IEnumerator SetUp()
    {
        while (!MainSystem.wasCreated)
            yield return null;
        // without a graphics card, bloom takes too much time
        SetGraphicQuality(UserData.Option_Quality == (int)enumQuality.High && !Display.IsDrawnByProcessor, Obj.Get<SceneCamera>());
        ApplyFog();
    }
}
