namespace Gantry;

/// <summary>
/// Position, rotation and scale of an object, and its place in the tree. x points to the right, y up and z ahead (left-handed). Lengths are
/// in world units. A square of the board, also called node, is one unit wide. In the interface, lengths are in layout units. Angles are in
/// degrees.
/// </summary>
public sealed class Transform : EngineObject
{
    private readonly List<Transform> children = [];
    private Vec3 localPosition;
    private Quat localRotation = Quat.Identity;
    private Vec3 localScale = Vec3.One;
    private Mat4 matrix = Mat4.Identity;
    private Quat rotation = Quat.Identity;
    private Vec3 mirror = Vec3.One;
    private bool stale;
    private bool hangs;

    internal Transform(SceneObject obj) => Obj = obj;

    public SceneObject Obj { get; }

    public Transform? Parent { get; private set; }

    public int Count => children.Count;

    public Transform this[int index] => children[index];

    /// <summary>
    /// Grows when the position, rotation or scale in the world changes. Several changes can count as one until <see cref="Matrix"/> is read
    /// again. The renderer compares it to reuse earlier results.
    /// </summary>
    public int Version { get; private set; }

    /// <summary>
    /// Converts local positions to the world. It is made for row vectors, as all matrices of System.Numerics: world = local · matrix.
    /// </summary>
    public ref readonly Mat4 Matrix
    {
        get
        {
            Refresh();
            return ref matrix;
        }
    }

    public Vec3 Position
    {
        get
        {
            Refresh();
            return matrix.Translation;
        }
        set => LocalPosition = Parent == null ? value : Parent.ToLocal(value);
    }

    public Quat Rotation
    {
        get
        {
            Refresh();
            return rotation;
        }
        set
        {
            if (Parent == null)
            {
                LocalRotation = value;
                return;
            }
            Parent.Refresh();
            LocalRotation = Mirrored(Quat.Conjugate(Parent.rotation) * value, Parent.mirror);
        }
    }

    /// <summary>
    /// The rotation as angles about z, x and y, applied in this order. When it is read, all values are from 0 to 360, and x is never
    /// between 90 and 270.
    /// </summary>
    public Vec3 Euler
    {
        get => Turns.ToEuler(Rotation);
        set => Rotation = Turns.FromEuler(value);
    }

    /// <summary>The scale in the world along the object's own axes. It is negative where the object is mirrored.</summary>
    public Vec3 WorldScale
    {
        get
        {
            Refresh();
            return new(
                Vec3.Dot(new(matrix.M11, matrix.M12, matrix.M13), Right),
                Vec3.Dot(new(matrix.M21, matrix.M22, matrix.M23), Up),
                Vec3.Dot(new(matrix.M31, matrix.M32, matrix.M33), Forward)
            );
        }
    }

    public Vec3 Right => Vec3.Transform(Vec3.UnitX, Rotation);

    public Vec3 Up => Vec3.Transform(Vec3.UnitY, Rotation);

    public Vec3 Forward
    {
        get => Vec3.Transform(Vec3.UnitZ, Rotation);
        set => Rotation = Turns.Look(value);
    }

    public Vec3 LocalPosition
    {
        get => localPosition;
        set
        {
            localPosition = value;
            Moved();
        }
    }

    public Quat LocalRotation
    {
        get => localRotation;
        set
        {
            float length = value.Length();
            localRotation = length > 1e-6f ? value * (1 / length) : Quat.Identity;
            Moved();
        }
    }

    public Vec3 LocalEuler
    {
        get => Turns.ToEuler(localRotation);
        set => LocalRotation = Turns.FromEuler(value);
    }

