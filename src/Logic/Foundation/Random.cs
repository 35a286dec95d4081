namespace K.Logic;

/// <summary>A small linear congruential generator: the same numbers on every machine.</summary>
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

    /// <summary>From <paramref name="aMin"/> up to, but not including, <paramref name="aMax"/>, which must be the larger one.</summary>
    public int Range(int aMin, int aMax) => aMin + (Next() % (aMax - aMin));
}
