using System.IO;
using System.Text.Json;

namespace RuneClash.ContentTool.Figurines.Maps;

/// <summary>An object that stands on a map, built from a recipe.</summary>
/// <param name="Side">Colours of the painted parts: 0 = those of the viewing player, 1 = those of the enemy, null = wood.</param>
internal readonly record struct Stand(string Recipe, Vec3 At, float Yaw, float Size, int? Side = null);

/// <summary>The text of a map: its ground, the low things on it, and what stands round the board.</summary>
internal sealed class MapText
{
    /// <summary>Half the width of the field in squares, without the margin under the rim.</summary>
    public const float HalfColumns = 11;

    /// <summary>Half the length of the field in squares, without the margin under the rim.</summary>
    public const float HalfRows = 22;

    private const float RimHeight = 0.18f;
    private const float TableHeight = -1.2f;

    /// <summary>The things on the table, which are the same for all maps: recipe, x, z, rotation in degrees, size.</summary>
    private static readonly Stand[] Table =
    [
        OnTable("table-books", -19.5f, -15, 96, 1),
        OnTable("table-candle", -17.6f, -5.5f, 0, 0.78f),
        OnTable("table-dice", -16.8f, 3.5f, 20, 0.9f),
        OnTable("table-cards", -18.4f, 10, 70, 1),
        OnTable("table-mug", -19.6f, 20, 200, 0.95f),
        OnTable("table-coins", -16.6f, -21.8f, 0, 0.9f),
        OnTable("table-coins", 6, -28.4f, 40, 1),
        OnTable("table-dice", -3, 28.6f, 60, 0.9f),
        OnTable("table-cards", 10, 28.8f, 10, 1),
        OnTable("table-coins", -16.4f, 15.2f, 90, 0.8f),
    ];

    /// <param name="second">The map of the second half. null if it is the same as the first.</param>
    public MapText(JsonElement root, JsonElement? second = null)
    {
        Halves = [root, second ?? root];
        IsMixed = second != null;
        for (int half = 0; half < 2; half++)
            foreach (JsonElement p in List("props", half))
            {
                // recipe, column, row, rotation in degrees, size, and sometimes the height
                Vec3 at = FieldAt(p[1].GetSingle(), p[2].GetSingle(), half) with
                {
                    Y = p.GetArrayLength() > 5 ? p[5].GetSingle() : 0,
                };
                Props.Add(new Stand(p[0].GetString()!, at, p[3].GetSingle() + half * 180, p[4].GetSingle()));
            }
        // recipe, x, z, rotation in degrees, size
        foreach (JsonElement p in List("frame"))
            Frame.Add(
                new Stand(p[0].GetString()!, new Vec3(p[1].GetSingle(), RimHeight, p[2].GetSingle()), p[3].GetSingle(), p[4].GetSingle())
            );

        string rim = root.Need("rim").GetString()!;
        Board.AddRange(Frame);
        Board.Add(new Stand(rim, Vec3.Zero, 0, 1));
        for (int half = 0; half < 2; half++)
            Board.Add(new Stand(rim.Replace("rim", "inlay"), Vec3.Zero, half * 180, 1, half));
        Board.AddRange(Table);
    }

    public static MapText Read(string first, string second) =>
        new(JsonText.Guard(first, () => JsonText.Read(first)), JsonText.Guard(second, () => JsonText.Read(second)));

    public static MapText Read(string file) => JsonText.Guard(file, () => new MapText(JsonText.Read(file)));

    /// <summary>
    /// The texts of both halves. If the players have different maps, the rim and what stands on it come from the map of the first half.
    /// </summary>
    public JsonElement[] Halves { get; }

    public bool IsMixed { get; }

    public JsonElement Root => Halves[0];

    /// <summary>The things on the field. Unlike <see cref="Board"/>, they are not turned towards the viewer.</summary>
    public List<Stand> Props { get; } = [];

    /// <summary>What stands on the rim.</summary>
    public List<Stand> Frame { get; } = [];

    /// <summary>
    /// The rim, what stands on it, and the things on the table. The game turns them towards the viewer. So both players see them at the
    /// same places on the screen, where they never hide a unit.
    /// </summary>
    public List<Stand> Board { get; } = [];

    public IEnumerable<string> Recipes => Props.Concat(Board).Select(s => s.Recipe).Distinct();

    /// <summary>The name of a board. It consists of two names if its halves come from different maps.</summary>
    public static string IdOf(string first, string second) =>
        first == second
            ? Path.GetFileNameWithoutExtension(first)
            : $"{Path.GetFileNameWithoutExtension(first)}+{Path.GetFileNameWithoutExtension(second)}";

    /// <summary>The places where towers darken the ground. The battle adds the towers themselves.</summary>
    public IEnumerable<(Vec3 At, float Radius)> TowerSpots()
    {
        for (int half = 0; half < 2; half++)
        {
            if (!Halves[half].TryGetProperty("towers", out JsonElement towers))
                continue;
            JsonElement main = towers.Need("main");
            yield return (FieldAt(main[0].GetSingle(), main[1].GetSingle(), half), 1.9f);
            foreach (JsonElement side in towers.Need("side").EnumerateArray())
                yield return (FieldAt(side[0].GetSingle(), side[1].GetSingle(), half), 1.35f);
        }
    }

    public static Vec3 FieldAt(float column, float row, int half) =>
        half == 0 ? new Vec3(column - HalfColumns, 0, row - HalfRows) : new Vec3(HalfColumns - column, 0, HalfRows - row);

    private static Stand OnTable(string recipe, float x, float z, float yaw, float size) =>
        new(recipe, new Vec3(x, TableHeight, z), yaw, size);

    private IEnumerable<JsonElement> List(string key, int half = 0) =>
        Halves[half].TryGetProperty(key, out JsonElement list) ? list.EnumerateArray() : [];
}
