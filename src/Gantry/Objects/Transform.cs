namespace Gantry;

/// <summary>Place of an object in the world and in the tree. x right, y up, z ahead, left-handed; angles in degrees.</summary>
public sealed class Transform : EngineObject
{
    internal Transform(SceneObject obj) => Obj = obj;

    public SceneObject Obj { get; }

    public Vec3 Position { get; set; }
    public Quat Rotation { get; set; } = Quat.Identity;

    /// <summary>Turned about z, then x, then y. Reads back with x within ±90 and each value as 0 to 360.</summary>
    public Vec3 Euler { get; set; }
    public Vec3 WorldScale => Vec3.One;
    public Vec3 Forward { get; set; }
    public Vec3 Right => Vec3.UnitX;
    public Vec3 Up => Vec3.UnitY;

    public Vec3 LocalPosition { get; set; }
    public Quat LocalRotation { get; set; } = Quat.Identity;
    public Vec3 LocalEuler { get; set; }
    public Vec3 LocalScale { get; set; } = Vec3.One;

    /// <summary>Row vectors, as everywhere in System.Numerics: world = local · matrix.</summary>
    public Mat4 Matrix => Mat4.Identity;

    /// <summary>Rises with every change of place; lets drawing keep what it worked out.</summary>
    public int Version => 0;

    public Transform? Parent => null;
    public int Count => 0;
    public Transform this[int index] => this;

    /// <summary>Place among the siblings.</summary>
    public int Order { get; set; }

    /// <param name="keepPlace">true: stays where it is in the world; false: keeps its local values.</param>
    public void SetParent(Transform? parent, bool keepPlace) { }

    public Vec3 ToWorld(Vec3 point) => point;
    public Vec3 ToLocal(Vec3 point) => point;
    public Vec3 DirectionToWorld(Vec3 direction) => direction;
    public Vec3 DirectionToLocal(Vec3 direction) => direction;

    /// <summary>By slash path below this transform, inactive ones included.</summary>
    public Transform? Find(string path) => null;

    /// <summary>Whether it is that transform or stands below it.</summary>
    public bool IsBelow(Transform? other) => false;
}
