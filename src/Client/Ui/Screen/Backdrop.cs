namespace RuneClash.Ui;

/// <summary>Keeps a picture just large enough to cover the window, in its own proportions.</summary>
public sealed class Backdrop : Component
{
    /// <summary>Which part of a picture that is too high stays visible: 0 = the bottom, 0.5 = the middle, 1 = the top.</summary>
    public float hold = 0.5f;

    private Vec2 covered;

    protected override void HookEnabled() => Cover();

    /// <summary>
    /// Follows the size of the window. Runs after the other components, which may have set the picture in this frame. Later pictures must
    /// have the same proportions, because the size is not calculated again for them.
    /// </summary>
    protected override void HookLate() => Cover();

    private void Cover()
    {
        if (
            Obj.Get<UITexture>() is not { mainTexture: { } picture, root: { } root } shown
            || covered == new Vec2(root.activeWidth, root.activeHeight)
        )
            return;
        covered = new(root.activeWidth, root.activeHeight);
        float scale = MathF.Max(covered.X / picture.Width, covered.Y / picture.Height);
        shown.Resize((int)MathF.Ceiling(picture.Width * scale), (int)MathF.Ceiling(picture.Height * scale));
        if (hold != 0.5f)
            Transform.LocalPosition = new(0, (hold - 0.5f) * (covered.Y - shown.height), 0);
    }
}
