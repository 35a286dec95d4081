namespace K.Logic;

/// <summary>A linear congruential generator. The same seed gives the same numbers on every machine.</summary>
public class Random
{
    public int m_Value;

    public Random() { }

    public Random(int aSeed) => m_Value = aSeed;

    public static int Abs(int value)
    {
        if (value >= 0)
            return value;
        return value == int.MinValue ? int.MaxValue : -value;
    }

    public int Next()
    {
        m_Value = unchecked((m_Value * 134775813) + 1);
        return Abs(m_Value);
    }

    /// <summary>
    /// Returns a number from <paramref name="aMin"/> up to, but not including, <paramref name="aMax"/>, which has to be greater.
    /// </summary>
    public int Range(int aMin, int aMax) => aMin + (Next() % (aMax - aMin));
}
