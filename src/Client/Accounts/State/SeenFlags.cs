using System.Globalization;
using K.Utils;

namespace RuneClash.Accounts;

/// <summary>
/// Stores on this computer what an account has seen, with a flag for each thing. A list of ids is stored too, but has no effect.
/// </summary>
/// <param name="flagFormat">Key of a flag. {0} is the player id, {1} the id of the thing.</param>
public sealed class SeenFlags(string flagFormat, string listFormat)
{
    public bool Has(long id) => Prefs.GetBool(Key(flagFormat, id), false);

    public void Set(long id, bool seen)
    {
        if (Has(id) != seen || !Prefs.HasKey(Key(flagFormat, id)))
            Prefs.SetBool(Key(flagFormat, id), seen);
        List(id, seen);
    }

    public void List(long id, bool isIn)
    {
        string key = Key(listFormat, id);
        if (isIn)
            GameConfigForGantry.AddLongList(key, id);
        else
            GameConfigForGantry.RemoveLongList(key, id);
    }

    private static string Key(string format, long id) => string.Format(CultureInfo.InvariantCulture, format, UserData.PlayerId, id);
}
