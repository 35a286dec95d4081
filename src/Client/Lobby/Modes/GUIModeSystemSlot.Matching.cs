/*
 * A click on the battle button checks the deck and waiting rewards, notes the current score, then
 * connects to the match server and requests an opponent. `IsSearching` changes only in
 * `OnSetMatching`, which also swaps the page's information for the waiting display that
 * `HookFrame` updates. `SetInfo` resets that display through `ForgetSearch`, which itself doesn't
 * disconnect from the server.
 */
using K.NetworkPackets;

namespace RuneClash.Lobby;

// The search for an opponent in an arena mode.
public sealed partial class GUIModeSystemSlot
{
    /// <summary>Seconds after a click in which further clicks are ignored.</summary>
    private const float TouchInterval = 0.5f;

    public OutGameBattleEntryProduce? Obj_Matching;
    public GrayButtonController? Btn_Battle_Cancel;

    private double touchTime = double.MinValue;

    public bool IsSearching { get; private set; }

    [TrellisEventHandler]
    public void OnClick_Entrance()
    {
        if (!IsTouch() || mode is not { m_Table: { } rules, m_Info: { } info })
            return;
        if (IsSealed && !UserData.AvailableSealedDeck(User.GetModeDeck(rules.MODE_ID)))
        {
            MainSystem.ShowCenterToast(StringTable.Get("TXT_NEED_DECK_EDIT"), false, ToastSeconds);
            return;
        }
        // `IsCanReward` takes a waiting victory reward, so this click is spent on it and another
        // is needed to search.
        if (WinProgress.OrNone()?.IsCanReward() == true || (Mode == GAME_TYPE.Arena_standard && !User.CanEnterBattle()))
            return;
        // `BeginTween` later compares these counts with the run: if 3 victories are stored and the
        // run has 4, it animates the victory.
        if (Run is { } run)
            User.m_LastModeInfo.SetCount(rules.MODE_ID, run.win, run.lose);
        MainSystem.LogManager.ModeReward.SetModeInfo(rules.MODE_REWARD_TABLE_REWARD_ID);

        GAME_TYPE sought = Mode;
        NetworkClientForMatch match = MainSystem.NetClientForMatch_;
        match.ConnectGameStart(
            sought,
            (enumGameMode)info.gameRule,
            User.CurrentDeckIndex,
            () => match.Connect(() => match.RequestDefault(sought))
        );
    }

    public void OnClick_CancelEntrance()
    {
        if (!IsTouch() || User.gameRoom.IsExistRoom)
            return;
        float waited = Obj_Matching.OrNone()?.GetBattleWaitTime() ?? 0;
        MainSystem.NetClientForMatch_.DisconnectToMatchServer(false);
        MainSystem.LogManager.MatchGameType = Mode;
        MainSystem.LogManager.SendLog_MatchingCancel((int)waited);
    }

    public void OnSetMatching(bool isMatching)
    {
        if (IsSearching == isMatching)
            return;
        IsSearching = isMatching;
        // Hiding first makes the information go from hidden to shown when a search ends, even if
        // it was visible.
        Obj_Info.Show(false);
        Obj_Info.Show(!isMatching);
        SetMatchingCancelCollider(true);
        if (isMatching)
        {
            Obj_Matching.OrNone()?.RefreshGameTipUI();
            Obj_Matching.OrNone()?.SetWaitTime(0);
            Obj_Matching.OrNone()?.SetBeginByTimer();
        }
        else
        {
            Obj_Matching.OrNone()?.End();
        }
    }

    public void SetMatchingCancelCollider(bool isActive) => Btn_Battle_Cancel.OrNone()?.SetTrigger(!isActive, true);

    public void ForgetSearch() => OnSetMatching(false);

    private bool IsTouch()
    {
        // After a click at 10.0, one at 10.3 is ignored and doesn't extend the wait; one at 10.5
        // counts. Starting and cancelling share `touchTime`.
        if (Clock.UnscaledNow - touchTime < TouchInterval)
            return false;
        touchTime = Clock.UnscaledNow;
        return true;
    }
}
