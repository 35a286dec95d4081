using System.IO;
using System.Reflection;

namespace RuneClash.ContentTool.Packing;

/// <summary>A file of the asset folder (usually <c>packed/</c>), and what it is made from.</summary>
/// <param name="Target">Path below the asset folder, with <c>/</c> between folders.</param>
/// <param name="Sources">
/// The files that the product depends on. If one changes, the product is made again, unless its <see cref="Digest"/> stays the same.
/// </param>
/// <param name="Make">
/// Writes the product. Runs on any thread, and throws a <see cref="ContentFault"/> if the author must correct something.
/// </param>
public sealed record Product(string Target, IReadOnlyList<string> Sources, Action<Stream> Make)
{
    /// <summary>
    /// Hash of the parts of the sources that the product depends on. If only other parts change, the product is not made again. null = the
    /// whole sources count.
    /// </summary>
    public string? Digest { get; init; }

    /// <summary>
    /// Roughly the time in milliseconds that it takes to make the product. Products with most effort are made first, and the progress is
    /// measured by it.
    /// </summary>
    public int Effort { get; init; } = 1;

    /// <summary>A product that is an exact copy of its source.</summary>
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

/// <summary>
/// One kind of content. <see cref="Products"/> is called in every run, so it must be fast. Only products that are out of date are then
/// made.
/// </summary>
public interface IContentKind
{
    /// <summary>
    /// Changes when the code that makes this kind of content changes. All its products are then made again. By default, every change of the
    /// tool counts.
    /// </summary>
    string Rules => MarkOf("Rules");

    IEnumerable<Product> Products(string contentFolder);

    /// <summary>The hash that the build has calculated for a group of source files. See MarkRules in ContentTool.csproj.</summary>
    /// <param name="small">
    /// Whether the products are made for the option `--small`. The hash differs then, so that they are made again when the option changes.
    /// </param>
    static string MarkOf(string sources, bool small = false) =>
        typeof(IContentKind).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().First(mark => mark.Key == sources).Value!
        + (small ? "s" : "");
}
