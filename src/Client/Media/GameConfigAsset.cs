namespace RuneClash.Media;

/// <summary>
/// Settings for the whole client, such as colours, opacities, blend times, camera shakes, fog and the position of the camera.
/// </summary>
public sealed class GameConfigAsset : DataAsset
{
    public Colors Colors_ = new();
    public Textures textures = new();
    public GradientColors PlayerIconPreset1 = new();
    public GradientColors PlayerIconPreset2 = new();
    public GradientColors PlayerIconPreset3 = new();
    public GradientColors PlayerIconPreset4 = new();
    public HRObjectFlushInfo HRObjectFlush = new();
    public AnimationConfigInfo AnimationConfig = new();
    public Tcp tcp_ = new();
    public List<StaticAnimationCurve> staticCurve_ = [];
    public FogSetting Fog = new();
    public InGameCameraSetting CameraSetting = new();

    public StaticAnimationCurve? GetStaticAnimationCurve(string name) => staticCurve_.Find(set => set?.animationCurveName == name);

    /// <summary>
    /// Copies the curves of the camera shake with this name to the <c>ref</c> parameters. Leaves them unchanged if there is none.
    /// </summary>
    public void OutStaticAnimationCurve(
        string name,
        ref KeyCurve? curveX,
        ref KeyCurve? curveY,
        ref KeyCurve? curveZ,
        ref bool useChromaticAberration,
        ref KeyCurve? curveChromaticAberration,
        ref bool useBlurredCorners,
        ref KeyCurve? curveBlurredCorners,
        ref bool useBlurDistance,
        ref KeyCurve? curveBlurDistance
    )
    {
        if (string.IsNullOrEmpty(name) || GetStaticAnimationCurve(name) is not { } set)
            return;
        (curveX, curveY, curveZ) = (set.animationCurveX, set.animationCurveY, set.animationCurveZ);
        (useChromaticAberration, curveChromaticAberration) = (set.useChromaticAberration, set.animationCurveChromaticAberration);
        (useBlurredCorners, curveBlurredCorners) = (set.useBlurredCorners, set.animationCurveBlurredCorners);
        (useBlurDistance, curveBlurDistance) = (set.useBlurDistance, set.animationCurveBlurDistance);
    }

    [Authored]
    public struct Colors
    {
        public float hiddenAlpha = 0.5f;
        public Color dragColor = Color.White;
        public Color hitColor = Color.White;
        public Color hudHitColor = Color.White;
        public KeyCurve? hudHitAniCurve;
        public float hudHitAniTimeSec = 1;
        public Color healColor = Color.White;
        public Color hpColorAlly = new(0, 0.5f, 1);
        public Color hpColorEnemy = new(1, 0, 0);
        public Color barrierColorAlly = new(0.5f, 0.5f, 1);
        public Color barrierColorEnemy = new(1, 0.5f, 1);
        public Color summonFXColorAlly = Color.Clear;
        public Color summonFXColorEnemy = Color.Clear;
        public float previewAlpha = 0.686f;

        public Colors() { }
    }

    [Authored]
    public struct Textures
    {
        public Texture? previewTexture;
    }

    [Authored]
    public struct GradientColors
    {
        public Color TopGradient = Color.White;
        public Color BottomGradient = Color.White;

        public GradientColors() { }
    }

    /// <summary>
    /// Limit for the number of Heralds' figures that the lobby keeps in memory. When it is exceeded, the lobby removes a hidden figure, and
    /// releases unused assets after <see cref="WaitTimeWhenOverCount"/> seconds. <see cref="WaitTimeWhenHREditClose"/> has no effect.
    /// </summary>
    [Authored]
    public struct HRObjectFlushInfo
    {
        public uint MaxSimultaneousLoadCount = 3;
        public float WaitTimeWhenOverCount = 5;
        public float WaitTimeWhenHREditClose = 1;

        public HRObjectFlushInfo() { }
    }

    /// <summary>
    /// Limits for the connection to a real-time server, in milliseconds: latencies that count as good, bad and very bad, and how long the
    /// connection may hang before an icon or a popup tells the player.
    /// </summary>
    [Authored]
    public struct Tcp
    {
        public int laytencyGoodMs = 200;
        public int laytencyBadMs = 500;
        public int laytencyVeryBadMs = 900;
        public int connectionFailIcon_ShowTimeMs = 2000;
        public int connectionFailPopup_ShowTimeMs = 10000;

        public Tcp() { }
    }

    [Authored]
    public sealed class AnimationBlendInfo
    {
        public string From = "";
        public string To = "";
        public float blendTime;
    }

    [Authored]
    public sealed class AnimationConfigInfo
    {
        public float DefaultBlendTime = 0.3f;
        public List<AnimationBlendInfo> BlendInfoList = [];

        /// <summary>Seconds that a figure takes to turn after the battle logic has turned its unit.</summary>
        public float RotationSlerpTimeFromLogic = 0.5f;

        /// <summary>Degrees. A figure makes smaller turns at once.</summary>
        public float RotationSlerpTolerancePerTickFromLogic = 30;

        public float GetBlendTime(string from, string to)
        {
            foreach (AnimationBlendInfo? info in BlendInfoList)
                if (info?.From == from && info.To == to)
                    return info.blendTime;
            return DefaultBlendTime;
        }
    }

    /// <summary>A named camera shake.</summary>
    [Authored]
    public sealed class StaticAnimationCurve
    {
        public string animationCurveName = "";
        public KeyCurve animationCurveX = new();
        public KeyCurve animationCurveY = new();
        public KeyCurve animationCurveZ = new();
        public bool useChromaticAberration;
        public KeyCurve animationCurveChromaticAberration = new();
        public bool useBlurredCorners;
        public KeyCurve animationCurveBlurredCorners = new();
        public bool useBlurDistance;
        public KeyCurve animationCurveBlurDistance = new();
        public int frameCount = 30;
    }

    [Authored]
    public sealed class FogDistance
    {
        public float fogStartDistance;
        public float fogEndDistance;
    }

    [Authored]
    public sealed class FogSetting
    {
        public bool fog = true;
        public bool fogUpdateDisable;
        public Color fogColor = Color.From255(147, 159, 171, 0);
        public int fogMode = 1;
        public float fogDensity = 1;
        public FogDistance? defaultDistance;
        public FogDistance? padDistances;
    }

    [Authored]
    public sealed class InGameCameraSettingDetail
    {
        public Vec3 pos;
        public float shadowDistance;
    }

    [Authored]
    public sealed class InGameCameraSetting
    {
        public InGameCameraSettingDetail? defaultSetting;
        public InGameCameraSettingDetail? padSetting;
    }
}
