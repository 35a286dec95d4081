namespace Quillet.Helpers;

/// <summary>Where things are on the screen: shares of its width and height, from the top left.</summary>
public static class TrellisPositionHelper
{
    /// <summary>The last one that shows the object's layer.</summary>
    public static SceneCamera? GetTrellisTargetCamera(SceneObject target)
    {
        SceneCamera? found = null;
        foreach (UICamera camera in UICamera.list)
            if ((camera.cachedCamera.Layers >> target.Layer & 1) != 0)
                found = camera.cachedCamera;
        return found;
    }

    /// <summary>Left, top, width, height; nothing where no camera looks.</summary>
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

    /// <summary>Where a finger would touch it.</summary>
    /// <param name="rect">None = its own.</param>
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
