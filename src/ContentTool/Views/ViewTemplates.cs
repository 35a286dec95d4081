/*
 * Turns the content folder into a sequence of products, each with a target path, the source files
 * it depends on and a function that writes it. Products goes through the signal files first, then
 * the shot recipes, then each effect in each of its colours. The writing functions read recipes
 * through UnitLook, build a JSON tree with UnitOf, ShotOf or EffectOf, and pass it to Write.
 * Signal files are completed by SignalRule or StateRule instead, or copied as they are. The
 * functions for shots and effects share one EffectTexts, which is loaded during the enumeration.
 */
using System.IO;
using System.Text;
using System.Text.Json.Nodes;
using RuneClash.ContentTool.Figurines;
using RuneClash.ContentTool.Packing;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Views;

/// <summary>
/// Makes the templates of units, shots and effects from <c>content/models</c>. Also makes the signal files of units, which say what happens
/// at which frame of an action. Authors write them in <c>content/signals</c>, and <see cref="SignalRule"/> and <see cref="StateRule"/>
/// complete them.
/// </summary>
public sealed class ViewTemplates : IContentKind
{
    /// <summary>
    /// Effects go to the same folder, but their target in Products spells it out, so the two must
    /// change together.
    /// </summary>
    internal const string ShotFolder = "fx/";

    private const string SignalMark = "_signal";

    /// <summary>
    /// Mark ends the file name of the template and Size scales its particles. An effect "heal" in
    /// green thus gives heal-green at 1, heal-green-small at 0.8 and heal-green-large at 1.5.
    /// </summary>
    private static readonly (string Mark, float Size)[] EffectSizes = [("", 1), ("-small", 0.8f), ("-large", 1.5f)];

    /// <summary>
    /// Runs lazily as the caller enumerates. Missing folders yield nothing. Signal files are parsed
    /// only when a product is written.
    /// </summary>
    public IEnumerable<Product> Products(string contentFolder)
    {
        string recipes = Path.Combine(contentFolder, "models", "recipes");
        string signals = Path.Combine(contentFolder, "signals");
        string effectFile = Path.Combine(contentFolder, "models", "effects.json");
        foreach (string file in Directory.Exists(signals) ? Directory.GetFiles(signals, "*.json") : [])
        {
            string name = Path.GetFileNameWithoutExtension(file);
            // "brask_signal" and "brask" both lead to the recipe brask.json, while the target
            // keeps the full name of the signal file.
            string unit = name.EndsWith(SignalMark, StringComparison.Ordinal) ? name[..^SignalMark.Length] : name;
            string recipe = Path.Combine(recipes, unit + ".json");
            string target = $"logics/unit/{name}.json";
            // The signals that all units share belong to no recipe, so this case comes before the
            // search for one. The ability table is a source too, because StateRule adds a track
            // for each ability with a sign.
            if (unit == SignalTable.CommonActionFileName)
            {
                string abilities = Path.Combine(contentFolder, "tables", "ability.csv");
                yield return new Product(
                    target,
                    [file, abilities],
                    to =>
                    {
                        JsonObject text = JsonNode.Parse(File.ReadAllText(file), documentOptions: JsonText.Relaxed)!.AsObject();
                        StateRule.Complete(text, Sheet.Parse("ability", File.ReadAllText(abilities)));
                        Write(text, to);
                    }
                );
                continue;
            }
            // Without a recipe there is nothing to complete the signals from, and no unit template
            // is made either.
            if (!File.Exists(recipe))
            {
                yield return Product.CopyOf(file, target);
                continue;
            }
            IReadOnlyList<string> sources = Recipe.FilesOf(recipe);
            yield return new Product(
                target,
                [file, .. sources],
                to =>
                {
                    JsonObject text = JsonNode.Parse(File.ReadAllText(file), documentOptions: JsonText.Relaxed)!.AsObject();
                    // Complete changes the tree in place, so each call parses the file afresh.
                    new SignalRule(new UnitLook(recipe)).Complete(text);
                    Write(text, to);
                }
            );
            // A unit gets its template only if it has a signal file, but the template's content
            // depends on the recipe alone.
            yield return new Product($"unit/{unit}.json", sources, to => Write(UnitOf(new UnitLook(recipe)), to));
        }
        // Shots need this file as well, because the colour of their streak comes from it.
        if (!File.Exists(effectFile))
            yield break;
        EffectTexts effects = JsonText.Guard(effectFile, () => new EffectTexts(effectFile));
        foreach (string shot in Directory.Exists(recipes) ? Directory.GetFiles(recipes, "shot-*.json") : [])
            yield return new Product(
                $"{ShotFolder}{Path.GetFileNameWithoutExtension(shot)}.json",
                [.. Recipe.FilesOf(shot), effectFile],
                to => Write(ShotOf(new UnitLook(shot), effects), to)
            );
        foreach ((string effect, string colour) in effects.All)
        foreach ((string mark, float size) in EffectSizes)
            yield return new Product(
                $"fx/{effect}-{colour}{mark}.json",
                [effectFile],
                to => Write(EffectOf(effects, effect, colour, size), to)
            );
    }

