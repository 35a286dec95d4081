using System.IO;

namespace Gantry.Drawing;

/// <summary>
/// Makes a template from a model file: its tree of objects, the meshes on the objects that show them, and the clips on the root.
/// </summary>
internal static class ModelLoader
{
    private const float FrameRate = 30;

    /// <summary>
    /// Means that a figure has no ramp texture (see <see cref="Material.Ramp"/>). null can't be used for this: after the game has shown
    /// another ramp for a while, it restores the former texture only if that isn't null.
    /// </summary>
    private static readonly Texture NoRamp = Texture.NewPage("no ramp", 1, 1);

    public static Blueprint Read(string name, byte[] file)
    {
        ModelData model = ModelFile.Read(file);
        Blueprint template = new(model.Objects[0].Name);
        SceneObject root = template.Root;
        SceneObject[] objects = new SceneObject[model.Objects.Length];
        objects[0] = root;
        for (int i = 1; i < objects.Length; i++)
        {
            ModelObject made = model.Objects[i];
            Transform transform = Engine.New(made.Name, objects[made.Parent].Transform).Transform;
            transform.LocalPosition = made.Position;
            transform.LocalRotation = made.Rotation;
            objects[i] = transform.Obj;
        }

        foreach (ModelMesh mesh in model.Meshes)
        {
            string owner = objects[mesh.Object].Name;
            MeshView view = objects[mesh.Object].Add<MeshView>();
            Texture? surface = mesh.Flat == null ? null : Assets.Load<Texture>(mesh.Flat.Texture);
            if (surface != null)
                surface.Shrinks = false; // ground is shown at about its own size, so it needs no mipmaps
            view.Mesh = new Mesh(
                mesh.Object == 0 ? Path.GetFileNameWithoutExtension(name) : owner,
                mesh,
                Array.ConvertAll(mesh.Parts, p => PathOf(model.Objects, mesh.Object, p)),
                surface
            );
            view.Still = mesh.Still;
            if (mesh.Still)
                continue;
            Material material = new(Shader.Find("QRX_cha/TA_ReflSpecSkinRampMask_OutLine")) { Name = owner };
            material.SetTexture(Material.PropertyId("_RampTex"), NoRamp);
            view.SharedMaterials.Add(material);
        }

        if (model.Clips.Length > 0)
        {
            ClipPlayer player = root.Add<ClipPlayer>();
            player.Default = "idle";
            foreach (ModelClip clip in model.Clips)
                player.Add(
                    new Clip(clip.Name, clip.Frames / FrameRate, clip.Loops ? WrapMode.Loop : WrapMode.ClampForever, TracksOf(model, clip)),
                    clip.Name
                );
        }
        return template;
    }

    /// <summary>Shown in place of a missing or damaged model: a pink post.</summary>
    public static Blueprint MakeStandIn()
    {
        uint pink = SolidCorner.Pack(1, 0, 0.8f, 1);
        SolidCorner[] corners = new SolidCorner[8];
        // Bits 0, 1 and 2 of a corner's index say on which side of the post it is along x, y and z.
        for (int i = 0; i < 8; i++)
        {
            Vec3 way = Vec3.Normalize(new Vec3((i & 1) * 2 - 1, (i >> 1 & 1) * 2 - 1, (i >> 2) * 2 - 1));
            corners[i] = new SolidCorner(
                Place: new Vec3(way.X * 0.6f, (i >> 1 & 1) * 1.6f, way.Z * 0.6f),
                Normal: SolidCorner.Pack(way),
                Outwards: SolidCorner.Pack(way),
                Paint: pink,
                Matter: 0
            );
        }
        // the corners of two triangles for each of the six sides
        ushort[] faces = [0, 3, 2, 0, 1, 3, 5, 6, 7, 5, 4, 6, 4, 2, 6, 4, 0, 2, 1, 7, 3, 1, 5, 7, 2, 7, 6, 2, 3, 7, 4, 1, 0, 4, 5, 1];
        Blueprint template = new("stand-in");
        template.Root.Add<MeshView>().Mesh = new Mesh("stand-in", new ModelMesh { Full = new MeshLevel(corners, faces, faces) }, [], null);
        return template;
    }

    private static PoseTrack[] TracksOf(ModelData model, ModelClip clip) =>
        clip.Tracks.Select(t => new PoseTrack(PathOf(model.Objects, 0, t.Object), t.Position, t.Rotation, t.Scale)).ToArray();

    private static string PathOf(ModelObject[] objects, int from, int to)
    {
        List<string> names = new();
        for (int at = to; at != from && at >= 0; at = objects[at].Parent)
            names.Add(objects[at].Name);
        names.Reverse();
        return string.Join('/', names);
    }
}
