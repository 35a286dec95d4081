namespace K.Utils;

public static class KeyInput
{
    private static int frame;

    /// <summary>While the key is held, this returns true only for the first call in each frame.</summary>
    public static bool IsPressedBackKey()
    {
        if (frame == Clock.Frame || !Keys.IsDown(Key.Escape))
            return false;
        frame = Clock.Frame;
        return true;
    }
}
