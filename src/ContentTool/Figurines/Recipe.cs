using System.IO;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace RuneClash.ContentTool.Figurines;

/// <summary>The text of a figure, merged with the text of the recipe that it names as <c>like</c>.</summary>
internal sealed class Recipe
{
    private Recipe(string id, JsonElement root, IReadOnlyList<string> files)
    {
        Id = id;
        Root = root;
        Files = files;
    }

    public string Id { get; }

    public JsonElement Root { get; }

    /// <summary>
    /// The recipe's own file and the files of all recipes that it is based on. A change in any of them can change the figure.
    /// </summary>
    public IReadOnlyList<string> Files { get; }

    public static Recipe Read(string file)
    {
        List<string> files = new();
        JsonObject merged = Merge(file, files);
        return new Recipe(Path.GetFileNameWithoutExtension(file), JsonSerializer.SerializeToElement(merged), files);
    }

    /// <summary>
    /// The same as <see cref="Files"/>, but faster: most recipes are not based on others, so their JSON need not be parsed.
    /// </summary>
    public static IReadOnlyList<string> FilesOf(string file) =>
        File.ReadAllText(file).Contains("\"like\"", System.StringComparison.Ordinal) ? Read(file).Files : [file];

    private static JsonObject Merge(string file, List<string> files)
    {
        if (files.Contains(file))
            throw new ContentFault(file, "is based on itself by \"like\"");
        files.Add(file);
        JsonObject own = JsonObject.Create(JsonText.Read(file)) ?? throw new ContentFault(file, "a recipe must be a JSON object");
        if (own["like"] is not { } like)
            return own;

        string model = Path.Combine(Path.GetDirectoryName(file)!, like.GetValue<string>() + ".json");
        if (!File.Exists(model))
            throw new ContentFault(file, $"is like '{like}', which does not exist");
        JsonObject result = Merge(model, files);
        foreach ((string? key, JsonNode? value) in own)
        {
            if (key == "like")
                continue;
            if (key != "parts" || result["parts"] is not JsonObject parts)
            {
                result[key] = value?.DeepClone();
                continue;
            }
            foreach ((string? name, JsonNode? part) in value!.AsObject())
            {
                if (part == null)
                    parts.Remove(name);
                else
                    parts[name] = part.DeepClone();
            }
        }
        return result;
    }
}
