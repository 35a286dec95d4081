using Gantry;
using Trellis;

namespace RuneClash.Ui;

/// <summary>Shows an effect in front of or behind a widget of its window.</summary>
public partial class UIFxComponent : Component
{
    /// <summary>The template of the effect.</summary>
    public SceneObject? EffectPrefab;

    /// <summary>What the effect follows; none = the widget.</summary>
    public Transform? TargetTransform;

    public UIWidget? TargetWidget;
    public bool m_TrackingAlpha = true, m_TrackingRotation, m_TrackingPosition = true, m_TrackingScale, m_TrackingFXScale;
    public bool m_OnEnablePlay = true;

    /// <summary>Before the widget, else behind it.</summary>
    public bool m_Front;

    public Vec3 m_Offset;
    public float m_Scale = 1;

    /// <summary>Seconds of game time.</summary>
    public float m_Delay;

    [TrellisEventHandler]
    public virtual void OnPlay() { }

    [TrellisEventHandler]
    public virtual void OnStop() { }

    /// <summary>Stops it and lets go of it.</summary>
    public void ForceDispose() { }

    /// <summary>The panel that clips the effect, from its next play on.</summary>
    public void SetFxClipParent(Panel? panel) { }
}
