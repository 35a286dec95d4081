using System.Collections;

namespace RuneClash.Battle;

/// <summary>Slides the battle camera between its place and a nearer one.</summary>
public sealed class GameCameraZoom : Component
{
    /// <summary>From wholly in.</summary>
    private const float SecondsBack = 0.5f;

    public float zoomValue;

    /// <summary>The zoom root's local place when wholly zoomed in.</summary>
    public Vec3 zoomMax;
    public Transform? zoomRoot;

    private KRenderSetting? renderSetting;
    private bool isLeaving;

    /// <summary>0 = out, 1 = in.</summary>
    public float ZOOM_VALUE
    {
        get => zoomValue;
        set => zoomValue = value;
    }

    /// <summary>Back to its place, from which the way to the fallen tower begins: from near by it would end beyond the table.</summary>
    public void Leave() => isLeaving = true;

    protected override IEnumerator? HookFirstRun()
    {
        renderSetting = Engine.Find<KRenderSetting>();
        return null;
    }

    protected override void HookLate()
    {
        if (isLeaving)
            zoomValue = MathF.Max(0, zoomValue - (Clock.Delta / SecondsBack));
        isLeaving &= zoomValue > 0;
        if (renderSetting.IsAlive() && zoomRoot.IsAlive())
            zoomRoot.LocalPosition = zoomMax * float.Clamp(zoomValue, 0, 1);
    }
}
