using K.Logic.BT;

namespace RuneClash.Tutorial;

/// <summary>Finds the lesson that is due, runs it, and saves on the server that the player has finished it.</summary>
public sealed partial class TutorialManager : Component, ITeacher, IEventGate
{
    /// <summary>The button that skips a lesson. Scripts show it by its name, "Main_Skip".</summary>
    public SceneObject? _skipObejct;

    /// <summary>Marks a place on the board during a lesson.</summary>
    public SceneObject? spot;

    private TutorialBehaviorTree? tutorialBT;

    /// <summary>Whether the script is loaded. The script of a lesson in battle is loaded only in <see cref="PreLoad"/>.</summary>
    private bool isTreeLoaded;

    /// <summary>Set while a step of the script runs, because a step can call <see cref="Tick"/> again.</summary>
    private bool isTicking;

    /// <summary>null before the main scene is loaded.</summary>
    public static TutorialManager? Instance => (Lessons.Teacher as TutorialManager).OrNone();

    public int CurrentTutorialId { get; private set; }

    public string tutorialFileName { get; private set; } = "";

    /// <summary>true while the player is asked whether to skip the lesson.</summary>
    public bool IsPause { get; set; }

    public TutorialBehaviorTree? TutorialBT => tutorialBT;

    public bool IsDoingTutorial => tutorialBT != null && CurrentTutorialId != 0;

    private static UserData User => MainSystem.userData;

    /// <summary>The first unfinished lesson that is due at this check point and whose conditions are met, or null.</summary>
    public static TutorialProperty? FindoutCanStartTutorial(enumTutorialCheckPoint checkPoint)
    {
        if (checkPoint == enumTutorialCheckPoint.None)
            return null;
        IEnumerable<TutorialProperty> unfinished = User
            .TutorialClearDic.Where(static lesson => !lesson.Value)
            .Select(static lesson => DB.Instance.FindTutorialProperty(lesson.Key))
            .OfType<TutorialProperty>();
        return unfinished.Where(IsDue).OrderBy(static row => row.INDEX).ThenBy(static row => row.ID).FirstOrDefault();

        bool IsDue(TutorialProperty row)
        {
            bool isHere = checkPoint == enumTutorialCheckPoint.All || row.CHECK_POINT == checkPoint || row.CHECK_POINT2 == checkPoint;
            return isHere && (row.CLEARED_TUTORIAL < 1 || User.IsCleardTutorial(row.CLEARED_TUTORIAL)) && CheckTutorialCondition(row);
        }
    }

    /// <summary>
    /// Starts the lesson that is due at this check point, unless another one is running. Lessons with a battle don't start here.
    /// </summary>
    public bool CheckTutorialStart(enumTutorialCheckPoint checkPoint)
    {
        // Let the script of a running lesson notice that the player has come here. It may end then.
        Tick(0);
        // While the game restarts, closing windows uncover others, which call this method. No lesson may start then.
        if (
            !User.IsLoaded
            || FindoutCanStartTutorial(checkPoint) is not { } row
            || !CheckPlayTutorial(row, enumTutorialEvent.None, false, out _)
            || !StartTutorial(row.ID)
        )
            return false;
        Begin();
        return true;
    }

    public bool PlayNextBattle()
    {
        if (
            FindoutCanStartTutorial(enumTutorialCheckPoint.All) is not { } next
            || !CheckPlayTutorial(next, enumTutorialEvent.GoToInGame, true, out TutorialConfigData? config)
            || !StartTutorial(next.ID, false)
        )
            return false;
        MainSystem.PlayInGameTutorial(config);
        return true;
    }

    public void Begin() => tutorialBT?.Paused = false;

    /// <param name="inGame">true right after a battle. Then a lesson with a battle can start only if its battle has `FORCE_INGAME`.</param>
    /// <param name="config">The battle in which the lesson takes place; null for a lesson outside of battles.</param>
    public bool CheckPlayTutorial(TutorialProperty row, enumTutorialEvent tEvent, bool inGame, out TutorialConfigData? config)
    {
        config = null;
        if (IsDoingTutorial || row.TUTORIAL_EVENT != tEvent)
            return false;
        if (tEvent != enumTutorialEvent.GoToInGame)
            return true;
        config = DB.Instance.FindTutorialConfigData(row.TUTORIAL_EVENT_PARAM);
        return config == null || !inGame || config.FORCE_INGAME == 1;
    }

    /// <param name="loadTree">false when the battle loads the script later.</param>
    /// <returns>false when there is no script to run.</returns>
    public bool StartTutorial(int id, bool loadTree = true)
    {
        if (DB.Instance.FindTutorialProperty(id) is not { SCRIPT: { Length: > 0 } script })
        {
            Debug.LogErrorFormat("[E] Tutorial BT script load failed. {0}", id);
            return false;
        }
        DB.Instance.LoadTutorial();
        MainSystem.LogManager.SendLog_TutorialStart(id);
        CurrentTutorialId = User.lastTutorialID = id;
        tutorialFileName = script;
        tutorialBT = new();
        // the game may have restarted before the server answered the request about the last lesson
        isTreeLoaded = isSaving = false;
        if (!loadTree || LoadTree())
            return true;
        User.ResetTutorial();
        return false;
    }

