using System.Runtime.InteropServices;
using Gantry.Drawing;

namespace RuneClash.ContentTool.Figurines;

/// <summary>Removes duplicate corners, and packs the others in the format for the graphics chip.</summary>
internal static class MeshPacker
{
    public static MeshLevel Pack(Figure figure) => Pack(CollectionsMarshal.AsSpan(figure.Corners));

    public static MeshLevel Pack(ReadOnlySpan<Corner> corners)
    {
        List<SolidCorner> unique = new();
        Dictionary<SolidCorner, ushort> places = new();
        Dictionary<(Vec3, uint, int), ushort> shellPlaces = new();
        List<ushort> indexes = [];
        List<ushort> shell = [];
        foreach (ref readonly Corner c in corners)
        {
            SolidCorner packed = new(
                c.Place,
                SolidCorner.Pack(c.Normal),
                SolidCorner.Pack(c.Outwards),
                SolidCorner.Pack(c.Colour.X, c.Colour.Y, c.Colour.Z, c.Openness),
                SolidCorner.Pack(c.Shine, c.Glow, (byte)c.Team / 255f, c.Part / 255f)
            );
            if (!places.TryGetValue(packed, out ushort index))
            {
                if (unique.Count > ushort.MaxValue)
                    throw new FormatException($"more than {ushort.MaxValue} corners in one mesh");
                places[packed] = index = (ushort)unique.Count;
                unique.Add(packed);
            }
            indexes.Add(index);
            // Shadows and outlines are drawn from the shell. It leaves out painted marks, such as a face, and joins corners that differ
            // only in normal or paint.
            if (c.Mark)
                continue;
            (Vec3 Place, uint Outwards, int Part) spot = (c.Place, packed.Outwards, c.Part);
            if (!shellPlaces.TryGetValue(spot, out ushort welded))
                shellPlaces[spot] = welded = index;
            shell.Add(welded);
        }
        return new MeshLevel(unique.ToArray(), indexes.ToArray(), shell.ToArray());
    }
}