    private static JsonObject UnitOf(UnitLook look)
    {
        JsonObject stance = new();
        // IsBuilding is false for towers, so the two cases never overlap.
        if (look.IsTower)
        {
            stance["size"] = look.Id == "main-tower" ? 0.92f : 0.95f;
            stance["turn"] = 40;
            stance["lean"] = 0;
        }
        else
            stance["size"] = look switch
            {
                { IsBuilding: true } => 1.5f,
                { IsHerald: true } => 2,
                { Size: "small" } => 1.95f,
                _ => 1.83f,
            };
        // The radius grows with the figure: a base of 0.5 on a small unit gives 0.5 * 1.95 =
        // 0.975. The cast needs a float in the node. The Herald's 2 is one too, because the other
        // arms of its switch are floats.
        JsonObject actor = new()
        {
            ["standRadius"] = look.BaseRadius * ((float?)stance["size"] ?? 1),
            ["modelPrefab"] = "@models/" + look.Id,
            ["modelRoot"] = "#figure",
            ["skillGuidePrefab"] = "@fx/guides",
            ["unitLineRendererTemplate"] = "@fx/line",
        };
        if (look.IsTower || look.IsBuilding)
            actor["softness"] = look.IsTower ? 0.15f : 0.4f;
        if (look.IsTower)
        {
            actor["wornPrefab"] = $"@models/{look.Id}-damaged";
            actor["ruinPrefab"] = $"@models/{look.Id}-ruined";
        }
        JsonObject figure = new() { ["id"] = "figure", ["FigureStance"] = stance };
        // Both after-image parts sit on the figure, to which rushImages points. AfterImage starts
        // disabled, so no images trail the unit until something enables it.
        if (look.Rushes)
        {
            actor["rushImages"] = "#figure";
            figure["Component_AfterImage"] = new JsonObject
            {
                ["colorName"] = "_MainColor",
                ["characterColor"] = "ffc07a66",
                ["density"] = 0.07f,
                ["maxImageCount"] = 4,
            };
            figure["AfterImage"] = new JsonObject { ["enabled"] = false, ["MeshLifeTime"] = 0.28f };
        }
        JsonArray children = [figure];
        // Buildings get a side mark too, at 1.6, because UnitLook gives them the size "large". A
        // Herald's size is "normal" there, so it needs its own case.
        if (!look.IsTower && !look.IsSpell)
        {
            actor["sideMark"] = "#side";
            children.Add(
                new JsonObject
                {
                    ["id"] = "side",
                    ["scale"] = look switch
                    {
                        { IsHerald: true } => 1.4f,
                        { Size: "small" } => 0.85f,
                        { Size: "large" } => 1.6f,
                        _ => 1.1f,
                    },
                    ["Particles"] = new JsonObject { ["Effect"] = "@effects/side-blue" },
                }
            );
        }
        return new JsonObject
        {
            ["name"] = look.Id,
            ["UnitActor"] = actor,
            ["children"] = children,
        };
    }