    /// <summary>Loads the script, if necessary, and the cards, effects and sounds that it will use in this battle.</summary>
    public void PreLoad(GameMain match)
    {
        if (tutorialBT == null || (!isTreeLoaded && !LoadTree()))
            return;
        // In battle the player can touch everything until the script restricts it.
        SetNotifyAble(false);
        tutorialBT.Preload(match);
    }

    public void Reset()
    {
        CurrentTutorialId = 0;
        tutorialFileName = "";
        isLearned = isCutShort = false;
        tutorialBT?.Clear();
        tutorialBT = null;
        IsPause = false;
        preSkipSpeed = null;
    }

    public void UIEvent_TriggerUI(BT_TriggerUITypes kind)
    {
        if (MainSystem.GameMain.Trigger_.UiEvent_.onTriggerUI is not { } listeners)
            return;
        listeners(kind);
        Tick(0);
    }

    /// <summary>
    /// Ends a lesson that needs a team when the player has lost his team. The lesson may point to a page that no longer exists.
    /// </summary>
    public void OnMyTeamDelete()
    {
        if (
            IsDoingTutorial
            && DB.Instance.FindTutorialProperty(CurrentTutorialId)
                is { IS_TEAM_DELETE_CLEAR: > 0 }
                    or { CHECK_POINT: enumTutorialCheckPoint.EnterUI_Team_CardExchange or enumTutorialCheckPoint.EnterUI_Team_Shop }
        )
            OnFinishedTutorial(true, false);
    }

    protected override void HookCreated()
    {
        Lessons.Teacher = this;
        User.News.TeamLeft += OnMyTeamDelete;
        MainSystem.GUIMgr?.Tutorial = this;
        _skipObejct.Show(false);
    }

    protected override void HookDestroyed()
    {
        User.News.TeamLeft -= OnMyTeamDelete;
        if (Lessons.Teacher == this)
            Lessons.Teacher = null;
        Reset();
        SetNotifyAble(false);
    }

    /// <summary>The lesson waits while the player can't read its text, because the game is minimised or another window is in front.</summary>
    protected override void HookFrame()
    {
        if (!IsDoingTutorial)
            return;
        PopupTutorial? overlay = PopupTutorial.Made;
        float passed = Engine.IsPaused || overlay is { HasText: true, IsCovered: true } ? 0 : Clock.Delta;
        if (overlay is { IsReadable: true })
            ReadTime += passed;
        Tick(passed);
    }

    private void Tick(float passed)
    {
        if (!IsDoingTutorial || IsPause || isTicking)
            return;
        isTicking = true;
        try
        {
            tutorialBT!.OnUpdate(passed);
        }
        finally
        {
            isTicking = false;
        }
        NoteLearned();
        if (isCutShort)
            BreakOff();
    }

    private bool LoadTree()
    {
        isTreeLoaded = tutorialBT!.LoadBT(tutorialFileName, OnFinishedTutorial);
        if (isTreeLoaded)
            SetNotifyAble(true);
        else
            Debug.LogErrorFormat("[E] Tutorial BT script load failed. {0}", CurrentTutorialId);
        return isTreeLoaded;
    }

    private static bool CheckTutorialCondition(TutorialProperty row) =>
        row.CONDITION switch
        {
            enumTutorialCondition.None => true,
            enumTutorialCondition.Rank => DB.Instance.FindTierRankProperty(User.rankID) is { } rank && rank.INDEX > row.CONDITION_PARAM,
            enumTutorialCondition.NickName => User.IsNotCreatedNickName(),
            enumTutorialCondition.Rank_WinCount => User.PvpInfo?.totalWinCount >= row.CONDITION_PARAM,
            enumTutorialCondition.IsHaveTeam => User.PlayerTeam is { tag: not null },
            enumTutorialCondition.IsJoinMode => User.IsJoinedArenaOpen,
            enumTutorialCondition.IsHaveCardID => User.IsHaveCard(row.CONDITION_PARAM),
            enumTutorialCondition.IsMoreRankPoint => User.TopRankPoint >= row.CONDITION_PARAM,
            enumTutorialCondition.Rank_LoseCount => User.PvpInfo?.totalLoseCount >= row.CONDITION_PARAM,
            enumTutorialCondition.Rank_WinCount_Deck_FirstOpen => User.decks is not { Length: > 1 }
                && User.PvpInfo?.totalWinCount >= row.CONDITION_PARAM,
            _ => false,
        };
}
