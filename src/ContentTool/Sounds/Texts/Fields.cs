using System.Text.Json;
using Gantry;

namespace RuneClash.ContentTool.Sounds;

/// <summary>One object of a sound text, asked by key. <see cref="Close"/> tells the keys that nobody asked for.</summary>
internal sealed class Fields
{
    private readonly DocNode node;
    private readonly DocNode? model;
    private readonly HashSet<string> asked = [];

    /// <param name="model">Has what the object itself leaves out.</param>
    public Fields(DocNode node, TextPlace place, DocNode? model = null)
    {
        this.node = node;
        this.model = model;
        Place = place;
        if (!node.IsObject)
            place.Tell(node, "must be an object");
    }

    public TextPlace Place { get; }

    public DocNode? Find(string key)
    {
        asked.Add(key);
        return node[key] ?? model?[key];
    }

    public double Number(string key, double usual, double least = double.MinValue, double most = double.MaxValue) =>
        Find(key) is { } value ? Place.Number(value, usual, least, most) : usual;

    public double Seconds(string key, double usual) => Number(key, usual, 0, TextPlace.Longest);

    /// <summary>A factor on pitches or times.</summary>
    public double Factor(string key) => Number(key, 1, 0.05, 20);

    public int Count(string key, int usual, int most) => (int)Number(key, usual, 1, most);

    public double[]? Numbers(string key, int fewest, int most, double least = double.MinValue, double highest = double.MaxValue) =>
        Find(key) is { } value && Place.Numbers(value, fewest, most, least, highest) is { Length: > 0 } numbers ? numbers : null;

    public Curve? Curve(string key) => Find(key) is { } value ? Place.Curve(value) : null;

    public bool Flag(string key, bool usual)
    {
        if (Find(key) is not { } value)
            return usual;
        if (value.Type is not (JsonTokenType.True or JsonTokenType.False))
            Place.Tell(value, "must be true or false");
        return value.Type == JsonTokenType.True;
    }

    public string? Text(string key) => Find(key) is { } value ? Place.Text(value) : null;

    /// <summary>What must be there; a fault is told when it is not.</summary>
    public DocNode? Need(string key)
    {
        DocNode? value = Find(key);
        if (value == null && node.IsObject)
            Place.Tell(node, key, "is missing");
        return value;
    }

    /// <summary>The members of an inner object, each with its name.</summary>
    public IReadOnlyList<(string Key, DocNode Value)> Members(string key)
    {
        if (Find(key) is not { } value)
            return [];
        if (!value.IsObject)
            Place.Tell(value, "must be an object");
        return value.Members;
    }

    public void Close()
    {
        foreach ((string key, DocNode value) in node.Members.Where(member => !asked.Contains(member.Key)))
            Place.Tell(value, key, "is no key here" + Nearest.Hint(key, asked));
    }
}
