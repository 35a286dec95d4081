using System.Text.Json;
using Gantry;

namespace RuneClash.ContentTool.Sounds;

/// <summary>Reads the members of one object in a sound text. <see cref="Close"/> reports the members that were never read.</summary>
internal sealed class Fields
{
    private readonly DocNode node;
    private readonly DocNode? model;
    private readonly HashSet<string> asked = [];

    /// <param name="model">Contains the members that the object itself leaves out. null if there is none.</param>
    public Fields(DocNode node, TextPlace place, DocNode? model = null)
    {
        this.node = node;
        this.model = model;
        Place = place;
        if (!node.IsObject)
            place.Report(node, "must be an object");
    }

    public TextPlace Place { get; }

    public DocNode? Find(string key)
    {
        asked.Add(key);
        return node[key] ?? model?[key];
    }

    public double Number(string key, double otherwise, double least = double.MinValue, double most = double.MaxValue) =>
        Find(key) is { } value ? Place.Number(value, otherwise, least, most) : otherwise;

    public double Seconds(string key, double otherwise) => Number(key, otherwise, 0, TextPlace.Longest);

    /// <summary>A factor on pitches or times.</summary>
    public double Factor(string key) => Number(key, 1, 0.05, 20);

    public int Count(string key, int otherwise, int most) => (int)Number(key, otherwise, 1, most);

    public double[]? Numbers(string key, int fewest, int most, double least = double.MinValue, double highest = double.MaxValue) =>
        Find(key) is { } value && Place.Numbers(value, fewest, most, least, highest) is { Length: > 0 } numbers ? numbers : null;

    public Curve? Curve(string key) => Find(key) is { } value ? Place.Curve(value) : null;

    public bool Flag(string key, bool otherwise)
    {
        if (Find(key) is not { } value)
            return otherwise;
        if (value.Type is not (JsonTokenType.True or JsonTokenType.False))
            Place.Report(value, "must be true or false");
        return value.Type == JsonTokenType.True;
    }

    public string? Text(string key) => Find(key) is { } value ? Place.Text(value) : null;

    /// <summary>A member that must exist. Reports a fault if it is missing.</summary>
    public DocNode? Need(string key)
    {
        DocNode? value = Find(key);
        if (value == null && node.IsObject)
            Place.Report(node, key, "is missing");
        return value;
    }

    /// <summary>The members of an inner object.</summary>
    public IReadOnlyList<(string Key, DocNode Value)> Members(string key)
    {
        if (Find(key) is not { } value)
            return [];
        if (!value.IsObject)
            Place.Report(value, "must be an object");
        return value.Members;
    }

    public void Close()
    {
        foreach ((string key, DocNode value) in node.Members.Where(member => !asked.Contains(member.Key)))
            Place.Report(value, key, "there is no such member" + Nearest.Hint(key, asked));
    }
}
