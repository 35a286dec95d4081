using System;

namespace K.Logic;

public static class Rounding
{
    /// <summary>Rounds to the nearest whole number, and 0.5 away from zero.</summary>
    public static int HalfAwayFromZero(float value) => (int)Math.Round((double)value, MidpointRounding.AwayFromZero);
}
