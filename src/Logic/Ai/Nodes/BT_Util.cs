using System;

namespace K.Logic.BT;

public static class BT_Util
{
    /// <summary>
    /// The team that a lesson or the script of a card preview calls "me" or "enemy". "Me" is the local player's team, but red in a card
    /// preview.
    /// </summary>
    public static enumTeam GetTargetTeam(GameMain gameMain, BT_CardUseTarget useTarget)
    {
        enumTeam mine = gameMain.IsCharPreview ? enumTeam.Red : gameMain.UserManager_.MyTeam;
        return useTarget switch
        {
            BT_CardUseTarget.Me => mine,
            BT_CardUseTarget.Enemy => mine.EnemyTeam(),
            _ => enumTeam.Unknown,
        };
    }

    public static Unit? GetTargetUnit(GameMain gameMain, int unitId, BT_CardUseTarget useTarget, string objectName)
    {
        enumTeam team = GetTargetTeam(gameMain, useTarget);
        return objectName.Length == 0
            ? gameMain.UnitManager_.FindUnitbyUnitId(team, unitId)
            : gameMain.UnitManager_.FindUnitbyUnitSerialName(team, objectName);
    }

    /// <summary>Adds a listener to an event, or removes it.</summary>
    public static void SetListener<T>(ref T? listeners, T listener, bool remove)
        where T : Delegate => listeners = (T?)(remove ? Delegate.Remove(listeners, listener) : Delegate.Combine(listeners, listener));
}
