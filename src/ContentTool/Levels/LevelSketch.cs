using System.Globalization;
using System.IO;
using System.Text;

namespace RuneClash.ContentTool.Levels;

/// <summary>
/// One half of a battlefield, drawn with letters. Its level files are generated from it. The meaning of the letters stands at the top of
/// every sketch in <c>content/levels/</c>.
/// </summary>
public sealed class LevelSketch
{
    private const string Signs = ".~MLR123+|";

    /// <summary>
    /// The number of the main tower's path, which some of its projectiles follow. The paths of the two lanes are 1 and 2.
    /// </summary>
    private const int MiddleWay = 3;

    /// <summary>
    /// From this row up to the middle line, the ground opens for the opponent's cards when the side tower of its lane has fallen.
    /// </summary>
    private const int FirstOpenedRow = 12;

    private readonly string file;
    private readonly string[] rows;
    private readonly int mainTower;
    private readonly int leftTower;
    private readonly int rightTower;

    public IReadOnlyList<int> LevelIds { get; }

    public LevelSketch(string file, string text)
    {
        this.file = file;
        string[] lines = text.Split('\n').Select(line => line.TrimEnd()).ToArray();
        List<string> drawn = new();
        int[] towers = [];
        LevelIds = [];
        for (int i = 0; i < lines.Length; i++)
        {
            string line = lines[i];
            if (line.Length == 0 || line[0] == '#')
                continue;
            if (line.StartsWith("levels ", StringComparison.Ordinal))
                LevelIds = Numbers(line, i);
            else if (line.StartsWith("towers ", StringComparison.Ordinal))
                towers = Numbers(line, i);
            else
                drawn.Add(CheckedRow(line, i, drawn.Count == 0 ? line.Length : drawn[0].Length));
        }
        if (LevelIds.Count == 0 || towers.Length != 3 || drawn.Count == 0)
            throw new ContentFault(
                file,
                "a sketch needs a line 'levels' with ids, a line 'towers' with the cards of the main, the left and the right "
                    + "tower, and the field"
            );
        (mainTower, leftTower, rightTower) = (towers[0], towers[1], towers[2]);
        rows = drawn.AsEnumerable().Reverse().ToArray();
    }

    private int[] Numbers(string line, int index)
    {
        string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return Array.ConvertAll(words[1..], Number);

        int Number(string word) =>
            int.TryParse(word, NumberStyles.None, CultureInfo.InvariantCulture, out int number)
                ? number
                : throw new ContentFault(file, index + 1, $"'{word}' is no number");
    }

    private string CheckedRow(string line, int index, int width)
    {
        if (line.Length != width)
            throw new ContentFault(file, index + 1, $"a row of {line.Length} squares, but the rows above have {width}");
        int strange = line.AsSpan().IndexOfAnyExcept(Signs);
        if (strange >= 0)
            throw new ContentFault(file, index + 1, $"'{line[strange]}' in column {strange} is not in the legend");
        return line;
    }

    /// <summary>The text of a level file. Each row of nodes and each tile has a line of its own.</summary>
    public string ToJson()
    {
        int width = rows[0].Length;
        StringBuilder text = new();
        text.Append(CultureInfo.InvariantCulture, $"{{\n\"depth\":{rows.Length},\"width\":{width},\"nodeSize\":1,\n\"pathNodes\":[\n");
        text.AppendJoin(
            ",\n",
            rows.Select(
                (row, y) =>
                    string.Join(
                        ',',
                        row.Select((sign, x) => Invariant($"{{\"x\":{x},\"y\":{y},\"walkable\":{(sign == '~' ? "false" : "true")}}}"))
                    )
            )
        );
        text.Append("],\n\"tilePreference\":[\n");
        text.AppendJoin(
            ",\n",
            rows.SelectMany((row, y) => row.Select((sign, x) => (sign, x, y)))
                .Where(tile => tile.sign != '~')
                .Select(tile => Tile(tile.sign, tile.x, tile.y, tile.x < width / 2))
        );
        return text.Append("]}\n").ToString();
    }

    private string Tile(char sign, int x, int y, bool isLeft)
    {
        string sideName = isLeft ? "sub_left" : "sub_right";
        int lane = isLeft ? 1 : 2;
        // dragType 1: the player can drop cards here from the start. 3: his opponent can, after the tower with this name has fallen.
        string opened = y < FirstOpenedRow ? "" : $",{{\"dragType\":3,\"stringArg1\":\"{sideName}\"}}";
        string markers = $"\"preference_Drag\":[{{\"dragType\":1}}{opened}]";
        markers += sign switch
        {
            'M' => string.Create(
                CultureInfo.InvariantCulture,
                $",\"preference_UnitSpawn\":[{{\"defeatWhenDestroy\":true,\"isUserHP\":true,\"objID\":{mainTower},\"uniqueName\":\"main\","
                    + $"\"groupID\":{MiddleWay},\"pathGroupID\":{MiddleWay}}}]"
            ),
            'L' or 'R' => string.Create(
                CultureInfo.InvariantCulture,
                $",\"preference_UnitSpawn\":[{{\"LostScoreWhenDestroy\":true,\"isUserHP\":true,"
                    + $"\"objID\":{(isLeft ? leftTower : rightTower)},\"groupID\":{lane},\"pathGroupID\":{lane},"
                    + $"\"subGuardianOrder\":{lane},\"uniqueName\":\"{sideName}\"}}]"
            ),
            // Way points for the player's own units have teamSub 0, those for his opponent's units 2. sortIndex is their order.
            '1' => ",\"preference_WayPoint\":[{\"teamSub\":0,\"sortIndex\":1}]",
            '2' or '3' => $",\"preference_WayPoint\":[{{\"teamSub\":2,\"sortIndex\":{sign}}}]",
            _ => "",
        };
        if (LeadsShots(sign))
        {
            int way = sign is '3' or '|' ? MiddleWay : lane;
            int pathIndex = 1 + rows.Take(y).Count(row => LeadsShots(row[x]));
            markers += Invariant($",\"preference_PathGroup\":[{{\"groupID\":{way},\"pathIndex\":{pathIndex}}}]");
        }
        return Invariant($"{{\"x\":{x},\"y\":{y},{markers}}}");
    }

    private static bool LeadsShots(char sign) => sign is '1' or '2' or '3' or '+' or '|';

    private static string Invariant(FormattableString text) => FormattableString.Invariant(text);

    /// <summary>All level files that are generated from the sketches of a folder, each with its sketch.</summary>
    public static IReadOnlyList<(LevelSketch Sketch, string LevelFile)> InFolder(string levelsFolder)
    {
        SortedDictionary<int, LevelSketch> drawn = [];
        foreach (string path in Directory.EnumerateFiles(levelsFolder, "*.txt").Order(StringComparer.Ordinal))
        {
            LevelSketch sketch = new(path, File.ReadAllText(path));
            foreach (int id in sketch.LevelIds)
                if (!drawn.TryAdd(id, sketch))
                    throw new ContentFault(path, $"level {id} is also drawn in {Path.GetFileName(drawn[id].file)}");
        }
        return [.. drawn.Select(own => (own.Value, Path.Combine(levelsFolder, Invariant($"level{own.Key}.json"))))];
    }
}
