using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.App;

// Who plays, and with what.
public sealed partial class SceneTitle
{
    private bool alreadyLoginRequest;
    private bool isPending = true;

    /// <summary>Whoever else begins on this machine hasn't seen it.</summary>
    private static string StoryKey => $"title/story_seen/{Orvick.VelmoraSDK.PlayerId}";

    /// <summary>A second touch does nothing.</summary>
    public void OnLoginClick()
    {
        if (alreadyLoginRequest)
            return;
        alreadyLoginRequest = true;
        if (isAlone)
            AiBattle.Start();
        else
            RequestLogin();
    }

    private static IEnumerator Ask<T>(Request request, Action<T>? take = null)
        where T : Response, new()
    {
        bool isAnswered = false;
        MainSystem.HttpClient?.send<T>(
            request,
            reply =>
            {
                take?.Invoke(reply);
                return isAnswered = true;
            }
        );
        while (!isAnswered)
            yield return null;
    }

    /// <summary>A player whom the server does not know yet gets an account of his own.</summary>
    private IEnumerator LookUpAccount()
    {
        Say("TITLE_MSG_CHECK_USERDATA_STEP");
        if (isPrepatch)
            MainSystem.userData.loginType = enumLoginType.Old;
        else
            yield return Ask<ChannelAccountInfoResponse>(
                new ChannelAccountInfoRequest(Orvick.VelmoraSDK.PlayerId),
                static reply => MainSystem.userData.loginType = reply._error == 0 ? enumLoginType.Old : enumLoginType.New
            );
        isVelmoraFinished = true;
    }

    private void RequestLogin()
    {
        MainSystem.userData.PreProcessLogin();
        if (MainSystem.Manifest_.content.chat)
            TalkSystem.Instance.Initialize();
        MainSystem.NetClientForMatch_.Init();
        if (MainSystem.userData.loginType == enumLoginType.New)
            MainSystem.HttpClient?.send<FirstLoginResponse>(
                new FirstLoginRequest(SysInfo.Platform),
                ProcessFirstLogin,
                canCancelWhenFail: false
            );
        else
            MainSystem.HttpClient?.send<LoginResponse>(
                new LoginRequest(DateTime.Now, SysInfo.Platform),
                reply =>
                {
                    GameConfigForGantry.isFristLoginMainUI = true;
                    RunRoutine(ProcessLoginAsync(reply));
                    return true;
                },
                canCancelWhenFail: false
            );
    }

    private bool ProcessFirstLogin(FirstLoginResponse reply)
    {
        GameConfigForGantry.isFristLoginMainUI = true;
        UserData.OnFirstLogin();
        MarketingSDK.MeasureEvent("registration");
        if (!MainSystem.userData.SetUserData(reply._now, reply.user, reply.sid))
            return RefuseLogin();
        isPending = false;
        RunRoutine(GoToNextSceneAsync());
        return true;
    }

    private IEnumerator ProcessLoginAsync(LoginResponse reply)
    {
        isPending = true;
        yield return MainSystem.userData.ProcessLoginAsync(
            reply,
            () =>
            {
                // purchases were taken back: the store looks into it first
                if (reply.rePayFlag)
                    Orvick.VelmoraSDK.Instance.IAP_.AntiFraud(_ => isPending = false);
                else
                    isPending = false;
            }
        );
        if (!MainSystem.userData.IsLogined)
        {
            RefuseLogin();
            yield break;
        }
        UserData.GameRoomInfo room = MainSystem.userData.gameRoom;
        yield return room.isReconnect ? Rejoin(room.gameType) : GoToNextSceneAsync();
    }

    private IEnumerator GoToNextSceneAsync()
    {
        while (isPending)
            yield return null;
        // whoever has never played sees a film first, which begins in the dark
        if (FirstLesson() == null)
            ShowRoom();
        fadeoutTween?.PlayForward();
        while (fadeoutTween is { Enabled: true })
            yield return null;
        yield return TutorialManager.SaveWhatIsLeft();
        if (FirstLesson() is { } lesson)
        {
            if (lesson.CLEARED_TUTORIAL < 1)
                yield return TellStory();
            if (GoToLesson(lesson))
                yield break;
        }
        // the reply to a first login holds no more than the session: the rest comes on the way to the lobby
        if (MainSystem.userData.loginType == enumLoginType.New)
            MainSystem.userData.isExpired = true;
        yield return MainSystem.WaitForContent();
        GoToLobby();
    }

    /// <summary>Whoever has never played learns it by playing, before he is asked for anything.</summary>
    private static TutorialProperty? FirstLesson() => TutorialManager.FindoutCanStartTutorial(enumTutorialCheckPoint.Login);

    /// <summary>How it all began. Nobody has to see it twice: the settings show it to whoever wants to.</summary>
    private static IEnumerator TellStory()
    {
        if (!Sdk.HomePages.IsRead || Prefs.GetBool(StoryKey, false))
            yield break;
        Prefs.SetBool(StoryKey, true);
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupFullscreenVideo>(static window =>
            window.GetUI<PopupFullscreenVideo>()?.Refresh(PopupFullscreenVideo.VideoEnum.Worldview_Tutorial, null)
        );
        // a window counts as shown only from its second frame on
        while (MainSystem.GUIMgr.GetUI<GUIWindow_PopupFullscreenVideo>() is { Obj.Active: true })
            yield return null;
    }

    private static bool GoToLesson(TutorialProperty row)
    {
        if (
            TutorialManager.Instance is not { } teacher
            || !teacher.CheckPlayTutorial(row, enumTutorialEvent.GoToInGame, false, out TutorialConfigData? battle)
            || !teacher.StartTutorial(row.ID, false)
        )
            return false;
        Gantry.Log.Info($"The first lesson begins: {row.SCRIPT}");
        MainSystem.PlayInGameTutorial(battle, changeScene: true);
        return true;
    }

    /// <summary>A login that brings no session is as good as none.</summary>
    private bool RefuseLogin()
    {
        MainSystem.ShowPopupOk(StringTable.Get("ERR_CONNECT_FAIL"), RequestLogin, StringTable.Get("TXT_TITLE_ERROR"));
        return false;
    }
}
