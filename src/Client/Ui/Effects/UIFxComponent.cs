namespace RuneClash.Ui;

/// <summary>
/// Shows an effect in front of a widget or behind it. To show another effect, call <see cref="ForceDispose"/>, set
/// <see cref="EffectPrefab"/>, and call <see cref="OnPlay"/>.
/// </summary>
public class UIFxComponent : Component
{
    /// <summary>The template of the effect, with an <see cref="FX"/> on its root.</summary>
    public SceneObject? EffectPrefab;

    /// <summary>The object that the effect follows. null = the widget.</summary>
    public Transform? TargetTransform;

    public UIWidget? TargetWidget;

    // What the effect takes over from the widget; see `UIFxPlacing`.
    public bool m_TrackingAlpha = true;
    public bool m_TrackingRotation;
    public bool m_TrackingPosition = true;
    public bool m_TrackingScale;
    public bool m_TrackingFXScale;

    /// <summary>Whether to play the effect when this component is enabled.</summary>
    public bool m_OnEnablePlay = true;

    /// <summary>Draws the effect in front of the widget instead of behind it.</summary>
    public bool m_Front;

    public Vec3 m_Offset;
    public float m_Scale = 1;

    /// <summary>Seconds of game time before the effect starts.</summary>
    public float m_Delay;

    /// <summary>
    /// The size of the widget at which the effect has its original size. Used only with <see cref="FxScaleType.ScaleByWidgetRatio"/>.
    /// </summary>
    public Vec2 standardWidgetSize;

    public FxScaleType scaleType = FxScaleType.ScaleByRatio;

    private Panel? clipPanel;
    private FX? fx;
    private bool waits;
    private float remainingDelay;

    [TrellisEventHandler]
    public virtual void OnPlay()
    {
        if (!EffectPrefab.IsAlive() || !TargetWidget.IsAlive())
            return;
        if (!fx.IsAlive())
            fx = Make(EffectPrefab, TargetWidget);
        if (fx == null)
            return;
        fx.standardWidgetSize = standardWidgetSize;
        fx.TargetWidget = TargetWidget;
        remainingDelay = m_Delay;
        waits = m_Delay > 0;
        if (waits)
            return;
        fx.ResetPrevScale();
        Start(fx, TargetWidget);
    }

    /// <summary>Stops the effect and keeps it for the next time.</summary>
    [TrellisEventHandler]
    public virtual void OnStop()
    {
        if (fx.IsAlive())
            fx.Stop();
        waits = false;
    }

    /// <summary>Stops the effect and destroys it.</summary>
    public void ForceDispose()
    {
        OnStop();
        if (fx is not null && UIFxManager.wasCreated)
            UIFxManager.Instance.RemoveFx(fx);
        fx = null;
    }

    /// <summary>Sets the panel that clips the effect. Only effects that are created later use it.</summary>
    public void SetFxClipParent(Panel? panel) => clipPanel = panel;

    public FX? GetFX() => fx.OrNone();

    protected override void HookEnabled()
    {
        if (m_OnEnablePlay)
            OnPlay();
    }

    protected override void HookDisabled() => OnStop();

    protected override void HookDestroyed() => ForceDispose();

    protected override void HookFrame()
    {
        if (!fx.IsAlive() || !TargetWidget.IsAlive())
            return;
        if (waits)
        {
            remainingDelay -= Clock.Delta;
            if (remainingDelay <= 0)
            {
                waits = false;
                Start(fx, TargetWidget);
            }
        }
        if (fx.Obj.Layer != TargetWidget.Obj.Layer)
            fx.Obj.SetLayerDeep(TargetWidget.Obj.Layer);
    }

    private FX? Make(SceneObject template, UIWidget widget)
    {
        FX? made = UIFxManager.Instance.AddFx(
            template,
            new(
                widget,
                TargetTransform,
                m_Front,
                m_Offset,
                clipPanel,
                m_TrackingPosition,
                m_TrackingRotation,
                m_TrackingScale,
                m_TrackingFXScale,
                m_TrackingAlpha
            )
        );
        if (made == null)
            return null;
        made.uiFx_Scale = m_Scale;
        made.scaleType = made is { scaleType: FxScaleType.None, ScaleByRatio: true } ? FxScaleType.ScaleByRatio : scaleType;
        made.Stop();
        return made;
    }

    private static void Start(FX fx, UIWidget widget)
    {
        fx.Obj.SetLayerDeep(widget.Obj.Layer);
        fx.Play(null);
    }
}
