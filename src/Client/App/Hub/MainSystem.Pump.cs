using K.Network;
using Orvick;

namespace RuneClash.App;

// What happens in each frame, and reactions to events of the window. Packets are handled when all other components have been updated. A
// live battle also handles them before each of its own frames.
[Order(late: 1000)]
public sealed partial class MainSystem
{
    public static GameApplicationPause gameApplicatonPause { get; } = new();

    /// <summary>
    /// Offers the back key (Escape) to windows, tutorials, toasts and the battle, until one of them uses it. If none does, asks whether to
    /// quit, except in a battle.
    /// </summary>
    public static void ProcessBackButton()
    {
        if (GUIMgr.OnBack(true) || (MadeTip is { } tip && tip.IsTipVisible() && tip.Back()))
            return;
        if (IsLoadingActive() || IsBlocked)
        {
            // If the input was blocked only for a moment, the player probably wanted to close a window, not the game.
            if (IsLoadingActive() || Clock.UnscaledNow - blockedSince > LongWait)
                OnVelmoraSDKGameQuit();
            return;
        }
        if (TutorialManager.Instance is { IsDoingTutorial: true } teacher)
        {
            // A tutorial uses the key to ask whether to skip it. If its skip button is hidden, the window in front gets the key.
            if (!teacher.OnAndroidBackButton() && !GUIMgr.OnBack(false))
                OnVelmoraSDKGameQuit();
            return;
        }
        if (Toasts is { } toast && toast.IsOnBack())
        {
            toast.OnBack();
            return;
        }
        if (
            GameMain.IsStartedGame
            && (GameMain.IsGameOver || SceneGame.Instance?.inGameUI is { inGameUIProducePhase: InGameUI.ProducePhase.ResultShow })
        )
        {
            LeaveFinishedBattle();
            return;
        }
        if (!GUIMgr.OnBack(false) && !OnBack())
            OnVelmoraSDKGameQuit();
    }

    /// <summary>
    /// Handles the back key in a running battle: pauses it, asks a spectator whether he wants to leave a live battle, or tells a player
    /// that his live battle goes on.
    /// </summary>
    /// <returns>False if no battle is running, or if the battle ignores the key.</returns>
    public static bool OnBack()
    {
        if (!IsGame || !GameMain.IsStartedGame)
            return false;
        if (GameMain.IsAndroidBackGameMode)
        {
            // a spectator can't pause a live battle, so he is only asked whether to leave
            if (GameMain is { IsObserve: true, IsCanTimePause: false })
                SceneGame.Instance?.observeUI.OrNone()?.GotoLobby();
            else
                gameApplicatonPause.OnPause(true, null, null);
            return true;
        }
        if (!GameMain.IsMulti)
            return false;
        SceneGame.Instance?.inGameUI?.ShowInGameMessage(InGameMessage.enumMessageType.AndroidBackButton);
        return true;
    }

    protected override void HookFrame()
    {
        if ((Pointer.IsDown || Pointer.Wheel != 0) && SceneBase_ is { EnableTouchPoint: true, EnableFrameDrop: true })
            StartDropFrameRate();
        if (Keys.WentUp(Key.Escape))
            ProcessBackButton();
        UpdatePlayer();
    }

    protected override void HookLate()
    {
        if (TcpClients.WasCreated)
            TcpClients.Instance.OnUpdate(Clock.Delta);
    }

    /// <summary>
    /// Called with true when the window is minimised, with false when it is restored, and with both values after the computer has slept.
    /// Not called if the window only loses the keyboard focus.
    /// </summary>
    protected override void HookPaused(bool paused)
    {
        LocalPush.OnApplicationPaused(paused);
        VelmoraSDK.Instance.OnApplicationPause(paused);
        // save now, in case the game ends unexpectedly while it is minimised
        if (paused)
            Store.Save();
        gameApplicatonPause.OnWindow(paused);
        // Cancel searches before TcpClients closes their connection. Otherwise the player would see an error about a lost connection.
        if (paused)
            CancelSearches();
        else
            OnRestored();
        if (TcpClients.WasCreated)
            TcpClients.Instance.OnApplicationPaused(paused);
    }

    protected override void HookQuit()
    {
        if (!TcpClients.WasCreated)
            return;
        TalkSystem.Instance.OnApplicationPaused();
        TcpClients.Instance.DisconnectAll();
    }

    private static void LeaveFinishedBattle()
    {
        if (SceneGame.Instance is not { } battle)
            return;
        if (GameMain.IsTutorial)
            battle.OnTutorialEnd();
        else if (TrainingStage.Current is { } stage)
        {
            // if the result is shown, its window handles the key, so that the player also sees his reward
            if (!GUIMgr.OnBack(false))
                stage.Leave();
        }
        else if (battle.inGameUI is { inGameUIProducePhase: InGameUI.ProducePhase.ResultShow })
            battle.EndToExit();
    }

    /// <summary>Asks whether to quit the game. Does nothing in a battle, and before the player has signed in.</summary>
    private static void OnVelmoraSDKGameQuit()
    {
        if (!SceneEnum.IsGameScene(CurScene))
            VelmoraSDK.ShowExit();
    }
}
