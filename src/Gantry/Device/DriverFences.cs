using System.Runtime.InteropServices;

namespace Gantry.Device;

/// <summary>
/// Works around a fault in the software driver that can crash the game. The driver draws a frame in several parts, each with several
/// threads. A part has a fence, which is an object with a lock. The driver waits there until all threads have drawn the part, and then
/// frees the fence. The last thread may still be releasing the lock at this moment, and would write into freed memory. The driver doesn't
/// free a fence while the game holds it, too.
/// </summary>
internal sealed unsafe class DriverFences
{
    /// <summary>The condition on which a fence waits: GL_SYNC_GPU_COMMANDS_COMPLETE, the only one that OpenGL has.</summary>
    private const uint AllIsDrawn = 0x9117;

    /// <summary>The fences that the game holds, in the order of their parts.</summary>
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
    /// Frees all fences except the last one. Call it after the driver has waited for the last part. A thread begins a part only after it
    /// has released the lock of the one before, so only the last fence can still be in use.
    /// </summary>
    public void FreeAllButLast()
    {
        for (int i = 0; i < held.Count - 1; i++)
            free(held[i]);
        if (held.Count > 1)
            held.RemoveRange(0, held.Count - 1);
    }
}
