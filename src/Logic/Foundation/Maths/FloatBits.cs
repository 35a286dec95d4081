using System;

namespace K;

/// <summary>Hashes made of the bit pattern, the same on every machine and runtime.</summary>
internal static class FloatBits
{
    public static int Hash(float value) => BitConverter.SingleToInt32Bits(value);

    public static int Hash(double value)
    {
        long bits = BitConverter.DoubleToInt64Bits(value);
        return (int)bits ^ (int)(bits >> 32);
    }
}
