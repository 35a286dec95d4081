using System.Collections;
using K.Logic.BT;

namespace RuneClash.Battle;

/// <summary>
/// Changes the saturation and the bloom of the battle's picture. The picture is grey while the battle waits for the server. The script of a
/// tutorial can change the bloom.
/// </summary>
public sealed class GameCameraPostEffect : Component
{
    private const float BloomStep = 0.1f;

    private static GameCameraPostEffect? instance;

    public ColorCorrection? colorCorrection;
    public Bloom? bloom;

    private float originSaturation = 1;
    private bool originEnabled = true;
    private Routine? bloomRoutine;

    public static GameCameraPostEffect? Instance => instance.OrNone();

    public void SetColorCorrection(float saturation)
    {
        if (!colorCorrection.IsAlive())
            return;
        colorCorrection.Enabled = true;
        colorCorrection.Saturation = saturation;
    }

    public void RevertColorCorrection()
    {
        if (!colorCorrection.IsAlive())
            return;
        colorCorrection.Enabled = originEnabled;
        colorCorrection.Saturation = originSaturation;
    }

    /// <summary>Sets the values that <see cref="RevertColorCorrection"/> restores.</summary>
    public void UpdateOriginValue(ColorCorrection? correction)
    {
        if (!correction.IsAlive())
            return;
        originSaturation = correction.Saturation;
        originEnabled = correction.Enabled;
    }

    public void SetPostEffectWithIntroCamera(SceneObject introCamera)
    {
        if (!colorCorrection.IsAlive() || introCamera.Below<ColorCorrection>(true) is not { } introCorrection)
            return;
        colorCorrection.Saturation = introCorrection.Saturation;
        colorCorrection.Enabled = introCorrection.Enabled;
        UpdateOriginValue(introCorrection);
    }

    public void ApplyBloomWithBTData(BT_ExportPostEffectData data)
    {
        if (!bloom.IsAlive())
        {
            Debug.LogWarning("[E] GameCameraPostEffect bloom is null");
            return;
        }
        EndRoutine(bloomRoutine);
        bloomRoutine = RunRoutine(BlendBloom(bloom, data));
    }

    protected override void HookCreated()
    {
        instance = this;
        UpdateOriginValue(colorCorrection);
    }

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    private static IEnumerator BlendBloom(Bloom bloom, BT_ExportPostEffectData data)
    {
        Vec3 from = new(bloom.Threshold, bloom.Intensity, bloom.BlurSize);
        Vec3 to = new(data.param1, data.param2, data.param3);
        bloom.BlurIterations = data.intParam1;
        // The new values are reached after ten steps. The routine then keeps them until the next call of `ApplyBloomWithBTData` ends it.
        for (float share = BloomStep; ; share += BloomStep)
        {
            Vec3 now = Vec3.Lerp(from, to, float.Clamp(share, 0, 1));
            bloom.Threshold = now.X;
            bloom.Intensity = now.Y;
            bloom.BlurSize = now.Z;
            yield return Wait.FrameEnd;
        }
    }
}
