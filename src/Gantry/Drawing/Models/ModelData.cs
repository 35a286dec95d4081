namespace Gantry.Drawing;

/// <summary>
/// A model as the content tool packs it: a small tree of objects, the meshes that they show, and the clips that move them.
/// </summary>
public sealed class ModelData
{
    /// <summary>The first object is the root. Parents come before their children.</summary>
    public ModelObject[] Objects = [];
    public ModelMesh[] Meshes = [];
    public ModelClip[] Clips = [];
}

/// <summary>An object in the tree of a model. <paramref name="Parent"/> is the index of the object above it; −1 = it is the root.</summary>
public readonly record struct ModelObject(string Name, int Parent, Vec3 Position, Quat Rotation);

/// <summary>What an object of a model shows: a body of rigid parts, or a flat picture on the ground.</summary>
public sealed class ModelMesh
{
    /// <summary>Index of the object that shows the mesh.</summary>
    public int Object;

    /// <summary>Indexes of the objects that move the parts. <see cref="SolidCorner.Part"/> is an index into this list.</summary>
    public int[] Parts = [];

    /// <summary>Index in <see cref="Parts"/> of the part that only figures of the enemy show; −1 = none.</summary>
    public int EnemyPart = -1;

    /// <summary>The mesh rarely moves. <see cref="SceneryPicture"/> keeps a picture of all such meshes.</summary>
    public bool Still;

    /// <summary>
    /// The usual level of detail. It is also used in place of a level that is null. Light and Crowd have fewer triangles, Fine has more.
    /// </summary>
    public MeshLevel? Full;
    public MeshLevel? Light;
    public MeshLevel? Crowd;
    public MeshLevel? Fine;
    public FlatPicture? Flat;
}

/// <summary>
/// One level of detail of a body. The shell is a simpler form of the body, without creases and painted marks. Shadows and outlines are
/// drawn from it.
/// </summary>
public sealed record MeshLevel(SolidCorner[] Corners, ushort[] Indexes, ushort[] Shell);

/// <summary>A picture spread over a rectangle of the ground.</summary>
public sealed record FlatPicture(string Texture, Vec2 From, Vec2 To, float Height, float Shine);

/// <summary>The poses of a clip: 30 frames for each second, and a track for each object that the clip sets.</summary>
public sealed record ModelClip(string Name, bool Loops, int Frames, ModelTrack[] Tracks);

/// <summary>
/// The poses of one object during a clip. An empty list leaves the value as it is, and a single key is used for the whole clip. Other lists
/// hold one key more than the clip has frames.
/// </summary>
public sealed record ModelTrack(int Object, Vec3[] Position, Quat[] Rotation, Vec3[] Scale);
