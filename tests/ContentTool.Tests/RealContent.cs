using System.IO;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Tests;

/// <summary>
/// The game's own content. It is loaded only once for all tests, because the logic has one set of tables for the whole process.
/// </summary>
internal static class RealContent
{
    private static readonly Lazy<PlainHost> Started = new(() => GameHost.Start());

    public static PlainHost Host => Started.Value;

    public static string Read(string file) => File.ReadAllText(Path.Combine(ContentFolder.FindRepositoryFolder("content"), file));
}
