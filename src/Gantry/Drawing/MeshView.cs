using Gantry.Drawing;

namespace Gantry;

/// <summary>The side whose colours a figure shows. The player's own side is always blue.</summary>
public enum Side : byte
{
    None,
    Own,
    Enemy,
}

/// <summary>Shows a mesh. The objects below this one move its parts.</summary>
public sealed class MeshView : Drawable
{
    private Transform[] parts = [];
    private int[] versions = [];
    private Vec4[] rows = [];
    private Mesh? shown;
    private Mesh? mesh;
    private bool isOwn;

    [Authored]
    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            isOwn = false;
            shown = null;
        }
    }

    /// <summary>
    /// Width and height, if the mesh is a quad. Layouts set this instead of <see cref="Mesh"/> to show a quad of that size.
    /// </summary>
    [Authored]
    public Vec2 Quad
    {
        get => mesh?.QuadSize ?? default;
        set
        {
            if (value != Quad)
                Mesh = Mesh.NewQuad("quad", value.X, value.Y);
        }
    }

    /// <summary>
    /// A copy of the mesh for this object alone, made at the first access. Use it to change the texture coordinates of a quad that several
    /// objects share.
    /// </summary>
    public Mesh? OwnMesh
    {
        get
        {
            if (mesh != null && !isOwn)
                mesh = mesh.CopyOf();
            isOwn = mesh != null;
            return mesh;
        }
    }

    [Authored]
    public Side Side { get; set; }

    /// <summary>
    /// For an object that rarely moves. It is drawn together with the ground into a picture, which need not be drawn again in each frame.
    /// </summary>
    [Authored]
    public bool Still { get; set; }

    /// <summary>A negative scale mirrors the mesh, so its front faces count as back faces.</summary>
    internal bool IsMirrored { get; private set; }

    /// <summary>
    /// For a <see cref="Still"/> object: grows whenever a part has moved. <see cref="SceneryPicture"/> compares it to find out whether its
    /// picture is outdated.
    /// </summary>
    internal int Moves { get; private set; }

    /// <summary>The world matrix of each part, as three rows. Each row's dot product with a position (W = 1) gives x, y or z.</summary>
    internal ReadOnlySpan<Vec4> Rows()
    {
        if (shown != mesh)
            FindParts();
        for (int i = 0; i < parts.Length; i++)
        {
            Transform part = parts[i];
            if (versions[i] == part.Version && versions[i] != 0)
                continue;
            ref readonly Mat4 m = ref part.Matrix;
            versions[i] = part.Version;
            rows[i * 3] = new Vec4(m.M11, m.M21, m.M31, m.M41);
            rows[i * 3 + 1] = new Vec4(m.M12, m.M22, m.M32, m.M42);
            rows[i * 3 + 2] = new Vec4(m.M13, m.M23, m.M33, m.M43);
            if (i == 0)
                IsMirrored = m.GetDeterminant() < 0;
            Moves++;
        }
        if (mesh!.EnemyPart >= 0 && Side != Side.Enemy && parts.Length > 0)
        {
            // All parts are drawn in one call, so the part that only enemies show can't be left out. It shrinks to size 0 instead.
            rows.AsSpan(mesh.EnemyPart * 3, 3).Clear();
            versions[mesh.EnemyPart] = 0;
        }
        return rows;
    }

    /// <summary>The bounding box in the world.</summary>
    internal Extent Extent()
    {
        ReadOnlySpan<Vec4> places = Rows();
        Extent[] parts = mesh!.Extents;
        Extent whole = Drawing.Extent.None;
        for (int i = 0; i < parts.Length * 8; i++)
            if (!parts[i / 8].IsEmpty)
                whole.Add(Drawing.Extent.Place(parts[i / 8].Corner(i % 8), places.Slice(i / 8 * 3, 3)));
        return whole;
    }

    /// <summary>
    /// Shows the mesh of another figure in the pose that it has now, and keeps that pose. After-images of moving units are made in this
    /// way.
    /// </summary>
    public void FreezePoseOf(MeshView other)
    {
        Mesh = other.Mesh;
        Side = other.Side;
        if (Mesh == null)
            return;
        rows = other.Rows().ToArray();
        (parts, versions, shown, IsMirrored) = ([], [], mesh, other.IsMirrored);
    }

    private void FindParts()
    {
        shown = mesh;
        string[] paths = mesh!.PartPaths;
        int count = Math.Max(1, paths.Length);
        (parts, versions, rows) = (new Transform[count], new int[count], new Vec4[count * 3]);
        parts[0] = Transform;
        for (int i = 0; i < paths.Length; i++)
            parts[i] = paths[i].Length == 0 ? Transform : Transform.Find(paths[i]) ?? Transform;
    }
}
