using RuneClash.App;

namespace K.Utils;

public static class Touch
{
    /// <summary>The pointer in the scene's layout units, counted from the middle of the screen.</summary>
    public static Vec3 MouseToTrellisPosition()
    {
        if (MainSystem.SceneBase_?.UiRoot is not { } root)
            return default;
        Vec2 place = (Pointer.Position - new Vec2(Display.Width, Display.Height) / 2) * (root.activeHeight / Display.Height);
        return new(place, 0);
    }
}
