/*
 * Projects board points through the main camera into the space of the UI camera, and casts a ray
 * from UI points back onto the terrain, with GetPosition choosing the direction by type.
 */
namespace RuneClash.Battle;

// Converts between points of the board and points on the screen.
public sealed partial class SceneGame
{
    public Vec3 GetViewPort(Transform tm, Vec3 offset) => mainCamera.IsAlive() ? mainCamera.ToViewport(tm.Position + offset) : Vec3.Zero;

    public Vec3 Get2DPosition(Vec3 worldPoint, Vec3 offset)
    {
        Vec3 point =
            mainCamera.IsAlive() && mainUICamera.OrNone() is { } ui ? ui.FromViewport(mainCamera.ToViewport(worldPoint)) : worldPoint;
        // Depth is dropped, and the offset is added in UI space, whereas GetViewPort adds it on
        // the board before projecting.
        return new Vec3(point.X, point.Y, 0) + offset;
    }

    public Vec3 Get2DPosition(Transform tm, Vec3 offset) => Get2DPosition(tm.Position, offset);

    /// <returns>Zero when there is no ground under the point.</returns>
    public Vec3 Get3DPosition(Vec3 uiPoint, Vec3 offset)
    {
        if (!mainCamera.IsAlive() || mainUICamera.OrNone() is not { } ui)
            return new Vec3(uiPoint.X, uiPoint.Y, 0) + offset;
        Vec3 screen = ui.ToScreen(uiPoint);
        if (!SolidBox.Hit(mainCamera.RayAt(new Vec2(screen.X, screen.Y)), GameConfigForGantry.Layer_Terrain, out Vec3 hit))
            return Vec3.Zero;
        // Only X and Z come from the hit. A hit at (3, 0.7, 5) with the offset (0, 1, 0) gives (3,
        // GroundY + 1, 5).
        return new Vec3(hit.X, GameConfig.Instance.GroundY, hit.Z) + offset;
    }

    public Vec3 Get3DPosition(Transform tm, Vec3 offset) => Get3DPosition(tm.Position, offset);

    public Vec3 GetPosition(PostionType type, Transform tm, Vec3 offset) =>
        type switch
        {
            PostionType.Dimension2 => Get2DPosition(tm, offset),
            PostionType.Dimension3 => Get3DPosition(tm, offset),
            _ => Vec3.Zero,
        };
}
