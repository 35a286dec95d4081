namespace RuneClash.Ui;

/// <summary>
/// An effect of <see cref="UIFxManager"/>, drawn in front of a widget or behind it. Its <see cref="UIFxPlacing"/> says whether it follows
/// changes of position, rotation, scale and alpha.
/// </summary>
internal sealed class GUIFxComponent
{
    /// <summary>Maximum change of alpha in a sixtieth of a second.</summary>
    private const float FadeStep = 0.04f;

    private readonly UIFxPlacing placing;
    private readonly Transform target;
    private readonly CustomDrawCallWidget place;
    private readonly FxRenderers renderers;
    private float alpha;

    public GUIFxComponent(FX fx, in UIFxPlacing placing)
    {
        Fx = fx;
        this.placing = placing;
        target = placing.Target.OrNone() ?? placing.Widget.Transform;
        renderers = new(fx.Obj, placing.ClipPanel is not null);
        place = CustomDrawCallWidget.Beside(placing.Widget, placing.IsFront, renderers.SetRenderQ);
        alpha = placing.Widget.shownAlpha;
        if (alpha != 1)
            renderers.Fade(alpha);
        renderers.Clip(placing.ClipPanel);
    }

    public FX Fx { get; }

    /// <returns>false if the effect, its target or its widget no longer exists.</returns>
    public bool Update()
    {
        if (!Fx.IsAlive() || !target.IsAlive() || !placing.Widget.IsAlive())
            return false;
        if (!(placing.Position || placing.Rotation || placing.Scale || placing.FxScale))
            return true;
        if (placing.Alpha)
            Fade();
        renderers.Clip(placing.ClipPanel);
        Transform own = Fx.Transform;
        if (placing.Position && own.Position != target.Position + placing.Offset)
            own.Position = target.Position + placing.Offset;
        if (placing.Rotation && own.Rotation != target.Rotation)
            own.Rotation = target.Rotation;
        if (placing.Scale && own.LocalScale != target.LocalScale)
            own.LocalScale = target.LocalScale;
        if (placing.FxScale)
            Fx.CheckToScale();
        return true;
    }

    public void Dispose()
    {
        if (Fx.IsAlive())
            Engine.Destroy(Fx.Obj);
        if (place.IsAlive())
            Engine.Destroy(place.Obj);
    }

    private void Fade()
    {
        float wanted = placing.Widget.shownAlpha;
        float step = FadeStep * Clock.Pictures;
        if (wanted == alpha)
            return;
        alpha = MathF.Abs(wanted - alpha) <= step ? wanted : alpha + MathF.CopySign(step, wanted - alpha);
        renderers.Fade(alpha);
    }
}
