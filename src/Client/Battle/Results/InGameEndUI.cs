/*
 * Presents the result either in a layout for the player's own battle or in one with two panels for
 * replays and watched battles. SetUserInfo picks the layout and fills its panels; SetResult must
 * follow it, because the outcome is worked out from the team of meUser. SetResult then plays the
 * sounds, sets the waiting time, and shows title, advice and reason. After the player's own
 * battles, except training, SetReward also shows the gains and stores values in the user data.
 */
using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// The result screen for battles with the rule <see cref="enumGameMode.LIFE"/>: when the time is over, the hit points of the towers decide.
/// It shows the player and what he has gained. Spectators and viewers of a replay see both players.
/// </summary>
public sealed class InGameEndUI : BaseInGameEndUI
{
    public SceneObject? defaultEndRoot;
    public SceneObject? replayEndRoot;
    public InGameEndUserInfo? meDefaultUserInfo;
    public InGameEndUserInfo? meReplayUserInfo;
    public InGameEndUserInfo? otherReplayUserInfo;

    /// <summary>
    /// Wider than IsOthers for replays: the replay of the player's own battle also uses the layout
    /// with two panels.
    /// </summary>
    private static bool IsWatched => Match.IsReplay || Match.IsObserve;

    public override void SetUserInfo(GAME_TYPE gameType)
    {
        // The base method sets meUser and otherUser, which are read below.
        base.SetUserInfo(gameType);
        defaultEndRoot.Show(!IsWatched);
        replayEndRoot.Show(IsWatched);
        if (IsWatched)
        {
            Fill(meReplayUserInfo, meUser, gameType);
            Fill(otherReplayUserInfo, otherUser, gameType);
        }
        else
        {
            Fill(meDefaultUserInfo, meUser, gameType);
        }
    }

    public override void SetResult(
        enumGameResult result,
        GAME_TYPE gameType,
        List<Item>? modifyItems,
        ReplayHeader? replayHeader,
        int benefitRatio
    )
    {
        base.SetResult(result, gameType, modifyItems, replayHeader, benefitRatio);
        // Without a player at the bottom there is no team to judge by, so the panels show a draw,
        // and the check below keeps the sounds silent.
        enumWinType outcome = meUser == null ? enumWinType.Draw : OutcomeOf(result, meUser.Team);
        if (meUser != null && result is enumGameResult.Draw or enumGameResult.BlueWin or enumGameResult.RedWin)
            PlayOutcome(outcome);
        if (IsWatched)
        {
            // With 0 the buttons wait for the shortest time. BeginProduce must have run before, as
            // it would set this waiting time back to 0 and HookFrame would then not end the
            // presentation.
            HoldFor(0);
            meReplayUserInfo.OrNone()?.SetResult(outcome);
            otherReplayUserInfo.OrNone()?.SetResult(Against(outcome));
        }
        else
        {
            HoldFor(meDefaultUserInfo.OrNone()?.PlayUIAni(outcome) ?? 0);
            if (!Match.IsTraining)
                SetReward(gameType, modifyItems, outcome);
            meDefaultUserInfo.OrNone()?.SetResult(outcome);
        }
        // Comes before ShowReason, which checks whether the advice is active to decide if the
        // reason must move up.
        InitGameTip(outcome);
        ShowTitle(outcome);
        ShowReason(outcome);
        reasonRoot.Show(!IsWatched);
    }

    private void SetReward(GAME_TYPE gameType, List<Item>? modifyItems, enumWinType outcome)
    {
        bool isRanked = gameType == GAME_TYPE.pvp && !Room.isFriendlyMatch;
        if (IsLiveMatch)
            meDefaultUserInfo.OrNone()?.SetWinPointLabel(outcome);
        if (Match.IsArena && Player.GetCurrentModes(Player.m_LastModeInfo.ModeId) is { } mode)
        {
            // A draw is treated like a victory here and uses the win counts. After a defeat with
            // one earlier loss, the panel gets 1 and 2.
            bool isLost = outcome == enumWinType.Lose;
            int before = isLost ? Player.m_LastModeInfo.OldLoseCount : Player.m_LastModeInfo.OldWinCount;
            int now = isLost ? mode.lose : mode.win;
            meDefaultUserInfo.OrNone()?.SetArenaRewardInfo(outcome, before, now);
        }
        Player.lastReward_HrMastetyPoint = MainSystem.HrMasteryManager_.GetHrGainMasteryPoint();
        // Growth of the daily points over the cached value, never below 0: from 40 to 55 gives 15,
        // from 40 to 5 gives 0.
        int sparks = System.Math.Max(Player.CurrentLumenPass.GetDailyPoint(true) - Player.cachedLumenPassDailyPoint, 0);
        int points = modifyItems?.Find(static item => UserData.isGameResultItem(item.itemId))?.count ?? 0;
        // With no changed items, these stored values keep what they had before. The mastery points
        // above are stored in either case.
        if (modifyItems is { Count: > 0 })
        {
            Player.lastReward_LumenPoint = sparks;
            Player.lastReward_RankRewardPoint = outcome == enumWinType.Win ? points : 0;
            Result_MatchReward();
        }
        // battles in the arena bring neither rank points nor sparks
        if (isRanked || sparks > 0)
            meDefaultUserInfo.OrNone()?.SetGains(isRanked ? points : 0, sparks);
        // the rank can also change because a season has ended during a battle in the arena
        if (isRanked)
            SetRanks();
    }

    /// <summary>
    /// A change of rank takes precedence: it is stored for the lobby, and the change of place is
    /// then not shown here. Places are compared only if both are known, that is, not 0.
    /// </summary>
    private void SetRanks()
    {
        if (
            DB.Instance.FindTierRankProperty_Point(Player.matchPoint_pre) is { } old
            && DB.Instance.FindTierRankProperty_Point(Player.matchPoint) is { } reached
            && old.INDEX != reached.INDEX
        )
            TellRankChange(old, reached);
        else if (Player is { Ranking_Bef: not 0, Ranking_New: not 0 } && Player.Ranking_Bef != Player.Ranking_New)
            meDefaultUserInfo.OrNone()?.SetRankingChange(Player.Ranking_Bef, Player.Ranking_New);
    }

    private static void Fill(InGameEndUserInfo? panel, GameUser? user, GAME_TYPE gameType)
    {
        if (!panel.IsAlive())
            return;
        // A panel without a user is hidden rather than left with the contents of the layout.
        panel.Obj.SetActive(user != null);
        if (user != null)
            panel.SetUserInfo(user, gameType);
    }
}
