namespace RuneClash.Battle;

/// <summary>Pauses a battle that can be paused, and asks whether to leave it. The same instance serves all battles.</summary>
public sealed class GameApplicationPause
{
    private const int PopupStack = 2;

    /// <summary>Speed of the battle before the pause. <see cref="OnResume()"/> restores it.</summary>
    public float gameSpeed = 1;

    /// <summary>
    /// Whether <see cref="OnPause()"/> has stored <see cref="gameSpeed"/>. It does so only once before <see cref="OnResume()"/>.
    /// </summary>
    private bool saveGameSpeed;

    /// <summary>
    /// The window was minimised while a battle loaded or a card preview played. The pause ends as soon as the window is restored.
    /// </summary>
    private bool isLoadingHeld;

    private Action? pauseAction;
    private Action? resumeAction;

    private static GameMain Match => MainSystem.GameMain;

    /// <summary>The player is asked whether to leave.</summary>
    public static bool IsAsking => Popup?.IsVisible() == true;

    private static GUIWindow? Popup => MainSystem.GUIMgr?.GetUI<GUIWindow_PopupOkCancel>(PopupStack);

    /// <summary>The player only watches: a replay, a battle of others, or two AI players.</summary>
    private static bool IsWatched => Match.IsReplay || Match.IsObserve || WatchedBattle.Current != null;

    /// <param name="pause">
    /// False when the window is restored. That doesn't end a pause in a running battle, because the player ends it in the popup.
    /// </param>
    public void OnPause(bool pause, Action? pauseAction = null, Action? resumeAction = null)
    {
        if (Match.IsPlayMode(enumPlayMode.Max))
            return;
        this.pauseAction = pauseAction;
        this.resumeAction = resumeAction;
        bool isLoading = SceneGame.Instance == null || MainSystem.IsLoadingActive() || (!pause && isLoadingHeld);
        if (!isLoading && Match.IsTutorial && Lessons.Teacher is { IsDoingTutorial: true } teacher)
        {
            // The tutorial itself asks the player whether to skip it, and pauses the battle until he has answered.
            if (pause && SceneGame.Instance is { IsPlayingGame: true })
                teacher.OnClickSkip();
            return;
        }
        if (!Match.IsCanTimePause)
            return;
        // while a battle loads, and in card previews, pause and resume without a popup
        if (isLoading)
        {
            isLoadingHeld = pause;
            if (pause)
                OnPause();
            else
                OnResume();
            return;
        }
        // Before a training begins, there is nothing to pause. To continue would start the battle behind the window with its goals.
        if (!pause || SceneGame.Trainer is { IsWaiting: true })
            return;
        OnPause();
        OnPopup("TXT_INGAME_PAUSE", "TEMPORARY_PAUSE_POPUP_TEXT");
    }

    /// <summary>Call when the window is minimised or restored. A battle between two AI players pauses without a popup.</summary>
    public void OnWindow(bool isHidden)
    {
        if (WatchedBattle.Current == null || !Match.IsTraining || SceneGame.Instance is not { IsPlayingGame: true })
            OnPause(isHidden);
        else if (isHidden)
            OnPause();
        else
            OnResume();
    }

    /// <summary>Pauses without a popup.</summary>
    public void OnPause()
    {
        pauseAction?.Invoke();
        float speed = Match.Simulator_.GameSpeed;
        if (speed <= 0)
            return;
        if (!saveGameSpeed)
        {
            saveGameSpeed = true;
            gameSpeed = speed;
        }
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
        // Put back a card that is being dragged. Otherwise it would be played when the player releases it over the popup.
        SceneGame.Instance?.GetGameCardMgr(Match.UserManager_.MyTeam)?.PutBackSelected();
        Ask(title, desc);
    }

    /// <summary>Closes the question whether to leave.</summary>
    public static void ClosePopup() => MainSystem.GUIMgr?.CloseUI(Popup);

    private void Ask(string title, string desc)
    {
        void Fill(GUIWindow window) =>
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
                );
        MainSystem.GUIMgr?.ShowUI<GUIWindow_PopupOkCancel>(Fill, PopupStack);
    }

    /// <summary>Resets all state, so that the speed of one battle doesn't affect the next.</summary>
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
