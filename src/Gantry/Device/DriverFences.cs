using System.Runtime.InteropServices;

namespace Gantry.Device;

/// <summary>
/// Keeps the software driver from damaging memory. Threads of its own draw each piece of a frame and then raise its fence. The driver may free a
/// raised fence while the last thread still lets go of the lock in it, which on a busy machine wrote into freed memory, and the game died of it later.
/// A fence that the game holds as well stays.
/// </summary>
internal sealed unsafe class DriverFences
{
    private const uint AllIsDrawn = 0x9117;

    private readonly List<nint> held = [];
    private readonly delegate* unmanaged<uint, uint, nint> take;
    private readonly delegate* unmanaged<nint, void> free;

    /// <summary>Without these calls nothing is held.</summary>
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

    /// <summary>Ends the piece that was begun, which is drawn from now on, and holds its fence.</summary>
    public void Hold()
    {
        if (take != null && take(AllIsDrawn, 0) is not 0 and var fence)
            held.Add(fence);
    }

    /// <summary>To be called when the driver has waited for the last piece: no thread begins one before all have left the one before it.</summary>
    public void FreeAllButLast()
    {
        for (int i = 0; i < held.Count - 1; i++)
            free(held[i]);
        if (held.Count > 1)
            held.RemoveRange(0, held.Count - 1);
    }
}
