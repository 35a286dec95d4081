using System;

namespace K.Logic;

/// <summary>How the battle turns fractions into whole numbers.</summary>
public static class Rounding
{
    /// <summary>The nearest whole number; a half goes away from zero.</summary>
    public static int HalfAwayFromZero(float value) => (int)Math.Round((double)value, MidpointRounding.AwayFromZero);
}
