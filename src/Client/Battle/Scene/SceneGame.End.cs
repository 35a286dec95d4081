using K.Network;

namespace RuneClash.Battle;

// Shows the end of a battle: the falling towers first, then the result.
public sealed partial class SceneGame
{
    private DefeatType defeatType;
    private Unit? lastDefeatUnit;
    private List<Unit> defeatUnitList = [];
    private bool isEndShown;

    /// <summary>The rules call this in the middle of a frame of the battle. `End` runs after that frame is complete.</summary>
    public void OnGameOver(enumGameResult result, DefeatType type, List<Unit>? defeated, Unit? lastDefeated)
    {
        GameMain_.UnitManager_.OnEndUnit();
        if (GameMain_.IsReplay)
            GameMain_.Simulator_.GameSpeed = 1;
        CameraManager.Instance.AddIgnoreSignalAll();
        inGameUI.OrNone()?.ReplayInGameUI_Init();
        inGameUI.OrNone()?.StopClock();
        topCardMgr.OrNone()?.onEvent_AllCardDragUnSelect();
        bottomCardMgr.OrNone()?.onEvent_AllCardDragUnSelect();
        bottomCardMgr.OrNone()?.previewMan.OrNone()?.WaitObj_HideAll();
        defeatType = type;
        lastDefeatUnit = lastDefeated;
        defeatUnitList = defeated ?? [];
        if (GameMain_.Simulator_ is GameSimulatorForGantry simulator)
            simulator.RunAfterFrame(() => End(result));
        else
            End(result);
    }

    /// <summary>Called by <see cref="DisplayDefeat"/> when it has shown the end.</summary>
    public void OnGameOverPopUp()
    {
        if (WatchedBattle.Current is { Ended: not null } watched)
            watched.OnShown();
        else
            ReportEnd();
    }

    private void End(enumGameResult result)
    {
        // In his own live battles, the player sees the end when the server has confirmed it.
        if (GameMain_ is { IsMulti: true, IsObserve: false })
        {
            SendGameOver(result);
            return;
        }
        // The spectator has seen the whole battle. Disconnect, so that the server doesn't keep the battle open for him.
        if (GameMain_.IsObserve)
            TcpClients.Instance.OnDisconnnect(true);
        // The question whether to leave the running battle would cover its result. On Lumen TV, another battle follows instead of a result.
        if (GameMain_.PlayMode_ == enumPlayMode.Observe)
            GameApplicationPause.ClosePopup();
        MainSystem.ShowLoading(false);
        ShowEnd(result);
    }

    private void ShowEnd(enumGameResult result)
    {
        WatchedBattle.Current?.OnDecided();
        DisplayDefeat.Instance.Play(this, result, defeatType, defeatUnitList, lastDefeatUnit, OnGameOverPopUp);
    }
}
