namespace K.Logic;

/// <summary>Position and rotation of a battlefield entity.</summary>
public class UnitTransform
{
    public Entity? ownerEntity;

    [SameEverywhere]
    public Vector3 Position_ { get; set; } = Vector3.zero;

    [SameEverywhere]
    public Quaternion LocalRotation_ { get; set; } = Quaternion.identity;

    /// <summary>The rotation in degrees about the three axes.</summary>
    public Vector3 EularAngles
    {
        get => LocalRotation_.eulerAngles;
        set
        {
            Quaternion rotation = Quaternion.identity;
            rotation.eulerAngles = value;
            LocalRotation_ = rotation;
        }
    }

    public Vector3 Forward => LocalRotation_ * Vector3.forward;

    public void InitTransform(Entity owner) => ownerEntity = owner;
}

/// <summary>
/// A way point of the level. <see cref="sortIndex"/> is its stage of the route. Way points of the same stage are alternatives.
/// </summary>
public sealed class WayTransform : UnitTransform
{
    public int sortIndex;

    public int Index { get; set; }
}
