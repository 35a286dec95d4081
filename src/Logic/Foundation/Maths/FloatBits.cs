using System;

namespace K;

/// <summary>Hash codes that are calculated from the bits of a number, so they are the same on every machine.</summary>
internal static class FloatBits
{
    public static int Hash(float value) => BitConverter.SingleToInt32Bits(value);

    public static int Hash(double value)
    {
        long bits = BitConverter.DoubleToInt64Bits(value);
        return (int)bits ^ (int)(bits >> 32);
    }
}
