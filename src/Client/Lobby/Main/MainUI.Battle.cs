using System.Collections;
using K.NetworkPackets;

namespace RuneClash.Lobby;

// From the battle button to the opponent, and back when the player thinks better of it.
public sealed partial class MainUI
{
    /// <summary>Seconds in which the Herald gets ready.</summary>
    private const float ReadyTime = 0.5f;

    /// <summary>Seconds in which the window of the last notice is surely gone.</summary>
    private const float LeavingTime = 1;

    /// <summary>Runs until the battle is sought that the player wants after the last one.</summary>
    private static Routine? battleAgain;

    private Routine? pendingBattle;

    private bool IsFightingOn => battleProduce is { isMatching: true } || battleAgain is { Done: false };

    [TrellisEventHandler]
    public void OnClick_Battle()
    {
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.BTN_Battle);
        if (_owner?.IsVisible() == true && pendingBattle == null)
            User.ShowServerNoticePopup(ServerNoticeEnum.Maintenance, () => OnClick_BattleStep2(GAME_TYPE.pvp));
    }

    /// <summary>Whoever comes from a battle and wants the next one first sees what the last one brought.</summary>
    public static void BattleAgain() => battleAgain = MainSystem.Instance?.RunRoutine(BattleAfterNotices());

    /// <summary>A match that is made can't be taken back.</summary>
    [TrellisEventHandler]
    public void OnClick_MatchCancel()
    {
        if (User.gameRoom.gameId != -1)
            return;
        DropPendingBattle();
        ActiveLobbyCollider(true);
        MainSystem.LogManager.SendLog_MatchingCancel((int)(battleProduce?.GetBattleWaitTime() ?? 0));
        MainSystem.NetClientForMatch_.DisconnectToMatchServer(false);
        TellLostTeam();
        TellQuests();
        NoticeManager.Instance.AddIfNotExist<Notice_CheckTutorial>();
        MainSystem.TakeLink();
    }

    /// <summary>Who has invited the player waits for him; a search for somebody else ends.</summary>
    public static void FightFriend(long uid)
    {
        if (MainSystem.IsBattleComing)
        {
            MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_SERVER_FRIENDLY_MATCH_CHALLENGE_FAIL"));
            return;
        }
        NetworkClientForMatch match = MainSystem.NetClientForMatch_;
        if (match.IsConnected)
            match.DisconnectToMatchServer(false);
        Shown?.DropPendingBattle();
        Shown?.ShowSearch(GAME_TYPE.pvp);
        FriendlyMatchManager.SelectedDeckNo = User.CurrentDeckIndex;
        match.ConnectGameStart(
            GAME_TYPE.pvp,
            DB.Instance.ConfigData.GAME_MODE,
            FriendlyMatchManager.SelectedDeckNo,
            () => match.Connect(() => match.RequestFriendly(uid, false))
        );
    }

    /// <summary>How the lobby looks while an opponent is sought, and while not.</summary>
    public void OnSetBattleButton(GAME_TYPE gameType, bool isMatching)
    {
        battleCancelBtn.OrNone()?.SetTrigger(false, true);
        PlayTweenAlpha(!isMatching);
        if (isMatching)
        {
            OnHideTopbar();
            return;
        }
        OnRefreshTopbar();
        OnSetGrayUIButton(false, null);
        if (SceneLobby.GetLobbyHRAniPlayer(lobbyDeckImageRoot) is { } herald && herald.CheckEnterBattleAni())
            herald.OnEnterCancel();
    }

    /// <summary>The way back stands where the battle button was, so the rest of a quick double touch is not meant for it.</summary>
    public void SetProduceStart()
    {
        battleProduce.OrNone()?.SetBeginByTimer();
        UICamera.ExpectDoubleClick();
    }

    public void SetProduceEnd() => battleProduce.OrNone()?.End();

    public void SetBattleEntryWaitTime(int sec) => battleProduce.OrNone()?.SetWaitTime(sec);

    public void SetMatchingCancelBtnToGray()
    {
        battleCancelBtn.OrNone()?.SetTrigger(true, true);
        battleProduce.OrNone()?.StopTimer();
    }

    public void AllUnsetMatchingUI()
    {
        SetProduceEnd();
        OnSetBattleButton(GAME_TYPE.pvp, false);
        ActiveLobbyCollider(true);
    }

    public void CheckMatchConnecting()
    {
        if (!MainSystem.NetClientForMatch_.IsConnected)
            AllUnsetMatchingUI();
    }

    public override bool onBack()
    {
        if (battleProduce is not { isMatching: true })
            return true;
        OnClick_MatchCancel();
        return false;
    }

    /// <summary>Who turns to something else meanwhile, or is taught, must not find himself in a battle when he is back. Who has only put the window away gets his then.</summary>
    private static IEnumerator BattleAfterNotices()
    {
        // from now on the lobby knows what he wants, and begins no lesson
        yield return null;
        PutLessonOff();
        PutQuestsOff();
        float elsewhere = 0;
        while (elsewhere < LeavingTime && MainSystem.IsLobby && !Lessons.IsRunning)
        {
            if (Engine.IsPaused || NoticeManager.Instance.IsPause() || NoticeManager.Instance.PopupCount > 0)
            {
                elsewhere = 0;
            }
            else if (MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>() && Shown is { } lobby)
            {
                lobby.OnClick_Battle();
                yield break;
            }
            else
            {
                elsewhere += Clock.Delta;
            }
            yield return null;
        }
    }

    private void OnClick_BattleStep2(GAME_TYPE gameType)
    {
        if (pendingBattle != null || !User.CanEnterBattle())
            return;
        if (MainSystem.NetClientForMatch_.IsConnected)
        {
            MainSystem.NetClientForMatch_.DisconnectToMatchServer(false);
            return;
        }
        ShowSearch(gameType);
        if (SceneLobby.GetLobbyHRAniPlayer(lobbyDeckImageRoot) is { } herald && herald.CheckEnterBattleAni())
        {
            herald.OnEnterBattle(null);
            pendingBattle = RunRoutine(BattleWhenReady());
        }
        else
        {
            OnBattle();
        }
    }

    private void ShowSearch(GAME_TYPE gameType)
    {
        if (battleProduce.IsAlive())
        {
            battleProduce.Begin(
                gameType,
                User.GetCurrentDeck() is { } own ? DB_OutGame.Instance.FindCardPortrait(own.hrId, User.GetSkinId(own.hrId)) : null
            );
            OnSetGrayUIButton(true, null);
        }
        NoticeManager.Instance.RemoveAllByType(enumNoticeType.Toast_Quest);
        PutLessonOff();
        ActiveLobbyCollider(false);
    }

    /// <summary>Who wants to fight is taught when he is back, or when he gives up his search.</summary>
    private static void PutLessonOff()
    {
        // when its words go the lobby tells what waits: the same lesson may be among it
        NoticeManager.Instance.RemoveAllByType(enumNoticeType.Tutorial_MainUI_BeforeToast);
        Lessons.Teacher?.BreakOff();
    }

    private IEnumerator BattleWhenReady()
    {
        yield return Wait.Seconds(ReadyTime);
        pendingBattle = null;
        OnBattle();
    }

    private void DropPendingBattle()
    {
        EndRoutine(pendingBattle);
        pendingBattle = null;
    }

    private void OnBattle()
    {
        if (_owner?.IsVisible() != true)
            return;
        if (!User.CanEnterBattle())
        {
            AllUnsetMatchingUI();
            return;
        }
        if (!User.GetContentPref(ContentPrefsKey.CONTENT_LOCK_FIRST_OPEN_BATTLE, false))
        {
            User.SetContentPref(ContentPrefsKey.CONTENT_LOCK_FIRST_OPEN_BATTLE, 1);
            RefreshEvent();
        }
        NetworkClientForMatch match = MainSystem.NetClientForMatch_;
        MainSystem.LogManager.MatchGameType = GAME_TYPE.pvp;
        match.ConnectGameStart(
            GAME_TYPE.pvp,
            DB.Instance.ConfigData.GAME_MODE,
            User.CurrentDeckIndex,
            () => match.Connect(() => match.RequestDefault(GAME_TYPE.pvp))
        );
    }
}
