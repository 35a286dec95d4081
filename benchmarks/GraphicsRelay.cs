/*
 * Forwards the members of IGraphicsDevice to the device given to the constructor, so that a
 * subclass needs to override only the calls it is interested in. An override calls the base method
 * to reach the real device. Results come back unchanged, and the relay keeps no state besides the
 * device. Members that are not virtual can't be intercepted by an override.
 */
using Gantry;
using Gantry.Device;

namespace RuneClash.Benchmarks;

/// <summary>Passes all calls to another device. Subclasses override those that they measure or record.</summary>
internal abstract class GraphicsRelay(IGraphicsDevice device) : IGraphicsDevice
{
    public bool IsSoftware => device.IsSoftware;
    public double Aside => device.Aside;

    /// <summary>
    /// The returned number is the wrapped device's own. The same holds for meshes, programs,
    /// targets and places, so they can be passed to later calls without translation.
    /// </summary>
    public virtual int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smallerCopies) =>
        device.MakeTexture(width, height, rgba, smallerCopies);

    public void WriteTexture(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba) =>
        device.WriteTexture(texture, x, y, width, height, rgba);

    public virtual void FreeTexture(int texture) => device.FreeTexture(texture);

    public virtual TargetHandle MakeTarget(int width, int height, TargetKind kind) => device.MakeTarget(width, height, kind);

    public virtual void FreeTarget(in TargetHandle target) => device.FreeTarget(target);

    public byte[] ReadTarget(in TargetHandle target) => device.ReadTarget(target);

    public virtual int MakeProgram(string vertex, string fragment, out string reason) => device.MakeProgram(vertex, fragment, out reason);

    public int PlaceOf(int program, string value) => device.PlaceOf(program, value);

    public void FreeProgram(int program) => device.FreeProgram(program);

    public virtual int MakeMesh(CornerLayout layout, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes, int room = 0) =>
        device.MakeMesh(layout, corners, indexes, room);

    public virtual void FreeMesh(int mesh) => device.FreeMesh(mesh);

    /// <summary>
    /// This overload and the next forward separately. A subclass that wants to see all writes to
    /// meshes must override both.
    /// </summary>
    public virtual void WriteMesh(int mesh, ReadOnlySpan<byte> corners) => device.WriteMesh(mesh, corners);

    public virtual void WriteMesh(int mesh, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes) =>
        device.WriteMesh(mesh, corners, indexes);

    /// <summary>
    /// The target arrives by reference. An override that keeps it for later must copy it first, as
    /// a lambda can't capture an `in` parameter.
    /// </summary>
    public virtual void UseTarget(in TargetHandle target) => device.UseTarget(target);

    public virtual void Clear(Color color) => device.Clear(color);

    public virtual void ClearDepth() => device.ClearDepth();

    public virtual void Use(Blend blend, Cull cull, DepthUse depth) => device.Use(blend, cull, depth);

    public virtual void UseProgram(int program) => device.UseProgram(program);

    public virtual void Set(int place, float value) => device.Set(place, value);

    public virtual void Set(int place, Vec2 value) => device.Set(place, value);

    public virtual void Set(int place, Vec3 value) => device.Set(place, value);

    public virtual void Set(int place, Vec4 value) => device.Set(place, value);

    public virtual void Set(int place, in Mat4 value) => device.Set(place, value);

    /// <summary>
    /// The span is only valid during the call, so an override that stores the values needs an array
    /// of its own.
    /// </summary>
    public virtual void Set(int place, ReadOnlySpan<Vec4> values) => device.Set(place, values);

    public virtual void Set(int place, int slot, int texture) => device.Set(place, slot, texture);

    public virtual void Draw(int mesh, int firstIndex, int count) => device.Draw(mesh, firstIndex, count);

    public virtual void Hurry() => device.Hurry();

    public virtual void Show() => device.Show();

    /// <summary>
    /// Disposes the wrapped device as well, so the relay acts as its owner, and the device must not
    /// be used afterwards.
    /// </summary>
    public void Dispose() => device.Dispose();
}
