using System.IO;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using RuneClash.ContentTool.Figurines;
using RuneClash.ContentTool.Figurines.Maps;
using RuneClash.ContentTool.Packing;

namespace RuneClash.ContentTool.Views;

/// <summary>
/// The templates of the board with the table on which it lies, and with the things that move on and around it. There is one for each
/// combination of two maps, because each player brings his own. At double mana, effects in the colour of the player's own Herald appear. In
/// extra time, torches burn on each side in the colour of its Herald.
/// </summary>
public sealed class PlaneTemplates : IContentKind
{
    private static readonly (string Colour, string Flag)[] Colours =
    [
        ("white", "WHITE"),
        ("blue", "BLUE"),
        ("black", "BLACK"),
        ("red", "RED"),
        ("green", "GREEN"),
    ];

    /// <summary>
    /// Places (x, z) of the effects at double mana. The blue player sees them behind and beside the field, where they hide no units. The
    /// red player looks from the other side, so he sees the first five in front of the field.
    /// </summary>
    private static readonly (float X, float Z)[] Far =
    [
        (-12.6f, -20),
        (-12.6f, -10),
        (-12.6f, 0),
        (-12.6f, 10),
        (-12.6f, 20),
        (-4, -24.4f),
        (-4, 24.4f),
        (6, -24.4f),
        (6, 24.4f),
    ];

    /// <summary>The columns in the middle of the two lanes.</summary>
    private static readonly float[] Lanes = [4.5f, 17.5f];

    /// <summary>The row of the places where the ground reacts to steps. Their radius of 2.4 reaches to the middle line.</summary>
    private const float LastRow = 19.6f;

    /// <summary>The x coordinates of the torches at each end.</summary>
    private static readonly float[] Side = [-10, -5, 0, 5, 10];

    public IEnumerable<Product> Products(string contentFolder)
    {
        string folder = Path.Combine(contentFolder, "models", "maps");
        // The list `planes` of a map contains the numbers of the boards that look like it. The table `map` refers to board 3 as "plane_3".
        (string File, int Plane)[] planes =
        [
            .. (Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json") : []).SelectMany(static file =>
                ListOf(JsonText.Read(file), "planes").Select(plane => (file, plane.GetInt32()))
            ),
        ];
        foreach ((string first, int own) in planes)
        foreach ((string second, int other) in planes)
        {
            string name = own == other ? $"plane_{own}" : $"plane_{own}_{other}";
            yield return new Product($"maps/{name}.json", [.. new[] { first, second }.Distinct()], to => Write(first, second, name, to));
        }
    }

    private static void Write(string first, string second, string name, Stream to)
    {
        JsonObject plane = JsonText.Guard(
            first,
            () => PlaneOf(JsonText.Read(first), JsonText.Read(second), MapText.IdOf(first, second), name)
        );
        to.Write(Encoding.UTF8.GetBytes(plane.ToJsonString()));
    }

    private static JsonObject PlaneOf(JsonElement map, JsonElement second, string id, string name) =>
        new()
        {
            ["name"] = name,
            ["GamePlane"] = new JsonObject
            {
                ["runeclashColorObjectsContainor"] = new JsonArray("#double"),
                ["left_ExtraTimeColorObjectsContainor"] = new JsonArray("#left"),
                ["right_ExtraTimeColorObjectsContainor"] = new JsonArray("#right"),
            },
            ["children"] = new JsonArray(
                new JsonObject
                {
                    ["id"] = "map",
                    ["use"] = "@maps/" + id,
                    ["BoardOfViewer"] = new JsonObject(),
                },
                new JsonObject
                {
                    ["id"] = "round",
                    ["BoardOfViewer"] = new JsonObject(),
                    ["children"] = new JsonArray(new JsonObject { ["id"] = "board", ["children"] = RoundBoard(map) }),
                },
                new JsonObject { ["id"] = "on", ["children"] = OnField(map, second) },
                SoilOf(map, half: 0),
                SoilOf(second, half: 1),
                InColours(
                    "double",
                    colour =>
                        [
                            Standing("@effects/wave-" + colour, Vec3.Zero),
                            .. Far.Select(spot => Standing("@effects/glory-" + colour, new Vec3(spot.X, 0, spot.Z))),
                        ]
                ),
                InColours("left", colour => Side.Select(x => Standing("@effects/torch-" + colour, new Vec3(x, 0, -23.6f)))),
                InColours("right", colour => Side.Select(x => Standing("@effects/torch-" + colour, new Vec3(x, 0, 23.6f))))
            ),
        };

