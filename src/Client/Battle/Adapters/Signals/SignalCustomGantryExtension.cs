namespace RuneClash.Battle;

public static class SignalCustomGantryExtension
{
    private const float Of255 = 0.0039215f;

    /// <summary>Colours stand in signal files as three numbers up to 255.</summary>
    public static Color GetColor(this SignalCustom signal, float alpha) =>
        new(signal.param1 * Of255, signal.param2 * Of255, signal.param3 * Of255, alpha);
}
