namespace RuneClash.Ui;

/// <summary>
/// Draws an effect in front of a widget or behind it, by giving it the widget's render queue plus <see cref="relativeQueue"/>.
/// </summary>
public class UIFxRenderQueue : Component
{
    public UIWidget? targetSprite;
    public int relativeQueue;

    /// <summary>The component with the effect. null = the effect is on this object or below it.</summary>
    public UIFxComponent? fxComponent;

    private Action<Material>? listener;
    private SceneObject? known;
    private FxRenderers? renderers;

    protected override void HookEnabled()
    {
        if (targetSprite.IsAlive())
            targetSprite.onRender += listener ??= Apply;
    }

    protected override void HookDisabled()
    {
        if (targetSprite.IsAlive())
            targetSprite.onRender -= listener;
    }

    private void Apply(Material material)
    {
        SceneObject root = fxComponent.OrNone()?.GetFX()?.Obj ?? Obj;
        if (known != root)
            (known, renderers) = (root, new(root, false));
        if (targetSprite!.drawCall is { } call)
            renderers!.SetRenderQ(call.renderQueue + relativeQueue);
    }
}
