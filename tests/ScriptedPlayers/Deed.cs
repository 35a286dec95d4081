using K.HTTP;

namespace RuneClash.HomeServer.Scripted;

/// <summary>One thing that a player does, and what must have changed when it is done.</summary>
/// <param name="Changes">All of them; none for a number = something.</param>
internal sealed record Deed(Request Request, params (string Name, long? More)[] Changes)
{
    /// <summary>Goods come with it that chance picks.</summary>
    public bool HasGoods { get; init; }

    /// <summary>It can be done whatever the clock says, and stays done when the clock is right again.</summary>
    public bool IsOfAnyDay { get; init; }

    /// <summary>A battle comes first, and this may change too, as it goes.</summary>
    public string[]? Battle { get; init; }

    public bool IsWhole(Dictionary<string, long> changes)
    {
        long[] others =
        [
            .. changes
                .Where(change => !Changes.Any(expected => expected.Name == change.Key) && Battle?.Contains(change.Key) != true)
                .Select(static change => change.Value),
        ];
        return Changes.All(expected => changes.TryGetValue(expected.Name, out long more) && (expected.More ?? more) == more)
            && (HasGoods ? others.Length > 0 && others.All(static more => more > 0) : others.Length == 0);
    }
}
