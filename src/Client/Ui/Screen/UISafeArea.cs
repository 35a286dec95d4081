namespace RuneClash.Ui;

/// <summary>The part of the screen without cut-outs for cameras and the like, in pixels and as shares of the screen.</summary>
public static class UISafeArea
{
    private static Vec2 origin;

    public static bool IsOn => true;

    public static Area SafeArea => Display.SafeArea;

    public static float relative_xmin => SafeArea.X / Display.Width;

    public static float relative_xmax => (SafeArea.X + SafeArea.Width) / Display.Width;

    public static float relative_ymin => GetRelative_ymin(0);

    public static float relative_ymax => (SafeArea.Y + SafeArea.Height) / Display.Height;

    /// <summary>Stores the size of the window. Called at the start and after each change of it.</summary>
    public static void SetOriginScreenSize(float w, float h) => origin = new(w, h);

    public static float GetOriginWidth() => origin.X;

    public static float GetOriginHeight() => origin.Y;

    public static float GetSafeWidth() => SafeArea.Width;

    public static float GetSafeHeight() => SafeArea.Height;

    public static float GetMinX() => SafeArea.X;

    /// <param name="offset">Pixels that are added to the bottom edge.</param>
    public static float GetRelative_ymin(float offset) => (SafeArea.Y + offset) / Display.Height;

    public static float ClampAnchorRelativeX(float relative) => Within(relative, relative_xmin, relative_xmax);

    public static float ClampAnchorRelativeY(float relative) => Within(relative, relative_ymin, relative_ymax);

    public static float ClampAnchorRelativeYWithOfffset(float relative, float offset) =>
        Within(relative, GetRelative_ymin(offset), relative_ymax);

    private static float Within(float value, float low, float high) => value < low ? low : MathF.Min(value, high);
}
