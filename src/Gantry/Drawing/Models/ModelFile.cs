using System.IO;

namespace Gantry.Drawing;

/// <summary>The binary form of <see cref="ModelData"/>. Only this machine's pack tool writes it, so there is one version: a stranger is refused.</summary>
public static class ModelFile
{
    private const uint Mark = 0x32474D52; // "RMG2"

    public static void Write(Stream target, ModelData model)
    {
        using var to = new BinaryWriter(target, System.Text.Encoding.UTF8, leaveOpen: true);
        to.Write(Mark);
        to.Write(model.Objects.Length);
        foreach (var o in model.Objects)
        {
            to.Write(o.Name);
            to.Write(o.Parent);
            Packed.Write(to, [o.Position]);
            Packed.Write(to, [o.Rotation]);
        }
        to.Write(model.Meshes.Length);
        foreach (var mesh in model.Meshes)
        {
            to.Write(mesh.Object);
            Packed.Write(to, mesh.Parts);
            to.Write(mesh.EnemyPart);
            to.Write(mesh.Still);
            Write(to, mesh.Full);
            Write(to, mesh.Light);
            Write(to, mesh.Fine);
            to.Write(mesh.Flat != null);
            if (mesh.Flat is not { } flat) continue;
            to.Write(flat.Texture);
            Packed.Write(to, [flat.From.X, flat.From.Y, flat.To.X, flat.To.Y, flat.Height, flat.Shine]);
        }
        to.Write(model.Clips.Length);
        foreach (var clip in model.Clips)
        {
            to.Write(clip.Name);
            to.Write(clip.Loops);
            to.Write(clip.Frames);
            to.Write(clip.Tracks.Length);
            foreach (var track in clip.Tracks)
            {
                to.Write(track.Object);
                Packed.Write(to, track.Position);
                Packed.Write(to, track.Rotation);
                Packed.Write(to, track.Scale);
            }
        }
    }

    /// <exception cref="InvalidDataException">The file is cut short or no model.</exception>
    public static ModelData Read(byte[] bytes)
    {
        var from = new PackedReader(bytes);
        if (from.One<uint>() != Mark) throw new InvalidDataException("no model file of this version; pack the content again");
        var model = new ModelData { Objects = new ModelObject[from.Count()] };
        for (int i = 0; i < model.Objects.Length; i++)
        {
            var o = new ModelObject(from.Text(), from.One<int>(), from.Many<Vec3>()[0], from.Many<Quat>()[0]);
            if (o.Parent >= i || i > 0 && o.Parent < 0) throw new InvalidDataException($"object '{o.Name}' stands before its parent");
            model.Objects[i] = o;
        }
        model.Meshes = new ModelMesh[from.Count()];
        for (int i = 0; i < model.Meshes.Length; i++)
        {
            var mesh = model.Meshes[i] = new ModelMesh { Object = from.One<int>(), Parts = from.Many<int>(), EnemyPart = from.One<int>(), Still = from.One<bool>(), Full = ReadLevel(ref from), Light = ReadLevel(ref from), Fine = ReadLevel(ref from) };
            if (!from.One<bool>()) continue;
            string texture = from.Text();
            var f = from.Many<float>();
            mesh.Flat = new FlatPicture(texture, new Vec2(f[0], f[1]), new Vec2(f[2], f[3]), f[4], f[5]);
        }
        model.Clips = new ModelClip[from.Count()];
        for (int i = 0; i < model.Clips.Length; i++)
        {
            string name = from.Text();
            bool loops = from.One<bool>();
            int frames = from.One<int>();
            var tracks = new ModelTrack[from.Count()];
            for (int k = 0; k < tracks.Length; k++) tracks[k] = new ModelTrack(from.One<int>(), from.Many<Vec3>(), from.Many<Quat>(), from.Many<Vec3>());
            model.Clips[i] = new ModelClip(name, loops, frames, tracks);
        }
        return model;
    }

    private static void Write(BinaryWriter to, MeshLevel? level)
    {
        Packed.Write(to, level?.Corners ?? []);
        Packed.Write(to, level?.Indexes ?? []);
        Packed.Write(to, level?.Shell ?? []);
    }

    private static MeshLevel? ReadLevel(ref PackedReader from)
    {
        var level = new MeshLevel(from.Many<SolidCorner>(), from.Many<ushort>(), from.Many<ushort>());
        return level.Corners.Length == 0 ? null : level;
    }
}
