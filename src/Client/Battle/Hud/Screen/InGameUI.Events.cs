using System.Collections.Generic;
using K.Logic;

namespace RuneClash.Battle;

// What the battle tells the interface.
public sealed partial class InGameUI
{
    public void OnManaDoubleTimeAgo() => ShowInGameAlert(InGameAlert.enumAlertType.ManaDoubleTimeAgo);

    public void OnManaDoubleTime() => ShowInGameAlert(InGameAlert.enumAlertType.ManaDoubleTime);

    public void OnRuneclash() { }

    public void OnMoreBattleStartShow() => ShowInGameAlert(InGameAlert.enumAlertType.ExtraTime);

    public void OnBaseTimeOverAgo() => ShowInGameAlert(InGameAlert.enumAlertType.BaseTimeOverAgo);

    public void OnExtraTimeOverAgo() => ShowInGameAlert(InGameAlert.enumAlertType.ExtraTimeOverAgo);

    public void OnAlertTargetCircle(Unit unit) { }

    public void AddTargetCircle(Unit unit) { }

    public void RemoveTargetCircle(Unit unit) { }

    public void MyNexusHPWarnning() { }

    public void DamagedUnit(Unit target) { }

    public void CreateSubGuradian(enumTeam team, Unit unit, int index) { }

    public void ActiveScoreBoard(bool active, bool delay, bool fade) { }

    public void ShowInGameMessage(InGameMessage.enumMessageType type) => inGameMessage?.AddInGameMessage(type);

    public void UnShowInGameMessage() => inGameMessage?.CloseInGameMessage();

    public void ShowInGameAlert(InGameAlert.enumAlertType type) => inGameAlert?.ShowInGameAlert(type);

    public void UnShowInGameAlert() => inGameAlert?.CloseInGameAlert();

    public void SetTrainingStarIdx(int index, bool isSuccess) { }

    public void OnTrainingSuccess() { }

    public void OnTrainingFail() { }
}
