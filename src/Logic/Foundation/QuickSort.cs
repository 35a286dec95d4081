using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Use this instead of <c>List.Sort</c> in the battle. Equal elements can change their order, but they end in the same order on every
/// machine.
/// </summary>
public static class QuickSort
{
    public static void Sort<T, TComparer>(List<T> list, TComparer comparer)
        where TComparer : struct, IComparer<T>
    {
        if (list.Count > 1)
            Sort(list, comparer, 0, list.Count - 1);
    }

    private static void Sort<T, TComparer>(List<T> list, TComparer comparer, int lo, int hi)
        where TComparer : struct, IComparer<T>
    {
        int i = lo;
        int j = hi;
        T? pivot = list[lo + (hi - lo) / 2];
        while (i <= j)
        {
            while (i < hi && comparer.Compare(list[i], pivot) < 0)
                i++;
            while (j > lo && comparer.Compare(pivot, list[j]) < 0)
                j--;
            if (i > j)
                break;

            (list[i], list[j]) = (list[j], list[i]);
            i++;
            j--;
        }

        if (lo < j)
            Sort(list, comparer, lo, j);
        if (i < hi)
            Sort(list, comparer, i, hi);
    }
}
