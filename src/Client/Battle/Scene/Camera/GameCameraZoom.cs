using System.Collections;

namespace RuneClash.Battle;

/// <summary>Moves the battle camera between its normal position and a nearer one.</summary>
public sealed class GameCameraZoom : Component
{
    /// <summary>Seconds of game time in which <see cref="Leave"/> zooms out completely.</summary>
    private const float SecondsBack = 0.5f;

    public float zoomValue;

    /// <summary>Local position of <see cref="zoomRoot"/> when fully zoomed in.</summary>
    public Vec3 zoomMax;
    public Transform? zoomRoot;

    private KRenderSetting? renderSetting;
    private bool isLeaving;

    /// <summary>0 = fully zoomed out, 1 = fully zoomed in.</summary>
    public float ZOOM_VALUE
    {
        get => zoomValue;
        set => zoomValue = value;
    }

    /// <summary>
    /// Zooms out gradually while the camera moves at the end of the battle. Otherwise that movement would end too close to the board.
    /// </summary>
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
        // The camera zooms only in scenes with a KRenderSetting. Nothing else of that object is used here.
        if (renderSetting.IsAlive() && zoomRoot.IsAlive())
            zoomRoot.LocalPosition = zoomMax * float.Clamp(zoomValue, 0, 1);
    }
}
