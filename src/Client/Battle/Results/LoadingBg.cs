using K.Logic;

namespace RuneClash.Battle;

/// <summary>Presents both players while a battle loads.</summary>
public static class LoadingBg
{
    /// <returns>Seconds for which they are presented.</returns>
    public static float ShowVersusLoading(GameUser? topUser, GameUser? bottomUser) => 0;

    /// <inheritdoc cref="ShowVersusLoading"/>
    public static float ShowAiTrainingLoading(GameUser? topUser, GameUser? bottomUser, enumDifficulty difficulty) => 0;
}
