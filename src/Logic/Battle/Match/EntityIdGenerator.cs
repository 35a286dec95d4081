namespace K.Logic;

/// <summary>Ids of battlefield objects in the order of their creation, the same on every client.</summary>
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
