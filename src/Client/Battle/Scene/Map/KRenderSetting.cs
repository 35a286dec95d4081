/*
 * Keeps fog and shadow values that move a little in each frame towards targets from the
 * configuration. SetUp waits for the game and the camera settings, then finds the main camera and
 * calls SetFog, which sets the starting colour and the offset for pads. From then on HookLate
 * computes the targets from the configured distances, that offset and how far the camera has moved
 * out. Values in fogCustom, set by the other methods, take precedence over the configured ones
 * while they are enabled.
 */
using System.Collections;
using System.Globalization;

namespace RuneClash.Battle;

/// <summary>
/// Calculates fog and a shadow distance from the configuration and the distance of the camera. The renderer uses neither, but
/// <see cref="GameCameraZoom"/> works only in scenes with this component.
/// </summary>
public sealed class KRenderSetting : Component
{
    /// <summary>Share of the difference to the new values that is applied in each frame.</summary>
    private const float FollowShare = 0.1f;

    private static KRenderSetting? instance;

    /// <summary>
    /// What pad mode adds to the default fog distances. It is replaced in each SetFog() that finds
    /// a fog configuration.
    /// </summary>
    private GameConfigAsset.FogDistance padOffset = new();
    private Transform? mainCameraTM;

    public static KRenderSetting? Instance => instance.OrNone();

    public FogCustom fogCustom { get; } = new();

    public bool FogOn { get; private set; }

    public Color FogColor { get; private set; }

    public float FogStart { get; private set; }

    public float FogEnd { get; private set; }

    public float ShadowDistance { get; private set; }

    private static GameConfigAsset? Config => MainSystem.ConfigAsset;

    private static bool IsPad => GameCameraSetting.CameraMode == ECAMERAMODE.PADMODE;

    /// <summary>Takes the settings of the fog from the configuration.</summary>
    public void SetFog()
    {
        if (Config?.Fog is not { } fog)
            return;
        FogOn = fog.fog;
        FogColor = fog.fogColor;
        // Reset before the check for pad mode, so that an offset from an earlier call doesn't
        // remain in another mode.
        padOffset = new();
        if (!IsPad || fog.padDistances is not { } pad || fog.defaultDistance is not { } usual)
            return;
        // Stored as a difference because HookLate starts from the default distance. With a default
        // start of 40 and a pad start of 55, the offset is 15, and the sum is 55 again.
        padOffset.fogStartDistance = pad.fogStartDistance - usual.fogStartDistance;
        padOffset.fogEndDistance = pad.fogEndDistance - usual.fogEndDistance;
    }

    /// <summary>Replaces all values of the custom fog.</summary>
    public void SetFog(FogCustom fog)
    {
        fogCustom.enableDistance = fog.enableDistance;
        fogCustom.distance = fog.distance;
        fogCustom.enableColor = fog.enableColor;
        fogCustom.color = fog.color;
    }

    /// <summary>Changes only those values of the custom fog that <paramref name="fog"/> enables.</summary>
    public void ApplyFog(FogCustom fog)
    {
        // Parts that aren't enabled keep their present state, so this method can't switch anything
        // off.
        if (fog.enableDistance)
            fogCustom.SetEnableDistance(fog.distance.fogStartDistance, fog.distance.fogEndDistance);
        if (fog.enableColor)
            fogCustom.SetEnableColor(fog.color);
    }

    /// <param name="args">"start,end". A part that is not a number counts as 0.</param>
    public void SetEnableDistance(string args)
    {
        // Needs at least two parts; further ones are ignored. "30" changes nothing, "30,80,5"
        // gives 30 and 80.
        if (args.Split(',') is not [var start, var end, ..])
            return;
        // The result can be discarded because a failed TryParse sets the number to 0. The
        // invariant culture makes the decimal point work in every system language.
        _ = float.TryParse(start, NumberStyles.Float, CultureInfo.InvariantCulture, out float from);
        _ = float.TryParse(end, NumberStyles.Float, CultureInfo.InvariantCulture, out float to);
        fogCustom.SetEnableDistance(from, to);
    }

