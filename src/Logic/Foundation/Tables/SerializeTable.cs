using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;

namespace K.Logic;

/// <summary>
/// Reads tables with comma-separated cells. The first line has the names of members, and each other line is a row. There are no quotes, so
/// a cell can't contain a comma. If a column is missing, its member keeps the value that the constructor has set. An empty cell replaces
/// that value by 0 or "". A cell that can't be read is logged and changes nothing. If a line has too few cells, the whole table can't be
/// read. The tables for <c>LoadForColumnKeyValue</c> and <c>LoadScoreTable</c> have other forms, which are described there.
/// </summary>
public static partial class SerializeTable
{
    public static readonly string[] eol = ["\r\n", "\n"];

    /// <summary><see cref="LoadFailCallback"/> calls this before it logs a message.</summary>
    public static Action<string>? loadFailedAction;

    public static void Load<TKey, T>(TableType tableType, out OrderedDictionary<TKey, T> table, out string text)
        where TKey : notnull
        where T : class, IProperty<TKey>, new()
    {
        table = [];
        OrderedDictionary<TKey, T>? loaded = null;
        LoadSafely(tableType, out text, (data, path) => Load(data, path, out loaded));
        table = loaded ?? table;
    }

    /// <summary>For tables with several rows for the same key.</summary>
    public static void Load<TKey, T>(TableType tableType, out OrderedDictionary<TKey, List<T>> table, out string text)
        where TKey : notnull
        where T : class, IProperty<TKey>, new()
    {
        table = [];
        OrderedDictionary<TKey, List<T>>? loaded = null;
        LoadSafely(tableType, out text, (data, _) => Load(data, out loaded));
        table = loaded ?? table;
    }

    /// <summary>If several rows have the same key, only the first one is used.</summary>
    public static void Load<TKey, T>(string assetText, string debugKey, out OrderedDictionary<TKey, T> table)
        where TKey : notnull
        where T : class, IProperty<TKey>, new()
    {
        Serialize(assetText, out T[] rows);
        table = new OrderedDictionary<TKey, T>(rows.Length);
        if (rows.Length > 1 && Array.TrueForAll(rows, row => EqualityComparer<TKey>.Default.Equals(row.GetKey(), new T().GetKey())))
        {
            LogicMain.DebugLog_.LogError($"[E] {debugKey} load failed. No row has a key: is the name of the key's column right?");
            return;
        }
        foreach (T row in rows)
        {
            TKey key = row.GetKey();
            if (!table.TryAdd(key, row))
            {
                LogicMain.DebugLog_.LogError(
                    string.Format(
                        CultureInfo.InvariantCulture,
                        "[E] {0} load failed. same key already exist in dictionary. {1}",
                        debugKey,
                        key
                    )
                );
            }
        }
    }

    public static void Load<TKey, T>(string assetText, out OrderedDictionary<TKey, List<T>> table)
        where TKey : notnull
        where T : class, IProperty<TKey>, new()
    {
        Serialize(assetText, out T[] rows);
        table = [];
        foreach (T row in rows)
            table.GroupOf(row.GetKey()).Add(row);
    }

    /// <summary>
    /// Reads one row from each line. Throws a <see cref="FormatException"/> if a line has too few cells for one of the members.
    /// </summary>
    public static void Serialize<T>(string data, out T[] rows)
        where T : class, new()
    {
        List<T> read = [];
        TableLines lines = new(data);
        if (lines.MoveNext())
        {
            BoundColumn[] columns = ReadColumn(typeof(T), lines.Current);
            bool reportedOverflow = false;
            while (lines.MoveNext())
                read.Add(Read<T>(lines.Index, lines.FileLine, columns, lines.Current, ref reportedOverflow));
        }
        rows = read.ToArray();
    }

    /// <summary>
    /// Finds the member for each cell of the header by its name. If there is none, digits and '-' are removed from the name, so that
    /// LEVEL1, LEVEL2 and so on fill an array called LEVEL. Other columns are ignored.
    /// </summary>
    public static BoundColumn[] ReadColumn(Type rowType, ReadOnlySpan<char> headerLine)
    {
        Dictionary<string, RowMember> members = RowMember.Of(rowType);
        List<BoundColumn> columns = [];
        foreach (Range range in headerLine.Split(','))
        {
            string cell = headerLine[range].ToString();
            if (
                !members.TryGetValue(cell.Trim(), out RowMember? member)
                && WithoutNumber(cell) is { } name
                && members.TryGetValue(name, out RowMember? numbered)
                && numbered.IsField
            )
            {
                member = numbered;
            }
            int element = 0;
            foreach (BoundColumn earlier in columns)
            {
                if (member is not null && earlier.Member == member)
                    element++;
            }
            columns.Add(new BoundColumn(member, element));
        }
        return columns.ToArray();
    }

