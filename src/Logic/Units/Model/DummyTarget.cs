namespace K.Logic;

/// <summary>A point on the ground as the target of a skill.</summary>
public sealed class DummyTarget : Entity
{
    public void Init(int entityId) => EntityId = entityId;

    public void SetPosition(Vector3 pos) => Position = pos;
}
