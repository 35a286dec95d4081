/*
 * Benchmarks the parsing of generated table text and of one level's JSON, both held in memory
 * before the measured runs. FillTables runs once: Fill builds comma-separated text for a table
 * from the fields of its row type and stores it under the table's path in the host's overrides,
 * where LoadTables finds it. The benchmarks share the host and the level text, so neither works
 * before that setup.
 */
using System.Globalization;
using System.Reflection;
using System.Text;
using BenchmarkDotNet.Attributes;
using K.Logic;

namespace RuneClash.Benchmarks;

/// <summary>
/// Loads tables with 5,000 rows, more than the game has, and a level file. The tables should take less than 150 ms, so that they don't
/// delay the start.
/// </summary>
public class TableLoading
{
    private PlainHost host = null!;
    private string level = "";

    [GlobalSetup]
    public void FillTables()
    {
        host = PlainHost.Install(ContentFolder.FindRepositoryFolder("tests/Logic.Tests/Fixtures/sample"));
        Fill<CardProperty>(TableType.card, 200);
        Fill<UnitProperty>(TableType.unit, 700);
        Fill<SkillProperty>(TableType.skill, 900);
        Fill<AbilityProperty>(TableType.ability, 600);
        Fill<UpGradeProperty>(TableType.upgrade, 1800);
        Fill<SlotLayoutProperty>(TableType.slot_layout, 200);
        Fill<SlotInfoProperty>(TableType.slot_info, 300);
        Fill<AI_INFO_TRAINING>(TableType.ai_info_training, 300);
        level = host.Resources.LoadAssetText("logics/levels/level1.json", true);
        // A trial load, so that rows the parser rejects stop the run here instead of being timed
        // as errors.
        host.LoadTables();
        if (host.Log.Errors.FirstOrDefault() is { } unexpected)
            throw new InvalidOperationException(unexpected);
    }

    [Benchmark]
    public void AllTables()
    {
        host.Log.Clear();
        host.LoadTables();
    }

    [Benchmark]
    public object? OneLevelFile() => JsonFields.FromJson<PathNodeSaveData>(level);

    private void Fill<T>(TableType table, int rows)
    {
        FieldInfo[] columns =
        [
            .. typeof(T)
                .GetFields(BindingFlags.Public | BindingFlags.Instance)
                .Where(field => field.FieldType.IsPrimitive || field.FieldType.IsEnum || field.FieldType == typeof(string)),
        ];
        // The column that numbers the rows: the first one that the row type declares itself, or
        // CARD_ID even if inherited. First throws if there is neither.
        string key = columns.First(column => column.DeclaringType == typeof(T) || column.Name == "CARD_ID").Name;
        StringBuilder text = new(string.Join(',', columns.Select(column => column.Name)) + "\n");
        for (int i = 1; i <= rows; i++)
        {
            IEnumerable<string> cells = columns.Select(column => CellOf(column, i));
            text.AppendJoin(',', cells).Append('\n');
        }
        host.Resources.Overrides[host.Resources.GetTablePath(table)] = text.ToString();

        // The key is tested first, so it gets the row number whatever its type. In row 7 the key
        // is 7, a float 1.25, and an int, bool or enum 1.
        string CellOf(FieldInfo column, int row) =>
            column.Name == key ? row.ToString(CultureInfo.InvariantCulture)
            : column.FieldType == typeof(string) ? "TXT_" + column.Name
            : column.FieldType == typeof(float) ? "1.25"
            : "1";
    }
}
