/*
 * Fills a single record from a text with one member on each line, where the other tables have one
 * row on each line. LoadForColumnKeyValue first lets ReadToDictionary split the text into pairs,
 * then ReadValueWithDic sets the members through RowMember. A failed load gives no pairs, so the
 * caller gets a record with its defaults and not null.
 */
using System;
using System.Collections.Generic;

namespace K.Logic;

public static partial class SerializeTable
{
    /// <summary>Reads lines like "KEY,value" into the members of one record. Members without a line keep their default.</summary>
    public static T LoadForColumnKeyValue<T>(string filePath, out string text)
        where T : class, new() => ReadValueWithDic<T>(ReadToDictionary(filePath, out text));

    /// <summary>
    /// Splits each line at its first comma, so that values can contain commas. The first line is a header and is skipped.
    /// </summary>
    public static Dictionary<string, string> ReadToDictionary(string filePath, out string text)
    {
        Dictionary<string, string> pairs = new(StringComparer.Ordinal);
        text = "";
        if (LogicMain.ResourceLoader == null)
        {
            LoadFailCallback($"[E] LoadAssetText failed : {filePath}. Reason : ResourceLoader is null", false);
            return pairs;
        }
        text = LogicMain.ResourceLoader.LoadAssetText(filePath, true);
        if (string.IsNullOrEmpty(text))
        {
            LoadFailCallback($"[E] LoadAssetText failed : {filePath}", false);
            return pairs;
        }
        TableLines lines = new(text);
        // TableLines skips empty lines, so this drops the first line that has text, even if it
        // holds a pair.
        lines.MoveNext();
        while (lines.MoveNext())
        {
            ReadOnlySpan<char> line = lines.Current;
            // "A,1,2" gives the key "A" and the value "1,2". A line without a comma is all key,
            // and its empty value later sets a number to 0.
            int comma = line.IndexOf(',');
            string key = (comma < 0 ? line : line[..comma]).ToString();
            string value = comma < 0 ? "" : line[(comma + 1)..].ToString();
            if (!pairs.TryAdd(key, value))
                LogicMain.DebugLog_.LogError($"[E] {filePath} line {lines.FileLine}: the key {key} stands twice; the first stays.");
        }
        return pairs;
    }

    public static T ReadValueWithDic<T>(Dictionary<string, string> pairs)
        where T : class, new()
    {
        T record = new();
        Dictionary<string, RowMember> members = RowMember.Of(typeof(T));
        foreach ((string key, string value) in pairs)
        {
            if (!members.TryGetValue(key, out RowMember? member))
                continue;
            try
            {
                // The catch below takes this exception too, so an array member is logged, keeps
                // its default, and the loop goes on.
                if (member.IsArray)
                    throw new FormatException($"{member.Name} is an array.");
                member.Set(record, ReadValue(member.CellType, value));
            }
            catch (Exception)
            {
                LoadFailCallback($"[E] CSV Parse error, key={member.Name}, value={value}", false);
            }
        }
        return record;
    }
}
