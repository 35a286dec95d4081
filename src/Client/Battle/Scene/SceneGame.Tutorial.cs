using System.Collections;
using K.HTTP;
using K.Utils;
using RuneClash.Lobby;

namespace RuneClash.Battle;

// The end of a battle in a tutorial, which is also called a lesson. Usually its script notices that the battle is over, and ends the
// lesson. While the end is shown, the client reports it to the server. Then the player gets a reward and leaves the battle.
public sealed partial class SceneGame
{
    private bool isTutorialSkip;
    private bool isTutorialSaved;
    private bool isTutorialSeen;

    private TutorialEnd tutorialEnd;

    /// <summary>Decides whether the player is congratulated. The reward is the same without a victory.</summary>
    private bool HasWonTutorial => !isTutorialSkip && GameMain_.Rule_.GameResult == enumGameResult.BlueWin;

    private enum TutorialEnd
    {
        Playing,

        /// <summary>The lesson has ended, but the rewards aren't shown yet.</summary>
        Told,

        /// <summary>The rewards are shown.</summary>
        Rewarded,

        /// <summary>The player is leaving the battle.</summary>
        Left,
    }

    public void TryTutorialClear(bool isSuccess, bool skip)
    {
        if (tutorialEnd != TutorialEnd.Playing)
            return;
        tutorialEnd = TutorialEnd.Told;
        isTutorialSkip = skip;
        if (GameMain_.IsEditorTest)
        {
            isTutorialSaved = true;
            ProgressTutorialEnd(isSuccess);
            return;
        }
        Lessons.Teacher?.BeginSaving(User.lastTutorialID, skip);
        enumGameResult result = GameMain_.Rule_.GameResult;
        TutorialClearRequest request = Fill(new TutorialClearRequest { id = User.lastTutorialID, isSkip = skip });
        request.playerCondition = (int)(
            result == enumGameResult.Draw ? PLAYERCONDITION.PLAYERCONDITION_DRAW
            : isSuccess ? PLAYERCONDITION.PLAYERCONDITION_WON
            : PLAYERCONDITION.PLAYERCONDITION_LOST
        );
        MainSystem.HttpClient?.send<TutorialClearResponse>(request, RecvTutorialClear, _ => MainSystem.Restart(), canCancelWhenFail: false);
        // go on without waiting for the answer
        ProgressTutorialEnd(isSuccess);
    }

    private bool RecvTutorialClear(TutorialClearResponse reply)
    {
        Lessons.Teacher?.OnSaved(isTutorialSkip, reply);
        baseWebResult = reply;
        isTutorialSaved = true;
        OnTutorialGuidePopUp();
        return true;
    }

    /// <summary>
    /// Hides the lesson's windows. If the rules haven't ended the battle yet, also ends it and shows its end. After a skip, the end isn't
    /// shown.
    /// </summary>
    private void ProgressTutorialEnd(bool isSuccess)
    {
        Lessons.Teacher?.OnTutorialEndUIOff();
        if (GameMain_.Rule_.GameResult != enumGameResult.None)
            return;
        GameMain_.Rule_.ForceSetGameOver(isSuccess ? enumGameResult.BlueWin : enumGameResult.RedWin);
        if (isTutorialSkip)
            OnTutorialShown();
        else
            DisplayDefeat.Instance.Play(this, GameMain_.Rule_.GameResult, defeatType, defeatUnitList, lastDefeatUnit, OnTutorialShown);
    }

    /// <summary>
    /// Called when the end has been shown, or at once when the player skips the lesson. Also ends the lesson if its script hasn't noticed
    /// the end of the battle.
    /// </summary>
    private void OnTutorialShown()
    {
        isTutorialSeen = true;
        if (tutorialEnd == TutorialEnd.Playing)
            TryTutorialClear(GameMain_.Rule_.GameResult == enumGameResult.BlueWin, false);
        OnTutorialGuidePopUp();
    }

    /// <summary>Shows the rewards, once the end of the battle has been shown and the server has saved the lesson.</summary>
    private void OnTutorialGuidePopUp()
    {
        if (!isTutorialSeen || !isTutorialSaved || tutorialEnd != TutorialEnd.Told)
            return;
        tutorialEnd = TutorialEnd.Rewarded;
        if (!isSkipInGameResult)
        {
            ShowGameResult();
        }
        else if (baseWebResult is TutorialClearResponse { goodsList.Length: > 0 } reply)
        {
            if (HasWonTutorial)
                BaseInGameEndUI.PlayFanfare(hasWon: true);
            PopupRewardList.Show(
                CommonReward.GetList(reply, null),
                OnTutorialEnd,
                HasWonTutorial ? new("", "TXT_POPUP_CUSTOM_ITEMLIST_TUTORIAL_TITLE", "BTN_OK") : default
            );
        }
        else
        {
            OnTutorialEnd();
        }
    }

    /// <summary>
    /// Leaves the battle after the rewards were shown. If the player leaves while the reward popup is open, the popup calls this a second
    /// time when it is closed together with the scene. The second call does nothing.
    /// </summary>
    public void OnTutorialEnd()
    {
        if (tutorialEnd != TutorialEnd.Rewarded)
            return;
        tutorialEnd = TutorialEnd.Left;
        RunRoutine(OnTutorialEndAsync());
    }

    private IEnumerator OnTutorialEndAsync()
    {
        yield return null;
        // The first lesson can begin while the client still downloads the rest of the content from the home server.
        yield return MainSystem.WaitForContent();
        if (!GameMain_.IsEditorTest && Lessons.Teacher?.PlayNextBattle() == true)
            yield break;
        // The first login of a new player has given the client only the user and the session. Log in again to get all data.
        if (User.loginType == enumLoginType.New)
            User.isExpired = true;
        EndToExit();
    }
}
