namespace RuneClash.Battle;

/// <summary>Stops the clock of a battle that may stand still, and asks whether to leave it. One for the whole run.</summary>
public sealed class GameApplicationPause
{
    private const int PopupStack = 2;

    /// <summary>The speed that comes back when the battle goes on.</summary>
    public float gameSpeed = 1;

    private bool saveGameSpeed;

    /// <summary>The window was minimised while the battle loaded: it goes on as soon as the player is back.</summary>
    private bool isLoadingHeld;

    private Action? pauseAction;
    private Action? resumeAction;

    private static GameMain Match => MainSystem.GameMain;

    /// <summary>Others fight, now or then.</summary>
    private static bool IsWatched => Match.IsReplay || Match.IsObserve || WatchedBattle.Current != null;

    /// <param name="pause">False: the window is back. In a battle the player's own answer counts instead.</param>
    public void OnPause(bool pause, Action? pauseAction = null, Action? resumeAction = null)
    {
        if (Match.IsPlayMode(enumPlayMode.Max))
            return;
        (this.pauseAction, this.resumeAction) = (pauseAction, resumeAction);
        if (Match.IsTutorial && Lessons.Teacher is { IsDoingTutorial: true } teacher)
        {
            // the lesson waits, and its question leads on
            if (pause && SceneGame.Instance is { IsPlayingGame: true })
                teacher.OnClickSkip();
            return;
        }
        if (!Match.IsCanTimePause)
            return;
        if (SceneGame.Instance == null || MainSystem.IsLoadingActive() || (!pause && isLoadingHeld))
        {
            isLoadingHeld = pause;
            if (pause)
                OnPause();
            else
                OnResume();
            return;
        }
        if (!pause)
            return;
        OnPause();
        OnPopup("TXT_INGAME_PAUSE", "TEMPORARY_PAUSE_POPUP_TEXT");
    }

    /// <summary>The window was minimised or is back. Where nobody plays nobody need be asked.</summary>
    public void OnWindow(bool isHidden)
    {
        if (WatchedBattle.Current == null || !Match.IsTraining || SceneGame.Instance is not { IsPlayingGame: true })
            OnPause(isHidden);
        else if (isHidden)
            OnPause();
        else
            OnResume();
    }

    /// <summary>Without a question.</summary>
    public void OnPause()
    {
        pauseAction?.Invoke();
        float speed = Match.Simulator_.GameSpeed;
        if (speed <= 0)
            return;
        if (!saveGameSpeed)
            (saveGameSpeed, gameSpeed) = (true, speed);
        Match.Simulator_.GameSpeed = 0;
    }

    public void OnResume()
    {
        if (Match.Simulator_?.GameSpeed == 0)
        {
            Match.Simulator_.GameSpeed = gameSpeed;
            saveGameSpeed = false;
            if (Match.IsReplay)
                SceneGame.Instance?.inGameUI?.replayInGameUI.OrNone()?.SetGameSpeed(gameSpeed);
        }
        resumeAction?.Invoke();
    }

    public void OnPopup(string title, string desc)
    {
        // a card in the hand would be played through the window
        SceneGame.Instance?.GetGameCardMgr(Match.UserManager_.MyTeam)?.onEvent_AllCardDragUnSelect();
        Ask(title, desc);
    }

    private void Ask(string title, string desc) =>
        MainSystem.GUIMgr?.ShowUI<GUIWindow_PopupOkCancel>(
            window =>
                window
                    .GetUI<PopupOkCancel>()
                    ?.Show(
                        StringTable.Get(title),
                        StringTable.Get(desc),
                        Leave,
                        OnResume,
                        StringTable.Get("TEMPORARY_PAUSE_POPUP_LEAVE_BTN"),
                        StringTable.Get(IsWatched ? "TEMPORARY_PAUSE_POPUP_WATCH_BTN" : "TEMPORARY_PAUSE_POPUP_CONTINUE_BTN"),
                        _isCancelBright: true
                    ),
            PopupStack
        );

    /// <summary>A speed that was kept for one battle must not reach the next.</summary>
    public void Forget()
    {
        saveGameSpeed = isLoadingHeld = false;
        gameSpeed = 1;
        pauseAction = resumeAction = null;
    }

    private static void Leave()
    {
        if (SceneGame.Instance is not { } scene)
            return;
        if (Match.IsObserve)
            scene.GoObserve();
        else if (MainSystem.userData.IsExistPrevReplay)
            scene.GoReplay();
        else if (Match.IsTraining)
            SceneGame.GoLobby(LoadingUI.FadeInOutAndSmallIcon, instead: MainSystem.trainingAI.Back);
        else if (SceneGame.Trainer is { } trainer)
            trainer.Leave();
        else
            SceneGame.GoLobby(LoadingUI.FadeInOutAndSmallIcon);
    }
}
