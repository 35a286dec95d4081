namespace Gantry.Drawing;

/// <summary>A model as the pack tool leaves it: a small tree of objects, the meshes they carry and the clips that move them.</summary>
public sealed class ModelData
{
    /// <summary>The first one is the root. Parents come before their children.</summary>
    public ModelObject[] Objects = [];
    public ModelMesh[] Meshes = [];
    public ModelClip[] Clips = [];
}

public readonly record struct ModelObject(string Name, int Parent, Vec3 Position, Quat Rotation);

/// <summary>One draw call's worth: a solid of rigid parts, or a flat picture that lies on the ground.</summary>
public sealed class ModelMesh
{
    /// <summary>The object that shows it.</summary>
    public int Object;

    /// <summary>The objects that move its parts; corners name them by place in this list.</summary>
    public int[] Parts = [];

    /// <summary>The part that only the enemy's figures show, or −1.</summary>
    public int EnemyPart = -1;

    /// <summary>Never moves: drawn once into the stored scenery.</summary>
    public bool Still;
    public MeshLevel? Full;
    public MeshLevel? Light;
    public MeshLevel? Crowd;
    public MeshLevel? Fine;
    public FlatPicture? Flat;
}

/// <summary>Corners in the layout of <see cref="SolidCorner"/>; the shell is the same body without creases and painted marks, for shadow and outline.</summary>
public sealed record MeshLevel(SolidCorner[] Corners, ushort[] Indexes, ushort[] Shell);

/// <summary>A picture spread over a rectangle of the ground.</summary>
public sealed record FlatPicture(string Texture, Vec2 From, Vec2 To, float Height, float Shine);

/// <summary>Poses of a whole clip, one a frame, 30 a second.</summary>
public sealed record ModelClip(string Name, bool Loops, int Frames, ModelTrack[] Tracks);

/// <summary>An empty list = rests. Each list holds one key more than the clip has frames.</summary>
public sealed record ModelTrack(int Object, Vec3[] Position, Quat[] Rotation, Vec3[] Scale)
{
    public bool Rests => Position.Length + Rotation.Length + Scale.Length == 0;
}
