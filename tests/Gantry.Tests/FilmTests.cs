using System.IO;

namespace Gantry.Tests;

public sealed class FilmTests : EngineTest
{
    private const int Width = 70;
    private const int Height = 40;

    /// <summary>Positions of a bright square that moves over a dark background, and stands still in between.</summary>
    private static readonly int[] Places = [0, 16, 32, 32, 48];

    private readonly VideoScreen screen;
    private readonly List<string> told = [];

    public FilmTests()
    {
        screen = Engine.New("screen").Add<VideoScreen>();
        screen.Target = Texture.NewPage("film", Width, Height);
        screen.Ended += _ => told.Add("ended");
        screen.Failed += (_, why) => told.Add(why);
    }

    [Fact]
    public void A_film_shows_each_picture_at_its_time_and_reports_its_end_once()
    {
        WriteFilm();
        screen.Address = "walk.webp";
        screen.Play();
        List<int> seen = [];
        for (int i = 0; i < 60 && told.Count == 0; i++)
        {
            Steps(1, 0.05);
            if (screen.Time > 0 && (seen.Count == 0 || seen[^1] != Place()))
                seen.Add(Place());
        }
        Assert.Equal([0, 16, 32, 48], seen);
        Assert.Equal(0.5, screen.Time, 0.01);
        Steps(20);
        Assert.Equal(["ended"], told);
    }

    [Fact]
    public void A_paused_or_stopped_film_raises_no_events()
    {
        WriteFilm();
        screen.Address = "walk.webp";
        screen.Play();
        Steps(3, 0.05);
        screen.Pause();
        Steps(60);
        Assert.Equal((false, true), (screen.IsPlaying, screen.IsPrepared));
        screen.Play();
        Steps(2);
        screen.Stop();
        Steps(60);
        Assert.Empty(told);
    }

    [Fact]
    public void Music_goes_on_beside_a_silent_film()
    {
        WriteFilm();
        using (FileStream to = File.Create(Path.Combine(Folders.Assets, "music.qoa")))
            QoaWriter.Write(to, [new float[44100], new float[44100]], 44100);
        SoundSource music = Engine.New("music").Add<SoundSource>();
        (music.Clip, music.Loop) = (Assets.Load<SoundClip>("music"), true);
        music.Play();
        (screen.Address, screen.Sound) = ("walk.webp", music);
        screen.Play();
        Steps(4, 0.05);
        Assert.Equal((true, true), (screen.IsPlaying, music.IsPlaying));
    }

    [Theory]
    [InlineData("nothing.webp")]
    [InlineData("damaged.webp")]
    public void A_film_that_cannot_be_played_fails_once(string name)
    {
        File.WriteAllText(Path.Combine(Folders.Assets, "damaged.webp"), "no film");
        screen.Address = name;
        screen.Play();
        Steps(10);
        Assert.Contains(name, Assert.Single(told));
    }

    private static void WriteFilm()
    {
        using FilmWriter writer = new(Width, Height, 80);
        byte[] picture = new byte[Width * Height * 4];
        foreach (int place in Places)
        {
            for (int i = 0; i < Width * Height; i++)
                picture.AsSpan(i * 4, 4).Fill((byte)(i / Width < 16 && i % Width >= place && i % Width < place + 16 ? 240 : 40));
            writer.Add(picture, 100);
        }
        using FileStream to = File.Create(Path.Combine(Folders.Assets, "walk.webp"));
        writer.Save(to);
    }

    /// <summary>The position of the square in the picture that is shown.</summary>
    private int Place() => Enumerable.Range(0, Width).First(x => screen.Target!.Pixels[(8 * Width + x) * 4] > 150);
}
