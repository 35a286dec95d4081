/*
 * Stores each recordable call in one growing byte array: a byte for the kind of call, then the raw
 * bytes of its arguments, then any spans with their lengths in front. MakeOn walks through the
 * array from the start and turns each entry back into a call on the given device. The array holds
 * no type information, so the method that records a call and its case in MakeNext must name the
 * same types in the same order. Calls that must return a result from the device throw instead.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Gantry.Device;

/// <summary>Records calls to a graphics device with their arguments, and makes them later in the same order.</summary>
internal sealed class CallSheet : IGraphicsDevice
{
    /// <summary>
    /// Starts at 1 MiB and only grows. Its size is kept from one recording to the next, so later
    /// recordings of similar length need no new array.
    /// </summary>
    private byte[] written = new byte[1 << 20];
    /// <summary>
    /// Index of the first free byte. The bytes before it are the recording, and 0 means that
    /// nothing is recorded.
    /// </summary>
    private int end;

    /// <summary>
    /// Kind of a recorded call. It must stay one byte, because Write reserves and stores exactly
    /// one for it. The numbers live only in memory, so the order of the members is free.
    /// </summary>
    private enum Call : byte
    {
        WriteTexture,
        FreeTexture,
        FreeTarget,
        FreeProgram,
        WriteMesh,
        WriteMeshAndIndexes,
        FreeMesh,
        UseTarget,
        Clear,
        ClearDepth,
        Use,
        UseProgram,
        SetFloat,
        SetVec2,
        SetVec3,
        SetVec4,
        SetMat4,
        SetMany,
        SetTexture,
        Draw,
        Hurry,
        Show,
    }

    /// <summary>
    /// The pixels are copied into the recording, so the caller may reuse its buffer as soon as this
    /// returns.
    /// </summary>
    public void WriteTexture(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba)
    {
        Write(Call.WriteTexture, (texture, x, y, width, height));
        WriteMany(rgba);
    }

    public void FreeTexture(int texture) => Write(Call.FreeTexture, texture);

    public void FreeTarget(in TargetHandle target) => Write(Call.FreeTarget, target);

    public void FreeProgram(int program) => Write(Call.FreeProgram, program);

    public void WriteMesh(int mesh, ReadOnlySpan<byte> corners)
    {
        Write(Call.WriteMesh, mesh);
        WriteMany(corners);
    }

    public void WriteMesh(int mesh, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes)
    {
        Write(Call.WriteMeshAndIndexes, mesh);
        WriteMany(corners);
        WriteMany(indexes);
    }

    public void FreeMesh(int mesh) => Write(Call.FreeMesh, mesh);

    public void UseTarget(in TargetHandle target) => Write(Call.UseTarget, target);

    public void Clear(Color color) => Write(Call.Clear, color);

    /// <summary>
    /// Write stores a value with each call, so calls without arguments store the int 0, which
    /// MakeNext reads and drops.
    /// </summary>
    public void ClearDepth() => Write(Call.ClearDepth, 0);

    public void Use(Blend blend, Cull cull, DepthUse depth) => Write(Call.Use, (blend, cull, depth));

    public void UseProgram(int program) => Write(Call.UseProgram, program);

    public void Set(int place, float value) => Write(Call.SetFloat, (place, value));

    public void Set(int place, Vec2 value) => Write(Call.SetVec2, (place, value));

    public void Set(int place, Vec3 value) => Write(Call.SetVec3, (place, value));

    public void Set(int place, Vec4 value) => Write(Call.SetVec4, (place, value));

    public void Set(int place, in Mat4 value) => Write(Call.SetMat4, (place, value));

    public void Set(int place, ReadOnlySpan<Vec4> values)
    {
        Write(Call.SetMany, place);
        WriteMany(values);
    }

    public void Set(int place, int slot, int texture) => Write(Call.SetTexture, (place, slot, texture));

    public void Draw(int mesh, int firstIndex, int count) => Write(Call.Draw, (mesh, firstIndex, count));

    public void Hurry() => Write(Call.Hurry, 0);

    public void Show() => Write(Call.Show, 0);

    /// <summary>
    /// Fixed answers, not those of the device that is later passed to MakeOn.
    /// </summary>
    public bool IsSoftware => true;
    public double Aside => 0;

    /// <summary>
    /// The caller needs the result at once, but it would exist only when the recording is played,
    /// so this and the similar methods below throw.
    /// </summary>
    public int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smallerCopies) => throw Unanswered();

    public TargetHandle MakeTarget(int width, int height, TargetKind kind) => throw Unanswered();

    public byte[] ReadTarget(in TargetHandle target) => throw Unanswered();

    public int MakeProgram(string vertex, string fragment, out string reason) => throw Unanswered();

    public int PlaceOf(int program, string value) => throw Unanswered();

    public int MakeMesh(CornerLayout layout, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes, int room = 0) => throw Unanswered();

    /// <summary>
    /// Neither plays nor clears the recording. The array is managed memory, so there is nothing to
    /// release.
    /// </summary>
    public void Dispose() { }

    private static NotSupportedException Unanswered() => new("A call that returns something can't be recorded.");

    /// <summary>Makes all recorded calls and clears the recording.</summary>
    public void MakeOn(IGraphicsDevice device)
    {
        int at = 0;
        // The end is remembered and reset before the first call is made. If a call throws, the
        // sheet therefore counts as empty and the rest isn't made later. Nothing may be recorded
        // here during playback, because new entries would start at index 0 and overwrite those not
        // yet read.
        int last = end;
        end = 0;
        while (at < last)
            MakeNext(device, ref at);
    }

    private void MakeNext(IGraphicsDevice device, ref int at)
    {
        // Each case must read exactly the bytes that were recorded for its call. One too many or
        // too few, and the next kind of call would be read from the middle of some argument.
        switch (Read<Call>(ref at))
        {
            case Call.WriteTexture:
                (int texture, int x, int y, int width, int height) = Read<(int, int, int, int, int)>(ref at);
                device.WriteTexture(texture, x, y, width, height, ReadMany<byte>(ref at));
                break;
            case Call.FreeTexture:
                device.FreeTexture(Read<int>(ref at));
                break;
            case Call.FreeTarget:
                device.FreeTarget(Read<TargetHandle>(ref at));
                break;
            case Call.FreeProgram:
                device.FreeProgram(Read<int>(ref at));
                break;
            case Call.WriteMesh:
                // C# evaluates arguments from left to right, so the mesh is read before the
                // corners, as they were recorded. The other calls with several reads rely on this
                // too.
                device.WriteMesh(Read<int>(ref at), ReadMany<byte>(ref at));
                break;
            case Call.WriteMeshAndIndexes:
                device.WriteMesh(Read<int>(ref at), ReadMany<byte>(ref at), ReadMany<ushort>(ref at));
                break;
            case Call.FreeMesh:
                device.FreeMesh(Read<int>(ref at));
                break;
            case Call.UseTarget:
                device.UseTarget(Read<TargetHandle>(ref at));
                break;
            case Call.Clear:
                device.Clear(Read<Color>(ref at));
                break;
            case Call.ClearDepth:
                // Moves past the 0 that was stored in place of arguments.
                _ = Read<int>(ref at);
                device.ClearDepth();
                break;
            case Call.Use:
                (Blend blend, Cull cull, DepthUse depth) = Read<(Blend, Cull, DepthUse)>(ref at);
                device.Use(blend, cull, depth);
                break;
            case Call.UseProgram:
                device.UseProgram(Read<int>(ref at));
                break;
            case Call.SetFloat:
                (int place, float number) = Read<(int, float)>(ref at);
                device.Set(place, number);
                break;
            // All cases share one scope, so this and the following ones assign the variable that
            // the case SetFloat declares.
            case Call.SetVec2:
                (place, Vec2 two) = Read<(int, Vec2)>(ref at);
                device.Set(place, two);
                break;
            case Call.SetVec3:
                (place, Vec3 three) = Read<(int, Vec3)>(ref at);
                device.Set(place, three);
                break;
            case Call.SetVec4:
                (place, Vec4 four) = Read<(int, Vec4)>(ref at);
                device.Set(place, four);
                break;
            case Call.SetMat4:
                (place, Mat4 matrix) = Read<(int, Mat4)>(ref at);
                device.Set(place, matrix);
                break;
            case Call.SetMany:
                device.Set(Read<int>(ref at), ReadMany<Vec4>(ref at));
                break;
            case Call.SetTexture:
                (place, int slot, texture) = Read<(int, int, int)>(ref at);
                device.Set(place, slot, texture);
                break;
            case Call.Draw:
                (int mesh, int firstIndex, int count) = Read<(int, int, int)>(ref at);
                device.Draw(mesh, firstIndex, count);
                break;
            case Call.Hurry:
                _ = Read<int>(ref at);
                device.Hurry();
                break;
            case Call.Show:
                _ = Read<int>(ref at);
                device.Show();
                break;
        }
    }

    /// <summary>
    /// Appends the kind of call and its fixed-size arguments. FreeTexture takes 1 + 4 = 5 bytes,
    /// and Draw with its three ints 1 + 12 = 13.
    /// </summary>
    private void Write<T>(Call call, T values)
        where T : unmanaged
    {
        MakeRoom(1 + Unsafe.SizeOf<T>());
        written[end++] = (byte)call;
        // The byte in front puts values at odd addresses, hence the unaligned write. Only the
        // first byte is checked against the array's bounds, so MakeRoom must have come before.
        Unsafe.WriteUnaligned(ref written[end], values);
        end += Unsafe.SizeOf<T>();
    }

    private void WriteMany<T>(ReadOnlySpan<T> values)
        where T : unmanaged
    {
        ReadOnlySpan<byte> bytes = MemoryMarshal.AsBytes(values);
        MakeRoom(sizeof(int) + bytes.Length);
        // The length counts bytes, not elements: three ushort indexes store 6. An empty span
        // stores just the length 0 and is read back as empty.
        Unsafe.WriteUnaligned(ref written[end], bytes.Length);
        bytes.CopyTo(written.AsSpan(end + sizeof(int)));
        end += sizeof(int) + bytes.Length;
    }

    private void MakeRoom(int bytes)
    {
        // Doubling keeps copies rare, and the second value covers a single large entry. With
        // 1,000,000 bytes used and 3,000,000 to come, twice 1 MiB is too little, so the array gets
        // 4,000,000.
        if (end + bytes > written.Length)
            Array.Resize(ref written, int.Max(written.Length * 2, end + bytes));
    }

    /// <summary>
    /// Copies a value out and moves the position past it. T must be the type that was written,
    /// since its size decides where the next read begins.
    /// </summary>
    private T Read<T>(ref int at)
        where T : unmanaged
    {
        T values = Unsafe.ReadUnaligned<T>(ref written[at]);
        at += Unsafe.SizeOf<T>();
        return values;
    }

    /// <summary>
    /// Returns a view into the array, not a copy. It holds the recorded data only until new calls
    /// are recorded over it.
    /// </summary>
    private ReadOnlySpan<T> ReadMany<T>(ref int at)
        where T : unmanaged
    {
        int length = Read<int>(ref at);
        // The position moves on first, so the data begins at the new position minus the length.
        // Cast then converts bytes to elements: 6 bytes become three ushorts.
        at += length;
        return MemoryMarshal.Cast<byte, T>(written.AsSpan(at - length, length));
    }
}
