/*
 * Checks that Packer makes only what is needed and never mixes old and new results after a fault.
 * The tests write small files to a content folder, run a packer with the simple content kind
 * Copies, and compare the counts of its result and the files in the packed folder. The list made
 * records which files were really worked on, so a test clears it before the run it wants to watch.
 */
using System.IO;
using System.Threading.Tasks;
using RuneClash.ContentTool.Packing;

namespace RuneClash.ContentTool.Tests.Packing;

public sealed class PackerTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("packer").FullName;
    private readonly List<string> made = [];

    [Fact]
    public void Only_changed_files_are_packed_again()
    {
        Write("a", "1");
        Write("b", "2");
        // The counts are made, kept and removed, in this order.
        Assert.Equal((2, 0, 0), Pack());
        Assert.Equal((0, 2, 0), Pack());

        Write("a", "changed");
        File.Delete(Path.Combine(folder, "content", "b"));
        Write("c", "3");
        made.Clear();
        // The changed a and the new c are made, and the result of the deleted b is removed.
        Assert.Equal((2, 0, 1), Pack());
        Assert.Equal(["a", "c"], made.Order());
        Assert.Equal(["a=changed", "c=3"], Packed());

        File.Delete(Path.Combine(folder, "packed", "a.out"));
        // The source of a is unchanged, but its packed file is gone, so it is made again while c
        // is kept.
        Assert.Equal((1, 1, 0), Pack());
    }

    /// <summary>The game ignores the case of names, and would still find the old file.</summary>
    [Fact]
    public void A_file_whose_name_changes_only_its_case_replaces_the_old_one()
    {
        Write("Goods", "1");
        Pack();
        File.Delete(Path.Combine(folder, "content", "Goods"));
        Write("goods", "2");

        // The old spelling counts as removed and the new one as made. The next run must keep the
        // file, so the removal must not have hit the new one.
        Assert.Equal((1, 0, 1), Pack());
        Assert.Equal(["goods=2"], Packed());
        Assert.Equal((0, 1, 0), Pack());
    }

    [Fact]
    public void A_fault_is_reported_and_the_last_good_file_is_kept()
    {
        Write("a", "1");
        Pack();
        Write("a", "bad");

        PackResult result = Run();

        Assert.Contains("a: bad", Assert.Single(result.Faults));
        Assert.Equal(["a=1"], Packed());
        // A second run must report the fault again, so a failed file may not be remembered as
        // finished.
        Assert.Single(Run().Faults);
        // Copies writes some bytes before it fails, and no such unfinished file may stay behind.
        Assert.Empty(Directory.GetFiles(Path.Combine(folder, "packed"), "*.part"));
    }

    [Fact]
    public void Nothing_is_removed_while_the_content_has_a_fault()
    {
        Write("a", "1");
        Write("b", "2");
        Pack();
        File.Delete(Path.Combine(folder, "content", "b"));
        // The last argument supplies faults found outside the products. Here each product
        // succeeds, yet the packed file of b must stay.
        Packer packer = new(Path.Combine(folder, "content"), Path.Combine(folder, "packed"), [new Copies(made)], () => ["b is missing"]);
        Assert.Single(packer.Run().Faults);
        Assert.Equal(["a=1", "b=2"], Packed());
    }

    [Fact]
    public void After_a_fault_all_packed_files_stay_old_and_finished_ones_are_not_made_again()
    {
        Write("a", "1");
        Write("b", "2");
        Pack();
        Write("a", "bad");
        Write("b", "new");
        Assert.Single(Run().Faults);
        // The new b was made without a fault but is held back, so the packed files still fit
        // together.
        Assert.Equal(["a=1", "b=2"], Packed());

        Write("a", "good");
        made.Clear();
        Pack();
        Assert.Equal(["a=good", "b=new"], Packed());
        // Only a is made now: the b finished in the faulty run is used without making it a second
        // time.
        Assert.Equal(["a"], made);
    }

    [Fact]
    public void A_damaged_packed_file_is_made_again()
    {
        Write("a", "1");
        Pack();
        // The source stays the same, so the packer can notice this only by looking at the packed
        // file.
        File.WriteAllText(Path.Combine(folder, "packed", "a.out"), "");
        Assert.Equal((1, 0, 0), Pack());
        Assert.Equal(["a=1"], Packed());
    }

    [Fact]
    public void Of_two_packers_at_the_same_time_only_one_makes_the_files()
    {
        for (int i = 0; i < 20; i++)
            Write($"file{i}", "1");
        PackResult[] both = new PackResult[2];
        Parallel.For(0, 2, i => both[i] = Run());
        Assert.All(both, result => Assert.Empty(result.Faults));
        // One packer makes all 20 files and the other none, whichever comes first. Two that shared
        // the work would give other numbers.
        Assert.Equal([0, 20], both.Select(result => result.Made).Order());
    }

    private void Write(string name, string text)
    {
        Directory.CreateDirectory(Path.Combine(folder, "content"));
        File.WriteAllText(Path.Combine(folder, "content", name), text);
    }

    /// <summary>
    /// For runs that must succeed. Tests that expect a fault call Run and look at the result
    /// themselves.
    /// </summary>
    private (int Made, int Kept, int Removed) Pack()
    {
        PackResult result = Run();
        Assert.Empty(result.Faults);
        return (result.Made, result.Kept, result.Removed);
    }

    private PackResult Run() => new Packer(Path.Combine(folder, "content"), Path.Combine(folder, "packed"), [new Copies(made)]).Run();

    /// <summary>
    /// Gives each packed file as name=text, sorted by path, because the file system promises no
    /// order.
    /// </summary>
    private string[] Packed() =>
        Directory
            .GetFiles(Path.Combine(folder, "packed"), "*.out")
            .Order()
            .Select(f => $"{Path.GetFileNameWithoutExtension(f)}={File.ReadAllText(f)}")
            .ToArray();

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>
    /// Turns each content file into one product with the same text, and fails for the text "bad".
    /// </summary>
    private sealed class Copies(List<string> made) : IContentKind
    {
        public IEnumerable<Product> Products(string contentFolder) =>
            Directory
                .GetFiles(contentFolder)
                .Select(file => new Product(
                    Path.GetFileName(file) + ".out",
                    [file],
                    to =>
                    {
                        string text = File.ReadAllText(file);
                        // so that a fault leaves a half-written file
                        to.Write("half"u8);
                        if (text == "bad")
                            throw new ContentFault(Path.GetFileName(file), text);
                        // Drops the first bytes again and thereby returns to the start, so a good
                        // file holds nothing but its text.
                        to.SetLength(0);
                        to.Write(System.Text.Encoding.UTF8.GetBytes(text));
                        // Products may be made on several threads, and two packers can share this
                        // list, which is not made for that.
                        lock (made)
                            made.Add(Path.GetFileName(file));
                    }
                ));
    }
}
