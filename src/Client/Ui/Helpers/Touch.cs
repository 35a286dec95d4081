using RuneClash.App;

namespace K.Utils;

public static class Touch
{
    /// <summary>Position of the pointer in layout units, relative to the centre of the screen.</summary>
    public static Vec3 MouseToTrellisPosition()
    {
        if (MainSystem.SceneBase_?.UiRoot is not { } root)
            return default;
        Vec2 place = (Pointer.Position - new Vec2(Display.Width, Display.Height) / 2) * (root.activeHeight / Display.Height);
        return new(place, 0);
    }
}