    /// <summary>
    /// Converts a cell to a type. Throws a <see cref="FormatException"/> if that isn't possible. For a bool, any unknown text is false.
    /// </summary>
    public static object ReadValue(Type type, ReadOnlySpan<char> cell)
    {
        if (type == typeof(string))
            return cell.ToString();
        if (type.IsEnum)
            return Enum.ToObject(type, cell.IsEmpty ? 0 : ParseInteger<int>(cell));
        switch (Type.GetTypeCode(type))
        {
            case TypeCode.Int32:
                return cell.IsEmpty ? 0 : ParseInteger<int>(cell);
            case TypeCode.Single:
                return cell.IsEmpty ? 0f : ParseFraction<float>(cell);
            case TypeCode.Boolean:
                return ParseFlag(cell);
            case TypeCode.Int16:
                return cell.IsEmpty ? (short)0 : ParseInteger<short>(cell);
            case TypeCode.Int64:
                return cell.IsEmpty ? 0L : ParseInteger<long>(cell);
            case TypeCode.Byte:
                return cell.IsEmpty ? (byte)0 : ParseInteger<byte>(cell);
            case TypeCode.UInt64:
                return cell.IsEmpty ? 0UL : ParseInteger<ulong>(cell);
            case TypeCode.Double:
                return cell.IsEmpty ? 0.0 : ParseFraction<double>(cell);
            default:
                throw new FormatException($"A cell cannot fill a {type.Name}.");
        }
    }

    public static void LoadFailCallback(string message, bool showPopup)
    {
        loadFailedAction?.Invoke(message);
        LogicMain.DebugLog_.LogError(message);
        if (showPopup)
            LogicMain.DebugLog_.ShowPopup(true, message);
    }

    private static void LoadSafely(TableType tableType, out string text, Action<string, string> read)
    {
        string path = tableType.ToString();
        text = "";
        try
        {
            path = LogicMain.ResourceLoader.GetTablePath(tableType);
            text = LogicMain.ResourceLoader.LoadAssetText(path, true);
            read(text, path);
            if (text.Length == 0)
                LoadFailCallback($"[E] {path} load failed. TextAsset empty", false);
        }
        catch (Exception e)
        {
            LoadFailCallback($"[E] {path} load failed. exception={e.Message}", true);
        }
    }

    private static T Read<T>(int lineIndex, int fileLine, BoundColumn[] columns, ReadOnlySpan<char> line, ref bool reportedOverflow)
        where T : class, new()
    {
        T row = new();
        ReadOnlySpan<char> rest = line;
        bool ended = false;
        for (int i = 0; i < columns.Length; i++)
        {
            RowMember? member = columns[i].Member;
            if (ended)
            {
                if (member is not null)
                    throw new FormatException($"line {fileLine} has {i} cells, too few for column {i + 1} ({member.Name})");
                continue;
            }
            int length = rest.IndexOf(',');
            ReadOnlySpan<char> cell = length < 0 ? rest : rest[..length];
            ended = length < 0;
            rest = ended ? default : rest[(length + 1)..];
            if (member == null)
                continue;
            try
            {
                object value = ReadValue(member.CellType, cell);
                if (member.IsArray)
                    member.SetElement(row, columns[i].Element, value);
                else
                    member.Set(row, value);
            }
            catch (Exception e)
            {
                LoadFailCallback(
                    $"{e.Message}\n[read csv error] table: {typeof(T).Name} columnName: {member.Name}, "
                        + $"column_type: {(member.IsField ? "Field" : "Property")}, column_value: {cell}, row={lineIndex + 1}, col={i}",
                    false
                );
            }
        }
        if (!reportedOverflow && rest.ContainsAnyExcept(", "))
        {
            // Report this only once: if the header lacks a column, it happens in every row.
            reportedOverflow = true;
            LoadFailCallback(
                $"Cells beyond the header are ignored.\n[read csv error] table: {typeof(T).Name} "
                    + $"column_value: {rest}, row={lineIndex + 1}, col={columns.Length}",
                false
            );
        }
        return row;
    }

    private static string? WithoutNumber(string cell)
    {
        string name = string.Concat(cell.Where(c => !char.IsAsciiDigit(c) && c != '-'));
        return name.Length > 0 && cell.Any(char.IsAsciiDigit) ? name.Trim() : null;
    }

    private static T ParseInteger<T>(ReadOnlySpan<char> cell)
        where T : struct, System.Numerics.INumberBase<T> =>
        T.TryParse(cell, NumberStyles.Integer, CultureInfo.InvariantCulture, out T value)
            ? value
            : throw new FormatException($"'{cell}' is no whole number, or too large a one.");

    private static T ParseFraction<T>(ReadOnlySpan<char> cell)
        where T : struct, System.Numerics.INumberBase<T> =>
        T.TryParse(cell, NumberStyles.Float, CultureInfo.InvariantCulture, out T value) && T.IsFinite(value)
            ? value
            : throw new FormatException($"'{cell}' is no number.");

    private static bool ParseFlag(ReadOnlySpan<char> cell) =>
        int.TryParse(cell, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number)
            ? number != 0
            : cell.Trim().Equals("true", StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// The member that a column fills, or null if the column is ignored. If the member is an array, <c>Element</c> is the index of the
    /// element.
    /// </summary>
    public readonly record struct BoundColumn(RowMember? Member, int Element);
}
