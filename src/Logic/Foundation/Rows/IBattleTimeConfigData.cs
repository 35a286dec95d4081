namespace K.Logic;

/// <summary>Provides the durations of a match in seconds.</summary>
public interface IBattleTimeConfigData
{
    int GetBasicTime(enumGameMode mode);

    /// <summary>
    /// Seconds before the end of the basic time from which on players get mana faster. 0 or less means that this never happens.
    /// </summary>
    int GetManaDoubleTime(enumGameMode mode);

    int GetExtraTime(enumGameMode mode);
}
