using System.Numerics;
using System.Runtime.InteropServices;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Without a graphics chip each pixel costs time, yet most of an interface looks as it did a moment ago. Tiles on which nothing changes are
/// kept as one picture; quads are drawn only where something does.
/// </summary>
internal sealed class StillTiles(IGraphicsDevice device) : IDisposable
{
    private const int Columns = 80;
    private const int Rows = 45;

    /// <summary>Frames that a tile must stay the same, and frames from one keeping to the next.</summary>
    private const int Patience = 5;
    private const int Pause = 4;

    private const ulong Prime = 0x9E3779B97F4A7C15;

    private readonly Tile[] tiles = new Tile[Columns * Rows];
    private readonly TileMesh meshes = new(device, Columns, Rows);
    private readonly ShaderProgram again = new(device, "screen.vert", "again.frag", "FRONT");
    private readonly ShaderProgram empty = new(device, "screen.vert", "plain.frag", "FRONT");
    private Area[] places = [];
    private ulong[] numbers = [];

    /// <summary>Numbers of all quads.</summary>
    private HashSet<ulong> now = [];
    private HashSet<ulong> before = [];
    private TargetHandle kept;
    private int frame;

    public enum Mark : byte
    {
        Restless,
        Wanted,
        Kept,
    }

    /// <summary>What is drawn there is known by a number: now, a frame ago, and in the kept picture. 0 = nothing.</summary>
    private record struct Tile(ulong Now, ulong Before, ulong Kept, int Rested, Mark Mark);

    /// <summary>Tiles that a quad may touch.</summary>
    private readonly record struct Area(byte Left, byte Right, byte Bottom, byte Top);

    /// <summary>
    /// So many of the first runs move or pulse: bars over figures, a warning at the edges. Below everything else they are drawn by themselves,
    /// so that what stands over them can be kept.
    /// </summary>
    public int Floor { get; private set; }

    /// <summary>Begins a frame.</summary>
    public void Look(QuadSheet sheet, in Mat4 toPicture)
    {
        for (int i = 0; i < tiles.Length; i++)
            tiles[i].Now = 0;
        if (places.Length < sheet.CornerCount / 4)
            (places, numbers) = (new Area[sheet.CornerCount / 2], new ulong[sheet.CornerCount / 2]);
        frame++;
        (before, now) = (now, before);
        now.Clear();
        Floor = 0;
        bool isFloor = true;
        foreach (QuadRun run in sheet.Runs)
        {
            ulong look = NumberOf(run);
            int changed = 0;
            int end = run.FirstQuad + run.Count;
            for (int quad = run.FirstQuad; quad < end; quad++)
            {
                ReadOnlySpan<QuadCorner> corners = sheet.Corners.AsSpan(quad * 4, 4);
                places[quad] =
                    corners[0].Color + corners[1].Color + (ulong)corners[2].Color + corners[3].Color == 0
                        ? default
                        : AreaOf(corners, toPicture);
                if (places[quad].Right == 0)
                    continue;
                ulong number = look;
                foreach (ulong part in MemoryMarshal.Cast<QuadCorner, ulong>(corners))
                    number = BitOperations.RotateLeft((number ^ part) * Prime, 29);
                numbers[quad] = number;
                now.Add(number);
                if (isFloor && !before.Contains(number))
                    changed++;
            }
            isFloor &= changed * 2 > run.Count;
            if (isFloor)
                Floor++;
            else
                for (int quad = run.FirstQuad; quad < end; quad++)
                    if (places[quad].Right > 0)
                        Add(places[quad], numbers[quad]);
        }
    }

    /// <summary>Something is drawn there that is another thing in each frame.</summary>
    public void Disturb(ReadOnlySpan<QuadCorner> quads, in Mat4 toPicture)
    {
        for (int i = 0; i + 3 < quads.Length; i += 4)
            Add(AreaOf(quads.Slice(i, 4), toPicture), (ulong)frame * Prime);
    }

    /// <summary>Once all is known that this frame shows.</summary>
    /// <returns>Something has come to rest: what touches a wanted tile is to be drawn, then <see cref="EndKeeping"/>.</returns>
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
            if (tiles[i].Mark == Mark.Wanted)
                (tiles[i].Kept, tiles[i].Mark) = (tiles[i].Now, Mark.Kept);
        device.UseTarget(window);
    }

    /// <summary>Shows what is kept. Quads that test the depth then appear only beside it.</summary>
    /// <param name="isGround">Black is all that lies below: nothing need be blended, and only what isn't kept is cleared.</param>
    public void Show(bool isGround)
    {
        meshes.Clear();
        TileMesh.Group still = meshes.Add(tiles, static tile => tile.Mark == Mark.Kept);
        TileMesh.Group others = isGround ? meshes.Add(tiles, static tile => tile.Mark != Mark.Kept) : default;
        meshes.Write();
        // where all is at rest, nothing follows that it must hide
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

    private void Add(Area area, ulong number)
    {
        for (int row = area.Bottom; row < area.Top; row++)
        for (int column = area.Left; column < area.Right; column++)
        {
            ref Tile tile = ref tiles[row * Columns + column];
            tile.Now = BitOperations.RotateLeft((tile.Now ^ number) * Prime, 31);
        }
    }

    private static ulong NumberOf(QuadRun run)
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
        // a pixel more, since edges may be rounded to either side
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
