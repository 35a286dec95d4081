using System.Collections.Generic;

namespace K.Logic;

public static class ContainerExtension
{
    public static bool Invalid<T>(this T[]? arr, int i)
    {
        if (arr == null)
        {
            LogicMain.DebugLog_.LogError("arr is null");
            return true;
        }
        return i < 0 || i >= arr.Length;
    }

    public static bool Invalid<T>(this IList<T>? list, int i)
    {
        if (list == null)
        {
            LogicMain.DebugLog_.LogError("list is null");
            return true;
        }
        return i < 0 || i >= list.Count;
    }

    public static bool Valid<T>(this T[]? arr, int i) => !Invalid(arr, i);

    public static bool Valid<T>(this IList<T>? list, int i) => !Invalid(list, i);

    public static bool Valid<T>(this T[][] array, int x, int y) => x >= 0 && y >= 0 && x < array.Length && y < array[x].Length;

    /// <summary>Checks the indices against the given lengths instead of those of the array.</summary>
    public static bool Valid<T>(this T[][] array, int x, int y, int xLength, int yLength) => x >= 0 && y >= 0 && x < xLength && y < yLength;

    public static bool ClampValid<T>(this T[][] array, ref int x, ref int y)
    {
        x = Utils.Math.Clamp(x, 0, array.Length - 1);
        y = Utils.Math.Clamp(y, 0, array[x].Length - 1);
        return true;
    }

    public static bool Contain<T>(this T[] array, T value)
    {
        EqualityComparer<T> comparer = EqualityComparer<T>.Default;
        for (int i = 0; i < array.Length; i++)
        {
            if (comparer.Equals(array[i], value))
                return true;
        }
        return false;
    }

    /// <summary>Returns the list of a key. Adds an empty one if there is none.</summary>
    public static List<T> GroupOf<TKey, T>(this IDictionary<TKey, List<T>> groups, TKey key)
    {
        if (!groups.TryGetValue(key, out List<T>? group))
        {
            group = [];
            groups.Add(key, group);
        }
        return group;
    }

    /// <summary>Shuffles a list, for example the cards of a deck. The same seed gives the same order on every machine.</summary>
    public static void Shuffle<T>(this IList<T> list, int randomSeed)
    {
        Random random = new(randomSeed);
        for (int n = list.Count; n > 1; n--)
            Utils.Misc.SwapListElement(list, random.Range(0, n), n - 1);
    }
}
