namespace K.Logic;

/// <summary>
/// Numbers units and projectiles in the order of their creation, so their ids are the same on all clients. Ground targets (dummies) have
/// their own numbers.
/// </summary>
public sealed class EntityIdGenerator
{
    private const int FirstDummyId = 900000;

    public int dummySequenceId_;

    [SameEverywhere]
    public int entitySequenceId_;

    public int NextEntityId => ++entitySequenceId_;
    public int NextDummyId => ++dummySequenceId_;

    public void Reset()
    {
        dummySequenceId_ = FirstDummyId;
        entitySequenceId_ = 0;
    }
}
