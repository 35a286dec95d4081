/*
 * Stands between a renderer and a graphics device and keeps calls as closures. The overrides hand
 * their calls to Do, which makes each at once and also stores it while IsRecording is set. A
 * caller records a frame, clears IsRecording, and can then call Replay repeatedly. Making, freeing
 * and filling textures is not stored, nor is making or freeing meshes, targets and programs, so
 * these must still exist during a replay.
 */
using Gantry;
using Gantry.Device;

namespace RuneClash.Benchmarks;

/// <summary>
/// Passes all calls to the device. Can record those that draw a frame, so that <see cref="Replay"/> makes them again without the engine.
/// </summary>
internal sealed class CallRecorder(IGraphicsDevice device) : GraphicsRelay(device)
{
    private readonly List<Action> calls = [];

    public bool IsRecording { get; set; }

    public int Draws { get; private set; }

    public int Triangles { get; private set; }

    public void Replay()
    {
        // The closures call the base methods and so bypass Do and Draw. A replay neither adds to
        // the list being enumerated nor changes the counts.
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
        if (IsRecording)
            calls.Add(call);
    }

    public override void WriteMesh(int mesh, ReadOnlySpan<byte> corners)
    {
        // A lambda can't capture a span, and the caller may reuse its memory, so the closure gets
        // its own array.
        byte[] copy = corners.ToArray();
        Do(() => base.WriteMesh(mesh, copy));
    }

    public override void WriteMesh(int mesh, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes)
    {
        byte[] copy = corners.ToArray();
        ushort[] triangles = indexes.ToArray();
        Do(() => base.WriteMesh(mesh, copy, triangles));
    }

    public override void UseTarget(in TargetHandle target)
    {
        TargetHandle copy = target;
        Do(() => base.UseTarget(copy));
    }

    public override void Set(int place, in Mat4 value)
    {
        Mat4 copy = value;
        Do(() => base.Set(place, copy));
    }

    public override void Set(int place, ReadOnlySpan<Vec4> values)
    {
        Vec4[] copy = values.ToArray();
        Do(() => base.Set(place, copy));
    }

    public override void Draw(int mesh, int firstIndex, int count)
    {
        Do(() => base.Draw(mesh, firstIndex, count));
        // Counts even while IsRecording is false, so Forget must come right before the frame whose
        // counts are wanted.
        Draws++;
        Triangles += count / 3;
    }

    public override void Clear(Color color) => Do(() => base.Clear(color));

    public override void ClearDepth() => Do(base.ClearDepth);

    public override void Use(Blend blend, Cull cull, DepthUse depth) => Do(() => base.Use(blend, cull, depth));

    public override void UseProgram(int program) => Do(() => base.UseProgram(program));

    public override void Set(int place, float value) => Do(() => base.Set(place, value));

    public override void Set(int place, Vec2 value) => Do(() => base.Set(place, value));

    public override void Set(int place, Vec3 value) => Do(() => base.Set(place, value));

    public override void Set(int place, Vec4 value) => Do(() => base.Set(place, value));

    public override void Set(int place, int slot, int texture) => Do(() => base.Set(place, slot, texture));

    public override void Hurry() => Do(base.Hurry);

    public override void Show() => Do(base.Show);
}
