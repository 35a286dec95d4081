namespace RuneClash.Ui;

/// <summary>Draws an effect a fixed number of places from a widget that has a draw call of its own.</summary>
public class UIFxRenderQueue : Component
{
    public UIWidget? targetSprite;
    public int relativeQueue;

    /// <summary>Whose effect it is; none = what stands below this object.</summary>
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