    /// <summary>
    /// What moves round the board: the light of the candle, and the things in the list <c>life</c> of the map, each as [what, x, y, z,
    /// turn, size]. <c>BoardOfViewer</c> turns them, so that both players see them at the same places.
    /// </summary>
    private static JsonArray RoundBoard(JsonElement map)
    {
        JsonArray things =
        [
            new JsonObject
            {
                ["id"] = "lamp",
                ["pos"] = At(new Vec3(-17.6f, -1.1f, -5.5f)),
                // "Chest" is the height of the candle's flame above "pos"
                ["Particles"] = new JsonObject { ["Effect"] = "@effects/lamp-red", ["Chest"] = 4.3f },
            },
        ];
        foreach (JsonElement one in ListOf(map, "life"))
            things.Add(
                Standing(
                    one[0].GetString()!,
                    new Vec3(one[1].GetSingle(), one[2].GetSingle(), one[3].GetSingle()),
                    one[4].GetSingle(),
                    one[5].GetSingle()
                )
            );
        return things;
    }

    /// <summary>
    /// The things on the field, in both halves. The list <c>alive</c> of a map contains them as [what, column, row, turn, size].
    /// </summary>
    private static JsonArray OnField(JsonElement map, JsonElement second)
    {
        JsonArray things = [];
        for (int half = 0; half < 2; half++)
            foreach (JsonElement one in ListOf(half == 0 ? map : second, "alive"))
                things.Add(
                    Standing(
                        one[0].GetString()!,
                        MapText.FieldAt(one[1].GetSingle(), one[2].GetSingle(), half),
                        one[3].GetSingle() + half * 180,
                        one[4].GetSingle()
                    )
                );
        return things;
    }

    /// <summary>The places in both lanes, next to the middle line, where the ground reacts to steps.</summary>
    private static JsonObject SoilOf(JsonElement map, int half)
    {
        JsonArray spots = [];
        JsonArray names = [];
        foreach (float column in Lanes)
        {
            string id = $"soil{half}-{names.Count}";
            names.Add("#" + id);
            spots.Add(
                new JsonObject
                {
                    ["id"] = id,
                    ["pos"] = At(MapText.FieldAt(column, LastRow, half)),
                    ["KfxUnitTerrainEffect"] = new JsonObject { ["radius"] = 2.4f },
                }
            );
        }
        return new JsonObject
        {
            ["id"] = $"soil{half}",
            ["KfxUnitTerrainEffectGroup"] = new JsonObject { ["terrainType"] = map.Text("soil", "Normal"), ["terrainEffects"] = names },
            ["children"] = spots,
        };
    }

    private static JsonObject InColours(string id, Func<string, IEnumerable<JsonObject>> things) =>
        new()
        {
            ["id"] = id,
            ["ColorObjectsContainor"] = new JsonObject
            {
                ["ColorContainorList"] = new JsonArray([
                    .. Colours.Select(colour => new JsonObject
                    {
                        ["color"] = colour.Flag,
                        ["targetObjects"] = new JsonArray($"#{id}-{colour.Colour}"),
                    }),
                ]),
            },
            ["children"] = new JsonArray([
                .. Colours.Select(colour => new JsonObject
                {
                    ["id"] = $"{id}-{colour.Colour}",
                    ["active"] = false,
                    ["children"] = new JsonArray([.. things(colour.Colour)]),
                }),
            ]),
        };

    private static JsonObject Standing(string what, Vec3 at, float turn = 0, float size = 1)
    {
        JsonObject thing = new() { ["pos"] = At(at), ["scale"] = size };
        if (turn != 0)
            thing["rot"] = new JsonArray(0, turn, 0);
        if (what.StartsWith("@effects/", StringComparison.Ordinal))
            thing["Particles"] = new JsonObject { ["Effect"] = what };
        else
            thing["use"] = what;
        return thing;
    }

    private static JsonArray At(Vec3 place) => new(place.X, place.Y, place.Z);

    private static IEnumerable<JsonElement> ListOf(JsonElement map, string key) =>
        map.TryGetProperty(key, out JsonElement list) ? list.EnumerateArray() : [];
}
