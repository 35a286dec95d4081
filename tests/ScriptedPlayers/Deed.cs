using K.HTTP;

namespace RuneClash.HomeServer.Scripted;

/// <summary>A request of a player, and what must have changed when it was carried out.</summary>
/// <param name="Changes">Names and amounts of the expected changes. null as an amount allows any change.</param>
internal sealed record Deed(Request Request, params (string Name, long? More)[] Changes)
{
    /// <summary>The request also brings goods that <see cref="Changes"/> doesn't name.</summary>
    public bool HasGoods { get; init; }

    /// <summary>
    /// The request doesn't depend on the date. It is possible while the server's clock is wrong, and its result stays valid when the clock
    /// is right again.
    /// </summary>
    public bool IsOfAnyDay { get; init; }

    /// <summary>Names of the values that a battle before the request may change, too; null = there is no battle.</summary>
    public string[]? Battle { get; init; }

    /// <summary>
    /// True if all expected changes have happened. Apart from them and from the values in <see cref="Battle"/>, nothing may have changed.
    /// With <see cref="HasGoods"/>, however, something else must have increased, and nothing else may have decreased.
    /// </summary>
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
