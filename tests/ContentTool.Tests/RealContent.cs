using System.IO;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Tests;

/// <summary>The game's own content, loaded once for all tests; the logic has one set of tables for the whole program.</summary>
internal static class RealContent
{
    private static readonly Lazy<PlainHost> Started = new(() => GameHost.Start());

    public static PlainHost Host => Started.Value;

    /// <summary>Collects the tests that break a map or play on all of them: they take turns.</summary>
    public const string Maps = "maps";

    public static string Read(string file) => File.ReadAllText(Path.Combine(ContentFolder.FindRepositoryFolder("content"), file));
}
