using System.Numerics;
using System.Runtime.InteropServices;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Makes the interface faster without a graphics chip, where each pixel takes time. The window is divided into tiles. Tiles that stay the
/// same are kept in a picture, and quads are drawn only on the others.
/// </summary>
internal sealed class StillTiles(IGraphicsDevice device) : IDisposable
{
    private const int Columns = 80;
    private const int Rows = 45;

    /// <summary>Number of frames that a tile must stay the same before it is kept.</summary>
    private const int Patience = 5;

    /// <summary>Tiles are added to the kept picture only once in so many frames.</summary>
    private const int Pause = 4;

    private const ulong Prime = 0x9E3779B97F4A7C15;

    private readonly Tile[] tiles = new Tile[Columns * Rows];
    private readonly TileMesh meshes = new(device, Columns, Rows);

    /// <summary>Copies the kept picture.</summary>
    private readonly ShaderProgram again = new(device, "screen.vert", "again.frag", "FRONT");

    /// <summary>Fills tiles with one colour.</summary>
    private readonly ShaderProgram empty = new(device, "screen.vert", "plain.frag", "FRONT");

    /// <summary>For each quad the tiles that it touches.</summary>
    private Area[] places = [];

    /// <summary>For each quad a hash of its look.</summary>
    private ulong[] hashes = [];

    /// <summary>Hashes of the visible quads in this frame.</summary>
    private HashSet<ulong> now = [];

    /// <summary>Hashes of the visible quads in the last frame.</summary>
    private HashSet<ulong> before = [];
    private TargetHandle kept;
    private int frame;

    /// <summary>How a tile is drawn in this frame.</summary>
    public enum Mark : byte
    {
        /// <summary>The tile is not in the kept picture, so its quads are drawn.</summary>
        Restless,

        /// <summary>The tile has come to rest. Its quads are drawn into the kept picture.</summary>
        Wanted,

        /// <summary>The tile is copied from the kept picture.</summary>
        Kept,
    }

    /// <summary>One part of the window.</summary>
    /// <param name="Now">Hash of everything that is drawn here in this frame, without the runs of <c>Floor</c>; 0 = nothing.</param>
    /// <param name="Before">The same for the last frame.</param>
    /// <param name="Kept">The same for the kept picture.</param>
    /// <param name="Rested">Number of frames without a change.</param>
    private record struct Tile(ulong Now, ulong Before, ulong Kept, int Rested, Mark Mark);

    /// <summary>The tiles that a quad touches. <paramref name="Right"/> and <paramref name="Top"/> are the first ones beyond it.</summary>
    private readonly record struct Area(byte Left, byte Right, byte Bottom, byte Top);

    /// <summary>
    /// How many of the sheet's first <see cref="QuadRun"/>s have changed since the last frame, each in more than half of its quads. They
    /// are drawn in each frame below the kept picture, so that the quads over them can still be kept.
    /// </summary>
    public int Floor { get; private set; }

    /// <summary>Begins a frame. Finds the tiles that each quad touches, and calculates their hashes.</summary>
    public void Look(QuadSheet sheet, in Mat4 toPicture)
    {
        for (int i = 0; i < tiles.Length; i++)
            tiles[i].Now = 0;
        if (places.Length < sheet.CornerCount / 4)
        {
            places = new Area[sheet.CornerCount / 2];
            hashes = new ulong[sheet.CornerCount / 2];
        }
        frame++;
        (before, now) = (now, before);
        now.Clear();
        Floor = 0;
        bool isFloor = true;
        foreach (QuadRun run in sheet.Runs)
        {
            ulong look = HashOf(run);
            int changed = 0;
            int end = run.FirstQuad + run.Count;
            for (int quad = run.FirstQuad; quad < end; quad++)
            {
                ReadOnlySpan<QuadCorner> corners = sheet.Corners.AsSpan(quad * 4, 4);
                bool isInvisible = corners[0].Color + corners[1].Color + (ulong)corners[2].Color + corners[3].Color == 0;
                places[quad] = isInvisible ? default : AreaOf(corners, toPicture);
                if (places[quad].Right == 0)
                    continue;
                ulong hash = look;
                foreach (ulong part in MemoryMarshal.Cast<QuadCorner, ulong>(corners))
                    hash = BitOperations.RotateLeft((hash ^ part) * Prime, 29);
                hashes[quad] = hash;
                now.Add(hash);
                if (isFloor && !before.Contains(hash))
                    changed++;
            }
            isFloor &= changed * 2 > run.Count;
            if (isFloor)
                Floor++;
            else
                for (int quad = run.FirstQuad; quad < end; quad++)
                    if (places[quad].Right > 0)
                        Add(places[quad], hashes[quad]);
        }
    }

    /// <summary>Marks the tiles under these quads as changed. Effects, pictures and lines count as different in each frame.</summary>
    public void Disturb(ReadOnlySpan<QuadCorner> quads, in Mat4 toPicture)
    {
        for (int i = 0; i + 3 < quads.Length; i += 4)
            Add(AreaOf(quads.Slice(i, 4), toPicture), (ulong)frame * Prime);
    }

