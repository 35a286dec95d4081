namespace RuneClash.Ui;

/// <summary>Draws an existing effect in front of a widget or behind it.</summary>
public class FxComponentBase : Component
{
    public SceneObject? m_Fx;
    public UIWidget? m_TargetWidget;
    public bool IsFront;

    private CustomDrawCallWidget? place;
    private FxRenderers? renderers;

    /// <summary>Puts the effect at its place in the drawing order. Call it again after the widget got another parent or depth.</summary>
    public void Initialize()
    {
        if (!m_TargetWidget.IsAlive() || !m_Fx.IsAlive())
            return;
        renderers ??= new(m_Fx, false);
        if (place.IsAlive())
            place.MoveTo(m_TargetWidget, IsFront);
        else
            place = CustomDrawCallWidget.Beside(m_TargetWidget, IsFront, queue => renderers.SetRenderQ(queue + (IsFront ? 1 : -1)));
    }

    protected override void HookEnabled() => Initialize();

    protected override void HookDestroyed()
    {
        if (place.IsAlive())
            Engine.Destroy(place.Obj);
    }
}
