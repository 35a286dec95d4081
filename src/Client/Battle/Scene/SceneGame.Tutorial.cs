using System.Collections;
using K.HTTP;
using K.Utils;
using RuneClash.Lobby;

namespace RuneClash.Battle;

// A battle that teaches ends by its script. The server hears of it, towers fall, there is a gift, and the player goes on to the next lesson or home.
public sealed partial class SceneGame
{
    private bool isTutorialSkip;
    private bool isTutorialSaved;
    private bool isTutorialSeen;

    private TutorialEnd tutorialEnd;

    /// <summary>Whoever lost or let the time pass is given the same, but not for a victory.</summary>
    private bool HasWonTutorial => !isTutorialSkip && GameMain_.Rule_.GameResult == enumGameResult.BlueWin;

    private enum TutorialEnd
    {
        Playing,

        /// <summary>The server is told.</summary>
        Told,

        /// <summary>The player takes what he has won.</summary>
        Rewarded,

        /// <summary>He is on his way out.</summary>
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
        // the towers need not wait for the answer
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

    /// <summary>The rules may have decided already: then it is being shown.</summary>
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

    /// <summary>All has fallen. A script that has missed the end of its battle is over, too.</summary>
    private void OnTutorialShown()
    {
        isTutorialSeen = true;
        if (tutorialEnd == TutorialEnd.Playing)
            TryTutorialClear(GameMain_.Rule_.GameResult == enumGameResult.BlueWin, false);
        OnTutorialGuidePopUp();
    }

    /// <summary>When both the battle has been seen to its end and the server knows of it.</summary>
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
            {
                AudioManager.PlayWhole("sound/BGM/result_win");
                BaseInGameEndUI.PlayMusic(BaseInGameEndUI.enumWinType.Win);
            }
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

    /// <summary>Also comes from the window of his gifts, which closes with the scene.</summary>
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
        // only the first lesson was brought along
        yield return MainSystem.WaitForContent();
        if (!GameMain_.IsEditorTest && Lessons.Teacher?.PlayNextBattle() == true)
            yield break;
        // the server knows more of a new player than he does
        if (User.loginType == enumLoginType.New)
            User.isExpired = true;
        EndToExit();
    }
}
