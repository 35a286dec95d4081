namespace K.Utils;

/// <summary>Replaces an entry of a list with its new version from the server. A new entry is added at the end.</summary>
public static class RenewExtension
{
    public static void Renew<T>(this List<T> held, T sent, Predicate<T> isFormer)
    {
        if (!TryReplace(held, sent, isFormer))
            held.Add(sent);
    }

    public static T[] Renewed<T>(this T[]? held, T sent, Predicate<T> isFormer) =>
        held != null && TryReplace(held, sent, isFormer) ? held : [.. held ?? [], sent];

    private static bool TryReplace<T>(IList<T> held, T sent, Predicate<T> isFormer)
    {
        for (int i = 0; i < held.Count; i++)
        {
            if (!isFormer(held[i]))
                continue;
            held[i] = sent;
            return true;
        }
        return false;
    }
}
