namespace K.Logic;

/// <summary>
/// What a skill sets for one of its abilities: the duration in milliseconds, and four values. <see cref="enumAbility"/> tells what they
/// mean.
/// </summary>
public sealed class AbilityParameter
{
    public int abilityID;
    public int duration;
    public int value1;
    public int value2;
    public int value3;
    public int value4;

    public AbilityParameter Clone() => (AbilityParameter)MemberwiseClone();

    public void CopyFrom(AbilityParameter other)
    {
        abilityID = other.abilityID;
        duration = other.duration;
        value1 = other.value1;
        value2 = other.value2;
        value3 = other.value3;
        value4 = other.value4;
    }
}
