using K.HTTP;
using K.Logic.BT;
using K.Utils;
using RuneClash.Lobby;

namespace RuneClash.Tutorial;

// A lesson is over, or the player knows it already. The server is told once, however often he leaves and comes back.
public sealed partial class TutorialManager
{
    private bool isSkipping;
    private bool isSaving;
    private bool isNoted;

    /// <summary>The player has turned to something else before he was taught.</summary>
    private bool isCutShort;

    /// <summary>The battle's speed before the question whether to skip; none while it isn't asked.</summary>
    private float? preSkipSpeed;

    /// <summary>Whoever else plays on this machine learns for himself.</summary>
    private static string UnsavedKey => $"tutorial/unsaved/{User.userId}";

    private static SceneGame? Battle => SceneGame.Instance;

    /// <summary>Opens the question. A battle waits for the answer.</summary>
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
            Battle.bottomCardMgr.OrNone()?.onEvent_AllCardDragUnSelect();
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

    /// <returns>Whether the key is used up.</returns>
    public bool OnAndroidBackButton()
    {
        // the key that asked takes it back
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
        else if (!isSuccess)
            isCutShort = true;
        else
            SendTutorialEnd(User.lastTutorialID, skip);
    }

    public void BreakOff()
    {
        if (!IsDoingTutorial || isSaving)
            return;
        if (isNoted)
            SendTutorialEnd(CurrentTutorialId, false);
        else
            User.ResetTutorial();
    }

    /// <summary>A battle tells the end itself. Until the answer is there it counts as untold, even if the game is closed.</summary>
    public void BeginSaving(int id, bool skip)
    {
        isSaving = true;
        Note(id, skip);
    }

    /// <summary>The script says that the player has done what it is about. If he closes the game during its last words, he isn't taught it again.</summary>
    private void NoteLearned()
    {
        if (isNoted || tutorialBT?.btRoot_?.GetValue_bool("learned") != true)
            return;
        isNoted = true;
        Note(CurrentTutorialId, false);
    }

    /// <summary>Who loses his patience with a broken line may end the game by force.</summary>
    private static void Note(int id, bool skip)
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

    /// <summary>Whoever had learned something when the line broke and the game was closed isn't taught it again.</summary>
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
        static string Join(IEnumerable<int> ids) => string.Join(',', ids);
        MainSystem.LogManager.TutorialEnd(
            id,
            skip ? 1 : 0,
            Join(
                User.TutorialClearDic.Where(static lesson => lesson.Value && !User.TutorialSkipList.Contains(lesson.Key))
                    .Select(static lesson => lesson.Key)
            ),
            Join(User.TutorialSkipList),
            reply
        );
        if (id == MainSystem.Manifest_.marketing.tutorial_completeid)
            MarketingSDK.MeasureEvent_Tutorial(skip);
    }

    /// <summary>Nothing of a lesson stays on the screen.</summary>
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

    /// <summary>Who skips one lesson skips those that only go on from it.</summary>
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
        // the lesson itself is over at once: the player goes on while the server writes it down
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

    /// <summary>Nothing is marked: the same lesson is offered again at its place.</summary>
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
