/*
 * Keeps account of the bytes behind each texture, target and mesh instead of drawing. The
 * overrides for making pass the call to the device and store an estimated size under the handle it
 * returns, those for freeing remove the entry, and `Holdings` sums up what is left.
 */
using Gantry;
using Gantry.Device;

namespace RuneClash.Benchmarks;

/// <summary>Draws nothing, but estimates how much memory textures and meshes would take on a graphics chip.</summary>
internal sealed class PictureMemory() : GraphicsRelay(new BlindDevice())
{
    private const int BytesOfPixel = 4;
    private const int BytesOfIndex = 2;

    /// <summary>
    /// Bytes by handle. Textures, targets and meshes share this table, so their handles must differ
    /// from one another.
    /// </summary>
    private readonly Dictionary<int, long> held = [];

    /// <summary>
    /// The shift divides by 1,048,576 and rounds down, so 5,000,000 bytes appear as 4 MB.
    /// </summary>
    public string Holdings => $"{held.Count} textures and meshes, {held.Values.Sum() >> 20} MB";

    public override int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smallerCopies) =>
        Hold(base.MakeTexture(width, height, rgba, smallerCopies), width * height * BytesOfPixel);

    public override void FreeTexture(int texture) => Free(texture);

    public override TargetHandle MakeTarget(int width, int height, TargetKind kind)
    {
        TargetHandle made = base.MakeTarget(width, height, kind);
        Hold(made.Id, width * height * BytesOfPixel);
        return made;
    }

    public override void FreeTarget(in TargetHandle target) => Free(target.Id);

    /// <summary>
    /// A mesh may reserve more room than its corners fill, so the larger of the two counts. 100
    /// bytes of corners, a room of 400 and 6 indexes make 412 bytes.
    /// </summary>
    public override int MakeMesh(CornerLayout layout, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes, int room = 0) =>
        Hold(base.MakeMesh(layout, corners, indexes, room), Math.Max(corners.Length, room) + (indexes.Length * BytesOfIndex));

    public override void FreeMesh(int mesh) => Free(mesh);

    private int Hold(int handle, long bytes)
    {
        held[handle] = bytes;
        return handle;
    }

    private void Free(int handle)
    {
        // Handle 0 is passed over in silence. For another handle without an entry, the message is
        // printed and the program goes on.
        if (!held.Remove(handle) && handle != 0)
            Console.WriteLine($"The texture, target or mesh {handle} was freed twice.");
    }
}
