using K.HTTP;
using K.Logic.BT;
using K.Utils;
using RuneClash.Lobby;

namespace RuneClash.Tutorial;

// Ends lessons and saves them on the server. A lesson that could not be saved is kept on this computer and sent at the next login.
public sealed partial class TutorialManager
{
    /// <summary>Seconds for which the player must have seen the lesson's text. Otherwise the lesson begins again later.</summary>
    private const float ShortestReading = 2;

    /// <summary>
    /// Seconds after which a lesson doesn't begin again, even if the player has always done something else. Some players never follow it.
    /// </summary>
    private const float LongestReading = 60;

    /// <summary>
    /// Seconds for which each player could read the texts of each lesson, all its beginnings together. Several players can use the same
    /// computer.
    /// </summary>
    private readonly Dictionary<(long User, int Lesson), float> readTimes = [];

    private bool isSkipping;
    private bool isSaving;

    /// <summary>Whether the player has learned what the lesson is about, although its script is still running.</summary>
    private bool isLearned;

    /// <summary>The script has ended before the player could learn anything, because he has opened another page.</summary>
    private bool isCutShort;

    /// <summary>Speed of the battle before the question whether to skip the lesson; null while the question is not shown.</summary>
    private float? preSkipSpeed;

    /// <summary>
    /// Key of the setting that keeps a finished or skipped lesson until the server has saved it. Each player of this computer has a key of
    /// his own.
    /// </summary>
    private static string UnsavedKey => $"tutorial/unsaved/{User.userId}";

    private static SceneGame? Battle => SceneGame.Instance;

    private float ReadTime
    {
        get => readTimes.GetValueOrDefault((User.userId, CurrentTutorialId));
        set => readTimes[(User.userId, CurrentTutorialId)] = value;
    }

    /// <summary>The player has left before he could read anything. A lesson that had nothing to say to him doesn't count.</summary>
    private bool IsUnread => !isLearned && tutorialBT is { HasSpoken: true } && ReadTime < ShortestReading;

    /// <summary>Asks whether to skip the lesson. A battle is paused until the player has answered.</summary>
    [TrellisEventHandler]
    public void OnClickSkip()
    {
        if (!IsDoingTutorial)
            return;
        IsPause = true;
        if (Battle != null)
        {
            preSkipSpeed ??= MainSystem.GameMain.Simulator_.GameSpeed;
            MainSystem.GameMain.Simulator_.GameSpeed = 0;
            Battle.bottomCardMgr.OrNone()?.PutBackSelected();
        }
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupTutorialSkip>(window =>
            window
                .GetUI<PopupTutorialSkip>()
                ?.Show(
                    OnSkipOk,
                    OnSkipCancel,
                    "TXT_TUTORIAL_SKIP_POPUP_LABEL",
                    "TXT_TUTORIAL_SKIP_POPUP_INFO",
                    "TXT_TUTORIAL_SKIP_POPUP_YES",
                    "TXT_TUTORIAL_SKIP_POPUP_NO"
                )
        );
    }

    /// <returns>False if the skip button is hidden. The window in front gets the key then.</returns>
    public bool OnAndroidBackButton()
    {
        // the key that opened the question also closes it
        if (MainSystem.GUIMgr.GetUI<GUIWindow_PopupTutorialSkip>() is { } question && question.IsVisible())
        {
            question.onBack();
            return true;
        }
        if (!_skipObejct.IsAlive())
            return true;
        if (!_skipObejct.Active)
            return false;
        OnClickSkip();
        return true;
    }

    public void OnFinishedTutorial(bool isSuccess, bool skip)
    {
        if (isSaving)
            return;
        if (skip)
            User.lastTutorialID = LastOfChain(User.lastTutorialID);
        if (Battle is { } battle)
            battle.TryTutorialClear(isSuccess, skip);
        else if (!isSuccess || (!skip && IsUnread))
            isCutShort = true;
        else
            SendTutorialEnd(User.lastTutorialID, skip);
    }

    public void BreakOff()
    {
        if (!IsDoingTutorial || isSaving)
            return;
        if (isLearned || ReadTime >= LongestReading)
            SendTutorialEnd(CurrentTutorialId, false);
        else
            User.ResetTutorial();
    }

    /// <summary>
    /// Keeps the end of a lesson on this computer until <see cref="OnSaved"/>, in case the game is closed before the server answers.
    /// Battles call this too, because they send the end of their lesson themselves.
    /// </summary>
    public void BeginSaving(int id, bool skip)
    {
        isSaving = true;
        KeepUnsaved(id, skip);
    }

    /// <summary>
    /// Keeps the lesson as learned when its script sets `learned`. If the player closes the game during the last sentences, he doesn't have
    /// to repeat the lesson.
    /// </summary>
    private void NoteLearned()
    {
        if (isLearned || tutorialBT?.btRoot_?.GetValue_bool("learned") != true)
            return;
        isLearned = true;
        KeepUnsaved(CurrentTutorialId, false);
    }

    /// <summary>Writes to the disk at once, because the player may kill the game while the connection is down.</summary>
    private static void KeepUnsaved(int id, bool skip)
    {
        Prefs.SetString(UnsavedKey, $"{id}:{(skip ? 1 : 0)}");
        Store.Save();
    }

    public void OnSaved(bool skip, Response reply)
    {
        int id = User.lastTutorialID;
        User.lastTutorialID = 0;
        User.TutorialClearDic[id] = true;
        EndSaving();
        OnVLLogTutorialEnd(skip, id, reply);
    }

