using System.Runtime.InteropServices;
using Gantry;
using Gantry.Device;

namespace RuneClash.Benchmarks;

/// <summary>Passes all calls on. On demand it waits after each change of program or target until all is drawn, and counts the time for whatever was drawn last.</summary>
internal sealed partial class PassMeter(IGraphicsDevice device) : IGraphicsDevice
{
    private readonly Dictionary<int, string> programs = [];
    private string program = "", target = "", pass = "";
    private double ownBefore, allBefore;

    public record struct Sum(double All, double Own, int Draws, int Triangles);

    public Dictionary<string, Sum> Sums { get; } = [];

    public bool Halts { get; private set; }

    /// <summary>What comes now belongs to no pass.</summary>
    public void Begin(bool halts) => (Halts, pass, allBefore) = (halts, "", 0);

    private void Change()
    {
        string next = $"{target} {program}";
        if (!Halts || next == pass)
            return;
        Finish();
        double own = PassTimes.TimeOf(allThreads: false), all = PassTimes.TimeOf(allThreads: true);
        Sum sum = Sums.GetValueOrDefault(pass);
        if (allBefore > 0)
            Sums[pass] = sum with { All = sum.All + all - allBefore, Own = sum.Own + own - ownBefore };
        (pass, ownBefore, allBefore) = (next, PassTimes.TimeOf(allThreads: false), PassTimes.TimeOf(allThreads: true));
    }

    public bool IsSoftware => device.IsSoftware;
    public int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smallerCopies) => device.MakeTexture(width, height, rgba, smallerCopies);
    public void WriteTexture(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba) => device.WriteTexture(texture, x, y, width, height, rgba);
    public void FreeTexture(int texture) => device.FreeTexture(texture);
    public TargetHandle MakeTarget(int width, int height, TargetKind kind) => device.MakeTarget(width, height, kind);
    public void FreeTarget(in TargetHandle target) => device.FreeTarget(target);
    public byte[] ReadTarget(in TargetHandle target) => device.ReadTarget(target);

    public int MakeProgram(string vertex, string fragment, out string reason)
    {
        int made = device.MakeProgram(vertex, fragment, out reason);
        IEnumerable<string> words = fragment.Split('\n').Where(static line => line.StartsWith("#define", StringComparison.Ordinal)).Select(static line => line[8..]);
        string head = fragment.Split('\n').FirstOrDefault(static line => line.StartsWith("//", StringComparison.Ordinal)) ?? vertex.Split('\n').FirstOrDefault(static line => line.StartsWith("//", StringComparison.Ordinal)) ?? "";
        programs[made] = $"{made} {string.Join(' ', words)} {head}";
        return made;
    }

    public int PlaceOf(int program, string value) => device.PlaceOf(program, value);
    public void FreeProgram(int program) => device.FreeProgram(program);
    public int MakeMesh(CornerLayout layout, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes, int room = 0) => device.MakeMesh(layout, corners, indexes, room);
    public void FreeMesh(int mesh) => device.FreeMesh(mesh);
    public void WriteMesh(int mesh, ReadOnlySpan<byte> corners) => device.WriteMesh(mesh, corners);

    public void UseTarget(in TargetHandle target)
    {
        (this.target, program) = ($"{target.Id}: {target.Width} × {target.Height}", "");
        Change();
        device.UseTarget(target);
    }

    public void Copy(in TargetHandle from, in TargetHandle to)
    {
        // it goes on there
        (target, program) = ($"{to.Id}: {to.Width} × {to.Height}", "copy");
        Change();
        device.Copy(from, to);
    }

    public void Draw(int mesh, int firstIndex, int count)
    {
        device.Draw(mesh, firstIndex, count);
        if (!Halts)
            return;
        Sum sum = Sums.GetValueOrDefault(pass);
        Sums[pass] = sum with { Draws = sum.Draws + 1, Triangles = sum.Triangles + count / 3 };
    }

    public void UseProgram(int program)
    {
        this.program = programs[program];
        Change();
        device.UseProgram(program);
    }

    public void Show()
    {
        program = "show";
        Change();
        device.Show();
        program = "rules, objects, interface";
        Change();
    }

    public void Hurry() => device.Hurry();
    public void Clear(Color color) => device.Clear(color);
    public void ClearDepth() => device.ClearDepth();
    public void Use(Blend blend, Cull cull, DepthUse depth) => device.Use(blend, cull, depth);
    public void Set(int place, float value) => device.Set(place, value);
    public void Set(int place, Vec2 value) => device.Set(place, value);
    public void Set(int place, Vec3 value) => device.Set(place, value);
    public void Set(int place, Vec4 value) => device.Set(place, value);
    public void Set(int place, in Mat4 value) => device.Set(place, value);
    public void Set(int place, ReadOnlySpan<Vec4> values) => device.Set(place, values);
    public void Set(int place, int slot, int texture) => device.Set(place, slot, texture);
    public void Dispose() => device.Dispose();

    [LibraryImport("libGL.so.1", EntryPoint = "glFinish")]
    private static partial void Finish();
}
