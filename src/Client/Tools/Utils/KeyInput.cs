namespace K.Utils;

public static class KeyInput
{
    private static int frame;

    /// <summary>True for the first who asks in each frame in which the key is held.</summary>
    public static bool IsPressedBackKey()
    {
        if (frame == Clock.Frame || !Keys.IsDown(Key.Escape))
            return false;
        frame = Clock.Frame;
        return true;
    }
}
