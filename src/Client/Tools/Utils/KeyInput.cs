namespace K.Utils;

public static class KeyInput
{
    private static int frame;

    /// <summary>Whether the Escape key is held. Only the first call in each frame returns true.</summary>
    public static bool IsPressedBackKey()
    {
        if (frame == Clock.Frame || !Keys.IsDown(Key.Escape))
            return false;
        frame = Clock.Frame;
        return true;
    }
}
