using System.IO;
using Gantry;
using RuneClash.ContentTool.Host;

namespace RuneClash.Benchmarks;

/// <summary>Processor time that the pictures of the longest film take. Needs packed content and Linux, but no display.</summary>
internal static class FilmTimes
{
    private const int Width = 960, Height = 540;

    /// <summary>As many frames a second as the film has pictures.</summary>
    private const double Frame = 1 / 15.0;

    public static int Run()
    {
        Folders.Assets = Path.Combine(Repository.Find("")!, "packed");
        VideoScreen film = Engine.New("film").Add<VideoScreen>();
        film.Target = Texture.NewPage("film", Width, Height);
        film.Address = "films/opening.webp";
        film.Play();
        Engine.Step(Frame);
        List<double> times = [];
        while (film.IsPlaying)
        {
            double before = PassTimes.TimeOf(allThreads: true);
            Engine.Step(Frame);
            times.Add(PassTimes.TimeOf(allThreads: true) - before);
        }
        times.Sort();
        Console.WriteLine($"{times.Count} pictures of {Width} × {Height}, processor time in milliseconds: half within {times[times.Count / 2]:0.0}, nine of ten within {times[times.Count * 9 / 10]:0.0}, the longest {times[^1]:0.0}");
        return times.Count > 0 ? 0 : 1;
    }
}
