/*
 * Exchanges two items of a list in place; equal indexes change nothing.
 */
using System.Collections.Generic;

namespace K.Utils;

public static class Misc
{
    public static void SwapListElement<T>(IList<T> list, int indexA, int indexB)
    {
        (list[indexA], list[indexB]) = (list[indexB], list[indexA]);
    }
}
