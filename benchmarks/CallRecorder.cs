using Gantry;
using Gantry.Device;

namespace RuneClash.Benchmarks;

/// <summary>Passes all calls on and keeps those of one frame, so that they can be issued again without an engine behind them.</summary>
internal sealed class CallRecorder(IGraphicsDevice device) : IGraphicsDevice
{
    private readonly List<Action> calls = [];

    public bool Records { get; set; }

    public int Draws { get; private set; }

    public int Triangles { get; private set; }

    public void Replay()
    {
        foreach (Action call in calls)
            call();
    }

    public void Forget()
    {
        calls.Clear();
        Draws = Triangles = 0;
    }

    private void Do(Action call)
    {
        call();
        if (Records)
            calls.Add(call);
    }

    public bool IsSoftware => device.IsSoftware;
    public int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smallerCopies) => device.MakeTexture(width, height, rgba, smallerCopies);
    public void WriteTexture(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba) => device.WriteTexture(texture, x, y, width, height, rgba);
    public void FreeTexture(int texture) => device.FreeTexture(texture);
    public TargetHandle MakeTarget(int width, int height, TargetKind kind) => device.MakeTarget(width, height, kind);
    public void FreeTarget(in TargetHandle target) => device.FreeTarget(target);
    public byte[] ReadTarget(in TargetHandle target) => device.ReadTarget(target);
    public int MakeProgram(string vertex, string fragment, out string reason) => device.MakeProgram(vertex, fragment, out reason);
    public int PlaceOf(int program, string value) => device.PlaceOf(program, value);
    public void FreeProgram(int program) => device.FreeProgram(program);
    public int MakeMesh(CornerLayout layout, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes, int room = 0) => device.MakeMesh(layout, corners, indexes, room);
    public void FreeMesh(int mesh) => device.FreeMesh(mesh);

    public void WriteMesh(int mesh, ReadOnlySpan<byte> corners)
    {
        byte[] copy = corners.ToArray();
        Do(() => device.WriteMesh(mesh, copy));
    }

    public void UseTarget(in TargetHandle target)
    {
        TargetHandle copy = target;
        Do(() => device.UseTarget(copy));
    }

    public void Copy(in TargetHandle from, in TargetHandle to)
    {
        (TargetHandle source, TargetHandle goal) = (from, to);
        Do(() => device.Copy(source, goal));
    }

    public void Set(int place, in Mat4 value)
    {
        Mat4 copy = value;
        Do(() => device.Set(place, copy));
    }

    public void Set(int place, ReadOnlySpan<Vec4> values)
    {
        Vec4[] copy = values.ToArray();
        Do(() => device.Set(place, copy));
    }

    public void Draw(int mesh, int firstIndex, int count)
    {
        Do(() => device.Draw(mesh, firstIndex, count));
        Draws++;
        Triangles += count / 3;
    }

    public void Clear(Color color) => Do(() => device.Clear(color));
    public void ClearDepth() => Do(device.ClearDepth);
    public void Use(Blend blend, Cull cull, DepthUse depth) => Do(() => device.Use(blend, cull, depth));
    public void UseProgram(int program) => Do(() => device.UseProgram(program));
    public void Set(int place, float value) => Do(() => device.Set(place, value));
    public void Set(int place, Vec2 value) => Do(() => device.Set(place, value));
    public void Set(int place, Vec3 value) => Do(() => device.Set(place, value));
    public void Set(int place, Vec4 value) => Do(() => device.Set(place, value));
    public void Set(int place, int slot, int texture) => Do(() => device.Set(place, slot, texture));
    public void Hurry() => Do(device.Hurry);
    public void Show() => Do(device.Show);
    public void Dispose() => device.Dispose();
}
