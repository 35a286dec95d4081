using System.Diagnostics;
using System.Threading;

namespace Gantry.Device;

/// <summary>
/// Drawn by the processor a frame takes about as long as the game needs to think up the next one, and the driver lets its caller wait meanwhile.
/// So the game only writes down what is to be drawn, and a thread of its own makes the calls. Whatever has an answer, such as a new picture,
/// the game asks itself; it then keeps the driver until some frames in a row have asked for nothing.
/// </summary>
internal sealed class BackgroundDevice : IGraphicsDevice
{
    private const int CalmFrames = 10;

    private readonly IGraphicsDevice device;
    private readonly IDriverHold driver;
    private readonly SemaphoreSlim begun = new(0);
    private readonly SemaphoreSlim free = new(1);
    private CallSheet sheet = new();
    private CallSheet drawn = new();
    private Action? job;
    private double drawing;
    private int calmFrames;

    /// <summary>The other thread holds the driver.</summary>
    private bool isAside;

    public BackgroundDevice(IGraphicsDevice device, IDriverHold driver)
    {
        (this.device, this.driver) = (device, driver);
        new Thread(Work) { IsBackground = true, Name = "drawing" }.Start();
    }

    public bool IsSoftware => device.IsSoftware;
    public double Aside => isAside ? Volatile.Read(ref drawing) : 0;

    private void Work()
    {
        while (true)
        {
            begun.Wait();
            if (job == null)
                return;
            job();
            free.Release();
        }
    }

    /// <summary>Has the other thread do something as soon as it is free.</summary>
    private void Begin(Action? next)
    {
        free.Wait();
        job = next;
        begun.Release();
    }

    private void DrawAside()
    {
        long start = Stopwatch.GetTimestamp();
        drawn.MakeOn(device);
        Volatile.Write(ref drawing, Stopwatch.GetElapsedTime(start).TotalSeconds);
    }

    /// <summary>The driver itself, after all that was written down.</summary>
    private IGraphicsDevice Own()
    {
        calmFrames = 0;
        if (!isAside)
            return device;
        Begin(driver.Leave);
        free.Wait();
        free.Release();
        isAside = false;
        driver.Take();
        sheet.MakeOn(device);
        return device;
    }

    public int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smallerCopies) =>
        Own().MakeTexture(width, height, rgba, smallerCopies);

    public TargetHandle MakeTarget(int width, int height, TargetKind kind) => Own().MakeTarget(width, height, kind);

    public byte[] ReadTarget(in TargetHandle target) => Own().ReadTarget(target);

    public int MakeProgram(string vertex, string fragment, out string reason) => Own().MakeProgram(vertex, fragment, out reason);

    public int PlaceOf(int program, string value) => Own().PlaceOf(program, value);

    public int MakeMesh(CornerLayout layout, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes, int room = 0) =>
        Own().MakeMesh(layout, corners, indexes, room);

    /// <summary>Where calls go that have no answer.</summary>
    private IGraphicsDevice Next => isAside ? sheet : device;

    public void WriteTexture(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba) =>
        Next.WriteTexture(texture, x, y, width, height, rgba);

    public void FreeTexture(int texture) => Next.FreeTexture(texture);

    public void FreeTarget(in TargetHandle target) => Next.FreeTarget(target);

    public void FreeProgram(int program) => Next.FreeProgram(program);

    public void WriteMesh(int mesh, ReadOnlySpan<byte> corners) => Next.WriteMesh(mesh, corners);

    public void WriteMesh(int mesh, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes) => Next.WriteMesh(mesh, corners, indexes);

    public void FreeMesh(int mesh) => Next.FreeMesh(mesh);

    public void UseTarget(in TargetHandle target) => Next.UseTarget(target);

    public void Clear(Color color) => Next.Clear(color);

    public void ClearDepth() => Next.ClearDepth();

    public void Use(Blend blend, Cull cull, DepthUse depth) => Next.Use(blend, cull, depth);

    public void UseProgram(int program) => Next.UseProgram(program);

    public void Set(int place, float value) => Next.Set(place, value);

    public void Set(int place, Vec2 value) => Next.Set(place, value);

    public void Set(int place, Vec3 value) => Next.Set(place, value);

    public void Set(int place, Vec4 value) => Next.Set(place, value);

    public void Set(int place, in Mat4 value) => Next.Set(place, value);

    public void Set(int place, ReadOnlySpan<Vec4> values) => Next.Set(place, values);

    public void Set(int place, int slot, int texture) => Next.Set(place, slot, texture);

    public void Draw(int mesh, int firstIndex, int count) => Next.Draw(mesh, firstIndex, count);

    public void Hurry() => Next.Hurry();

    public void Show()
    {
        Next.Show();
        if (isAside)
        {
            free.Wait();
            (sheet, drawn) = (drawn, sheet);
            free.Release();
            Begin(DrawAside);
        }
        else if (++calmFrames > CalmFrames)
        {
            driver.Leave();
            isAside = true;
            Begin(driver.Take);
        }
    }

    public void Dispose()
    {
        Own().Dispose();
        Begin(null);
    }
}
