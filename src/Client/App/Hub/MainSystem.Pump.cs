using K.Network;
using Orvick;

namespace RuneClash.App;

// What happens in each frame, and what the window tells. Packets are handled after all else, so no screen sees half a frame of them.
[Order(late: 1000)]
public sealed partial class MainSystem
{
    public static GameApplicationPause gameApplicatonPause { get; } = new();

    /// <summary>The first who takes the key ends the walk; nobody = the question whether to quit.</summary>
    public static void ProcessBackButton()
    {
        if (GUIMgr.OnBack(true) || (MadeTip is { } tip && tip.IsTipVisible() && tip.Back()))
            return;
        if (IsLoadingActive() || IsBlocked)
        {
            // whoever is kept for a moment wants to leave a window, not the game
            if (IsLoadingActive() || Clock.UnscaledNow - blockedSince > LongWait)
                OnVelmoraSDKGameQuit();
            return;
        }
        if (TutorialManager.Instance is { IsDoingTutorial: true } teacher)
        {
            // a lesson on a screen leaves the player his way back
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

    /// <summary>In a running battle: pauses it where that is allowed, else asks whether to give up.</summary>
    public static bool OnBack()
    {
        if (!IsGame || !GameMain.IsStartedGame)
            return false;
        if (GameMain.IsAndroidBackGameMode)
        {
            // what others fight right now goes on without him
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
        if (Pointer.WentDown && SceneBase_ is { EnableTouchPoint: true, EnableFrameDrop: true })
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

    /// <summary>Minimised or restored; a window that only lost the keyboard plays on.</summary>
    protected override void HookPaused(bool paused)
    {
        LocalPush.OnApplicationPaused(paused);
        VelmoraSDK.Instance.OnApplicationPause(paused);
        // who minimises a game may never come back to it
        if (paused)
            Store.Save();
        gameApplicatonPause.OnWindow(paused);
        // a search that was ended here is no lost connection
        if (paused)
            LeaveOthersAlone();
        else
            ComeBack();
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
            // what he gets for it is shown to him on the way out
            if (!GUIMgr.OnBack(false))
                stage.Leave();
        }
        else if (battle.inGameUI is { inGameUIProducePhase: InGameUI.ProducePhase.ResultShow })
            battle.EndToExit();
    }

    /// <summary>A battle is not left by accident.</summary>
    private static void OnVelmoraSDKGameQuit()
    {
        if (!SceneEnum.IsGameScene(CurScene))
            VelmoraSDK.ShowExit();
    }
}
