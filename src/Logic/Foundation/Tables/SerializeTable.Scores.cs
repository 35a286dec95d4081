using System;
using System.Collections.Generic;
using System.Globalization;

namespace K.Logic;

public static partial class SerializeTable
{
    /// <summary>
    /// Reads a table that says how useful each card is against each unit, see <see cref="AI_ScoreProperty"/>. Each line begins with the key
    /// of a card. The header has the id of a unit for each other column. Returns null if the table can't be read.
    /// </summary>
    public static OrderedDictionary<string, OrderedDictionary<int, int>>? LoadScoreTable(TableType tableType, out string text)
    {
        string path = tableType.ToString();
        text = "";
        try
        {
            path = LogicMain.ResourceLoader.GetTablePath(tableType);
            text = LogicMain.ResourceLoader.LoadAssetText(path, true);
            if (text.Length == 0)
            {
                LoadFailCallback($"[E] {path} loadscoretable failed. TextAsset empty", false);
                return null;
            }
            return SerializeScoreTableKeyString(text);
        }
        catch (Exception e)
        {
            LoadFailCallback($"[E] {path} loadscoretable failed. exception={e.Message}", true);
            return null;
        }
    }

    /// <summary>
    /// Cells without a whole number give no score. An exception is thrown for a score beyond the last column of the header, and if a key
    /// has two scores for the same id.
    /// </summary>
    public static OrderedDictionary<string, OrderedDictionary<int, int>>? SerializeScoreTableKeyString(string data)
    {
        TableLines lines = new(data);
        if (!lines.MoveNext())
            return null;
        List<int> columnIds = ReadColumnIds(lines.Current);
        OrderedDictionary<string, OrderedDictionary<int, int>> table = [];
        while (lines.MoveNext())
        {
            ReadOnlySpan<char> line = lines.Current;
            OrderedDictionary<int, int>? scores = null;
            int column = 0;
            foreach (Range range in line.Split(','))
            {
                ReadOnlySpan<char> cell = line[range];
                if (scores == null)
                {
                    string key = cell.ToString();
                    if (!table.TryGetValue(key, out scores))
                    {
                        scores = [];
                        table.Add(key, scores);
                    }
                }
                else if (int.TryParse(cell, NumberStyles.Integer, CultureInfo.InvariantCulture, out int score))
                {
                    if (column >= columnIds.Count)
                        throw new FormatException($"line {lines.FileLine} has more cells than the header");
                    if (!scores.TryAdd(columnIds[column], score))
                        throw new FormatException($"line {lines.FileLine} scores {columnIds[column]} a second time");
                }
                column++;
            }
        }
        return table;
    }

    private static List<int> ReadColumnIds(ReadOnlySpan<char> header)
    {
        List<int> ids = [];
        foreach (Range range in header.Split(','))
        {
            ReadOnlySpan<char> cell = header[range];
            if (!int.TryParse(cell, NumberStyles.Integer, CultureInfo.InvariantCulture, out int id) && ids.Count > 0)
                LogicMain.DebugLog_.LogErrorFormat("[E] SerializeScoreTable. _columnNameList {0}", cell.ToString());
            ids.Add(id);
        }
        return ids;
    }
}
