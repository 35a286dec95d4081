using System.Runtime.InteropServices;
using Gantry;
using Gantry.Device;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures the processor time of each drawing pass while <see cref="Halts"/> is true. A pass lasts until the program or the target
/// changes. At its end, this class waits until everything is drawn, and adds the time to <see cref="Sums"/>. All times are in milliseconds.
/// All calls go on to the device.
/// </summary>
internal sealed partial class PassMeter(IGraphicsDevice device) : GraphicsRelay(device)
{
    /// <summary>Names the time in which the game calculates the next frame and draws nothing.</summary>
    private const string OwnWork = "rules, objects, interface";

    private readonly Dictionary<int, string> programs = [];
    private string program = "";
    private string target = "";
    private string pass = "";
    private double ownBefore;
    private double allBefore;

    /// <summary>What one pass has cost so far.</summary>
    /// <param name="All">Processor time of all threads.</param>
    /// <param name="Own">Processor time of the thread that submits the calls.</param>
    /// <param name="Least">
    /// Shortest processor time of a single run of the pass. It shows what the pass costs on a computer that does nothing else.
    /// </param>
    public record struct Sum(double All, double Own, int Draws, int Triangles, double Least);

    public Dictionary<string, Sum> Sums { get; } = [];

    public bool Halts { get; private set; }

    /// <summary>Switches the waiting on or off. The time until the first pass counts for the game's own work.</summary>
    public void Begin(bool halts)
    {
        // If the waiting was on, adds the time of the last pass.
        program = "end";
        BeginPass();
        if (halts)
            KeepDriver();
        Halts = halts;
        pass = OwnWork;
        ownBefore = PassTimes.TimeOf(allThreads: false);
        allBefore = PassTimes.TimeOf(allThreads: true);
    }

    /// <summary>
    /// Makes the game's own thread draw instead of the background thread of <c>BackgroundDevice</c>, because <see cref="Finish"/> waits
    /// only for calls of the thread that runs it. Each call that returns something, such as <see cref="GraphicsRelay.PlaceOf"/>, has this
    /// effect for some frames.
    /// </summary>
    private void KeepDriver() => PlaceOf(programs.Keys.First(), "surface");

    /// <summary>Ends the current pass if the program or the target has changed, and begins the next one.</summary>
    private void BeginPass()
    {
        string next = $"{target} {program}";
        if (!Halts || next == pass)
            return;
        Finish();
        double own = PassTimes.TimeOf(allThreads: false);
        double all = PassTimes.TimeOf(allThreads: true);
        Sum sum = Sums.GetValueOrDefault(pass);
        double taken = all - allBefore;
        if (allBefore > 0)
            Sums[pass] = sum with
            {
                All = sum.All + taken,
                Own = sum.Own + own - ownBefore,
                Least = sum.Least > 0 ? Math.Min(sum.Least, taken) : taken,
            };
        pass = next;
        ownBefore = PassTimes.TimeOf(allThreads: false);
        allBefore = PassTimes.TimeOf(allThreads: true);
    }

    public override int MakeProgram(string vertex, string fragment, out string reason)
    {
        int made = base.MakeProgram(vertex, fragment, out reason);
        IEnumerable<string> defines = fragment
            .Split('\n')
            .Where(static line => line.StartsWith("#define", StringComparison.Ordinal))
            .Select(static line => line[8..]);
        string comment = FirstComment(fragment) ?? FirstComment(vertex) ?? "";
        programs[made] = $"{made} {string.Join(' ', defines)} {comment}";
        return made;

        static string? FirstComment(string shader) =>
            shader.Split('\n').FirstOrDefault(static line => line.StartsWith("//", StringComparison.Ordinal));
    }

    public override void UseTarget(in TargetHandle target)
    {
        (this.target, program) = ($"{target.Id}: {target.Width} × {target.Height}", "");
        BeginPass();
        base.UseTarget(target);
    }

    public override void Draw(int mesh, int firstIndex, int count)
    {
        base.Draw(mesh, firstIndex, count);
        if (!Halts)
            return;
        Sum sum = Sums.GetValueOrDefault(pass);
        Sums[pass] = sum with { Draws = sum.Draws + 1, Triangles = sum.Triangles + count / 3 };
    }

    public override void UseProgram(int program)
    {
        this.program = programs[program];
        BeginPass();
        base.UseProgram(program);
    }

    public override void Show()
    {
        program = "show";
        BeginPass();
        base.Show();
        if (Halts)
            KeepDriver();
        program = OwnWork;
        BeginPass();
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glFinish")]
    private static partial void Finish();
}
