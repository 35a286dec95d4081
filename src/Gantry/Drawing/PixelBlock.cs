using System.Runtime.InteropServices;

namespace Gantry.Drawing;

/// <summary>
/// The pixels of a picture until they are copied to the graphics device. They lie outside of managed memory, which would keep the space of
/// such large blocks for long.
/// </summary>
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
