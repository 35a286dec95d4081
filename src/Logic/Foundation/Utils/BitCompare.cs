namespace K.Utils;

public static class BitCompare
{
    public static int Add(int target, int bitToAdd) => target | bitToAdd;

    public static int Remove(int target, int bitToRemove) => target & ~bitToRemove;

    public static bool ContainsAllBit(int target, int bitValue) => (target & bitValue) == bitValue;

    /// <summary>Returns true if the two have at least one bit in common.</summary>
    public static bool Contain(int target, int standard) => (target & standard) != 0;
}
