using System.IO;
using System.Reflection;

namespace RuneClash.ContentTool.Packing;

/// <summary>One file of the asset folder and what it is made from.</summary>
/// <param name="Target">Path below the asset folder, with "/" between folders.</param>
/// <param name="Sources">Every file whose change must make it anew.</param>
/// <param name="Make">Writes it. Runs on any thread; throws a <see cref="ContentFault"/> for what the author has to mend.</param>
public sealed record Product(string Target, IReadOnlyList<string> Sources, Action<Stream> Make)
{
    /// <summary>For what is only a part of its sources: changes exactly when the product does, and counts in their place.</summary>
    public string? Digest { get; init; }

    /// <summary>Roughly the milliseconds that it takes: the longest are made first, and tell how far all is.</summary>
    public int Effort { get; init; } = 1;

    /// <summary>Files that are taken over as they are.</summary>
    public static Product CopyOf(string source, string target) =>
        new(
            target,
            [source],
            to =>
            {
                using FileStream from = File.OpenRead(source);
                from.CopyTo(to);
            }
        );
}

/// <summary>One kind of content. Names its products quickly; the work itself is done only for those that are out of date.</summary>
public interface IContentKind
{
    /// <summary>Changes whenever the rules for this kind do; all its products are then made anew. By default with every change of the tool.</summary>
    string Rules => MarkOf("Rules");

    IEnumerable<Product> Products(string contentFolder);

    /// <summary>The build marks the state of some sources: their products take too long to be made after every change of the tool.</summary>
    /// <param name="small">Made another way, to take less room.</param>
    static string MarkOf(string sources, bool small = false) =>
        typeof(IContentKind).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().First(mark => mark.Key == sources).Value!
        + (small ? "s" : "");
}
