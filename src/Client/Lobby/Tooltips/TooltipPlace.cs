namespace RuneClash.Lobby;

/// <summary>Puts a note beside what it explains, and keeps it on the screen.</summary>
internal static class TooltipPlace
{
    private const int Edge = 20;

    /// <param name="note">Still grows to its full size, so that is reckoned with, not what can be seen.</param>
    /// <param name="ground">All of it that is seen.</param>
    /// <param name="from">The point of the note, as shares of its size, that comes to lie on that of the target.</param>
    /// <param name="offset">From there.</param>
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