    private static JsonObject ShotOf(UnitLook look, EffectTexts effects)
    {
        // Glow and streak are siblings of the body and don't inherit its scale, so Middle
        // multiplies by the same number: a joint at 0.5 puts them at 0.95.
        const float size = 1.9f;
        string glow = effects.GlowOf(look.Colour);
        JsonObject Body()
        {
            JsonObject body = new() { ["use"] = "@models/" + look.Id, ["scale"] = size };
            // burning shots flicker
            if (look.Colour == "red")
            {
                // The controller below finds its renderer by this id.
                body["id"] = "body";
                // The curve starts and ends at 1, so it repeats without a jump, about every 0.14
                // seconds.
                body["KfxShaderController_Float"] = new JsonObject
                {
                    ["renderers_"] = new JsonArray("#body"),
                    ["shaderPropertyName"] = "_DiffuseRampIntensity",
                    // pairs of time and brightness; the curve runs `speed` times a second
                    ["curve"] = JsonNode.Parse("[[0, 1], [0.5, 1.45], [1, 1]]"),
                    ["curveMultiple"] = 1,
                    ["speed"] = 7,
                };
            }
            return body;
        }
        // Makes a new array for each call, because a JSON node can have only one parent and adding
        // it a second time throws.
        JsonArray Middle() => new(0, look.Middle * size, 0);
        return new JsonObject
        {
            ["name"] = look.Id,
            ["children"] = new JsonArray(
                Body(),
                new JsonObject
                {
                    ["name"] = "glow",
                    ["pos"] = Middle(),
                    ["Particles"] = new JsonObject { ["Effect"] = "@effects/flight-" + look.Colour },
                },
                new JsonObject
                {
                    ["name"] = "streak",
                    ["pos"] = Middle(),
                    ["LineStrip"] = new JsonObject
                    {
                        ["StartWidth"] = 0.7f,
                        ["EndWidth"] = 0,
                        ["StartColor"] = glow + "d0",
                        ["EndColor"] = glow + "00",
                    },
                    ["ShotStreak"] = new JsonObject(),
                }
            ),
        };
    }

    /// <summary>
    /// The template of an effect. The particles and the <paramref name="size"/> belong to child objects, because the game replaces the size
    /// of the root when it plays the effect.
    /// </summary>
    private static JsonObject EffectOf(EffectTexts effects, string effect, string colour, float size)
    {
        // Baked here only to learn the duration; the children refer to the particles by name. A
        // looping effect gets the lifetime 0 instead of its own. The three sizes share these
        // particles and differ only in the scale of the children.
        Gantry.Effect baked = effects.Bake(effect, colour);
        return new JsonObject
        {
            ["name"] = $"{effect}-{colour}",
            ["FX"] = new JsonObject { ["lifeTime"] = baked.Loops ? 0 : baked.Life },
            ["children"] = new JsonArray([
                .. effects
                    .PartsOf(effect)
                    .Select(quality => new JsonObject
                    {
                        ["name"] = "bits" + quality,
                        // at lower qualities, the game leaves out objects with the tags of higher ones
                        ["tag"] = quality == "" ? "" : "fx" + quality,
                        ["scale"] = size,
                        ["Particles"] = new JsonObject
                        {
                            ["Effect"] = $"@effects/{effect}-{colour}{(quality == "" ? "" : "-" + quality)}",
                            ["PlaysByItself"] = false,
                        },
                    }),
            ]),
        };
    }

    /// <summary>
    /// Writes UTF-8 without a byte order mark and leaves the stream open for the caller.
    /// </summary>
    private static void Write(JsonObject text, Stream to) => to.Write(Encoding.UTF8.GetBytes(text.ToJsonString()));
}
