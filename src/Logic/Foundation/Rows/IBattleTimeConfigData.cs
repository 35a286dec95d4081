namespace K.Logic;

/// <summary>Where a match takes its lengths from, in whole seconds.</summary>
public interface IBattleTimeConfigData
{
    int GetBasicTime(enumGameMode mode);

    /// <summary>How long before the end of the basic time mana begins to flow faster; 0 or less means never.</summary>
    int GetManaDoubleTime(enumGameMode mode);

    int GetExtraTime(enumGameMode mode);
}