    /// <summary>
    /// Only the flag changes. The fog then moves back to the configured distances gradually, in
    /// HookLate.
    /// </summary>
    public void SetDisableDistance() => fogCustom.enableDistance = false;

    /// <param name="args">"red,green,blue" or "red,green,blue,alpha", each up to 255.</param>
    public void SetEnableColor(string args)
    {
        string[] parts = args.Split(',');
        if (parts.Length < 3)
            return;
        // Numbers outside 0 to 255 fail to parse and become 0; they aren't limited to 255.
        // "255,300,10" gives red 255, green 0, blue 10 and full alpha.
        byte Part(int index) =>
            byte.TryParse(parts[index], NumberStyles.Integer, CultureInfo.InvariantCulture, out byte value) ? value : (byte)0;
        fogCustom.SetEnableColor(Color.From255(Part(0), Part(1), Part(2), parts.Length > 3 ? Part(3) : 255));
    }

    public void SetDisableColor() => fogCustom.enableColor = false;

    /// <summary>
    /// The component created last becomes the instance, even if an older one still exists.
    /// </summary>
    protected override void HookCreated() => instance = this;

    protected override void HookEnabled() => RunRoutine(SetUp());

    protected override void HookLate()
    {
        // Without a fog configuration, or with fogUpdateDisable set, the shadow distance stands
        // still too.
        if (Config is not { Fog: { fogUpdateDisable: false } fog } config)
            return;
        GameConfigAsset.InGameCameraSettingDetail? detail = IsPad ? config.CameraSetting.padSetting : config.CameraSetting.defaultSetting;
        // Compares distances from the world origin. With the camera at 35 and a configured
        // position at 30, this is 5, so a fog start of 40 becomes 45. Until SetUp has found the
        // camera, its distance counts as 0.
        float farther = (mainCameraTM.OrNone()?.Position.Length() ?? 0) - (detail?.pos.Length() ?? 0);
        if (FogOn)
        {
            float start = (fog.defaultDistance?.fogStartDistance ?? 0) + farther + padOffset.fogStartDistance;
            float end = (fog.defaultDistance?.fogEndDistance ?? 0) + farther + padOffset.fogEndDistance;
            // Custom distances are final: neither the camera distance nor the pad offset is added.
            if (fogCustom.enableDistance)
            {
                start = fogCustom.distance.fogStartDistance;
                end = fogCustom.distance.fogEndDistance;
            }
            // On the way from 0 to 50, the first frames give 5, 9.5 and 13.55.
            FogStart = float.Lerp(FogStart, start, FollowShare);
            FogEnd = float.Lerp(FogEnd, end, FollowShare);
            FogColor = Color.Mix(FogColor, fogCustom.enableColor ? fogCustom.color : fog.fogColor, FollowShare);
        }
        // Outside the test of FogOn, so the shadow distance follows the camera without fog as
        // well.
        ShadowDistance = float.Lerp(ShadowDistance, farther + (detail?.shadowDistance ?? 0), FollowShare);
    }

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    private IEnumerator SetUp()
    {
        // SetFog reads the configuration and the camera mode, so it has to wait until both flags
        // are set.
        while (!MainSystem.wasCreated || !GameCameraSetting.CameraSettingCompleted)
            yield return null;
        mainCameraTM = SceneCamera.MainOfScene?.Transform;
        SetFog();
    }

    [Authored]
    public sealed class FogCustom
    {
        public bool enableDistance;
        public GameConfigAsset.FogDistance distance = new();
        public bool enableColor;
        public Color color;

        public bool IsUse => enableDistance || enableColor;

        public void SetEnableDistance(float start, float end)
        {
            enableDistance = true;
            distance = new() { fogStartDistance = start, fogEndDistance = end };
        }

        public void SetEnableColor(Color color)
        {
            enableColor = true;
            this.color = color;
        }
    }
}
