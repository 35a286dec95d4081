using System.Globalization;

namespace RuneClash.Media;

// Compares the placeholders of the languages, and writes English ordinal numbers. No other code uses these methods at present.
public static partial class StringTable
{
    /// <summary>Writes an English ordinal number. Only looks at the last digit, so 11 becomes "11st".</summary>
    public static string GetGradeText(int number)
    {
        string ending = (number % 10) switch
        {
            1 => "st",
            2 => "nd",
            3 => "rd",
            _ => "th",
        };
        return number.ToString(CultureInfo.InvariantCulture) + ending;
    }

    /// <summary>
    /// Compares the highest placeholder numbers of all offered languages. If they differ, logs the first difference and returns false.
    /// </summary>
    public static bool CheckTable()
    {
        Dictionary<string, Dictionary<string, int>> places = [];
        foreach (string name in Offered)
            if (Enum.TryParse(name, out enumLanguage language) && Load_Internal(language) is { } table)
            {
                places[name] = [];
                FormatCheck(table, places[name]);
            }
        foreach ((string own, Dictionary<string, int> counts) in places)
        {
            foreach ((string other, Dictionary<string, int> others) in places.Where(pair => pair.Key != own))
            {
                foreach ((string key, int highest) in counts)
                {
                    if (!others.TryGetValue(key, out int theirs))
                        Debug.LogErrorFormat("{0} KEY({1}) : not  exist in {2}", own, key, other);
                    else if (theirs != highest)
                        Debug.LogErrorFormat(
                            "{0} KEY({1}) PARAM({2}) : not same {3} KEY({4}) PARAM({5})",
                            own,
                            key,
                            highest,
                            other,
                            key,
                            theirs
                        );
                    else
                        continue;
                    return false;
                }
            }
        }
        return true;
    }

    /// <param name="highest">
    /// Receives the highest placeholder number of each text that has placeholders. Texts with EMBLEM in their key are left out.
    /// </param>
    /// <returns>Always true. Faults are only logged.</returns>
    public static bool FormatCheck(IReadOnlyDictionary<string, string> table, Dictionary<string, int> highest)
    {
        foreach ((string key, string value) in table)
        {
            if (key.IndexOf(' ') > 0)
                Debug.LogErrorFormat("[StringTable] Error. KEY({0}) include space!!", key);
            if (!value.Contains('{') || key.Contains("EMBLEM", StringComparison.Ordinal))
                continue;
            HashSet<int> found = [];
            for (int at = value.IndexOf('{'); at >= 0; at = value.IndexOf('{', at + 1))
            {
                int end = value.AsSpan(at).IndexOfAny('}', ':');
                string index = end < 0 ? "" : value.Substring(at + 1, end - 1);
                if (int.TryParse(index, NumberStyles.None, CultureInfo.InvariantCulture, out int number))
                    found.Add(number);
                else
                    Debug.LogErrorFormat(
                        "[StringTable] KEY({0}) : VALUE({1}) is not CorrectFormat / {2} is not integer",
                        key,
                        value,
                        index
                    );
            }
            highest[key] = found.Count == 0 ? 0 : found.Max();
            if (found.Count != highest[key] + 1)
                Debug.LogErrorFormat("[StringTable] KEY({0}) : VALUE({1}) is not CorrectFormat / index error", key, value);
        }
        return true;
    }
}
