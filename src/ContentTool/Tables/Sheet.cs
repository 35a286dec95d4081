using System.Globalization;
using System.Text;

namespace RuneClash.ContentTool.Tables;

/// <summary>
/// A table from a .csv file. Its cells are found by the names of their columns, and its rows know their lines in the file.
/// </summary>
public sealed class Sheet
{
    private readonly Dictionary<string, int> columnIndex;
    private readonly List<string> columns;

    private Sheet(string name, string[] columns)
    {
        Name = name;
        this.columns = [.. columns];
        columnIndex = new Dictionary<string, int>(StringComparer.Ordinal);
        for (int i = 0; i < columns.Length; i++)
            columnIndex.TryAdd(columns[i], i);
    }

    public string Name { get; }

    public IReadOnlyList<string> Columns => columns;

    public List<Row> Rows { get; } = [];

    public static Sheet Parse(string name, string text)
    {
        string[] lines = text.TrimStart('\uFEFF').Split('\n');
        int header = Array.FindIndex(lines, line => !string.IsNullOrWhiteSpace(line));
        Sheet sheet = new(name, header < 0 ? [] : lines[header].TrimEnd('\r').Split(','));
        for (int i = header + 1; header >= 0 && i < lines.Length; i++)
        {
            string line = lines[i].TrimEnd('\r');
            if (line.Length > 0)
                sheet.Rows.Add(new Row(sheet, i + 1, line.Split(',')));
        }
        return sheet;
    }

    /// <summary>False if the file is missing or empty, or if it has semicolons instead of commas.</summary>
    public bool IsThere => Columns.Count > 0 && !HasSemicolons;

    /// <summary>Some spreadsheet programs write semicolons in countries where numbers have a decimal comma.</summary>
    public bool HasSemicolons => Columns is [var only] && only.Contains(';');

    public bool Has(string column) => columnIndex.ContainsKey(column);

    public int IndexOf(string column) => columnIndex.GetValueOrDefault(column, -1);

    /// <summary>The first row with this id in the first column. null if there is none.</summary>
    public Row? Find(int id) => Rows.FirstOrDefault(row => row.Id == id);

    /// <summary>Adds a column with the same value in each row. Does nothing if the column exists.</summary>
    public void Add(string column, string value)
    {
        if (!IsThere || !columnIndex.TryAdd(column, columns.Count))
            return;
        columns.Add(column);
        foreach (Row row in Rows)
            row.Add(value);
    }

    /// <summary>Adds a row with this id and 0 in all other cells.</summary>
    public Row NewRow(int id)
    {
        string[] cells = new string[Columns.Count];
        Array.Fill(cells, "0");
        cells[0] = id.ToString(CultureInfo.InvariantCulture);
        Row row = new(this, 0, cells);
        Rows.Add(row);
        return row;
    }

    public string ToText()
    {
        StringBuilder text = new();
        text.AppendJoin(',', Columns).Append('\n');
        foreach (Row row in Rows)
            text.AppendJoin(',', row.Cells).Append('\n');
        return text.ToString();
    }

    public sealed class Row(Sheet sheet, int line, string[] cells)
    {
        /// <summary>The line of the file. 0 for rows that the tool has added.</summary>
        public int Line => line;

        public string[] Cells => cells;

        /// <summary>False if a comma is missing or if there is one too many.</summary>
        public bool IsWhole => cells.Length == sheet.Columns.Count;

        public int Id => cells.Length > 0 && int.TryParse(cells[0], CultureInfo.InvariantCulture, out int id) ? id : 0;

        public string this[string column]
        {
            get
            {
                int index = sheet.IndexOf(column);
                return index >= 0 && index < cells.Length ? cells[index] : "";
            }
            set
            {
                int index = sheet.IndexOf(column);
                if (index >= 0 && index < cells.Length)
                    cells[index] = value;
            }
        }

        /// <summary>The cell's value if it is a whole number, otherwise 0.</summary>
        public int Int(string column) => int.TryParse(this[column], CultureInfo.InvariantCulture, out int value) ? value : 0;

        public float Number(string column) => float.TryParse(this[column], CultureInfo.InvariantCulture, out float value) ? value : 0f;

        public void Set(string column, int value) => this[column] = value.ToString(CultureInfo.InvariantCulture);

        internal void Add(string value) => cells = [.. cells, value];

        public Row Copy() => new(sheet, 0, [.. cells]);
    }
}
