using System.IO;
using System.Text.RegularExpressions;
using Gantry;
using Gantry.Drawing;
using RuneClash.Battle;
using RuneClash.ContentTool.Figurines;
using RuneClash.ContentTool.Figurines.Maps;
using RuneClash.ContentTool.Tables;
using RuneClash.ContentTool.Views;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Checks that colours, clips, effects, recipes and maps can be read, and finds names in them that don't exist. Bakes no figures, because
/// that takes too long.
/// </summary>
internal sealed class ModelCheck(ContentCheck check, string contentFolder)
{
    /// <summary>Members that list parts, actions or nodes by name. These names are not compared with the known members.</summary>
    private static readonly string[] ListsWithFreeNames = ["parts", "clips", "sounds", "effects", "nodes", "tracks"];

    /// <summary>
    /// The nodes of a figure that the game uses: where shots start and where the health bar hangs. FIRE_OFFSET_ is followed by a number.
    /// </summary>
    private static readonly string[] Nodes = ["hand", "top_node", "FIRE_OFFSET_"];

    /// <summary>
    /// The members that recipes, maps, clips and effects use. Only these are suggested for a misspelt one, because the code contains many
    /// other words.
    /// </summary>
    private string[] usedMembers = [];

    private readonly string models = Path.Combine(contentFolder, "models");

    public void Run()
    {
        Palette? palette = Read("palette.json", file => new Palette(file));
        ClipTexts? clips = Read("clips.json", file => new ClipTexts(file));
        CheckEffects();
        CheckUnusedEffects();
        string[] recipes = [.. check.NamesIn("models/recipes")];
        if (palette != null && clips != null)
            CheckRecipes(recipes, new FigureBaker(palette, clips));
        CheckKeys();
        CheckClips();
        CheckMaps(recipes, palette);
    }

    private void CheckEffects()
    {
        if (Read("effects.json", file => new EffectTexts(file)) is not { } effects)
            return;
        foreach ((string effect, string colour) in effects.All)
        {
            Effect[]? parts = Read(
                "effects.json",
                _ => effects.PartsOf(effect).Select(quality => effects.Bake(effect, colour, quality)).ToArray()
            );
            float end = (parts ?? []).Where(part => !part.Loops).SelectMany(part => part.Layers).Select(EndOf).DefaultIfEmpty().Max();
            if (
                parts is [{ Life: var life }, ..]
                && life < end - 0.001f
                && check.ReadDocument("models/effects.json")?["effects"]?[effect] is { } text
            )
                check.Add(
                    "models/effects.json",
                    text.Line,
                    "effects",
                    effect,
                    FormattableString.Invariant($"its particles need a 'life' of {end:0.00}, or they disappear suddenly")
                );
        }
        string[] names = [.. effects.All.Select(own => own.Effect).Distinct()];
        foreach (string recipe in check.FilesOf("models/recipes", "*.json"))
        foreach ((string action, DocNode own) in check.ReadDocument(recipe)?["effects"]?.Members ?? [])
            if (!names.Contains(own.Text))
                check.Add(recipe, own.Line, $"effects, {action}", own.Text, "there is no such effect" + Nearest.Hint(own.Text, names));
    }

    /// <summary>The time at which the last particle of a layer can disappear. 0 for layers that end with the flight of a shot.</summary>
    private static float EndOf(EffectLayer layer) =>
        layer.Is(EffectTrait.Head) || layer.Is(EffectTrait.Along)
            ? 0
            : layer.Emit.X + (layer.Emit.Y - layer.Emit.X) * (layer.Count - 1) / layer.Count + layer.Life.Y;

    private void CheckRecipes(string[] recipes, FigureBaker baker)
    {
        // The faults are found on all cores, but reported in the order of the recipes.
        ContentFault?[] faults =
        [
            .. recipes
                .Select(recipe => Path.Combine(models, "recipes", recipe + ".json"))
                .AsParallel()
                .AsOrdered()
                .Select(file => FaultOf(() => CheckRecipe(file))),
        ];
        foreach (ContentFault fault in faults.OfType<ContentFault>())
            check.Add(fault);

        void CheckRecipe(string file)
        {
            baker.Check(JsonText.Guard(file, () => Recipe.Read(file)));
            // also read what is not part of the mesh, such as "great"
            JsonText.Guard(file, () => new UnitLook(file));
        }
    }

