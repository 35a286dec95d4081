using System.Runtime.InteropServices;
using Gantry;
using Gantry.Device;

namespace RuneClash.Benchmarks;

/// <summary>Passes all calls on. On demand it waits after each change of program or target until all is drawn, and counts the time for whatever was drawn last.</summary>
internal sealed partial class PassMeter(IGraphicsDevice device) : GraphicsRelay(device)
{
    private readonly Dictionary<int, string> programs = [];
    private string program = "";
    private string target = "";
    private string pass = "";
    private double ownBefore;
    private double allBefore;

    /// <param name="Least">The quickest time: what it costs when nobody else keeps the machine busy.</param>
    public record struct Sum(double All, double Own, int Draws, int Triangles, double Least);

    public Dictionary<string, Sum> Sums { get; } = [];

    public bool Halts { get; private set; }

    /// <summary>What comes now belongs to no pass.</summary>
    public void Begin(bool halts)
    {
        // what was drawn last counts too
        program = "end";
        Change();
        if (halts)
            KeepDriver();
        (Halts, pass, ownBefore, allBefore) = (
            halts,
            "rules, objects, interface",
            PassTimes.TimeOf(allThreads: false),
            PassTimes.TimeOf(allThreads: true)
        );
    }

    /// <summary>Who asks for something makes the next calls himself, and only he can wait for their end.</summary>
    private void KeepDriver() => PlaceOf(programs.Keys.First(), "surface");

    private void Change()
    {
        string next = $"{target} {program}";
        if (!Halts || next == pass)
            return;
        Finish();
        double own = PassTimes.TimeOf(allThreads: false);
        double all = PassTimes.TimeOf(allThreads: true);
        Sum sum = Sums.GetValueOrDefault(pass);
        if (allBefore > 0)
            Sums[pass] = sum with
            {
                All = sum.All + all - allBefore,
                Own = sum.Own + own - ownBefore,
                Least = sum.Least > 0 ? Math.Min(sum.Least, all - allBefore) : all - allBefore,
            };
        (pass, ownBefore, allBefore) = (next, PassTimes.TimeOf(allThreads: false), PassTimes.TimeOf(allThreads: true));
    }

    public override int MakeProgram(string vertex, string fragment, out string reason)
    {
        int made = base.MakeProgram(vertex, fragment, out reason);
        IEnumerable<string> words = fragment
            .Split('\n')
            .Where(static line => line.StartsWith("#define", StringComparison.Ordinal))
            .Select(static line => line[8..]);
        string head =
            fragment.Split('\n').FirstOrDefault(static line => line.StartsWith("//", StringComparison.Ordinal))
            ?? vertex.Split('\n').FirstOrDefault(static line => line.StartsWith("//", StringComparison.Ordinal))
            ?? "";
        programs[made] = $"{made} {string.Join(' ', words)} {head}";
        return made;
    }

    public override void UseTarget(in TargetHandle target)
    {
        (this.target, program) = ($"{target.Id}: {target.Width} × {target.Height}", "");
        Change();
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
        Change();
        base.UseProgram(program);
    }

    public override void Show()
    {
        program = "show";
        Change();
        base.Show();
        if (Halts)
            KeepDriver();
        program = "rules, objects, interface";
        Change();
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glFinish")]
    private static partial void Finish();
}
