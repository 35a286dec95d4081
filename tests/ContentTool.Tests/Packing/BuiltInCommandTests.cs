/*
 * Checks which target folders BuiltInCommand agrees to write. Each run gets a content folder and a
 * target below one temporary root, and its exit code tells whether it did the work (0) or refused
 * (1).
 */
using System.IO;

namespace RuneClash.ContentTool.Tests.Packing;

public sealed class BuiltInCommandTests : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory().FullName;

    [Fact]
    public void Only_folders_that_the_command_has_created_are_replaced()
    {
        Write("content/layouts/_Scenes/main.json");
        Write("packed/logics/table/card.csv");
        Write("packed/ui/title.json");
        // Refused while packed has no .ledger. The same target succeeds once that file is written.
        Assert.Equal(1, Run("new"));
        Write("packed/.ledger");

        // The order matters: the second "new" replaces what the first created. The other two
        // targets hold files from elsewhere and must stay untouched.
        Assert.Equal([0, 0, 1, 1], new[] { "new", "new", "packed", "content/layouts" }.Select(Run));

        Assert.True(File.Exists(Path.Combine(root, "content/layouts/_Scenes/main.json")));
        Assert.True(File.Exists(Path.Combine(root, "packed/ui/title.json")));
        Assert.True(File.Exists(Path.Combine(root, "new/ui/title.json")));
    }

    public void Dispose() => Directory.Delete(root, true);

    private void Write(string file)
    {
        string path = Path.Combine(root, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, "x");
    }

    private int Run(string target) =>
        new BuiltInCommand().Execute(
            null!,
            new BuiltInCommand.Settings { Content = Path.Combine(root, "content"), Out = Path.Combine(root, target) },
            default
        );
}
