using System;

namespace K.Logic.BT;

public static class BT_Util
{
    /// <summary>The team a script means by "me" and "enemy": the player on this device, or the shown card's side on the preview stage.</summary>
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

    /// <summary>Adds a listener to an event of the match, or takes it away.</summary>
    public static void SetListener<T>(ref T? listeners, T listener, bool remove)
        where T : Delegate => listeners = (T?)(remove ? Delegate.Remove(listeners, listener) : Delegate.Combine(listeners, listener));
}
