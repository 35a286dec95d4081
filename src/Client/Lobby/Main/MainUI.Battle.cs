using System.Collections;
using K.NetworkPackets;

namespace RuneClash.Lobby;

// The search for an opponent: from the battle button to the match, or until the player cancels it.
public sealed partial class MainUI
{
    /// <summary>Seconds in which the Herald gets ready before the search begins.</summary>
    private const float ReadyTime = 0.5f;

    /// <summary>
    /// Seconds that the window of the last notice may take to close. If a window covers the lobby for longer, the player has opened it.
    /// </summary>
    private const float LeavingTime = 1;

    /// <summary>Waits for the end of all notices, and then starts the next battle. See <see cref="BattleAgain"/>.</summary>
    private static Routine? battleAgain;

    /// <summary>Starts the search when the Herald is ready.</summary>
    private Routine? pendingBattle;

    private bool IsFightingOn => battleProduce is { isMatching: true } || battleAgain is { Done: false };

    [TrellisEventHandler]
    public void OnClick_Battle()
    {
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.BTN_Battle);
        if (_owner?.IsVisible() == true && pendingBattle == null)
            User.ShowServerNoticePopup(ServerNoticeEnum.Maintenance, () => OnClick_BattleStep2(GAME_TYPE.pvp));
    }

    /// <summary>
    /// Starts another battle for a player who has just finished one. The lobby first shows him what the last battle has brought.
    /// </summary>
    public static void BattleAgain() => battleAgain = MainSystem.Instance?.RunRoutine(BattleAfterNotices());

    /// <summary>Cancels the search for an opponent. Does nothing if one has already been found.</summary>
    [TrellisEventHandler]
    public void OnClick_MatchCancel()
    {
        if (User.gameRoom.gameId != -1)
            return;
        DropPendingBattle();
        ActiveLobbyCollider(true);
        MainSystem.LogManager.SendLog_MatchingCancel((int)(battleProduce?.GetBattleWaitTime() ?? 0));
        MainSystem.NetClientForMatch_.DisconnectToMatchServer(false);
        TellNewRankSeason();
        TellNewTeamMission();
        TellLostTeam();
        TellBoxes();
        TellQuests();
        NoticeManager.Instance.AddIfNotExist<Notice_CheckTutorial>();
    }

    /// <summary>
    /// Accepts the invitation of the player with this user id, and enters his friendly match. Cancels the search for another opponent.
    /// </summary>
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

    /// <summary>Fades out the widgets of the lobby when the search for an opponent begins, and shows them again when it ends.</summary>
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

    /// <summary>
    /// Shows the elapsed time of the search. The button that cancels the search takes the place of the battle button, so it must ignore the
    /// second click of a double click.
    /// </summary>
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

    /// <summary>
    /// Starts the battle after the last notice, but not if the player has opened another window or a lesson has begun. If he has only
    /// minimised the game, the battle starts when he returns.
    /// </summary>
    private static IEnumerator BattleAfterNotices()
    {
        // Wait until `BattleAgain` has set the field `battleAgain`. From then on, the lobby doesn't add `Notice_CheckTutorial`, which could
        // start a lesson.
        yield return null;
        PostponeLesson();
        PostponeQuests();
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
        PostponeLesson();
        ActiveLobbyCollider(false);
    }

    /// <summary>Ends the lesson that is running. If the player has not learned it yet, it can start again later.</summary>
    private static void PostponeLesson()
    {
        // Remove these notices first. They are shown as soon as the lesson ends, and could start the same lesson again.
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
