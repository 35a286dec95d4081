using Gantry;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures the processor time for each picture of the longest film and of the one with the largest pictures. Needs packed content and
/// Linux, but no display.
/// </summary>
internal static class FilmTimes
{
    /// <summary>Seconds of a frame. Films have a little more than 15 pictures a second, so each frame shows a new one.</summary>
    private const double Frame = 1 / 15.0;

    public static int Run()
    {
        Folders.Assets = Repository.Find("packed")!;
        return Measure("opening", 960, 540) && Measure("title_16_10", 1280, 720) ? 0 : 1;
    }

    private static bool Measure(string name, int width, int height)
    {
        VideoScreen film = Engine.New(name).Add<VideoScreen>();
        film.Target = Texture.NewPage(name, width, height);
        film.Address = $"films/{name}.webp";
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
        if (times.Count == 0)
            return false;
        Console.WriteLine(
            $"{name}: {times.Count} pictures of {width} × {height}, processor time in milliseconds: "
                + $"half within {times.Percentile(50):0.0}, nine of ten within {times.Percentile(90):0.0}, the longest {times[^1]:0.0}"
        );
        return true;
    }
}
