using System;
using System.Collections.Generic;
using System.Runtime.InteropServices;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Remembers on which tiles of a camera's picture something was drawn over the scenery. Only these are laid down anew in the next frame,
/// and moving shadows are looked for only on tiles that one can reach.
/// </summary>
internal sealed class Traces(IGraphicsDevice device) : IDisposable
{
    private const int Columns = 80, Rows = 45, CornersOfTile = 8;

    /// <summary>Shadows fade out between the ground and this height.</summary>
    private const float HighestShadow = 1.1f;

    [Flags]
    private enum Trace : byte { None = 0, Old = 1, New = 2, Shadow = 4 }

    private readonly Trace[] tiles = new Trace[Columns * Rows];
    private readonly float[] corners = new float[Columns * Rows * CornersOfTile];

    /// <summary>By turns, so that the chip need not be waited for.</summary>
    private readonly int[] meshes = new int[2];
    private int turn;

    /// <summary>Rectangles of tiles on which the scenery is plainly laid down.</summary>
    public int PlainCount { get; private set; }

    /// <summary>Those on which it may lie in moving shadows.</summary>
    public int ShadowCount { get; private set; }

    /// <summary>Begins a frame: what was drawn in the last one is old now.</summary>
    /// <param name="isLost">Nothing of the last frame can be used.</param>
    public void Begin(bool isLost)
    {
        for (int i = 0; i < tiles.Length; i++)
            tiles[i] = isLost || tiles[i] != Trace.None && tiles[i] != Trace.Old ? Trace.Old : Trace.None;
    }

    /// <summary>Something is drawn here in this frame.</summary>
    public void Add(ReadOnlySpan<QuadCorner> quads, in View view)
    {
        for (int i = 0; i + 3 < quads.Length; i += 4)
        {
            Frame frame = Frame.None;
            for (int corner = i; corner < i + 4; corner++)
                frame.Add(quads[corner].Position, view);
            Mark(frame, default, Trace.New);
        }
    }

    /// <param name="line">How far outlines reach over bodies, in shares of half the picture.</param>
    /// <param name="ground">Takes their shadows; null = there are none.</param>
    public void Add(List<MeshView> figures, in View view, Vec2 line, SceneryPicture? ground)
    {
        foreach (MeshView figure in figures)
        {
            ReadOnlySpan<Vec4> places = figure.Rows();
            Extent[] parts = figure.Mesh!.Extents;
            // part by part, since the box round a whole figure is mostly empty
            for (int i = 0; i < parts.Length && i * 3 < places.Length; i++)
            {
                ReadOnlySpan<Vec4> place = places.Slice(i * 3, 3);
                // a hidden part has shrunk to nothing
                if (!parts[i].IsEmpty && place[0] != default)
                    Add(parts[i], place, view, line, figure.CastsShadow ? ground : null);
            }
        }
    }

    private void Add(in Extent part, ReadOnlySpan<Vec4> place, in View view, Vec2 line, SceneryPicture? ground)
    {
        Frame body = Frame.None, shadow = Frame.None;
        Extent flattened = Extent.None;
        Vec3 perHeight = view.ToLight / view.ToLight.Y;
        for (int i = 0; i < 8; i++)
        {
            Vec3 at = Extent.Place(part.Corner(i), place);
            body.Add(at, view);
            flattened.Add(at - perHeight * MathF.Max(at.Y, 0));
        }
        Mark(body, line, Trace.New);
        if (ground == null)
            return;
        // its soft edge takes samples from beside it
        Vec3 soft = new(view.Sheet.Z * 0.0074f, 0, view.Sheet.W * 0.0038f);
        flattened = new Extent((flattened.Min - soft) with { Y = ground.LowestBelow(flattened) }, (flattened.Max + soft) with { Y = HighestShadow });
        for (int i = 0; i < 8; i++)
        {
            Vec3 corner = flattened.Corner(i);
            shadow.Add(corner + perHeight * corner.Y - new Vec3(0, corner.Y, 0), view);
        }
        Mark(shadow, default, Trace.Shadow);
    }