    /// <summary>Finds out which tiles have come to rest. Call it after <see cref="Look"/> and <see cref="Disturb"/>.</summary>
    /// <returns>
    /// Whether new tiles have to be kept. If so, draw all quads after the runs of <see cref="Floor"/> that touch a tile with
    /// <see cref="Mark.Wanted"/>, then call <see cref="EndKeeping"/>.
    /// </returns>
    public bool BeginKeeping(in TargetHandle window)
    {
        if (kept.Width != window.Width || kept.Height != window.Height)
        {
            device.FreeTarget(kept);
            kept = device.MakeTarget(window.Width, window.Height, TargetKind.ColorAndDepth);
            for (int i = 0; i < tiles.Length; i++)
                tiles[i].Kept = 0;
        }
        bool isDue = frame % Pause == 0;
        bool hasNew = false;
        for (int i = 0; i < tiles.Length; i++)
        {
            ref Tile tile = ref tiles[i];
            tile.Rested = tile.Now == tile.Before ? tile.Rested + 1 : 0;
            tile.Before = tile.Now;
            tile.Mark =
                tile.Now != 0 && tile.Now == tile.Kept ? Mark.Kept
                : isDue && tile.Now != 0 && tile.Rested >= Patience ? Mark.Wanted
                : Mark.Restless;
            hasNew |= tile.Mark == Mark.Wanted;
        }
        if (!hasNew)
            return false;
        meshes.Clear();
        TileMesh.Group wanted = meshes.Add(tiles, static tile => tile.Mark == Mark.Wanted);
        TileMesh.Group others = meshes.Add(tiles, static tile => tile.Mark != Mark.Wanted);
        meshes.Write();
        device.UseTarget(kept);
        device.ClearDepth();
        // Clear the wanted tiles. Write only the nearest depth to the others, so that the quads that are drawn next don't change them.
        empty.Use();
        device.Set(empty["tint"], Vec4.Zero);
        device.Use(Blend.None, Cull.None, DepthUse.None);
        meshes.Draw(wanted);
        device.Use(Blend.Premultiplied, Cull.None, DepthUse.Overwrite);
        meshes.Draw(others);
        return true;
    }

    public void EndKeeping(in TargetHandle window)
    {
        for (int i = 0; i < tiles.Length; i++)
        {
            if (tiles[i].Mark != Mark.Wanted)
                continue;
            tiles[i].Kept = tiles[i].Now;
            tiles[i].Mark = Mark.Kept;
        }
        device.UseTarget(window);
    }

    /// <summary>Shows the kept tiles. Quads that are drawn with a depth test afterwards appear only on the other tiles.</summary>
    /// <param name="isGround">
    /// Below the interface there is only black. Then the kept tiles need no blending, and only the others are cleared.
    /// </param>
    public void Show(bool isGround)
    {
        meshes.Clear();
        TileMesh.Group still = meshes.Add(tiles, static tile => tile.Mark == Mark.Kept);
        TileMesh.Group others = isGround ? meshes.Add(tiles, static tile => tile.Mark != Mark.Kept) : default;
        meshes.Write();
        // if all tiles that aren't empty are kept, nothing is drawn after this, so the depth isn't needed
        bool hides = Array.Exists(tiles, static tile => tile.Now != 0 && tile.Mark != Mark.Kept);
        if (hides)
            device.ClearDepth();
        if (isGround)
        {
            empty.Use();
            device.Set(empty["tint"], new Vec4(0, 0, 0, 1));
            device.Use(Blend.None, Cull.None, DepthUse.None);
            meshes.Draw(others);
        }
        again.Use();
        device.Set(again["drawn"], 0, kept.Color);
        device.Use(isGround ? Blend.None : Blend.Premultiplied, Cull.None, hides ? DepthUse.Overwrite : DepthUse.None);
        meshes.Draw(still);
    }

    public bool Touches(int quad, Mark mark)
    {
        Area area = places[quad];
        for (int row = area.Bottom; row < area.Top; row++)
        for (int column = area.Left; column < area.Right; column++)
            if (tiles[row * Columns + column].Mark == mark)
                return true;
        return false;
    }

    private void Add(Area area, ulong hash)
    {
        for (int row = area.Bottom; row < area.Top; row++)
        for (int column = area.Left; column < area.Right; column++)
        {
            ref Tile tile = ref tiles[row * Columns + column];
            tile.Now = BitOperations.RotateLeft((tile.Now ^ hash) * Prime, 31);
        }
    }

    private static ulong HashOf(QuadRun run)
    {
        HashCode look = new();
        foreach (Texture? texture in (ReadOnlySpan<Texture?>)[run.Texture, run.AlphaTexture])
            look.Add(texture == null ? 0 : HashCode.Combine(texture.ObjectId, texture.Changes));
        look.Add(run.Material.Color);
        look.Add(run.Material.Shader);
        look.Add(run.ClipRange);
        look.Add(run.ClipArgs);
        return (ulong)look.ToHashCode() * Prime;
    }

    private static Area AreaOf(ReadOnlySpan<QuadCorner> corners, in Mat4 toPicture)
    {
        Vec2 min = new(float.PositiveInfinity);
        Vec2 max = new(float.NegativeInfinity);
        foreach (ref readonly QuadCorner corner in corners)
        {
            Vec3 at = Vec3.Transform(corner.Position, toPicture);
            (min, max) = (Vec2.Min(min, new Vec2(at.X, at.Y)), Vec2.Max(max, new Vec2(at.X, at.Y)));
        }
        // a little larger, because edges may be rounded to either side
        Vec2 size = new(Columns, Rows);
        Vec2 pixel = new(0.002f);
        Vec2 from = Vec2.Clamp(((min - pixel) / 2 + new Vec2(0.5f)) * size, Vec2.Zero, size);
        Vec2 to = Vec2.Clamp(((max + pixel) / 2 + new Vec2(0.5f)) * size, Vec2.Zero, size);
        return to.X > from.X && to.Y > from.Y
            ? new Area((byte)from.X, (byte)MathF.Ceiling(to.X), (byte)from.Y, (byte)MathF.Ceiling(to.Y))
            : default;
    }

    public void Dispose()
    {
        meshes.Dispose();
        device.FreeTarget(kept);
    }
}