    private void CheckMaps(string[] recipes, Palette? palette)
    {
        Dictionary<string, string> planes = [];
        bool canReadAll = true;
        foreach (string map in check.NamesIn("models/maps"))
        {
            MapText? text = Read($"maps/{map}.json", MapText.Read);
            foreach (string missing in (text?.Recipes ?? []).Except(recipes))
                check.Add($"models/maps/{map}.json", 0, "", missing, "no figure has this name" + Nearest.Hint(missing, recipes));
            canReadAll &= text != null;
            if (text != null && palette != null)
                CheckGround($"models/maps/{map}.json", palette);
            foreach (DocNode plane in text == null ? [] : check.ReadDocument($"models/maps/{map}.json")?["planes"]?.Items ?? [])
                if (!planes.TryAdd($"plane_{plane.Text}", map))
                    check.Add(
                        $"models/maps/{map}.json",
                        plane.Line,
                        "planes",
                        plane.Text,
                        $"is already in {planes[$"plane_{plane.Text}"]}.json; choose a new number"
                    );
        }
        string? previews = check.ReadOrNull("trees/previews.txt");
        foreach (Sheet.Row map in check.Tables["map"].Rows)
            if (map["PREVIEW_NAME"] != "" && previews?.Contains($"\n{map["PREVIEW_NAME"]}:", StringComparison.Ordinal) == false)
                check.AddCell("map", map, "PREVIEW_NAME", "trees/previews.txt has no preview of this name");
        foreach (Sheet.Row map in check.Tables["map"].Rows.Where(map => canReadAll && !planes.ContainsKey(map["BASE_PREFAB"])))
            check.AddCell(
                "map",
                map,
                "BASE_PREFAB",
                "no map in models/maps has this number in its planes" + Nearest.Hint(map["BASE_PREFAB"], planes.Keys)
            );
    }

    /// <summary>
    /// Finds misspelt members, which would be ignored, because nearly every member is optional. The tool itself reads these files, so the
    /// name of each valid member is a text in its code.
    /// </summary>
    private void CheckKeys()
    {
        HashSet<string> known = [.. WindowList.ReadWords(typeof(ModelCheck).Assembly).Where(static word => word.All(char.IsLetter))];
        string[] files =
        [
            .. check.FilesOf("models/recipes", "*.json"),
            .. check.FilesOf("models/maps", "*.json"),
            .. check.FilesOf("models", "*.json"),
        ];
        usedMembers = [.. files.Select(check.ReadDocument).OfType<DocNode>().SelectMany(MembersBelow).Where(known.Contains).Distinct()];
        foreach (string file in files.Where(static file => file.Count('/') > 1))
        {
            if (check.ReadDocument(file) is not { } root)
                continue;
            CheckKeys(file, root, known, false);
            if (root["card"] is { } card && !IsCard(card))
                check.Add(file, card.Line, "card", card.Text, "there is no such card or unit");
            foreach ((string node, DocNode own) in root["nodes"]?.Members ?? [])
                if (!IsNode(node))
                    check.Add(file, own.Line, "nodes", node, "the game uses no such node" + Nearest.Hint(node, Nodes));
        }
        foreach (
            (string file, string list) in new[]
            {
                ("models/clips.json", "clips"),
                ("models/effects.json", "effects"),
                ("models/effects.json", "sprites"),
            }
        )
            if (check.Has(file) && check.ReadDocument(file)?[list] is { } all)
                CheckKeys(file, all, known, true);
    }

    private static IEnumerable<string> MembersBelow(DocNode node) =>
        node
            .Members.SelectMany(static member => MembersBelow(member.Value).Prepend(member.Key))
            .Concat(node.Items.SelectMany(MembersBelow));

    /// <summary>Finds effects that nothing uses by name, for example because the name is misspelt.</summary>
    private void CheckUnusedEffects()
    {
        if (!check.Has("models/effects.json") || check.ReadDocument("models/effects.json")?["effects"] is not { } effects)
            return;
        string asked = string.Join(
            '\n',
            [
                .. WindowList.ReadWords(typeof(ModelCheck).Assembly),
                .. WindowList.ReadWords(typeof(SignalTableForGantry).Assembly),
                .. check
                    .FilesOf("models/recipes", "*.json")
                    .Concat(check.FilesOf("models/maps", "*.json"))
                    .Concat(check.FilesOf("signals", "*.json"))
                    .Concat(check.FilesBelow("layouts"))
                    .Select(check.ReadOrNull),
            ]
        );
        foreach ((string name, DocNode effect) in effects.Members)
            // An effect is named alone, as in "thump", or with folder and colour, as in "effects/smoke-white".
            if (!Regex.IsMatch(asked, $@"(^|[/""\s]){Regex.Escape(name)}($|[-""\s])", RegexOptions.Multiline))
                check.Add("models/effects.json", effect.Line, "effects", name, "nothing uses this effect");
    }

    /// <summary>Checks the soil and the colours of the ground, which are read only when the map is packed.</summary>
    private void CheckGround(string file, Palette palette)
    {
        DocNode? map = check.ReadDocument(file);
        if (map?["soil"] is { } soil && !Enum.IsDefined(typeof(enumTerrainType), soil.Text))
            check.Add(
                file,
                soil.Line,
                "soil",
                soil.Text,
                "there is no such ground" + Nearest.Hint(soil.Text, Enum.GetNames<enumTerrainType>())
            );
        foreach (DocNode layer in map?["ground"]?.Items ?? [])
        foreach (DocNode? paint in (IEnumerable<DocNode?>?)layer["paints"]?.Items ?? [layer["paint"]])
            if (paint != null && FaultOf(() => JsonText.Guard(file, () => palette.Colour(paint.Text))) is { } fault)
                check.Add(fault.Finding with { File = file, Line = paint.Line });
    }