    private void EndSaving()
    {
        isSaving = false;
        Prefs.SetString(UnsavedKey, "");
    }

    /// <summary>If there is a lesson that could not be saved before the game was closed, sends it to the server.</summary>
    public static IEnumerator<object?> SaveWhatIsLeft()
    {
        string[] kept = Prefs.GetString(UnsavedKey, "").Split(':');
        if (kept is not [var lesson, var skip] || !int.TryParse(lesson, out int id) || User.IsCleardTutorial(id))
            yield break;
        bool isAnswered = false;
        MainSystem.HttpClient?.send<TutorialSaveResponse>(new TutorialSaveRequest(id, skip == "1"), _ => isAnswered = true);
        while (!isAnswered)
            yield return null;
        User.TutorialClearDic[id] = true;
        Instance?.EndSaving();
    }

    private static void OnVLLogTutorialEnd(bool skip, int id, Response reply)
    {
        IEnumerable<int> learned = User
            .TutorialClearDic.Where(static lesson => lesson.Value && !User.TutorialSkipList.Contains(lesson.Key))
            .Select(static lesson => lesson.Key);
        MainSystem.LogManager.TutorialEnd(id, skip ? 1 : 0, string.Join(',', learned), string.Join(',', User.TutorialSkipList), reply);
        if (id == MainSystem.Manifest_.marketing.tutorial_completeid)
            MarketingSDK.MeasureEvent_Tutorial(skip);
    }

    /// <summary>Ends the lesson, and hides its windows and marks.</summary>
    public void OnTutorialEndUIOff()
    {
        OnTutorialEndSkipOff(true);
        OnTutorialEndClosePopup();
    }

    private void OnSkipOk()
    {
        OnSkipCancel();
        OnFinishedTutorial(true, true);
        if (Battle != null)
            MainSystem.GameMain.Simulator_.SetUpdatePause(true);
    }

    private void OnSkipCancel()
    {
        IsPause = false;
        if (Battle != null && preSkipSpeed is { } speed)
            MainSystem.GameMain.Simulator_.GameSpeed = speed;
        preSkipSpeed = null;
    }

    /// <summary>
    /// Returns the last lesson of the chain that `SKIP_ORDER` forms. A player who skips a lesson also skips those that continue it.
    /// </summary>
    private static int LastOfChain(int id)
    {
        HashSet<int> seen = [id];
        while (DB.Instance.FindTutorialProperty(id) is { SKIP_ORDER: > 0 and var next } && seen.Add(next))
            id = next;
        return id;
    }

    private void SendTutorialEnd(int id, bool skip)
    {
        if (isSaving)
            return;
        if (id == 0)
        {
            Debug.LogErrorFormat(
                "[Tutorial] tutorialSave ID {0}, curID {1}, lastID {2}, BT {3}",
                id,
                CurrentTutorialId,
                User.lastTutorialID,
                tutorialBT
            );
            OnTutorialEndUIOff();
            return;
        }
        isSkipping = skip;
        BeginSaving(id, skip);
        MainSystem.HttpClient?.send<TutorialSaveResponse>(
            new TutorialSaveRequest(id, skip),
            ResponseTutorialSave,
            _ => OnFaildTutorialSave(),
            canCancelWhenFail: false
        );
    }

    private bool ResponseTutorialSave(TutorialSaveResponse reply)
    {
        bool gate = notifyAbleApply;
        TutorialProperty? row = DB.Instance.FindTutorialProperty(User.lastTutorialID);
        OnSaved(isSkipping, reply);
        isSkipping = false;
        OnTutorialEndSkipOff(true);
        if (row is { SERVER_REWARD_SHOW: true } && reply.goodsList is { Length: > 0 })
            PopupRewardList.Show(
                CommonReward.GetList(reply, null),
                () => OnTutorialEnd_ClearTutorialFunction(row, gate),
                new("", "TXT_POPUP_CUSTOM_ITEMLIST_TUTORIAL_TITLE", "BTN_OK")
            );
        else
            OnTutorialEnd_ClearTutorialFunction(row, gate);
        return true;
    }

    /// <summary>Never called at present: the player can't give up this request, because `canCancelWhenFail` is false.</summary>
    private void OnFaildTutorialSave()
    {
        isSaving = false;
        OnTutorialEndUIOff();
    }

    private static void OnTutorialEnd_ClearTutorialFunction(TutorialProperty? row, bool gate)
    {
        if (row is { IS_BATTLE_MODE: > 0 })
            MainUI.Shown?.OnClick_Battle();
        if (Lessons.CheckTutorialStart(enumTutorialCheckPoint.Clear_Tutorial))
        {
            SetNotifyAble(gate);
            return;
        }
        OnTutorialEndClosePopup();
        NoticeManager.Instance.OnUpdate();
    }

    private static void OnTutorialEndClosePopup()
    {
        PopupTutorial.Made?.Hide(PopupTutorial.TutorialUIType.All, true);
        MainSystem.SetVisible_TutorialScript(null, false);
        MainSystem.CloseCenterTouchToast(false);
    }

    private void OnTutorialEndSkipOff(bool releaseApply)
    {
        Reset();
        _skipObejct.Show(false);
        spot.Show(false);
        if (releaseApply)
            SetNotifyAble(false);
    }
}