    public Vec3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            Moved();
        }
    }

    /// <summary>Index among the siblings. A number that is too large means the last place.</summary>
    public int Order
    {
        get => Siblings.IndexOf(this);
        set
        {
            List<Transform> siblings = Siblings;
            if (siblings.Remove(this))
            {
                siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
                Activation.Version++;
            }
        }
    }

    private List<Transform> Siblings => Parent?.children ?? Obj.Home.Roots;

    /// <param name="parent">null = top level, in the same scene.</param>
    /// <param name="keepPlace">true: stays where it is in the world; false: keeps its local position, rotation and scale.</param>
    /// <exception cref="MissingObjectException">One of the two is destroyed.</exception>
    public void SetParent(Transform? parent, bool keepPlace)
    {
        Obj.MustLive();
        parent?.Obj.MustLive();
        if (parent == Parent)
            return;
        if (parent is not null && parent.IsBelow(this))
            throw new InvalidOperationException($"\"{Obj.Path}\" can't be put below itself (\"{parent.Obj.Path}\").");

        Vec3 place = default;
        Vec3 size = default;
        Quat turn = default;
        if (keepPlace)
        {
            place = Position;
            turn = Rotation;
            size = WorldScale;
        }
        Hang(parent);
        if (keepPlace)
        {
            Position = place;
            Rotation = turn;
            localScale = Vec3.One;
            Moved();
            Vec3 unit = WorldScale;
            LocalScale = new(Share(size.X, unit.X), Share(size.Y, unit.Y), Share(size.Z, unit.Z));
        }
        Activation.Moved(Obj);
    }

    internal void SetLocal(Transform other) => SetLocal(other.localPosition, other.localRotation, other.localScale);

    /// <summary>Sets position, rotation and scale together. The rotation must have length 1.</summary>
    internal void SetLocal(Vec3 position, Quat turn, Vec3 scale)
    {
        localPosition = position;
        localRotation = turn;
        localScale = scale;
        Moved();
    }

    /// <summary>Puts the transform below another one without running any hook. null = top level.</summary>
    internal void Hang(Transform? parent)
    {
        Unhang();
        Parent = parent;
        Siblings.Add(this);
        hangs = true;
        Activation.Version++;
        Moved();
    }

    /// <summary>Takes the transform out of the tree. The object still belongs to its scene.</summary>
    internal void Unhang()
    {
        if (!hangs)
            return;
        List<Transform> siblings = Siblings;
        siblings.RemoveAt(siblings.LastIndexOf(this));
        ObjectHome home = Obj.Home;
        Parent = null;
        Obj.Home = home;
        hangs = false;
    }

    public Vec3 ToWorld(Vec3 point) => Vec3.Transform(point, Matrix);

    /// <summary>
    /// Converts a position in the world to a local one. The result is also correct if a parent is mirrored. On axes with
    /// <see cref="LocalScale"/> 0 it is 0.
    /// </summary>
    public Vec3 ToLocal(Vec3 point)
    {
        if (Parent is not null)
            point = Parent.ToLocal(point);
        return Unscaled(Vec3.Transform(point - localPosition, Quat.Conjugate(localRotation)));
    }

    /// <summary>Finds a transform below this one by its path, such as "arm/hand". Inactive objects are included.</summary>
    public Transform? Find(string path) => Find(path.AsSpan());

    private Transform? Find(ReadOnlySpan<char> path)
    {
        int slash = path.IndexOf('/');
        ReadOnlySpan<char> name = slash < 0 ? path : path[..slash];
        foreach (Transform child in children)
        {
            if (!name.SequenceEqual(child.Obj.Name))
                continue;
            Transform? found = slash < 0 ? child : child.Find(path[(slash + 1)..]);
            if (found is not null)
                return found;
        }
        return null;
    }

    /// <summary>Whether this is the other transform or stands below it.</summary>
    public bool IsBelow(Transform? other)
    {
        if (other == null)
            return false;
        for (Transform? at = this; at is not null; at = at.Parent)
            if (at == other)
                return true;
        return false;
    }

    private static float Share(float wanted, float unit) => unit == 0 ? 1 : wanted / unit;

    private Vec3 Unscaled(Vec3 p) =>
        new(
            localScale.X == 0 ? 0 : p.X / localScale.X,
            localScale.Y == 0 ? 0 : p.Y / localScale.Y,
            localScale.Z == 0 ? 0 : p.Z / localScale.Z
        );

    /// <summary>Mirrors a rotation, as a parent with a negative scale does. Mirroring it again gives the original.</summary>
    private static Quat Mirrored(Quat q, Vec3 mirror) =>
        new(q.X * mirror.Y * mirror.Z, q.Y * mirror.X * mirror.Z, q.Z * mirror.X * mirror.Y, q.W);

    private void Moved()
    {
        // If this transform is outdated, all below it are marked as outdated already. `Refresh` of a child would have refreshed this one,
        // too.
        if (stale)
            return;
        stale = true;
        Version++;
        foreach (Transform child in children)
            child.Moved();
    }

    private void Refresh()
    {
        if (!stale)
            return;
        stale = false;
        Mat4 local = Mat4.CreateFromQuaternion(localRotation);
        local.M11 *= localScale.X;
        local.M12 *= localScale.X;
        local.M13 *= localScale.X;
        local.M21 *= localScale.Y;
        local.M22 *= localScale.Y;
        local.M23 *= localScale.Y;
        local.M31 *= localScale.Z;
        local.M32 *= localScale.Z;
        local.M33 *= localScale.Z;
        local.Translation = localPosition;
        Vec3 sign = new(localScale.X < 0 ? -1 : 1, localScale.Y < 0 ? -1 : 1, localScale.Z < 0 ? -1 : 1);
        if (Parent == null)
        {
            matrix = local;
            rotation = localRotation;
            mirror = sign;
            return;
        }
        Parent.Refresh();
        matrix = local * Parent.matrix;
        rotation = Quat.Normalize(Parent.rotation * Mirrored(localRotation, Parent.mirror));
        mirror = sign * Parent.mirror;
    }
}
