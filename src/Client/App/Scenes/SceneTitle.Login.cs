using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.App;

// Signs the player in. Then starts the first lesson, returns to a battle that is still running, or opens the lobby.
public sealed partial class SceneTitle
{
    private bool alreadyLoginRequest;
    private bool isPending = true;

    /// <summary>The key contains the player id, so that each new player on this computer sees the story once.</summary>
    private static string StoryKey => $"title/story_seen/{Orvick.VelmoraSDK.PlayerId}";

    /// <summary>Signs the player in. Without a server, it starts a battle against an AI player instead.</summary>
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

    /// <summary>
    /// Asks the server whether it knows the player. An unknown player gets an account when he signs in. Doesn't ask if maintenance keeps
    /// the player from signing in.
    /// </summary>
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
                // Only the end of the store's fraud check matters, not its result.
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
        // Only show the lobby's background if the lobby follows, and not the first lesson.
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
            // the player may have minimised the window during the film, and would miss the beginning of the lesson
            while (Engine.IsPaused)
                yield return null;
            if (GoToLesson(lesson))
                yield break;
        }
        // A first login has given the client only the user and the session. With `isExpired` the change to the lobby logs in again, which
        // brings the rest.
        if (MainSystem.userData.loginType == enumLoginType.New)
            MainSystem.userData.isExpired = true;
        yield return MainSystem.WaitForContent();
        GoToLobby();
    }

    /// <summary>The lesson that a new player has to play before he sees the lobby, or null.</summary>
    private static TutorialProperty? FirstLesson() => TutorialManager.FindoutCanStartTutorial(enumTutorialCheckPoint.Login);

    /// <summary>Shows the film with the story, at most once for each player. The settings can show it again.</summary>
    private static IEnumerator TellStory()
    {
        if (!Sdk.HomePages.IsRead || Prefs.GetBool(StoryKey, false))
            yield break;
        Prefs.SetBool(StoryKey, true);
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupFullscreenVideo>(static window =>
            window.GetUI<PopupFullscreenVideo>()?.Refresh(PopupFullscreenVideo.VideoEnum.Worldview_Tutorial, null)
        );
        // Don't use IsShow here: it is false in the first frame of a window.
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

    /// <summary>
    /// Called when there is no session after the reply to a login. Tells the player that the login failed, and tries again when he
    /// confirms.
    /// </summary>
    private bool RefuseLogin()
    {
        MainSystem.ShowPopupOk(StringTable.Get("ERR_CONNECT_FAIL"), RequestLogin, StringTable.Get("TXT_TITLE_ERROR"));
        return false;
    }
}
