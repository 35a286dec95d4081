using System.Collections;

namespace RuneClash.Battle;

/// <summary>Slides the battle camera between its place and a nearer one.</summary>
public sealed class GameCameraZoom : Component
{
    public float zoomValue;

    /// <summary>The zoom root's local place when wholly zoomed in.</summary>
    public Vec3 zoomMax;
    public Transform? zoomRoot;

    private KRenderSetting? renderSetting;

    /// <summary>0 = out, 1 = in.</summary>
    public float ZOOM_VALUE
    {
        get => zoomValue;
        set => zoomValue = value;
    }

    protected override IEnumerator? HookFirstRun()
    {
        renderSetting = Engine.Find<KRenderSetting>();
        return null;
    }

    protected override void HookLate()
    {
        if (renderSetting.IsAlive() && zoomRoot.IsAlive())
            zoomRoot.LocalPosition = zoomMax * float.Clamp(zoomValue, 0, 1);
    }
}