    /// <summary>Works out which tiles to lay down.</summary>
    public void Settle()
    {
        int at = 0;
        PlainCount = Collect(ref at, static tile => (tile & (Trace.Old | Trace.Shadow)) == Trace.Old);
        ShadowCount = Collect(ref at, static tile => (tile & Trace.Shadow) != 0);
        if (at == 0)
            return;
        turn ^= 1;
        if (meshes[turn] == 0)
            meshes[turn] = MakeMesh();
        device.WriteMesh(meshes[turn], MemoryMarshal.AsBytes(corners.AsSpan(0, at)));
    }

    public void DrawPlain() => device.Draw(meshes[turn], 0, PlainCount * 6);

    public void DrawShadowed() => device.Draw(meshes[turn], PlainCount * 6, ShadowCount * 6);

    public void Dispose()
    {
        foreach (int mesh in meshes)
            if (mesh != 0)
                device.FreeMesh(mesh);
    }

    private void Mark(in Frame frame, Vec2 border, Trace trace)
    {
        // a pixel more, since edges may be rounded to either side
        Vec2 size = new(Columns, Rows), pixel = new(0.004f);
        Vec2 from = ((frame.Min - border - pixel) / 2 + new Vec2(0.5f)) * size, to = ((frame.Max + border + pixel) / 2 + new Vec2(0.5f)) * size;
        int left = (int)Math.Clamp(from.X, 0, Columns), right = (int)Math.Clamp(to.X + 1, 0, Columns);
        int top = (int)Math.Clamp(to.Y + 1, 0, Rows);
        for (int row = (int)Math.Clamp(from.Y, 0, Rows); row < top; row++)
            for (int column = left; column < right; column++)
                tiles[row * Columns + column] |= trace;
    }

    /// <returns>How many rectangles: neighbours in a row are one.</returns>
    private int Collect(ref int at, Predicate<Trace> isWanted)
    {
        int count = 0;
        for (int row = 0; row < Rows; row++)
            for (int column = 0; column < Columns; column++)
            {
                int from = column;
                while (column < Columns && isWanted(tiles[row * Columns + column]))
                    column++;
                if (column == from)
                    continue;
                float left = from * 2f / Columns - 1, right = column * 2f / Columns - 1, bottom = row * 2f / Rows - 1, top = (row + 1) * 2f / Rows - 1;
                ((ReadOnlySpan<float>)[left, bottom, right, bottom, right, top, left, top]).CopyTo(corners.AsSpan(at));
                at += CornersOfTile;
                count++;
            }
        return count;
    }

    private int MakeMesh()
    {
        ushort[] indexes = new ushort[Columns * Rows * 6];
        for (int i = 0; i < Columns * Rows; i++)
        {
            ushort first = (ushort)(i * 4);
            ((ReadOnlySpan<ushort>)[first, (ushort)(first + 1), (ushort)(first + 2), first, (ushort)(first + 2), (ushort)(first + 3)]).CopyTo(indexes.AsSpan(i * 6));
        }
        return device.MakeMesh(CornerLayout.Screen, default, indexes, corners.Length * sizeof(float));
    }

    /// <summary>A part of the picture, which reaches from −1 to 1 in both directions.</summary>
    private record struct Frame(Vec2 Min, Vec2 Max)
    {
        public static readonly Frame None = new(new Vec2(float.PositiveInfinity), new Vec2(float.NegativeInfinity));

        public void Add(Vec3 point, in View view)
        {
            Vec4 seen = Vec4.Transform(new Vec4(point, 1), view.ToPicture);
            // what reaches behind the eye may be seen anywhere
            if (seen.W <= 0.001f)
                (Min, Max) = (new Vec2(-2), new Vec2(2));
            else
                (Min, Max) = (Vec2.Min(Min, new Vec2(seen.X, seen.Y) / seen.W), Vec2.Max(Max, new Vec2(seen.X, seen.Y) / seen.W));
        }
    }
}
