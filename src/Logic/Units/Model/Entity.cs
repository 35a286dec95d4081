namespace K.Logic;

/// <summary>Anything that has a position on the battlefield and can be a target.</summary>
public abstract class Entity
{
    [SameEverywhere]
    public int EntityId { get; set; }

    /// <summary>Position and rotation in the simulation.</summary>
    [SameEverywhere]
    public UnitTransform ActorTransform { get; } = new();

    /// <summary>The match this entity belongs to.</summary>
    public GameMain GameMain_ { get; private set; } = null!;

    public virtual Vector3 Position
    {
        get => ActorTransform.Position_;
        set => ActorTransform.Position_ = value;
    }

    /// <summary>This entity, or the unit that has replaced it on the field in a transformation.</summary>
    public virtual Entity OnField => this;

    public virtual Vector3 PositionChest => Position;

    public virtual float Radius => 0f;

    public virtual float OverlapRadius => 0f;

    public Quaternion LocalRotation
    {
        get => ActorTransform.LocalRotation_;
        set => ActorTransform.LocalRotation_ = value;
    }

    public Vector3 EulerAngles
    {
        set => ActorTransform.EularAngles = value;
    }

    public virtual void UpdateTransformToActor() { }

    public void SetGameMain(GameMain gameMain) => GameMain_ = gameMain;
}
