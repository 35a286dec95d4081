namespace RuneClash.Battle;

public static class SignalCustomGantryExtension
{
    private const float Of255 = 0.0039215f;

    /// <summary>Returns the colour of the signal, whose parameters contain red, green and blue from 0 to 255.</summary>
    public static Color GetColor(this SignalCustom signal, float alpha) =>
        new(signal.param1 * Of255, signal.param2 * Of255, signal.param3 * Of255, alpha);
}
