using System.IO;
using Gantry;

namespace RuneClash.Tests;

/// <summary>The folder and the files with the game's settings, and a start in a deleted folder or with damaged files.</summary>
[Collection("engine")]
public sealed class DataFolderTests : IDisposable
{
    private readonly string before = Directory.GetCurrentDirectory();
    private readonly string formerData = Folders.Data;
    private readonly string place = Directory.CreateTempSubdirectory("data-folder").FullName;

    public void Dispose()
    {
        Directory.SetCurrentDirectory(before);
        Folders.Data = formerData;
        Store.Reload();
        DataFolder.IsKept = true;
        Directory.Delete(place, true);
    }

    [Fact]
    public void Each_copy_of_the_game_that_runs_beside_another_has_its_own_player()
    {
        string wanted = Path.Combine(place, "game");
        using (DataFolder? first = DataFolder.Enter(wanted))
        {
            Store.Reload();
            Store.Set("name", "Maud");
            Store.Save();
            using DataFolder? second = DataFolder.Enter(wanted);
            Store.Reload();

            Assert.Equal(wanted + "-2", Folders.Data);
            Assert.Equal("nobody", Store.Get("name", "nobody"));
        }

        // when the first copy has ended, the next one uses its folder again
        using DataFolder? again = DataFolder.Enter(wanted);
        Store.Reload();
        Assert.Equal("Maud", Store.Get("name", "nobody"));
    }

    [Fact]
    public void The_game_runs_without_a_folder_for_its_settings()
    {
        string file = Path.Combine(place, "file");
        File.WriteAllText(file, "");

        // a folder can't be created below a file, whatever rights the user has
        using DataFolder? data = DataFolder.Enter(Path.Combine(file, "game"));

        Assert.False(DataFolder.IsKept);
        Assert.True(Directory.Exists(Folders.Data));
        Assert.DoesNotContain(place, Folders.Data, StringComparison.Ordinal);
        Directory.SetCurrentDirectory(before);
        Directory.Delete(Folders.Data, true);
    }

    [Fact]
    public void A_game_that_is_started_in_a_deleted_folder_finds_its_content()
    {
        string gone = Path.Combine(place, "gone");
        Directory.CreateDirectory(gone);
        Directory.SetCurrentDirectory(gone);
        // Windows keeps a folder that is in use
        if (!OperatingSystem.IsWindows())
            Directory.Delete(gone);

        WorkingFolder.Repair();

        Assert.NotNull(Repository.Find("content"));
    }

    /// <summary>The title tells about other damaged files, but without a scene the window could stay dark for ever.</summary>
    [Theory]
    [InlineData("ui/title.json", true)]
    [InlineData("_Scenes/title.json", false)]
    public void The_game_starts_with_a_damaged_file_unless_it_is_a_scene(string file, bool starts)
    {
        File.WriteAllText(Path.Combine(place, ".ledger"), $"{file}\t5 mark\n");

        Assert.Equal(starts, PackedContent.CanStart(place));
        Assert.Equal(1, PackedContent.Damaged);

        File.Delete(Path.Combine(place, ".ledger"));
        Assert.True(PackedContent.CanStart(place));
    }

    [Fact]
    public void Lost_settings_are_reported()
    {
        string file = Path.Combine(place, "settings.json");
        Folders.Data = place;
        File.WriteAllText(file, "{\"Text\":");
        KeptFiles.HaveLost = false;
        Store.Reload();

        Assert.Equal("nobody", Store.Get("name", "nobody"));
        Assert.True(KeptFiles.HaveLost);
        KeptFiles.HaveLost = false;
    }

    /// <summary>
    /// The settings are tested here as an example for all files that use <see cref="KeptFile{T}"/>. One of them contains the key to the
    /// player's account.
    /// </summary>
    [Fact]
    public void A_file_that_cannot_be_opened_is_not_written_over()
    {
        Folders.Data = place;
        Store.Reload();
        Store.Set("name", "Maud");
        Store.Save();
        Store.Finish();
        using (new FileStream(Path.Combine(place, "settings.json"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Store.Reload();
            Store.Set("name", Store.Get("name", "nobody"));
            Store.Save();
            Store.Finish();
        }
        Store.Reload();

        Assert.Equal("Maud", Store.Get("name", "nobody"));
    }

    /// <summary>The title screen must not go on telling the player that his settings can't be saved.</summary>
    [Fact]
    public void A_failure_is_over_when_the_settings_were_saved_again()
    {
        Folders.Data = place;
        Store.Reload();
        // nothing can be written to a file with the name of a folder
        DirectoryInfo inTheWay = Directory.CreateDirectory(Path.Combine(place, "settings.json.new"));
        Store.Set("name", "Maud");
        Store.Save();
        Store.Finish();
        Assert.True(KeptFiles.HaveFailed);

        inTheWay.Delete();
        Store.Save();
        Assert.False(KeptFiles.HaveFailed);
    }
}
