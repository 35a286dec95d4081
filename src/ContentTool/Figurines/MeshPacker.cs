using System;
using System.Collections.Generic;
using System.Runtime.InteropServices;
using Gantry.Drawing;

namespace RuneClash.ContentTool.Figurines;

/// <summary>Shares equal corners and brings them into the form that the graphics chip reads.</summary>
internal static class MeshPacker
{
    public static MeshLevel Pack(Figure figure) => Pack(CollectionsMarshal.AsSpan(figure.Corners));

    public static MeshLevel Pack(ReadOnlySpan<Corner> corners)
    {
        var unique = new List<SolidCorner>();
        var places = new Dictionary<SolidCorner, ushort>();
        var shellPlaces = new Dictionary<(Vec3, uint, int), ushort>();
        List<ushort> indexes = [], shell = [];
        foreach (ref readonly var c in corners)
        {
            var packed = new SolidCorner(c.Place, SolidCorner.Pack(c.Normal), SolidCorner.Pack(c.Outwards),
                SolidCorner.Pack(c.Colour.X, c.Colour.Y, c.Colour.Z, c.Openness), SolidCorner.Pack(c.Shine, c.Glow, (byte)c.Team / 255f, c.Part / 255f));
            if (!places.TryGetValue(packed, out ushort index))
            {
                if (unique.Count > ushort.MaxValue) throw new FormatException($"more than {ushort.MaxValue} corners in one mesh");
                places[packed] = index = (ushort)unique.Count;
                unique.Add(packed);
            }
            indexes.Add(index);
            if (c.Mark) continue;
            var spot = (c.Place, packed.Outwards, c.Part);
            if (!shellPlaces.TryGetValue(spot, out ushort welded)) shellPlaces[spot] = welded = index;
            shell.Add(welded);
        }
        return new MeshLevel(unique.ToArray(), indexes.ToArray(), shell.ToArray());
    }
}
