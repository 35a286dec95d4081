/*
 * Stores a model as a plain run of values, with no field names or offsets between them. Write
 * passes its private overload to Packed.WriteFile, which puts the mark and a checksum in front,
 * and Read has PackedReader check both before it takes the first value. Both directions must
 * therefore handle the same fields, with the same types, in the same order: objects, meshes, then
 * clips.
 */
using System.IO;

namespace Gantry.Drawing;

/// <summary>
/// Reads and writes <see cref="ModelData"/> in binary form. Files of other versions are refused. They have to be packed again.
/// </summary>
public static class ModelFile
{
    /// <summary>
    /// A change to the layout, even to that of SolidCorner, which is stored as it lies in memory,
    /// needs a new value here. Otherwise an older file would pass both checks and be misread.
    /// </summary>
    private const uint Mark = 0x34474D52; // "RMG4"

    public static void Write(Stream target, ModelData model) => Packed.WriteFile(target, Mark, to => Write(to, model));

    private static void Write(BinaryWriter to, ModelData model)
    {
        to.Write(model.Objects.Length);
        foreach (ModelObject o in model.Objects)
        {
            Packed.Write(to, o.Name);
            to.Write(o.Parent);
            // As an array of one, the value is preceded by a length of 1, which is why Read takes
            // it with Many and index 0.
            Packed.Write(to, [o.Position]);
            Packed.Write(to, [o.Rotation]);
        }
        to.Write(model.Meshes.Length);
        foreach (ModelMesh mesh in model.Meshes)
        {
            to.Write(mesh.Object);
            Packed.Write(to, mesh.Parts);
            to.Write(mesh.EnemyPart);
            to.Write(mesh.Still);
            Write(to, mesh.Full);
            Write(to, mesh.Light);
            Write(to, mesh.Crowd);
            Write(to, mesh.Fine);
            to.Write(mesh.Flat != null);
            // Without a flat picture, the false just written is the last byte of the mesh, and
            // Read skips ahead at the same point.
            if (mesh.Flat is not { } flat)
                continue;
            Packed.Write(to, flat.Texture);
            Packed.Write(to, [flat.From.X, flat.From.Y, flat.To.X, flat.To.Y, flat.Height, flat.Shine]);
        }
        to.Write(model.Clips.Length);
        foreach (ModelClip clip in model.Clips)
        {
            Packed.Write(to, clip.Name);
            to.Write(clip.Loops);
            to.Write(clip.Frames);
            to.Write(clip.Tracks.Length);
            foreach (ModelTrack track in clip.Tracks)
            {
                to.Write(track.Object);
                Packed.Write(to, track.Position);
                Packed.Write(to, track.Rotation);
                Packed.Write(to, track.Scale);
            }
        }
    }

    /// <exception cref="InvalidDataException">The file is damaged, has another version, or is not a model.</exception>
    public static ModelData Read(byte[] bytes)
    {
        PackedReader from = new(bytes, Mark);
        ModelData model = new() { Objects = new ModelObject[from.One<int>()] };
        for (int i = 0; i < model.Objects.Length; i++)
            model.Objects[i] = new ModelObject(from.Text(), from.One<int>(), from.Many<Vec3>()[0], from.Many<Quat>()[0]);
        model.Meshes = new ModelMesh[from.One<int>()];
        for (int i = 0; i < model.Meshes.Length; i++)
        {
            // The initialisers run from top to bottom and each one moves the reader on, so their
            // order is that of the file.
            ModelMesh mesh = model.Meshes[i] = new ModelMesh
            {
                Object = from.One<int>(),
                Parts = from.Many<int>(),
                EnemyPart = from.One<int>(),
                Still = from.One<bool>(),
                Full = ReadLevel(ref from),
                Light = ReadLevel(ref from),
                Crowd = ReadLevel(ref from),
                Fine = ReadLevel(ref from),
            };
            if (!from.One<bool>())
                continue;
            string texture = from.Text();
            float[] f = from.Many<float>();
            mesh.Flat = new FlatPicture(texture, new Vec2(f[0], f[1]), new Vec2(f[2], f[3]), f[4], f[5]);
        }
        model.Clips = new ModelClip[from.One<int>()];
        for (int i = 0; i < model.Clips.Length; i++)
        {
            string name = from.Text();
            bool loops = from.One<bool>();
            int frames = from.One<int>();
            ModelTrack[] tracks = new ModelTrack[from.One<int>()];
            for (int k = 0; k < tracks.Length; k++)
                tracks[k] = new ModelTrack(from.One<int>(), from.Many<Vec3>(), from.Many<Quat>(), from.Many<Vec3>());
            model.Clips[i] = new ModelClip(name, loops, frames, tracks);
        }
        return model;
    }

    /// <summary>
    /// A null level becomes three empty arrays: three lengths of 0, or 12 bytes.
    /// </summary>
    private static void Write(BinaryWriter to, MeshLevel? level)
    {
        Packed.Write(to, level?.Corners ?? []);
        Packed.Write(to, level?.Indexes ?? []);
        Packed.Write(to, level?.Shell ?? []);
    }

    /// <summary>
    /// The reader is a struct that holds its position, so it is passed by ref; a copy would leave
    /// the caller's position behind. A level without corners comes back as null.
    /// </summary>
    private static MeshLevel? ReadLevel(ref PackedReader from)
    {
        MeshLevel level = new(from.Many<SolidCorner>(), from.Many<ushort>(), from.Many<ushort>());
        return level.Corners.Length == 0 ? null : level;
    }
}
