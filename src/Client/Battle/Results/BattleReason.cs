namespace RuneClash.Battle;

/// <summary>Chooses the sentence that tells why a battle ended as it did.</summary>
internal static class BattleReason
{
    /// <returns>Key of the text.</returns>
    public static string Of(GameUser own, GameUser enemy, BaseInGameEndUI.enumWinType outcome)
    {
        if (SceneGame.Instance is { IsOverruled: true })
            return "TXT_BATTLE_END_OTHER_VERSION";
        GameMain match = own.GameMain_;
        if (outcome == BaseInGameEndUI.enumWinType.Draw)
        {
            if (match.UnitManager_.CheckNexusIsDestroy(own.Team))
                return "TXT_BATTLE_END_MAIN_DRAW";
            return match.Rule_.GameMode == enumGameMode.LIFE ? "TXT_BATTLE_END_LIFE_DRAW" : "TXT_BATTLE_END_DRAW";
        }
        bool isWon = outcome == BaseInGameEndUI.enumWinType.Win;
        string side = isWon ? "WON" : "LOST";
        // The server also checks whether players keep the rules. Its result can differ from the state of the battle.
        if (SceneGame.Instance?.GameOverResponsePacket is { result: not 0 } told && told.result != (int)match.Rule_.GameResult)
            return "TXT_BATTLE_END_FOUL_" + side;
        if (match.UnitManager_.CheckNexusIsDestroy((isWon ? enemy : own).Team))
            return "TXT_BATTLE_END_MAIN_" + side;
        if (match.Rule_.GameMode == enumGameMode.LIFE)
            return "TXT_BATTLE_END_LIFE_" + side;
        bool isDecidedInExtraTime = match.Rule_.isTimeEvent(enumGameTimeEvent.ExtraTime) && !match.Rule_.IsTimeOver;
        return (isDecidedInExtraTime ? "TXT_BATTLE_END_EXTRA_" : "TXT_BATTLE_END_TOWERS_") + side;
    }
}
