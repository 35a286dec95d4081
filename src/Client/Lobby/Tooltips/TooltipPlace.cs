namespace RuneClash.Lobby;

/// <summary>Places a tooltip beside its target, and keeps it on the screen.</summary>
internal static class TooltipPlace
{
    private const int Edge = 20;

    /// <param name="note">
    /// The tooltip. Its opening animation still changes its scale, so its size is taken from <paramref name="ground"/>.
    /// </param>
    /// <param name="ground">A widget that is as large as the fully open tooltip, such as its background.</param>
    /// <param name="from">
    /// The point of the tooltip that is placed on the point <paramref name="to"/> of the target. In both, (0, 0) is the lower left corner
    /// and (1, 1) the upper right one.
    /// </param>
    /// <param name="offset">Distance of the tooltip from that point of the target.</param>
    public static void Put(Transform note, UIWidget? ground, Vec2 from, Transform target, Vec2 to, Vec2 offset = default)
    {
        if (!ground.IsAlive() || !target.IsAlive() || MainSystem.SceneBase_?.UiRoot is not { } root)
            return;
        Box aim = UiBounds.Of(target, note.Parent);
        Vec2 size = new(ground.width, ground.height);
        Vec2 point = offset + new Vec2(float.Lerp(aim.Min.X, aim.Max.X, to.X), float.Lerp(aim.Min.Y, aim.Max.Y, to.Y));
        Vec2 middle = UiBounds.FitInside(
            point + (new Vec2(0.5f, 0.5f) - from) * size,
            size,
            new(root.activeWidth - 2 * Edge, root.activeHeight - 2 * Edge)
        );
        note.LocalPosition = new Vec3(middle, 0) - ground.Transform.LocalPosition;
    }
}
