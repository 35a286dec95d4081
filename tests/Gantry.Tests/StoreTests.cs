using System.IO;

namespace Gantry.Tests;

public sealed class StoreTests : EngineTest
{
    private string FileName => Path.Combine(Folders.Data, "settings.json");

    [Fact]
    public void Values_keep_their_kind_and_survive_a_restart()
    {
        Store.Set("volume", 1f);
        Store.Set("rate", float.NaN);
        Store.Set("count", 3);
        Store.Set("name", "Käthe \"K\"\n");
        Store.Set("count", 4);
        Store.Set("was text", "x");
        Store.Set("was text", 5);
        Store.Save();
        Store.Reload();

        Assert.Equal(
            (1f, 4, "Käthe \"K\"\n", 5),
            (Store.Get("volume", 0f), Store.Get("count", 0), Store.Get("name", ""), Store.Get("was text", 0))
        );
        Assert.True(float.IsNaN(Store.Get("rate", 0f)));
        Assert.Equal((7, "none", 9), (Store.Get("volume", 7), Store.Get("was text", "none"), Store.Get("missing", 9)));
        Assert.Empty(Complaints);
    }

    [Theory]
    [InlineData(0.0)]
    [InlineData(0.5)]
    [InlineData(0.95)]
    public void A_file_cut_short_gives_the_last_whole_state(double kept)
    {
        Store.Set("gold", 10);
        Store.Save();
        Store.Set("gold", 20);
        Store.Save();
        byte[] whole = File.ReadAllBytes(FileName);
        File.WriteAllBytes(FileName, whole[..(int)(whole.Length * kept)]);
        Store.Reload();

        Assert.Equal(10, Store.Get("gold", 0));
        Assert.Contains("settings.json", Assert.Single(Complaints));

        // The next save must not replace the older copy, which is complete, with this damaged file.
        Store.Set("gold", 30);
        Store.Save();
        File.WriteAllText(FileName, "{");
        Store.Reload();
        Assert.Equal(10, Store.Get("gold", 0));
    }

    /// <summary>
    /// A virus scanner, for example, opens each new file for a moment. Here a folder has the name of the new file instead, so the first
    /// attempt to save fails.
    /// </summary>
    [Fact]
    public void A_file_that_another_program_is_using_is_saved_a_moment_later()
    {
        Store.Set("gold", 1);
        Store.Save();
        DirectoryInfo inTheWay = Directory.CreateDirectory(FileName + ".new");
        Store.Set("gold", 2);
        Store.Save();
        Store.Set("gold", 3);
        inTheWay.Delete();
        Store.Reload();

        Assert.Equal(2, Store.Get("gold", 0));
        Assert.Empty(Complaints);
    }

    /// <summary>If attempts went on in the background, the next save would block the game until they have ended.</summary>
    [Fact]
    public void On_a_full_disk_saving_fails_at_once_and_works_when_there_is_room()
    {
        // this device of Linux is always full
        if (!OperatingSystem.IsLinux())
            return;
        Store.Set("gold", 1);
        Store.Save();
        File.CreateSymbolicLink(FileName + ".new", "/dev/full");
        Store.Set("gold", 2);
        Store.Save();
        Assert.Contains("could not be saved", Assert.Single(Complaints));

        File.Delete(FileName + ".new");
        Store.Save();
        Store.Reload();
        Assert.Equal(2, Store.Get("gold", 0));
    }

    [Fact]
    public void A_folder_that_can_not_be_written_is_reported_once()
    {
        File.WriteAllText(Folders.Data, "a file where the folder should be");
        Store.Set("gold", 1);
        Store.Save();
        Assert.Contains("could not be saved", Assert.Single(Complaints));
        Assert.Equal(1, Store.Get("gold", 0));
        Store.Reload();
    }
}
