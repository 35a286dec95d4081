using System.Runtime.InteropServices;

namespace Gantry.Device;

/// <summary>
/// Works around a fault in the software driver that can crash the game. Threads of the driver draw each part of a frame. The driver waits
/// for them with an object that belongs to the part, its fence. It may free the fence while the last thread is still releasing the lock in
/// it, and the thread then writes into freed memory. The driver doesn't free a fence that the game holds as well.
/// </summary>
internal sealed unsafe class DriverFences
{
    private const uint AllIsDrawn = 0x9117;

    private readonly List<nint> held = [];
    private readonly delegate* unmanaged<uint, uint, nint> take;
    private readonly delegate* unmanaged<nint, void> free;

    /// <summary>Looks for the functions of the driver. If they are missing, no fence is held.</summary>
    public DriverFences()
    {
        nint library = GraphicsDevice.OpenGL();
        if (
            !NativeLibrary.TryGetExport(library, "glFenceSync", out nint taker)
            || !NativeLibrary.TryGetExport(library, "glDeleteSync", out nint freer)
        )
            return;
        take = (delegate* unmanaged<uint, uint, nint>)taker;
        free = (delegate* unmanaged<nint, void>)freer;
    }

    /// <summary>Ends the current part of the frame, which the driver then begins to draw, and holds its fence.</summary>
    public void Hold()
    {
        if (take != null && take(AllIsDrawn, 0) is not 0 and var fence)
            held.Add(fence);
    }

    /// <summary>
    /// Frees the fences of all parts except the last one. Call it after the driver has waited for the last part. All threads have left the
    /// earlier parts by then, because a thread begins a part only after it has left the one before.
    /// </summary>
    public void FreeAllButLast()
    {
        for (int i = 0; i < held.Count - 1; i++)
            free(held[i]);
        if (held.Count > 1)
            held.RemoveRange(0, held.Count - 1);
    }
}
