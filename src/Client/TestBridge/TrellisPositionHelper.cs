namespace Quillet.Helpers;

/// <summary>Positions on the screen. They are given as shares of its width and height, from the top left.</summary>
public static class TrellisPositionHelper
{
    /// <summary>The newest interface camera that draws the layer of the object. Null if there is none.</summary>
    public static SceneCamera? GetTrellisTargetCamera(SceneObject target)
    {
        SceneCamera? found = null;
        foreach (UICamera camera in UICamera.list)
            if ((camera.cachedCamera.Layers >> target.Layer & 1) != 0)
                found = camera.cachedCamera;
        return found;
    }

    /// <summary>Left, top, width and height. All 0 if no camera draws the object.</summary>
    public static double[] GetTrellisScreenRect(SceneObject target)
    {
        if (GetTrellisTargetCamera(target) is not { } camera)
            return new double[4];
        if (target.Get<UIWidget>() is not { } widget)
            return [.. ShareOf(camera, target.Transform.Position), 0, 0];
        Vec3[] corners = widget.worldCorners;
        double[] start = ShareOf(camera, corners[1]);
        double[] end = ShareOf(camera, corners[3]);
        return [.. start, end[0] - start[0], end[1] - start[1]];
    }

    /// <summary>The point that a player would touch.</summary>
    /// <param name="rect">Used for objects without a touch area. Null for the object's own rectangle.</param>
    public static double[] GetTrellisScreenPosition(SceneObject target, double[]? rect)
    {
        if (CenterOfTouch(target) is { } center)
            return GetTrellisTargetCamera(target) is { } camera ? ShareOf(camera, center) : new double[2];
        rect ??= GetTrellisScreenRect(target);
        return [rect[0] + rect[2] * 0.5, rect[1] + rect[3] * 0.5];
    }

    private static Vec3? CenterOfTouch(SceneObject target)
    {
        if (target.Get<SolidBox>() is { } solid)
            return (solid.Bounds.Min + solid.Bounds.Max) / 2;
        return target.Get<BoxArea>() is { } area ? target.Transform.ToWorld(area.bounds.Center) : null;
    }

    private static double[] ShareOf(SceneCamera camera, Vec3 point)
    {
        Vec3 pixels = camera.ToScreen(point);
        return [pixels.X / Display.Width, (Display.Height - pixels.Y) / Display.Height];
    }
}
