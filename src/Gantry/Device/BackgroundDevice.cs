using System.Diagnostics;
using System.Threading;

namespace Gantry.Device;

/// <summary>
/// Draws on a background thread. Used on Linux when there is no graphics chip, because the driver then blocks its caller until a frame is
/// drawn. So the game's own thread only records its calls in a <see cref="CallSheet"/>, and the background thread makes them. Calls that
/// return something, such as <see cref="MakeTexture"/>, are made by the game's own thread. Only one thread at a time can use the driver, so
/// the game's thread then takes it over, until there were no such calls for some frames.
/// </summary>
internal sealed class BackgroundDevice : IGraphicsDevice
{
    /// <summary>Number of frames without a call that returns something, after which the background thread draws again.</summary>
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

    /// <summary>The background thread holds the driver and draws.</summary>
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

    /// <summary>Runs an action on the background thread as soon as that is free. null ends the thread.</summary>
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

    /// <summary>
    /// The device itself, for calls that return something. Takes the driver back first and makes all calls that were recorded.
    /// </summary>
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

    /// <summary>For calls that return nothing: the recording while the background thread draws, else the device itself.</summary>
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
