/*
 * Feeds CSV texts to `SerializeTable` and checks both the rows that come out and the errors that
 * are logged. A test puts its text into the overrides of the host's resources under the path that
 * the loader asks for, then loads it into `Row` or a score table. The base class provides the host
 * and puts the former tables back afterwards.
 */
using System.Collections.Generic;
using System.Linq;
using K.Logic;

namespace RuneClash.Logic.Tests.Foundation;

[Collection(OwnTablesCollection.Name)]
public class TableReaderTests : OwnTables
{
    /// <summary>
    /// COMMENT has no field in `Row` and is skipped without an error. It also separates LEVEL1 from
    /// LEVEL2, so the elements of `LEVEL` need not come from neighbouring columns.
    /// </summary>
    private const string Header = "ID,NAME,WEIGHT,FLAG,COLOR,LEVEL1,COMMENT,LEVEL2\n";

    /// <summary>
    /// Columns are matched to the fields by name. The defaults of `NAME` and `WEIGHT` differ from
    /// empty and 0 to show what happened to a cell: a missing column or an unreadable value such as
    /// "heavy" leaves the default 1, while an empty cell gives 0.
    /// </summary>
    public class Row : IProperty<int>
    {
        public int ID;
        public string NAME = "unnamed";
        public float WEIGHT = 1f;
        public bool FLAG;
        public enumCardColor COLOR;
        /// <summary>
        /// Column LEVEL1 goes to element 0. With two elements, a LEVEL3 column is logged and its
        /// value dropped.
        /// </summary>
        public int[] LEVEL = new int[2];

        /// <summary>
        /// When two rows have the same key, the first stays and the second is logged.
        /// </summary>
        public int GetKey() => ID;

        /// <summary>
        /// The invariant culture keeps 2.5 from becoming "2,5" on some machines. The cast shows
        /// numbers without a name in the enum too, such as 99.
        /// </summary>
        public override string ToString() => FormattableString.Invariant($"{ID} {NAME} {WEIGHT} {FLAG} {(int)COLOR} {LEVEL[0]}/{LEVEL[1]}");
    }

    /// <summary>The text of a table, the rows that are read from it, and words that the log must contain.</summary>
    public static readonly TheoryData<string, string[], string[]> Texts = new()
    {
        { Header + "1,a,2.5,1,3,10,x,20\n", ["1 a 2.5 True 3 10/20"], [] },
        { Header + "\r\n\n1, a,,yes,99, 5,,6\r\n", ["1  a 0 False 99 5/6"], [] },
        { "\uFEFF" + Header + "1,a,1,TRUE,0,0,,0", ["1 a 1 True 0 0/0"], [] },
        { (Header + "1,a,1,2,0,0,,0\n").Replace('\n', '\r'), ["1 a 1 True 0 0/0"], [] },
        { " NAME ,ID\na,7\n", ["7 a 1 False 0 0/0"], [] },
        { Header + ",,,,,,,\n", ["0  0 False 0 0/0"], [] },
        { Header, [], [] },
        {
            Header + "1,a,heavy,0,WHITE,10,,99999999999\n2,b,1,0,0,0,,0\n",
            ["1 a 1 False 0 10/0", "2 b 1 False 0 0/0"],
            [
                "columnName: WEIGHT, column_type: Field, column_value: heavy, row=2, col=2",
                "column_value: WHITE",
                "column_value: 99999999999, row=2, col=7",
            ]
        },
        { Header + "1,a,1e99,0,0,0,,0\n", ["1 a 1 False 0 0/0"], ["column_value: 1e99"] },
        { "ID,LEVEL1,LEVEL2,LEVEL3\n1,5,6,7\n", ["1 unnamed 1 False 0 5/6"], ["columnName: LEVEL", "row=2, col=3"] },
        {
            "ID,NAME\n1,a\n2,b,surplus,\n3,c,,\n",
            ["1 a 1 False 0 0/0", "2 b 1 False 0 0/0", "3 c 1 False 0 0/0"],
            ["surplus", "row=3, col=2"]
        },
        { "IDD,NAME\n7,first\n8,second\n", [], ["No row has a key"] },
        {
            "ID,NAME\n7,first\n7,second\n8,c\n",
            ["7 first 1 False 0 0/0", "8 c 1 False 0 0/0"],
            ["same key already exist in dictionary. 7"]
        },
        { "ID,NAME,WEIGHT\n1,a,1\n\n2,b\n3,c,1\n", [], ["logics/table/quest.csv load failed", "line 4 has 2 cells", "WEIGHT"] },
        { "", [], ["logics/table/quest.csv load failed. TextAsset empty"] },
    };

    /// <summary>
    /// Bad cells cost only their own value, but a row with too few cells makes the whole load fail
    /// and leaves the table empty. Logged rows count from 1 with the header as row 1, and columns
    /// count from 0, so the first WEIGHT is row=2, col=2.
    /// </summary>
    [Theory]
    [MemberData(nameof(Texts))]
    public void ErrorsAreLoggedAndTheOtherValuesAreRead(string text, string[] rows, string[] complaints)
    {
        Host.Resources.Overrides["logics/table/quest.csv"] = text;
        SerializeTable.Load(TableType.quest, out OrderedDictionary<int, Row> table, out string read);

        Assert.Equal(text, read);
        Assert.Equal(rows, table.Values.Select(row => row.ToString()));
        string log = string.Join("\n", Host.Log.Errors);
        Assert.All(complaints, words => Assert.Contains(words, log));
        // `Assert.All` passes on an empty list, so this line is what catches errors in cases that
        // expect none.
        Assert.Equal(complaints.Length == 0, log.Length == 0);
    }

    [Fact]
    public void KeysAndValuesFillOneRecord()
    {
        // Only the first comma separates key from value, so NAME gets "a,b,c". WEIGHT without a
        // value becomes 0 instead of its default 1, and an unknown key is ignored silently.
        Host.Resources.Overrides["settings.csv"] = "KEY,VALUE\r\nNAME,a,b,c\r\nWEIGHT\r\nID,x\r\nLEVEL,1\r\nUNKNOWN,1\r\n";
        Row record = SerializeTable.LoadForColumnKeyValue<Row>("settings.csv", out _);

        Assert.Equal("0 a,b,c 0 False 0 0/0", record.ToString());
        Assert.Equal(["[E] CSV Parse error, key=ID, value=x", "[E] CSV Parse error, key=LEVEL, value=1"], Host.Log.Errors);
    }

    /// <summary>
    /// Rows with the same key are merged as long as they fill different columns. A second value for
    /// the same cell, or a value beyond the header, makes the load return null.
    /// </summary>
    [Theory]
    [InlineData("key,10,20\ng1,5,,\ng2,x,7\n", "g1:10=5 g2:20=7")]
    [InlineData("key,10,20\ng1,5\ng1,,6\n", "g1:10=5 g1:20=6")]
    [InlineData("key,10,20\ng1,5\ng1,6\n", null)]
    [InlineData("key,10\ng1,5,6\n", null)]
    public void ScoresAreReadByKeyAndColumn(string text, string? expected)
    {
        Host.Resources.Overrides["logics/table/ai_survive_score.csv"] = text;
        OrderedDictionary<string, OrderedDictionary<int, int>>? table = SerializeTable.LoadScoreTable(TableType.ai_survive_score, out _);

        IEnumerable<string>? scores = table?.SelectMany(row => row.Value.Select(score => $"{row.Key}:{score.Key}={score.Value}"));
        Assert.Equal(expected, scores == null ? null : string.Join(" ", scores));
        Assert.Equal(expected == null, Host.Log.Errors.Count > 0);
    }
}