    /// <summary>Units that cards summon beside their own have no card, so their figures name the unit itself.</summary>
    private bool IsCard(DocNode id) =>
        int.TryParse(id.Text, out int number)
        && ((string[])["card", "unit"]).Any(table => !check.Tables[table].IsThere || check.Tables[table].Find(number) != null);

    public static bool IsNode(string place) => Array.Exists(Nodes, name => name == place.TrimEnd([.. "0123456789"]));

    /// <summary>
    /// Finds clips that nothing plays, ways of moving without clips, and tracks without parts, for example because a name is misspelt. The clip <c>run.hop</c>
    /// replaces <c>run</c> for figures that move by <c>hop</c>. Clips whose names begin with <c>attack_</c> may wait for a recipe that uses
    /// them.
    /// </summary>
    private void CheckClips()
    {
        if (!check.Has("models/clips.json") || check.ReadDocument("models/clips.json")?["clips"] is not { } clips)
            return;
        DocNode[] figures = [.. check.FilesOf("models/recipes", "*.json").Select(check.ReadDocument).OfType<DocNode>()];
        HashSet<string> chosen =
        [
            .. figures.SelectMany(static figure => figure["clips"]?.Members ?? []).Select(static own => own.Value.Text),
        ];
        string[] parts =
        [
            "root",
            .. figures
                .SelectMany(static figure => figure["parts"]?.Members ?? [])
                .SelectMany(static part => (string?[])[part.Key, part.Value["mirror"]?.Text])
                .OfType<string>()
                .Distinct(),
        ];
        foreach ((string name, DocNode clip) in clips.Members)
        foreach ((string track, DocNode keys) in clip["tracks"]?.Members ?? [])
        {
            string part = track[..Math.Max(track.LastIndexOf('.'), 0)];
            if (!parts.Contains(part))
                check.Add("models/clips.json", keys.Line, $"clips, {name}", track, "no figure has this part" + Nearest.Hint(part, parts));
        }
        HashSet<string> moves = [.. figures.Select(static figure => figure["move"]?.Text).OfType<string>()];
        HashSet<string> knownMoves = ["walk", .. clips.Members.Select(static clip => clip.Key.Split('.')[^1])];
        foreach (string file in check.FilesOf("models/recipes", "*.json"))
            // if several figures have the same unknown way of moving, the name of the clip is probably wrong, which is reported below
            if (
                check.ReadDocument(file)?["move"] is { } move
                && !knownMoves.Contains(move.Text)
                && figures.Count(figure => figure["move"]?.Text == move.Text) == 1
            )
                check.Add(
                    file,
                    move.Line,
                    "move",
                    move.Text,
                    "there are no clips for this way of moving" + Nearest.Hint(move.Text, knownMoves)
                );
        string[] actions =
        [
            .. Enum.GetValues<enumUnitAni>().Select(static action => action.ToAniString()),
            .. check
                .FilesOf("signals", "*.json")
                .SelectMany(file => check.ReadDocument(file)?["actionList"]?.Items ?? [])
                .Select(static action => action["actionName"]?.Text ?? ""),
        ];
        HashSet<string> asked = [.. actions, .. WindowList.ReadWords(typeof(SignalTableForGantry).Assembly)];
        foreach (
            (string name, DocNode clip) in clips.Members.Where(clip =>
                !chosen.Contains(clip.Key) && !clip.Key.StartsWith("attack_", StringComparison.Ordinal)
            )
        )
        {
            string[] words = name.Split('.');
            if (words.Length == 1 && !asked.Contains(name))
                check.Add("models/clips.json", clip.Line, "clips", name, "nothing plays this clip" + Nearest.Hint(name, actions));
            else if (words.Length == 2 && clips[words[0]] == null && !actions.Contains(words[0]) && !chosen.Contains(words[0]))
                check.Add("models/clips.json", clip.Line, "clips", name, "nothing plays this clip" + Nearest.Hint(words[0], actions));
            else if (words.Length == 2 && clips[words[0]] != null && !moves.Contains(words[1]))
                check.Add("models/clips.json", clip.Line, "clips", name, "no figure moves in this way" + Nearest.Hint(words[1], moves));
        }
    }

    /// <param name="hasFreeNames">Whether the names of this node's members are not checked.</param>
    private void CheckKeys(string file, DocNode node, HashSet<string> known, bool hasFreeNames)
    {
        foreach ((string key, DocNode member) in node.Members)
        {
            if (!hasFreeNames && !known.Contains(key))
                check.Add(file, member.Line, "", key, "there is no such member" + Nearest.Hint(key, usedMembers));
            CheckKeys(file, member, known, !hasFreeNames && ListsWithFreeNames.Contains(key));
        }
        foreach (DocNode item in node.Items)
            CheckKeys(file, item, known, false);
    }

    private T? Read<T>(string name, Func<string, T> read)
        where T : class
    {
        string file = Path.Combine(models, name);
        T? text = null;
        if (FaultOf(() => text = JsonText.Guard(file, () => read(file))) is { } fault)
            check.Add(fault);
        return text;
    }

    private static ContentFault? FaultOf(Action read)
    {
        try
        {
            read();
            return null;
        }
        catch (ContentFault fault)
        {
            return fault;
        }
    }
}
