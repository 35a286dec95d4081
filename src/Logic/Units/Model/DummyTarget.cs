namespace K.Logic;

/// <summary>Stands in for a point on the ground where a skill needs an entity to aim at.</summary>
public sealed class DummyTarget : Entity
{
    public void Init(int entityId) => EntityId = entityId;

    public void SetPosition(Vector3 pos) => Position = pos;
}
