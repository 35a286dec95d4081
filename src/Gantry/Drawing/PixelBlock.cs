using System.Runtime.InteropServices;

namespace Gantry.Drawing;

/// <summary>An unpacked picture on its way to the screen. It lies beside the managed memory, which would keep the room of such large pieces for long.</summary>
internal sealed unsafe class PixelBlock(int size) : IDisposable
{
    private void* start = NativeMemory.Alloc((nuint)size);

    ~PixelBlock() => Free();

    public Span<byte> Bytes => new(start, size);

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private void Free()
    {
        NativeMemory.Free(start);
        start = null;
    }
}
